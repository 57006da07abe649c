using System.Numerics;

namespace Vantor.Engine.Audio;

/// <summary>Plays clips, one at a time.</summary>
public sealed class AudioSource : Component
{
    Playback? playback;
    (float L, float R) place = (1, 1);

    public AudioClip? Clip { get; set; }

    /// <summary>The volume of this source, 0 to 1.</summary>
    public float Volume
    {
        get;
        set => field = Math.Clamp(value, 0, 1);
    } = 1;
    public float Pitch { get; set; } = 1;
    public bool Loop { get; set; }

    /// <summary>The mixer group that the sound runs through; null sends it out as it is.</summary>
    public MixerGroup? Output { get; set; }
    public bool PlayOnEnable { get; set; }

    /// <summary>
    /// How much the place of the object counts. 0: heard alike from everywhere. 1: softer with distance, and from its side of
    /// the picture.
    /// </summary>
    public float Spatial { get; set; }

    /// <summary>The distance in metres up to which a spatial sound keeps its full volume.</summary>
    public float MinDistance { get; set; } = 1;

    /// <summary>The playing that was started last, or null. Keep it, not the source, to stop exactly this sound later.</summary>
    public Playback? Playback => playback;
    public bool IsPlaying => playback is { IsPlaying: true };

    /// <summary>How far the clip has played, in seconds; 0 after its end and after a stop.</summary>
    public float Position
    {
        get => playback?.Position ?? 0;
        set => playback?.Position = value;
    }

    /// <summary>Starts the clip from its beginning.</summary>
    public void Play() => PlayAt(0);

    /// <summary>Starts the clip at a time of the audio clock, exact to the sample.</summary>
    public void PlayAt(double audioTime)
    {
        Stop();
        // Short sounds that start while the output is paused would all be heard at once afterwards.
        if (Clip == null || !IsRunning || !Loop && AudioOutput.Waits)
            return;
        FindPlace();
        playback = AudioOutput.Start(this, Clip, audioTime);
        // A loop that begins in silence is heard later.
        if (Loop || Output is not { Gain: 0 })
            Script.Current?.HearSound(Clip.Name);
    }

    public void Stop() => playback?.Stop();

    public void Pause() => playback?.Pause();

    public void Unpause() => playback?.Unpause();

    internal (float L, float R) Gains
    {
        get
        {
            var gain = Volume * (Output?.Gain ?? 1);
            return (gain * place.L, gain * place.R);
        }
    }

    protected override void OnEnable()
    {
        if (PlayOnEnable)
            Play();
    }

    protected override void OnLateUpdate()
    {
        if (Spatial > 0 && IsPlaying)
            FindPlace();
    }

    protected override void OnDisable() => Stop();

    void FindPlace()
    {
        if (Spatial <= 0 || Camera.Main is not { } listener)
        {
            place = (1, 1);
            return;
        }
        var way = Transform.Position - listener.Transform.Position;
        var distance = way.Length();
        var volume = MathF.Min(1, MinDistance / MathF.Max(distance, 1e-3f));
        var side = distance < 1e-3f ? 0 : Vector3.Dot(way / distance, listener.Transform.Right);
        place = (Maths.Lerp(1, volume * MathF.Sqrt(1 - side * .8f), Spatial), Maths.Lerp(1, volume * MathF.Sqrt(1 + side * .8f), Spatial));
    }
}
