using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>What happens in the water around fish and lures, as templates: clone one, put it where it belongs, and forget it.</summary>
public static class FishingEffects
{
    static readonly Colour Gold = "#ffd36a",
        Sky = "#bff3ff";

    /// <summary>The splash of something that falls into the water or leaps out of it. Put it at height 0.</summary>
    public static SceneObject Splash(float radius, float height) =>
        new("Splash", new Splash { Radius = radius, Height = height })
        {
            // What falls in takes air down with it, which an eye under water sees as bubbles.
            new SceneObject(
                "Bubbles",
                new ParticleSystem(ParticleKind.Bubble, 90)
                {
                    Burst = 70,
                    Radius = radius * .6f,
                    Direction = -Vector3.UnitY,
                    Spread = 70,
                    Speed = (.4f, 1.2f + 2 * height),
                    Drag = 3,
                    Gravity = new Vector3(0, 1.3f, 0),
                    Lifetime = (.6f, 1.8f),
                    Size = (.006f, .016f + .03f * radius),
                    Swing = .02f,
                    StaysInWater = true,
                    Colour = Sky,
                    EndColour = Sky,
                    Passes = DrawPass.Below,
                }
            )
            {
                Transform = { LocalPosition = new Vector3(0, -.1f, 0) },
            },
        };

    public static SceneObject LureSplash { get; } = Splash(.16f, .55f);
    public static SceneObject JumpSplash { get; } = Splash(.30f, 1.15f);

    /// <summary>Water that runs off a fish of this length, in metres, when it is lifted out. `Rate` says how much.</summary>
    public static SceneObject Pouring(float length) =>
        new(
            "Pouring",
            new ParticleSystem(ParticleKind.Drop, 480)
            {
                Radius = .20f * length,
                Direction = -Vector3.UnitY,
                Spread = 30,
                Speed = (0, .4f),
                Gravity = new Vector3(0, -7, 0),
                Lifetime = (.25f, .25f + .30f * MathF.Sqrt(length)),
                Size = (.003f + .001f * length, .007f + .003f * length),
                Colour = Sky,
                EndColour = Colour.White,
                Passes = DrawPass.Picture,
            }
        );

    /// <summary>Bubbles that a lure or a swimming fish leaves behind.</summary>
    public static SceneObject Wake { get; } =
        new(
            "Wake",
            new ParticleSystem(ParticleKind.Bubble, 48)
            {
                Rate = 12,
                Radius = .02f,
                Speed = (0, .08f),
                Gravity = new Vector3(0, .35f, 0),
                Drag = .8f,
                Lifetime = (.7f, 1.8f),
                Size = (.002f, .007f),
                Growth = 1.3f,
                Swing = .006f,
                StaysInWater = true,
                Colour = Sky,
                EndColour = Sky,
            }
        );

    /// <summary>The glitter around a fish that carries a prize.</summary>
    public static SceneObject Prize { get; } =
        new(
            "Prize",
            new Halo
            {
                Radius = .7f,
                Colour = Gold,
                Glow = .8f,
                Behind = .5f,
            }
        )
        {
            new SceneObject(
                "Sparks",
                new ParticleSystem(ParticleKind.Star, 32)
                {
                    Rate = 9,
                    Radius = .30f,
                    Speed = (0, .06f),
                    Gravity = new Vector3(0, .05f, 0),
                    Lifetime = (.7f, 1.4f),
                    Size = (.025f, .07f),
                    Growth = .6f,
                    Follows = true,
                    Shines = true,
                    Colour = "#ffe08a",
                    EndColour = Gold,
                }
            ),
        };

    /// <summary>Sad faces over a fish that has just lost a contest.</summary>
    public static SceneObject SadFaces { get; } =
        new(
            "SadFaces",
            new AutoDestroyParticle(),
            new ParticleSystem(ParticleKind.SadFace, 8)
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
                EndColour = "#ffd94f",
            }
        );

    /// <summary>The sonar wave of a fish that has noticed the lure.</summary>
    public static SceneObject Interest { get; } = Sonar(Sky, .75f, 1.1f);

    /// <summary>The sonar wave of a fish that is about to flee.</summary>
    public static SceneObject Warning { get; } = Sonar("#ffd54a", .9f, .7f);

    public static SceneObject Dart { get; } = MakeDart();

    /// <summary>The end of a line that broke, behind the fish that carries it away.</summary>
    public static SceneObject LooseLine { get; } = MakeTrail("LooseLine", 2.2f, .006f, .003f, "#f4f8f0", "#f4f8f080");

    /// <summary>The trail behind a lure in the air.</summary>
    public static SceneObject Flight { get; } = MakeTrail("Flight", .4f, .13f, .02f, "#fff3c4e0", "#ffc23a00");

    public static SceneObject LureRings { get; } = MakeLureRings();

    /// <summary>Fireworks for a legendary catch: bursts over the water, one after another.</summary>
    public static SceneObject Fireworks { get; } = new("Fireworks", new Fireworks());

    /// <summary>All effects that a fish can show.</summary>
    public static FishDecorations ForFish() =>
        new()
        {
            FishAttractionSonar = Interest,
            FishAngrySonar = Warning,
            DartTrail = Dart,
            SnappedLineTrail = LooseLine,
            Glow = Prize,
            SadFaces = SadFaces,
        };

    public static LureDecorations ForLure() => new() { WakeParticle = Wake, LureGlow = LureRings };

    static SceneObject Sonar(Colour colour, float radius, float duration)
    {
        var halo = new Halo
        {
            Radius = radius,
            Colour = colour,
            Passes = DrawPass.Below,
        };
        return new SceneObject("Sonar", halo, new FishAttractionSonar { Colour = colour }, new SonarWave(halo, duration));
    }

    static SceneObject MakeTrail(string name, float time, float startWidth, float endWidth, Colour start, Colour end)
    {
        var line = new LineRenderer(49)
        {
            StartWidth = startWidth,
            EndWidth = endWidth,
            StartColour = start,
            EndColour = end,
        };
        return new SceneObject(name, line, new TrailRenderer(line) { Time = time });
    }

    static SceneObject MakeDart()
    {
        var dart = MakeTrail("Dart", .45f, .16f, .02f, "#d8fbff90", "#d8fbff00");
        // A fish that leaps away from it must not draw it through the air.
        dart.Get<LineRenderer>()!.Passes = DrawPass.Below;
        dart.Add(new DartTrail(dart.Get<TrailRenderer>()!));
        dart.Add(
            new ParticleSystem(ParticleKind.Bubble, 40)
            {
                Rate = 45,
                Duration = .7f,
                Radius = .07f,
                Speed = (0, .2f),
                Gravity = new Vector3(0, .4f, 0),
                Lifetime = (.5f, 1.1f),
                Size = (.006f, .022f),
                StaysInWater = true,
                Colour = Sky,
                EndColour = Sky,
            }
        );
        return dart;
    }

    static SceneObject MakeLureRings()
    {
        var halo = new Halo { Radius = .42f };
        return new SceneObject("LureRings", halo, new LureGlow(), new LureRings(halo));
    }
}
