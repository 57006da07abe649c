/*
 * Tests the fight between a hand and a hooked fish without the lake's own scene. The constructor
 * lays out the water, the boat and the lure; Fish or Swimming makes a fish, and Hook joins it to a
 * line and a reel and adds a Hand that steps the fight. A test then sets what the hand does, waits
 * with Until for a state and checks it. Tests of the fish's movement alone leave out Hook and call
 * StartFight on the fish, so that fight, hooked and hand stay null there. A wait for something
 * that is never true simply lets that many seconds pass.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests.Fishing;

public class FightTests : CleanTest
{
    /// <summary>
    /// So large that no fight here uses it up as a line's strength or overcomes it as a reel's
    /// force. It also serves as a bound: a fish with a FightingForce below it can be held by
    /// ordinary means.
    /// </summary>
    const float Unbeatable = 1e9f;

    /// <summary>An outing in which nothing can go wrong.</summary>
    sealed class Practice() : SoloGame(null, Lake.DefaultLake, LakeLocation.DefaultLocation, new DateTime(2026, 6, 1))
    {
        public override bool CanFail => false;
    }

    /// <summary>Steps a fight with what a hand does, and keeps how it ended.</summary>
    [LateOrder(LateStep.Hands)]
    sealed class Hand(LineFight fight, FishOnLine hooked) : Component
    {
        /// <summary>
        /// Asked in each update until the fight is over; a test may replace it at any time. The
        /// default input is a hand that does not hold the reel.
        /// </summary>
        public Func<FightInput> Does { get; set; } = static () => default;
        public FightOutcome Outcome { get; private set; }

        /// <summary>
        /// The first outcome stays. From then on neither the fight nor the fish on the line is
        /// updated, so a later step cannot overwrite how it ended.
        /// </summary>
        protected override void OnUpdate() => Outcome = Outcome == FightOutcome.None ? fight.Update(Does()) : Outcome;

        /// <summary>
        /// The fish's side of the fight can end it too, and it is asked only if the update has not
        /// already done so.
        /// </summary>
        protected override void OnLateUpdate() => Outcome = Outcome == FightOutcome.None ? hooked.LateUpdate() : Outcome;
    }

    /// <summary>
    /// One slice that reaches 30 m. Tests that need a floor or another limit for leaps build their
    /// own area but share this population area.
    /// </summary>
    readonly LakeCastArea water = new()
    {
        CastAreas = [new(0, 1, 30)],
        PopulationArea = new FishPopulationArea { Size = new(30, 10, 40) },
    };
    readonly SceneObject boat;
    readonly LureBehavior lure;
    /// <summary>
    /// Set by Hook, along with the two fields below, and null until then.
    /// </summary>
    LineFight fight = null!;
    FishOnLine hooked = null!;
    Hand hand = null!;

    /// <summary>
    /// The boat is at the origin, the lure 20 m ahead and 3 m deep. Hook reads both places when it
    /// makes the fight.
    /// </summary>
    public FightTests()
    {
        Scenes.Persistent.Add(new SceneObject("Area", water.PopulationArea!) { Transform = { Position = new(0, -4, 20) } });
        boat = Scenes.Persistent.Add(new SceneObject("Boat", water));
        lure = new LureBehavior { AttachedLine = new FishingLineBehavior { Boat = boat } };
        Scenes.Persistent.Add(new SceneObject("Lure", lure, lure.AttachedLine) { Transform = { Position = new(0, -3, 20) } });
    }

    /// <summary>
    /// Makes a medium fish from defaults that a test can override with pairs such as "fightForce=40
    /// exhaustionTime=600". The pairs are parted by spaces, so a value cannot contain one, and a
    /// pair without an equals sign throws.
    /// </summary>
    FishSwimBehavior Fish(string changes = "")
    {
        var source = new ObjectDictionary
        {
            ["id"] = "fish",
            ["gameResources"] = "x",
            ["exhaustionTime"] = "5",
            ["fightForce"] = "9",
            ["jumpCount"] = 0,
        };
        foreach (var change in changes.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(change => change.Split('=')))
            source[change[0]] = change[1];
        return Swimming(new(new Fish(source, 0), new FishSize(FishSize.Level.Medium, .5f)));
    }

    /// <summary>
    /// Both behaviours start disabled. The fish joins the scene below the population area before it
    /// gets its entry.
    /// </summary>
    FishSwimBehavior Swimming(FishEntry fish)
    {
        var swimming = new FishSwimBehavior { Enabled = false };
        water.PopulationArea!.Object.Add(new SceneObject("Fish", swimming, new FishFightBehavior { Enabled = false }));
        swimming.SetFishEntry(fish);
        return swimming;
    }

    /// <summary>
    /// Starts a fight and the hand that steps it. The lure must be in its place beforehand, since
    /// the fight takes its position here. A second call replaces the fields but leaves the earlier
    /// hand in the scene, where it goes on stepping its own fight until it is destroyed.
    /// </summary>
    void Hook(FishSwimBehavior fish, Game? game = null, float lineHP = 100, int seed = 3, Reel? reel = null, FishingLine? line = null)
    {
        game ??= new SoloGame(null, Lake.DefaultLake, LakeLocation.DefaultLocation, new DateTime(2026, 6, 1));
        line ??= new FishingLine(
            new ObjectDictionary
            {
                ["id"] = "line",
                ["name"] = "4 Pound",
                ["hp"] = lineHP,
            },
            0
        );
        // The game matters to the fight only through CanFail, which is why Practice overrides
        // nothing else.
        fight = new LineFight(reel ?? Reel.DefaultReel, line, boat.Transform.Position, lure.Transform.Position, game.CanFail);
        hooked = new FishOnLine(fight, lure, water);
        hooked.Hook(fish, seed);
        hand = new Hand(fight, hooked);
        Scenes.Persistent.Add(new SceneObject("Hand", hand));
    }

    /// <summary>
    /// A hand that holds the reel. The first number is positive to the left, the second positive
    /// when pulling down.
    /// </summary>
    FightInput Pull(float left, float down) => new(true, new(left, down));

    /// <summary>
    /// The dart goes left. After .1 s even the right side has not won yet, after .3 s it has; the
    /// wrong side loses at once, and the middle decides nothing.
    /// </summary>
    [Theory]
    [InlineData(.1f, 3, null)]
    [InlineData(.3f, 3, true)]
    [InlineData(.1f, -3, false)]
    [InlineData(.3f, 0, null)]
    public void The_ring_wins_on_the_side_of_the_dart_once_its_target_is_there(float seconds, float left, bool? outcome)
    {
        var ring = new FightRing();
        ring.StartDart(left: true);
        for (var time = 0f; time < seconds; time += 1 / 60f)
            ring.Step(true, new Vector2(left, 0), 1 / 60f);
        Assert.Equal(outcome, ring.Outcome);
    }

    [Fact]
    public void A_ring_that_lies_on_the_wrong_side_when_the_fish_darts_can_still_win()
    {
        var ring = new FightRing();
        void Pull(float left)
        {
            for (var frame = 0; frame < 30; frame++)
                ring.Step(true, new Vector2(left, 0), 1 / 60f);
        }
        // The ring is already on the wrong side when the dart begins. Staying there is not a
        // mistake yet; only going over there from the right side is, as the last pull shows.
        Pull(-3);
        ring.StartDart(left: true);
        Pull(-3);
        Assert.Null(ring.Outcome);
        Pull(3);
        Assert.True(ring.Outcome);
        // The outcome is not final in the ring itself: a win turns into a loss when the ring goes
        // to the wrong side afterwards.
        Pull(-3);
        Assert.False(ring.Outcome);
    }

    [Fact]
    public void Line_that_runs_out_does_not_tighten_and_a_fish_that_is_held_snaps_it()
    {
        Hook(Fish());
        hand.Does = () => Pull(0, 0);
        // While the fish's force is too great to be held it takes line, and that must not tighten
        // it. The strain begins only when its force drops to an ordinary one.
        Until(() => fight.Fish.FightingForce < Unbeatable, 20);
        Assert.Equal(0, fight.Tension);
        Assert.True(Until(() => hand.Outcome != FightOutcome.None, 60));
        Assert.Equal(FightOutcome.Snapped, hand.Outcome);
        Assert.True(fight.HPLeft <= 0);
    }

    [Fact]
    public void A_fish_may_dart_however_tight_the_line_is()
    {
        // The strong line outlasts full tension, and the fish does not tire within the minute, so
        // the fight goes on until a dart begins.
        Hook(Fish("fightForce=40 exhaustionTime=600"), lineHP: 10_000);
        var tightest = 0f;
        fight.DartStarted += () => tightest = MathF.Max(tightest, fight.TensionPercent);
        hand.Does = () => Pull(0, LineFight.MaxRadialDistance);
        // Asks for exactly 1: a dart has to begin while the tension is at its greatest, not merely
        // near it.
        Assert.True(Until(() => tightest == 1, 60));
    }

    [Fact]
    public void Tension_rises_at_one_pace_up_to_the_greatest()
    {
        Hook(Fish("fightForce=40 exhaustionTime=600"));
        // A dart would change the tension on its own and spoil the measure of its rise.
        fight.CanDart = false;
        hand.Does = () => Pull(0, LineFight.MaxRadialDistance);
        var (last, slack, tight) = (0f, 0f, 0f);
        var isGreatest = Until(
            () =>
            {
                // The change since the last frame, booked as slack or tight by the tension before
                // it.
                var rise = fight.TensionPercent - last;
                (slack, tight) = last <= LineFight.WarningShare ? (MathF.Max(slack, rise), tight) : (slack, MathF.Max(tight, rise));
                last += rise;
                return last >= 1;
            },
            30
        );
        Assert.True(isGreatest);
        // The largest steps on both sides of the warning are compared, because the step that
        // reaches the greatest tension may be cut short.
        Assert.Equal(slack, tight, .0001f);
    }

    /// <summary>The heaviest legends of the home lakes, on what silver buys when they are first met.</summary>
    [Theory]
    [InlineData("northernpike", "reel_spinner1", "line_strandix4")]
    [InlineData("channelcatfish", "reel_spinner2", "line_strandix8")]
    [InlineData("stripedbass", "reel_spinner3", "line_strandix10")]
    [InlineData("bluecatfish", "reel_timber1", "line_strandix14")]
    [InlineData("alligatorgar", "reel_timber2", "line_strandix20")]
    public void A_missed_dart_leaves_slow_hands_time_to_save_the_line(string legend, string reel, string line)
    {
        const float reaction = .75f;
        var (catalogue, items) = (VeveduZoz.Instance, VeveduZoz.Instance.Inventory);
        var fish = new FishEntry(catalogue.Fish.Get(legend)!, new FishSize(FishSize.Level.Legendary, 1));
        Hook(Swimming(fish), reel: items.Get<Reel>(reel), line: items.Get<FishingLine>(line));
        // Pulls straight down and never to the side, so the ring does not reach its target and the
        // dart is missed.
        hand.Does = () => Pull(0, 2.5f);
        // Waits for a dart to begin and then for the same one to end.
        Assert.True(Until(() => fight.DartActive, 60) && Until(() => !fight.DartActive, 5));
        // The hand goes on pulling for the time that a slow player needs to react, and only then
        // lets go.
        Until(() => false, reaction);
        hand.Does = static () => default;
        Until(() => false, 3);
        Assert.Equal(FightOutcome.None, hand.Outcome);
        // The miss must cost at least a tenth of the line, yet leave a twentieth of it.
        Assert.InRange(fight.LinePercent, .05f, .9f);
    }

    [Theory]
    [InlineData(true, 0, LineTrouble.MissedDarts)]
    [InlineData(true, 1, LineTrouble.PulledAgainstDart)]
    [InlineData(false, 0, LineTrouble.HeldTight)]
    public void A_player_who_loses_the_line_hears_why(bool darts, int wrongWay, LineTrouble trouble)
    {
        // With a strength of only 10 the line breaks soon, so the trouble that the test provokes
        // is the one that breaks it.
        Hook(Fish("fightForce=40 exhaustionTime=600"), lineHP: 10);
        fight.CanDart = darts;
        // A dart is won by pulling against the sign of DartSide, so a factor of 1 pulls the wrong
        // way and 0 does not answer at all. Without darts the line is pulled down as far as it
        // goes.
        hand.Does = () => Pull(wrongWay * fight.Ring.DartSide * FightRing.TargetDistance, darts ? 0 : LineFight.MaxRadialDistance);
        Assert.True(Until(() => hand.Outcome == FightOutcome.Snapped, 120));
        Assert.Equal(trouble, fight.Trouble);
    }

    /// <summary>
    /// A hole at the far edge, between shallows on all sides, and a bank beside the fan: the ways that a lake has to hold a fish.
    /// </summary>
    [Theory]
    [InlineData(0, 39)]
    [InlineData(12, 26)]
    public void A_fish_finds_back_to_open_water_and_keeps_off_the_ground(float x, float z)
    {
        // The first case that fits wins. Around (0, 39) the circle of 2 m is a hole of 2.5 m in
        // water 1.6 m deep; around (12, 26) it is a hump in water 10 m deep, next to the bank that
        // begins at 14 m.
        float Floor(float atX, float atZ) =>
            Vector2.Distance(new(atX, atZ), new(x, z)) < 2 ? -2.5f
            : atZ > 33 || atX > 14 ? -1.6f
            : -10;
        var lake = new LakeCastArea
        {
            CastAreas = [new(0, 1, 30)],
            PopulationArea = water.PopulationArea,
            Floor = Floor,
        };
        boat.Add(lake);
        var body = Fish("fightForce=20 fightStart=0").Get<FishFightBehavior>()!;
        var fish = body.StartFight(lure, lake, 4);
        World.Step(60);
        // Half a metre above the floor of the circle, from where the fish has to find the deep
        // water by itself.
        body.Transform.Position = new(x, -2, z);
        Assert.True(Until(() => Floor(body.Transform.Position.X, body.Transform.Position.Z) == -10, 30));
        for (var i = 0; i < 60 * 60; i++)
        {
            World.Step();
            // Looks .8 m ahead of the fish on the level, since its nose would touch the ground
            // before its middle does.
            var nose = body.Transform.Position + Vector3.Normalize(body.Transform.Forward with { Y = 0 }) * .8f;
            Assert.True(nose.Y > Floor(nose.X, nose.Z) + .3f, $"{nose} is at the ground after {i} frames");
        }
    }

    [Fact]
    public void A_fish_that_is_reeled_in_goes_round_a_bank()
    {
        // A bank that rises half a metre out of the water between 12 and 15 m, open only on the
        // side where X is at most 2.
        static float Floor(float x, float z) => x > 2 && z is > 12 and < 15 ? .5f : -6;
        var lake = new LakeCastArea
        {
            CastAreas = [new(0, 1, 30)],
            PopulationArea = water.PopulationArea,
            Floor = Floor,
        };
        boat.Add(lake);
        var body = Fish("fightStart=0").Get<FishFightBehavior>()!;
        var fish = body.StartFight(lure, lake, 4);
        World.Step(60);
        // The straight way to the boat crosses the bank: from (12, 20) to the origin it passes X 9
        // at 15 m and X 7.2 at 12 m. The fish has to swim to the open side first.
        body.Transform.Position = new(12, -2, 20);
        (fish.ReelForce, fish.ReelSpeed) = (Unbeatable, 2);
        Assert.True(
            Until(
                () =>
                {
                    var place = body.Transform.Position;
                    Assert.True(place.Y > Floor(place.X, place.Z) + .3f, $"{place} is in the bank");
                    // Pulls towards the boat at the origin, worked out anew from the fish's place
                    // in each frame.
                    fish.ReelPull = -place with { Y = 0 };
                    return place.Z < 11;
                },
                60
            )
        );
    }

    [Fact]
    public void Who_cannot_fail_never_loses_the_line()
    {
        Hook(Fish("fightForce=40"), new Practice());
        hand.Does = () => Pull(0, 0);
        // Thirty seconds of holding, which snaps the line of an ordinary game within the test
        // above, must not even tighten it here.
        Until(() => false, 30);
        Assert.Equal((FightOutcome.None, 0f), (hand.Outcome, fight.Tension));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Letting_go_during_a_dart_loses_it(bool practice)
    {
        Hook(Fish(), practice ? new Practice() : null);
        bool? won = null;
        fight.DartEnded += success => won = success;
        hand.Does = () => Pull(0, 0);
        Assert.True(Until(() => fight.DartActive, 60));
        // Ends the dart at once, without waiting for its time to run out.
        fight.CheckDart(forceEnd: true);
        // Practising, one may try until the target is there.
        Assert.Equal(practice ? null : false, won);
        // A lost dart puts the greatest tension on the line. In practice nothing is lost, so the
        // line stays slack.
        Assert.Equal(practice ? 0 : fight.MaxTension, fight.Tension);
    }

    [Fact]
    public void A_second_chance_in_the_middle_of_a_dart_begins_with_a_slack_line()
    {
        Hook(Fish());
        hand.Does = () => Pull(0, 0);
        Assert.True(Until(() => fight.DartActive, 60));
        // Mend has to end the dart as well. If the dart were still running, the forced end below
        // would count as a loss and tighten the line fully.
        fight.Mend();
        fight.CheckDart(forceEnd: true);
        Assert.Equal((0f, false), (fight.Tension, fight.DartActive));
    }

    [Fact]
    public void A_fish_tires_when_it_is_pulled_against_its_run()
    {
        Hook(Fish(), lineHP: Unbeatable);
        fight.CanDart = false;
        foreach (var isAgainst in new[] { true, false, true })
        {
            // Against a run to the left the pull is -5, to the right; against a run to the right
            // it is 5. When isAgainst is false the signs are swapped, and the hand pulls along
            // with the fish.
            hand.Does = () => Pull(fight.Pull == FishPull.Left == isAgainst ? -5 : 5, 0);
            Until(() => false, 1);
            // Only a sideways run of a fish that fights with ordinary force can be opposed, so
            // others are waited out.
            Assert.True(
                Until(
                    () => fight.Pull is FishPull.Left or FishPull.Right && fight.Fish is { Fighting: true, FightingForce: < Unbeatable },
                    20
                )
            );
            World.Step();
            Assert.Equal(isAgainst, fight.Fish.ExhaustionForce > 0);
        }
    }

    [Theory, InlineData(5), InlineData(-5)]
    public void A_tired_fish_comes_to_the_side_to_which_it_is_pulled(float left)
    {
        Hook(Fish("exhaustionTime=1 fightForce=1"), lineHP: Unbeatable);
        fight.CanDart = false;
        hand.Does = () => Pull(left, 0);
        // The fish is tired once the reel pulls harder than it does.
        Assert.True(Until(() => fight.Fish.FightingForce < fight.Fish.ReelForce, 30));
        Until(() => false, 3);
        // Left is positive for the hand but negative along X in the water, so a pull of 5 must
        // bring the lure to a negative X.
        Assert.Equal(MathF.Sign(-left), MathF.Sign(fight.Lure.X));
    }

    [Fact]
    public void A_leaping_fish_takes_the_reel_out_of_the_hand_until_it_falls_back()
    {
        Hook(Fish("fightForce=1 jumpCount=8"), lineHP: Unbeatable);
        hand.Does = () => Pull(0, 6);
        Assert.True(Until(() => fight.Fish.Jumping, 120));
        // A dart that the leap cuts short is neither won nor lost.
        var hasEnded = false;
        // Started while the leap is under way but, as the next wait shows, possibly before the
        // fish has left the water.
        fight.StartDart();
        fight.DartEnded += _ => hasEnded = true;
        Assert.True(Until(() => fight.FishInAir, 2));
        // The hand still holds, but the fight treats the reel as let go while the fish is in the
        // air. The dart is gone without its end being announced.
        Assert.Equal((false, false, false), (fight.Input.Held, fight.DartActive, hasEnded));
        Assert.True(Until(() => !fight.FishInAir, 2));
        Assert.True(fight.Input.Held);
    }

    [Fact]
    public void A_lesson_holds_back_the_ring_but_not_the_pull()
    {
        Hook(Fish());
        // The ring gets no drag, while the pull on the line is as strong as it can be.
        hand.Does = () => Pull(0, LineFight.MaxRadialDistance) with { RingDrag = Vector2.Zero };
        World.Step(30);
        // The greatest pull doubles the reel's force, although the ring has not moved.
        Assert.Equal((Vector2.Zero, 2 * Reel.DefaultReel.Force), (fight.Ring.Position, fight.Fish.ReelForce));
    }

    [Fact]
    public void A_jig_jerks_the_line_but_leaves_its_end_on_the_lure()
    {
        var line = lure.AttachedLine!;
        (line.Rod, line.AttatchedTo) = (boat, lure.Object);
        World.Step(2);
        // Jerks towards the boat. The rod's end of the line has to give way while the far end
        // stays within a centimetre of the lure.
        line.Jigged(-Vector3.UnitZ);
        World.Step(2);
        Assert.True(line.RodOffset.Z < 0 && line.PercentMoving < 1);
        Assert.Equal(0, Vector3.Distance(lure.Transform.Position, line.EndOfLine), .01f);
        // After 70 more frames the jerk must have died away completely, not just nearly.
        World.Step(70);
        Assert.Equal((Vector3.Zero, 1f), (line.RodOffset, line.PercentMoving));
    }

    [Fact]
    public void A_won_dart_lets_the_fish_rest()
    {
        Hook(Fish());
        var wins = 0;
        fight.DartEnded += success => wins += success ? 1 : 0;
        // DartSide is read in each frame, so the pull follows each new dart to the side that wins.
        hand.Does = () => Pull(-fight.Ring.DartSide * 3, 0);
        Assert.True(Until(() => wins > 0, 60));
        Assert.True(fight.Fish.Resting);
    }

    [Fact]
    public void The_rest_for_a_dart_that_is_won_in_mid_leap_comes_after_the_leap_and_ends()
    {
        Hook(Fish("exhaustionTime=60 jumpCount=8"), lineHP: Unbeatable);
        hand.Does = () => Pull(0, 4);
        Assert.True(Until(() => fight.Fish.Jumping, 60));
        // Keeps the fish from starting another leap, so that the wait below ends with this one.
        fight.Fish.SqrJumpStartDistance = -1;
        fight.Fish.RespondToQuickTimeEvent(success: true);
        Assert.True(Until(() => !fight.Fish.Jumping, 10));
        // The win came during the leap, yet the rest is still due when the leap is over.
        Assert.True(fight.Fish.Resting);
        hand.Does = static () => default;
        Assert.True(Until(() => fight.Fish.Fighting, 4));
        // Nothing of the win may linger once the fish fights again, or it would go on as if it
        // were panicking or could not be held.
        Assert.Equal((false, false), (fight.Fish.ForceFishWinning, fight.Fish.Panicky));
    }

    [Fact]
    public void A_fish_finishes_its_leap_before_it_leaps_again_or_panics()
    {
        Hook(Fish("jumpCount=8"));
        hand.Does = () => Pull(0, 4);
        Assert.True(Until(() => fight.Fish.Jumping, 60));
        // Only 6 m from the boat, where the fish is due to panic, but in the middle of a leap.
        hooked.Fish.Transform.Position = new(0, -3, 6);
        fight.Fish.SqrJumpStartDistance = float.MaxValue;
        World.Step();
        // The greatest value invites a leap from any distance. That it is unchanged after a step
        // shows that the fish has not begun another.
        Assert.Equal(float.MaxValue, fight.Fish.SqrJumpStartDistance);
        fight.Fish.SqrJumpStartDistance = -1;
        Assert.True(Until(() => !fight.Fish.Jumping, 5));
        // The panic was put off by the leap and not forgotten.
        Assert.Equal((true, false), (fight.Fish.Panicky, fight.Fish.DoneFighting));
    }

    [Fact]
    public void A_fish_that_leaps_over_shallows_does_not_fall_into_the_ground()
    {
        const float floor = -2;
        var shallows = new LakeCastArea
        {
            CastAreas = [new(0, 1, 30)],
            PopulationArea = water.PopulationArea,
            Floor = static (_, _) => floor,
        };
        boat.Add(shallows);
        var body = Fish("fightStart=0").Get<FishFightBehavior>()!;
        var fish = body.StartFight(lure, shallows, 4);
        World.Step(30);
        // Any distance from the boat is below this, so the fish leaps as soon as it can.
        fish.SqrJumpStartDistance = float.MaxValue;
        Assert.True(Until(() => fish.Jumping && fish.Position.Y > 0, 10));
        var deepest = 0f;
        Assert.True(
            Until(
                () =>
                {
                    // Followed until the leap is over, since the fish is deepest after it has
                    // fallen back in.
                    deepest = MathF.Min(deepest, fish.Position.Y);
                    return !fish.Jumping;
                },
                10
            )
        );
        Assert.True(deepest > floor, $"{deepest}");
    }

    [Fact]
    public void A_fish_that_nobody_holds_spits_the_lure_at_the_far_edge()
    {
        Hook(Fish("fightSpeed=12"));
        // Nobody holds the reel, so the fish gets farther away until it is more than halfway to
        // escaping.
        Assert.True(Until(() => fight.FleePercent > .5f, 120));
        hand.Does = () => Pull(0, 0);
        World.Step(2);
        // Holding the reel for two frames wipes out the whole progress of the escape, not just a
        // part.
        Assert.Equal(0, fight.FleePercent);
        hand.Does = static () => default;
        Assert.True(Until(() => hand.Outcome != FightOutcome.None, 120));
        Assert.Equal(FightOutcome.Spat, hand.Outcome);
    }

    [Fact]
    public void A_weak_fish_panics_near_the_boat_and_is_landed_in_its_long_rest()
    {
        Hook(Fish("fightForce=1 panickyExhaustionTime=2"), lineHP: Unbeatable);
        hand.Does = () => Pull(-fight.Ring.DartSide * 3, 6);
        var hasPanicked = false;
        Assert.True(
            Until(
                () =>
                {
                    // Remembered, because the panic may be over by the time the fish is landed.
                    hasPanicked |= fight.Fish.Panicky;
                    return hand.Outcome != FightOutcome.None;
                },
                120
            )
        );
        Assert.Equal((FightOutcome.Landed, true), (hand.Outcome, hasPanicked));
    }

    [Theory]
    [InlineData("yellowperch", true)]
    [InlineData("largemouthbass", false)]
    public void Others_take_a_fish_off_the_hook_only_when_it_is_bait(string hookedSpecies, bool isTaken)
    {
        var walleye = VeveduZoz.Instance.Fish.Get("walleye")!;
        lure.CurrentGame = new SoloGame(null, Lake.DefaultLake, LakeLocation.DefaultLocation, new DateTime(2026, 6, 1));
        // A lure that suits the walleye, so that the hooked fish is what makes the difference
        // between the two rows.
        lure.OriginalLure = BiteTests.LureFor(walleye.FishType, 1);
        Hook(Fish($"lureID=lure_{hookedSpecies}"));
        // Smaller water keeps the hunter close to the prey.
        water.PopulationArea!.Size = new(8, 5, 8);
        var prey = lure.InWater;
        (prey.Position, prey.Center, prey.FixedAttractionRadius) = (lure.Transform.Position, lure.Transform.Position, 4);
        // This fish is not in the scene. The loop below steps it and the prey by hand, the prey
        // first, so that the hunter reacts to where the prey is now.
        var hunter = new FreeFish(new(walleye, new FishSize(FishSize.Level.Large, 0)), seed: 1)
        {
            Water = water.PopulationArea,
            Lure = prey,
            Position = prey.Position + Vector3.UnitX,
        };
        // Gives the hunter 7200 steps of a sixtieth, two minutes, to bite. The row with the bass
        // uses them all.
        for (var frame = 0; frame < 60 * 120 && !hunter.IsBiting; frame++)
        {
            prey.Step(1 / 60f);
            hunter.Step(1 / 60f);
        }
        Assert.Equal(isTaken, hunter.IsBiting);
    }

    [Fact]
    public void A_larger_fish_takes_the_place_of_the_hooked_one()
    {
        var (small, large) = (Fish(), Fish("fightForce=20"));
        Hook(small);
        World.Step(30);
        // Hooks onto the same line while the small fish is still on it; the fight itself goes on.
        hooked.Hook(large, 5);
        World.Step();
        Assert.False(small.Exists());
        Assert.Same(large.Get<FishFightBehavior>(), hooked.Fish);
        // The line and the lure each keep a reference to the hooked fish, and both have to change
        // over.
        Assert.Same(hooked.Fish, lure.HookedFish);
    }

    [Theory]
    [InlineData(false, FightOutcome.Snapped)]
    [InlineData(true, FightOutcome.None)]
    public void Behind_the_boat_a_fish_breaks_the_line_or_is_put_back(bool practice, FightOutcome outcome)
    {
        Hook(Fish("fightStart=0 fightSpeed=0"), practice ? new Practice() : null);
        World.Step(30);
        // Twelve metres behind the boat. With a speed of 0 the fish cannot swim back, so only the
        // game can put it in front again.
        hooked.Fish.Transform.Position = new(0, -3, -12);
        Until(() => hand.Outcome != FightOutcome.None || hooked.Fish.Transform.Position.Z > 0, 4);
        Assert.Equal(outcome, hand.Outcome);
        Assert.Equal(practice, hooked.Fish.Transform.Position.Z > 0);
        // The fish's place behind the boat must not lead to a tension that is infinite or not a
        // number.
        Assert.True(float.IsFinite(fight.Tension));
    }

    [Theory]
    [InlineData(.3f, 0)]
    [InlineData(.5f, 1)]
    public void Fish_leap_only_far_enough_from_the_boat(float maxJumpDistance, int leastLeaps)
    {
        var near = new LakeCastArea
        {
            CastAreas = [new(0, 1, 30)],
            PopulationArea = water.PopulationArea,
            MaxJumpDistance = maxJumpDistance,
        };
        boat.Add(near);
        var leaps = new List<float>();
        for (var seed = 0; seed < 6; seed++)
        {
            var body = Fish("jumpCount=4 fightForce=1").Get<FishFightBehavior>()!;
            var fish = body.StartFight(lure, near, seed);
            (fish.ReelForce, fish.ReelSpeed) = (8, 8);
            var wasJumping = false;
            for (var i = 0; i < 60 * 20; i++)
            {
                // Draws the fish towards the boat throughout, so that it passes through the
                // distances at which it may leap.
                fish.ReelPull = (boat.Transform.Position - fish.Position) with { Y = 0 };
                World.Step();
                // Counts a leap only in the frame in which it begins, and notes the level distance
                // from the boat there.
                if (fish.Jumping && !wasJumping)
                    leaps.Add((fish.Position with { Y = 0 }).Length());
                wasJumping = fish.Jumping;
            }
            body.Object.Destroy();
        }
        // With 0 asked for there may be no leap at all; otherwise at least that many over the six
        // seeds.
        Assert.True(leaps.Count >= leastLeaps && (leastLeaps > 0 || leaps.Count == 0));
        Assert.All(leaps, static distance => Assert.InRange(distance, 11.8f, 20));
    }

    [Fact]
    public void The_same_number_gives_the_same_fight_whatever_else_happens()
    {
        Vector3 Fight(int others)
        {
            // Both the seed and the number of extra draws differ between the two fights, so any
            // use of the shared random numbers by the fish would show.
            GlobalRandom.SeedEverything(others);
            // The first fight has moved the lure. It must be back before Hook, which takes its
            // position.
            lure.Transform.Position = new(0, -3, 20);
            Hook(Fish(), lineHP: Unbeatable, seed: 11);
            hand.Does = () => Pull(2.5f, 3);
            for (var i = 0; i < 600; i++)
            {
                for (var draw = 0; draw < others; draw++)
                    _ = GlobalRandom.Value;
                World.Step();
            }
            var place = hooked.Fish.Transform.Position;
            // The hand and the fish of this fight have to be gone before the next begins, or they
            // would go on acting on the same lure.
            hand.Object.Destroy();
            hooked.Fish.Object.Destroy();
            World.Step();
            return place;
        }
        // Compared without tolerance: the same seed has to give the same place to the last bit.
        Assert.Equal(Fight(0), Fight(3));
    }
}
