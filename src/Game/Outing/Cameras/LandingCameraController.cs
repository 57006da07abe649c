using System.Numerics;
using Vantor.Engine;

/// <summary>Watches a landing with half of the lens under water, and leaves the water with the fish.</summary>
public sealed class LandingCameraController : FollowLureCameraController
{
    /// <summary>The lens in degrees, which also shows the catch, and the speed at which it changes.</summary>
    const float Lens = 44,
        LensSpeed = 45;

    /// <summary>The distance from the fish: at least in metres, and in lengths of the fish.</summary>
    const float Nearest = .6f,
        Room = 1.05f;

    /// <summary>The heights at which the camera waits, half under water, and that it rises to.</summary>
    const float Waiting = -.08f,
        Above = .5f;
    const float HalfBand = .9f;

    /// <summary>
    /// Shares of the picture's height: how far the waterline stays above the fish, how high it may go for that, and what it
    /// moves while the eye passes through half of the band.
    /// </summary>
    const float OverFish = .05f,
        HighestLine = .78f,
        LinePerHalfBand = .65f;

    /// <summary>The height of the camera, in metres, at which the waterline would be in the middle once the fish is out.</summary>
    const float BelowNet = -.55f;

    /// <summary>How much of its way the waterline on the lens covers in a second.</summary>
    const float LineEasing = 6;

    (float Top, float Bottom) savedBand;
    float line;

    public FishRenderer? Fish { get; set; }

    /// <summary>Whether the landing is over, so that the camera leaves the water.</summary>
    public bool Rises { get; set; }

    protected override Vector3 AimPoint => Fish!.Center with { Y = Rises ? Above : Waiting };

    /// <summary>The angle in degrees from which the camera watches: from outboard, with the boat behind the fish.</summary>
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

    /// <summary>
    /// Moves the waterline on the lens, which would cut the fish in two: it stays above the fish's back, and sinks as the fish comes out.
    /// </summary>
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
