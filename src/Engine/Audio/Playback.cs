using System.Buffers;

namespace Vantor.Engine.Audio;

/// <summary>A voice: one playing of a clip. Stopping an old one never stops what the source plays next.</summary>
public sealed class Playback
{
    enum State
    {
        Playing,
        Paused,
        Over,
    }

    readonly AudioClip clip;
    readonly AudioSource source;
    readonly long begin;

    /// <summary>The unpacked samples, in an array that is borrowed from a pool while the sound is mixed.</summary>
    short[]? block;
    State state;
    int blockNumber = -1;

    /// <summary>The sample frame that is heard now, the way from it to the next, and the four frames around it.</summary>
    int head;
    double phase;
    (float L, float R) before,
        now,
        next,
        afterNext;
    bool filled;

    /// <summary>Gains of the last mixed piece; the next piece glides on from them, so that nothing clicks.</summary>
    (float L, float R) gains = (-1, -1);
    (int Head, double Phase) pausedAt;

    internal Playback(AudioSource source, AudioClip clip, long begin) => (this.source, this.clip, this.begin) = (source, clip, begin);

    public AudioClip Clip => clip;

    /// <summary>True also while it waits for its time to start.</summary>
    public bool IsPlaying => state == State.Playing;
    public bool IsOver => state == State.Over;

    /// <summary>How far the clip has played, in seconds; 0 when it is over.</summary>
    public float Position
    {
        get =>
            state switch
            {
                State.Over => 0,
                State.Paused => (float)((pausedAt.Head + pausedAt.Phase) / AudioOutput.SampleRate),
                _ => (float)((head + phase) / AudioOutput.SampleRate),
            };
        set
        {
            lock (AudioOutput.Gate)
            {
                var frame = Math.Clamp((int)(value * (double)AudioOutput.SampleRate), 0, Math.Max(0, clip.Frames - 1));
                pausedAt = (frame, 0);
                if (state == State.Playing)
                    Seek(pausedAt);
            }
        }
    }

    public void Stop()
    {
        lock (AudioOutput.Gate)
            state = State.Over;
    }

    public void Pause()
    {
        lock (AudioOutput.Gate)
            if (state == State.Playing)
                (state, pausedAt) = (State.Paused, (head, phase));
    }

    public void Unpause()
    {
        lock (AudioOutput.Gate)
            if (state == State.Paused)
            {
                state = State.Playing;
                Seek(pausedAt);
            }
    }

    /// <summary>True when it has ended and its fade-out has been mixed; it is not mixed again.</summary>
    internal bool TryRetire()
    {
        if (state != State.Over || gains.L > 0 || gains.R > 0)
            return false;
        if (block != null)
            ArrayPool<short>.Shared.Return(block);
        (block, blockNumber) = (null, -1);
        return true;
    }

    /// <summary>Advances the position without mixing.</summary>
    internal void Skip(long time, int frames)
    {
        gains = (0, 0);
        if (state != State.Playing || begin >= time + frames)
            return;
        var way = phase + (frames - Math.Max(0, begin - time)) * (double)Math.Max(0, source.Pitch);
        var whole = (int)way;
        phase = way - whole;
        filled = false;
        Forward(whole);
    }

    /// <summary>Adds this sound to the mix.</summary>
    internal void Mix(long time, Span<float> mix)
    {
        var frames = mix.Length / 2;
        var first = (int)Math.Clamp(begin - time, 0, frames);
        var target = state == State.Playing ? source.Gains : (0, 0);
        var from = gains.L < 0 ? target : gains;
        if (first == frames || (state != State.Playing && from is (0, 0)))
        {
            if (state != State.Playing)
                gains = (0, 0);
            return;
        }
        var rate = (double)Math.Max(0, source.Pitch);
        var (stepL, stepR) = ((target.L - from.L) / (frames - first), (target.R - from.R) / (frames - first));
        var (left, right) = from;
        if (!filled)
            Fill();
        for (var i = first; i < frames; i++)
        {
            left += stepL;
            right += stepR;
            var t = (float)phase;
            mix[i * 2] += left * Between(before.L, now.L, next.L, afterNext.L, t);
            mix[i * 2 + 1] += right * Between(before.R, now.R, next.R, afterNext.R, t);
            for (phase += rate; phase >= 1; phase--)
            {
                (before, now, next) = (now, next, afterNext);
                if (!Forward(1))
                {
                    gains = (0, 0);
                    return;
                }
                afterNext = Read(head + 2);
            }
        }
        gains = target;
        if (state == State.Paused)
            Seek(pausedAt);
    }

    /// <summary>Moves on by that many sample frames. False when the clip has ended.</summary>
    bool Forward(int frames)
    {
        head += frames;
        if (head < clip.Frames)
            return true;
        if (source.Loop && clip.Frames > 0)
        {
            head %= clip.Frames;
            return true;
        }
        state = State.Over;
        return false;
    }

    void Seek((int Head, double Phase) place)
    {
        (head, phase) = place;
        filled = false;
    }

    void Fill()
    {
        filled = true;
        before = Read(head - 1);
        now = Read(head);
        next = Read(head + 1);
        afterNext = Read(head + 2);
    }

    (float, float) Read(int frame)
    {
        if (frame < 0 || frame >= clip.Frames)
        {
            if (!source.Loop || clip.Frames == 0)
                return (0, 0);
            frame = (frame + clip.Frames) % clip.Frames;
        }
        var wanted = frame / AudioClip.BlockFrames;
        block ??= ArrayPool<short>.Shared.Rent(AudioClip.BlockFrames * 2);
        if (wanted != blockNumber)
            clip.ReadBlock(blockNumber = wanted, block);
        var at = (frame - wanted * AudioClip.BlockFrames) * 2;
        return (block[at] * (1 / 32768f), block[at + 1] * (1 / 32768f));
    }

    /// <summary>A smooth curve through four samples; exactly `b` at t = 0.</summary>
    static float Between(float a, float b, float c, float d, float t)
    {
        if (t == 0)
            return b;
        var slope = (c - a) * .5f;
        var bend = a - 2.5f * b + 2 * c - .5f * d;
        var twist = (d - a) * .5f + 1.5f * (b - c);
        return ((twist * t + bend) * t + slope) * t + b;
    }
}
