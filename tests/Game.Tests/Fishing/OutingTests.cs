/*
 * Plays outings on a lake through scripted touches, waits and button presses, then checks the
 * phase, gear, clock and saved game. Most tests call Open, which starts a game from a fixed seed
 * and loads the lake, and then StartCasting. GetABite casts and forces a bite, and StartFight
 * builds on both to end in a hooked fish, so they only work in that order. The lake, the current
 * phase and the game are inherited state that the helpers change, while StoredGame is read to see
 * what was saved.
 */
using System.Numerics;
using Halvik.Desktop;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik.Tests.Fishing;

/// <summary>The real fishing scene at the first lake, played by a hand but not drawn.</summary>
public class OutingTests : LakeTest
{
    const string ShallowLure = "lure_leapoffaith";
    const string GoFishing = "wait-for \"Go fishing\" 5";
    /// <summary>
    /// Has one film after a catch and one on leaving the lake. The test that uses it compares it
    /// with an empty object, which has neither.
    /// </summary>
    const string Films = """
        {"adPoints": {"afterCatch": {"configs": {"1": {"type": "AdMobInterstitial", "key": "k"}}},
                      "exitFishing": {"configs": {"1": {"type": "AdMobInterstitial", "key": "k"}}}}}
        """;

    /// <summary>
    /// The order matters: prepare runs once the game exists and the tutorials are skipped, so it
    /// can still change both, and before the lake loads, so the scene starts from what it set.
    /// </summary>
    void Open(Action? prepare = null, float? depthOfShallowLure = null)
    {
        StartGame(
            seed: 1,
            catalogue =>
            {
                // Single throws if the lure is missing or listed twice, so a changed catalogue
                // fails here and not later in a test. A null depth leaves the catalogue as it is.
                if (depthOfShallowLure is { } depth)
                    catalogue["inventory"]!.AsArray().Single(item => (string?)item!["id"] == ShallowLure)!["buoyantDepth"] = depth;
            }
        );
        Game.Tutorials.SkipToLevel(AimingTutorial.Level);
        prepare?.Invoke();
        OpenLake();
    }

    void StartCasting() => Play(GoFishing, "press \"Go fishing\"", "wait .5");

    /// <summary>Casts, and lets the first fish in the water take the lure while `meanwhile` is done.</summary>
    void GetABite(params string[] meanwhile)
    {
        // The flick goes from .2 to .6 of the height. The_chosen_gear_is_fished_with works out its
        // distance from that .4, so the two must change together.
        Play(["down .8 .2", "move .8 .6 .15", "up", "wait-for WaterTransition 5", "wait 2"]);
        var fish = Scenes.FindAll<FishFightBehavior>().First().Swimming;
        // The fish is switched off and marked as biting by reflection, so that the bite comes at a
        // known frame and not when the fish decides.
        fish.Enabled = false;
        typeof(FishSwimBehavior).GetProperty(nameof(fish.IsBiting))!.SetValue(fish, true);
        var hand = new Script("hand", meanwhile);
        // The bite is posted on the 21st pass, before the hand reads its next step. A script that
        // is over by then gets no bite, so `meanwhile` has to last longer than 20 frames.
        for (var frame = 0; !hand.IsOver; frame++)
        {
            if (frame == 20)
                NotificationCenter.DefaultCenter.PostNotification(FishSwimBehavior.FishBitLureNotification, fish);
            hand.Read();
            World.Step();
        }
        Assert.Equal(0, hand.Finish());
    }

    /// <summary>
    /// Needs an open lake that is not yet in the casting phase. The check at the end lets callers
    /// cast Phase to FightingPhase without looking again.
    /// </summary>
    void StartFight()
    {
        // A fish leaps only for those who know about tension.
        Game.Tutorials.SetHasSeenTutorial(Tutorial.LineTension, false);
        StartCasting();
        // The bite comes during the first wait. The stroke from .4 to .6 that follows sets the
        // hook.
        GetABite("wait .5", "down .5 .4", "move .5 .6 .1", "up", "wait .5");
        Assert.IsType<FightingPhase>(Phase);
    }

    [Theory]
    [InlineData("sensible")]
    [InlineData("clumsy")]
    public void The_scripted_angler_lands_a_fish(string skill)
    {
        Open();
        Play($"angler {skill} 400");
        var fish = Assert.Single(lake.Game.FishBucket.AllFish);
        World.Step();
        // The catch is stored already, so a crash does not take it back.
        var record = StoredGame.GameData.Fish.GetRecordsForLake(lake.Game.Lake, fish.ReferenceFish!);
        // A missing record or an empty hand gives null here, which fails as a mismatch and does
        // not throw. Until the player chooses, the fish lies in InHand.
        Assert.Equal((fish.Size.FishScale, fish.Size.FishScale), (record?.Size.FishScale, StoredGame.GameData.Fish.InHand?.Fish.Scale));
        Play("wait-for Keep 15", "wait 3");
        Assert.Empty(Scenes.FindAll<LandingNet>());
        var pay = Game.Tidehaul.GetAwardForImmediateThrowback(fish)!.OfType<AwardEntryCurrency>().First();
        // The pay is cut to a whole number and written with group separators, as it has to be
        // found on the screen in that form.
        Assert.NotNull(ScreenFinder.FindWhole($"{(int)pay.Amount:N0}"));
        Play("press Keep", "wait .1");
        var stored = StoredGame.GameData.Fish;
        // Keeping moves the fish from the hand to the first slot of the recent catches, so InHand
        // must be empty again.
        Assert.Equal((fish.Size.FishScale, null), (stored.RecentCatches[0]?.Fish.Scale, stored.InHand));
    }

    /// <summary>
    /// The first value is null to leave without waiting for the catch page, 0 to leave as soon as
    /// it is there, or 4 to look at it for that long. The second is null for ice with room, or the
    /// age in days of the fish that fill each slot.
    /// </summary>
    [Theory]
    [InlineData(null, null, true)]
    [InlineData(null, null, false)]
    [InlineData(0f, null, true)]
    [InlineData(0f, null, false)]
    [InlineData(4f, null, true)]
    [InlineData(4f, 1, true)]
    [InlineData(4f, 1, false)]
    [InlineData(4f, 0, true)]
    [InlineData(4f, 0, false)]
    public void A_landed_fish_is_not_lost_when_the_player_leaves_without_a_choice(
        float? secondsAfterFirstLook,
        int? daysOnFullIce,
        bool closesWindow
    )
    {
        Open();
        StartFight();
        // Taken before the landing, because Phase is no longer a FightingPhase once the fish is
        // caught.
        var fish = ((FightingPhase)Phase!).HookedFish!.FishEntry;
        // Any count above zero would do. It has to differ from the 0 that is expected at the end.
        Game.GameData.Schedule.CastsWithoutCompletingJigPattern = 4;
        Play("land");
        // Null skips this wait altogether, while 0 stops at the first frame of the catch page and
        // skips the wait below.
        while (secondsAfterFirstLook != null && Phase is not FishCaughtPhase)
            World.Step();
        if (secondsAfterFirstLook > 0)
            Play($"wait {secondsAfterFirstLook}");
        var ice = Game.GameData.Fish.RecentCatches;
        // The slots are filled after the landing and before leaving, so the fish finds no room
        // when the outing ends.
        if (daysOnFullIce is { } days)
            for (var slot = 0; slot < ice.Length; slot++)
                ice[slot] = new(fish, null, Noon.AddDays(-days));
        // Noted before leaving, since neither way out may sell the fish on the player's behalf.
        var silver = Game.Currency.Basic.Balance;
        if (closesWindow)
            App.RaiseQuitting();
        else
            lake.Exit.ReturnToMap(endGame: true);
        Assert.NotNull(StoredGame.GameData.Fish.GetRecordsForLake(lake.Game.Lake, fish.ReferenceFish!));
        Assert.Equal(1, StoredGame.GameData.Fish.GetFishCountAtLake(lake.Game.Lake.ID));
        var stored = StoredGame.GameData.Fish;
        // Ice with room ends up with this one fish. Full ice keeps its number, and the fish stays
        // in the hand.
        Assert.Equal(daysOnFullIce == null ? 1 : ice.Length, stored.RecentCatches.Count(static kept => kept != null));
        // Without room the player is asked later. No fish that is ready goes without them, as a film raises its pay.
        Assert.Equal(daysOnFullIce != null, stored.InHand != null);
        Assert.Equal(silver, StoredGame.Currency.Basic.Balance);
        // A player who lands fish needs no help with patterns.
        Assert.Equal(0, StoredGame.GameData.Schedule.CastsWithoutCompletingJigPattern);
    }

    [Fact]
    public void A_button_that_is_held_to_reel_sets_the_hook()
    {
        Open();
        StartCasting();
        // The touch goes down before the bite and is never lifted, so the hook has to be set by
        // the move alone, without a fresh press.
        GetABite("down .5 .4", "wait .5", "expect \"Fish on!\"", "move .5 .6 .1", "wait .1", "expect \"Grab the reel!\"");
        Assert.IsType<FightingPhase>(Phase);
    }

    [Fact]
    public void A_button_that_is_held_since_the_flight_reels()
    {
        Open();
        StartCasting();
        // The second touch begins while the lure is in the air and stays down through the change
        // to the water. It must count as reeling there although no new press follows.
        Play("down .8 .2", "move .8 .6 .15", "up", "wait-for GameFishingBegan 2", "down .5 .4", "wait-for WaterTransition 5", "wait 1");
        Assert.True(lake.FishingLine.Reeling);
    }

    [Theory]
    [InlineData(-.1f)]
    [InlineData(.1f)]
    public void A_flick_lands_on_the_side_that_it_leads_to(float aside)
    {
        Open();
        StartCasting();
        // Invariant formatting keeps the decimal point where the machine's culture would write a
        // comma, which the script could not read as the same number.
        Play(FormattableString.Invariant($"down .7 .15"), FormattableString.Invariant($"move {.7f + aside} .6 .15"), "up");
        Play("wait-for GameFishingBegan 2", "press Recast", "wait 1");
        // Both places are projected through the same camera at the same moment, so the side is the
        // one seen on the screen and not a world axis. Moving from .7 to .8 must give a positive
        // difference.
        var (landing, aim) = (Seen(lake.Game.LastCastResult!.Location), Seen(lake.LakeCastArea.CastTarget));
        Assert.Equal(MathF.Sign(aside), MathF.Sign(landing - aim));

        float Seen(Vector3 place) => lake.Camera3D.WorldToViewport(place).X;
    }

    [Theory]
    [InlineData(.5f, .6f, true)]
    [InlineData(.05f, .5f, false)]
    public void The_reel_is_held_by_a_press_around_the_ring(float x, float y, bool holds)
    {
        Open();
        StartFight();
        Play(FormattableString.Invariant($"down {x} {y}"), "wait .2");
        // The ring and the fight each keep their own input, and the two have to agree. A press at
        // the left edge reaches neither.
        Assert.Equal((holds, holds), (lake.Ring.Input.Touching, ((FightingPhase)Phase!).Fight.Input.Held));
    }

    /// <summary>
    /// When forced, a second pause begins while the question is open and ends only after it is
    /// answered. Time must run at full speed once both are over, whichever ended first.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Time_runs_again_after_a_pause_during_the_question_to_cut_the_line(bool forced)
    {
        Open();
        StartFight();
        Play("press \"Cut line\"", "wait .5");
        App.SetFocus(false);
        App.SetFocus(true);
        // Losing the focus under an open question must not replace the fight with the pause phase.
        Assert.IsType<FightingPhase>(Phase);
        var pause = lake.Input.Get<PausedPhase>()!;
        if (forced)
            pause.Pause();
        Play("press No", "wait .5");
        if (forced)
            pause.Unpause();
        Assert.Equal((1f, true), (Clock.TimeScale, lake.Status.PauseButtonVisible));
    }

    [Fact]
    public void The_lessons_come_back_after_a_pause_during_the_swing()
    {
        Open();
        StartCasting();
        Play("down .8 .2", "move .8 .6 .15", "up", "wait .02");
        // The swing lies between two phases, so the focus is lost here while there is no current
        // phase. The check makes sure that the test hits that gap.
        Assert.Null(Phase);
        App.SetFocus(false);
        App.SetFocus(true);
        Play("press \"Resume\"", "wait-for GameFishingBegan 2");
        Assert.True(lake.Tutorials.Object.Active);
    }

    /// <summary>
    /// The pause is put off while the lure flies. Who is back before the landing goes straight on
    /// to jigging, and who is not has to press Resume.
    /// </summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(false, true)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void Who_leaves_while_the_lure_flies_is_paused_when_it_lands_unless_back_by_then(bool minimises, bool returns)
    {
        Open();
        StartCasting();
        Play("down .8 .2", "move .8 .6 .15", "up", "wait-for GameFishingBegan 2");
        Leave(true);
        // Leaving during the flight does not change the phase yet.
        Assert.IsType<BeforeJiggingPhase>(Phase);
        if (returns)
            Leave(false);
        Play("wait-for WaterTransition 5", "wait 1");
        // Coming back after the landing must not resume by itself. Where the player had already
        // returned, this only repeats the call.
        Leave(false);
        Assert.Equal(returns, Phase is JiggingPhase);
        if (!returns)
            Play("press \"Resume\"", "wait .2");
        Assert.IsType<JiggingPhase>(Phase);

        void Leave(bool leaves)
        {
            // Minimising reports a pause as well as the lost focus, while looking elsewhere
            // reports the lost focus only.
            if (minimises)
                App.SetPaused(leaves);
            App.SetFocus(!leaves);
        }
    }

    /// <summary>
    /// A cut costs one lure and three lines, so 1 and 3 are used up while 9 leaves some over. Who
    /// has not yet learned that line is needed gets no message, even when both run out.
    /// </summary>
    [Theory]
    [InlineData(1, 9, true, "That was your last Classic Drifter.")]
    [InlineData(9, 3, true, "That was the last of your Strandix 4 Pound.")]
    [InlineData(1, 3, true, "That was your last Classic Drifter and all the Strandix 4 Pound you had left went with it.")]
    [InlineData(1, 3, false, null)]
    [InlineData(9, 9, true, null)]
    public void A_cut_line_tells_of_the_last_gear(int lures, int lines, bool knowsOfLine, string? message)
    {
        Open();
        StartCasting();
        Game.Tutorials.SetHasSeenTutorial(Tutorial.NeedLine, knowsOfLine);
        foreach (var (id, count) in new[] { (lake.Game.Player.SelectedLure!.ID, lures), (lake.Game.Player.SelectedLine!.ID, lines) })
        {
            // Taking away all there is first makes the count exact, whatever the game began with.
            Game.Inventory.Subtract(id, Game.Inventory[id]);
            Game.Inventory.AwardInGame(id, count);
        }
        lake.Losses.CutLine();
        Play("wait 1.5", message == null ? "expect-not \"That was\"" : $"expect \"{message}\"");
    }

    [Fact]
    public void Rewards_can_be_opened_while_aiming_only()
    {
        Open();
        StartCasting();
        Play("press Rewards", "wait .5", "press Close", "wait .5");
        Assert.False(Overlay.ActiveOverlay!.HUD.Shown);
        // The second half checks the other side of the rule: once the lure is in the air, the
        // button must be gone.
        Play("down .8 .2", "move .8 .6 .15", "up", "wait-for GameFishingBegan 2", "expect-not Rewards");
    }

    [Fact]
    public void The_strip_follows_a_change_of_units()
    {
        Open();
        StartCasting();
        Play("expect \"52 ft\"");
        // The setting changes while the strip is on screen, so the next calls must write metres
        // without the lake being loaded again.
        Game.PreferencesData.ImperialUnits = false;
        lake.Findicator.ShowLure();
        // The second value is shown without its sign and with an arrow in its place, so -2 becomes
        // 2.0M with an upward arrow.
        lake.Findicator.SetFishPosition(16, -2);
        Play("expect 16.0M", "expect \"2.0M ▲\"");
    }

    [Fact]
    public void Back_at_the_boat_nothing_of_the_last_cast_is_seen_and_the_rod_is_in_hand()
    {
        Open();
        Play("angler sensible 60 cast");
        Assert.True(Until(() => Phase is JiggingPhase, 10));
        // The list is made before the reset, as afterwards the search and Phase.Lure would no
        // longer lead to the things of the last cast.
        var last = Scenes.FindAll<FishFightBehavior>().Select(static fish => fish.Object).Append(Phase!.Lure!.Object).ToList();
        Phase.Reset();
        // One of the things is the lure, so more than one means that at least one fish is checked
        // too.
        Assert.True(last.Count > 1);
        Assert.DoesNotContain(last, static thing => thing.ActiveInHierarchy);

        // The second cast ends with a fish that is released, which is another way back to the boat
        // than the reset above.
        Play("angler sensible 60 cast", "catch largemouthbass medium", "wait-for Release 15", "wait 1", "press Release");
        Assert.True(Until(() => Phase is CastLinePhase, 5));
        Assert.True(lake.Fisherman.Rod!.Object.ActiveInHierarchy);
    }

    [Fact]
    public void The_next_cast_waits_for_a_shop_that_was_opened_while_the_coins_flew()
    {
        Open();
        Play("angler sensible 400 cast", "catch largemouthbass medium", "wait-for Release 15", "wait 1");
        lake.FishCaught.ReleaseFish();
        // Only a few steps pass after the release, so the shop opens before the lake has moved on
        // to the next cast.
        World.Step(5);
        var overlay = Overlay.ActiveOverlay!;
        overlay.DisplayShop("test", null);
        Play("wait 5");
        // Five seconds on, the catch page must still be the current phase. Only closing the shop
        // lets the cast begin.
        Assert.Equal((true, true), (Phase is FishCaughtPhase, overlay.HUD.Shown));
        overlay.DismissOverlay();
        Play("wait 3");
        Assert.Equal((true, false), (Phase is CastLinePhase, overlay.HUD.Shown));
    }

    [Fact]
    public void The_chosen_gear_is_fished_with()
    {
        Open();
        Play(GoFishing);
        var items = VeveduZoz.Instance.Inventory;
        // Each piece of gear is picked by the very value that is checked at the end: distance for
        // the rod, speed for the reel and HP for the line.
        var (lure, rod) = (items.Get<Lure>(ShallowLure)!, items.GetItems<Rod>().MaxBy(static rod => rod.MaxDistance)!);
        var (reel, line) = (
            items.GetItems<Reel>().MaxBy(static reel => reel.Speed)!,
            items.GetItems<FishingLine>().MaxBy(static line => line.HP)!
        );
        foreach (var item in new InventoryItem[] { lure, rod, reel, line })
            new TackleBox(lake.Game, Game).Receive(item.ID, 3);
        StartCasting();
        // GetABite flicks over .4 of the height, and a flick of FlickMaxDistance reaches the rod's
        // full distance. The expected cast is therefore .4 / FlickMaxDistance of MaxDistance.
        var cast = lake.LakeCastArea.GetCastResult(0, .4f / CastLinePhase.FlickMaxDistance * rod.MaxDistance, rod);
        GetABite("wait .5", "down .5 .4", "move .5 .6 .1", "up", "wait .5");
        var fight = ((FightingPhase)Phase!).Fight;
        Assert.Equal(cast.Distance, lake.Game.LastCastResult!.Distance, .1f);
        Assert.Equal((line.HP, reel.Speed, lure), (fight.HPLeft, fight.Fish.ReelSpeed, Phase.Lure!.OriginalLure));
    }

    [Theory, InlineData(false), InlineData(true)]
    public void The_next_outing_begins_with_the_gear_of_the_last_one(bool atSea)
    {
        StartGame(seed: 1);
        // A place without a lake compares null with a bool, which is false for both cases, so it
        // is passed over.
        var place = VeveduZoz.Instance.LakeLocations.First(place => place.Lake?.IsSaltwater == atSea);
        var items = VeveduZoz.Instance.Inventory;
        InventoryItem[] gear =
        [
            items.GetItems<Lure>().Last(),
            items.GetItems<Rod>().Last(),
            items.GetItems<Reel>().Last(),
            items.GetItems<FishingLine>().Last(),
        ];
        // Begin makes a new outing for each item. A choice can therefore reach the last outing
        // only through what the game remembers, and a later choice must not undo an earlier one.
        foreach (var item in gear)
            new TackleBox(Begin(), Game).Choose(item);
        var player = Begin().Player;
        Assert.Equal<InventoryItem?>(gear, [player.SelectedLure, player.SelectedRod, player.SelectedReel, player.SelectedLine]);

        SoloGame Begin() => new(Game, place.Lake!, place, Noon);
    }

    [Fact]
    public void Fish_want_a_lure_that_suits_them_on_a_line_that_they_hardly_see()
    {
        Open();
        StartCasting();
        Play("down .8 .2", "move .8 .6 .15", "up", "wait-for GameFishingBegan 2");
        var (fish, lure) = (Scenes.FindAll<FishFightBehavior>().First().Swimming, Scenes.FindAll<LureBehavior>().Single());
        var items = VeveduZoz.Instance.Inventory;
        var lures = items.GetItems<Lure>().OrderBy(Suits).ToArray();
        var lines = items.GetItems<FishingLine>().OrderByDescending(static line => line.Visibility).ToArray();
        // The order is the least suitable lure on the most visible line, then the best lure on
        // that line, then the best lure on the least visible one.
        float[] wants = [Want(lures[0], lines[0]), Want(lures[^1], lines[0]), Want(lures[^1], lines[^1])];
        // Distinct makes the rise strict: wants of 1, 2 and 2 would shrink to two values and fail.
        Assert.Equal(wants.Distinct().Order(), wants);

        float Suits(Lure offered) => offered.AttractionForFishAtLake(fish.ReferenceFish!, lake.Game.Lake, lake.Game.ReferenceTime);

        float Want(Lure offered, FishingLine line)
        {
            (lure.OriginalLure, lake.FishingLine.ReferenceLine) = (offered, line);
            // The step lets the water take in the new lure and line before the attraction is read.
            World.Step();
            return lure.InWater.TotalFishAttaction(fish.ReferenceFish!);
        }
    }

    [Fact]
    public void A_larger_fish_takes_the_hooked_one_and_brings_its_lure()
    {
        Open();
        StartFight();
        // StartFight marks this lesson as unseen to keep the first fish from leaping. It is set
        // again here because the new fight is expected to allow jumps.
        Game.Tutorials.SetHasSeenTutorial(Tutorial.LineTension, true);
        // GetABite hooks the first fish found, so the last one is a different fish as long as
        // there are two. The count of lures is noted before the hunter brings one.
        var (hunter, before) = (Scenes.FindAll<FishFightBehavior>().Last().Swimming, Game.Inventory[ShallowLure]);
        hunter.SetAwardedLure(VeveduZoz.Instance.Inventory.Get<Lure>(ShallowLure)!);
        NotificationCenter.DefaultCenter.PostNotification(FishSwimBehavior.FishBitLureNotification, hunter);
        var hooked = ((FightingPhase)Phase!).HookedFish!;
        Assert.Equal((hunter, hunter, true), (hooked.Swimming, lake.Status.CurrentFish, hooked.Fight.MayJump));
        Play("land", "wait-for GameFishCaught 10", "wait .1");
        Assert.Equal(before + 1, StoredGame.Inventory[ShallowLure]);
    }

    [Fact]
    public void A_place_knows_the_weather_and_remembers_the_visit()
    {
        Open(() =>
        {
            var home = VeveduZoz.Instance.Lakes.First();
            // Moves the day on until it is not sunny, so that a sky which shows sun whatever the
            // weather would fail. This has to happen before the lake loads.
            while (home.GetWeather(Now) == WeatherType.Sunny)
                Now = Now.AddDays(1);
        });
        var sky = Scenes.FindAll<WeatherSettings>().Single();
        var shown = sky.Weathers.Where(static entry => entry.SettingsAppliers[0]!.Active).Select(static entry => entry.Type);
        // Comparing with a list of one also fails when two kinds of weather are shown at once.
        Assert.Equal([lake.Game.Weather], shown);
        StartCasting();
        Assert.Equal(lake.Game.Location.ID, Game.PreferencesData.LastLocation);
        var (area, reach) = (lake.LakeCastArea, lake.Game.Player.SelectedRod!.MaxDistance);
        area.SetSecretHotspot(.5f, .5f, 2);
        area.SetCastTarget(area.SecretHotspot, reach);
        // Turns the cast distance back into a stroke: a target at half the rod's reach needs half
        // of FlickMaxDistance. The stroke is added to .2, where the finger goes down.
        var stroke = CastLinePhase.FlickMaxDistance * lake.DistanceFromBoat(area.CastTarget) / reach;
        Play("down .8 .2", FormattableString.Invariant($"move .8 {.2f + stroke} .15"), "up", "wait-for GameFishingBegan 2");
        Play("press Recast", "wait 1");
        Assert.NotNull(lake.Hotspots.ActiveSecretHotspotMarker);
        Play("key Escape", "wait .5", "press Leave", "wait .5", "press Yes", "wait-for LakeMapSceneLoaded 10");
        var (game, place) = (StoredGame, lake.Game.Location);
        Assert.Equal(
            (LakeData.LocationStatus.Available, 1, true),
            (
                game.GameData.Lakes.GetStatus(place.ID),
                game.GameData.Schedule.ConsecutiveSoloGames,
                game.GameData.Lakes.GetHotSpotDiscoveryDate(place.ID) != default
            )
        );
        Assert.True(game.GameData.Challenges[place.ID].ElapsedTime > 1);
    }

    [Fact]
    public void The_same_seed_gives_the_same_outing_whatever_ran_before()
    {
        // The second run follows the first in the same process, so state left over from the first
        // would show as a difference.
        Assert.Equal(Fish("first"), Fish("second"));

        string Fish(string device)
        {
            StartGame(seed: 1, device: device);
            Game.Tutorials.SkipToLevel(AimingTutorial.Level);
            OpenLake();
            Play("angler sensible 400");
            var fish = lake.Game.FishBucket.LastFish!;
            // The clock and the state of the random numbers are part of the result, so one extra
            // draw or frame is noticed even when the same fish is caught.
            return $"{fish.ReferenceFish!.ID} {fish.Size.FishScale} after {Clock.Time} {GlobalRandom.State}";
        }
    }

    [Fact]
    public void The_outings_clock_stands_still_while_the_player_reads()
    {
        Open(() => Game.Tutorials.SetHasSeenTutorial(Tutorial.ShopLures, false));
        StartCasting();
        ReadFor(() => MessageQueueManager.Instance.GameMessages.QueueAlert("A word", "Alert"), "press OK");
        ReadFor(lake.ShowClaimDialog, "press Close");
        // This call passes no closing step, so it comes last and the text is not closed by the
        // script.
        ReadFor(() => ((TutorialGuide)Game.Tutorials.Guide!).Runner.BeginTutorial(Tutorial.ShopLures, TutorialName.ShopLures));

        void ReadFor(Action open, params string[] close)
        {
            Play("wait .5");
            var before = lake.Game.TimeElapsed;
            open();
            Play("wait 1");
            // A running clock would have gained about 1 in this time, well beyond the .1 that is
            // allowed.
            Assert.Equal(before, lake.Game.TimeElapsed, .1f);
            Play(close);
            Play("wait .5");
        }
    }

    [Fact]
    public void The_steps_of_a_pattern_that_were_found_are_known_at_the_next_cast()
    {
        Open();
        Game.Tutorials.SetHasSeenTutorial(Tutorial.Jigging, true);
        StartCasting();
        Play("down .8 .2", "move .8 .6 .15", "up", "wait-for WaterTransition 5", "wait .5");
        var pattern = lake.Game.Player.SelectedLure!.Pattern;
        foreach (var (found, step) in pattern.Index())
        {
            // The index equals the number of steps found so far: no tile is lit before the first
            // swipe, one before the second, and so on.
            Assert.Equal(found, Scenes.FindAll<JigArrow>().Count(static tile => tile.State == JigTileState.Now));
            // The swipe starts in the middle, and a larger y is further up. Whatever is not left,
            // right or up is swiped down.
            var (x, y) = step switch
            {
                LureSwipeDirection.Left => (.4f, .5f),
                LureSwipeDirection.Right => (.6f, .5f),
                LureSwipeDirection.Up => (.5f, .65f),
                _ => (.5f, .35f),
            };
            Play("down .5 .5", FormattableString.Invariant($"move {x} {y} .1"), "up", "wait .3");
        }
        Play("press Recast", "wait 1", "down .8 .2", "move .8 .6 .15", "up", "wait-for WaterTransition 5", "wait .5");
        // The second cast makes no swipe, so the pattern can only be known from the first one.
        Assert.Equal(pattern, lake.JigDisplayer.KnownPattern);
    }

    [Fact]
    public void The_page_of_a_catch_names_the_best_one_before()
    {
        Open(() => Game.Tutorials.SkipTutorials());
        StartCasting();
        Play("angler sensible 60 cast", "catch largemouthbass medium", "wait-for Keep 20", "wait 3", "press Keep", "wait 4");
        Play("angler sensible 60 cast", "catch largemouthbass large", "wait-for Keep 20", "wait 1");
        // The medium fish is expected at scale .5, and the text is built from the weight that the
        // catalogue gives for that size.
        var before = VeveduZoz.Instance.Fish.Get("largemouthbass")!.Weight[new FishSize(FishSize.Level.Medium, .5f)];
        Play($"expect \"Previous best: {Units.GetWeightString(before, 2, 2, includeUnit: true)}\"");
    }

    [Fact]
    public void Who_looks_elsewhere_finds_the_fishing_paused()
    {
        Open();
        Play(GoFishing, "press \"Go fishing\"", "wait 1");
        Assert.Equal(1, lake.Game.TimeElapsed, .1f);
        App.SetFocus(false);
        Assert.IsType<PausedPhase>(Phase);
        App.SetFocus(true);
        // The focus is back already, yet the two seconds must not count: the game waits for
        // Resume, and the elapsed time still rounds to 1 below.
        Play("wait 2", "press \"Resume\"");
        Assert.IsType<CastLinePhase>(Phase);
        Assert.Equal((1f, 1f), (Clock.TimeScale, MathF.Round(lake.Game.TimeElapsed)));
    }

    [Fact]
    public void A_screen_over_a_paused_lake_goes_on_moving()
    {
        Open(() => Game.Tutorials.SkipTutorials());
        StartCasting();
        Overlay.ActiveOverlay!.DisplayShop("test", null);
        Play("wait .5");
        App.SetFocus(false);
        App.SetFocus(true);
        Play("wait .1");
        // The shop needs running time, so the pause of the lake below must not stop it. Once
        // Escape has closed the shop, the pause shows and time stands still.
        Assert.Equal(1, Clock.TimeScale);
        Play("key Escape", "wait-for Paused 2", "wait .1");
        Assert.Equal(0, Clock.TimeScale);
    }

    [Fact]
    public void The_lake_is_heard_on_and_on_behind_another_screen_but_not_after_the_outing()
    {
        Open(() => Game.Tutorials.SkipTutorials());
        StartCasting();
        // The same playback is watched throughout, so a sound that stopped and was started anew
        // would not pass for one that went on.
        var waves = AudioOutput.Sounding.Single(static playback => playback.Clip.Name == "AMB_Lake");
        Overlay.ActiveOverlay!.DisplayShop("test", null);
        Play("wait .5");
        Assert.Equal((true, true), (lake.IsCovered, waves.IsPlaying));
        Play("key Escape", "wait .5");
        Assert.Equal((false, true), (lake.IsCovered, waves.IsPlaying));
        Overlay.ActiveOverlay!.DisplayShop("test", null);
        Play("wait .5");
        Scenes.Load(lake.Game.Lake.MapScene);
        Play("wait .5");
        Assert.False(waves.IsPlaying);
    }

    /// <summary>It comes to rest before the eye has reached the water.</summary>
    [Fact]
    public void A_shallow_lure_on_a_hotspot_is_followed_into_the_water()
    {
        // The assignment inside the call both selects the lure and names the one to award. It runs
        // before the lake loads, so the outing begins with this lure.
        Open(() => Game.Inventory.AwardInGame(Game.PreferencesData.LastSelectedLure = ShallowLure, 1), depthOfShallowLure: 1);
        StartCasting();
        var area = lake.LakeCastArea;
        area.SetActiveHotspot(2, force: true);
        // Aiming at the middle of the forced hotspot and flicking as far as .72 are meant to bring
        // the lure down inside it.
        area.SetCastTarget(area.GetAreaCenter(2), 100);
        Play("down .8 .2", "move .8 .72 .16", "up", "wait-for GameFishingBegan 2", "wait 4");
        // Checked first, since a cast that missed the hotspot or used another lure would say
        // nothing about this case.
        Assert.Equal((HotspotType.Normal, ShallowLure), (lake.Game.LastCastResult!.Hotspot, lake.Game.Player.FinalLure!.ID));
        Assert.IsType<JiggingPhase>(Phase);
        Assert.Equal(1, Clock.TimeScale);
    }

    [Fact]
    public void Who_comes_to_a_place_that_is_gone_finds_a_way_back()
    {
        // Registered before the lake opens, so that loading the place throws as if its file were
        // missing.
        Open(() => Scenes.Register(LakePlaces.First.Id, _ => throw new FileNotFoundException()));
        Play("wait .5", "press OK", "wait 1");
        // The lake is gone by now, but the reference can still be read, which the next check
        // relies on.
        Assert.False(lake.Exists());
        Assert.Equal(lake.Game.Lake.MapScene, Scenes.Active!.Name);
    }

    [Fact]
    public void Who_lost_the_last_lure_is_sent_to_the_tackle_box()
    {
        Open();
        Play(GoFishing, "press \"Go fishing\"", "wait .5");
        var inventory = Game.Inventory;
        var player = lake.Game.Player;
        // A line in use counts although it was the last.
        inventory.Subtract(player.SelectedLine!.ID, inventory[player.SelectedLine.ID] - 1);
        Play("down .8 .2", "move .8 .6 .15", "up", "wait-for GameFishingBegan 2", "press Recast", "wait .1");
        Assert.Equal(0, inventory[player.SelectedLine.ID]);
        Assert.IsType<CastLinePhase>(Phase);
        inventory.Subtract(player.SelectedLure!.ID, inventory[player.SelectedLure.ID]);
        // With no lure left either, the reset leads to the choice of gear and not to another cast.
        lake.ResetToFirstPhase(GameFishingEndReason.LineCut);
        Assert.IsType<ChooseEquipmentPhase>(Phase);
        // Going on without a lure is refused with a message. Only after one has been bought does
        // the same button lead to casting.
        Play("press \"Go fishing\"", "wait-for \"You must select a lure\" 1", "press OK", "wait .5");
        Play("press Lure", "press Buy", "wait .1", "press Back", "wait .5", "press \"Go fishing\"", "wait .1");
        Assert.IsType<CastLinePhase>(Phase);
    }

    /// <summary>
    /// The last two values are what is lost: nothing when the fish spits the lure out, but one lure
    /// and three lines when the line snaps or is cut.
    /// </summary>
    [Theory]
    [InlineData(GameFishingEndReason.LineSpit, 0, 0)]
    [InlineData(GameFishingEndReason.LineSnapped, 1, 3)]
    [InlineData(GameFishingEndReason.LineCut, 1, 3)]
    public void A_lost_fish_takes_gear_with_it_unless_it_was_bored(GameFishingEndReason loss, int lures, int lines)
    {
        Open();
        Play(GoFishing, "press \"Go fishing\"", "wait .5");
        var (inventory, lure, line) = (Game.Inventory, lake.Game.Player.SelectedLure!.ID, lake.Game.Player.SelectedLine!.ID);
        var before = (inventory[lure], inventory[line]);
        // Each reason has its own way to lose the fish. The default arm stands for the cut line,
        // the only other reason in the data.
        Action lose = loss switch
        {
            GameFishingEndReason.LineSpit => lake.Losses.FishSpatLine,
            GameFishingEndReason.LineSnapped => () =>
                lake.Losses.FishEscaped(new FishEntry(Fish.DefaultFish, new FishSize(FishSize.Level.Large, 0)), LineTrouble.HeldTight),
            _ => lake.Losses.CutLine,
        };
        lose();
        Assert.Equal((before.Item1 - lures, before.Item2 - lines), (inventory[lure], inventory[line]));
        // Lost gear must be saved at once, so that loading the game again does not bring it back.
        if (lures > 0)
            Assert.Equal(inventory[lure], StoredGame.Inventory[lure]);
    }

    /// <summary>
    /// Nine seconds are enough to see the film to its end, which costs nothing. Seven are not, and
    /// the line is then mended for five pearls.
    /// </summary>
    [Theory]
    [InlineData(9, 0)]
    [InlineData(7, 5)]
    public void A_snapped_line_is_mended_by_a_film_that_was_watched_to_its_end_or_by_pearls(int seconds, int pearls)
    {
        Open();
        AppAdManager.Initialize();
        StartFight();
        var (fighting, before) = ((FightingPhase)Phase!, Game.Currency.Premium.Balance);
        var fish = fighting.HookedFish!;
        // A heavier fish and a line with almost no strength left make the line snap soon after
        // reeling starts. Both are set by reflection in the fight that is already running.
        var monster = new FishEntry(fish.FishEntry.ReferenceFish, new FishSize(FishSize.Level.Monster, .5f));
        typeof(FishSwimBehavior).GetProperty(nameof(fish.FishEntry))!.SetValue(fish.Swimming, monster);
        typeof(LineFight).GetProperty(nameof(LineFight.HPLeft))!.SetValue(fighting.Fight, .01f);
        Play("down .5 .5", "move .5 .4 .2", "wait-for \"Line Snapped!\" 10", "up", "wait .5", "press Yes", $"wait {seconds}");
        // Looking away and back must leave the player in the phase of the snapped line and not in
        // the ordinary pause.
        App.SetFocus(false);
        App.SetFocus(true);
        Assert.IsType<LineSnappedPhase>(Phase);
        Play("key Escape", "wait 1");
        if (pearls > 0)
            Play("expect \"A Golden Opportunity\"", "press Yes", "wait .5");
        Play("press Resume", "wait .1");
        Assert.InRange(fighting.Fight.LinePercent, .9f, 1);
        // The same phase and the same fish are expected, so the fight has to go on and not start
        // over.
        Assert.Equal((fighting, fish, before - pearls), (Phase, fighting.HookedFish, Game.Currency.Premium.Balance));
        Assert.Equal(1, lake.Input.Get<LineSnappedPhase>()!.MulliganCount);
    }

    [Theory]
    [InlineData(Films, true)]
    [InlineData("{}", false)]
    public void The_next_cast_and_the_map_come_after_a_film_or_at_once(string configuration, bool hasFilm)
    {
        Open(() =>
        {
            Game.GameData.Player.Prestor = 100_000;
            AdManager.Initialize(() => Json.ParseObject(configuration));
        });
        Network.Condition = NetworkCondition.Down;
        Play("angler sensible 400", "wait 61");
        ((FishCaughtPhase)Phase!).PressedNext();
        // With a film there is no phase until it is closed. Without one the next phase has to be
        // there almost at once.
        if (hasFilm)
        {
            Play("wait 5");
            Assert.Null(Phase);
            Play("press Close");
        }
        Play("wait .1");
        // Touches must work again by now, or the player could not go on after the film.
        Assert.True(Phase is not (null or FishCaughtPhase) && PointerRouter.IsEnabled);
        Play("wait 61");
        lake.Exit.ReturnToMap(endGame: true);
        // Leaving for the map has its own film, so it is checked apart from the one after the
        // catch.
        Play("wait 1", hasFilm ? "expect \"Back to the game in\"" : "expect-not \"Back to the game in\"");
    }

    [Theory]
    [InlineData(AdMode.Ok, true)]
    [InlineData(AdMode.NoFill, false)]
    [InlineData(AdMode.Film, true)]
    public void A_secret_spot_is_kept_for_a_video(AdMode video, bool keeps)
    {
        var yesterday = Noon.AddDays(-1).Date;
        // The spot was found the day before, which is what brings up the offer to keep it when the
        // lake opens.
        Open(() => Game.GameData.Lakes.SetHotSpotDiscovery(LakeLocationDatabase.FirstLocationID, yesterday));
        AdDoors.Network = new LocalAds(video);
        AppAdManager.Initialize();
        // Read before the offer is answered, to tell afterwards whether the spot has changed.
        var found = lake.LakeCastArea.SecretHotspot;
        // Only the film needs to be closed by hand, and only a missing video brings up a message
        // to cancel. The cast to string[] gives the empty branch a type.
        Play([
            "wait-for \"Keep it\" 5",
            "press \"Keep it\"",
            .. video == AdMode.Film ? ["wait-for \"Reward ready\" 10", "press Close"] : (string[])[],
            "wait 1",
            .. keeps ? (string[])[] : ["expect \"Content Unavailable\"", "press Cancel", "wait .5"],
        ]);
        // Keeping shows the marker and changes the secret spot from the one read before. Without a
        // video there is no marker and the spot stays the same.
        Assert.Equal((keeps, keeps), (lake.Hotspots.ActiveSecretHotspotMarker != null, lake.LakeCastArea.SecretHotspot != found));
    }
}
