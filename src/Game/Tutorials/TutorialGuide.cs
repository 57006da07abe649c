using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;
using Name = TutorialName;

/// <summary>Overlays and sequences, one at a time, and the way from the lessons to the first outing.</summary>
public sealed partial class TutorialGuide(TutorialManager tutorials) : ITutorialGuide
{
    /// <summary>A number of steps that ends the sequence.</summary>
    public const int SkipAll = int.MaxValue;

    const string FirstLocationID = "lakeMinnetonkaSpot0";
    const int NoDragging = 10000;

    /// <summary>The tutorial that is running, or null.</summary>
    Tutorial? running;

    /// <summary>How many tutorials have ended, so that a step which answers too late is ignored.</summary>
    int endings;

    /// <summary>Whether the menu opened while the guide was still speaking.</summary>
    bool isFlowWaiting;

    /// <summary>The overlay, or the object that the sequence shows now.</summary>
    public SceneObject? ActiveTutorial
    {
        get => field.OrNull();
        private set;
    }

    public bool JustDisplayedShopThroughTutorial { get; private set; }

    /// <summary>The drag threshold before an overlay blocked scrolling; -1 when none does.</summary>
    public int OldDragThreshold { get; private set; } = -1;

    static VeveduZoz Catalogue => VeveduZoz.Instance;
    static NotificationCenter Notifications => NotificationCenter.DefaultCenter;

    public void BeginTutorial(Tutorial tutorial, string name)
    {
        if (!tutorials.CanStartTutorial(tutorial))
            return;
        if (OldDragThreshold == -1)
            (OldDragThreshold, PointerRouter.DragThreshold) = (PointerRouter.DragThreshold, NoDragging);
        NotifyTutorialBegan(tutorial);
        if (PrefabLoader.LoadObject<SceneObject>(name)?.Clone() is not { } made)
        {
            Abandon();
            return;
        }
        var (overlay, started) = (made.Require<TutorialOverlay>(), endings);
        overlay.Report = step => Step(step, null);
        overlay.Lost = hasPointed =>
        {
            if (started != endings)
                return;
            if (hasPointed)
                FinishTutorial(tutorial, name);
            else
                Abandon();
        };
        (made.Name, ActiveTutorial) = (name, made);
        Scenes.Persistent.Add(made);
    }

    public void AdvanceTutorial(string name, string trigger)
    {
        if (tutorials.IsActiveTutorial(name))
            ActiveTutorial!.Get<TutorialOverlay>()?.SetTrigger(trigger);
    }

    public void FinishTutorial(Tutorial tutorial, string name)
    {
        if (!tutorials.IsActiveTutorial(name))
            return;
        tutorials.Mark(tutorial);
        ClearScreen();
        if (tutorial == Tutorial.ClaimDialog)
            LevelUpController.DisplayIfNecessary(tutorials.SaveGame);
        NotifyTutorialEnded(tutorial);
    }

    public void Leave()
    {
        (isFlowWaiting, isLevelUpWaiting) = (false, false);
        Abandon();
    }

    /// <summary>Ends the running tutorial without marking it as seen.</summary>
    void Abandon()
    {
        ClearScreen();
        if (running is { } tutorial)
            NotifyTutorialEnded(tutorial);
    }

    void ClearScreen()
    {
        var shown = ActiveTutorial;
        (ActiveTutorial, endings) = (null, endings + 1);
        Notifications.RemoveObserver(this);
        if (OldDragThreshold >= 0)
            (PointerRouter.DragThreshold, OldDragThreshold) = (OldDragThreshold, -1);
        if (shown?.Get<Dialog>() is { } dialog)
            dialog.Dismiss();
        else
            shown?.Destroy();
    }

    void NotifyTutorialBegan(Tutorial tutorial)
    {
        running = tutorial;
        Notifications.PostNotification(TutorialManager.TutorialBeganNotification, this, new() { [TutorialManager.TutorialKey] = tutorial });
    }

    void NotifyTutorialEnded(Tutorial tutorial)
    {
        if (running == tutorial)
            running = null;
        Notifications.PostNotification(TutorialManager.TutorialEndedNotification, this, new() { [TutorialManager.TutorialKey] = tutorial });
    }

    public void ShowZAZTutorialMessage(
        Tutorial tutorial,
        string name,
        ZAZMessageKey messageID,
        bool repeatable = false,
        ZAZFlags flags = ZAZFlags.None
    ) => ShowTutorialMessageSequence(tutorial, name, repeatable, () => [Say(messageID) with { Flags = flags }]);

    /// <summary>Shows a plain alert. One that may come again has a box with which the player can stop that.</summary>
    public void ShowTutorialMessage(Tutorial tutorial, string name, string message, string title, bool repeatable)
    {
        IDialogTutorialStep alert = new SimpleDialogTutorialStep(message, title);
        ShowTutorialMessageSequence(
            tutorial,
            name,
            repeatable,
            () => [repeatable ? new HideForeverDialogTutorialStep(alert, tutorial, tutorials) : alert]
        );
    }

    /// <summary>Shows a sequence. Its steps are made only if it may start.</summary>
    public void ShowTutorialMessageSequence(Tutorial tutorial, string name, bool repeatable, Func<IDialogTutorialStep[]> messageGenerator)
    {
        if (tutorials.CanStartTutorial(tutorial))
            ShowTutorialMessageSequence(tutorial, name, messageGenerator(), 0, null, repeatable);
    }

    void ShowTutorialMessageSequence(
        Tutorial tutorial,
        string name,
        IDialogTutorialStep[] messages,
        long index,
        object? previousResult,
        bool repeatable
    )
    {
        if (index >= messages.Length)
        {
            if (!repeatable)
                tutorials.Mark(tutorial);
            NotifyTutorialEnded(tutorial);
            if (isFlowWaiting && Overlay.ActiveOverlay.OrNull()?.Owner.OrNull() is MainMenuController)
                ContinueFTUETutorial();
            return;
        }
        if (index == 0)
            NotifyTutorialBegan(tutorial);
        var (started, isDone) = (endings, false);
        var shown = messages[index].Show(previousResult, Complete);
        if (isDone)
            return;
        if (shown == null)
            Complete(null, SkipAll);
        else
            (shown.Name, ActiveTutorial) = (name, shown);

        void Complete(object? result, int advance)
        {
            if (isDone || started != endings)
                return;
            isDone = true;
            if (tutorials.IsActiveTutorial(name))
                ActiveTutorial = null;
            ShowTutorialMessageSequence(tutorial, name, messages, index + 1 + advance, result, repeatable);
        }
    }

    public void DisplayShop(IStoreItem? itemToDisplay, string source)
    {
        JustDisplayedShopThroughTutorial = true;
        Overlay.ActiveOverlay.OrNull()?.DisplayShop(source, itemToDisplay);
    }

    public void ContinueFTUETutorial()
    {
        if (isLevelUpWaiting && ActiveTutorial == null)
        {
            isLevelUpWaiting = false;
            Step(TutorialStep.LevelUp, null);
        }
        isFlowWaiting = ActiveTutorial != null;
        if (isFlowWaiting)
            return;
        // When the game was closed while the chest was open, this mark is missing, and the chest would show no kept fish until the next challenge.
        if (tutorials.HasSeenTutorial(Tutorial.FishingPartTwo) && tutorials.Level >= 1 && !tutorials.IsChallengeAwardWaiting)
            tutorials.Mark(Tutorial.ClaimDialog);
        if (tutorials.CanStartTutorial(Tutorial.HowToShop))
        {
            ShowHowToShop();
        }
        else if (tutorials.CanStartTutorial(Tutorial.ToFirstGame))
        {
            tutorials.Mark(Tutorial.ToFirstGame);
            if (Catalogue.LakeLocations.Get(FirstLocationID) is { Lake: { } lake } location)
                DownloadingSceneController.StartGameAfterDownload(
                    new SoloGame(tutorials.SaveGame, lake, location, GameTime.Now),
                    LevelDownloadAllowance.Always
                );
        }
        else
        {
            BeginTutorial(Tutorial.ClaimDialog, Name.ClaimDialog);
            ShowTutorialMessageSequence(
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
        BeginTutorial(Tutorial.HowToShop, Name.ShopPurchase);
        OverlayTemplates.SetLureName(ActiveTutorial, TutorialRules.LessonLureName);
    }

    void ShopItemPurchased(Notification note)
    {
        Notifications.RemoveObserver(this, ShopDisplayItem.ShopItemPurchasedNotification);
        if (Catalogue.Inventory.Get(note.UserInfo.Get<IStoreItem>(ShopDisplayItem.PurchasedItemKey)?.PrimaryInventoryItem) is not Lure)
            return;
        if (tutorials.IsActiveTutorial(Name.ShopPurchase))
        {
            FinishTutorial(Tutorial.HowToShop, Name.ShopPurchase);
            ReportShopStep("Lure Bought");
        }
        if (Overlay.ActiveOverlay.OrNull() is not { HasShopOpen: true } overlay)
        {
            ContinueFTUETutorial();
            return;
        }
        // Waits until the shop is closed. If it closed after the lake had loaded, it would return the screen to the menu.
        overlay.AddOnDismissOverlayCallback(_ => ContinueFTUETutorial());
        overlay.DismissOverlay();
    }
}
