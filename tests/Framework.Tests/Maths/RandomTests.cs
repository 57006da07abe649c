/*
 * Fixes the exact behaviour of the random helpers: the Java generator's sequence, long draws from
 * System.Random, and numbers computed from a seed and an index. Several checks compare generator
 * states, because an extra or missing draw would shift whatever is drawn afterwards.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public class RandomTests : CleanTest
{
    static T[] Three<T>(Func<T> draw) => [draw(), draw(), draw()];

    [Fact]
    public void TheJavaSequence()
    {
        Assert.Equal([-1170105035, 234785527, -1360544799], Three(new JavaRandom(42).NextInt));
        Assert.Equal([-1155484576, -723955400, 1033096058], Three(new JavaRandom(0).NextInt));
        // The generator keeps 48 bits of the seed, so bit 50 is lost and the sequence equals that
        // of seed 0.
        Assert.Equal([-1155484576, -723955400, 1033096058], Three(new JavaRandom(1L << 50).NextInt));
        Assert.Equal(-5025562857975149833, new JavaRandom(42).NextLong());

        var ten = new JavaRandom(42);
        Assert.Equal([0, 3, 8], Three(() => ten.NextInt(10)));
        var sixteen = new JavaRandom(12345);
        Assert.Equal([5, 8, 14], Three(() => sixteen.NextInt(16)));
        Assert.Equal("n must be positive", Assert.Throws<ArgumentException>(() => ten.NextInt(0)).Message);
        // The refused call with 0 used up no number: the sequence simply goes on.
        Assert.Equal([4, 0], new[] { ten.NextInt(10), ten.NextInt(10) });
    }

    [Fact]
    public void LongDrawsTakeEightBytes()
    {
        var (generator, other) = (new Random(7), new Random(7));
        Assert.Equal(0, generator.NextLong(0, 1));
        // Brings the twin to the same state: eight bytes are drawn even when 0 is the one possible
        // result. The refused range must draw nothing, or the next numbers would differ.
        other.NextBytes(new byte[8]);
        Assert.StartsWith("max must be > min!", Assert.Throws<ArgumentOutOfRangeException>(() => generator.NextLong(5, 5)).Message);
        Assert.Equal(other.Next(), generator.Next());
        for (var i = 0; i < 1000; i++)
            Assert.InRange(generator.NextLong(-3, 4), -3, 3);
    }

    [Fact]
    public void PrescribedNumbersLeaveTheGameUndisturbed()
    {
        GlobalRandom.Seed(5);
        var expected = GlobalRandom.Value;
        GlobalRandom.Seed(5);
        var first = NumberUtil.PrescribedRandom(9, 0);
        // An index of -1 gives the same number as 0.
        Assert.Equal(first, NumberUtil.PrescribedRandom(9, -1));
        Assert.NotEqual(first, NumberUtil.PrescribedRandom(9, 1));
        // The first value after seeding is unchanged, so the calls in between did not touch the
        // global generator.
        Assert.Equal(expected, GlobalRandom.Value);
    }
}
