using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Watches a landing with half of the lens under water: the boat above the waterline, the fish below. It cuts to this view, and
/// both halves are seen from the same height, so that fish and net pass from one into the other without a gap.
/// </summary>
public sealed class LandingCameraController : SurfaceCameraController
{
    /// <summary>The lens in degrees for the landing, and the one that shows the catch afterwards.</summary>
    const float Lens = 58,
        LensOfCatch = 44;

    /// <summary>The width of a picture by its height, above which a wider one shows more to the sides.</summary>
    const float WidestAspect = 16 / 9f;

    const float HalfBand = .9f;

    /// <summary>Shares of the picture's height that the waterline moves while the eye passes through half of the band.</summary>
    const float LinePerHalfBand = .65f;

    /// <summary>The depth of the eye in metres, and its height when the landing is over.</summary>
    const float Depth = .002f,
        Above = .05f;

    /// <summary>How far the eye drifts, as a share of its distance.</summary>
    const float Drift = .012f;

    /// <summary>The point at the surface that is in the middle of the picture.</summary>
    public Vector3 Center { get; set; }

    /// <summary>The metres that fit into the picture from left to right, at the middle's distance.</summary>
    public float Width { get; set; } = 1;

    /// <summary>The height of the waterline, as a share of the picture's.</summary>
    public float Waterline { get; set; } = .5f;

    /// <summary>Whether the landing is over, so that the eye leaves the water.</summary>
    public bool Rises { get; set; }

    /// <summary>Half of the picture's height at a distance of 1.</summary>
    static float High => MathF.Tan(Lens / 2 * Maths.ToRadians);

    /// <summary>The metres that fit into the picture from left to right at a distance of 1.</summary>
    static float Wide => 2 * High * MathF.Min(Window.Aspect, WidestAspect);

    /// <summary>The distance in metres at which so many fit into the picture from left to right.</summary>
    public static float DistanceFor(float width) => width / Wide;

    public static float WidthAt(float distance) => distance * Wide;

    /// <summary>The distance from which a point so high above the water is in the picture.</summary>
    public static float DistanceToSee(float height, float waterline) => height / (2 * High * (1 - waterline));

    protected override void OnEnable()
    {
        base.OnEnable();
        Camera.Cut();
        (Rises, Width) = (false, 0);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        Camera.FieldOfView = LensOfCatch;
    }

    protected override void OnLateUpdate()
    {
        if (Width <= 0)
            return;
        Camera.FieldOfView = Lens;
        var distance = DistanceFor(Width);
        var drift = Drift * distance * new Vector3(MathF.Sin(Clock.Time * 1.1f), 0, MathF.Sin(Clock.Time * .7f));
        Eye.Position = Center with { Y = Rises ? Above : -Depth } - Vector3.UnitZ * distance + drift;
        // The horizon and the waterline are one.
        var level = 2 * Waterline - 1;
        Eye.Rotation = Maths.Euler(MathF.Atan(level * High) * Maths.ToDegrees, 0, .6f * MathF.Sin(Clock.Time * .9f));
        var middle = level * .5f * HalfBand / LinePerHalfBand;
        Lake.WaterTransition.Band = (middle + HalfBand, middle - HalfBand);
        Lake.LineOfSight.Clearance = distance + Width;
    }
}
