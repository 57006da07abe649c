using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;
using static ZAZMessageKey;
using Lesson = AnalyticsEvents.Tutorial;
using Name = TutorialName;

/// <summary>
/// Decides which tutorial follows from the steps that screens and phases report: of several the first that may start. Also leads a
/// newcomer from the lessons to the first outing.
/// </summary>
public sealed class TutorialGuide : ITutorialGuide
{
    const string FirstLocationID = "lakeMinnetonkaSpot0";

    /// <summary>Seconds until a completed challenge is explained, since the catch is celebrated first.</summary>
    const float PauseAfterChallenge = 3.1f;

    const float TimeToReadInPassing = 6;

    /// <summary>The guide stands at the right on the level-up screen, which has the reward at its left.</summary>
    const ZAZFlags BesideReward = ZAZFlags.BottomRight;

    readonly TutorialManager tutorials;
    readonly Rescues rescues;

    /// <summary>Whether a level was reached inside a lesson.</summary>
    bool isLevelUpWaiting;

    /// <summary>Whether the menu opened while the guide was still speaking.</summary>
    bool isFlowWaiting;

    public TutorialGuide(TutorialManager tutorials)
    {
        (this.tutorials, Presenter) = (tutorials, new(tutorials));
        rescues = new(this, tutorials);
        Presenter.Cleared += () => Notifications.RemoveObserver(this);
        Presenter.SequenceEnded += GoOnAtMenu;
    }

    public TutorialPresenter Presenter { get; }
    public SceneObject? ActiveTutorial => Presenter.ActiveTutorial;
    public bool JustDisplayedShopThroughTutorial { get; private set; }

    static VeveduZoz Catalogue => VeveduZoz.Instance;
    static NotificationCenter Notifications => NotificationCenter.DefaultCenter;

    public void FinishTutorial(Tutorial tutorial, string name) => Presenter.FinishTutorial(tutorial, name);

    public void Leave()
    {
        (isFlowWaiting, isLevelUpWaiting) = (false, false);
        Presenter.Abandon();
    }

    void GoOnAtMenu()
    {
        if (isFlowWaiting && Overlay.ActiveOverlay.OrNull()?.Owner.OrNull() is MainMenuController)
            ContinueFTUETutorial();
    }

    public void Step(TutorialStep step, object? context)
    {
        switch (step)
        {
            case TutorialStep.ClaimDialogDisplayed:
                Presenter.AdvanceTutorial(Name.ClaimDialog, TutorialOverlay.Step1Complete);
                Presenter.FinishTutorial(Tutorial.ActiveQuestLocation, Name.QuestLocation);
                break;
            case TutorialStep.RewardClaimed:
                Presenter.AdvanceTutorial(Name.ClaimDialog, TutorialOverlay.Step2Complete);
                break;
            case TutorialStep.ClaimDialogDismissed:
                Presenter.AdvanceTutorial(Name.ClaimDialog, TutorialOverlay.Step3Complete);
                break;
            case TutorialStep.EndClaimTutorial:
                Presenter.FinishTutorial(Tutorial.ClaimDialog, Name.ClaimDialog);
                break;
            case TutorialStep.TournamentListDisplayed:
                Presenter.ShowZAZTutorialMessage(Tutorial.TournamentList, Name.TournamentList, TOURNAMENT_LIST);
                break;
            case TutorialStep.TournamentPosterDisplayed:
                Presenter.ShowZAZTutorialMessage(Tutorial.TournamentPoster, Name.TournamentPoster, TOURNAMENT_POSTER);
                break;
            case TutorialStep.LuresDisplayed:
                Presenter.FinishTutorial(Tutorial.NeedLure, Name.NeedLure);
                Presenter.BeginTutorial(Tutorial.ShopLures, Name.ShopLures);
                if (tutorials.IsActiveTutorial(Name.UseLure))
                    ReportShopStep("Veveduzoz Opened");
                Presenter.AdvanceTutorial(Name.UseLure, TutorialOverlay.Step1Complete);
                break;
            case TutorialStep.LinesDisplayed:
                Presenter.FinishTutorial(Tutorial.NeedLine, Name.NeedLine);
                Presenter.ShowZAZTutorialMessage(Tutorial.ShopLine, Name.ShopLine, SHOP_LINE);
                break;
            case TutorialStep.RodsDisplayed:
                Presenter.ShowTutorialMessageSequence(
                    Tutorial.ExplainRods,
                    Name.Rods,
                    repeatable: false,
                    static () => [Say(RODS_1), Say(RODS_2), Say(RODS_3)]
                );
                break;
            case TutorialStep.FundsDisplayed:
                Presenter.ShowZAZTutorialMessage(Tutorial.ExplainFunds, Name.Funds, FUNDS);
                break;
            case TutorialStep.LoadoutDisplayed:
                Presenter.BeginTutorial(Tutorial.UseLure, Name.UseLure);
                Presenter.BeginTutorial(Tutorial.NeedLure, Name.NeedLure);
                Presenter.BeginTutorial(Tutorial.NeedLine, Name.NeedLine);
                Presenter.ShowZAZTutorialMessage(Tutorial.SaltwaterIntro, Name.SaltwaterIntro, SALTWATER_INTRO);
                Presenter.ShowZAZTutorialMessage(Tutorial.Hotspots, Name.Hotspots, HOTSPOT);
                rescues.OfferHelpWithCasting(context as LakeController);
                break;
            case TutorialStep.OpenLureFilter:
                Presenter.AdvanceTutorial(Name.ShopLures, TutorialOverlay.Step2Complete);
                break;
            case TutorialStep.ChooseLureFilter:
                Presenter.AdvanceTutorial(Name.ShopLures, TutorialOverlay.Step3Complete);
                break;
            case TutorialStep.FinishLureTutorial:
                Presenter.FinishTutorial(Tutorial.ShopLures, Name.ShopLures);
                break;
            case TutorialStep.ReeledIn:
                Presenter.ShowTutorialMessageSequence(
                    Tutorial.ReeledIn,
                    Name.ReeledIn,
                    repeatable: false,
                    static () => [SayInPassing(REELED_IN)]
                );
                break;
            case TutorialStep.AboutToFlee:
                Presenter.ShowTutorialMessageSequence(
                    Tutorial.AboutToFlee,
                    Name.AboutToFlee,
                    repeatable: false,
                    static () => [SayInPassing(ABOUT_TO_FLEE)]
                );
                break;
            case TutorialStep.LiveWellViewed:
                Presenter.ShowZAZTutorialMessage(Tutorial.LiveWell, Name.LiveWell, LIVE_WELL);
                break;
            case TutorialStep.ShopDisplayed:
                rescues.OfferHelpInShop(context as IStoreItem);
                break;
            case TutorialStep.ChallengeCompleted:
                tutorials.Mark(Tutorial.FishingPartTwo);
                Presenter.ShowTutorialMessageSequence(
                    Tutorial.ChallengeCompleted,
                    Name.ChallengeCompleted,
                    repeatable: false,
                    static () =>
                        [
                            new InvisibleActionTutorialStep(null, DismissDelay: PauseAfterChallenge),
                            SayInPassing(CHALLENGE_COMPLETED, ZAZFlags.BottomRight),
                        ]
                );
                break;
            case TutorialStep.GlobeMapDisplayed:
                rescues.OfferHelpOnGlobe();
                break;
            case TutorialStep.PhaseChange when tutorials.CurrentGame is SoloGame outing:
                PhaseChanged(outing, context);
                break;
            case TutorialStep.QuestAccepted:
                Presenter.BeginTutorial(Tutorial.ActiveQuestLocation, Name.QuestLocation);
                break;
            case TutorialStep.GameTypeSelectorDisplayed when context is Lake lake && IsLocked(lake):
                Presenter.ShowZAZTutorialMessage(Tutorial.CanBuyLake, Name.CanBuyLake, BUY_LAKE);
                break;
            case TutorialStep.FishCaught when context is LakeController lake && tutorials.CurrentGame is { } outing:
                ExplainKeepOrRelease(lake, outing);
                break;
            case TutorialStep.FishKept or TutorialStep.FishReleased:
                if (tutorials.IsActiveTutorial(Name.TidehaulKeep))
                    AnalyticsEvents.TutorialCompleted(Lesson.Retrieval);
                Presenter.FinishTutorial(Tutorial.KeepFish, Name.TidehaulKeep);
                Presenter.FinishTutorial(Tutorial.ReleaseFish, Name.TidehaulRelease);
                (context as LakeController)?.FishCaught.InsistOnKeeping(false);
                break;
            case TutorialStep.DismissedOfferwall:
                Presenter.ShowZAZTutorialMessage(Tutorial.OfferwallDelay, Name.OfferwallDelay, OFFERWALL);
                break;
            case TutorialStep.LevelUp when tutorials.CurrentGame is TutorialGame:
                isLevelUpWaiting = true;
                break;
            case TutorialStep.LevelUp:
                Presenter.ShowTutorialMessageSequence(Tutorial.LevelUp, Name.LevelUp, repeatable: false, FirstLevelUp);
                Presenter.ShowZAZTutorialMessage(Tutorial.TipSheet, Name.TipSheet, TIP_SHEET, flags: BesideReward);
                Presenter.ShowZAZTutorialMessage(Tutorial.NewLake, Name.NewLake, NEW_LAKE, flags: BesideReward);
                Presenter.ShowZAZTutorialMessage(Tutorial.Tournaments, Name.Tournaments, TOURNAMENTS, flags: BesideReward);
                break;
            case TutorialStep.ChooseLure when context is Lure lure:
                LureChosen(lure);
                break;
            case TutorialStep.UseLure when tutorials.IsActiveTutorial(Name.UseLure):
                Presenter.FinishTutorial(Tutorial.UseLure, Name.UseLure);
                ZAZDialog.MakeZAZSay(TutorialScript.Instance[REPLAY_TUTORIAL]);
                AnalyticsEvents.TutorialCompleted(Lesson.Shop);
                AnalyticsEvents.TutorialCompleted();
                break;
            case TutorialStep.AchievementsDisplayed:
                Presenter.ShowZAZTutorialMessage(Tutorial.Achievements, Name.Achievements, ACHIEVEMENTS);
                break;
        }
        JustDisplayedShopThroughTutorial = false;
    }

    public static ZAZDialogTutorialStep Say(ZAZMessageKey key, params object?[] values) =>
        new(TutorialScript.Instance[key]?.Format(values));

    /// <summary>A line without a button, which is shown while the player does what it says.</summary>
    static AutoDismissTutorialStep SayInPassing(ZAZMessageKey key, ZAZFlags flags = ZAZFlags.None) =>
        new(Say(key) with { Flags = flags }, TimeToReadInPassing);

    public static InvisibleActionTutorialStep Do(Action action) => new(action);

    static void ReportShopStep(string step) => AnalyticsEvents.TutorialEventCompleted(Lesson.Shop, step);

    public bool IsLocked(Lake lake) => tutorials.SaveGame.Lakes.GetLakeStatus(lake) == LakeData.LocationStatus.Locked;

    IDialogTutorialStep[] FirstLevelUp() =>
        [
            Say(LEVEL_UP_1) with
            {
                Flags = BesideReward,
            },
            Do(static () => ReportShopStep("Level Up Message Confirmed")),
            Say(LEVEL_UP_2) with
            {
                Flags = BesideReward,
                OnShow = MarkUnlock,
            },
            Do(static () => ReportShopStep("Shop Opened")),
            Do(ContinueFTUETutorial),
        ];

    /// <summary>Marks the unlock that the guide speaks of with a frame.</summary>
    static void MarkUnlock(ZAZDialog guide)
    {
        if (Scenes.FindAll<LevelUpView>().FirstOrDefault()?.Unlocked is [.., var last] unlocked)
            guide.Object.Add(
                new TapMarker
                {
                    Target = unlocked.FirstOrDefault(static cell => cell.Object.Find(TutorialRules.LessonLureName) != null) ?? last,
                    HasHand = false,
                    At = Place.Fill(),
                }.Object
            );
    }

    void PhaseChanged(SoloGame outing, object? phase)
    {
        if (phase is CastLinePhase)
            rescues.OfferHelpWithJigging(outing);
        // A lesson shows the pattern anyway, so the guide's gift is kept for a real lake.
        else if (phase is JiggingPhase jigging && outing is not TutorialGame)
            Presenter.ShowTutorialMessageSequence(
                Tutorial.SecondJigPattern,
                Name.SecondJigging,
                repeatable: false,
                () => GiveAwayPattern(jigging)
            );
        else if (phase is BeforeJiggingPhase)
            LureThrown(outing);
    }

    void LureThrown(SoloGame outing)
    {
        // A player who casts again has read the line.
        if (tutorials.IsActiveTutorial(Name.ReeledIn))
            ZAZDialog.MakeZAZSay(null);
        if (outing.LastCastResult?.Hotspot == HotspotType.Secret)
            Presenter.ShowZAZTutorialMessage(Tutorial.SecretHotSpot, Name.SecretHotspot, SECRET_HOTSPOT);
    }

    static IDialogTutorialStep[] GiveAwayPattern(JiggingPhase jigging)
    {
        jigging.UnlockCurrentLurePattern();
        jigging.InputDisabled = true;
        // The guide stands at the right, because the arrows are at the bottom left.
        return [Say(SECOND_JIGGING_1), Do(() => jigging.InputDisabled = false), SayInPassing(SECOND_JIGGING_2, ZAZFlags.BottomRight)];
    }

    /// <summary>
    /// Explains the choice between keeping and releasing. The guide stands at the right, where she covers neither button.
    /// </summary>
    void ExplainKeepOrRelease(LakeController lake, Game outing)
    {
        if (tutorials.CanStartTutorial(Tutorial.KeepFish))
        {
            var line =
                tutorials.SaveGame.GameData.Fish.GetFishCountAtLake(LakeData.FirstLakeID) < 2 ? TIDEHAUL_NEW_USER : TIDEHAUL_OLD_USER;
            Presenter.ShowZAZTutorialMessage(Tutorial.KeepFish, Name.TidehaulKeep, line, flags: ZAZFlags.BottomRight);
            lake.FishCaught.InsistOnKeeping(true);
        }
        if (outing.FishBucket.LastFish?.Size.FishLevel is FishSize.Level.Medium or FishSize.Level.Large)
            Presenter.ShowZAZTutorialMessage(Tutorial.ReleaseFish, Name.TidehaulRelease, RELEASE_FISH, flags: ZAZFlags.BottomRight);
    }

    void LureChosen(Lure lure)
    {
        var isForUse = tutorials.IsActiveTutorial(Name.UseLure);
        if (
            !isForUse && !tutorials.IsActiveTutorial(Name.ShopPurchase)
            || lure.ID != TutorialRules.ShopTutorialPurchase?.PrimaryInventoryItem
        )
            return;
        Presenter.AdvanceTutorial(Name.ShopPurchase, TutorialOverlay.Step1Complete);
        Presenter.AdvanceTutorial(Name.UseLure, TutorialOverlay.Step2Complete);
        if (isForUse)
            Overlay.ActiveOverlay?.ActiveShop.OrNull()?.Lures.BuyButton.Shown = false;
        ReportShopStep(isForUse ? "Veveduzoz Lure Selected" : "Lure Selected");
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
            Presenter.BeginTutorial(Tutorial.ClaimDialog, Name.ClaimDialog);
            Presenter.ShowTutorialMessageSequence(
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
        Presenter.BeginTutorial(Tutorial.HowToShop, Name.ShopPurchase);
        OverlayTemplates.SetLureName(ActiveTutorial, TutorialRules.LessonLureName);
    }

    void ShopItemPurchased(Notification note)
    {
        Notifications.RemoveObserver(this, ShopDisplayItem.ShopItemPurchasedNotification);
        if (Catalogue.Inventory.Get(note.UserInfo.Get<IStoreItem>(ShopDisplayItem.PurchasedItemKey)?.PrimaryInventoryItem) is not Lure)
            return;
        if (tutorials.IsActiveTutorial(Name.ShopPurchase))
        {
            Presenter.FinishTutorial(Tutorial.HowToShop, Name.ShopPurchase);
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
