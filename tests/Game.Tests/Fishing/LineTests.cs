/*
 * Hangs a lure on a line from a rod at height 3, runs the world for 600 steps and checks that no
 * drawn point lies higher or lower than both ends.
 */
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik.Tests.Fishing;

public sealed class LineTests : CleanTest
{
    /// <summary>The lure hangs near the boat and deep below it, or a fish is lifted above the rod.</summary>
    [Theory, InlineData(-3), InlineData(6)]
    public void A_line_never_reaches_its_end_from_beyond_it(float height)
    {
        var drawn = new LineRenderer(30);
        var (rod, lure) = (new SceneObject("Rod") { Transform = { Position = new(0, 3, 0) } }, new SceneObject("Lure"));
        lure.Transform.Position = new(0, height, 9);
        var line = new FishingLineBehavior
        {
            Boat = rod,
            Rod = rod,
            AttatchedTo = lure,
            Line = drawn,
        };
        foreach (var one in (SceneObject[])[rod, lure, new("Line", line)])
            Scenes.Persistent.Add(one);
        line.HitWater();
        World.Step(600);
        // The count comes first, since a loop over no points would pass. With a height of -3 the
        // points may lie from -3.01 to 3.01.
        Assert.Equal(21, drawn.Count);
        foreach (var point in drawn.Points)
            Assert.InRange(point.Y, Math.Min(3, height) - .01f, Math.Max(3, height) + .01f);
    }
}
