/*
 * Checks the numeric helpers against known values: gamma function, rounding, double versions of
 * the usual range functions, sums and combinations, quadratic roots, small curve and vector
 * functions, and normally distributed numbers. Many cases sit on the edges, such as overflow,
 * division by zero, reversed bounds and empty input, and so fix what callers get there.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public class MathTests : CleanTest
{
    /// <summary>
    /// Gamma(n) is (n - 1)!, so 5 gives 24. At 172 the result exceeds the range of a double and
    /// becomes infinity; zero and negative numbers give NaN.
    /// </summary>
    [Theory]
    [InlineData(5, 24)]
    [InlineData(1, 1)]
    [InlineData(0.5, 1.7724538509055161)]
    [InlineData(0.0005, 1999.4229508759956)]
    [InlineData(11.9, 31279623.92138624)]
    [InlineData(20, 121645100408832000)]
    [InlineData(172, double.PositiveInfinity)]
    [InlineData(0, double.NaN)]
    [InlineData(-1, double.NaN)]
    [InlineData(double.NaN, double.NaN)]
    public void Gamma(double x, double expected)
    {
        var gamma = MathUtilities.Gamma(x);
        // Equals covers NaN and infinity, for which the ratio would be NaN. Finite values are
        // compared by relative error, since they range from 1 to over 10^17.
        Assert.True(gamma.Equals(expected) || Math.Abs(gamma / expected - 1) < 1e-13, $"{gamma}");
        if (x > 1 && double.IsFinite(expected))
            Assert.Equal(Math.Log(expected), MathUtilities.LogGamma(x), 1e-12);
    }

    [Fact]
    public void LogGammaOfLargeNumbers() => Assert.Equal(359.13420536957540, MathUtilities.LogGamma(100), 1e-10);

    /// <summary>
    /// Halves go to the even multiple, not the even number: 7.5 / 5 = 1.5 becomes 2 and 12.5 / 5 =
    /// 2.5 becomes 2 as well, so both give 10.
    /// </summary>
    [Theory]
    [InlineData(2.5, 1, 2)]
    [InlineData(3.5, 1, 4)]
    [InlineData(-2.5, 1, -2)]
    [InlineData(-3.5, 1, -4)]
    [InlineData(2.4999, 1, 2)]
    [InlineData(7.5, 5, 10)]
    [InlineData(12.5, 5, 10)]
    [InlineData(13, 5, 15)]
    public void RoundsHalvesToTheEvenMultiple(double number, double step, double expected)
    {
        Assert.Equal(expected, MathUtilities.RoundMultiple(number, step));
        Assert.Equal(expected / step, Mathd.RoundToInt(number / step));
    }

    [Fact]
    public void DoublePrecision()
    {
        // The wave has a period of 4: 7 leaves 3, which is folded back to 1, and -1 counts as 3.
        Assert.Equal([1, 1, 1, 2, 1], new[] { 3.0, 5, 7, 6, -1 }.Select(t => Mathd.PingPong(t, 2)));
        Assert.Equal((2, 1), (Mathd.Repeat(-1, 3), Mathd.Repeat(7, 3)));
        // Equal ends divide by zero: 1/0 is clamped to 1, -1/0 to 0, and 0/0 stays NaN.
        Assert.Equal((1, 0, double.NaN), (Mathd.InverseLerp(2, 2, 3), Mathd.InverseLerp(2, 2, 1), Mathd.InverseLerp(2, 2, 2)));
        // With reversed bounds the lower one wins, and NaN passes through.
        Assert.Equal((3, double.NaN), (Mathd.Clamp(1, 3, 2), Mathd.Clamp(double.NaN, 0, 1)));
    }

    [Fact]
    public void SumsAndCombinations()
    {
        // The arguments are first term, index of the last term and step. Sum(1, 4, 2) has five
        // terms, 1 + 3 + 5 + 7 + 9 = 25, and an index of 0 gives the first term alone.
        Assert.Equal(
            (25, 5, -1, -6),
            (MathUtilities.Sum(1, 4, 2), MathUtilities.Sum(5, 0, 3), MathUtilities.Sum(-1, 0, 1), MathUtilities.Sum(-2, 2, 0))
        );
        Assert.Equal((55, 12), (MathUtilities.NaturalSum(10), MathUtilities.NaturalSum(3, 5)));
        // Gives the largest n whose triangle number n(n + 1)/2 is not above the input, so 9 still
        // belongs to 3.
        Assert.Equal([3, 3, 4], new[] { 6, 9, 10 }.Select(MathUtilities.TriangleNumberIndex));
        Assert.Equal((10, 1140, 1), (MathUtilities.Binomial(5, 2), MathUtilities.Binomial(20, 3), MathUtilities.Binomial(13, 13)));
        Assert.Throws<IndexOutOfRangeException>(() => MathUtilities.Binomial(30, 15));
        Assert.Throws<IndexOutOfRangeException>(() => MathUtilities.Binomial(2, 3));
        // Zero passes as a power of two, so a caller for whom that matters has to exclude it.
        Assert.True(MathUtilities.IsPowerOfTwo(0) && !MathUtilities.IsPowerOfTwo(6));
        Assert.Equal(
            (0, 2.5f),
            (MathUtilities.ExponentiallyWeightedAverage(.5f, []), MathUtilities.ExponentiallyWeightedAverage(1, [1, 4]))
        );
        // Later values weigh more: (.5 * 1 + 1 * 4) / 1.5 = 3. A factor of 1 gives the plain mean,
        // and an empty list gives 0.
        Assert.Equal(3, MathUtilities.ExponentiallyWeightedAverage(.5f, [1, 4]));
    }

    /// <summary>
    /// The larger root comes first whatever the sign of a. A double root counts once but fills both
    /// results; without real roots both are NaN.
    /// </summary>
    [Theory]
    [InlineData(1, -3, 2, 2, 1, 2)]
    [InlineData(-1, 3, -2, 2, 1, 2)]
    [InlineData(1, 2, 1, 1, -1, -1)]
    [InlineData(1, 0, 1, 0, float.NaN, float.NaN)]
    public void QuadraticRoots(float a, float b, float c, int count, float first, float second)
    {
        Assert.Equal(count, MathUtilities.FindQuadraticRoots(a, b, c, out var r1, out var r2));
        Assert.Equal((first, second), (r1, r2));
    }

    [Fact]
    public void CurvesAndVectors()
    {
        Assert.Equal((0.125f, 0.875f), (MathUtilities.TweenTime(0.25f, 2), MathUtilities.TweenTime(0.75f, 2)));
        Assert.Equal(1, MathUtilities.RotateVector2(Vector2.UnitX, 90).Y, 1e-6f);
        // True when the first vector lies clockwise of the second, with y pointing up; equal
        // vectors count as clockwise.
        Assert.True(MathUtilities.IsClockwise(-Vector2.UnitY, Vector2.UnitX) && MathUtilities.IsClockwise(Vector2.UnitX, Vector2.UnitX));
        Assert.False(MathUtilities.IsClockwise(Vector2.UnitY, Vector2.UnitX));
    }

    [Fact]
    public void NormalNumbersSpreadAsTheyShould()
    {
        // A fixed seed repeats the same draws, so the tolerances below cannot fail by chance.
        GlobalRandom.Seed(3);
        var numbers = Enumerable.Range(0, 20_000).Select(_ => MathUtilities.randomNormal).ToArray();
        Assert.Equal(0, numbers.Average(), .03f);
        Assert.Equal(1, numbers.Average(number => number * number), .05f);
        Assert.Equal(.683, numbers.Count(number => Math.Abs(number) < 1) / 20_000.0, .02);
    }
}
