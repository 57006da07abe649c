using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Moves the camera of the fishing scene while it is enabled. It is updated after lure and line, so that it sees where they are.
/// </summary>
public abstract class CameraController : Component
{
    /// <summary>The height at which the camera passes under any boat.</summary>
    protected const float BelowKeel = -.8f;

    /// <summary>How far from the middle of the picture an object that is kept in view may reach, as a share of half the picture.</summary>
    const float SafeArea = .9f;

    public required LakeController Lake { get; init; }
    protected Camera Camera => Lake.Camera3D;
    protected Transform Eye => Camera.Transform;

    /// <summary>Seconds of the player's clock in a frame, whatever slow motion there is; 0 while time stands still.</summary>
    protected static float RealStep => Clock.TimeScale > 0 ? Clock.DeltaTime / Clock.TimeScale : 0;

    public virtual void LureCreated(LureBehavior lure) { }

    /// <summary>The distance from which a fish, flank on, fills half of the picture's width.</summary>
    protected float DistanceToFit(FishRenderer fish) => fish.Length / (MathF.Tan(Camera.FieldOfView / 2 * Maths.ToRadians) * Camera.Aspect);

    protected bool IsUnderHull(Vector3 place) =>
        Vector3.Abs(Lake.Fisherman.Object.Parent!.Transform.InverseTransformPoint(place)) is { X: < 1.3f, Z: < 3.8f };

    /// <summary>Turns the camera just far enough that a sphere is whole in the picture, and fades the scenery before it.</summary>
    protected void KeepInView(Vector3 center, float radius)
    {
        var way = center - Eye.Position;
        Lake.LineOfSight.Clearance = way.Length() + radius;
        var high = MathF.Tan(Camera.FieldOfView / 2 * Maths.ToRadians) * SafeArea;
        var size = MathF.Atan2(radius, way.Length());
        var (turn, straight) = (Maths.ToEuler(Eye.Rotation), Maths.ToEuler(Maths.LookRotation(way)));
        Eye.Rotation = Maths.Euler(Within(turn.X, straight.X, high), Within(turn.Y, straight.Y, high * Camera.Aspect), turn.Z);

        float Within(float angle, float middle, float edge)
        {
            var play = MathF.Max(0, MathF.Atan(edge) - size) * Maths.ToDegrees;
            return middle + Math.Clamp(Maths.DeltaAngle(middle, angle), -play, play);
        }
    }
}

/// <summary>A camera that can pass through the surface at any moment. It keeps the waterline on the lens where the water is.</summary>
public abstract class SurfaceCameraController : CameraController
{
    protected const float TransitionHeight = .2f;

    (float Top, float Bottom) savedBand;

    protected override void OnEnable()
    {
        var water = Lake.WaterTransition;
        (savedBand, water.Band) = (water.Band, (TransitionHeight, -TransitionHeight));
        water.Enabled = true;
    }

    protected override void OnDisable()
    {
        var water = Lake.WaterTransition;
        water.Band = savedBand;
        water.Enabled = false;
    }
}
