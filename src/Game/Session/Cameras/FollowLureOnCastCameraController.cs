using System.Collections;
using System.Numerics;
using Vantor.Engine;

/// Watches a lure fly and land in a moment of slow motion. A cast at a hotspot is chased from behind and above; any other
/// is watched from the boat. Ends under water, behind the lure.
public sealed class FollowLureOnCastCameraController : CameraController
{
    const float TimeToStartEvent = .2f;
    const float TimeToZoomIn = .85f;
    const float TimeToStayZoomedIn = .5f;
    const float TimeToZoomOut = .5f;

    /// Degrees: straight above the lure.
    const float FinalRise = -90;
    const float RiseSpeed = 25;
    const float TurnSpeed = 45;

    /// The lake stays in view below the lure: the eye rests at this share of its height.
    const float HeightInView = .65f;

    /// Degrees of the lens that holds a rising lure and the lake, and of the one that brings a falling lure near; and about how
    /// many seconds a change takes.
    const float RisingLens = 58;
    const float FallingLens = 26;
    const float LensTime = .3f;

    /// Seconds of the player's clock, metres, and metres a second.
    const float TimeToSeeSplash = .22f;
    const float DiveHeight = .3f;
    const float DiveSpeed = 3;
    const float DivePitch = 8;

    const int LureSplashForce = 5;
    const float SplashSize = 1.6f;

    /// Lower than this the lure touches the water.
    const float SplashHeight = .2f;

    LureBehavior? target;
    Vector3 previousPosition;
    float yaw;
    float currentDistance,
        targetDistance,
        distanceSpeed;
    float currentRise,
        targetRise;
    bool canSplash;
    float usualLens,
        lens,
        lensVelocity;
    float sinceLanding,
        height;
    Routine? course;

    public required TimeScaleController TimeController { get; init; }

    static GameplayConfigurationConstants Tuning => GameplayConfigurationConstants.Instance;

    public override void LureCreated(LureBehavior lure)
    {
        target = lure;
        currentDistance = Vector3.Distance(lure.Transform.Position, Eye.Position);
        currentRise = 0;
        previousPosition = lure.Transform.Position;
        var way = lure.CastResult!.Location - previousPosition;
        yaw = MathF.Atan2(way.X, way.Z) * Maths.ToDegrees + 180;
    }

    protected override void OnEnable()
    {
        (usualLens, lens, lensVelocity) = (Camera.FieldOfView, RisingLens, 0);
        (sinceLanding, height) = (0, DiveHeight);
        course = StartRoutine(FollowCast());
    }

    protected override void OnDisable()
    {
        course?.Stop();
        TimeController.SetSlowMotion(1, 0);
        OnLateUpdate();
    }

    IEnumerator FollowCast()
    {
        (targetDistance, targetRise, distanceSpeed, canSplash) = (
            Tuning.CameraOnCastStartDistance,
            FinalRise,
            Tuning.CameraOnCastStartToMidSpeed,
            false
        );
        yield return Wait.Seconds(TimeToStartEvent);

        canSplash = true;
        TimeController.SetSlowMotion(Tuning.CameraOnCastTimeScaleWhenSlowed, TimeToZoomIn);
        targetDistance = Tuning.CameraOnCastMidDistance;
        for (var left = TimeToZoomIn + TimeToStayZoomedIn; left > 0; left -= RealStep)
            yield return null;

        TimeController.SetSlowMotion(1, TimeToZoomOut);
        (targetDistance, distanceSpeed) = (Tuning.CameraOnCastEndDistance, Tuning.CameraOnCastMidToEndSpeed);
        while (target.Exists() && target.Transform.Position.Y > 0)
            yield return null;
        (targetDistance, targetRise) = (0, 0);
    }

    protected override void OnLateUpdate()
    {
        if (!target.Exists() || RealStep <= 0)
            return;
        var lure = target.Transform.Position;
        if (canSplash && lure.Y <= SplashHeight)
        {
            canSplash = false;

            Lake.Splash(FishingEffects.LureSplash, lure, LureSplashForce, SplashSize);
        }
        if (target.CastResult!.Hotspot is HotspotType.Normal or HotspotType.Secret)
            Chase(lure);
        else
            Watch(lure);
    }

    void Chase(Vector3 lure)
    {
        currentDistance = Maths.MoveTowards(currentDistance, targetDistance, distanceSpeed * RealStep);
        currentRise = Maths.MoveTowards(currentRise, targetRise, RiseSpeed * RealStep);
        var way = lure - previousPosition;
        previousPosition = lure;
        // In the air the camera keeps behind the lure as it turns; under water it comes down to it, moving or not.
        if (lure.Y > 0 && way.LengthSquared() < 1e-10f)
            return;
        if (way.X * way.X + way.Z * way.Z > 1e-10f)
            yaw = MathF.Atan2(way.X, way.Z) * Maths.ToDegrees + 180;
        Eye.Position = lure + Vector3.Transform(Vector3.UnitZ * currentDistance, Maths.Euler(currentRise, yaw, 0));
        if (currentDistance > .01f)
            Eye.Rotation = Maths.LookRotation(lure - Eye.Position);
    }

    void Watch(Vector3 lure)
    {
        if (lure.Y <= 0 && (sinceLanding += RealStep) > TimeToSeeSplash)
        {
            Dive(lure);
            return;
        }
        if (lure.Y < previousPosition.Y)
            lens = FallingLens;
        previousPosition = lure;
        Camera.FieldOfView = Maths.SmoothDamp(Camera.FieldOfView, lens, ref lensVelocity, LensTime, float.PositiveInfinity, RealStep);
        var aim = lure with { Y = MathF.Max(0, lure.Y * HeightInView) };
        Eye.Rotation = Maths.RotateTowards(Eye.Rotation, Maths.LookRotation(aim - Eye.Position), TurnSpeed * RealStep);
    }

    /// Close to the lure, and down through the surface after it.
    void Dive(Vector3 lure)
    {
        height = MathF.Max(height - DiveSpeed * RealStep, lure.Y);
        Eye.Position = (lure - Vector3.UnitZ * Tuning.CameraOnCastEndDistance) with { Y = height };
        Eye.Rotation = Maths.Euler(DivePitch, 0, 0);
        Camera.FieldOfView = usualLens;
    }
}
