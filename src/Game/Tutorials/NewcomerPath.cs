using Vantor.Config;
using Vantor.Engine;
using Vantor.Ui;
using Vantor.Util;
using Lesson = Halvik.AnalyticsEvents.Tutorial;
using Name = Halvik.TutorialName;

namespace Halvik;

/// <summary>A newcomer's way from the lessons to the first outing: the chest, the first level, the shop.</summary>
public sealed class NewcomerPath
{
    readonly TutorialManager tutorials;
    readonly TutorialRunner runner;

    /// <summary>Whether the menu opened while the guide was still speaking.</summary>
    bool isFlowWaiting;

    public NewcomerPath(TutorialManager tutorials, TutorialRunner runner)
    {
        (this.tutorials, this.runner) = (tutorials, runner);
        runner.SequenceEnded = GoOnInMenu;
    }

    /// <summary>Whether a level was reached inside a lesson, which is explained after the lesson.</summary>
    public bool IsLevelUpWaiting { get; set; }

    /// <summary>Whether a tutorial has opened the shop, where the player then needs no further help.</summary>
    public bool JustDisplayedShopThroughTutorial { get; set; }

    static VeveduZoz Catalogue => VeveduZoz.Instance;
    static NotificationCenter Notifications => NotificationCenter.DefaultCenter;

    public static void ReportShopStep(string step) => AnalyticsEvents.TutorialEventCompleted(Lesson.Shop, step);

    public void Leave() => (isFlowWaiting, IsLevelUpWaiting) = (false, false);

    void GoOnInMenu()
    {
        if (isFlowWaiting && Overlay.ActiveOverlay.OrNull()?.Owner.OrNull() is MainMenuController)
            ContinueFTUETutorial();
    }

    public void DisplayShop(IStoreItem? itemToDisplay, string source)
    {
        JustDisplayedShopThroughTutorial = true;
        Overlay.ActiveOverlay.OrNull()?.DisplayShop(source, itemToDisplay);
    }

    public void ContinueFTUETutorial()
    {
        if (IsLevelUpWaiting && runner.ActiveTutorial == null)
        {
            IsLevelUpWaiting = false;
            tutorials.Step(TutorialStep.LevelUp);
        }
        isFlowWaiting = runner.ActiveTutorial != null;
        if (isFlowWaiting)
            return;
        // When the game was closed while the chest was open, this mark is missing, and the chest would show no kept fish until
        // the next challenge.
        if (tutorials.HasSeenTutorial(Tutorial.FishingPartTwo) && tutorials.Level >= 1 && !tutorials.IsChallengeAwardWaiting)
            tutorials.Mark(Tutorial.ClaimDialog);
        if (tutorials.CanStartTutorial(Tutorial.HowToShop))
        {
            ShowHowToShop();
        }
        else if (tutorials.CanStartTutorial(Tutorial.ToFirstGame))
        {
            if (Catalogue.LakeLocations.Get(LakeLocationDatabase.FirstLocationID) is { Lake: { } lake } location)
                DownloadingSceneController.StartGameAfterDownload(
                    new SoloGame(tutorials.SaveGame, lake, location, GameTime.Now),
                    LevelDownloadAllowance.Always
                );
        }
        else
        {
            runner.BeginTutorial(Tutorial.ClaimDialog, Name.ClaimDialog);
            runner.ShowTutorialMessageSequence(
                Tutorial.ReturningUser1_4,
                Name.UpgradingUser1_4,
                repeatable: false,
                static () => [new MessageTutorialStep(new PrefabDialogMessage(OverlayTemplates.UpgradingUserDialog))]
            );
        }
    }

    void ShowHowToShop()
    {
        Overlay.ActiveOverlay.OrNull()?.DismissOverlay();
        DisplayShop(Catalogue.Inventory.GetDefaultLure().GetStoreItem(tutorials.SaveGame), "shoptutorial");
        Notifications.AddObserver(ShopItemPurchased, ShopDisplayItem.ShopItemPurchasedNotification);
        runner.BeginTutorial(Tutorial.HowToShop, Name.ShopPurchase);
        OverlayTemplates.SetLureName(runner.ActiveTutorial, TutorialRules.LessonLureName);
    }

    void ShopItemPurchased(Notification note)
    {
        Notifications.RemoveObserver(this, ShopDisplayItem.ShopItemPurchasedNotification);
        if (
            !tutorials.IsActiveTutorial(Name.ShopPurchase)
            || Catalogue.Inventory.Get(note.UserInfo.Get<IStoreItem>(ShopDisplayItem.PurchasedItemKey)?.PrimaryInventoryItem) is not Lure
        )
            return;
        runner.FinishTutorial(Tutorial.HowToShop, Name.ShopPurchase);
        ReportShopStep("Lure Bought");
        ContinueFTUETutorial();
        // After it, so that the shop stays until the lake takes its place.
        Overlay.ActiveOverlay.OrNull()?.DismissOverlay();
    }
}
