using System.Numerics;
using Vantor.Engine;

namespace Halvik.Desktop;

/// <summary>
/// The way of one actor through a film: a smooth curve through its keys that never overshoots one. It rests at the last.
/// `Facing` is 1 for looking right and -1 for looking left; in between the actor turns.
/// </summary>
sealed class Route(params (float Time, float X, float Y, float Facing)[] keys)
{
    public Vector2 At(float time) => Sample(time).AsVector2();

    public Vector2 VelocityAt(float time) => (At(time + .05f) - At(time - .05f)) * 10;

    /// <summary>Which way the actor looks. Turns are quick, however far their keys lie apart.</summary>
    public float FacingAt(float time) => Math.Clamp(Sample(time).Z * 2.5f, -1, 1);

    Vector3 Sample(float time)
    {
        var from = 0;
        while (from < keys.Length - 2 && time >= keys[from + 1].Time)
            from++;
        var length = keys[from + 1].Time - keys[from].Time;
        var u = Maths.Clamp01((time - keys[from].Time) / length);
        var rest = 1 - u;
        return Vector3.Lerp(Value(from), Value(from + 1), Maths.SmoothStep(u))
            + (Slope(from) * rest - Slope(from + 1) * u) * (u * rest * length);
    }

    Vector3 Value(int key) => new(keys[key].X, keys[key].Y, keys[key].Facing);

    Vector3 Slope(int key)
    {
        if (key == 0 || key == keys.Length - 1)
            return default;
        var (before, after) = (Chord(key - 1), Chord(key));
        return new(Mean(before.X, after.X), Mean(before.Y, after.Y), Mean(before.Z, after.Z));

        Vector3 Chord(int from) => (Value(from + 1) - Value(from)) / (keys[from + 1].Time - keys[from].Time);
        static float Mean(float a, float b) => a * b > 0 ? 2 * a * b / (a + b) : 0;
    }
}
