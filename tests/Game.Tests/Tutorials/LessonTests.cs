/*
 * Plays the fishing lessons and hints at the lake with a scripted hand and checks what the guide
 * says, where her finger points, whether time stands still and which phase the game is in.
 * StartAsNewPlayer enters through the first scene, StartAt opens the lake at a given level, and
 * both let a test change the save before the lake is built. Gestures are arrays of script lines
 * spliced into longer scripts for Play. Tests that need a quiet lake remove the fish after the
 * cast, and those on fights set tension or rest directly, so that chance does not decide them.
 */
using Halvik.Tests.Fishing;
using Vantor.Engine;
using static Halvik.ZAZMessageKey;

namespace Halvik.Tests.Tutorials;

public class LessonTests : LakeTest
{
    /// <summary>
    /// An upward stroke, from .2 to .6 of the height in .15 seconds. It ends by waiting for
    /// GameFishingBegan, so playing it also checks that the cast was accepted.
    /// </summary>
    static readonly string[] Cast = ["down .8 .2", "move .8 .6 .15", "up", "wait-for GameFishingBegan 2"];
    /// <summary>
    /// One swipe takes about .55 seconds, of which .45 is the pause at the end. Tests that count
    /// swipes depend on this pace.
    /// </summary>
    static readonly string[] Left = ["down .6 .45", "wait .05", "move .5 .45 .05", "up", "wait .45"];
    static readonly string[] Right = ["down .5 .45", "wait .05", "move .6 .45 .05", "up", "wait .45"];
    static readonly string[] Next = ["wait-for Next 5", "wait .4", "press Next", "wait .1"];
    /// <summary>
    /// Has no "up": the finger stays down after the script has ended, until a later one lifts it.
    /// </summary>
    static readonly string[] HoldReel = ["down .5 .5", "wait .1"];

    /// <summary>
    /// Looked up at each use, because a lesson's finger belongs to the tutorial object of the
    /// current lake.
    /// </summary>
    TutorialFinger Finger => lake.Tutorials.Object.GetBelow<TutorialFinger>()!;
    (int, int) Gear => (Game.Inventory["lure_classicdrifter"], Game.Inventory["line_strandix4"]);

    /// <summary>
    /// A dismissed dialog does not count, even while it is still the active one. The texts are
    /// compared, not the keys, so the script has to hold a line for the key asked about whenever a
    /// dialog is up.
    /// </summary>
    static bool Says(ZAZMessageKey key) =>
        ZAZDialog.ActiveZAZDialog is { Dismissed: false } && ZAZDialog.ActiveMessage?.Message == TutorialScript.Instance[key]!.Message;

    /// <summary>
    /// The preparation runs between the start of the game and the choice of the first scene, so
    /// what it marks as seen decides which lesson opens.
    /// </summary>
    void StartAsNewPlayer(int seed = 1, Action? prepare = null)
    {
        StartGame(seed);
        prepare?.Invoke();
        Game.Prefs.GotoFirstScene();
        FindLake();
    }

    /// <summary>
    /// The order matters: the lesson is made unseen after the skip, which could otherwise mark it
    /// again, and the preparation comes last, when the save has its final level.
    /// </summary>
    void StartAt(int level, Tutorial? unseen = null, Action? prepare = null)
    {
        StartGame(seed: 1);
        Game.Tutorials.SkipToLevel(level);
        if (unseen is { } lesson)
            Game.Tutorials.SetHasSeenTutorial(lesson, false);
        prepare?.Invoke();
        OpenLake();
    }

    /// <summary>
    /// Steps the world until the phase fits or the time is up, and returns at once if it already
    /// fits. Unscaled time is used because lessons stop the clock, and a limit in game time would
    /// then not be reached.
    /// </summary>
    void WaitFor<T>(float seconds)
    {
        for (var end = Clock.UnscaledTime + seconds; Phase is not T && Clock.UnscaledTime < end; )
            World.Step();
        Assert.IsType<T>(Phase);
    }

    void GoFishing() => Play("wait-for \"Go fishing\" 5", "wait .5", "press \"Go fishing\"", "wait .5");

    /// <summary>
    /// The fish go after the lure is in the water. With none left, no bite can end the jigging
    /// phase while a test counts swipes or seconds.
    /// </summary>
    void CastWhereNoFishAre()
    {
        GoFishing();
        Play(Cast);
        WaitFor<JiggingPhase>(10);
        lake.Input.Get<CastLinePhase>()!.DepopulateLake();
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(2, true)]
    public void A_clumsy_newcomer_gets_through_both_lessons_at_no_cost_even_without_the_guide(int seed, bool scriptIsLost)
    {
        StartAsNewPlayer(seed, () => TutorialScript.Instance = scriptIsLost ? new(null) : new());
        // Kept from before the lesson, to show at the end that it cost no lure or line and left no
        // challenge record for the first place.
        var (gear, firstPlace) = (Gear, lake.Game.Location.ID);
        Play(["angler clumsy 240", "wait 4", "expect-not Release", .. Next]);
        Assert.True(StoredGame.Tutorials.HasSeenTutorial(Tutorial.Fishing));
        Play("wait 2");
        FindLake();
        // The second visit to the lake has to be the challenge lesson, not the first one over
        // again.
        Assert.Equal(TutorialGame.ChallengeTutorialIndex, ((TutorialGame)lake.Game).TutorialIndex);
        Play("angler clumsy 240", "wait-for \"Challenge Complete!\" 10", "wait .5", "press OK", "wait 2");

        Assert.Equal("MainMenu", Scenes.Active!.Name);
        Assert.True(StoredGame.Tutorials.TutorialLakeFinished());
        Assert.Equal((gear, 0), (Gear, Game.GameData.Player.Level));
        Assert.DoesNotContain(firstPlace, Game.GameData.Challenges.Keys);
    }

    [Fact]
    public void A_swipe_answers_the_greeting_and_the_next_one_casts()
    {
        StartAsNewPlayer();
        Play("wait-for Next 5", "wait .5", "down .8 .2", "move .8 .6 .15", "up", "wait .1");
        // The first stroke is spent on closing the welcome, so the phase is still the cast. The
        // second one casts, and its wait for GameFishingBegan is the check.
        Assert.True(Phase is CastLinePhase { InputDisabled: false } && !Says(WELCOME));
        Play(Cast);
    }

    [Fact]
    public void The_first_lesson_follows_the_hand()
    {
        StartAsNewPlayer();
        // A full minute of idleness must not move the lesson on; the finger goes on showing the
        // stroke upwards.
        Play([.. Next, "wait 60"]);
        Assert.True(Phase is CastLinePhase && Says(SWIPE_TO_CAST_1) && Finger.Direction == LureSwipeDirection.Up);
        Play(Cast);
        WaitFor<JiggingPhase>(10);
        // Eight equal swipes and a long wait are not enough either: the arrows stay until the next
        // swipe, which brings the line about attracted fish.
        Play([.. Enumerable.Repeat(Left, 8).SelectMany(swipe => swipe), "wait 30", "expect JiggingArrows", "expect-not Next"]);
        Assert.IsType<JiggingPhase>(Phase);
        Play(Left);
        Assert.True(Says(FISH_GET_ATTRACTED));
        // Whoever goes on swiping need not press anything.
        Play([.. Left, .. Left]);

        var reminded = new List<int>();
        // Eight bites are let go unanswered. The reminder is due at the third and then four later,
        // at the seventh, so that it does not come with each miss.
        for (var miss = 1; miss <= 8; miss++)
        {
            WaitFor<HookPhase>(30);
            // The fish and the time are noted at once, because the hook phase is gone when the
            // bite is over.
            var (biting, bitten) = (((HookPhase)Phase!).AttackingFish!.FishEntry, Clock.Time);
            WaitFor<JiggingPhase>(30);
            var species = biting.ReferenceFish!;
            // In the lesson a fish holds on for its bite plus twice its wait at the lure. With a
            // bite of 1 second and a wait of .5 that would be 2 seconds, with .05 allowed for the
            // length of a frame.
            Assert.Equal(species.BiteDuration[biting] + 2 * species.WaitAtLureTime[biting], Clock.Time - bitten, .05f);
            if (Says(HOOK_REMINDER))
                reminded.Add(miss);
        }
        Assert.Equal([3, 7], reminded);
    }

    [Fact]
    public void Who_only_lets_the_lure_hang_in_the_second_lesson_is_shown_the_swipes_and_has_a_bite()
    {
        // With the first lesson marked as seen, the game opens with the second.
        StartAsNewPlayer(prepare: () => Game.Tutorials.SetHasSeenTutorial(Tutorial.Fishing, true));
        Play([.. Next, "wait-for OK 5", "wait .5", "press OK", "wait .5", .. Cast]);
        WaitFor<JiggingPhase>(10);
        Play("wait 5");
        // Five seconds without a swipe bring the finger, starting with the swipe to the left.
        // After three swipes it is gone, and a bite has to follow within 10 seconds.
        Assert.Equal((LureSwipeDirection.Left, true), (Finger.Direction, Phase is JiggingPhase));
        Play([.. Left, .. Right, .. Left]);
        Assert.Null(Finger.Direction);
        WaitFor<HookPhase>(10);
    }

    [Theory, InlineData("lakeTutorial"), InlineData("lakeMinnetonka")]
    public void Where_people_fish_first_a_hand_that_reads_first_sets_the_hook(string lake)
    {
        // Reading takes 1.5 seconds and the flick .2, so a fish has to hold on for at least 1.7.
        // The upper limit of 3 keeps the bite from dragging.
        const float reading = 1.5f,
            flick = .2f;
        StartGame(seed: 1);
        var catalogue = VeveduZoz.Instance;
        foreach (var id in catalogue.Lakes.Get(lake)!.GetLocations()[0].GetFishInLocation())
        foreach (var level in (FishSize.Level[])[FishSize.Level.Medium, FishSize.Level.Large])
        {
            var species = catalogue.Fish.Get(id)!;
            var fish = new FishEntry(species, new FishSize(level, 1));
            Assert.InRange(species.BiteDuration[fish] + species.WaitAtLureTime[fish], reading + flick, 3);
        }
    }

    [Fact]
    public void A_replayed_lesson_leaves_the_guides_free_pattern_for_the_lake()
    {
        StartGame(seed: 1);
        Game.Tutorials.SkipToLevel(3);
        // The pattern is still to be given, and the level would allow it. A replay has to leave it
        // unseen, or the player would lose it to a practice game.
        Game.Tutorials.SetHasSeenTutorial(Tutorial.SecondJigPattern, false);
        Game.Prefs.GotoGame(new TutorialGame(Game, TutorialGame.FishingTutorialIndex));
        Play("wait 1");
        FindLake();
        Play([.. Next, .. Cast]);
        WaitFor<JiggingPhase>(10);
        Assert.False(Game.Tutorials.HasSeenTutorial(Tutorial.SecondJigPattern));
    }

    [Fact]
    public void A_stroke_that_rests_before_it_lets_go_is_explained_at_once()
    {
        StartAsNewPlayer();
        Play([.. Next, "wait .5"]);
        // Shows that the advice has not come from waiting alone, so that the stroke below must be
        // what brings it.
        Assert.False(Says(SWIPE_TO_CAST_1));
        // The stroke is long enough, but the finger rests for .6 seconds before it lifts. That is
        // no cast, and the explanation has to be there half a second later.
        Play("down .5 .2", "move .5 .7 .3", "wait .6", "up", "wait .5");
        Assert.True(Phase is CastLinePhase && Says(SWIPE_TO_CAST_1));
    }

    [Fact]
    public void The_first_fish_stays_out_until_the_dart_is_answered_and_the_dart_waits()
    {
        StartAsNewPlayer();
        Play("angler sensible 120 hook", "wait 30");
        Assert.True(Says(TOUCH_AND_HOLD));
        // The lesson is still at touching and holding, so a pull at this point must not move the
        // ring.
        Play([.. HoldReel, "move .5 .3 .2", "wait .5"]);
        Assert.False(lake.Ring.IsPulledDown);
        Play("up");
        // A hand that never pulls down is led on.
        Play([.. HoldReel, "wait 90"]);
        // After 90 seconds of holding without a pull, the guide has moved on to the circle by
        // herself, while the fish is still more than 10 away and not landed.
        Assert.True(Phase is FightingPhase && lake.Findicator.Distance > 10 && Says(BOOST_CIRCLE));

        // Let go while the target is still on its way.
        Play("up");
        Play([.. HoldReel, "move .5 .3 .2", "wait-for \"making a run\" 5", "up", "wait 3"]);
        // A negative side means left. The hand first pulls the wrong way, to .7 for a dart to the
        // left, and time has to stay stopped; the pull to .3 then sets it going again.
        var side = ((FightingPhase)Phase!).Fight.Ring.DartSide;
        Play([.. HoldReel, $"move {(side < 0 ? ".7" : ".3")} .5 .2", "wait 2", "up", "wait 2"]);
        Assert.Equal((0f, true), (Clock.TimeScale, Says(BOOST_CIRCLE)));
        Play([.. HoldReel, $"expect \"Pull {(side < 0 ? "left" : "right")}!\"", $"move {(side < 0 ? ".3" : ".7")} .5 .2", "wait .5"]);
        Assert.Equal((1f, true), (Clock.TimeScale, Says(FINDICATOR_NOTE)));
        // The finger pulls the reel down from where the player holds it.
        Play([.. HoldReel, "move .4 .5 .2", "wait 1"]);
        // Makes sure that the reel really has left its resting place. Otherwise the next check
        // would pass with a finger that starts from the old spot.
        Assert.NotEqual(lake.Ring.RestInWindow, lake.Ring.ReelInWindow);
        Assert.Equal(lake.Ring.ReelInWindow, Finger.Stroke?.From);
    }

    [Fact]
    public void Who_skips_hears_no_more_of_the_lesson()
    {
        StartAsNewPlayer(prepare: () => Game.Tutorials.SetHasSeenTutorial(Tutorial.Fishing, true));
        // Skips the second lesson, then leaves the lake by its buttons. The check on "challenge"
        // is made in the menu, where a leftover of the lesson would show.
        Play("wait 1", "press Skip", "wait .5", "press Yes", "wait 2", "expect \"re-play the tutorial\"", "press OK", "wait 1");
        Play("expect-not challenge", "expect \"Your angler\"");
        Assert.Null(ZAZDialog.ActiveMessage);
    }

    [Theory]
    [InlineData(1, Tutorial.AimCast, true, LessonTemplates.Reminder)]
    [InlineData(2, Tutorial.AimCast, true, LessonTemplates.Aiming)]
    [InlineData(2, Tutorial.AimCast, false, LessonTemplates.Reminder)]
    [InlineData(2, Tutorial.Jigging, true, LessonTemplates.Reminder)]
    [InlineData(3, Tutorial.Jigging, true, LessonTemplates.Jigging)]
    [InlineData(3, null, true, LessonTemplates.Message)]
    public void A_lesson_waits_for_its_level_and_for_gear(int level, Tutorial? unseen, bool hasLure, string template)
    {
        // Taking away 100 stands for having no lure, taking away 0 changes nothing. Rows two and
        // three differ in this alone: at level 2 the aiming lesson comes with a lure and gives way
        // to the reminder without one.
        StartAt(level, unseen, () => Game.Inventory.Subtract("lure_classicdrifter", hasLure ? 0 : 100));
        Assert.Equal(template, lake.Tutorials.Name);
    }

    [Fact]
    public void The_replay_of_the_aiming_lesson_comes_once_and_leaves_nothing_behind()
    {
        StartAt(1);
        var (gear, replay) = (Gear, new TutorialGame(Game, TutorialGame.AimingTutorialIndex));
        AimingTutorial.ShowOnNextGame();
        Game.Prefs.GotoGame(replay);
        FindLake();
        Play("wait 1", "down .8 .2", "move .8 .6 .15", "up", "wait 2");
        // A single practice cast must not be entered as a result of the game.
        Assert.Null(replay.LastCastResult);
        var hand = new Script("hand", ["angler clumsy 60"]);
        // The hand is stepped here instead of through Play because the lesson closes the lake
        // partway through the script, and the loop has to stop at that moment.
        for (; lake.Exists() && !hand.IsOver; World.Step())
            hand.Read();
        Assert.Equal(("MainMenu", gear), (Scenes.Active!.Name, Gear));
        Assert.False(AimingTutorial.ShouldShow(Game) || Game.GameData.Challenges.ContainsKey(replay.Location.ID));
    }

    [Fact]
    public void The_guide_keeps_out_of_a_pause_that_began_under_the_shop()
    {
        StartAt(2, Tutorial.AimCast);
        Play("wait-for \"Drag your aim\" 5");
        // The shop covers the lesson when the window loses focus. Going back closes the shop but
        // not the pause, so the guide must stay silent until Resume.
        Overlay.ActiveOverlay!.DisplayShop("test", null);
        Play("wait 1");
        App.SetFocus(false);
        App.SetFocus(true);
        Play("press Back", "wait 1", "expect-not \"Drag your aim\"", "press Resume", "wait-for \"Drag your aim\" 1");
    }

    [Fact]
    public void Five_failed_patterns_bring_advice_which_a_completion_only_clears()
    {
        StartAt(JiggingTutorial.Level, Tutorial.Jigging);
        GoFishing();
        Play([.. Cast, "wait-for Next 10"]);
        // Time stands still while she explains, until Next is pressed.
        Assert.Equal(0, Clock.TimeScale);
        Play([.. Next, "wait 1"]);
        // A bite would end the lesson's swipes.
        lake.Input.Get<CastLinePhase>()!.DepopulateLake();
        // Every other one of these comes too soon after the last to count.
        Play([.. Enumerable.Repeat(Right, 8).SelectMany(swipe => swipe)]);
        // Of eight swipes four count as failures, one short of the five that bring advice.
        Assert.False(Says(ADJUST_SWIPE_SPEED));
        // The pair in the middle does not set the tally back: the last swipe, a second later, is
        // the fifth failure.
        Play([.. Left, .. Right, "wait 1", .. Right]);
        Assert.True(Says(ADJUST_SWIPE_SPEED));
        Play([.. Left, .. Right]);
        // The next pair takes the advice away but does not finish the lesson. That needs one more.
        Assert.False(Says(ADJUST_SWIPE_SPEED) || Game.Tutorials.HasSeenTutorial(Tutorial.Jigging));
        Play([.. Left, .. Right]);
        Assert.True(Game.Tutorials.HasSeenTutorial(Tutorial.Jigging));
    }

    [Fact]
    public void A_hand_that_never_manages_the_dance_gets_on_with_fishing()
    {
        StartAt(JiggingTutorial.Level, Tutorial.Jigging);
        GoFishing();
        Play([.. Cast, "wait-for Next 10", .. Next, "wait 1"]);
        // Half a pattern every second and a half, for at most 90 seconds. The lesson has to give
        // up by then and let a fish bite.
        for (var end = Clock.Time + 90; Phase is JiggingPhase && Clock.Time < end; )
            Play([.. Left, "wait 1"]);
        Assert.IsType<HookPhase>(Phase);
        OpenLake();
        // Having been given up, the lesson must not start again at the next visit.
        Assert.Equal(LessonTemplates.Message, lake.Tutorials.Name);
    }

    [Fact]
    public void A_hand_that_is_too_slow_in_the_lesson_on_the_dance_is_told_so_once()
    {
        StartAt(JiggingTutorial.Level, Tutorial.Jigging);
        CastWhereNoFishAre();
        Play([.. Next, "wait 1"]);
        var (told, isTold) = (0, false);
        // The state of the previous turn is stored after each pass, so that a message is counted
        // when it appears and not for each turn it stays up. A line that shows for three turns
        // adds 1.
        for (var end = Clock.Time + 70; Clock.Time < end; isTold = Says(ADJUST_SWIPE_SPEED))
        {
            Play([.. Left, "wait 1"]);
            told += Says(ADJUST_SWIPE_SPEED) && !isTold ? 1 : 0;
        }
        Assert.Equal((1, true), (told, Game.Tutorials.HasSeenTutorial(Tutorial.Jigging)));
    }

    [Fact]
    public void Who_only_lets_the_lure_hang_in_the_lesson_on_its_dance_hears_afterwards_what_tempts_fish()
    {
        StartAt(JiggingTutorial.Level, Tutorial.Jigging);
        CastWhereNoFishAre();
        Play([.. Next, "wait 44"]);
        // Silence during the whole lesson is part of the rule: the word about tempting fish comes
        // after the recast, when the lesson is over.
        Assert.False(Says(ADJUST_SWIPE_SPEED));
        Play("wait-for Recast 5");
        Assert.True(Until(() => Says(ADJUST_SWIPE_SPEED), 10));
    }

    [Fact]
    public void A_hand_that_is_too_slow_for_the_dance_is_told_so_once_and_nobody_else_is()
    {
        StartAt(JiggingTutorial.Level);
        CastWhereNoFishAre();
        // The right first swipe with too long a pause behind it, so that the pattern is not
        // completed.
        string[] slow = [.. Left, "wait 1"];
        // One who dances well and then waits for a bite, and one who tries out swipes.
        for (var i = 0; i < 5; i++)
            Play([.. Left, .. Right, "wait 2", .. Left, .. Left, .. Right]);
        Assert.False(Says(ADJUST_SWIPE_SPEED));
        // One who keeps still for a fish that comes.
        Play("bite yellowperch medium approach");
        // The fish is switched off and entered as the current one. It stays interested without
        // ever biting, which keeps the condition in force for as long as the test needs.
        var fish = Scenes.FindAll<FishSwimBehavior>().Last();
        (fish.Enabled, lake.Status.CurrentFish) = (false, fish);
        Play([.. slow, .. slow, .. slow, .. slow, "wait 9"]);
        Assert.False(Says(ADJUST_SWIPE_SPEED));
        fish.Object.Destroy();
        // With the fish gone, two slow swipes are not enough and the third brings the advice. The
        // four made while it was near have not counted.
        Play([.. slow, .. slow]);
        Assert.False(Says(ADJUST_SWIPE_SPEED));
        Play(slow);
        Assert.True(Says(ADJUST_SWIPE_SPEED));
        Play("wait 6");
        Assert.False(Says(ADJUST_SWIPE_SPEED));
        OpenLake();
        CastWhereNoFishAre();
        // A new visit and more slow swipes than before, but the advice has been given once and
        // does not return.
        Play([.. slow, .. slow, .. slow, .. slow, .. slow]);
        Assert.False(Says(ADJUST_SWIPE_SPEED));
    }

    [Theory, InlineData("a right swipe"), InlineData("a wrong swipe"), InlineData("none")]
    public void A_lure_that_only_hangs_brings_a_word_when_no_fish_comes(string after)
    {
        StartAt(JiggingTutorial.Level);
        CastWhereNoFishAre();
        Play(
            after switch
            {
                "a right swipe" => Left,
                "a wrong swipe" => Right,
                _ => [],
            }
        );
        // Six seconds of hanging are too few and ten are enough, whether a swipe came first or
        // not.
        Play("wait 6");
        Assert.False(Says(ADJUST_SWIPE_SPEED));
        Play("wait 4");
        Assert.True(Says(ADJUST_SWIPE_SPEED));
    }

    [Fact]
    public void The_guide_gives_away_one_more_pattern_in_the_water_and_nothing_moves_until_she_has_spoken()
    {
        StartAt(JiggingTutorial.Level, Tutorial.SecondJigPattern);
        GoFishing();
        Play(Cast);
        WaitFor<JiggingPhase>(10);
        Assert.True(Says(SECOND_JIGGING_1));
        Play([.. Next, "expect \"Follow the arrows\"", .. Left]);
        // A swipe made while she is still speaking is lost. The same swipe counts after Next,
        // which takes the number from 0 to 1.
        Assert.Equal(0, ((JiggingPhase)Phase!).CorrectSwipeCount);
        Play([.. Next, .. Left]);
        Assert.Equal(1, ((JiggingPhase)Phase!).CorrectSwipeCount);
        Assert.Equal(2, Game.GameData.Equipment.GetLureStepsDiscovered(HalvikInventoryItems.DefaultLureID));
    }

    [Theory, InlineData(true), InlineData(false)]
    public void Help_with_casting_ends_for_a_hand_that_never_reaches_the_hotspot(bool aims)
    {
        StartAt(level: 3);
        GoFishing();
        lake.StartHotspotTutorial();
        Play("wait 6");
        for (var end = Clock.Time + 120; Phase is not JiggingPhase && Clock.Time < end; )
        {
            // Aiming at the hotspot alone does not help, since the shorter stroke below falls
            // short of it. Both hands have to be let through to fishing in the end, with a cast
            // that hit no hotspot.
            if (aims)
                ((CastLinePhase)Phase!).SnapToHotspot();
            Play("down .8 .2", "move .8 .4 .1", "up", "wait 5");
        }
        Assert.Equal((true, HotspotType.None), (Phase is JiggingPhase, lake.Game.LastCastResult?.Hotspot));
    }

    /// <summary>The fight with a fish that neither leaps nor darts, since the ring's orders come before all hints.</summary>
    LineFight CalmFish()
    {
        var fight = ((FightingPhase)Phase!).Fight;
        // A leap under way has to end first, as the changes below affect those still to come.
        Assert.True(Until(() => !fight.Fish.Jumping, 10));
        fight.Fish.SqrJumpStartDistance = -1;
        // Each dart is ended as it starts, for the rest of this fight. A new fight needs a new
        // call.
        fight.DartStarted += fight.Ring.EndDart;
        return fight;
    }

    [Fact]
    public void Hints_come_to_the_idle_and_go_when_they_are_followed()
    {
        StartAt(1);
        GoFishing();
        // The hint shows at once, fades within 3 seconds and returns after 4 more without a cast.
        Play("expect \"Swipe up to cast\"", "wait 3", "expect-not \"Swipe up to cast\"", "wait 4", "expect \"Swipe up to cast\"");
        Play(Cast);
        WaitFor<JiggingPhase>(10);
        // One swipe tempts no fish.
        Play(["wait 1", .. Left, "wait 4", "expect-not \"to work the lure\"", "wait 1", "expect \"to work the lure\""]);
        // A fish that takes an interest is reason enough to drop the hint, so one is entered by
        // hand.
        lake.Status.CurrentFish = Scenes.FindAll<FishSwimBehavior>().First();
        Play("wait .5", "expect-not \"to work the lure\"");
        Play("angler sensible 300 hook", "wait 2", "expect \"Hold to reel\"");
        CalmFish().Fish.RespondToQuickTimeEvent(success: true);
        // Holding answers the first hint and brings the next, and pulling down answers that one
        // too.
        Play([.. HoldReel, "wait .5", "expect-not \"Hold to reel\"", "expect \"Pull down\"", "move .5 .3 .2", "wait .5"]);
        Play("expect-not \"Pull down\"", "wait 4", "expect-not \"Hold to reel\"", "wait 2", "expect \"Hold to reel\"");
    }

    [Fact]
    public void A_hint_gives_way_to_the_warning_of_a_tight_line_and_comes_back()
    {
        StartAt(1);
        GoFishing();
        Play("angler sensible 300 hook", "wait 2");
        var fight = CalmFish();
        Rest(5);
        Play([.. HoldReel, "wait .3", "expect \"Pull down\""]);
        // With its rest over and the line at 99 percent of its limit, the warning has to take the
        // hint's place. Rest(5) reverses this.
        Rest(0);
        typeof(LineFight).GetProperty(nameof(fight.Tension))!.SetValue(fight, fight.MaxTension * .99f);
        Play([.. HoldReel, $"expect \"{LineTensionTutorial.Advice}\"", "expect-not \"Pull down\""]);
        Rest(5);
        Play([.. HoldReel, "wait .5", "expect \"Pull down\""]);

        // Written by reflection: a renamed property breaks the build, but one without a setter
        // would fail when the test runs.
        void Rest(float seconds) => typeof(FishFight).GetProperty(nameof(FishFight.RestTimeRemaining))!.SetValue(fight.Fish, seconds);
    }

    [Theory, InlineData(1), InlineData(3)]
    public void A_line_about_to_break_stops_time_until_the_player_lets_go_but_only_in_one_cast(int level)
    {
        StartAt(level, Tutorial.LineTension);
        GoFishing();
        Play("hook largemouthbass medium", "wait 1");
        var fight = ((FightingPhase)Phase!).Fight;
        // Three tight moments in one cast. The first two have a line of their own; at the third,
        // null, time still stops but nobody speaks.
        foreach (var line in new ZAZMessageKey?[] { LINE_TENSION_TUTORIAL_1, LINE_TENSION_TUTORIAL_2, null })
        {
            // Ten percent above the limit, which would otherwise cost the line.
            typeof(LineFight).GetProperty(nameof(fight.Tension))!.SetValue(fight, fight.MaxTension * 1.1f);
            Play([
                .. HoldReel,
                "wait 1",
                $"expect \"{LineTensionTutorial.Advice}\"",
                "expect-not \"Ease off\"",
                "expect-not \"Let it run\"",
            ]);
            Assert.Equal((0f, true), (Clock.TimeScale, line is { } key ? Says(key) : ZAZDialog.ActiveMessage == null));
            Play("up", "wait .5");
            // Letting go has to restore both time and silence before the next turn tightens the
            // line again.
            Assert.Equal((1f, null), (Clock.TimeScale, ZAZDialog.ActiveMessage));
        }

        // With the next cast it is no news any more, and the game goes on.
        lake.ResetToFirstPhase(GameFishingEndReason.LineCut);
        Play("hook largemouthbass medium", "wait 1");
        fight = ((FightingPhase)Phase!).Fight;
        typeof(LineFight).GetProperty(nameof(fight.Tension))!.SetValue(fight, fight.MaxTension * 1.1f);
        Play([.. HoldReel, "wait .2"]);
        // The same tension as before the new cast, yet time runs on and no dialog opens.
        Assert.True(Clock.TimeScale > 0 && ZAZDialog.ActiveMessage == null);
    }

    [Fact]
    public void The_warning_of_a_tight_line_gives_way_to_the_next_order()
    {
        StartAt(level: 3);
        GoFishing();
        Play("hook largemouthbass medium", "wait 1");
        var fight = ((FightingPhase)Phase!).Fight;
        Play(HoldReel);
        Assert.True(
            Until(
                () =>
                {
                    // Tightened at each check, since the tension changes from frame to frame and
                    // might drop before the advice appears.
                    Tighten();
                    return Script.Find(LineTensionTutorial.Advice) != null;
                },
                10
            )
        );
        // The fish tires while the line is still tight.
        typeof(FishFight).GetProperty(nameof(FishFight.RestTimeRemaining))!.SetValue(fight.Fish, 5f);
        Tighten();
        for (var frame = 0; frame < 24; frame++)
        {
            World.Step();
            // The finger has to stay down throughout. Lifting it would clear the warning by itself
            // and prove nothing about the change of orders.
            Assert.True(lake.Ring.Input.Touching);
            // The advice may be on screen only while the ring warns. Each frame is looked at,
            // because an overlap could last for just one of them.
            Assert.False(!lake.Ring.Warns && Script.Find(LineTensionTutorial.Advice) != null, $"two orders in frame {frame}");
        }
        // The warning must really have ended within the 24 frames, or the check in the loop would
        // have had no change to watch.
        Assert.False(lake.Ring.Warns);

        void Tighten() => typeof(LineFight).GetProperty(nameof(fight.Tension))!.SetValue(fight, fight.MaxTension * .99f);
    }
}
