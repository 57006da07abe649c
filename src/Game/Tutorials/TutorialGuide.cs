/*
 * Turns the steps that screens and phases report into tutorials that begin, advance or end. Step
 * is the entrance: a switch picks the case by the step and often by its context or the current
 * game, and passes the work to the runner, which holds the active tutorial, to the offers of help,
 * or to the newcomer's path. Longer cases have methods of their own, such as those for phases, the
 * catch and the chosen lure. Within a case the order of calls is the order of precedence. The path
 * and the offers share the one runner, so they all see the same active tutorial.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using static Halvik.TutorialSteps;
using static Halvik.ZAZMessageKey;
using Lesson = Halvik.AnalyticsEvents.Tutorial;
using Name = Halvik.TutorialName;

namespace Halvik;

/// <summary>
/// Starts and ends tutorials as the steps ask that screens and phases report. Of several tutorials the first that may start does.
/// </summary>
public sealed class TutorialGuide : ITutorialGuide
{
    /// <summary>Seconds in which the catch is celebrated before the guide speaks of the challenge.</summary>
    const float PauseAfterChallenge = 3.1f;

    /// <summary>The guide stands at the right on the level-up screen, which has the reward at its left.</summary>
    const ZAZFlags BesideReward = ZAZFlags.BottomRight;

    readonly TutorialManager tutorials;
    readonly HelpOffers offers;

    public TutorialGuide(TutorialManager tutorials)
    {
        this.tutorials = tutorials;
        // The order matters: the path hooks itself to the end of the runner's sequences in its
        // constructor, and the offers take both.
        Runner = new(tutorials);
        Path = new(tutorials, Runner);
        offers = new(tutorials, Runner, Path);
    }

    public TutorialRunner Runner { get; }
    public NewcomerPath Path { get; }

    /// <summary>
    /// Null while no tutorial runs, which the newcomer's path takes as leave to go on.
    /// </summary>
    public SceneObject? ActiveTutorial => Runner.ActiveTutorial;

    public void ContinueFTUETutorial() => Path.ContinueFTUETutorial();

    public void FinishTutorial(Tutorial tutorial, string name) => Runner.FinishTutorial(tutorial, name);

    public void Leave()
    {
        // The path forgets what it waits for before the runner gives up its tutorial. If that ends
        // a sequence, the path then finds nothing to continue.
        Path.Leave();
        Runner.Abandon();
    }

    /// <summary>
    /// What the context holds depends on the step: a lake controller, a store item, a lake, a lure
    /// or a phase. A case whose context doesn't fit is passed over or gets null, and no error is
    /// raised.
    /// </summary>
    public void Step(TutorialStep step, object? context)
    {
        switch (step)
        {
            case TutorialStep.ClaimDialogDisplayed:
                Runner.AdvanceTutorial(Name.ClaimDialog, TutorialOverlay.Step1Complete);
                // Opening the chest also ends the pointer to the quest's location, which
                // QuestAccepted began.
                Runner.FinishTutorial(Tutorial.ActiveQuestLocation, Name.QuestLocation);
                break;
            case TutorialStep.RewardClaimed:
                Runner.AdvanceTutorial(Name.ClaimDialog, TutorialOverlay.Step2Complete);
                break;
            case TutorialStep.ClaimDialogDismissed:
                Runner.AdvanceTutorial(Name.ClaimDialog, TutorialOverlay.Step3Complete);
                break;
            case TutorialStep.EndClaimTutorial:
                Runner.FinishTutorial(Tutorial.ClaimDialog, Name.ClaimDialog);
                break;
            case TutorialStep.TournamentListDisplayed:
                Runner.ShowZAZTutorialMessage(Tutorial.TournamentList, Name.TournamentList, TOURNAMENT_LIST);
                break;
            case TutorialStep.TournamentPosterDisplayed:
                Runner.ShowZAZTutorialMessage(Tutorial.TournamentPoster, Name.TournamentPoster, TOURNAMENT_POSTER);
                break;
            case TutorialStep.LuresDisplayed:
                // NeedLure has reached its goal once the lures are on view, and it is ended first
                // so that it doesn't stand in the way of ShopLures.
                Runner.FinishTutorial(Tutorial.NeedLure, Name.NeedLure);
                Runner.BeginTutorial(Tutorial.ShopLures, Name.ShopLures);
                // Reported only in the lesson on using a lure, since the lures are also displayed
                // outside it.
                if (tutorials.IsActiveTutorial(Name.UseLure))
                    NewcomerPath.ReportShopStep("Veveduzoz Opened");
                Runner.AdvanceTutorial(Name.UseLure, TutorialOverlay.Step1Complete);
                break;
            case TutorialStep.LinesDisplayed:
                Runner.FinishTutorial(Tutorial.NeedLine, Name.NeedLine);
                Runner.ShowZAZTutorialMessage(Tutorial.ShopLine, Name.ShopLine, SHOP_LINE);
                break;
            case TutorialStep.RodsDisplayed:
                Runner.ShowTutorialMessageSequence(
                    Tutorial.ExplainRods,
                    Name.Rods,
                    repeatable: false,
                    static () => [Say(RODS_1), Say(RODS_2), Say(RODS_3)]
                );
                break;
            case TutorialStep.FundsDisplayed:
                Runner.ShowZAZTutorialMessage(Tutorial.ExplainFunds, Name.Funds, FUNDS);
                break;
            case TutorialStep.LoadoutDisplayed:
                // UseLure has precedence over the hints on missing gear, and these over the
                // introductions to salt water and hotspots. Moving a line changes what the player
                // meets first.
                Runner.BeginTutorial(Tutorial.UseLure, Name.UseLure);
                Runner.BeginTutorial(Tutorial.NeedLure, Name.NeedLure);
                Runner.BeginTutorial(Tutorial.NeedLine, Name.NeedLine);
                Runner.ShowZAZTutorialMessage(Tutorial.SaltwaterIntro, Name.SaltwaterIntro, SALTWATER_INTRO);
                Runner.ShowZAZTutorialMessage(Tutorial.Hotspots, Name.Hotspots, HOTSPOT);
                offers.OfferHelpWithCasting(context as LakeController);
                break;
            case TutorialStep.OpenLureFilter:
                Runner.AdvanceTutorial(Name.ShopLures, TutorialOverlay.Step2Complete);
                break;
            case TutorialStep.ChooseLureFilter:
                Runner.AdvanceTutorial(Name.ShopLures, TutorialOverlay.Step3Complete);
                break;
            case TutorialStep.FinishLureTutorial:
                Runner.FinishTutorial(Tutorial.ShopLures, Name.ShopLures);
                break;
            case TutorialStep.ReeledIn:
                // The line is spoken in passing, and LureThrown takes it away when the player
                // casts again.
                Runner.ShowTutorialMessageSequence(
                    Tutorial.ReeledIn,
                    Name.ReeledIn,
                    repeatable: false,
                    static () => [SayInPassing(REELED_IN)]
                );
                break;
            case TutorialStep.AboutToFlee:
                Runner.ShowTutorialMessageSequence(
                    Tutorial.AboutToFlee,
                    Name.AboutToFlee,
                    repeatable: false,
                    static () => [SayInPassing(ABOUT_TO_FLEE)]
                );
                break;
            case TutorialStep.LiveWellViewed:
                Runner.ShowZAZTutorialMessage(Tutorial.LiveWell, Name.LiveWell, LIVE_WELL);
                break;
            case TutorialStep.ShopDisplayed:
                offers.OfferHelpInShop(context as IStoreItem);
                break;
            case TutorialStep.ChallengeCompleted:
                // Marked whether or not the message below may start. LessonTemplates reads this
                // mark to leave the early lessons behind, and NewcomerPath needs it before it
                // marks the chest as explained.
                tutorials.Mark(Tutorial.FishingPartTwo);
                Runner.ShowTutorialMessageSequence(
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
                // Help on the globe is offered before the new lake is explained, so it wins when
                // both could start.
                offers.OfferHelpOnGlobe();
                // The globe keeps the lake closed until the lesson on patterns, which may come after the new level.
                Runner.ShowZAZTutorialMessage(Tutorial.NewLake, Name.NewLake, NEW_LAKE);
                break;
            // Timed games get none of the tutorials that hang on a phase, because the guard lets
            // only untimed ones through.
            case TutorialStep.PhaseChange when tutorials.CurrentGame is { TimedGame: false } outing:
                PhaseChanged(outing, context);
                break;
            case TutorialStep.QuestAccepted:
                Runner.BeginTutorial(Tutorial.ActiveQuestLocation, Name.QuestLocation);
                break;
            // The offer to buy is explained only for a lake that is still locked.
            case TutorialStep.GameTypeSelectorDisplayed when context is Lake lake && offers.IsLocked(lake):
                Runner.ShowZAZTutorialMessage(Tutorial.CanBuyLake, Name.CanBuyLake, BUY_LAKE);
                break;
            case TutorialStep.FishCaught when context is LakeController lake && tutorials.CurrentGame is { } outing:
                ExplainKeepOrRelease(lake, outing);
                break;
            case TutorialStep.FishKept or TutorialStep.FishReleased:
                // Asked before the tutorial is finished below, since afterwards it would no longer
                // be the active one and the report would be lost.
                if (tutorials.IsActiveTutorial(Name.TidehaulKeep))
                    AnalyticsEvents.TutorialCompleted(Lesson.Retrieval);
                // Either choice ends both explanations, and the insistence on keeping that
                // ExplainKeepOrRelease began is lifted.
                Runner.FinishTutorial(Tutorial.KeepFish, Name.TidehaulKeep);
                Runner.FinishTutorial(Tutorial.ReleaseFish, Name.TidehaulRelease);
                (context as LakeController)?.FishCaught.InsistOnKeeping(false);
                break;
            case TutorialStep.DismissedOfferwall:
                Runner.ShowZAZTutorialMessage(Tutorial.OfferwallDelay, Name.OfferwallDelay, OFFERWALL);
                break;
            // This case must stand before the general one for LevelUp. It only leaves a note, and
            // NewcomerPath.ContinueFTUETutorial reports the step again once no tutorial is active.
            case TutorialStep.LevelUp when tutorials.CurrentGame is TutorialGame:
                Path.IsLevelUpWaiting = true;
                break;
            case TutorialStep.LevelUp:
                // A new level brings at most what may start now, in this order; what is passed
                // over can come with a later level.
                Runner.ShowTutorialMessageSequence(Tutorial.LevelUp, Name.LevelUp, repeatable: false, FirstLevelUp);
                Runner.ShowZAZTutorialMessage(Tutorial.TipSheet, Name.TipSheet, TIP_SHEET, flags: BesideReward);
                Runner.ShowZAZTutorialMessage(Tutorial.NewLake, Name.NewLake, NEW_LAKE, flags: BesideReward);
                Runner.ShowZAZTutorialMessage(Tutorial.Tournaments, Name.Tournaments, TOURNAMENTS, flags: BesideReward);
                break;
            case TutorialStep.ChooseLure when context is Lure lure:
                LureChosen(lure);
                break;
            // The lesson on the shop ends here. The closing line goes straight to the dialog, not
            // through the runner, so it leaves no mark of its own.
            case TutorialStep.UseLure when tutorials.IsActiveTutorial(Name.UseLure):
                Runner.FinishTutorial(Tutorial.UseLure, Name.UseLure);
                ZAZDialog.MakeZAZSay(TutorialScript.Instance[REPLAY_TUTORIAL]);
                AnalyticsEvents.TutorialCompleted(Lesson.Shop);
                AnalyticsEvents.TutorialCompleted();
                break;
            case TutorialStep.AchievementsDisplayed:
                Runner.ShowZAZTutorialMessage(Tutorial.Achievements, Name.Achievements, ACHIEVEMENTS);
                break;
        }
        // NewcomerPath.DisplayShop sets this flag before it opens the shop. It is cleared only
        // after the switch, so that the case for ShopDisplayed can still see it, and it doesn't
        // reach a later visit.
        Path.JustDisplayedShopThroughTutorial = false;
    }

    /// <summary>
    /// Speaks twice with a report after each line, then hands over to the newcomer's path. If this
    /// tutorial still counts as active at the last step, the path only notes that it waits, and
    /// goes on when the runner reports the end of the sequence.
    /// </summary>
    IDialogTutorialStep[] FirstLevelUp() =>
        [
            Say(LEVEL_UP_1) with
            {
                Flags = BesideReward,
            },
            Do(static () => NewcomerPath.ReportShopStep("Level Up Message Confirmed")),
            Say(LEVEL_UP_2) with
            {
                Flags = BesideReward,
                OnShow = MarkUnlock,
            },
            Do(static () => NewcomerPath.ReportShopStep("Shop Opened")),
            Do(Path.ContinueFTUETutorial),
        ];

    /// <summary>Marks the unlock that the guide speaks of with a frame.</summary>
    static void MarkUnlock(ZAZDialog guide)
    {
        // The pattern matches only a list with at least one cell, so without a level-up view or an
        // unlock there is no frame. The cell that holds the lesson's lure is preferred: of three
        // cells with that lure in the first, the first is framed, and without it the third.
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

    /// <summary>
    /// Sorts the phases of an untimed game: casting may bring help with jigging, jigging the gift
    /// of a pattern, and the time between them a word on the cast. A null or any other phase does
    /// nothing.
    /// </summary>
    void PhaseChanged(Game outing, object? phase)
    {
        if (phase is CastLinePhase)
            offers.OfferHelpWithJigging(outing);
        // A lesson shows the pattern anyway, so the guide's gift is kept for a real lake.
        else if (phase is JiggingPhase jigging && outing.CanFail)
            Runner.ShowTutorialMessageSequence(
                Tutorial.SecondJigPattern,
                Name.SecondJigging,
                repeatable: false,
                () => GiveAwayPattern(jigging)
            );
        else if (phase is BeforeJiggingPhase)
            LureThrown(outing);
    }

    void LureThrown(Game outing)
    {
        // A player who casts again has read the line.
        if (tutorials.IsActiveTutorial(Name.ReeledIn))
            ZAZDialog.MakeZAZSay(null);
        // Without a cast result the comparison is with null and fails, so nothing is said.
        if (outing.LastCastResult?.Hotspot == HotspotType.Secret)
            Runner.ShowTutorialMessageSequence(
                Tutorial.SecretHotSpot,
                Name.SecretHotspot,
                repeatable: false,
                static () => [SayInPassing(SECRET_HOTSPOT)]
            );
    }

    /// <summary>
    /// Has effects beyond building the steps, so it is passed to the runner as a function and not
    /// called beforehand. Otherwise the pattern would be given away at every jigging, even after
    /// the tutorial had been seen.
    /// </summary>
    static IDialogTutorialStep[] GiveAwayPattern(JiggingPhase jigging)
    {
        jigging.UnlockCurrentLurePattern();
        // Keeps swipes from moving the lure while the guide speaks. The last step gives the input
        // back, so a step added here belongs before it.
        jigging.InputDisabled = true;
        // The guide stands at the right, because the arrows are at the bottom left.
        return
        [
            Say(SECOND_JIGGING_1),
            Say(SECOND_JIGGING_2) with
            {
                Flags = ZAZFlags.BottomRight,
            },
            Do(() => jigging.InputDisabled = false),
        ];
    }

    /// <summary>
    /// Explains the choice between keeping and releasing. The guide stands at the right, where she covers neither the buttons nor the fish.
    /// </summary>
    void ExplainKeepOrRelease(LakeController lake, Game outing)
    {
        const ZAZFlags besideFish = ZAZFlags.BottomRight | ZAZFlags.SpeaksAbove | ZAZFlags.VariableWidth;
        // Asked before the message is shown, since showing it may change the answer, and the
        // insistence on keeping must go with the explanation.
        if (tutorials.CanStartTutorial(Tutorial.KeepFish))
        {
            // Fewer than two fish at the first lake means a new player: a count of 0 or 1 picks
            // the first line, and 2 or more the second.
            var line =
                tutorials.SaveGame.GameData.Fish.GetFishCountAtLake(LakeData.FirstLakeID) < 2 ? TIDEHAUL_NEW_USER : TIDEHAUL_OLD_USER;
            Runner.ShowZAZTutorialMessage(Tutorial.KeepFish, Name.TidehaulKeep, line, flags: besideFish);
            lake.FishCaught.InsistOnKeeping(true);
        }
        // Releasing is explained only with a medium or large fish in hand; an empty bucket gives
        // null, which matches neither. Keeping comes first, so when both could start, this one
        // waits for a later catch.
        if (outing.FishBucket.LastFish?.Size.FishLevel is FishSize.Level.Medium or FishSize.Level.Large)
            Runner.ShowZAZTutorialMessage(Tutorial.ReleaseFish, Name.TidehaulRelease, RELEASE_FISH, flags: besideFish);
    }

    void LureChosen(Lure lure)
    {
        // Two lessons ask for the same lure, one to buy it and one to use it. Any other lure, or a
        // choice outside both lessons, changes nothing. The answer is kept, because the advances
        // and the report below depend on which lesson it is.
        var isForUse = tutorials.IsActiveTutorial(Name.UseLure);
        if (
            !isForUse && !tutorials.IsActiveTutorial(Name.ShopPurchase)
            || lure.ID != TutorialRules.ShopTutorialPurchase?.PrimaryInventoryItem
        )
            return;
        Runner.AdvanceTutorial(Name.ShopPurchase, TutorialOverlay.Step1Complete);
        Runner.AdvanceTutorial(Name.UseLure, TutorialOverlay.Step2Complete);
        // Only the lesson on use hides the button. The lesson on buying needs it, because
        // NewcomerPath ends that one when a lure is purchased.
        if (isForUse)
            Overlay.ActiveOverlay?.ActiveShop.OrNull()?.Lures.BuyButton.Shown = false;
        NewcomerPath.ReportShopStep(isForUse ? "Veveduzoz Lure Selected" : "Lure Selected");
    }
}
