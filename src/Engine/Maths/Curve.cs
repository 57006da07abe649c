/*
 * Evaluates a value over time by cubic Hermite interpolation between keys. The constructor sorts
 * the keys by time, and Duration and the search in Evaluate both rely on that order.
 */
namespace Vantor.Engine;

public readonly record struct CurveKey(float Time, float Value, float InTangent = 0, float OutTangent = 0);

/// <summary>A smooth curve through keys; before the first and after the last key it stays level, unless it repeats.</summary>
public sealed class Curve
{
    readonly List<CurveKey> keys;

    /// <summary>
    /// The sort is stable, so keys with equal times keep the order given, which allows a sudden
    /// jump from one value to the next.
    /// </summary>
    public Curve(params IEnumerable<CurveKey> keys) => this.keys = [.. keys.OrderBy(key => key.Time)];

    /// <summary>Whether the curve begins again at its end, for ever.</summary>
    public bool Repeats { get; init; }

    public IReadOnlyList<CurveKey> Keys => keys;
    /// <summary>
    /// Counted from time 0, not from the first key: keys at 1 and 3 give 3, and a repeating curve
    /// stays level from 0 to 1 in each round.
    /// </summary>
    public float Duration => keys.Count == 0 ? 0 : keys[^1].Time;

    public static Curve Linear(float fromTime, float from, float toTime, float to)
    {
        // Equal times would divide by zero. Using the slope as both tangents makes the cubic a
        // straight line: from 0 to 10 over 2 seconds the slope is 5, and time 1 gives 1.25 + 5 -
        // 1.25 = 5.
        var slope = toTime == fromTime ? 0 : (to - from) / (toTime - fromTime);
        return new Curve(new CurveKey(fromTime, from, slope, slope), new CurveKey(toTime, to, slope, slope));
    }

    /// <summary>A curve between two keys that starts and ends level.</summary>
    public static Curve EaseInOut(float fromTime, float from, float toTime, float to) =>
        new(new CurveKey(fromTime, from), new CurveKey(toTime, to));

    public static Curve Constant(float value) => new(new CurveKey(0, value));

    public float Evaluate(float time)
    {
        if (keys.Count == 0)
            return 0;
        if (Repeats && Duration > 0)
            time = Maths.Repeat(time, Duration);
        if (time <= keys[0].Time)
            return keys[0].Value;
        if (time >= keys[^1].Time)
            return keys[^1].Value;
        var at = 1;
        // The checks above leave a time strictly between first and last key, so the search ends
        // within the list.
        while (keys[at].Time < time)
            at++;
        var (a, b) = (keys[at - 1], keys[at]);
        var span = b.Time - a.Time;
        if (span <= 0)
            return b.Value;
        // An infinite tangent marks a step: the earlier value holds instead of being blended.
        if (float.IsInfinity(a.OutTangent) || float.IsInfinity(b.InTangent))
            return a.Value;
        var t = (time - a.Time) / span;
        float t2 = t * t,
            t3 = t2 * t;
        // Tangents are slopes per unit of time, so they are scaled by the span to fit t, which
        // runs from 0 to 1.
        return (2 * t3 - 3 * t2 + 1) * a.Value
            + (t3 - 2 * t2 + t) * span * a.OutTangent
            + (-2 * t3 + 3 * t2) * b.Value
            + (t3 - t2) * span * b.InTangent;
    }
}
