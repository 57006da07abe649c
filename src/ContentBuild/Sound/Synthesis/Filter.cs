namespace Halvik.Content.Sound;

/// <summary>
/// Shapes the colour of a sound: lp and hp cut above and below, bp keeps a band, pk lifts one, hs and ls lift one side.
/// In a loop the end runs first, so that the filter's memory fits the start.
/// </summary>
static class Filter
{
    const int Rate = Stereo.Rate,
        Warmup = Rate / 2;

    public static bool IsFilter(string key) => key is "lp" or "hp" or "bp" or "pk" or "hs" or "ls";

    /// <summary>`sway` moves the cutoff by up to that many octaves along a slow curve.</summary>
    public static void Apply(
        float[] samples,
        string kind,
        Glide cutoff,
        double sharpness,
        double decibels,
        bool loop,
        float[]? curve = null,
        double sway = 0
    )
    {
        var a = Math.Pow(10, decibels / 40);
        double a1 = 0,
            a2 = 0,
            a3 = 0,
            m0 = 0,
            m1 = 0,
            m2 = 0,
            s1 = 0,
            s2 = 0;
        var moves = !cutoff.IsSteady || (curve != null && sway != 0);
        var begin = loop ? -Math.Min(Warmup, samples.Length) : 0;
        Tune(0);
        for (var i = begin; i < samples.Length; i++)
        {
            if (moves && (i & 15) == 0)
                Tune(i < 0 ? i + samples.Length : i);
            var v0 = samples[i < 0 ? i + samples.Length : i];
            var v3 = v0 - s2;
            var v1 = a1 * s1 + a2 * v3;
            var v2 = s2 + a2 * s1 + a3 * v3;
            s1 = 2 * v1 - s1;
            s2 = 2 * v2 - s2;
            if (i >= 0)
                samples[i] = (float)(m0 * v0 + m1 * v1 + m2 * v2);
        }

        void Tune(int i)
        {
            var frequency = cutoff.At(i / (double)Rate);
            if (curve != null)
                frequency *= Math.Pow(2, sway * curve[i]);
            var g = Math.Tan(Math.PI * Math.Clamp(frequency, 10, Rate * .47) / Rate);
            if (kind == "hs")
                g *= Math.Sqrt(a);
            else if (kind == "ls")
                g /= Math.Sqrt(a);
            var k = kind == "pk" ? 1 / (sharpness * a) : 1 / sharpness;
            a1 = 1 / (1 + g * (g + k));
            a2 = g * a1;
            a3 = g * a2;
            (m0, m1, m2) = kind switch
            {
                "lp" => (0, 0, 1),
                "hp" => (1, -k, -1),
                "bp" => (0, k, 0),
                "pk" => (1, k * (a * a - 1), 0),
                "hs" => (a * a, k * (1 - a) * a, 1 - a * a),
                "ls" => (1, k * (a - 1), a * a - 1),
                _ => throw new FormatException($"{kind} is not a filter."),
            };
        }
    }
}
