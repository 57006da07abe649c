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

    /// Shares of the picture's height: how far the waterline stays above the fish, how high it may go for that, and what it
    /// moves while the eye passes through half of the band.
    const float OverFish = .05f,
        HighestLine = .78f,
        LinePerHalfBand = .65f;

    /// Metres: the height of the eye at which the line would be in the middle, once the fish is out.
    const float BelowNet = -.55f;

    /// Shares of the way a second, for the waterline.
    const float LineEasing = 6;

    (float Top, float Bottom) savedBand;
    float line;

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
        (savedBand, Rises, line) = (Lake.WaterTransition.Band, false, .5f);
    }

    protected override void OnDisable() => Lake.WaterTransition.Band = savedBand;

    protected override void OnLateUpdate()
    {
        if (!Fish.Exists())
            return;
        Distance = Nearest + Fish.Length * Room;
        base.OnLateUpdate();
        Camera.FieldOfView = Maths.MoveTowards(Camera.FieldOfView, Lens, LensSpeed * Clock.DeltaTime);
        KeepInView(Fish.Center, Fish.Extents.Y);
        KeepLineOffFish();
    }

    /// The waterline on the lens would cut the fish in two: it stays above the back, and sinks as the fish comes out.
    void KeepLineOffFish()
    {
        var back = Camera.WorldToViewport(Fish!.Center + new Vector3(0, Fish.Extents.Y, 0)).Y;
        line = Maths.Lerp(line, Math.Clamp(back + OverFish, .5f, HighestLine), 1 - MathF.Exp(-LineEasing * Clock.DeltaTime));
        var middle = MathF.Max(.02f, Eye.Position.Y + (line - .5f) * HalfBand / LinePerHalfBand);
        var (above, half) = (Fish.Center.Y - LakeWaves.HeightAt(Fish.Center.X, Fish.Center.Z), Fish.Extents.Y);
        middle = Maths.Lerp(middle, BelowNet, Maths.InverseLerp(-half, half * .5f, above));
        Lake.WaterTransition.Band = (middle + HalfBand, middle - HalfBand);
    }
}
