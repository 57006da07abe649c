using Vantor.Engine;

namespace Halvik;

/// <summary>Soft random patterns, computed once and read from a table that repeats every 32 units.</summary>
public static class Grain
{
    const int Size = 512,
        PerUnit = 16;
    static readonly float[] Table = Make();

    /// <summary>0..1, mostly near a half; a new unit brings a new value.</summary>
    public static float At(float x, float y, int seed)
    {
        x = (x + seed * 7.31f) * PerUnit;
        y = (y + seed * 3.77f) * PerUnit;
        float floorX = MathF.Floor(x),
            floorY = MathF.Floor(y),
            fx = x - floorX,
            fy = y - floorY;
        int left = (int)floorX & Size - 1,
            right = left + 1 & Size - 1,
            top = ((int)floorY & Size - 1) * Size,
            bottom = (top + Size) & (Size * Size - 1);
        var upper = Table[top + left] + (Table[top + right] - Table[top + left]) * fx;
        var lower = Table[bottom + left] + (Table[bottom + right] - Table[bottom + left]) * fx;
        return upper + (lower - upper) * fy;
    }

    /// <summary>A random number for a cell of a grid, 0..1.</summary>
    public static float Hash(int x, int y, int seed) => (Noise.Bits(x, y, seed) & 0xffff) / 65535f;

    static float[] Make()
    {
        var table = new float[Size * Size];
        for (var y = 0; y < Size; y++)
        for (var x = 0; x < Size; x++)
        {
            float u = (float)x / PerUnit,
                v = (float)y / PerUnit;
            table[y * Size + x] = Layer(u, v, 1, 32) * .55f + Layer(u * 2, v * 2, 2, 64) * .3f + Layer(u * 4, v * 4, 3, 128) * .15f;
        }
        return table;
    }

    /// <summary>Slopes in random directions rather than random heights: no squares show.</summary>
    static float Layer(float x, float y, int seed, int period)
    {
        int ix = (int)x,
            iy = (int)y;
        float fx = x - ix,
            fy = y - iy;
        var (sx, sy) = (Maths.SmoothStep(fx), Maths.SmoothStep(fy));
        var value = float.Lerp(float.Lerp(Slope(0, 0), Slope(1, 0), sx), float.Lerp(Slope(0, 1), Slope(1, 1), sx), sy);
        return Math.Clamp(.5f + value * .95f, 0, 1);

        float Slope(int right, int down)
        {
            var (sin, cos) = MathF.SinCos(Hash((ix + right) % period, (iy + down) % period, seed) * MathF.Tau);
            return cos * (fx - right) + sin * (fy - down);
        }
    }
}
