using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>The wave of a sonar: runs outwards once, in the sonar's colour, and is gone.</summary>
public sealed class SonarWave(Halo halo, float duration) : Component
{
    protected override void OnUpdate()
    {
        if (Object.Get<FishAttractionSonar>() is { } sonar)
            halo.Colour = sonar.Colour;
        halo.Wave += Clock.DeltaTime / duration;
        if (halo.Wave >= 1)
            Object.Destroy();
    }
}

/// <summary>Rings around a lure, one for every step of its pattern that the player got right.</summary>
public sealed class LureRings(Halo halo) : Component
{
    static readonly Colour Calm = "#7fe6ff",
        Perfect = "#ffc93a";

    protected override void OnUpdate()
    {
        var glow = Object.Require<LureGlow>();
        // Rings appear gradually, each out of the one before.
        halo.Rings = Maths.MoveTowards(halo.Rings, glow.Rings, Clock.DeltaTime * (glow.Rings > halo.Rings ? 6 : 12));
        halo.Glow = .08f + .42f * glow.GlowPercent;
        halo.Colour = Colour.Lerp(Calm, Perfect, glow.GlowPercent * glow.GlowPercent);
    }
}

/// <summary>What a fish that shoots forward leaves behind: it gets shorter until nothing is left.</summary>
public sealed class DartTrail(TrailRenderer trail) : Component
{
    public float DecaySpeed { get; init; } = .3f;

    protected override void OnUpdate()
    {
        trail.Time -= Clock.DeltaTime * DecaySpeed;
        if (trail.Time <= 0)
            Object.Destroy();
    }
}
