/*
 * Sways an object around the local pose it has when this is created, so it should be added only
 * after the object has reached its place and its final parent.
 */
using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>Keeps a fish near where it has come to rest: it drifts, looks about, and now and then turns round.</summary>
public sealed class Hovering : Component
{
    const float SecondsBetweenTurns = 13,
        TurnSeconds = 1.8f;

    Pose rest;
    float time;

    protected override void OnCreate() => rest = new(Transform.LocalPosition, Transform.LocalRotation, Transform.LocalScale);

    protected override void OnUpdate()
    {
        time += Clock.DeltaTime;
        // Fades the sway in over 1.5 seconds, as the pitch starts at its full -2.5 degrees and
        // would otherwise jump.
        var settled = Maths.SmoothRamp(0, 1.5f, time);
        // Counts half turns: 0 until 11.2 seconds, then rising to 1 at 13, where the whole part
        // takes over from the ramp without a jump.
        var turns =
            MathF.Floor(time / SecondsBetweenTurns)
            + Maths.SmoothRamp(SecondsBetweenTurns - TurnSeconds, SecondsBetweenTurns, time % SecondsBetweenTurns);
        var drift = new Vector3(0, MathF.Sin(time * 1.1f) * .022f, MathF.Sin(time * .63f) * .04f);
        var (pitch, yaw) = (MathF.Cos(time * 1.1f) * -2.5f, MathF.Sin(time * .8f) * 11);
        Transform.LocalPosition = rest.Position + drift * settled;
        Transform.LocalRotation = rest.Rotation * Maths.Euler(pitch * settled, yaw * settled + turns * 180, 0);
    }
}
