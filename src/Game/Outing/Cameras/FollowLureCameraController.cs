using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>Keeps the lure in view from a distance, and shakes when something happens to it.</summary>
public abstract class FollowLureCameraController : CameraController
{
    protected Vector3 FollowingTarget;
    bool shouldResetFollowingTarget;
    float shakeTimeRemaining;

    protected LureBehavior? Target { get; private set; }
    public float Distance { get; set; } = 10;

    /// <summary>The speeds at which the camera moves and turns, in metres and degrees a second, whatever slow motion there is.</summary>
    public float FollowSpeed { get; init; } = 10;
    public float RotateSpeed { get; init; } = 180;

    /// <summary>The shaking of the camera: degrees to each side, full swings in two seconds, and its duration in seconds.</summary>
    public float ShakeRange { get; init; } = 6;
    public float ShakeSpeed { get; init; } = 12;
    public float TotalShakeTime { get; init; } = .5f;

    protected override void OnStart() =>
        NotificationCenter.DefaultCenter.AddObserver(StartWaterChange, WaterTransitionDetector.WaterTransitionNotification);

    protected override void OnDestroy() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    public override void LureCreated(LureBehavior lure) => (Target, shouldResetFollowingTarget) = (lure, true);

    protected override void OnEnable()
    {
        if (!Target.Exists() || !shouldResetFollowingTarget)
            return;
        FollowingTarget = Target.Transform.Position;
        shouldResetFollowingTarget = false;
    }

    void StartWaterChange(Notification notification)
    {
        if (notification.UserInfo.Get(WaterTransitionDetector.MovingBelowWaterKey, true))
            Shake();
    }

    public void Shake() => shakeTimeRemaining = TotalShakeTime;

    protected virtual Vector3 AimPoint => Target!.Transform.Position;

    protected virtual Vector3 UpdateFollowingTarget(Vector3 current) => AimPoint;

    /// <summary>Where the camera stands, seen from the target, in degrees from straight ahead.</summary>
    protected abstract float HorizontalAngle { get; }
    protected abstract float VerticalAngle { get; }

    /// <summary>The greatest height of the camera, at which no waterline runs through the picture yet.</summary>
    protected virtual float HighestEye => Lake.WaterTransition.TransitionBottomHeight;

    protected override void OnLateUpdate()
    {
        if (!Target.Exists() || RealStep <= 0)
            return;
        FollowingTarget = UpdateFollowingTarget(FollowingTarget);
        var (sin, cos) = MathF.SinCos(HorizontalAngle * Maths.ToRadians);
        var goal = FollowingTarget + new Vector3(sin, VerticalAngle, cos) * Distance;
        goal.Y = MathF.Min(goal.Y, HighestEye);
        Eye.Position = Maths.MoveTowards(Eye.Position, goal, FollowSpeed * RealStep);
        Eye.Rotation = Maths.RotateTowards(Eye.Rotation, Maths.LookRotation(FollowingTarget - Eye.Position), RotateSpeed * RealStep);
        if (shakeTimeRemaining > 0)
            ShakeCamera();
    }

    void ShakeCamera()
    {
        shakeTimeRemaining = MathF.Max(shakeTimeRemaining - Clock.UnscaledDeltaTime, 0);
        var swing = Maths.PingPong((TotalShakeTime - shakeTimeRemaining) * ShakeSpeed + .5f, 1) * 2 - 1;
        var turn = Maths.ToEuler(Eye.Rotation);
        Eye.Rotation = Maths.Euler(turn.X, turn.Y, swing * ShakeRange * shakeTimeRemaining / TotalShakeTime);
    }
}
