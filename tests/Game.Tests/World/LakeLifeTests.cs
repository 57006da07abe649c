/*
 * Checks the effects that bring a lake to life: ripple grids, fading plants, lightning and leaping
 * fish. The first two compare values directly, while the others run the world step by step. Those
 * mainly look for leftovers, so they repeat an effect several times and expect the scene to hold
 * no more than before.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik.Tests;

public class LakeLifeTests : CleanTest
{
    [Fact]
    public void A_ripple_grid_runs_from_left_to_right_and_from_near_to_far()
    {
        var grid = RippleDeform.Grid(2, 1);
        Assert.Equal(
            [(-.5f, -.5f), (0, -.5f), (.5f, -.5f), (-.5f, .5f), (0, .5f), (.5f, .5f)],
            grid.Vertices.Select(corner => (corner.Position.X, corner.Position.Z))
        );
        // Corners are numbered row by row, three to a row. The first cell gives the triangles 0 3
        // 1 and 1 3 4, and the second is the same plus one.
        Assert.Equal([0, 3, 1, 1, 3, 4, 1, 4, 2, 2, 4, 5], grid.Indices);
    }

    [Theory]
    [InlineData(4, 1)]
    [InlineData(2, .5f)]
    [InlineData(.5f, 0)]
    public void Plants_fade_between_three_metres_and_one(float distance, float opacity) =>
        Assert.Equal(opacity, new FadeOutNearCamera().OpacityAt(distance));

    [Fact]
    public void Lightning_strikes_again_and_again_and_leaves_neither_bolts_nor_light_behind()
    {
        var storm = Scenes.Persistent.Add(LightningBolt.MakeStorm(new(2, 2)));
        for (var strike = 0; strike < 3; strike++)
        {
            // The first strike comes after about two seconds, within 126 steps. Later rounds add
            // 50 to the 71 steps below, 121 in all, which keeps the loop in time with the storm.
            World.Step(strike == 0 ? 126 : 50);
            Assert.InRange(SceneLight.Flash, .5f, 1);
            World.Step(71);
            Assert.Equal((0, 3), (SceneLight.Flash, storm.Children.Count));
        }
        storm.Require<LightningSystem>().Strike();
        World.Step(4);
        // Switched off in the middle of a flash, the storm has to take its light back itself.
        storm.Active = false;
        Assert.Equal(0, SceneLight.Flash);
    }

    [Fact]
    public void A_leap_goes_across_the_view_and_its_splashes_and_rings_go_away()
    {
        var leaps = Scenes.Persistent.Add(
            new SceneObject(
                "Leaps",
                new LeapingFish
                {
                    Fish = new("Fish"),
                    Rest = (5, 5),
                    Spots = [new(0, 0, 50)],
                }
            )
        );
        World.Step(80);
        for (var leap = 0; leap < 6; leap++)
        {
            var from = leaps.Children[0].Transform.Position;
            World.Step(20);
            var way = Vector3.Abs(leaps.Children[0].Transform.Position - from);
            // The fish starts near its spot at depth 50 and moves at least as far sideways as in
            // depth.
            Assert.True(way.X >= way.Z && way.X > 0 && from.Z > 45);
            Assert.Single(Scenes.FindAll<RippleDeform>());
            // 20 + 344 steps are about six seconds, the rest of five and the leap itself, so each
            // round meets the next leap in the same phase. A ring left over from an earlier one
            // would break the Single check.
            World.Step(344);
        }
    }
}
