/*
 * Follows the camera through fights and landings, frame by frame: it may enter neither the ground
 * nor the boat, and the whole fish must be in view nearly all the time. A script plays the hand,
 * and each round of the loop reads it and then steps the world once. A last test makes sure that
 * fish cloned from one template do not share the state of their leaps.
 */
using System.Numerics;
using Vantor.Engine;

namespace Halvik.Tests.Fishing;

public class FightCameraTests : LakeTest
{
    [Theory]
    [InlineData("pumpkinseed medium", "little")]
    [InlineData("bluemarlin legendary", "big")]
    [InlineData("pumpkinseed medium", null)]
    [InlineData("bluemarlin legendary", null)]
    public void The_whole_fish_is_in_the_picture_and_the_eye_in_open_water(string fish, string? leap)
    {
        StartGame(seed: 1);
        Game.Tutorials.SkipToLevel(4);
        OpenLake();
        Play("angler sensible 30 cast", "wait-for WaterTransition 10", "wait 2", $"bite {fish}", "angler sensible 5 hook");
        var body = ((FightingPhase)Phase!).HookedFish!.Swimming.Body!;
        var (frames, whole) = (0, 0);
        // Without a staged leap the fight is played to its end, whatever that is.
        var hand = new Script(
            "hand",
            leap == null ? ["angler sensible 120"] : ["wait 1", $"leap {leap}", "wait 2", "land", "wait-for GameFishCaught 5", "wait 2"]
        );
        // With a leap the script sets the end, landing included. Without one the loop also stops
        // when the fight does, which may leave the script unfinished.
        while (!hand.IsOver && (leap != null || Phase is FightingPhase))
        {
            hand.Read();
            World.Step();
            var eye = lake.Camera3D.Transform.Position;
            // The floor is asked for at the eye's own place, as it differs across the lake.
            Assert.True(eye.Y > lake.LakeCastArea.Floor!(eye.X, eye.Z), $"In the ground at {eye}");
            // The boat turns broadside for a landing.
            var aboard = lake.Fisherman.Object.Parent!.Transform.InverseTransformPoint(eye);
            // In the boat's own space, the hull is a box 1.8 m wide, 1.2 m high and 5 m long
            // around its origin.
            Assert.False(Vector3.Abs(aboard) is { X: < .9f, Y: < .6f, Z: < 2.5f }, $"In the hull at {aboard}");
            frames++;
            if (IsWhole(body))
                whole++;
        }
        // Checked only with a leap, since a fight that ends early cuts the other script short.
        if (leap != null)
            Assert.Equal(0, hand.Finish());
        // Keeps a fight that is over at once from passing on a handful of frames.
        Assert.True(frames > 120, $"It lasted {frames} frames");
        // One frame in twenty may cut off a part of the fish: of 200 frames, 190 must show it
        // whole.
        Assert.InRange(whole, frames * .95, frames);
    }

    [Fact]
    public void Fish_of_one_template_leap_each_for_itself()
    {
        var template = FishTemplate.Make(FishModels.Get("yellowperch"));
        var leaps = Enumerable.Range(0, 2).Select(_ => Scenes.Persistent.Add(template.Clone()).Require<FishStaging>().Leap).ToList();
        Assert.NotSame(leaps[0], leaps[1]);
    }

    /// <summary>Whether nose, tail, back and belly are in the picture.</summary>
    bool IsWhole(FishRenderer body) =>
        ((Vector3[])[Vector3.UnitZ, -Vector3.UnitZ, Vector3.UnitY, -Vector3.UnitY]).All(end =>
            lake.Camera3D.Sees(Vector3.Transform(body.Model.Center + end * body.Model.Extents, body.ToWorld))
        );
}
