namespace Vantor.Engine.Graphics;

/// <summary>The sun of the scene as a light on an object, for what it shines through on its way.</summary>
public sealed class SunLight : Component
{
    static readonly SharedTexture Pattern = new("lightPattern"),
        Next = new("nextLightPattern");
    double changed;

    static SunLight() => FreshStart.Add(static () => Pattern.Texture = Next.Texture = null);

    /// <summary>The caustics on whatever lies under water, in the red channel. A new pattern is cross-faded in.</summary>
    public Texture? Cookie
    {
        get => Next.Texture;
        set
        {
            Pattern.Texture = Next.Texture ?? value;
            Next.Texture = value;
            changed = Clock.TimePrecise;
            SceneLight.NextPattern = 0;
        }
    }

    /// <summary>Seconds until a new pattern is all there.</summary>
    public float CookieFade { get; init; } = .05f;

    protected override void OnLateUpdate() => SceneLight.NextPattern = (float)Math.Min(1, (Clock.TimePrecise - changed) / CookieFade);

    /// <summary>Shows a caustics pattern that stands still, for scenes without such a light.</summary>
    public static void Show(Texture still) => (Pattern.Texture, Next.Texture) = (still, still);
}
