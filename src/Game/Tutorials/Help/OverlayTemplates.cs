/*
 * Registers the builders of tutorial overlays by name. Add keeps the stages in a closure, so scene
 * objects are made only when a template is built. A stage pairs its line with a function that
 * finds the button to point at, because that button may not exist at registration; the finders
 * give null when their screen or button is missing. The shop purchase and the welcome dialog need
 * more than stages and have build methods of their own.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using static Halvik.TutorialOverlay;
using Name = Halvik.TutorialName;

namespace Halvik;

/// <summary>The lines of each overlay, and the buttons that it points at.</summary>
public static class OverlayTemplates
{
    public const string UpgradingUserDialog = "UpgradingUser1_4Dialog";
    const string LureName = "LureName";
    const string Accent = "#B3500F";

    /// <summary>
    /// Looked up on each use, since the active overlay and its owner change. The casts that build
    /// on it give null on any other kind of screen.
    /// </summary>
    static SceneController? Screen => Overlay.ActiveOverlay.OrNull()?.Owner.OrNull();
    static InventorySelectionController? Lures => (Screen as ShopController)?.Lures;

    public static void Register()
    {
        Add(
            Name.ClaimDialog,
            TutorialStep.EndClaimTutorial,
            new(
                $"Good work gets paid here.<br>Open your {Stress("rewards")}.",
                static () => (Screen as MainMenuController)?.RewardsButton,
                Step1Complete
            ),
            new($"That's yours. {Stress("Take it")}.", NextClaim, Step2Complete),
            new($"Sounds good, doesn't it?<br>Now {Stress("shut the lid")}.", static () => ClaimDialog.Current?.CloseButton, Step3Complete)
        );
        // The second stage points at index 1, the second filter row below the dropdown; with fewer
        // rows it has no target.
        Add(
            Name.ShopLures,
            TutorialStep.FinishLureTutorial,
            new(
                $"Every fish has its weakness.<br>{Stress("Ask the shelf")} who likes what.",
                static () => Lures?.ActiveFilterRow,
                Step2Complete
            ),
            new(
                $"Try {Stress("this one")}.",
                static () => Lures?.Dropdown.Object.GetAllBelow<InventoryFilterRow>().ElementAtOrDefault(1),
                Step3Complete
            )
        );
        Add(
            Name.UseLure,
            null,
            new($"Your own outing! Tie on<br>that new {Stress("lure")} first.", static () => GearSlot("Lure"), Step1Complete),
            new("There it is.", LessonLure, Step2Complete),
            new($"{Stress("Use")} it, and let's see<br>what the bass think.", static () => Lures?.UseButton)
        );
        // Stage is spelled out because a lone new(...) would be matched to the params array itself
        // and not compile.
        Add(
            Name.NeedLure,
            null,
            new Stage($"That was the last of those.<br>Pick another {Stress("lure")}.", static () => GearSlot("Lure"))
        );
        Add(Name.NeedLine, null, new Stage($"You're short of {Stress("line")}.<br>Let's get some more.", static () => GearSlot("Line")));
        ScreenTemplates.Add(Name.ShopPurchase, BuildShopPurchase);
        ScreenTemplates.Add(UpgradingUserDialog, BuildUpgradingUserDialog);
    }

    /// <summary>
    /// Finds the text by its object name; a null overlay, or one without such a text, is left
    /// alone.
    /// </summary>
    public static void SetLureName(SceneObject? overlay, string name) =>
        overlay?.GetAllBelow<Text>().FirstOrDefault(static text => text.Name == LureName)?.Value = name;

    static string Stress(string words) => $"<color={Accent}>{words}</color>";

    /// <summary>
    /// Each build gets the same stage array, so a change to it would carry over to later overlays.
    /// </summary>
    static void Add(string name, TutorialStep? finishStep, params Stage[] stages) =>
        ScreenTemplates.Add(name, () => Build(finishStep, stages));

    static SceneObject BuildShopPurchase()
    {
        var overlay = Build(
            null,
            new("Bass can't resist this one:", LessonLure, Step1Complete),
            new($"You've earned the silver.<br>{Stress("Buy")} it, and we're off.", static () => Lures?.BuyButton)
        );
        // Empty until SetLureName fills it. That method searches for this Name, so both must use
        // the constant.
        var lureName = new Text("", 48) { Name = LureName, Colour = Accent };
        overlay.GetBelow<Bubble>()!.Object.Add(new Row(0) { Name = "LureNameContainer", Children = { lureName } }.Object);
        return overlay;
    }

    static SceneObject BuildUpgradingUserDialog()
    {
        var dialog = new Dialog();
        return dialog.OnCard(
            UpgradingUserDialog,
            "Welcome back",
            "You can keep your catch now. On ice its worth grows, until you collect it from your chest.",
            buttons: [new Button("OK", Face.Orange, pressed: dialog.Yes)]
        );
    }

    /// <summary>
    /// Passes over rows that are hiding or show no claim button. With the first row hiding and the
    /// second open, the target is the second row's button; with none left it is null.
    /// </summary>
    static Button? NextClaim() =>
        ClaimDialog
            .Current?.Object.GetAllBelow<GenericClaimDialogRow>(includeInactive: false)
            .FirstOrDefault(static row => !row.Hiding && row.ClaimButton.Shown)
            ?.ClaimButton;

    static Button? LessonLure() => Lures?.Cells.FirstOrDefault(static cell => cell.DisplayedItem.ID == TutorialManager.LessonLureID);

    /// <summary>
    /// Searches the lake scene and not the overlay's owner. The kind must equal the button's Name
    /// exactly, case included.
    /// </summary>
    static Button? GearSlot(string kind) =>
        Scenes.FindAll<LakeController>().FirstOrDefault()?.Loadout.Object.GetAllBelow<Button>().FirstOrDefault(slot => slot.Name == kind);
}
