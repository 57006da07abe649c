/*
 * Plays whole catches in a running lake scene and measures what is drawn: the fish, the angler's
 * hands, the line and the camera. Scripts given to Play bring the game to a moment such as a bite,
 * a leap or a landing; the tests then step the world frame by frame, because a fault may show in a
 * single frame. The game must be started, its tutorials skipped and the lake opened before a fish
 * can be hooked. Most measures are taken in lengths of the fish or in shares of the picture, so
 * that one bound fits small and giant fish.
 */
using System.Numerics;
using Vantor.Engine;

namespace Halvik.Tests.Fishing;

public class CatchSceneTests : LakeTest
{
    /// <summary>Casts, and lets that fish bite and be hooked.</summary>
    static FishRenderer Hook(string fish)
    {
        Play(
            "angler sensible 30 cast",
            "wait-for WaterTransition 10",
            "wait 2",
            $"bite {fish}",
            "wait 1",
            "angler sensible 5 hook",
            "wait 1"
        );
        // Single throws if more than one fish can be fought at this point, so a caller gets the
        // hooked fish or an error.
        return Scenes.FindAll<FishFightBehavior>().Single().Swimming.Body!;
    }

    /// <summary>Follows one fish from the bite to the catch page, by where and how it is drawn.</summary>
    [Theory]
    [InlineData("pumpkinseed medium")]
    [InlineData("bluemarlin legendary")]
    public void A_fish_takes_the_lure_leaps_is_landed_and_held_up(string fish)
    {
        StartGame(seed: 1);
        Game.Tutorials.SkipToLevel(4);
        OpenLake();
        Play("angler sensible 30 cast", "wait-for WaterTransition 10", "wait 2", $"bite {fish}", "wait 1");
        var hooked = Scenes.FindAll<FishFightBehavior>().Single();
        var body = hooked.Swimming.Body!;
        // The bound grows with the fish: a tenth of its length, from nose to tail.
        Assert.InRange(Vector3.Distance(body.Mouth, Phase!.Lure!.Transform.Position), 0, .1f * body.Length);
        // The fish is seen from the side: a product of at least .7 means that its body is turned
        // less than 46 degrees from the picture's horizontal axis, whichever way it heads.
        Assert.InRange(MathF.Abs(Vector3.Dot(Ahead(body), lake.Camera3D.Transform.Right)), .7f, 1);

        Play("angler sensible 5 hook", "wait 1", $"expect \"{hooked.ReferenceFish!.Name}\"");
        // The last point of the drawn line has to be at the mouth, or the line would seem to end
        // in open water.
        Assert.InRange(Vector3.Distance(lake.FishingLine.Line!.Points[^1], body.Mouth), 0, .2f * body.Length);
        Assert.Equal(lake.DistanceFromBoat(body.Mouth), lake.Findicator.Distance, 1f);
        Play("leap big");
        // Greatest values over the leap, and the distinct splashes near the fish. A splash that is
        // there for many frames is counted once, because the set holds the object itself.
        var (steepness, arch, splashes) = (0f, 0f, new HashSet<Splash>());
        // The limit of 600 frames ends the test for a fish that never comes down. A fish that is
        // not above the water at the start leaves all values at zero and fails the checks below.
        for (var frame = 0; hooked.Transform.Position.Y > 0 && frame < 600; frame++)
        {
            World.Step();
            // The vertical part of a unit vector is the sine of the pitch, so the .65 asked for
            // below is a climb of about 40 degrees.
            steepness = MathF.Max(steepness, Ahead(body).Y);
            arch = MathF.Max(arch, MathF.Abs(body.Pose.Up));
            splashes.UnionWith(
                Scenes.FindAll<Splash>().Where(splash => Vector3.Distance(splash.Transform.Position, body.Center) < body.Length)
            );
        }
        Assert.InRange(steepness, .65f, 1);
        Assert.InRange(arch, .5f, 3);
        Assert.InRange(splashes.Count, 1, 2);

        Play("land");
        // Not every fish is landed with a net. Where there is none, the distance to the angler's
        // hand is measured instead.
        var (gap, net) = (float.MaxValue, Scenes.FindAll<LandingNet>().SingleOrDefault());
        for (var frame = 0; Phase is NetPhase && frame < 600; frame++)
        {
            // Measured before the step, so that the value left after the loop belongs to the last
            // frame of the landing and not to the page that follows. If the landing never begins,
            // it stays at the greatest float and fails.
            gap = Vector3.Distance(body.Center, net?.Hoop ?? lake.Fisherman.Hand);
            World.Step();
        }
        Assert.InRange(gap, 0, .7f * body.Length);

        Assert.IsType<FishCaughtPhase>(Phase);
        Play("wait 1");
        // The fish is drawn as long as its entry says, to within a tenth.
        Assert.InRange(body.Length / CatchSize.Of(hooked.FishEntry).Length, .9f, 1.1f);
        Assert.InRange(Vector3.Distance(body.Center, lake.Fisherman.Hand), 0, .7f * body.Length);
        Assert.True(lake.Camera3D.Sees(body.Center));
        Assert.Equal(hooked.FishEntry.IsLegendary, Scenes.FindAll<Fireworks>().Any());
    }

    [Theory]
    [InlineData("pumpkinseed medium", "lakeMinnetonkaSpot2")]
    [InlineData("northernpike legendary", "lakeMinnetonkaSpot0")]
    [InlineData("welscatfish legendary", "lakeBalatonSpot1")]
    [InlineData("hammerheadshark monster", "lakePanamaSpot2")]
    public void Fish_and_angler_are_whole_in_the_picture_of_a_landing(string fish, string spot)
    {
        StartGame(seed: 1);
        Game.Tutorials.SkipToLevel(4);
        Play($"put-out {spot}");
        FindLake();
        Play($"hook {fish}", "land", "wait 0.7");
        var body = Scenes.FindAll<FishFightBehavior>().Single().Swimming.Body!;
        // The landing has to last through all 180 frames, and crown, nose and tail have to be in
        // the picture in each of them.
        for (var frame = 0; frame < 180; frame++)
        {
            World.Step();
            Assert.IsType<NetPhase>(Phase);
            foreach (var point in (Vector3[])[lake.Fisherman.Crown, body.End(Vector3.UnitZ), body.End(-Vector3.UnitZ)])
                Assert.True(lake.Camera3D.Sees(point), $"{point} is not in the picture after {frame} frames");
            // A giant would hide the angler.
            if (!Scenes.FindAll<LandingNet>().Any())
                Assert.True(Seen(body.Mouth) > Seen(lake.Fisherman.Crown));
        }

        // The place across the picture's width. Without a net the fish's mouth must have a greater
        // value than the angler's crown, so the two stand side by side in a fixed order.
        float Seen(Vector3 point) => lake.Camera3D.WorldToViewport(point).X;
    }

    [Fact]
    public void The_first_picture_of_a_landing_has_no_warnings_from_the_fight()
    {
        StartGame(seed: 1);
        Game.Tutorials.SkipToLevel(4);
        OpenLake();
        Hook("smallmouthbass large");
        var fish = Scenes.FindAll<FishFightBehavior>().Single();
        fish.ShowDistanceFlightEffects(1);
        // Makes sure that there are waves to clear, since the check at the end would otherwise
        // pass with nothing shown.
        Assert.NotEmpty(Scenes.FindAll<SonarWave>());

        // No frame is stepped after the switch, so the waves must be gone by the time it returns.
        Scenes.FindAll<GamePhaseController>().Single().SwitchToPhase<NetPhase>(net => net.SetFish(fish));
        Assert.Empty(Scenes.FindAll<SonarWave>());
    }

    /// <summary>However the player turns it.</summary>
    [Fact]
    public void A_catch_lies_in_the_open_hand_or_in_both()
    {
        StartGame(seed: 1);
        Game.Tutorials.SkipToLevel(4);
        OpenLake();
        var angler = lake.Fisherman;
        var weights = angler.Model.Mesh.Weights;
        // The corners of the angler's mesh whose first bone is the right hand. The gap to the fish
        // is measured from these alone.
        int[] hand = [.. Enumerable.Range(0, weights.Length).Where(i => weights[i].First == (byte)Bone.RightHand)];
        foreach (
            var (fish, hold) in new[]
            {
                ("pumpkinseed medium", CatchHold.InHand),
                ("atlanticmackerel monster", CatchHold.InHand),
                ("redbelliedpiranha monster", CatchHold.InHand),
                ("koicarp medium", CatchHold.InHand),
                ("largemouthbass legendary", CatchHold.OnArms),
                ("greateramberjack large", CatchHold.OnArms),
                ("reddrum legendary", CatchHold.OnArms),
                ("permit legendary", CatchHold.OnArms),
                ("pacifichalibut medium", CatchHold.OnArms),
            }
        )
        {
            Play($"catch {fish}", "wait 4");
            Assert.Equal(hold, angler.Animator.Holds);
            // More than one fish may be in the scene here, so the one in the part of the shown
            // catch is picked.
            var body = Scenes
                .FindAll<FishFightBehavior>()
                .Single(static one => one.Object.Require<FishStaging>().Role == FishStaging.Part.Shown)
                .Swimming.Body!;
            Check();
            // The pointer stays down, so the second check sees the fish while it is being turned;
            // the third follows the release.
            Play("down .6 .35", "move .4 .35 .2");
            Check();
            Play("up", "wait 1");

            void Check()
            {
                // Takes points of the world into the space of the fish's model, where its form is
                // described. It is worked out anew for each check, because the fish has moved
                // since.
                Matrix4x4.Invert(body.ToWorld, out var toFish);
                // As for a picture.
                angler.Character.Mesh.Renew!();
                // The nearest corner of the hand may press up to 13 mm into the fish or stay up to
                // 20 mm away from it. More would look like a hand stuck in the fish or a fish that
                // floats.
                Assert.InRange(hand.Min(Gap), -.013f, .02f);
                // No arm is too short.
                Assert.Equal(angler.Animator.RightHold, angler.Animator.Grip);
                // Only a fish that lies on both arms needs the left hand to reach its hold.
                if (hold == CatchHold.OnArms)
                    Assert.Equal(angler.Animator.LeftHold, angler.Animator.LeftGrip);

                // Metres from the skin of the fish, less than 0 inside it.
                float Gap(int corner)
                {
                    var at = Vector3.Transform(angler.Character.Transform.TransformPoint(angler.Animator.Skin[corner].Position), toFish);
                    // The nose points along positive Z, so the place along the form grows towards
                    // the tail.
                    var (form, place) = (body.Model.Form, FishForm.Middle - at.Z);
                    // A point is outside as soon as it is beyond the side, the belly or the back,
                    // so the greatest of the three counts; inside, all are negative and the
                    // greatest belongs to the nearest of them. The length of the matrix's first
                    // row is the model's scale and turns the result into metres.
                    return MathF.Max(
                            MathF.Max(MathF.Abs(at.X) - form.HalfWidthAt(place, at.Y), form.Belly(place) - at.Y),
                            at.Y - form.Back(place)
                        ) * body.ToWorld.X.AsVector3().Length();
                }
            }
        }
    }

    [Theory]
    [InlineData("smallmouthbass monster", "lakePowellSpot0")]
    [InlineData("bluemarlin large", "lakeGulfOfMexicoSpot0")]
    public void The_eye_turns_smoothly_while_a_fish_falls_back_and_swims_on(string fish, string spot)
    {
        StartGame(seed: 1);
        Game.Tutorials.SkipToLevel(4);
        Play($"put-out {spot}");
        FindLake();
        Hook(fish);
        for (var round = 0; round < 3; round++)
        {
            Play("leap big");
            // Read again after each script, because the frames that pass within Play also turn the
            // camera and are not measured here.
            var ahead = lake.Camera3D.Transform.Forward;
            for (var frame = 0; frame < 200; frame++)
            {
                World.Step();
                var now = lake.Camera3D.Transform.Forward;
                // Between two unit vectors a distance of .14 is a turn of about 8 degrees, the
                // most that a single frame may bring.
                Assert.InRange(Vector3.Distance(ahead, now), 0, .14f);
                ahead = now;
            }
            Play("wait 2");
        }
    }

    [Theory]
    [InlineData("giantsnakehead large", "lakeCheowLanSpot0")]
    [InlineData("bluemarlin monster", "lakePanamaSpot0")]
    public void The_head_of_a_leaping_fish_stays_in_the_picture(string fish, string spot)
    {
        StartGame(seed: 1);
        Game.Tutorials.SkipToLevel(4);
        Play($"put-out {spot}");
        FindLake();
        var body = Hook(fish);
        var leap = body.Object.Require<FishStaging>().Leap;
        var highest = 0f;
        for (var round = 0; round < 4; round++)
        {
            // Rounds 0 and 2 are little leaps, rounds 1 and 3 big ones.
            Play(round % 2 == 0 ? "leap little" : "leap big");
            for (var frame = 0; frame < 600 && !leap.HasTouchedWater; frame++)
            {
                World.Step();
                var seen = lake.Camera3D.WorldToViewport(body.Mouth);
                // Only frames in the air count, so a fish that never leaves the water leaves the
                // value at 0 and fails.
                if (leap.IsInAir)
                    highest = MathF.Max(highest, seen.Y);
            }
            Play("wait 1");
        }
        // The upper bound holds for each leap, the lower one only for the highest of the four: the
        // head gets into the upper half of the picture but not to its edge.
        Assert.InRange(highest, .5f, .9f);
    }

    /// <summary>A hand that is down before the page opens moves on, and later strokes turn the fish about.</summary>
    [Theory]
    [InlineData("peacockbass large")]
    [InlineData("bluemarlin legendary")]
    public void A_catch_that_the_hand_has_turned_comes_to_lie_with_its_back_up(string fish)
    {
        StartGame(seed: 1);
        Game.Tutorials.SkipToLevel(4);
        OpenLake();
        var body = Hook(fish);
        // The pointer goes down while the fish is still being landed and moves only once the catch
        // page is complete. It is not released before the first check.
        Play("land", "wait 1", "down 0.9 0.5", "wait-for FishCaughtAnimationComplete 20", "move 0.6 0.5 0.2", "wait 0.5");
        // The vertical part of the back's direction is 1 when the fish is upright; .75 allows a
        // tilt of about 41 degrees.
        Assert.InRange(Back(body).Y, .75f, 1);

        Play("up", "down 0.6 0.5", "move 0.9 0.5 0.2");
        // The pointer is still down here. The stroke must have tilted the fish by at least 53
        // degrees, or the righting that is checked after the release would prove nothing.
        Assert.InRange(Back(body).Y, -1, .6f);
        Play("up", "wait 2");
        Assert.InRange(Back(body).Y, .75f, 1);
    }

    [Fact]
    public void The_longer_a_catch_is_the_longer_it_is_in_the_picture()
    {
        StartGame(seed: 1);
        Game.Tutorials.SkipToLevel(4);
        OpenLake();
        // Starts at zero, so the first fish passes with any length and any share.
        var last = (Inches: 0f, Share: 0f);
        foreach (
            var fish in (string[])
                [
                    "bluegillsunfish medium",
                    "smallmouthbass medium",
                    "atlanticmackerel monster",
                    "largemouthbass large",
                    "largemouthbass monster",
                    "commoncarp large",
                    "northernpike monster",
                    "pacifichalibut large",
                    "atlanticsailfish medium",
                    "pacifichalibut legendary",
                    "tarpon legendary",
                    "bluemarlin legendary",
                ]
        )
        {
            Play($"catch {fish}", "wait 2");
            var shown = Scenes
                .FindAll<FishFightBehavior>()
                .Single(static one => one.Object.Require<FishStaging>().Role == FishStaging.Part.Shown);
            var (nose, tail) = (Seen(Vector3.UnitZ), Seen(-Vector3.UnitZ));
            var now = (CatchSize.Of(shown.FishEntry).Inches, Share: MathF.Abs(nose - tail));
            // The check on the inches guards the table itself: a fish added out of order fails
            // here, before its share of the picture could mislead.
            Assert.True(now.Inches > last.Inches && now.Share > last.Share, $"{fish}: {now} after {last}");
            last = now;

            // Nose and tail are compared across the picture's width only, which suits a fish that
            // is held level.
            float Seen(Vector3 end) => lake.Camera3D.WorldToViewport(shown.Swimming.Body!.End(end)).X;
        }
    }

    /// <summary>
    /// The direction from belly to back, with length 1, so that its Y tells how upright the fish
    /// is.
    /// </summary>
    static Vector3 Back(FishRenderer fish) => Vector3.Normalize(fish.End(Vector3.UnitY) - fish.End(-Vector3.UnitY));

    /// <summary>
    /// The direction from tail to nose, with length 1.
    /// </summary>
    static Vector3 Ahead(FishRenderer fish) => Vector3.Normalize(fish.End(Vector3.UnitZ) - fish.End(-Vector3.UnitZ));
}
