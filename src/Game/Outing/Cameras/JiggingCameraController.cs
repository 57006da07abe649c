using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>Follows the lure under water from the boat's side, and frames it together with the depth that it comes back to.</summary>
public sealed class JiggingCameraController : FollowLureCameraController
{
    /// <summary>The weight of the lure's resting depth in the aim, when the lure itself has the weight 1.</summary>
    const float AimAtBuoyantPositionFactor = 5;
    const float HighestRest = -2.2f;

    /// <summary>
    /// The distance from a fish that takes the lure, as a share of the one at which it would fill half of the picture's width, and the
    /// least one in metres.
    /// </summary>
    const float RoomForStrike = .95f,
        NearestToStrike = .55f;

    /// <summary>
    /// The seconds in which the camera follows when a fish takes the lure, and the angle from which it watches, nearly the height of the
    /// fish.
    /// </summary>
    const float StrikeSmoothTime = .16f,
        StrikeVerticalAngle = .12f;

    /// <summary>How far below the fish the camera looks, in lengths of the fish, because a sign covers the lower edge.</summary>
    const float LowAim = .07f;
    const float NearestShare = .9f;

    /// <summary>The greatest height from which a deep lure is seen. One near the surface is seen from its own height.</summary>
    const float HighestAboveDeepLure = -3;

    /// <summary>The radius around the lure that stays in the picture, in metres.</summary>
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

    FishRenderer? Striking => Target!.StrikingFish.OrNull()?.Body;

    protected override Vector3 AimPoint
    {
        get
        {
            var lure = Target!.Transform.Position;
            if (Striking is { } fish)
                return lure
                    + Maths.MoveTowards(Vector3.Zero, fish.Center - lure, fish.Length * .4f)
                    - new Vector3(0, fish.Length * LowAim, 0);
            return lure with { Y = (lure.Y + restHeight * AimAtBuoyantPositionFactor) / (AimAtBuoyantPositionFactor + 1) };
        }
    }

    protected override Vector3 UpdateFollowingTarget(Vector3 current)
    {
        Distance = surfaceLure ? Tuning.CameraJiggingSurfaceDistance : Tuning.CameraJiggingDistance;
        if (Striking is { } fish)
            Distance = MathF.Max(NearestToStrike, DistanceToFit(fish) * RoomForStrike);
        return Maths.SmoothDamp(
            current,
            AimPoint,
            ref followingTargetVelocity,
            Striking != null ? StrikeSmoothTime
                : surfaceLure ? Tuning.CameraJiggingSurfaceFollowSmoothTime
                : Tuning.CameraJiggingFollowSmoothTime,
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
    protected override float VerticalAngle =>
        Striking != null ? StrikeVerticalAngle
        : surfaceLure ? Tuning.CameraJiggingSurfaceVerticalAngle
        : Tuning.CameraJiggingVerticalAngle;

    /// <summary>Moves the camera back from a lure that a stroke brings nearer faster than the camera follows.</summary>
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
        if (Target.Exists() && Target.StrikingFish.OrNull() is { IsBiting: true, Body: { } biting })
            KeepInView(biting.Center, biting.Length * .5f);
        var (lens, speed) = surfaceLure
            ? (Tuning.CameraJiggingSurfaceZoomFOV, Tuning.CameraJiggingSurfaceZoomSpeed)
            : (Tuning.CameraJiggingZoomFOV, Tuning.CameraJiggingZoomSpeed);
        Camera.FieldOfView = Maths.MoveTowards(Camera.FieldOfView, lens, speed * Clock.DeltaTime);
    }
}
