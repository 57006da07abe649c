namespace Vantor.Engine.Audio;

/// <summary>
/// Mixes all playing sounds. The sound device asks for them when it needs more; without one (no hardware, tests,
/// stepped runs) the frames of the game move all sounds on, so that they still end in time.
/// </summary>
public static class AudioOutput
{
    public const int SampleRate = 48000;

    /// <summary>The mixer's lock. Hold it briefly: the audio thread waits for it.</summary>
    internal static readonly Lock Gate = new();
    static readonly List<Playback> Playing = [];
    static long time;
    static double unplayed;
    static float presence = 1,
        limit = 1;

    static AudioOutput() => FreshStart.Add(Reset);

    /// <summary>The audio clock in seconds: what has been mixed so far.</summary>
    public static double Time => Volatile.Read(ref time) / (double)SampleRate;

    /// <summary>All sounds fade out and wait, as they do while the application is paused.</summary>
    public static bool IsPaused { get; set; }

    /// <summary>Whether the output is paused, by itself or with the application.</summary>
    internal static bool Waits => App.IsPaused || IsPaused;

    /// <summary>The sounds that are heard at the moment, in the order in which they were started.</summary>
    public static IReadOnlyList<Playback> Sounding
    {
        get
        {
            lock (Gate)
                return Playing.FindAll(static playback => playback.IsPlaying);
        }
    }

    internal static Playback Start(AudioSource source, AudioClip clip, double audioTime)
    {
        var playback = new Playback(source, clip, (long)Math.Round(audioTime * SampleRate));
        lock (Gate)
            Playing.Add(playback);
        return playback;
    }

    /// <summary>Moves the sounds on by a frame where no device asks for them, and tells of those that ended.</summary>
    internal static void Follow(float seconds)
    {
        if (AudioDevice.IsOpen || Waits)
            return;
        unplayed += seconds * (double)SampleRate;
        var frames = (int)unplayed;
        unplayed -= frames;
        lock (Gate)
        {
            foreach (var playback in Playing)
                playback.Skip(time, frames);
            Finish(frames);
        }
    }

    /// <summary>Fills the buffer with the next piece of sound: left, right, left, right …</summary>
    public static void Mix(Span<float> buffer)
    {
        buffer.Clear();
        var target = Waits ? 0 : 1;
        if (target == 0 && presence == 0)
            return;
        lock (Gate)
        {
            foreach (var playback in Playing)
                playback.Mix(time, buffer);
            Finish(buffer.Length / 2);
        }
        Master(buffer, target);
    }

    static void Finish(int frames)
    {
        Playing.RemoveAll(static playback => playback.TryRetire());
        Volatile.Write(ref time, time + frames);
    }

    /// <summary>The limiter: keeps the mix below full scale, and fades when the game is paused or goes on.</summary>
    static void Master(Span<float> buffer, float target)
    {
        const float ceiling = .95f,
            recovery = 1 / (.25f * SampleRate);
        var step = (target - presence) / (buffer.Length / 2);
        for (var i = 0; i < buffer.Length; i += 2)
        {
            presence += step;
            var peak = MathF.Max(MathF.Abs(buffer[i]), MathF.Abs(buffer[i + 1]));
            limit = MathF.Min(MathF.Min(1, limit + recovery), ceiling / MathF.Max(peak, 1e-6f));
            buffer[i] *= limit * presence;
            buffer[i + 1] *= limit * presence;
        }
        presence = target;
    }

    static void Reset()
    {
        lock (Gate)
        {
            Playing.Clear();
            IsPaused = false;
            time = 0;
            unplayed = 0;
            presence = 1;
            limit = 1;
        }
    }
}
