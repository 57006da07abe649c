using System.Numerics;
using Vantor.Engine;

/// Watches a landing with half of the lens under water, and leaves the water with the fish.
public sealed class LandingCameraController : FollowLureCameraController
{
    /// Degrees, and degrees a second. The catch is shown through the same lens.
    const float Lens = 44,
        LensSpeed = 45;

    /// Metres, and lengths of the fish.
    const float Nearest = .6f,
        Room = 1.05f;

    /// The height at which the eye waits, half under water, and the one that it leaves for.
    const float Waiting = -.08f,
        Above = .5f;
    const float HalfBand = .9f;

    (float Top, float Bottom) savedBand;

    public FishRenderer? Fish { get; set; }

    /// The landing is over.
    public bool Rises { get; set; }

    protected override Vector3 AimPoint => Fish!.Center with { Y = Rises ? Above : Waiting };

    /// From outboard, with the boat behind the fish.
    protected override float HorizontalAngle => 180;
    protected override float VerticalAngle => 0;
    protected override float HighestEye => IsUnderHull(Eye.Position) ? BelowKeel : float.PositiveInfinity;

    protected override void OnEnable()
    {
        base.OnEnable();
        (savedBand, Rises) = (Lake.WaterTransition.Band, false);
    }

    protected override void OnDisable() => Lake.WaterTransition.Band = savedBand;

    protected override void OnLateUpdate()
    {
        if (!Fish.Exists())
            return;
        Distance = Nearest + Fish.Length * Room;
        // The waterline on the lens hides a strip of either side. It sinks as the fish comes out, so that the fish stays in view.
        var middle = Maths.Lerp(.02f, -.55f, Fish.Center.Y / .35f);
        Lake.WaterTransition.Band = (middle + HalfBand, middle - HalfBand);
        base.OnLateUpdate();
        Camera.FieldOfView = Maths.MoveTowards(Camera.FieldOfView, Lens, LensSpeed * Clock.DeltaTime);
        KeepInView(Fish.Center, Fish.Extents.Y);
    }
}
