using Vantor.Engine;
using Vantor.Engine.Audio;

namespace Halvik;

/// <summary>Lets the sounds of its object fade while the eye is under water.</summary>
public sealed class MuffledUnderWater : Component
{
    const float Muffled = .12f;

    /// <summary>How fast the sounds fade, in full volumes a second.</summary>
    const float FadeSpeed = 3;

    AudioSource[] sources = [];

    protected override void OnStart() => sources = [.. Object.GetAllBelow<AudioSource>()];

    protected override void OnUpdate()
    {
        var wanted = Camera.Main is { Transform.Position.Y: < 0 } ? Muffled : 1;
        foreach (var source in sources)
            source.Volume = Maths.MoveTowards(source.Volume, wanted, FadeSpeed * Clock.UnscaledDeltaTime);
    }
}
