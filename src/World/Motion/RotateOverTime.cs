using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>Turns without end; degrees a second about each axis.</summary>
public sealed class RotateOverTime : Component
{
    public Vector3 Rotation { get; set; }

    protected override void OnUpdate()
    {
        var turn = Rotation * Clock.DeltaTime;
        Transform.LocalRotation *= Maths.Euler(turn.X, turn.Y, turn.Z);
    }
}
