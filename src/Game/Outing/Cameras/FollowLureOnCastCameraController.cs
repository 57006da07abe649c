using System.Collections;
using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Watches a lure fly and land in a moment of slow motion. A cast at a hotspot is chased from behind and above; any other
/// is watched from the boat. Ends under water, behind the lure.
/// </summary>
public sealed class FollowLureOnCastCameraController : CameraController
{
    const float TimeToStartEvent = .2f;
    const float TimeToZoomIn = .85f;
    const float TimeToStayZoomedIn = .5f;
    const float TimeToZoomOut = .5f;

    /// <summary>The angle in degrees at which the camera is straight above the lure.</summary>
    const float FinalRise = -90;
    const float RiseSpeed = 25;
    const float TurnSpeed = 45;

    /// <summary>How far the camera turns to the line of flight, as a share: it stays a little off the line.</summary>
    const float YawShare = .97f;

    const int LureSplashForce = 5;
    const float SplashSize = 1.6f;

    /// <summary>The height below which the lure touches the water.</summary>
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
        yaw = YawBehind(way);
    }

    protected override void OnEnable() => course = StartRoutine(FollowCast());

    protected override void OnDisable()
    {
        course?.Stop();
        TimeController.SetSlowMotion(1, 0);
        OnLateUpdate();
    }

    IEnumerator FollowCast()
    {
        targetDistance = Tuning.CameraOnCastStartDistance;
        targetRise = FinalRise;
        distanceSpeed = Tuning.CameraOnCastStartToMidSpeed;
        canSplash = false;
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
            yaw = YawBehind(way);
        Eye.Position = lure + Vector3.Transform(Vector3.UnitZ * currentDistance, Maths.Euler(currentRise, yaw, 0));
        if (currentDistance > .01f)
            Eye.Rotation = Maths.LookRotation(lure - Eye.Position);
    }

    static float YawBehind(Vector3 way) => YawShare * MathF.Atan2(-way.X, -way.Z) * Maths.ToDegrees;

    void Watch(Vector3 lure)
    {
        if (lure.Y <= 0)
            Eye.Position = lure - Vector3.UnitZ * Tuning.CameraOnCastEndDistance;
        Eye.Rotation = Maths.RotateTowards(Eye.Rotation, Maths.LookRotation(lure - Eye.Position), TurnSpeed * RealStep);
    }
}
