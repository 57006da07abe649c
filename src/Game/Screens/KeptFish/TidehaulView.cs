/*
 * Lays out the screen of one kept fish: the turning model in the middle, its facts on the left and
 * one of two worth cards on the right. The constructor builds everything once and ties the buttons
 * to the controller, and `Show` then fills in an entry and loads the model. Which card is seen is
 * up to the `Displayer`, while the controller shows or hides the two video buttons. `HideFish` and
 * `ShowFish` shrink and restore the model around dialogs and videos, and `AnimateRedeem` plays the
 * end.
 */
using System.Numerics;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Ui;

namespace Halvik;

/// <summary>The fish alone in the light, its story on the left and its worth on the right.</summary>
public sealed class TidehaulView : Widget
{
    const string Unknown = "???";
    const float Side = 430;

    readonly Text fishName = new("", 84)
    {
        Width = 900,
        Wrap = false,
        ShrinkToFit = true,
    };
    readonly Text fishWeight = Value(),
        fishLength = Value(),
        caughtOnLake = Value(),
        lureUsed = Value();
    /// <summary>
    /// The lake's picture stays hidden until an icon is loaded for it, so an unknown lake leaves
    /// none.
    /// </summary>
    readonly Picture lakeIcon = new() { Size = new(104, 80), Shown = false },
        lureIcon = new() { Size = new(104, 80) };
    readonly Pill levelPill = new("", height: 56);
    /// <summary>
    /// Holds both worth cards, so that one switch in `AnimateRedeem` disables all their buttons.
    /// </summary>
    readonly Group choices = new();
    /// <summary>
    /// Everything but the backdrop. It is handed to the burst as the table, so the larger sizes
    /// shake the page while the backdrop stays still.
    /// </summary>
    readonly Page page = new();
    /// <summary>
    /// Kept so that `OnDestroy` can unload the model that `Show` asked for.
    /// </summary>
    Fish? species;

    public TidehaulView(TidehaulController controller)
    {
        At = Place.Fill();
        // `later` and `total` both receive the maximum award, but each card needs a row of its
        // own.
        var (now, later, total) = (MakeAward(), MakeAward(), MakeAward());
        var time = new Text("", 44) { Wrap = false };
        // The card's width less its padding of 30 on either side: 430 - 60 = 370.
        var meter = new Meter(face: Face.Gold, height: 30) { Width = Side - 60, IsSmooth = false };
        var radiance = new Radiance(Palette.Amount.WithAlpha(.4f)) { At = Place.Center(0, -90), Size = new(1200) };
        FinishWaitingButton = new Button("Finish waiting", Face.Blue, Icons.Video, controller.FinishWaiting)
        {
            Height = 80,
            LabelSize = 36,
            Shown = false,
        };
        // The button's own label is empty. `BonusLabel` carries the text, which the controller
        // writes once it knows the factor.
        BonusCollectionButton = new Button("", Face.Blue, Icons.Video, controller.RedeemFishNowWithBonus)
        {
            Name = "Collect with bonus",
            Height = 116,
            Shown = false,
            Children = { BonusLabel },
        };
        // "Collect now" and "Collect" on the other card call the same method. The controller
        // decides by the fish's progress whether to ask for a price.
        var waiting = Worth(
            Amount("Now", now),
            meter,
            new Row(12) { new Picture(Icons.Clock, 40), time },
            Amount("Later", later),
            FinishWaitingButton,
            new Button("Collect now", Face.Orange, pressed: controller.RedeemFishNow) { Height = 88 }
        );
        var ready = Worth(
            new Heading("Ready!") { Colour = Palette.GreenInk },
            Amount("Worth its full price", total),
            BonusCollectionButton,
            new Button("Collect", Face.Orange, pressed: controller.RedeemFishNow) { Height = 100 }
        );
        Components.Add(
            Displayer = new(waiting, ready, meter, time, radiance)
            {
                CurrentPartialReward = now,
                LaterMaxReward = later,
                TotalReward = total,
            }
        );
        // Dragging acts on the container and the steady turn on its pivot, so the two movements do
        // not overwrite each other.
        RotateFishOnDrag.AddTo(FishContainer);
        FishContainer.Pivot.Add(new RotateOverTime { Rotation = new Vector3(0, 14, 0) });
        choices.At = Place.Fill();
        choices.Add([waiting, ready]);
        // The spotlight, the radiance and the fish share the centre (0, -90). Move them together,
        // or the light no longer surrounds the fish.
        page.Add([
            new Spotlight { At = Place.Center(0, -90), Size = new(560, 380) },
            radiance,
            FishContainer,
            new Column(0) { At = Place.Top(160), Children = { levelPill, fishName } },
            new Card(16)
            {
                At = Place.Left(56, -70),
                Width = Side,
                Align = Align.Stretch,
                Children =
                {
                    Fact("Weight", Sign(Icons.Scale), fishWeight),
                    Fact("Length", Sign(Icons.Ruler), fishLength),
                    Fact("Caught on", lakeIcon, caughtOnLake),
                    Fact("Lure", lureIcon, lureUsed),
                },
            },
            choices,
        ]);
        Children.Add([new Backdrop(), page]);
    }

    public ModelView FishContainer { get; } =
        new()
        {
            At = Place.Center(0, -90),
            Size = new(920, 700),
            Zoom = 1.38f,
        };
    public TidehaulRewardDisplayer Displayer { get; }
    public Button BonusCollectionButton { get; }
    public Text BonusLabel { get; } = new("", 34) { Wrap = false };
    public Button FinishWaitingButton { get; }

    static Text Value() =>
        new("", 40)
        {
            Align = TextAlign.Left,
            Wrap = false,
            ShrinkToFit = true,
        };

    /// <summary>
    /// As wide as the lake and lure pictures, so the texts beside them start on one line.
    /// </summary>
    static Picture Sign(Sprite icon) => new(icon) { Size = new(104, 58), Colour = Palette.Blue };

    static Inset Fact(string title, Picture picture, Text value) =>
        new()
        {
            Colour = Palette.PaperCell,
            Radius = 22,
            Padding = (14, 12),
            Align = Align.Stretch,
            Children =
            {
                new Row(12)
                {
                    picture,
                    new Column(-4)
                    {
                        Grow = 1,
                        Align = Align.Stretch,
                        Children =
                        {
                            new Note(title) { Align = TextAlign.Left },
                            value,
                        },
                    },
                },
            },
        };

    static AwardRow MakeAward() => new(44) { Gap = 18, MostWidth = Side - 100 };

    static Inset Amount(string title, AwardRow award) =>
        new(2)
        {
            Colour = Palette.PaperCell,
            Radius = 22,
            Children = { new Note(title, 30), award },
        };

    /// <summary>
    /// Both cards take the same place and start hidden, until the displayer shows one of them.
    /// </summary>
    static Card Worth(params Widget[] parts) =>
        new(22)
        {
            At = Place.Right(56, -70),
            Width = Side,
            Padding = new Edges(30, 30, 30, 38),
            Align = Align.Stretch,
            Shown = false,
            Children = { parts },
        };

    public void Show(FishCaughtData.FishCaughtEntry entry)
    {
        var fish = entry.Fish.ToFishEntry();
        species = fish.ReferenceFish;
        levelPill.Colour = ClaimDialogTidehaulCell.ColorOf(entry.Fish.Level);
        // Spaces the letters out: a level named Abc would read "A b c".
        levelPill.Text.Value = string.Join(' ', entry.Fish.Level.ToString().ToCharArray());
        fishName.Value = species?.Name ?? TidehaulController.UnknownSpecies;
        // An unknown species has no weight or length to look up, so both count as 0.
        fishWeight.Value = Units.GetWeightString(species?.Weight[fish] ?? 0, 2, 2, true);
        fishLength.Value = Units.GetLengthString(species?.Length[fish] ?? 0, 1, 0, true);
        // The model may arrive after the view is gone, hence `OrNull`. It is cloned because
        // `Present` changes it, and the loaded template must stay as it was.
        species?.LoadPrefab(template => this.OrNull()?.Present(template?.Clone()));

        // Either may be unknown. Its text is then "???" and no icon is loaded.
        var (lake, lure) = (entry.GetLake(), VeveduZoz.Instance.Inventory.Get<Item>(entry.Lure));
        (caughtOnLake.Value, lureUsed.Value) = (lake?.Name ?? Unknown, lure?.Name ?? Unknown);
        lake?.LoadIcon(lakeIcon, activate: true);
        lure?.LoadOverrideIcon(lureIcon);
    }

    void Present(SceneObject? model)
    {
        // The fish should swim on the spot, so its own swimming is switched off and an imitation
        // added. Without a model both steps are skipped and the container is given null.
        model?.Get<FishSwimBehavior>()?.Enabled = false;
        model?.Add(new FakeAnimateSwim());
        FishContainer.Show(model, Maths.Yaw(-125));
    }

    /// <summary>
    /// Pairs with `LoadPrefab` in `Show`.
    /// </summary>
    protected override void OnDestroy() => species?.UnloadPrefab();

    public void HideFish() => ScaleFish(.125f, 0);

    public void ShowFish() => ScaleFish(.25f, 1);

    /// <summary>
    /// Running actions are removed first. Otherwise a show soon after a hide would have two
    /// scalings pulling at the same model.
    /// </summary>
    void ScaleFish(float seconds, float scale)
    {
        FishContainer.GetActionRunner().RemoveAllActions();
        FishContainer.AddAction(FishContainer.Transform.ScaleTo(seconds, scale));
    }

    /// <summary>
    /// The buttons go dead before the animation starts. `finished` is called .25 seconds after the
    /// burst, so for the largest size 1 + .25 = 1.25 seconds from the start.
    /// </summary>
    public void AnimateRedeem(FishSize.Level size, Action finished)
    {
        choices.Interactable = false;
        RedemptionEffectsController.PlayInPlace(size, FishContainer, page, finished);
    }

    sealed class Spotlight : Graphic
    {
        /// <summary>
        /// Half the height as radius rounds the ends fully: 190 for the height of 380 used here.
        /// </summary>
        protected override void Paint(Painter painter, Area area) =>
            painter.Shadow(area, area.Height / 2, 170, Palette.Glass.WithAlpha(.5f));
    }
}
