using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>What the places look like where fish gather, to be cloned and put on the water.</summary>
public static class HotspotMarkers
{
    /// <summary>The glow of a hotspot that only a fish finder shows.</summary>
    public static SceneObject Glow { get; } = new("Glow", new WaterMark(WaterMark.Sign.Hotspot) { Radius = 2.2f }, Sparks("#ffe9a8"));
    public static SceneObject SecretGlow { get; } =
        new("SecretGlow", new WaterMark(WaterMark.Sign.Secret) { Radius = 2 }, Sparks("#e2c8ff"));

    /// <summary>A fish that leaps there now and then; `fish` is a template of a species.</summary>
    public static SceneObject JumpingFish(SceneObject fish) => new("JumpingFish", new LeapingFish { Fish = fish });

    /// <summary>Sparks that rise from a hotspot, because its mark on the water is only a thin line when seen from the boat.</summary>
    static ParticleSystem Sparks(Colour colour) =>
        new(ParticleKind.Star, 48)
        {
            Rate = 12,
            Radius = 1.5f,
            Spread = 30,
            Speed = (.15f, .45f),
            Lifetime = (1.2f, 2.2f),
            Size = (.06f, .16f),
            Growth = .5f,
            Shines = true,
            Colour = colour,
            EndColour = colour,
            Passes = DrawPass.Picture,
        };
}
