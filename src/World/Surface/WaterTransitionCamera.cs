using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// The waterline that passes over the lens while the camera goes through the surface: bubbles on the way down, drops on
/// the way up. `WaterLens` draws it. Heights are those of a picture that reaches from -10 to 10.
/// </summary>
public sealed class WaterTransitionCamera : Component
{
    const float TimeForDroplets = 1;

    static readonly List<WaterTransitionCamera> Running = [];
    bool needToActivateDroplets;

    public required SceneObject TransitionBase { get; init; }
    public required WaterFilm BaseImage { get; init; }
    public required LensWater Bubbles { get; init; }
    public required LensWater Droplets { get; init; }
    public Vector3 OffsetAboveWater { get; init; } = new(0, -13, 0);
    public Vector3 OffsetBelowWater { get; init; } = new(0, 13, 0);

    /// <summary>The latest one; the drops of an earlier one may still run down the lens.</summary>
    public static WaterTransitionCamera? Latest => Running.Count > 0 ? Running[^1] : null;

    /// <summary>Makes the template that a `WaterTransitionDetector` copies for each crossing.</summary>
    public static SceneObject MakePrefab()
    {
        var film = new WaterFilm();
        var (bubbles, droplets) = (new LensWater(), new LensWater());
        var line = new SceneObject("TransitionBase", film);
        return new SceneObject(
            "WaterTransition",
            new WaterTransitionCamera
            {
                TransitionBase = line,
                BaseImage = film,
                Bubbles = bubbles,
                Droplets = droplets,
            }
        )
        {
            line,
            new SceneObject("Bubbles", bubbles),
            new SceneObject("Droplets", droplets),
        };
    }

    protected override void OnEnable() => Running.Add(this);

    protected override void OnDisable() => Running.Remove(this);

    protected override void OnStart() => BaseImage.Colour = SceneLight.FogColour;

    public void GoDown()
    {
        needToActivateDroplets = false;
        Bubbles.Object.Active = true;
        Droplets.Object.Active = false;
    }

    public void GoUp()
    {
        needToActivateDroplets = true;
        Bubbles.Object.Active = Droplets.Object.Active = false;
        (Droplets.Time, Droplets.Speed, Droplets.Pattern) = (0, 0, GlobalRandom.NewSeed() % 100 / 100f);
    }

    public void SetTransitionPosition(float percentUnderWater)
    {
        TransitionBase.Transform.Position = Maths.Lerp(OffsetAboveWater, OffsetBelowWater, percentUnderWater);
        if (!needToActivateDroplets || percentUnderWater >= .5f)
            return;
        Droplets.Object.Active = true;
        if (percentUnderWater < .1f)
            LetDropsRun();
    }

    public void Finish()
    {
        // It is switched off at once, since a destroyed object is drawn until the frame ends.
        TransitionBase.Active = false;
        if (Bubbles.Object.Active)
        {
            Bubbles.Object.Active = false;
            Object.Destroy();
            return;
        }
        if (Droplets.Object.Active && needToActivateDroplets)
            LetDropsRun();
        TransitionBase.Destroy();
        Object.Destroy(TimeForDroplets);
    }

    void LetDropsRun()
    {
        Droplets.Speed = 1;
        needToActivateDroplets = false;
    }
}

/// <summary>The skin of water at the waterline.</summary>
public sealed class WaterFilm : Component
{
    public Vector3 Colour { get; set; } = Vector3.One;
}

/// <summary>Drops or bubbles on the lens, and for how long they have been moving.</summary>
public sealed class LensWater : Component
{
    public float Speed { get; set; } = 1;
    public float Time { get; set; }

    /// <summary>A random number, 0 to 1, that makes the drops different each time.</summary>
    public float Pattern { get; set; }

    protected override void OnUpdate() => Time += Speed * Clock.DeltaTime;
}
