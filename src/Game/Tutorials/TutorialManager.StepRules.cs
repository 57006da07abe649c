/*
 * Turns the steps that screens and game phases report into tutorials that begin, advance or
 * finish. An overlay is begun by one step, moved on by triggers from later ones and finished by
 * another, while spoken messages run as sequences. Advancing and finishing go by name and do
 * nothing unless that tutorial is active, so a case may address several at once. Fishing phases go
 * on to PhaseChanged, and the loadout, shop and globe map also lead to the help offers. Two flags
 * carry state between steps: one for a shop that a tutorial opened, one for a level won in a
 * lesson.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using static ZAZMessageKey;
using Lesson = AnalyticsEvents.Tutorial;

/// What follows from the steps that screens and phases report. Of several things in a row, the first that may start does.
public sealed partial class TutorialManager
{
    /// The catch is celebrated first.
    const float PauseAfterChallenge = 3.1f;

    const float TimeToReadInPassing = 6;

    /// The level-up screen has its reward at the left.
    const ZAZFlags BesideReward = ZAZFlags.BottomRight;

    /// A level was won inside a lesson.
    bool isLevelUpWaiting;

    /// <summary>
    /// What context must hold depends on the step: a lake, a lure, a store item or a phase. Where a
    /// case tests its type, a wrong or missing context matches nothing, and only the flag at the
    /// end is cleared.
    /// </summary>
    public void Step(TutorialStep step, object? context = null)
    {
        switch (step)
        {
            case TutorialStep.ClaimDialogDisplayed:
                AdvanceTutorial(Name.ClaimDialog, TutorialOverlay.Step1Complete);
                FinishTutorial(Tutorial.ActiveQuestLocation, Name.QuestLocation);
                break;
            case TutorialStep.RewardClaimed:
                AdvanceTutorial(Name.ClaimDialog, TutorialOverlay.Step2Complete);
                break;
            case TutorialStep.ClaimDialogDismissed:
                AdvanceTutorial(Name.ClaimDialog, TutorialOverlay.Step3Complete);
                break;
            case TutorialStep.EndClaimTutorial:
                // Finishing marks ClaimDialog as seen, which ReleaseFish waits for, and the
                // presenter then shows a level-up that is due, once the overlay is off the screen.
                FinishTutorial(Tutorial.ClaimDialog, Name.ClaimDialog);
                break;
            case TutorialStep.TournamentListDisplayed:
                ShowZAZTutorialMessage(Tutorial.TournamentList, Name.TournamentList, TOURNAMENT_LIST);
                break;
            case TutorialStep.TournamentPosterDisplayed:
                ShowZAZTutorialMessage(Tutorial.TournamentPoster, Name.TournamentPoster, TOURNAMENT_POSTER);
                break;
            case TutorialStep.LuresDisplayed:
                // The reminder must end first, since ShopLures cannot begin while another tutorial
                // is active. During the UseLure lesson ShopLures is refused for the same reason,
                // and the lesson moves on instead.
                FinishTutorial(Tutorial.NeedLure, Name.NeedLure);
                BeginTutorial(Tutorial.ShopLures, Name.ShopLures);
                if (IsActiveTutorial(Name.UseLure))
                    ReportShopStep("Veveduzoz Opened");
                AdvanceTutorial(Name.UseLure, TutorialOverlay.Step1Complete);
                break;
            case TutorialStep.LinesDisplayed:
                FinishTutorial(Tutorial.NeedLine, Name.NeedLine);
                ShowZAZTutorialMessage(Tutorial.ShopLine, Name.ShopLine, SHOP_LINE);
                break;
            case TutorialStep.RodsDisplayed:
                ShowTutorialMessageSequence(
                    Tutorial.ExplainRods,
                    Name.Rods,
                    repeatable: false,
                    static () => [Say(RODS_1), Say(RODS_2), Say(RODS_3)]
                );
                break;
            case TutorialStep.FundsDisplayed:
                ShowZAZTutorialMessage(Tutorial.ExplainFunds, Name.Funds, FUNDS);
                break;
            case TutorialStep.LoadoutDisplayed:
                // The order is the priority. If both lure and line are used up, the lure reminder
                // starts and the line has to wait for a later report of the loadout.
                BeginTutorial(Tutorial.UseLure, Name.UseLure);
                BeginTutorial(Tutorial.NeedLure, Name.NeedLure);
                BeginTutorial(Tutorial.NeedLine, Name.NeedLine);
                ShowZAZTutorialMessage(Tutorial.SaltwaterIntro, Name.SaltwaterIntro, SALTWATER_INTRO);
                ShowZAZTutorialMessage(Tutorial.Hotspots, Name.Hotspots, HOTSPOT);
                OfferHelpWithCasting(context as LakeController);
                break;
            case TutorialStep.OpenLureFilter:
                AdvanceTutorial(Name.ShopLures, TutorialOverlay.Step2Complete);
                break;
            case TutorialStep.ChooseLureFilter:
                AdvanceTutorial(Name.ShopLures, TutorialOverlay.Step3Complete);
                break;
            case TutorialStep.FinishLureTutorial:
                FinishTutorial(Tutorial.ShopLures, Name.ShopLures);
                break;
            case TutorialStep.ReeledIn:
                ShowTutorialMessageSequence(Tutorial.ReeledIn, Name.ReeledIn, repeatable: false, static () => [SayInPassing(REELED_IN)]);
                break;
            case TutorialStep.AboutToFlee:
                ShowTutorialMessageSequence(
                    Tutorial.AboutToFlee,
                    Name.AboutToFlee,
                    repeatable: false,
                    static () => [SayInPassing(ABOUT_TO_FLEE)]
                );
                break;
            case TutorialStep.LiveWellViewed:
                ShowZAZTutorialMessage(Tutorial.LiveWell, Name.LiveWell, LIVE_WELL);
                break;
            case TutorialStep.ShopDisplayed:
                OfferHelpInShop(context as IStoreItem);
                break;
            case TutorialStep.ChallengeCompleted:
                // Marked whether or not the message below can start, so CanStartTutorial refuses
                // FishingPartTwo from now on.
                Mark(Tutorial.FishingPartTwo);
                ShowTutorialMessageSequence(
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
                OfferHelpOnGlobe();
                break;
            // Phases of other kinds of game match no case, so they bring neither jigging help nor
            // hotspot messages.
            case TutorialStep.PhaseChange when CurrentGame is SoloGame outing:
                PhaseChanged(outing, context);
                break;
            case TutorialStep.QuestAccepted:
                BeginTutorial(Tutorial.ActiveQuestLocation, Name.QuestLocation);
                break;
            case TutorialStep.GameTypeSelectorDisplayed when context is Lake lake && IsLocked(lake):
                ShowZAZTutorialMessage(Tutorial.CanBuyLake, Name.CanBuyLake, BUY_LAKE);
                break;
            case TutorialStep.FishCaught when context is LakeController lake && CurrentGame is { } outing:
                ExplainKeepOrRelease(lake, outing);
                break;
            case TutorialStep.FishKept or TutorialStep.FishReleased:
                // Has to be asked before FinishTutorial, which takes the tutorial off the screen
                // and would make this false.
                if (IsActiveTutorial(Name.TidehaulKeep))
                    AnalyticsEvents.TutorialCompleted(Lesson.Retrieval);
                // At most one of the two is active, and the other call does nothing. Insisting on
                // keeping is lifted after either choice, whether or not a lesson was running.
                FinishTutorial(Tutorial.KeepFish, Name.TidehaulKeep);
                FinishTutorial(Tutorial.ReleaseFish, Name.TidehaulRelease);
                (context as LakeController)?.FishCaught.InsistOnKeeping(false);
                break;
            case TutorialStep.DismissedOfferwall:
                ShowZAZTutorialMessage(Tutorial.OfferwallDelay, Name.OfferwallDelay, OFFERWALL);
                break;
            case TutorialStep.LevelUp when CurrentGame is TutorialGame:
                // Inside a lesson the level is only noted, and none of the messages of the next
                // case are tried. This guarded case has to stand before the plain one, because the
                // first match wins.
                isLevelUpWaiting = true;
                break;
            case TutorialStep.LevelUp:
                ShowTutorialMessageSequence(Tutorial.LevelUp, Name.LevelUp, repeatable: false, FirstLevelUp);
                ShowZAZTutorialMessage(Tutorial.TipSheet, Name.TipSheet, TIP_SHEET, flags: BesideReward);
                ShowZAZTutorialMessage(Tutorial.NewLake, Name.NewLake, NEW_LAKE, flags: BesideReward);
                ShowZAZTutorialMessage(Tutorial.Tournaments, Name.Tournaments, TOURNAMENTS, flags: BesideReward);
                break;
            case TutorialStep.ChooseLure when context is Lure lure:
                LureChosen(lure);
                break;
            // A lure used outside the lesson matches no case, so the guide's closing words and the
            // completion reports come only when the lesson ends.
            case TutorialStep.UseLure when IsActiveTutorial(Name.UseLure):
                FinishTutorial(Tutorial.UseLure, Name.UseLure);
                ZAZDialog.MakeZAZSay(TutorialScript.Instance[REPLAY_TUTORIAL]);
                AnalyticsEvents.TutorialCompleted(Lesson.Shop);
                AnalyticsEvents.TutorialCompleted();
                break;
            case TutorialStep.AchievementsDisplayed:
                ShowZAZTutorialMessage(Tutorial.Achievements, Name.Achievements, ACHIEVEMENTS);
                break;
        }
        // Cleared after the switch because OfferHelpInShop reads it there. Any step clears it,
        // even one that matches no case.
        JustDisplayedShopThroughTutorial = false;
    }

    static ZAZDialogTutorialStep Say(ZAZMessageKey key, params object?[] values) => new(TutorialScript.Instance[key]?.Format(values));

    /// A line without a button, for while the player is busy with what it says.
    static AutoDismissTutorialStep SayInPassing(ZAZMessageKey key, ZAZFlags flags = ZAZFlags.None) =>
        new(Say(key) with { Flags = flags }, TimeToReadInPassing);

    /// <summary>
    /// The sequence reaches such a step only when the message before it has been answered, which
    /// makes it fit for reporting a confirmation.
    /// </summary>
    static InvisibleActionTutorialStep Do(Action action) => new(action);

    static void ReportShopStep(string step) => AnalyticsEvents.TutorialEventCompleted(Lesson.Shop, step);

    bool IsLocked(Lake lake) => SaveGame.Lakes.GetLakeStatus(lake) == LakeData.LocationStatus.Locked;

    /// <summary>
    /// Each report follows the message it belongs to, and ContinueFTUETutorial comes last so that
    /// the next lesson waits until both messages are answered.
    /// </summary>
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

    /// Frames the unlock that the guide speaks of.
    static void MarkUnlock(ZAZDialog guide)
    {
        // The pattern matches only a list with at least one cell, so there is a last one to fall
        // back on. With cells A, B and C and the lesson lure in B, B is framed; without that lure,
        // C is. The marker is added to the guide's object, not to the level-up screen.
        if (Scenes.FindAll<LevelUpView>().FirstOrDefault()?.Unlocked is [.., var last] unlocked)
            guide.Object.Add(
                new TapMarker
                {
                    Target = unlocked.FirstOrDefault(static cell => cell.Object.Find(LessonLureName) != null) ?? last,
                    HasHand = false,
                    At = Place.Fill(),
                }.Object
            );
    }

    void PhaseChanged(SoloGame outing, object? phase)
    {
        if (phase is CastLinePhase)
            OfferHelpWithJigging(outing);
        // A lesson shows the pattern anyway: her gift is for the lake.
        else if (phase is JiggingPhase jigging && outing is not TutorialGame)
            ShowTutorialMessageSequence(Tutorial.SecondJigPattern, Name.SecondJigging, repeatable: false, () => GiveAwayPattern(jigging));
        else if (phase is BeforeJiggingPhase)
            LureThrown(outing);
    }

    void LureThrown(SoloGame outing)
    {
        // Who casts again has heard it.
        if (IsActiveTutorial(Name.ReeledIn))
            ZAZDialog.MakeZAZSay(null);
        // Without a cast result the comparison is false. After a secret hit, CanStartTutorial
        // still asks whether the tutorial lake is finished.
        if (outing.LastCastResult?.Hotspot == HotspotType.Secret)
            ShowZAZTutorialMessage(Tutorial.SecretHotSpot, Name.SecretHotspot, SECRET_HOTSPOT);
    }

    /// <summary>
    /// Building these steps already changes the game, so this must be passed as a generator and not
    /// called beforehand. It then runs only if SecondJigPattern may start, that is, when no step of
    /// the lure's pattern has been discovered.
    /// </summary>
    static IDialogTutorialStep[] GiveAwayPattern(JiggingPhase jigging)
    {
        jigging.UnlockCurrentLurePattern();
        // Input stays off until the first line is answered. The Do step between the two lines
        // turns it on again; without it the player could not jig during the second.
        jigging.InputDisabled = true;
        // The arrows are at the bottom left.
        return [Say(SECOND_JIGGING_1), Do(() => jigging.InputDisabled = false), SayInPassing(SECOND_JIGGING_2, ZAZFlags.BottomRight)];
    }

    /// Her lines stand at the right, clear of the two buttons and of the fish.
    void ExplainKeepOrRelease(LakeController lake, Game outing)
    {
        const ZAZFlags besideFish = ZAZFlags.BottomRight | ZAZFlags.SpeaksAbove | ZAZFlags.VariableWidth;
        // Asked here as well as in the call below, because the player may be held to keeping the
        // fish only if the message really starts. Asking twice marks nothing, since KeepFish has
        // no rule of its own.
        if (CanStartTutorial(Tutorial.KeepFish))
        {
            // A count of 0 or 1 fish at the first lake gets the line for new users, 2 or more the
            // other.
            var line = SaveGame.GameData.Fish.GetFishCountAtLake(LakeData.FirstLakeID) < 2 ? TIDEHAUL_NEW_USER : TIDEHAUL_OLD_USER;
            ShowZAZTutorialMessage(Tutorial.KeepFish, Name.TidehaulKeep, line, flags: besideFish);
            lake.FishCaught.InsistOnKeeping(true);
        }
        // While the keep message is on screen this one is refused, so releasing is explained at a
        // later catch. With no last fish the pattern does not match.
        if (outing.FishBucket.LastFish?.Size.FishLevel is FishSize.Level.Medium or FishSize.Level.Large)
            ShowZAZTutorialMessage(Tutorial.ReleaseFish, Name.TidehaulRelease, RELEASE_FISH, flags: besideFish);
    }

    void LureChosen(Lure lure)
    {
        var isForUse = IsActiveTutorial(Name.UseLure);
        // The && binds first: it returns if neither lesson is active, or if the lure is not the
        // one the lesson is about. Picking another lure thus leaves the lesson where it is.
        if (!isForUse && !IsActiveTutorial(Name.ShopPurchase) || lure.ID != ShopTutorialPurchase?.PrimaryInventoryItem)
            return;
        // Only the active lesson reacts. The same choice is the first step of the purchase but the
        // second of using the lure, where opening the lure list came first.
        AdvanceTutorial(Name.ShopPurchase, TutorialOverlay.Step1Complete);
        AdvanceTutorial(Name.UseLure, TutorialOverlay.Step2Complete);
        // Hidden only in the lesson on using the lure; a purchase lesson leaves the button alone.
        // If no overlay or shop is open, the assignment is skipped.
        if (isForUse)
            Overlay.ActiveOverlay?.ActiveShop.OrNull()?.Lures.BuyButton.Shown = false;
        ReportShopStep(isForUse ? "Veveduzoz Lure Selected" : "Lure Selected");
    }
}
