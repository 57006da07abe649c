namespace Halvik;

/// <summary>
/// A smooth line along a body, given as pairs of place and height in hundredths of the body's length.
/// It runs over the square root of the place, which makes snouts come out round.
/// </summary>
public sealed class Outline
{
    readonly float[] at,
        height,
        slope;

    public Outline(params float[] pairs)
    {
        if (pairs.Length < 4 || pairs.Length % 2 != 0)
            throw new FormatException("An outline is made of pairs: place, height, place, height …");
        var count = pairs.Length / 2;
        (at, height, slope) = (new float[count], new float[count], new float[count]);
        for (var i = 0; i < count; i++)
            (at[i], height[i]) = (MathF.Sqrt(pairs[2 * i] / 100), pairs[2 * i + 1] / 100);
        for (var i = 0; i < count; i++)
        {
            var before = Rise(Math.Max(i - 1, 0));
            var after = Rise(Math.Min(i, count - 2));
            // The harmonic mean keeps the line between its points.
            slope[i] = before * after <= 0 ? 0 : 2 * before * after / (before + after);
        }
        slope[0] = Rise(0) * 2;

        float Rise(int i) =>
            at[i + 1] > at[i]
                ? (height[i + 1] - height[i]) / (at[i + 1] - at[i])
                : throw new FormatException("The places of an outline must grow.");
    }

    /// <summary>The height at a place, both in body lengths.</summary>
    public float this[float place]
    {
        get
        {
            var q = MathF.Sqrt(Math.Clamp(place, 0, 1));
            var i = 0;
            while (i < at.Length - 2 && q > at[i + 1])
                i++;
            var span = at[i + 1] - at[i];
            float t = (q - at[i]) / span,
                t2 = t * t,
                t3 = t2 * t;
            return (2 * t3 - 3 * t2 + 1) * height[i]
                + (t3 - 2 * t2 + t) * span * slope[i]
                + (3 * t2 - 2 * t3) * height[i + 1]
                + (t3 - t2) * span * slope[i + 1];
        }
    }
}
