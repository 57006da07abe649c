using Vantor.Engine;
using Vantor.Engine.Audio;

namespace Halvik;

/// <summary>Plays one of the audio sources on its object, a little higher or lower each time.</summary>
public sealed class SFXSound : SFXPackage
{
    readonly Random random = new(1);
    AudioSource[] sources = [];

    public SoundCategory Category { get; init; } = SoundCategory.UI;
    public float Volume { get; init; } = 1;
    public float Pitch { get; init; } = 1;

    /// <summary>The share of the pitch that chance may add or take.</summary>
    public float PitchRandomness { get; init; } = .08f;

    public override void SetUp(SceneObject? anchor)
    {
        base.SetUp(anchor);
        sources = [.. Object.Components.OfType<AudioSource>()];
    }

    public override void Trigger(SceneObject? anchor)
    {
        base.Trigger(anchor);
        Play();
    }

    public override void Toggle(bool toggleState, SceneObject? anchor)
    {
        base.Toggle(toggleState, anchor);
        if (toggleState)
            Play();
    }

    void Play()
    {
        if (sources.Length == 0)
            return;
        var source = sources[random.Next(sources.Length)];
        var pitch = Pitch * float.Lerp(1 - PitchRandomness, 1 + PitchRandomness, random.NextSingle());
        SoundManager.PlaySound(source.Clip, Category, Volume, loop: false, pitch, source);
    }
}
