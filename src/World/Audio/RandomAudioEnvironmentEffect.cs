using Vantor.Engine;
using Vantor.Engine.Audio;

namespace Halvik;

/// <summary>Sounds that one hears now and then, such as a bird's call. What was left of a silence goes on after an interruption.</summary>
public sealed class RandomAudioEnvironmentEffect : Component
{
    AudioSource? source;
    double previousStart;
    float elapsedDelay;

    public required IReadOnlyList<AudioClip> Clips { get; init; }

    /// <summary>The volume of each clip; 1 where none is given.</summary>
    public IReadOnlyList<float> VolumeOverrides { get; init; } = [];

    /// <summary>The least seconds of silence between two sounds. Short ones are stretched: nobody likes a bird that never stops.</summary>
    public float MinimumFrequency { get; private set; }

    /// <summary>The most seconds of silence between two sounds.</summary>
    public float MaximumFrequency { get; private set; }

    public RandomAudioEnvironmentEffect(float minimumFrequency, float maximumFrequency) =>
        (MinimumFrequency, MaximumFrequency) = minimumFrequency switch
        {
            <= 3 => (4, 10),
            <= 7 => (10, 15),
            _ => (minimumFrequency, maximumFrequency),
        };

    protected override void OnEnable()
    {
        source = SoundManager.GetAudioSource(SoundCategory.Ambience);
        Schedule();
    }

    protected override void OnDisable()
    {
        CancelInvoke();
        SoundManager.ReturnAudioSource(source);
        source = null;
        elapsedDelay = (float)(Clock.UnscaledTimePrecise - previousStart);
    }

    void Schedule()
    {
        if (Clips.Count == 0)
            return;
        var delay = MathF.Max(0, GlobalRandom.Range(MinimumFrequency, MaximumFrequency) - elapsedDelay);
        (elapsedDelay, previousStart) = (0, Clock.UnscaledTimePrecise);
        Invoke(Play, delay);
    }

    void Play()
    {
        var next = GlobalRandom.Range(0, Clips.Count);
        source!.Clip = Clips[next];
        source.Volume = next < VolumeOverrides.Count ? VolumeOverrides[next] : 1;
        source.Play();
        Invoke(Schedule, Clips[next].Length);
    }
}
