/*
 * Takes the player's signs one after another through casting, jigging and fighting, in a lake that
 * is really played. Cue is the pattern for all of them: the sign must be absent, appear after one
 * action and vanish after another. Hand turns script steps into such an action, which can be
 * joined to others with a plus sign and runs in that order. The cues of a test share one game, so
 * each starts from the state that the last one left, and their order matters.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Engine.Interface;

namespace Halvik.Tests.Fishing;

/// <summary>The signs by which a player decides on the water, each a line that says when it comes and when it goes.</summary>
public class CueTests : LakeTest
{
    /// <summary>The seconds after which a sign is missing, or stays for too long.</summary>
    const float Patience = 12;

    /// <summary>
    /// The sign is looked for before anything is done, since one that is already there would make
    /// the rest pass without proof. Each wait ends as soon as its condition holds and fails after
    /// Patience.
    /// </summary>
    static void Cue(string cue, Func<bool> isThere, Action comes, Action goes)
    {
        Assert.False(isThere(), $"{cue}: it comes too early");
        comes();
        Assert.True(Until(isThere, Patience), $"{cue}: it does not come");
        goes();
        Assert.True(Until(() => !isThere(), Patience), $"{cue}: it does not go");
    }

    /// <summary>Plays steps, and a moment in which nothing is pressed.</summary>
    static Action Hand(params string[] steps) => () => Play([.. steps, "wait .05"]);

    /// <summary>
    /// For signs that go away by themselves.
    /// </summary>
    static void Nothing() { }

    /// <summary>
    /// Part of a clip's name is enough, so "Reel_" finds each clip with that in its name. The clip
    /// is read only for a source that is playing.
    /// </summary>
    static bool IsHeard(string sound) => Scenes.FindAll<AudioSource>().Any(source => source.IsPlaying && source.Clip!.Name.Contains(sound));

    /// <summary>
    /// The steps start from the middle of the window, so the pointer must already be down at .5 .5.
    /// A greater second number is farther up.
    /// </summary>
    static string Swipe(LureSwipeDirection direction) =>
        direction switch
        {
            LureSwipeDirection.Up => "move .5 .65 .08",
            LureSwipeDirection.Down => "move .5 .35 .08",
            LureSwipeDirection.Left => "move .4 .5 .08",
            _ => "move .6 .5 .08",
        };

    /// <summary>
    /// Ends on the page where a cast is aimed, with the tutorials out of the way.
    /// </summary>
    void StartCasting()
    {
        StartGame(seed: 1);
        Game.Tutorials.SkipToLevel(4);
        OpenLake();
        Play("wait-for \"Go fishing\" 5", "press \"Go fishing\"", "wait .5");
    }

    [Fact]
    public void Aiming()
    {
        StartCasting();
        // Earn runs first and adds the award straight to the game's data. Opening and closing the
        // rewards follows, and the indicator must be shown after that; claiming the reward takes
        // it away.
        Cue(
            "the chest's button says that a reward waits",
            () => lake.Status.RewardReadyIndicator.Shown,
            Earn + Hand("press Rewards", "wait .5", "press Close"),
            Hand("press Rewards", "wait .5", "press \"Rewards Toggle\"", "wait .5", "press Claim", "wait 1", "press Close", "wait .5")
        );
        // The view before the aim is moved. A drag to the left edge must lower X by more than .1,
        // and one to the right edge must bring it back.
        var ahead = lake.Camera3D.Transform.Forward.X;
        Cue(
            "the view turns with an aim at the window's edge",
            () => lake.Camera3D.Transform.Forward.X < ahead - .1f,
            DragAim(.05f),
            DragAim(.95f)
        );
        var green = lake.Findicator.AccuracyDisplayer.GreenPart;
        Cue(
            "the strip's green part follows the aim",
            () => lake.Findicator.AccuracyDisplayer.GreenPart.From > green.From + .02f,
            DragAim(.5f, up: .04f),
            DragAim(.5f, up: -.04f)
        );
        // The length of stroke that fits the target: the target's share of the rod's reach, taken
        // of the longest flick. A target at half the reach needs half of FlickMaxDistance.
        var power = lake.Findicator.Distance / lake.Game.Player.SelectedRod!.MaxDistance * CastLinePhase.FlickMaxDistance;
        // The second stroke is half as long and so falls short. It needs a recast first, because
        // the first stroke has thrown the lure.
        Cue(
            "the trail of a stroke is green when the lure will land where it should",
            () => lake.SwipeTrail.Colour.G > lake.SwipeTrail.Colour.R,
            Flick(power),
            Hand("wait-for GameFishingBegan 2", "press Recast", "wait 1") + Flick(power / 2)
        );

        void Earn() => Game.GameData.UnclaimedAwards.Add(new(Challenge.Find("Basic_Any")!, Noon));

        // The invariant culture keeps the decimal point, which a script needs whatever the
        // machine's language is.
        static Action Flick(float length) => Hand("down .1 .1", FormattableString.Invariant($"move .1 {.1f + length} .12"), "up");

        static Action DragAim(float to, float up = 0) =>
            () =>
            {
                // The handle is looked up when the action runs, not when it is made, because
                // earlier drags and the turning view move it on the screen.
                var aim = ScreenFinder.Find(ReticleHandle.HandleName)!.Value;
                Hand(
                    FormattableString.Invariant($"down {aim.X} {aim.Y}"),
                    FormattableString.Invariant($"move {to} {aim.Y + up} .3"),
                    "up"
                )();
            };
    }

    [Fact]
    public void Jigging()
    {
        StartCasting();
        var cast = Hand("down .8 .2", "move .8 .6 .15", "up", "wait-for GameFishingBegan 2");
        cast();
        // Given before the lure reaches the water, which is what the cue waits for.
        Scenes.FindAll<FishFightBehavior>().First().Swimming.SetAwardedLure(Lure.DefaultLure);
        Cue("a fish with a lure is heard", () => IsHeard("Vicinity_Lucky"), Hand("wait-for WaterTransition 5"), Nothing);
        (Hand("press Recast", "wait 1") + cast)();
        // The recast comes first, so the fish is looked up again and the one from the first cast
        // is not used.
        var fish = Scenes.FindAll<FishFightBehavior>().First().Swimming;
        // With the others gone, only this fish can answer the lure below. The list is complete
        // before the first of them is destroyed.
        foreach (var other in Scenes.FindAll<FishFightBehavior>().Where(other => other.Swimming != fish).ToList())
            other.Object.Destroy();
        fish.SetFishEntry(new(fish.ReferenceFish!, new FishSize(FishSize.Level.Legendary, .5f)));
        Cue("a legendary fish is heard", () => IsHeard("Vicinity_Legendary"), Hand("wait-for WaterTransition 5"), Nothing);

        // The fish that is to notice the lure comes from farther away than its water reaches.
        lake.LakeCastArea.PopulationArea!.Size = new(8, 5, 14);
        var lure = Phase!.Lure!;
        var first = lure.ReferenceLure.Pattern[0];
        // Any direction that the pattern does not begin with will do: left, or right if the
        // pattern begins with left. A pattern that begins with up gives left.
        var wrong = first == LureSwipeDirection.Left ? LureSwipeDirection.Right : LureSwipeDirection.Left;
        var swipe = Hand("wait 1", "down .5 .5", Swipe(first), "up");
        Cue("a swipe stands in its tile while it counts", () => Scenes.FindAll<JigArrow>().Any(IsSwiped), swipe, Nothing);
        Cue("a right swipe is heard", () => IsHeard("LureSwipe_Good"), swipe, Nothing);
        Cue("a wrong swipe is heard", () => IsHeard("LureSwipe_Bad"), Hand("wait 1", "down .5 .5", Swipe(wrong), "up"), Nothing);

        // The fish is brought near with a radius of 100 to attract it, and loses interest when the
        // radius is 0.
        Cue(
            "the fish that is interested is named",
            () => ScreenFinder.FindWhole(fish.ReferenceFish!.Name!) != null,
            () => Interest(100),
            () => Interest(0)
        );
        Cue("a ring runs from a fish that has noticed the lure", () => HasRing(fish), () => Interest(100), Nothing);
        // The pointer is still down when Escape is pressed, so only the pause can silence the
        // reel.
        Cue(
            "the reel turns while the hand holds it, but not in a pause",
            () => IsHeard("Reel_"),
            Hand("down .5 .5"),
            Hand("down .5 .5", "wait .3", "key Escape")
        );
        Hand("press Resume")();
        Cue("a pause shows the pattern", () => ScreenFinder.Find("Jig pattern of the") != null, Hand("press Pause"), Hand("press Resume"));
        // Both halves must hold at once. The reel is already turning when the bite comes, so
        // silence shows that the bite has stopped it.
        Cue(
            "a bite is called out, and stops the reel",
            () => ScreenFinder.Find("Fish on!") != null && !IsHeard("Reel_"),
            Hand("down .5 .5", "wait .3", "bite largemouthbass medium"),
            Hand("down .5 .5", "move .5 .7 .1", "up")
        );

        static bool IsSwiped(JigArrow tile) => tile.State == JigTileState.Now;

        // Puts the fish 6 m from the lure, turned by 180 degrees, so that the radius alone decides
        // whether it notices.
        void Interest(float radius)
        {
            fish.Transform.Position = lure.Transform.Position + new Vector3(0, 0, 6);
            fish.FacingDirection = Maths.Yaw(180);
            lure.FixedAttractionRadius = radius;
        }
    }

    static bool HasRing(FishSwimBehavior fish) => fish.Object.GetBelow<FishAttractionSonar>() != null;

    [Fact]
    public void Fighting()
    {
        StartCasting();
        var hook = Hand("hook largemouthbass monster", "wait 1");
        Cue("a fight has its own music", () => IsHeard("MUS_Gameplay_FishHooked"), hook, Hand("press \"Cut line\"", "press Yes"));
        // The line was cut to end the music, so a fish is hooked again. The phase, the fight and
        // the fish are read only after this.
        hook();
        var fighting = (FightingPhase)Phase!;
        var (fight, fish) = (fighting.Fight, fighting.HookedFish!);
        // A squared distance is never below 0, so -1 keeps the fish from leaping and upsetting the
        // cues that follow.
        fish.Fight.SqrJumpStartDistance = -1;
        Cue(
            "the strip shows how far away the fish is",
            () => lake.Findicator.Distance > 20,
            () => fish.Transform.Position = lake.Boat.Transform.Position + new Vector3(0, -2, 22),
            () => fish.Transform.Position = lake.Boat.Transform.Position + new Vector3(0, -2, 12)
        );
        Cue("the gauge shows a line under tension", () => lake.Ring.ShownTension > .6f, () => Strain(.7f), Nothing);
        Cue("the ring says when to let go", () => lake.Ring.Warns, () => Strain(.8f), Nothing);
        // The message is given first, and then the line is strained for 180 frames. The warning
        // must still be up at their end; only when the strain stops does the message get its turn.
        Cue(
            "the ring tells what took the catch, after its orders",
            () => ScreenFinder.Find("A shark took it!") != null,
            () =>
            {
                lake.Ring.Tell("A shark took it!");
                for (var frame = 0; frame < 180; frame++)
                {
                    // Set again before each frame, because the fight works out its own tension as
                    // it steps.
                    Strain(.8f);
                    World.Step();
                }
                Assert.True(lake.Ring.Warns);
            },
            Nothing
        );
        Cue(
            "the ring names the side of a dart",
            () => lake.Ring.DartCue != 0,
            () =>
            {
                Play("down .5 .5", "wait .1");
                fighting.QTEStart();
            },
            Hand("up")
        );
        // At the lake's greatest distance the fish is about to escape. Holding and pulling the
        // line must end the alarm.
        Cue(
            "rings run from a fish that is about to get away",
            () => HasRing(fish.Swimming),
            () => fish.Transform.Position = lake.Boat.Transform.Position + new Vector3(0, -2, lake.LakeCastArea.MaxDistance),
            Hand("down .5 .5", "move .5 .4 .1")
        );
        Cue("the ring says when a tired fish can be reeled in", () => ScreenFinder.Find("Reel it in!") != null, Tire, Nothing);

        // Sets the tension through reflection, as a share of the greatest: .8 is 80 percent of
        // MaxTension.
        void Strain(float share) => typeof(LineFight).GetProperty(nameof(fight.Tension))!.SetValue(fight, fight.MaxTension * share);

        void Tire() => fish.Fight.RespondToQuickTimeEvent(success: true);
    }
}
