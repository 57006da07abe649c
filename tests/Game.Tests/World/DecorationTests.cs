/*
 * Checks small scene components: ripples, a rocking boat, bats, animated light textures and
 * tilting objects. Live puts a component on an object of its own in the persistent scene, and
 * World.Step then advances time, by a sixtieth of a second per step here. Expected values are
 * therefore worked out in frames.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik.Tests;

public class DecorationTests : CleanTest
{
    static T Live<T>(T component, Vector3 at = default)
        where T : Component
    {
        var thing = new SceneObject("Thing", component);
        // The position is set before the object joins the scene, so the component starts out in
        // the right place.
        thing.Transform.Position = at;
        Scenes.Persistent.Add(thing);
        return component;
    }

    [Fact]
    public void ASplashSpreadsInWholeStepsAndSleepsTwoSecondsAfterTheLast()
    {
        var grid = rippleSharp.MakeGrid(10);
        var splasher = Live(new rippleSharp(new MeshRenderer(new GpuMesh(grid), Material.Plain()), grid));
        splasher.MoveAndSplash(new(1, 0, 2), 100);
        World.Step();
        Assert.Equal([199, 149, 49, 0], Enumerable.Range(64, 4).Select(x => splasher.HeightAt(x, 64)));
        World.Step(60);
        splasher.MoveAndSplash(Vector3.Zero, 25);
        // 115 steps are just under the two seconds. The first splash is longer ago than that, so
        // the grid would be asleep by now if the second had not started the wait again.
        World.Step(115);
        Assert.True(splasher.Object.Active);
        Assert.Equal(0, splasher.HeightAt(64, 127));
        World.Step(10);
        Assert.False(splasher.Object.Active);
    }

    [Fact]
    public void ABoatCreepsOutOfTheWaterAndDropsBack()
    {
        var boat = Live(new boatMover { bobFactor = .4f, rockDuration = 10 });
        World.Step();
        // In one step the boat rises by .4 / 60 = .0067.
        Assert.Equal(.0067f, boat.Transform.Position.Y, 1e-4f);
        World.Step();
        Assert.Equal(0, boat.Transform.Position.Y);
        Assert.Equal(.033f, boat.Transform.Position.Z, 1e-3f);
    }

    [Fact]
    public void LowBatsClimbAndSunkenOnesAreGone()
    {
        // One bat starts slightly above zero and one below. The second is removed in the first
        // step.
        var (low, sunk) = (Live(new BatSense { flightSpeed = 0 }, new(0, .2f, 0)), Live(new BatSense(), new(0, -.1f, 0)));
        World.Step();
        Assert.True(sunk.Object.IsDestroyed);
        // The step in which the bat turns is not fixed, so the loop waits for the first value
        // other than zero.
        while (low.newXturn == 0)
            World.Step();
        Assert.Equal(20, low.newXturn);
    }

    [Fact]
    public void TexturesFollowEachOtherFromTheSecondOn()
    {
        Texture[] pictures = [new(1, 1, new byte[4]), new(1, 1, new byte[4])];
        var light = new SunLight();
        Live(light).Object.Add(new CausticCookie { textures = pictures, delay = .04f });
        // A delay of .04 is 2.4 frames, so the first change falls into the third step.
        World.Step(2);
        Assert.Null(light.Cookie);
        World.Step();
        Assert.Same(pictures[1], light.Cookie);
        // The next change is due at .08, which the fifth step reaches at .083. The time left over
        // from the first change is carried on; counting anew from there would take one step more.
        World.Step(2);
        Assert.Same(pictures[0], light.Cookie);
    }

    [Fact]
    public void FlatThingsLeanIntoTheirMovementAndBack()
    {
        var tilt = Live(
            new AutoTilt2D
            {
                moveTilt = 2,
                tiltCap = 15,
                isFacingRight = true,
            }
        );
        World.Step();
        // .1 in a sixtieth of a second is 6 units a second. Times moveTilt this gives 12 degrees,
        // which is below the cap of 15.
        tilt.Transform.Position = new(.1f, 0, 0);
        World.Step();
        // One frame at 6 units a second against one at rest.
        Assert.Equal(12 * .9f / (.9f + .81f), Maths.ToEuler(tilt.Transform.Rotation).Z, .01f);
        // After this many frames at rest the weight of the movement is far too small to exceed the
        // tolerance.
        World.Step(61);
        Assert.Equal(0, Maths.ToEuler(tilt.Transform.Rotation).Z, .01f);
    }
}
