using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

/// Follows the lure under water from the boat's side, and frames it together with the depth that it comes back to.
public sealed class JiggingCameraController : FollowLureCameraController
{
    /// Weight of that depth, when the lure itself has the weight 1.
    const float AimAtBuoyantPositionFactor = 5;
    const float HighestRest = -2.2f;
    const float RoomForStrike = 1.35f;
    const float NearestShare = .9f;

    /// A lure near the surface is seen from its own height, a deeper one from above, but never from above this.
    const float HighestAboveDeepLure = -3;

    /// Metres around the lure that stay in the picture.
    const float AroundLure = .3f;

    Vector3 followingTargetVelocity;
    bool surfaceLure;
    float restHeight,
        ownDepth;

    static GameplayConfigurationConstants Tuning => GameplayConfigurationConstants.Instance;

    protected override void OnStart()
    {
        base.OnStart();
        NotificationCenter.DefaultCenter.AddObserver(FishBitLure, FishSwimBehavior.FishBitLureNotification);
    }

    void FishBitLure(Notification notification)
    {
        Shake();
        Lake.SaveGame.Prefs.Vibrate();
    }

    public override void LureCreated(LureBehavior lure)
    {
        base.LureCreated(lure);
        var depth = lure.ReferenceLure.BuoyantDepth;
        surfaceLure = Tuning.CameraJiggingSurfaceDepth <= -depth;
        ownDepth = -depth;
        restHeight = MathF.Min(HighestRest, ownDepth);
        followingTargetVelocity = Vector3.Zero;
    }

    protected override Vector3 AimPoint
    {
        get
        {
            var lure = Target!.Transform.Position;
            return lure with { Y = (lure.Y + restHeight * AimAtBuoyantPositionFactor) / (AimAtBuoyantPositionFactor + 1) };
        }
    }

    protected override Vector3 UpdateFollowingTarget(Vector3 current)
    {
        Distance = surfaceLure ? Tuning.CameraJiggingSurfaceDistance : Tuning.CameraJiggingDistance;
        // The lure is in the middle, so a fish that takes it has half of the picture.
        if (Target!.StrikingFish.OrNull()?.Body is { } fish)
            Distance = MathF.Max(Distance, DistanceToFit(fish) * RoomForStrike);
        return Maths.SmoothDamp(
            current,
            AimPoint,
            ref followingTargetVelocity,
            surfaceLure ? Tuning.CameraJiggingSurfaceFollowSmoothTime : Tuning.CameraJiggingFollowSmoothTime,
            float.PositiveInfinity,
            Clock.DeltaTime
        );
    }

    protected override float HorizontalAngle
    {
        get
        {
            var toBoat = Lake.Boat.Transform.Position - FollowingTarget;
            return MathF.Atan2(toBoat.X, toBoat.Z) * Maths.ToDegrees;
        }
    }

    protected override float HighestEye => MathF.Min(base.HighestEye, MathF.Max(ownDepth, HighestAboveDeepLure));
    protected override float VerticalAngle => surfaceLure ? Tuning.CameraJiggingSurfaceVerticalAngle : Tuning.CameraJiggingVerticalAngle;

    /// A jig brings the lure nearer faster than the camera follows.
    void StayAwayFromLure()
    {
        if (!Target.Exists())
            return;
        var toLure = (Target.Transform.Position - Eye.Position) with { Y = 0 };
        var missing = MathF.Min(Distance, Tuning.CameraJiggingSurfaceDistance) * NearestShare - toLure.Length();
        if (missing > 0 && toLure != Vector3.Zero)
            Eye.Position -= Vector3.Normalize(toLure) * missing;
    }

    protected override void OnLateUpdate()
    {
        base.OnLateUpdate();
        StayAwayFromLure();
        if (Target.Exists())
            KeepInView(Target.Transform.Position, AroundLure);
        var (lens, speed) = surfaceLure
            ? (Tuning.CameraJiggingSurfaceZoomFOV, Tuning.CameraJiggingSurfaceZoomSpeed)
            : (Tuning.CameraJiggingZoomFOV, Tuning.CameraJiggingZoomSpeed);
        Camera.FieldOfView = Maths.MoveTowards(Camera.FieldOfView, lens, speed * Clock.DeltaTime);
    }
}
