using System.Numerics;
using Vantor.Engine;

/// <summary>Sways a fish that hangs on the line. Several of these components add up.</summary>
public sealed class RotateFishOnLine : Component
{
    float time,
        angle;
    Quaternion applied = Quaternion.Identity;

    /// <summary>The number of swings a second, and the degrees to each side.</summary>
    public float Frequency { get; init; } = 1;
    public float Magnitude { get; init; } = 45;

    public Quaternion AppliedRotation => applied;

    protected override void OnLateUpdate()
    {
        time += Clock.DeltaTime;
        var before = angle;
        angle = MathF.Sin(MathF.Tau * Frequency * time) * Magnitude;
        Get<FishStaging>()?.Sway += angle - before;
        var sway = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle * Maths.ToRadians);
        Transform.LocalRotation = Transform.LocalRotation * Quaternion.Inverse(applied) * sway;
        applied = sway;
    }
}
