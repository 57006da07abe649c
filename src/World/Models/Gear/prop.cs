using Vantor.Engine;

namespace Halvik;

/// <summary>Turns the propeller of a lure: at once when the lure is pulled, and slower and slower afterwards.</summary>
public sealed class @prop : Component
{
    LureAnimation? animation;

    public required SceneObject propeller { get; init; }
    public float SpeedMultiplier { get; init; } = 10;

    /// <summary>The part of its speed that the propeller loses in a second.</summary>
    public float DecaySpeed { get; init; } = .25f;
    public float CurrentSpeed { get; private set; }

    protected override void OnCreate() => animation = Get<LureAnimation>();

    protected override void OnUpdate()
    {
        CurrentSpeed =
            animation!.DecayingSpeed < 1 ? Maths.MoveTowards(CurrentSpeed, animation.DecayingSpeed, DecaySpeed * Clock.DeltaTime) : 1;
        propeller.Transform.LocalRotation *= Maths.Yaw(CurrentSpeed * animation.VelocityMultiplier * SpeedMultiplier * Clock.DeltaTime);
    }
}
