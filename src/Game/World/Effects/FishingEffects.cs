using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// What happens in the water around fish and lures, as templates: clone one, put it where it belongs, and forget it.
public static class FishingEffects
{
    static readonly Colour Gold = "#ffd36a", Sky = "#bff3ff";

    /// Something falls in or leaps out. Belongs at height 0.
    public static SceneObject Splash(float radius, float height) => new("Splash", new Splash { Radius = radius, Height = height })
    {
        // Air that it takes down with it, for an eye below.
        new SceneObject("Bubbles", new ParticleSystem(ParticleKind.Bubble, 90)
        {
            Burst = 70, Radius = radius * .6f, Direction = -Vector3.UnitY, Spread = 70, Speed = (.4f, 1.2f + 2 * height), Drag = 3, Gravity = new Vector3(0, 1.3f, 0),
            Lifetime = (.6f, 1.8f), Size = (.006f, .016f + .03f * radius), Swing = .02f, Ceiling = -.02f, Colour = Sky, EndColour = Sky, Passes = DrawPass.Below,
        }) { Transform = { LocalPosition = new Vector3(0, -.1f, 0) } },
    };

    public static SceneObject LureSplash { get; } = Splash(.16f, .55f);
    public static SceneObject JumpSplash { get; } = Splash(.30f, 1.15f);

    /// Bubbles that a lure or a swimming fish leaves behind.
    public static SceneObject Wake { get; } = new("Wake", new ParticleSystem(ParticleKind.Bubble, 48)
    {
        Rate = 16,
        Radius = .03f,
        Speed = (0, .08f),
        Gravity = new Vector3(0, .35f, 0),
        Drag = .8f,
        Lifetime = (.7f, 1.8f),
        Size = (.005f, .016f),
        Growth = 1.3f,
        Swing = .012f,
        Ceiling = -.02f,
        Colour = Sky,
        EndColour = Sky,
    });

    /// A fish that carries a prize.
    public static SceneObject Prize { get; } = new("Prize", new Halo { Radius = .55f, Colour = Gold.WithAlpha(.8f), Glow = .55f })
    {
        new SceneObject("Sparks", new ParticleSystem(ParticleKind.Star, 32)
        {
            Rate = 9, Radius = .30f, Speed = (0, .06f), Gravity = new Vector3(0, .05f, 0), Lifetime = (.7f, 1.4f), Size = (.025f, .07f), Growth = .6f, Follows = true, Shines = true,
            Colour = "#fff2c4", EndColour = Gold,
        }),
    };

    /// A fish that has just lost a contest.
    public static SceneObject SadFaces { get; } = new("SadFaces", new ParticleSystem(ParticleKind.SadFace, 8)
    {
        Rate = 4,
        Duration = 1.1f,
        Radius = .18f,
        Speed = (.25f, .4f),
        Spread = 40,
        Lifetime = (.8f, 1.1f),
        Size = (.055f, .08f),
        Growth = 1.3f,
        Swing = .03f,
        Colour = "#ffd94f",
        EndColour = "#8fd0f0",
    });
}
