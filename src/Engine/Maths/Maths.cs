using System.Numerics;
using System.Runtime.CompilerServices;

namespace Vantor.Engine;

/// <summary>Small maths that games ask for every day. Angles in degrees.</summary>
public static class Maths
{
    public const float ToRadians = MathF.PI / 180;
    public const float ToDegrees = 180 / MathF.PI;

    public static float Clamp01(float value) => Math.Clamp(value, 0, 1);

    public static float Lerp(float from, float to, float t) => from + (to - from) * Clamp01(t);

    public static float LerpUnclamped(float from, float to, float t) => from + (to - from) * t;

    public static float InverseLerp(float from, float to, float value) => from == to ? 0 : Clamp01((value - from) / (to - from));

    public static Vector3 Lerp(Vector3 from, Vector3 to, float t) => Vector3.Lerp(from, to, Clamp01(t));

    /// <summary>Smoothstep: 0..1, slow at both ends.</summary>
    public static float SmoothStep(float t)
    {
        t = Clamp01(t);
        return t * t * (3 - 2 * t);
    }

    /// <summary>Like `Lerp`, slow at both ends.</summary>
    public static float SmoothStep(float from, float to, float t) => from + (to - from) * SmoothStep(t);

    /// <summary>Goes smoothly from 0 to 1 while the value goes from one edge to the other, as `smoothstep` does in a shader.</summary>
    public static float SmoothRamp(float fromEdge, float toEdge, float value) => SmoothStep((value - fromEdge) / (toEdge - fromEdge));

    /// <summary>Draws a number between two others.</summary>
    public static float Between(this Random random, float from, float to) => from + (to - from) * random.NextSingle();

    public static float MoveTowards(float from, float to, float step) =>
        MathF.Abs(to - from) <= step ? to : from + MathF.Sign(to - from) * step;

    public static Vector2 MoveTowards(Vector2 from, Vector2 to, float step)
    {
        var way = to - from;
        var length = way.Length();
        return length <= step || length == 0 ? to : from + way * (step / length);
    }

    public static Vector3 MoveTowards(Vector3 from, Vector3 to, float step)
    {
        var way = to - from;
        var length = way.Length();
        return length <= step || length == 0 ? to : from + way * (step / length);
    }

    /// <summary>Value modulo length, never negative.</summary>
    public static float Repeat(float value, float length) => Math.Clamp(value - MathF.Floor(value / length) * length, 0, length);

    public static float PingPong(float value, float length) => length - MathF.Abs(Repeat(value, length * 2) - length);

    /// <summary>The shortest way from one angle to another, -180..180.</summary>
    public static float DeltaAngle(float from, float to)
    {
        var delta = Repeat(to - from, 360);
        return delta > 180 ? delta - 360 : delta;
    }

    /// <summary>Rounds to the nearest whole number; halves go to the even neighbour.</summary>
    public static int RoundToInt(float value) => (int)MathF.Round(value, MidpointRounding.ToEven);

    /// <summary>Critically damped approach: never overshoots, whatever the frame rate.</summary>
    public static Vector3 SmoothDamp(Vector3 current, Vector3 target, ref Vector3 velocity, float smoothTime, float deltaTime)
    {
        var omega = 2 / MathF.Max(0.0001f, smoothTime);
        var x = omega * deltaTime;
        var decay = 1 / (1 + x + 0.48f * x * x + 0.235f * x * x * x);
        var change = current - target;
        var push = (velocity + omega * change) * deltaTime;
        velocity = (velocity - omega * push) * decay;
        var result = target + (change + push) * decay;
        if (Vector3.Dot(target - current, result - target) <= 0)
            return result;
        velocity = Vector3.Zero;
        return target;
    }

    public static float SmoothDamp(float current, float target, ref float velocity, float smoothTime, float deltaTime)
    {
        var along = velocity * Vector3.UnitX;
        var result = SmoothDamp(current * Vector3.UnitX, target * Vector3.UnitX, ref along, smoothTime, deltaTime);
        velocity = along.X;
        return result.X;
    }

    public static float SmoothDampAngle(float current, float target, ref float velocity, float smoothTime, float deltaTime) =>
        SmoothDamp(current, current + DeltaAngle(current, target), ref velocity, smoothTime, deltaTime);

    public static float Angle(Vector3 a, Vector3 b)
    {
        var lengths = MathF.Sqrt(a.LengthSquared() * b.LengthSquared());
        return lengths < 1e-15f ? 0 : MathF.Acos(Math.Clamp(Vector3.Dot(a, b) / lengths, -1, 1)) * ToDegrees;
    }

    public static float Angle(Quaternion a, Quaternion b)
    {
        var dot = MathF.Min(MathF.Abs(Quaternion.Dot(a, b)), 1);
        return dot > 1 - 1e-6f ? 0 : MathF.Acos(dot) * 2 * ToDegrees;
    }

    /// <summary>
    /// The rotation of three angles in degrees. Yaw turns clockwise seen from above, pitch down, roll counter-clockwise;
    /// applied roll, pitch, yaw.
    /// </summary>
    public static Quaternion Euler(float pitch, float yaw, float roll) =>
        Quaternion.CreateFromYawPitchRoll(yaw * ToRadians, pitch * ToRadians, roll * ToRadians);

    public static Quaternion Yaw(float yaw) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, yaw * ToRadians);

    /// <summary>The angles of a rotation: pitch, yaw and roll, each in 0..360.</summary>
    public static Vector3 ToEuler(Quaternion q)
    {
        var forward = Vector3.Transform(Vector3.UnitZ, q);
        var pitch = MathF.Asin(Math.Clamp(-forward.Y, -1, 1));
        var flat = MathF.Abs(forward.Y) < 0.99999f;
        var right = Vector3.Transform(Vector3.UnitX, q);
        var yaw = flat ? MathF.Atan2(forward.X, forward.Z) : MathF.Atan2(-right.Z, right.X);
        var roll = flat ? MathF.Atan2(right.Y, Vector3.Transform(Vector3.UnitY, q).Y) : 0;
        return new Vector3(Repeat(pitch * ToDegrees, 360), Repeat(yaw * ToDegrees, 360), Repeat(roll * ToDegrees, 360));
    }

    /// <summary>
    /// The rotation that looks along a direction. Safe when that is straight up or down, and the identity for no direction.
    /// </summary>
    public static Quaternion LookRotation(Vector3 forward, Vector3 up)
    {
        if (forward.LengthSquared() < 1e-12f)
            return Quaternion.Identity;
        var z = Vector3.Normalize(forward);
        var x = Vector3.Cross(up, z);
        if (x.LengthSquared() < 1e-8f)
            x = Vector3.Cross(MathF.Abs(z.Y) > 0.9f ? Vector3.UnitZ * -MathF.Sign(z.Y) : Vector3.UnitY, z);
        x = Vector3.Normalize(x);
        var y = Vector3.Cross(z, x);
        return Quaternion.Normalize(
            Quaternion.CreateFromRotationMatrix(new Matrix4x4(x.X, x.Y, x.Z, 0, y.X, y.Y, y.Z, 0, z.X, z.Y, z.Z, 0, 0, 0, 0, 1))
        );
    }

    public static Quaternion LookRotation(Vector3 forward) => LookRotation(forward, Vector3.UnitY);

    public static Quaternion RotateTowards(Quaternion from, Quaternion to, float degrees)
    {
        var angle = Angle(from, to);
        return angle <= degrees ? to : Quaternion.Slerp(from, to, degrees / angle);
    }

    /// <summary>Turns a direction by at most `radians` and changes its length by at most `lengthStep`.</summary>
    public static Vector3 RotateTowards(Vector3 from, Vector3 to, float radians, float lengthStep)
    {
        var (a, b) = (from.Length(), to.Length());
        if (a < 1e-6f || b < 1e-6f)
            return MoveTowards(from, to, lengthStep);
        var (fromWay, toWay) = (from / a, to / b);
        var angle = MathF.Acos(Math.Clamp(Vector3.Dot(fromWay, toWay), -1, 1));
        var way = toWay;
        if (angle > radians)
        {
            var axis = Vector3.Cross(fromWay, toWay);
            if (axis.LengthSquared() < 1e-10f)
                axis = Vector3.Cross(fromWay, MathF.Abs(fromWay.Y) < 0.9f ? Vector3.UnitY : Vector3.UnitX);
            way = Vector3.Transform(fromWay, Quaternion.CreateFromAxisAngle(Vector3.Normalize(axis), radians));
        }
        return way * MoveTowards(a, b, lengthStep);
    }

    /// <summary>The quadratic curve from a to c that leans towards b.</summary>
    public static Vector3 Bezier(Vector3 a, Vector3 b, Vector3 c, float t)
    {
        var s = 1 - t;
        return a * (s * s) + b * (2 * s * t) + c * (t * t);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static bool Approximately(float a, float b) =>
        MathF.Abs(b - a) < MathF.Max(1e-6f * MathF.Max(MathF.Abs(a), MathF.Abs(b)), float.Epsilon * 8);
}
