using Vantor.Engine;

namespace Vantor.Util;

public static class NumberUtil
{
    /// <summary>The truth test of expressions: not-a-number is false.</summary>
    public static bool IsNonZero(double value) => value != 0 && !double.IsNaN(value);

    public static double ZeroForNaN(double value) => double.IsNaN(value) ? 0 : value;

    public static uint GetUnsignedInt(int x) => unchecked((uint)x);

    public static ulong GetUnsignedLong(long x) => unchecked((ulong)x);

    /// <summary>A random number, 0 to 1, that is always the same for a seed and a step. The global generator is left as it was.</summary>
    public static float PrescribedRandom(int seed, int step)
    {
        var before = GlobalRandom.State;
        GlobalRandom.Seed(seed);
        var value = GlobalRandom.Value;
        for (var i = 0; i < step; i++)
            value = GlobalRandom.Value;
        GlobalRandom.State = before;
        return value;
    }
}
