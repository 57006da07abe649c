using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>Rocks the aiming camera as a boat at sea does.</summary>
[LateOrder(LateStep.CameraShake)]
public sealed class SaltwaterCameraSway : Component
{
    static readonly Curve Still = Curve.Constant(0);

    /// <summary>The camera's pitch in degrees over time; at speed 1 the time is in seconds.</summary>
    public Curve xTilt { get; init; } = Still;
    public Curve yTilt { get; init; } = Still;
    public Curve zTilt { get; init; } = Still;
    public float amplitude { get; init; } = 1;
    public float speed { get; init; } = 1;

    Quaternion baseRotation;
    float phase;

    protected override void OnCreate() => UpdateBaseRotation();

    protected override void OnEnable()
    {
        if (speed <= 0)
            Enabled = false;
    }

    protected override void OnLateUpdate()
    {
        phase += Clock.DeltaTime * speed;
        Transform.Rotation =
            baseRotation
            * Maths.Euler(xTilt.Evaluate(phase) * amplitude, yTilt.Evaluate(phase) * amplitude, zTilt.Evaluate(phase) * amplitude);
    }

    public void UpdateBaseRotation() => baseRotation = Transform.Rotation;

    public void ResetToBaseRotation() => Transform.Rotation = baseRotation;
}
