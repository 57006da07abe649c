using System.Buffers.Binary;

namespace Vantor.Util;

/// <summary>Evenly distributed 64-bit numbers. Each takes exactly 8 random bytes, on which seeded schedules rely.</summary>
public static class RandomExtensionMethods
{
    /// <summary>A number from `min` up to but not including `max`.</summary>
    public static long NextLong(this Random generator, long min, long max)
    {
        if (min >= max)
            throw new ArgumentOutOfRangeException(nameof(max), "max must be > min!");
        var range = unchecked((ulong)(max - min));
        // Values above the last whole copy of the range would make its small numbers more likely.
        var limit = ulong.MaxValue - (ulong.MaxValue % range + 1) % range;
        var bytes = new byte[8];
        ulong value;
        do
        {
            generator.NextBytes(bytes);
            value = BinaryPrimitives.ReadUInt64LittleEndian(bytes);
        } while (value > limit);
        return unchecked(min + (long)(value % range));
    }

    public static long NextLong(this Random generator, long max) => generator.NextLong(0, max);

    public static long NextLong(this Random generator) => generator.NextLong(long.MinValue, long.MaxValue);
}
