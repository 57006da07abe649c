using System.Numerics;
using Vantor.Engine;

namespace Halvik;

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

    protected override void OnUpdate()
    {
        time += Clock.DeltaTime;
        var before = angle;
        angle = MathF.Sin(MathF.Tau * Frequency * time) * Magnitude;
        var staging = Get<FishStaging>();
        staging?.Sway += angle - before;
        // Whoever shows a catch turns it as a whole, and reads `VisibleSway` for that.
        if (staging is { Role: FishStaging.Part.Shown })
            return;
        var sway = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angle * Maths.ToRadians);
        Transform.LocalRotation = Transform.LocalRotation * Quaternion.Inverse(applied) * sway;
        applied = sway;
    }
}
