/*
 * Checks that TimeScaleController eases Clock.TimeScale towards a target over the given seconds,
 * waits while the scale is zero and heeds the sign of the duration.
 */
using Vantor.Engine;

namespace Halvik.Tests.Fishing;

public class SlowMotionTests : CleanTest
{
    readonly TimeScaleController time = new();

    public SlowMotionTests() => Scenes.Persistent.Add(new SceneObject("Time", time));

    [Fact]
    public void It_eases_from_the_pace_it_finds_by_the_players_clock()
    {
        time.SetSlowMotion(.2f, 1);
        World.Step();
        Assert.InRange(Clock.TimeScale, .99f, 1);
        World.Step(29);
        // Step 30 of about 60 is halfway, and halfway from 1 to .2 is .6.
        Assert.Equal(.6f, Clock.TimeScale, .02f);
        // While time stands still the transition waits.
        Clock.TimeScale = 0;
        World.Step(100);
        Assert.Equal(0, Clock.TimeScale);
        Clock.TimeScale = .6f;
        World.Step(31);
        Assert.Equal(.2f, Clock.TimeScale, 1e-3f);
        // A negative duration changes nothing, while zero below jumps without a step.
        time.SetSlowMotion(1, -1);
        World.Step();
        Assert.Equal(.2f, Clock.TimeScale, 1e-3f);
        time.SetSlowMotion(1, 0);
        Assert.Equal(1, Clock.TimeScale);
    }
}
