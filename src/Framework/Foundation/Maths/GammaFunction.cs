/*
 * Computes the gamma function and its logarithm for positive numbers; zero and below give
 * not-a-number. The two methods share the work at 12: below it LogGamma takes the logarithm of
 * Gamma, from there on Gamma takes the exponential of LogGamma. Both must keep the same limit, or
 * they could call each other without end.
 */
namespace Vantor.Util;

/// <summary>
/// The gamma function, by W. J. Cody's rational approximation between 1 and 2 and the recurrence; from 12 on by Stirling's
/// series.
/// </summary>
static class GammaFunction
{
    const double Euler = 0.5772156649015329,
        HalfLogTwoPi = 0.9189385332046728,
        Largest = 171.624;

    static readonly double[] P =
    [
        -1.71618513886549492533811,
        24.7656508055759199108314,
        -379.804256470945635097577,
        629.331155312818442661052,
        866.966202790413211295064,
        -31451.2729688483675254357,
        -36144.4134186911729807069,
        66456.1438202405440627855,
    ];

    static readonly double[] Q =
    [
        -30.8402300119738975254353,
        315.350626979604161529144,
        -1015.15636749021914166146,
        -3107.77167157231109440444,
        22538.1184209801510330112,
        4755.84627752788110767815,
        -134659.959864969306392456,
        -115132.259675553483497211,
    ];

    static readonly double[] Stirling =
    [
        1.0 / 12,
        -1.0 / 360,
        1.0 / 1260,
        -1.0 / 1680,
        1.0 / 1188,
        -691.0 / 360360,
        1.0 / 156,
        -3617.0 / 122400,
    ];

    public static double Gamma(double x)
    {
        if (x <= 0)
            return double.NaN;
        // Close to 0 the reciprocal of gamma is nearly x + Euler * x * x, which needs no table.
        if (x < 0.001)
            return 1 / ((1 + Euler * x) * x);
        if (x > Largest)
            return double.PositiveInfinity;
        // Written as a negation so that not-a-number goes this way too and comes out of the series
        // unchanged, instead of reaching the cast to int below.
        if (!(x < 12))
            return Math.Exp(LogGamma(x));

        // Shifts x into the range 1 to 2 that the tables cover: 4.5 gives 3 steps and y = 1.5, and
        // the loop at the end multiplies by 1.5, 2.5 and 3.5.
        var steps = x < 1 ? 0 : (int)x - 1;
        var y = x < 1 ? x + 1 : x - steps;
        var z = y - 1;
        double numerator = 0,
            denominator = 1;
        for (var i = 0; i < 8; i++)
        {
            numerator = (numerator + P[i]) * z;
            denominator = denominator * z + Q[i];
        }
        var result = numerator / denominator + 1;
        // Here the result is gamma of x + 1, and dividing by x leads back to x.
        if (x < 1)
            return result / (y - 1);
        for (; steps > 0; steps--)
            result *= y++;
        return result;
    }

    public static double LogGamma(double x)
    {
        if (x <= 0)
            return double.NaN;
        if (x < 12)
            return Math.Log(Math.Abs(Gamma(x)));
        var z = 1 / (x * x);
        double series = 0;
        // Runs from the last coefficient to the first, so each pass raises the earlier ones by one
        // power of z.
        for (var i = 7; i >= 0; i--)
            series = series * z + Stirling[i];
        return (x - 0.5) * Math.Log(x) - x + HalfLogTwoPi + series / x;
    }
}
