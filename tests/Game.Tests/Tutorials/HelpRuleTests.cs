/*
 * Checks when each tutorial may start, which lines a game step brings up, and that a finished
 * tutorial does not come back. The tests prepare a player who has seen everything except the
 * tutorials in question, set the level and circumstances, and then either ask CanStartTutorial or
 * report a Step and watch the dialog, overlay or active tutorial. Large tables of cases share one
 * test, so each case begins with a new player.
 */
using Vantor.Engine;
using Vantor.Saving;
using static Halvik.Tutorial;
using static Halvik.ZAZMessageKey;
using Step = Halvik.TutorialStep;

namespace Halvik.Tests.Tutorials;

/// <summary>Tests which help comes when.</summary>
public class HelpRuleTests : HelpTest
{
    static VeveduZoz Catalogue => VeveduZoz.Instance;
    static LakeLocation Home => Catalogue.LakeLocations.Get("lakeMinnetonkaSpot0")!;
    static Lake SecondLake => Catalogue.Lakes.Get(TutorialRules.SecondLakeID)!;

    void Fish(LakeLocation place) => Help.StartGame(new SoloGame(Game, place.Lake!, place, Noon));

    /// <summary>
    /// Needed because Become marks the other tutorials as seen; a case uses this to take away a
    /// tutorial that its own one depends on.
    /// </summary>
    void Unsee(params Tutorial[] tutorials) => Array.ForEach(tutorials, one => Help.SetHasSeenTutorial(one, false));

    /// <summary>Makes a new player who has seen all but one tutorial.</summary>
    void Become(int level, Tutorial unseen)
    {
        // Must come first, since it replaces the game that the lines below change. The new player
        // has another device name, which keeps the cases apart.
        RestartAsNewPlayer();
        foreach (var tutorial in Enum.GetValues<Tutorial>())
            Help.SetHasSeenTutorial(tutorial, tutorial != unseen);
        Game.Prestor.SetLevel(level);
        Game.GameData.Player.LastLevelUpDisplayed = level;
        // HowToShop needs money: the case that spends the whole balance expects it not to start.
        Game.GameData.Currency.Earn(CurrencyType.Basic, 100);
    }

    [Fact]
    public void A_tutorial_waits_for_its_moment()
    {
        // Each row gives a tutorial, a level, an optional change made after Become, and whether it
        // may start. Neighbouring rows mark the limits: RescueHotspot is refused at level 1,
        // allowed at 2 and 5, and refused at 6. NewLake starts at the second lake's unlock level
        // but no longer one level later.
        var (sea, secondLakeLevel) = (Catalogue.LakeLocations.Get(LakeLocationDatabase.FirstSaltwaterLocationID)!, SecondLake.UnlockLevel);
        (Tutorial Tutorial, int Level, Action? Given, bool MayStart)[] cases =
        [
            (Tutorial.ClaimDialog, 0, null, false),
            (Tutorial.ClaimDialog, 0, ComeFromLessons, true),
            (NeedLure, 1, () => UseUp(FirstLure), false),
            (NeedLure, 1, () => Fish(Home), false),
            (NeedLure, 1, () => FishWithout(FirstLure), true),
            (NeedLine, 1, () => FishWithout(FirstLure), false),
            (NeedLine, 1, () => FishWithout(HalvikInventoryItems.DefaultLineID), true),
            (RescueJigPattern, 3, () => Fish(Home), true),
            (RescueJigPattern, 3, () => Help.StartGame(new TutorialGame(Game, TutorialGame.AimingTutorialIndex)), false),
            (RescueEnterTournament, 2, null, false),
            (RescueEnterTournament, 3, null, true),
            (RescueHotspot, 1, null, false),
            (RescueHotspot, 2, null, true),
            (RescueHotspot, 2, () => Unsee(AimCast), false),
            (RescueHotspot, 5, null, true),
            (RescueHotspot, 6, null, false),
            (ReleaseFish, 1, null, true),
            (ReleaseFish, 1, () => Unsee(Tutorial.ClaimDialog), false),
            (LevelUp, 0, null, false),
            (LevelUp, 1, null, true),
            (Tutorial.TipSheet, 2, null, true),
            (
                Tutorial.TipSheet,
                2,
                () => Game.Expirables.PurchaseInGame(Catalogue.Expirables.Get(HalvikExpirableItems.OneWeekTipSheetID)!),
                false
            ),
            (NewLake, secondLakeLevel, null, true),
            (NewLake, secondLakeLevel + 1, null, false),
            (NewLake, secondLakeLevel, () => Unsee(Jigging, RescueJigPattern), false),
            (NewLake, secondLakeLevel, () => Game.Lakes.UnlockLakeLocation(sea), false),
            (HowToShop, 0, null, false),
            (HowToShop, 1, null, true),
            (HowToShop, 1, () => Game.Currency.Basic.Spend(Game.Currency.Basic.Balance, "test"), false),
            (HowToShop, 1, () => Game.Inventory.AwardInGame(TutorialManager.LessonLureID, 1), false),
            (ToFirstGame, 0, null, false),
            (ToFirstGame, 4, null, true),
            (ToFirstGame, 5, null, false),
            (UseLure, 1, () => Game.PreferencesData.LastSelectedLure = FirstLure, true),
            (UseLure, 1, () => Game.PreferencesData.LastSelectedLure = "lure_pinwheel", false),
            (Tutorial.Tournaments, 1, null, false),
            (Tutorial.Tournaments, 9, null, true),
            (Tutorial.Tournaments, 9, () => Unsee(Jigging), false),
            (Tutorial.Tournaments, 9, () => Game.GameData.Player.TournamentsEntered = 1, false),
            (Tutorial.Hotspots, 5, () => Fish(Home), false),
            (SecondJigPattern, 3, null, true),
            (SecondJigPattern, 3, () => Game.GameData.Equipment.SetLureStepsDiscovered(Game.PreferencesData.LastSelectedLure, 1), false),
            (SaltwaterIntro, 9, () => Fish(Home), false),
            (SaltwaterIntro, 9, () => Fish(sea), true),
        ];
        // Assert.All runs the remaining cases after a failure and reports the failures together.
        Assert.All(
            cases,
            rule =>
            {
                Become(rule.Level, rule.Tutorial);
                // Runs after Become, so that the change reaches the new player's game and is not
                // overwritten by the loop that marks tutorials as seen.
                rule.Given?.Invoke();
                Assert.Equal(rule.MayStart, Help.CanStartTutorial(rule.Tutorial));
            }
        );

        // Both halves matter: the NeedLure rows show that neither an empty stock without an outing
        // nor an outing with the lure in stock is enough.
        void FishWithout(string item)
        {
            Fish(Home);
            UseUp(item);
        }
    }

    /// <summary>
    /// Each row names a step, the level at which it is reported, the tutorial it should start and
    /// the lines expected in that order.
    /// </summary>
    [Fact]
    public void A_step_is_explained_once()
    {
        (Step Step, int Level, Tutorial Tutorial, ZAZMessageKey[] Lines)[] cases =
        [
            (Step.TournamentListDisplayed, 3, TournamentList, [TOURNAMENT_LIST]),
            (Step.TournamentPosterDisplayed, 3, Tutorial.TournamentPoster, [TOURNAMENT_POSTER]),
            (Step.LinesDisplayed, 1, ShopLine, [SHOP_LINE]),
            (Step.RodsDisplayed, 1, ExplainRods, [RODS_1, RODS_2, RODS_3]),
            (Step.FundsDisplayed, 1, ExplainFunds, [FUNDS]),
            (Step.ReeledIn, 1, ReeledIn, [REELED_IN]),
            (Step.AboutToFlee, 1, AboutToFlee, [ABOUT_TO_FLEE]),
            (Step.LiveWellViewed, 1, LiveWell, [LIVE_WELL]),
            (Step.ChallengeCompleted, 1, ChallengeCompleted, [CHALLENGE_COMPLETED]),
            (Step.GlobeMapDisplayed, SecondLake.UnlockLevel - 1, RescueCanBuyLake, [RESCUE_BUY_LAKE]),
            (Step.GameTypeSelectorDisplayed, 1, CanBuyLake, [BUY_LAKE]),
            (Step.DismissedOfferwall, 1, OfferwallDelay, [OFFERWALL]),
            (Step.LevelUp, 1, LevelUp, [LEVEL_UP_1, LEVEL_UP_2]),
            (Step.LevelUp, 2, Tutorial.TipSheet, [TIP_SHEET]),
            (Step.LevelUp, SecondLake.UnlockLevel, NewLake, [NEW_LAKE]),
            (Step.LevelUp, 9, Tutorial.Tournaments, [TOURNAMENTS]),
            (Step.AchievementsDisplayed, 1, Tutorial.Achievements, [ACHIEVEMENTS]),
            (Step.PhaseChange, 1, SecretHotSpot, [SECRET_HOTSPOT]),
        ];
        Assert.All(
            cases,
            rule =>
            {
                Become(rule.Level, rule.Tutorial);
                // The default context for every step but PhaseChange; its name also fills the
                // placeholder in the expected line.
                object context = SecondLake;
                if (rule.Step == Step.PhaseChange)
                {
                    // The secret hotspot is recognised from the current outing, so the cast has to
                    // land on one and the help has to know the outing before the phase change is
                    // reported.
                    var outing = new SoloGame(Game, Home.Lake!, Home, Noon);
                    outing.StartFishing(new(default, 1, CastDistance.OnTarget, CastDirection.OnLine, HotspotType.Secret, 20));
                    Help.StartGame(outing);
                    context = new BeforeJiggingPhase();
                }
                Help.Step(rule.Step, context);
                foreach (var line in rule.Lines)
                {
                    var expected = TutorialScript.Instance[line]!.Format(SecondLake.Name);
                    // Waits up to ten half seconds, five in all, for the line to appear; the
                    // assertion below then shows what is there instead.
                    for (var patience = 0; patience < 10 && ZAZDialog.ActiveMessage != expected; patience++)
                        Play("wait .5");
                    Assert.Equal(expected, ZAZDialog.ActiveMessage);
                    // Without a button it goes by itself.
                    Play(expected.Dismiss ? ["wait .5", "press Next"] : ["expect-not Next", "wait 7"]);
                }
                // Reporting the same step again must start nothing, now that the tutorial counts
                // as seen.
                Help.Step(rule.Step, context);
                Assert.Equal((true, null), (Help.HasSeenTutorial(rule.Tutorial), Help.ActiveTutorial));
            }
        );
    }

    /// <summary>
    /// With both pieces of advice unseen, a plain visit offers the lure. Someone who came for a
    /// lure hears about the upgrade instead, and someone who came for currency hears nothing. A
    /// visit the guide itself arranged gets no advice either, and the flag for it must be down
    /// after the step.
    /// </summary>
    [Theory]
    [InlineData(null, false, TutorialName.RescueBuyLure)]
    [InlineData("lure", false, TutorialName.RescueUpgrade)]
    [InlineData("currency", false, null)]
    [InlineData(null, true, null)]
    public void The_shop_advises_nobody_to_buy_what_they_came_for(string? wanted, bool wasLedThere, string? offer)
    {
        KnowAllBut(9, RescueBuyLure, RescueUpgradeRodReel);
        if (wasLedThere)
            Guide.Path.DisplayShop(null, "test");
        Help.Step(Step.ShopDisplayed, wanted == null ? null : Catalogue.Store.GetItems(wanted)[0]);
        Assert.Equal((offer, false), (Help.ActiveTutorial?.Name, Guide.Path.JustDisplayedShopThroughTutorial));
    }

    [Fact]
    public void Of_two_overlays_that_are_due_only_the_first_begins()
    {
        // Both are due at the same step: the first lure is still selected, and the line runs out
        // during the outing.
        KnowAllBut(1, UseLure, NeedLine);
        Fish(Home);
        UseUp(HalvikInventoryItems.DefaultLineID);
        Help.Step(Step.LoadoutDisplayed);
        // Assert.Single fails if a second overlay opens as well, so this checks the number and the
        // choice together.
        Assert.Equal(TutorialName.UseLure, Assert.Single(Scenes.FindAll<TutorialOverlay>()).Name);
    }

    [Fact]
    public void A_level_won_inside_a_lesson_waits_for_the_menu()
    {
        KnowAllBut(1, LevelUp);
        var lesson = new TutorialGame(Game, TutorialGame.ChallengeTutorialIndex);
        Help.StartGame(lesson);
        // Reported during the lesson, the step starts nothing yet but is not lost: once the lesson
        // has ended and the main menu has loaded, the tutorial begins without a second report.
        Help.Step(Step.LevelUp);
        Assert.Null(Help.ActiveTutorial);
        Help.EndGame(lesson);
        GoTo(MainMenuController.Request());
        Assert.True(Help.IsActiveTutorial(TutorialName.LevelUp));
    }
}
