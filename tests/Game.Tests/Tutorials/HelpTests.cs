/*
 * Puts one tutorial at a time on its screen, breaks it off or answers it, and checks that the game
 * is handed back: no active tutorial, the old drag threshold, normal time and as many endings as
 * beginnings. Begin builds the situation a help answers and sets it off, and the theory on mishaps
 * calls it anew for each stage. The other tests report a TutorialStep themselves or open the shop.
 * The tally in open is shared through CountOpenHelp, which has to run before the help begins, or
 * the beginning is missed.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;
using static Halvik.Tutorial;
using Name = Halvik.TutorialName;

namespace Halvik.Tests.Tutorials;

/// <summary>Tests how help goes on, and that it ends.</summary>
public class HelpTests : HelpTest
{
    /// <summary>
    /// SceneLeft has no branch of its own in the theory: every case goes to the globe map, and this
    /// one does nothing before that.
    /// </summary>
    public enum Mishap
    {
        SceneLeft,
        SaveReplaced,
        Destroyed,
    }

    /// <summary>
    /// Paired with the three mishaps, these 15 make 45 cases. A tutorial added here also needs a
    /// place in the switch in Begin, or it falls to the default branch and is reported as a
    /// completed challenge.
    /// </summary>
    static readonly Tutorial[] Helps =
    [
        Tutorial.ClaimDialog,
        HowToShop,
        ShopLures,
        UseLure,
        NeedLure,
        NeedLine,
        ReturningUser1_4,
        ChallengeCompleted,
        LevelUp,
        ExplainRods,
        ShortRod,
        RescueHotspot,
        RescueJigPattern,
        RescueBuyLure,
        RescueUpgradeRodReel,
    ];

    /// <summary>Only the advice on patterns is longer, by more lines of the same kind.</summary>
    const int MostStages = 3;

    /// <summary>
    /// Beginnings minus endings since CountOpenHelp. Zero means each help that began has also
    /// reported its end; 1 means one is still open.
    /// </summary>
    int open;

    public static IEnumerable<object[]> Mishaps =>
        from help in Helps
        from mishap in Enum.GetValues<Mishap>()
        select new object[] { help, mishap };

    void CountOpenHelp()
    {
        // Begin comes here once per stage, so the tally has to start over, whatever the stage
        // before left in it.
        open = 0;
        NotificationCenter.DefaultCenter.AddObserver(Count, TutorialManager.TutorialBeganNotification);
        NotificationCenter.DefaultCenter.AddObserver(Count, TutorialManager.TutorialEndedNotification);
    }

    /// <summary>
    /// Any name but the beginning counts as an end, so it must not be registered for a third
    /// notification.
    /// </summary>
    void Count(Notification note) => open += note.Name == TutorialManager.TutorialBeganNotification ? 1 : -1;

    /// <summary>Begins a tutorial on its screen, for a new save that has seen all others.</summary>
    void Begin(Tutorial help)
    {
        RestartAsNewPlayer();
        CountOpenHelp();
        KnowAllBut(4);
        Game.GameData.Player.PlayerName = "Mika";
        // She offers only what can be paid. The chest's rewards would run over a purse that is so full.
        if (help != Tutorial.ClaimDialog)
            Game.GameData.Currency.Earn(Vantor.Saving.CurrencyType.Basic, 400);
        Game.GameData.Schedule.GamesWithoutHotspot = Game.GameData.Schedule.CastsWithoutCompletingJigPattern = 9;
        // These six appear over the lake, the rest over the menu. The wait for the button lets the
        // lake finish its entrance before the hotspot is changed.
        if (help is UseLure or NeedLure or NeedLine or ShortRod or RescueHotspot or RescueJigPattern)
        {
            OpenLake();
            Play("wait-for \"Go fishing\" 5", "wait .5");
            lake.Hotspots.SwitchToHotspot(help == ShortRod ? 3 : 2);
        }
        else
        {
            GoTo(MainMenuController.Request());
        }
        // The help is made unseen after its screen is up. Done sooner, a step reported on arrival
        // could begin it before the gear below is prepared.
        Help.SetHasSeenTutorial(help, false);
        if (help == Tutorial.ClaimDialog)
            ComeFromLessons();
        else if (help == HowToShop)
            Game.GameData.Inventory.ResetInventory(TutorialManager.LessonLureID);
        else if (help is NeedLure or NeedLine)
            UseUp(help == NeedLure ? FirstLure : HalvikInventoryItems.DefaultLineID);
        // Each group is set off by the event it answers: a continued sequence, the loadout, a
        // press of the real button, a shop page or a finished challenge. For example, ExplainRods
        // opens the shop at the first item of the "rod" page, while both RescueBuyLure and
        // RescueUpgradeRodReel open it at "line".
        switch (help)
        {
            case Tutorial.ClaimDialog or HowToShop or ReturningUser1_4:
                Help.ContinueFTUETutorial();
                break;
            case UseLure or NeedLure or NeedLine or ShortRod or RescueHotspot:
                Help.Step(TutorialStep.LoadoutDisplayed, lake);
                break;
            case RescueJigPattern:
                Play("press \"Go fishing\"");
                break;
            case ShopLures or RescueBuyLure or RescueUpgradeRodReel or ExplainRods:
                var page =
                    help == ShopLures ? "lure"
                    : help == ExplainRods ? "rod"
                    : "line";
                Overlay.ActiveOverlay!.DisplayShop("test", VeveduZoz.Instance.Store.GetItems(page)[0]);
                break;
            default:
                Help.Step(help == LevelUp ? TutorialStep.LevelUp : TutorialStep.ChallengeCompleted);
                break;
        }
        Play("wait .8");
        // Without this check a help that failed to start would pass unnoticed, since the theory
        // takes a missing tutorial for one that has run out of stages.
        Assert.NotNull(Help.ActiveTutorial);
    }

    /// <summary>The splash scene, which follows, would start the services a second time.</summary>
    void ReplaceSave()
    {
        // Has to be in place before the sign-out, which leads to this scene.
        Scenes.Register("GameSplashScene", static _ => { });
        Manager.Account.SignOutAndResetGame();
        Play("wait .5");
        GameFeatures.Register();
        // The fresh save has seen nothing. Unless that is marked again, a tutorial of its own
        // could begin and be mistaken for a remnant of the one cut short.
        KnowAllBut(4);
        Game.GameData.Player.PlayerName = "Mika";
    }

    [Theory]
    [MemberData(nameof(Mishaps))]
    public void Help_that_is_cut_short_at_any_stage_gives_the_game_back(Tutorial help, Mishap mishap)
    {
        // Read before any help runs, as the value that has to be back at the end.
        var threshold = PointerRouter.DragThreshold;
        // The stage is the number of answers given before the mishap: 0 cuts the help off at its
        // first window, 2 after two presses. Each round starts from a new save.
        for (var stage = 0; stage < MostStages; stage++)
        {
            Begin(help);
            for (var i = 0; i < stage; i++)
                Assert.True(Follow("Yes", "OK") || Help.ActiveTutorial == null);
            Play("wait .5");
            // A help with fewer stages than this is over by now, and later rounds would find
            // nothing to cut short either.
            if (Help.ActiveTutorial == null)
                break;
            if (mishap == Mishap.Destroyed)
                Help.ActiveTutorial.Destroy();
            else if (mishap == Mishap.SaveReplaced)
                ReplaceSave();
            GoTo(GlobeMapController.Request());
            Play("wait 5");
            // What is left of a sequence can be put away.
            for (var i = 0; i < 10 && Help.ActiveTutorial != null; i++)
                Play("key Escape", "wait .5");

            Assert.Equal((null, threshold, 0, 1f), (Help.ActiveTutorial, PointerRouter.DragThreshold, open, Clock.TimeScale));
            // Other tutorials are put out of the way, so that the walk from the map back to the
            // lakes shows whether the buttons still answer.
            Help.SkipTutorials();
            Play("key Escape", "wait-for Play 3", "wait .5", "press Play", "wait-for \"Choose a lake\" 3");
        }
    }

    [Theory]
    [InlineData(Name.ShopLures, TutorialStep.LuresDisplayed)]
    [InlineData(ZAZDialog.Template, TutorialStep.RodsDisplayed)]
    public void Help_without_its_template_ends_at_once(string template, TutorialStep step)
    {
        var threshold = PointerRouter.DragThreshold;
        CountOpenHelp();
        // A factory that yields null stands for the lost template, once for a help's own window
        // and once for the dialog that others share.
        ScreenTemplates.Add(template, static () => null!);
        Help.Step(step);
        TutorialsFeature.Register();
        Assert.Equal((null, threshold, 0), (Help.ActiveTutorial, PointerRouter.DragThreshold, open));
    }

    [Fact]
    public void A_line_that_is_missing_ends_its_sequence()
    {
        // An empty script has no line for any key. The sequence must end and still count as seen,
        // or it would be tried again at each visit.
        TutorialScript.Instance = new("{}");
        Help.Step(TutorialStep.RodsDisplayed);
        Assert.Null(Help.ActiveTutorial);
        Assert.True(Help.HasSeenTutorial(ExplainRods));
    }

    [Fact]
    public void A_newcomer_who_closes_the_window_after_any_press_is_led_on_to_the_first_cast()
    {
        // Has no upper bound: each round closes the window one press later, until the presses
        // alone reach UseLure before the window is closed.
        for (var presses = 1; ; presses++)
        {
            RestartAsNewPlayer();
            ComeFromLessons();
            GoTo(MainMenuController.Request());
            for (var i = 0; i < presses; i++)
                Assert.True(Follow());
            if (Help.HasSeenTutorial(UseLure))
                break;
            // Saving and starting again is the closed window. What follows can rest on nothing but
            // the stored state.
            Manager.SaveData(synchronize: false);
            StartAgain();
            Game.Prefs.GotoFirstScene();
            while (!Help.HasSeenTutorial(UseLure))
                Assert.True(Follow("OK", "Keep fishing"), $"Nothing leads on after {presses} presses.");

            // The number of presses stands on both sides so that a failure shows which round it
            // was.
            Assert.Equal(
                (presses, TutorialManager.LessonLureID, true, false),
                (presses, Game.PreferencesData.LastSelectedLure, Help.HasSeenTutorial(Tutorial.ClaimDialog), Help.HasSeenTutorial(Jigging))
            );
        }
    }

    [Fact]
    public void Who_has_chosen_a_lure_of_their_own_is_left_alone()
    {
        Game.PreferencesData.LastSelectedLure = "lure_pinwheel";
        Help.Step(TutorialStep.LoadoutDisplayed);
        Help.Step(TutorialStep.RodsDisplayed);
        Assert.Null(Help.ActiveTutorial);
        // Nothing was shown, yet the advice has to be marked as seen.
        Assert.True(Help.HasSeenTutorial(ShortRod));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_offer_takes_no_for_an_answer_and_the_box_for_good(bool ticksBox)
    {
        KnowAllBut(9, RescueBuyLure);
        Help.Step(TutorialStep.ShopDisplayed);
        Play("wait .6", "press Next", "wait .6", "expect \"Try a new lure!\"");
        if (ticksBox)
            Play("press \"show this again\"");
        Play("press Later", "wait .6");
        // At the same level a refusal holds with or without the tick. The rise to level 12 tells
        // them apart: the offer returns unless the box was ticked.
        Help.Step(TutorialStep.ShopDisplayed);
        Assert.Null(Help.ActiveTutorial);

        Game.Prestor.SetLevel(12);
        Help.Step(TutorialStep.ShopDisplayed);
        Assert.Equal(!ticksBox, Help.IsActiveTutorial(Name.RescueBuyLure));
    }

    [Fact]
    public void Lures_can_be_bought_when_an_offer_has_taken_the_place_of_the_shelf_s_lesson()
    {
        KnowAllBut(9, ShopLures, RescueUpgradeRodReel);
        Game.GameData.Player.PlayerName = "Mika";
        GoTo(MainMenuController.Request());
        Overlay.ActiveOverlay!.DisplayShop("test", VeveduZoz.Instance.Store.Get("lure_pinwheel"));
        // Two presses lead through the offer and the third declines it. The && stops at the first
        // answer that finds no button.
        Assert.True(Follow() && Follow() && Follow("Later"));
        Play("wait .5", "press Buy", "wait 1");
        Assert.True(Game.Inventory.OwnAny("lure_pinwheel"));
    }

    [Fact]
    public void A_step_that_goes_by_itself_does_not_take_the_next_one_along()
    {
        // Bait goes after 1 second and is gone when looked for at 1.7. Hook is pressed away before
        // its 3 seconds are up, and the wait of 5 outlasts them, so a timer still running for Hook
        // would take Sinker with it.
        IDialogTutorialStep[] steps =
        [
            new AutoDismissTutorialStep(new SimpleDialogTutorialStep("Bait", ""), 1),
            new AutoDismissTutorialStep(new ZAZDialogTutorialStep(new("Hook", Dismiss: true)), 3),
            new ZAZDialogTutorialStep(new("Sinker", Dismiss: true)),
        ];
        Guide.Runner.ShowTutorialMessageSequence(ProShop, "test", repeatable: false, () => steps);
        Play("wait .5", "expect Bait", "wait 1.2", "expect-not Bait", "press Next", "wait 5", "expect Sinker");
    }
}
