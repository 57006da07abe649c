using System.Numerics;
using Vantor.Engine;

/// Comes up beside the boat with the fish on its line, and leaves the water when most of the fish has.
public sealed class LandingCameraController : FollowLureCameraController
{
    /// Degrees, and degrees a second. The catch is shown through the same lens.
    const float Lens = 44,
        LensSpeed = 45;

    /// Lengths of the fish, which hangs upright.
    const float Room = 2.3f;

    /// The height at which the eye waits, half under water, for the fish to break the surface.
    const float Waiting = -.08f;
    const float HalfBand = .9f;

    (float Top, float Bottom) savedBand;

    public FishRenderer? Fish { get; set; }

    protected override Vector3 AimPoint =>
        Fish!.Center with
        {
            Y = MathF.Max(Fish.Center.Y - Fish.Length * .3f, MathF.Min(Fish.Mouth.Y + Fish.Length / 4, Waiting)),
        };

    /// From astern and outboard, level with the fish.
    protected override float HorizontalAngle => 205;
    protected override float VerticalAngle => 0;
    protected override float HighestEye => IsUnderHull(Eye.Position) ? BelowKeel : float.PositiveInfinity;

    protected override void OnEnable()
    {
        base.OnEnable();
        savedBand = Lake.WaterTransition.Band;
    }

    protected override void OnDisable() => Lake.WaterTransition.Band = savedBand;

    protected override void OnLateUpdate()
    {
        if (!Fish.Exists())
            return;
        Distance = Fish.Length * Room;
        // The waterline on the lens hides a strip of either side. It sinks as the fish comes out, so that the head stays in view.
        var middle = Maths.Lerp(.02f, -.2f, Fish.Mouth.Y / (Fish.Length * .35f));
        Lake.WaterTransition.Band = (middle + HalfBand, middle - HalfBand);
        base.OnLateUpdate();
        Camera.FieldOfView = Maths.MoveTowards(Camera.FieldOfView, Lens, LensSpeed * Clock.DeltaTime);
        KeepInView(Fish.Center, Fish.Length / 2);
    }
}
