/*
 * Checks playback by the samples that come out of the mixer. Sounds are made in memory with known
 * values, played through a source in the persistent scene, and then advanced in one of two ways:
 * Hear pulls an exact number of frames from the mixer, while World.Step lets game time pass as it
 * would without a device. Samples are interleaved left and right, so frame n starts at index 2n,
 * and a short divided by 32768 gives the value heard.
 */
using Vantor.Engine;
using Vantor.Engine.Audio;

namespace Halvik.Tests;

public class AudioTests : CleanTest
{
    const int Rate = AudioOutput.SampleRate;

    /// <summary>A sound in which every frame holds its own number, left positive and right negative.</summary>
    static AudioClip Ramp(int frames) =>
        new("Ramp", [.. Enumerable.Range(0, frames).SelectMany(i => new[] { (short)(i % 20000), (short)(-i % 20000) })]);

    /// <summary>
    /// A constant sound, the same on both sides: .5 becomes 16384 and is heard as exactly .5. The
    /// level must stay below 1, because 32768 does not fit a short.
    /// </summary>
    static AudioClip Level(float seconds, float level = .5f) =>
        new("Level", [.. Enumerable.Repeat((short)(level * 32768), (int)(seconds * Rate) * 2)]);

    static AudioSource NewSource(AudioClip? clip = null)
    {
        var source = new AudioSource { Clip = clip };
        Scenes.Persistent.Add(new SceneObject("Source", source));
        return source;
    }

    /// <summary>
    /// Mixing also moves the sounds on, so each call continues where the previous one ended.
    /// </summary>
    static float[] Hear(int frames)
    {
        var heard = new float[frames * 2];
        AudioOutput.Mix(heard);
        return heard;
    }

    [Fact]
    public void Without_a_device_sounds_end_in_time()
    {
        var source = NewSource(Level(.5f));
        source.Play();
        // The sound lasts 30 frames of a sixtieth of a second: it still plays after 29 and is over
        // after 31, with its position back at 0.
        World.Step(29);
        Assert.True(source.IsPlaying);
        Assert.Equal(29 / 60f, source.Position, .001);
        World.Step(2);
        Assert.False(source.IsPlaying);
        Assert.Equal(0, source.Position);
        Assert.True(source.Playback!.IsOver);
        Assert.Empty(AudioOutput.Sounding);
    }

    [Fact]
    public void Samples_arrive_unchanged_across_blocks_and_loop_without_a_seam()
    {
        var source = NewSource(Ramp(7000));
        source.Loop = true;
        source.Play();
        // The loop point at frame 7000 lies inside the second block, and 9000 frames heard leave
        // the position at 2000.
        var heard = Hear(5000).Concat(Hear(4000)).ToArray();
        for (var i = 0; i < 9000; i++)
            Assert.Equal((i % 7000 / 32768f, -(i % 7000) / 32768f), (heard[i * 2], heard[i * 2 + 1]));
        Assert.Equal(2000f / Rate, source.Position, 1e-5);
    }

    [Fact]
    public void Pitch_changes_speed()
    {
        var source = NewSource(Ramp(7000));
        source.Pitch = .5f;
        source.Play();
        var heard = Hear(2000);
        // At half speed, output frame 1001 falls between source frames 500 and 501, so their mean
        // is expected.
        Assert.Equal(500.5f / 32768, heard[1001 * 2], 1e-6);
        source.Pitch = 2;
        // The first 2000 frames used 1000 of the source and these use 5800, which leaves 200 of
        // 7000. The next 200 at double speed need 400 and so run past the end.
        Hear(2900);
        Assert.True(source.IsPlaying);
        Hear(200);
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void A_scheduled_sound_starts_on_its_sample()
    {
        // Moves the audio clock off zero, so that the start time has to be counted from the
        // present.
        Hear(480);
        var source = NewSource(Level(1));
        source.PlayAt(AudioOutput.Time + .01);
        Assert.True(source.IsPlaying);
        var heard = Hear(960);
        // A hundredth of a second is 480 frames: frame 479 is still silent and frame 480 has the
        // full level. The source counts as playing even while it waits.
        Assert.Equal((0, .5f), (heard[479 * 2], heard[480 * 2]));
    }

    [Fact]
    public void A_paused_sound_goes_on_where_it_was()
    {
        var source = NewSource(Ramp(19000));
        source.Play();
        Hear(1000);
        source.Pause();
        Assert.Equal((false, 1000f / Rate), (source.IsPlaying, source.Position));
        // The first piece after a pause fades out instead of clicking.
        Assert.True(Hear(480)[479 * 2] < 1e-3f);
        Assert.All(Hear(480), sample => Assert.Equal(0, sample));
        source.Unpause();
        Hear(480);
        // The fade after the pause does not use up the sound: it resumes at frame 1000, and 480
        // frames later comes 1480.
        Assert.Equal(1480 / 32768f, Hear(10)[0]);
        source.Stop();
        Assert.Equal(0, source.Position);
    }

    [Fact]
    public void Of_the_sounds_that_start_in_a_pause_only_loops_are_heard_afterwards()
    {
        var (once, loop) = (NewSource(Level(1)), NewSource(Level(1)));
        loop.Loop = true;
        AudioOutput.IsPaused = true;
        once.Play();
        loop.Play();
        // A step during the pause gives the one-time sound its chance to be dropped; the loop has
        // to survive it.
        World.Step();
        AudioOutput.IsPaused = false;
        Assert.Same(loop.Playback, Assert.Single(AudioOutput.Sounding));
    }

    [Fact]
    public void Groups_multiply_and_fall_silent()
    {
        var mixer = new AudioMixer("Game", "Master", "Music", "UI");
        var source = NewSource(Level(5));
        source.Output = mixer.FindGroup("Music");
        source.Volume = .5f;
        source.Play();
        // The sound's level of .5 times the source's volume of .5.
        Assert.Equal(.25f, Hear(10)[0]);
        mixer.SetFloat("MusicVolume", -20);
        mixer.SetFloat("MasterVolume", 6);
        mixer.SetFloat("UIVolume", -80);
        // Lets the new volumes take effect before the next sample is measured.
        Hear(100);
        // Volumes are in decibels: -20 is a factor of .1 and 6 is 1.9953. Music lies under Master,
        // so both count, while UI at -80 must not matter here.
        Assert.Equal(.25f * .1f * 1.9953f, Hear(10)[0], 1e-5);
        mixer.SetFloat("MusicVolume", -80);
        Hear(100);
        // -80 decibels would still be a factor of .0001, but it has to give exact silence.
        Assert.Equal(0, Hear(10)[0]);
        // The mixer has no group called Wind, so the call reports failure.
        Assert.False(mixer.SetFloat("WindVolume", 0));
    }

    [Fact]
    public void A_playback_never_touches_the_next_sound_of_its_source()
    {
        var source = NewSource(Level(.1f));
        source.Play();
        var first = source.Playback!;
        World.Step(.2f);
        source.Play();
        // The first playback ended during the .2-second step. Stopping it late must not reach the
        // second one, though both belong to the same source.
        first.Stop();
        Assert.True(source.IsPlaying);
    }

    [Fact]
    public void Many_loud_sounds_stay_below_full_scale()
    {
        for (var i = 0; i < 12; i++)
            NewSource(Level(1, .7f)).Play();
        // Twelve times .7 would add up to 8.4. The lower bound of 0 also catches sums that wrap
        // round to negative values.
        Assert.All(Hear(4800), sample => Assert.InRange(sample, 0, .9501f));
    }

    [Fact]
    public void A_disabled_source_is_silent_and_can_start_by_itself()
    {
        var source = NewSource(Level(1));
        source.PlayOnEnable = true;
        // Needed because PlayOnEnable was set only after the source had joined the scene.
        source.Play();
        source.Enabled = false;
        Assert.False(source.IsPlaying);
        // Play on a disabled source does nothing; the later start comes from PlayOnEnable alone.
        source.Play();
        Assert.False(source.IsPlaying);
        source.Enabled = true;
        Assert.True(source.IsPlaying);
    }

    [Fact]
    public void Packed_sounds_keep_their_length_and_shape()
    {
        // Two and a half frames of the format, with an end inside a slice.
        var samples = new short[12_807 * 2];
        for (var i = 0; i < samples.Length; i++)
            samples[i] = (short)(9000 * Math.Sin(i / 2 * (i % 2 == 0 ? .05 : .11)) * Math.Exp(-i / 20000.0));
        var file = DataFolder.File("tone.qoa");
        File.WriteAllBytes(file, PackedSound.Pack(samples));
        var clip = AudioClip.Load(file);
        Assert.Equal(("tone", 12_807), (clip.Name, clip.Frames));
        var source = NewSource(clip);
        source.Play();
        var heard = Hear(clip.Frames);
        double noise = 0,
            signal = 0;
        for (var i = 0; i < samples.Length; i++)
        {
            noise += Math.Pow(heard[i] * 32768 - samples[i], 2);
            signal += Math.Pow(samples[i], 2);
        }
        // The signal-to-noise ratio in decibels: 40 allows noise with a ten-thousandth of the
        // signal's power. The upper bound fails on a perfect copy, where the noise is 0 and the
        // ratio infinite.
        Assert.InRange(10 * Math.Log10(signal / noise), 40, 120);
        // Cuts off the last 2000 bytes: an incomplete file must be refused, not loaded as a
        // shorter sound.
        File.WriteAllBytes(file, File.ReadAllBytes(file)[..^2000]);
        Assert.Throws<InvalidDataException>(() => AudioClip.Load(file));
    }
}
