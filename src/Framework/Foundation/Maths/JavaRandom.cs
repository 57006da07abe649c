namespace Vantor.Util;

/// <summary>The published 48-bit linear congruential generator: the same numbers as every other program that follows it.</summary>
public class JavaRandom
{
    const long Multiplier = 0x5DEECE66D,
        Addend = 0xB,
        Mask = (1L << 48) - 1;

    protected long Seed;

    public JavaRandom(long seed) => SetSeed(seed);

    public void SetSeed(long seed) => Seed = (seed ^ Multiplier) & Mask;

    protected int Next(int bits)
    {
        Seed = unchecked(Seed * Multiplier + Addend) & Mask;
        return unchecked((int)(Seed >> (48 - bits)));
    }

    public int NextInt() => Next(32);

    /// <summary>A number from 0 up to but not including n.</summary>
    public int NextInt(int n)
    {
        if (n <= 0)
            throw new ArgumentException("n must be positive");
        if ((n & -n) == n)
            return (int)((long)n * Next(31) >> 31);
        int bits,
            value;
        do
        {
            bits = Next(31);
            value = bits % n;
        } while (unchecked(bits - value + (n - 1)) < 0);
        return value;
    }

    public long NextLong() => unchecked(((long)Next(32) << 32) + Next(32));
}
