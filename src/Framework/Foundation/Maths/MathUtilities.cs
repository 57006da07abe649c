using System.Numerics;
using Vantor.Engine;

namespace Vantor.Util;

public static class MathUtilities
{
    static readonly int[] factorials = [1, 1, 2, 6, 24, 120, 720, 5040, 40320, 362880, 3628800, 39916800, 479001600];

    /// <summary>The second normally distributed number of the last pair; not-a-number when it was used.</summary>
    static float nextRandomNormal = float.NaN;

    static MathUtilities() => FreshStart.Add(static () => nextRandomNormal = float.NaN);

    /// <summary>Whether a number is a power of two; also true for 0.</summary>
    public static bool IsPowerOfTwo(int i) => (i & (i - 1)) == 0;

    /// <summary>A weighted mean. The last number weighs 1, each one before it `exponent` times as much as its follower.</summary>
    public static float ExponentiallyWeightedAverage(float exponent, IReadOnlyList<float> numbers)
    {
        float sum = 0,
            weight = 0;
        foreach (var number in numbers)
            (sum, weight) = (sum * exponent + number, weight * exponent + 1);
        return numbers.Count == 0 ? 0 : sum / weight;
    }

    public static float Decay(float v, float t, float s) => v / MathF.Exp(t * s);

    public static float DecayToward(float value, float targetValue, float t, float s) => targetValue - Decay(targetValue - value, t, s);

    public static bool IsClockwise(Vector2 v, Vector2 refV) => !(v.Y * refV.X > v.X * refV.Y);

    /// <summary>Turns a vector, counter-clockwise for positive angles.</summary>
    public static Vector2 RotateVector2(Vector2 v, float degreeRotation)
    {
        var (sin, cos) = MathF.SinCos(degreeRotation * Maths.ToRadians);
        return new Vector2(cos * v.X - sin * v.Y, cos * v.Y + sin * v.X);
    }

    /// <summary>The value of a bell curve that is 1 at its top.</summary>
    public static float ValInGaussianDistribution(float mu, float sigma, float x) => MathF.Exp((x - mu) * (x - mu) / (-2 * sigma * sigma));

    /// <summary>The factorial of a number from 0 to 12.</summary>
    public static int Factorial(int n) => factorials[n];

    public static int Binomial(int n, int k)
    {
        var smaller = Math.Min(k, n - k);
        var divisor = Factorial(smaller);
        var product = 1;
        for (var factor = n - smaller + 1; factor <= n; factor++)
            product *= factor;
        return product / divisor;
    }

    public static int NaturalSum(int max) => max * (max + 1) / 2;

    /// <summary>The sum of the whole numbers from `min` to `max`.</summary>
    public static int NaturalSum(int min, int max) => max * (max + 1) / 2 - min * (min - 1) / 2;

    /// <summary>The sum min + (min + step) + … with `stepCount` steps.</summary>
    public static int Sum(int min, int stepCount, int step) => stepCount < 1 ? min : (stepCount * step + 2 * min) * (stepCount + 1) >> 1;

    /// <summary>How many rows a triangle of n stones fills.</summary>
    public static int TriangleNumberIndex(int n) => (int)((MathF.Sqrt(8 * n + 1) - 1) * 0.5f);

    /// <summary>The nearest multiple of a number; halves go to the even one.</summary>
    public static double RoundMultiple(double m, double divisorAndMultiplicand) =>
        Math.Round(m / divisorAndMultiplicand, MidpointRounding.ToEven) * divisorAndMultiplicand;

    /// <summary>Eases in and out: 0 at 0, a half at a half, 1 at 1.</summary>
    public static float TweenTime(float currentTime, float tweeningPower)
    {
        var u = 2 * currentTime;
        return u < 1 ? 0.5f * MathF.Pow(u, tweeningPower) : 0.5f * (2 - MathF.Pow(2 - u, tweeningPower));
    }

    /// <summary>
    /// Finds the roots of a quadratic equation and returns how many differ. r1 is the smaller; both are not-a-number when there
    /// is none.
    /// </summary>
    public static int FindQuadraticRoots(float a, float b, float c, out float r1, out float r2)
    {
        var discriminant = -4 * a * c + b * b;
        if (Maths.Approximately(discriminant, 0))
            discriminant = 0;
        r1 = r2 = float.NaN;
        if (discriminant < 0)
            return 0;
        var root = MathF.Sqrt(discriminant);
        r1 = (-b - root) / (2 * a);
        r2 = (root - b) / (2 * a);
        if (r2 < r1)
            (r1, r2) = (r2, r1);
        return discriminant == 0 ? 1 : 2;
    }

    /// <summary>A number of the standard bell curve, drawn in pairs from the game's generator.</summary>
    public static float randomNormal
    {
        get
        {
            if (!float.IsNaN(nextRandomNormal))
            {
                var kept = nextRandomNormal;
                nextRandomNormal = float.NaN;
                return kept;
            }
            float u,
                v,
                s;
            do
            {
                u = 2 * GlobalRandom.Value - 1;
                v = 2 * GlobalRandom.Value - 1;
                s = v * v + u * u;
            } while (!(s < 1) || s == 0);
            var factor = MathF.Sqrt(-2 * MathF.Log(s) / s);
            nextRandomNormal = v * factor;
            return u * factor;
        }
    }

    public static bool IsNaN(Vector3 vector) => float.IsNaN(vector.X) || float.IsNaN(vector.Y) || float.IsNaN(vector.Z);

    public static double Gamma(double x) => GammaFunction.Gamma(x);

    public static double LogGamma(double x) => GammaFunction.LogGamma(x);
}
