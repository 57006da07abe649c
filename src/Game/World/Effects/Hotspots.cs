using Vantor.Engine;

/// What the places look like where fish gather, to be cloned and put on the water.
public static class Hotspots
{
    /// Only seen with a fish finder.
    public static SceneObject Glow { get; } = new("Glow", new WaterMark(WaterMark.Sign.Hotspot) { Radius = 2.2f });
    public static SceneObject SecretGlow { get; } = new("SecretGlow", new WaterMark(WaterMark.Sign.Secret) { Radius = 2 });

    /// A fish that leaps there now and then; `fish` is a template of a species.
    public static SceneObject JumpingFish(SceneObject fish) => new("JumpingFish", new LeapingFish { Fish = fish });
}
