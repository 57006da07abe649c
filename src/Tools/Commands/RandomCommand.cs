/*
 * Prints a run of numbers from one of two seeded generators, one a line, so that sequences can be
 * compared. The count takes digits only, so it cannot be negative, and 0 prints nothing.
 */
using System.Globalization;
using Vantor.Util;

namespace Halvik.Tools;

static class RandomCommand
{
    public static int Run(string[] args)
    {
        if (
            args is not ["java" or "platform", var seedText, var countText]
            || !long.TryParse(seedText, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var seed)
            || !int.TryParse(countText, NumberStyles.None, CultureInfo.InvariantCulture, out var count)
        )
            throw new UsageException("Usage: ./tool random java|platform SEED COUNT, with whole numbers");
        // The java generator takes any long, the platform's only an int: 2147483648 would wrap to
        // -2147483648 in the cast and is refused here.
        if (args[0] == "platform" && seed != (int)seed)
            throw new UsageException($"The platform's generator takes seeds from {int.MinValue} to {int.MaxValue}.");

        Func<int> draw = args[0] == "java" ? new JavaRandom(seed).NextInt : new Random((int)seed).Next;
        using var output = new StreamWriter(Console.OpenStandardOutput());
        for (var i = 0; i < count; i++)
            output.WriteLine(draw().ToString(CultureInfo.InvariantCulture));
        return 0;
    }
}
