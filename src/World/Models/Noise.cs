using Vantor.Engine;

namespace Halvik;

/// <summary>Smooth random fields that are the same on every run.</summary>
public static class Noise
{
    /// <summary>A random number in 0..1 for a pair of whole numbers, the same on every run.</summary>
    public static float Hash(int x, int y, int seed = 0) => (Bits(x, y, seed) & 0xffffff) / 16777216f;

    /// <summary>32 random bits for a pair of whole numbers, the same on every run.</summary>
    public static uint Bits(int x, int y, int seed)
    {
        var h = (uint)(x * 374761393 + y * 668265263 + seed * 974634777);
        h = (h ^ (h >> 13)) * 1274126177u;
        return h ^ (h >> 16);
    }

    /// <summary>Soft hills between 0 and 1, one to a unit. With a period the field repeats after that many units.</summary>
    public static float Smooth(float x, float y, int seed = 0, int period = 0)
    {
        var (xi, yi) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        var (fx, fy) = (x - xi, y - yi);
        fx = Maths.SmoothStep(fx);
        fy = Maths.SmoothStep(fy);
        var (x0, x1, y0, y1) = (Wrap(xi), Wrap(xi + 1), Wrap(yi), Wrap(yi + 1));
        var (a, b, c, d) = (Hash(x0, y0, seed), Hash(x1, y0, seed), Hash(x0, y1, seed), Hash(x1, y1, seed));
        return a + (b - a) * fx + (c - a) * fy + (a - b - c + d) * fx * fy;

        int Wrap(int at) => period > 0 ? (at % period + period) % period : at;
    }

    /// <summary>Soft hills over a square from 0 to 1 that fits to itself: so many to each side.</summary>
    public static float SmoothField(float x, float y, int columns, int rows, int seed)
    {
        (x, y) = (x * columns, y * rows);
        var (xi, yi) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        var (fx, fy) = (Maths.SmoothRamp(0, 1, x - xi), Maths.SmoothRamp(0, 1, y - yi));
        var (x0, x1, y0, y1) = (Wrap(xi, columns), Wrap(xi + 1, columns), Wrap(yi, rows), Wrap(yi + 1, rows));
        return float.Lerp(
            float.Lerp(Hash(x0, y0, seed), Hash(x1, y0, seed), fx),
            float.Lerp(Hash(x0, y1, seed), Hash(x1, y1, seed), fx),
            fy
        );

        static int Wrap(int at, int period) => (at % period + period) % period;
    }

    /// <summary>Hills upon hills; about 0.45 in the middle.</summary>
    public static float Fractal(float x, float y, int seed = 0, int octaves = 4)
    {
        float sum = 0,
            part = .5f;
        for (var i = 0; i < octaves; i++)
        {
            sum += part * Smooth(x, y, seed + i);
            (x, y, part) = (x * 2.03f, y * 2.03f, part * .5f);
        }
        return sum;
    }
}
