/*
 * Offers small stateless helpers, most of which build on Clamp and Repeat.
 */
namespace Vantor.Util;

/// <summary>Everyday maths in double precision. Not-a-number stays not-a-number.</summary>
public static class Mathd
{
    public const double Epsilon = 1e-05;

    /// <summary>
    /// Both comparisons are false for not-a-number, which therefore falls through to the last
    /// branch.
    /// </summary>
    public static double Clamp(double value, double min, double max) =>
        value < min ? min
        : value > max ? max
        : value;

    public static double Clamp01(double value) => Clamp(value, 0, 1);

    public static double Lerp(double from, double to, double t) => from + (to - from) * Clamp01(t);

    public static double InverseLerp(double from, double to, double value) => Clamp01((value - from) / (to - from));

    /// <summary>
    /// Rounding down keeps the result from turning negative for a positive length: -1 with length 3
    /// gives 2.
    /// </summary>
    public static double Repeat(double t, double length) => t - Math.Floor(t / length) * length;

    /// <summary>
    /// Rises to the length and falls back to 0 over twice the length: 5 with length 3 gives 3 - |5
    /// - 3| = 1.
    /// </summary>
    public static double PingPong(double t, double length) => length - Math.Abs(Repeat(t, 2 * length) - length);

    /// <summary>Rounds to the nearest whole number; halves go to the even neighbour.</summary>
    public static int RoundToInt(double d) => (int)MathUtilities.RoundMultiple(d, 1);

    public static bool Approximately(double left, double right, double threshold = Epsilon) => Math.Abs(left - right) < threshold;
}
