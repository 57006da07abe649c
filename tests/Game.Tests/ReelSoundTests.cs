/*
 * Checks which reel sounds play as speed, a running fish and stopped time change. The reel manager
 * lives in a persistent scene object, and each test sets its state and then calls Hear, which
 * steps the world and lists the sounds in order. State carries over between calls within a test,
 * so their order matters.
 */
using Vantor.Engine;
using Vantor.Engine.Audio;

namespace Halvik.Tests;

public class ReelSoundTests : SoundTest
{
    readonly ReelSoundManager reel = new();

    public ReelSoundTests() => Scenes.Persistent.Add(new SceneObject("Reel", reel));

    /// <summary>The sounds that are heard during the given time, one after the other.</summary>
    static List<string> Hear(float seconds)
    {
        var heard = new List<string>();
        for (var time = 0f; time < seconds; time += .05f)
        {
            World.Step(.05f);
            // Clips sounding together are joined with a plus, and the common prefix is cut by its
            // length: SFX_Gameplay_Reel_Slow reads as Reel_Slow.
            var now = string.Join("+", AudioOutput.Sounding.Select(playback => playback.Clip.Name["SFX_Gameplay_".Length..]));
            // Records changes only. Silence is an empty string, which differs from the null of an
            // empty list, so a silent stretch gives one empty entry and not an empty list.
            if (heard.LastOrDefault() != now)
                heard.Add(now);
        }
        return heard;
    }

    [Fact]
    public void The_reel_speeds_up_and_slows_down()
    {
        reel.CurrentSpeed = .49f;
        Assert.Equal(["Reel_Slow"], Hear(2));
        // The fast sound starts at exactly .5, after one pass of the acceleration sound.
        reel.CurrentSpeed = .5f;
        Assert.Equal(["Accel2Fast", "Reel_Fast"], Hear(3));
        reel.CurrentSpeed = 0;
        Assert.Equal(["Decel2Slow", "Reel_Slow"], Hear(3));
    }

    [Fact]
    public void A_fish_that_takes_line_keeps_the_reel_turning()
    {
        reel.CurrentSpeed = 0;
        Hear(.2f);
        reel.FishTakingOff = true;
        // A speed of -1 is silent by itself, while 0 still turns slowly; here the fish alone keeps
        // the sound going.
        reel.CurrentSpeed = -1;
        Assert.Equal(["FishRun"], Hear(3));
        reel.FishTakingOff = false;
        Assert.Equal([""], Hear(.2f));
    }

    [Fact]
    public void The_reel_rests_while_time_stands_still()
    {
        reel.CurrentSpeed = .5f;
        Hear(3);
        Clock.TimeScale = 0;
        Assert.Equal([""], Hear(1));
        Clock.TimeScale = 1;
        Assert.Equal(["Reel_Fast"], Hear(1));
        // The fight ends in a pause, and the reel's source serves other sounds.
        Clock.TimeScale = 0;
        Hear(.1f);
        reel.CurrentSpeed = -1;
        Clock.TimeScale = 1;
        Assert.Equal([""], Hear(1));
    }
}
