using Vantor.Engine;

namespace Vantor.Util;

public static partial class EvaluatorFunctions
{
    static EvaluatorFunctions()
    {
        AddBuiltIns();
        FreshStart.Add(() =>
        {
            // Must come before AddBuiltIns, because AddFunction throws for a name that is already
            // there. Functions that others have added go too.
            AllFunctionProperties.Clear();
            AddBuiltIns();
        });
    }

    static void AddBuiltIns()
    {
        // Not constant, or the parser could replace the call with a single number for good.
        AddFunction("@rand", () => GlobalRandom.Value, constant: false);

        Add("@abs", x => Math.Abs(x));
        Add("@floor", x => Math.Floor(x));
        Add("@ceil", x => Math.Ceiling(x));
        Add("@sqrt", x => Math.Sqrt(x));
        Add("@sin", x => Math.Sin(x));
        Add("@cos", x => Math.Cos(x));
        Add("@tan", x => Math.Tan(x));
        Add("@asin", x => Math.Asin(x));
        Add("@acos", x => Math.Acos(x));
        Add("@atan", x => Math.Atan(x));
        Add("@exp", x => Math.Exp(x));
        // Math.Sign throws for NaN, so NaN is passed through.
        Add("@sign", x => double.IsNaN(x) ? x : Math.Sign(x));
        // Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
        Add("@round", x => Math.Round(x));
        Add("@log10", x => Math.Log10(x));
        Add("@ln", x => Math.Log(x));
        Add("@isNaN", x => double.IsNaN(x) ? 1 : 0);
        Add("@isInfinity", x => double.IsInfinity(x) ? 1 : 0);
        Add("@isPositiveInfinity", x => double.IsPositiveInfinity(x) ? 1 : 0);
        Add("@isNegativeInfinity", x => double.IsNegativeInfinity(x) ? 1 : 0);
        Add("@gamma", x => MathUtilities.Gamma(x));
        Add("@logGamma", x => MathUtilities.LogGamma(x));

        Add("@min", (a, b) => Math.Min(a, b));
        Add("@max", (a, b) => Math.Max(a, b));
        Add("@atan2", (y, x) => Math.Atan2(y, x));
        Add("@log", (x, newBase) => Math.Log(x, newBase));
        Add("@pingPong", (t, length) => Mathd.PingPong(t, length));
        Add("@repeat", (t, length) => Mathd.Repeat(t, length));
        Add("@roundMult", (x, multiple) => MathUtilities.RoundMultiple(x, multiple));

        Add("@clamp", (value, min, max) => Mathd.Clamp(value, min, max));
        Add("@lerp", (from, to, t) => Mathd.Lerp(from, to, t));
        Add("@inverseLerp", (from, to, value) => Mathd.InverseLerp(from, to, value));

        // The cast names a delegate type that fits no Func overload, so the overload for any shape
        // is taken.
        AddFunction("@switch", (NumbersFunction)Switch, constant: true);
    }

    // The functions are lambdas, because a delegate of a static method is slower to call.
    static void Add(string name, Func<double, double> function) => AddFunction(name, function, constant: true);

    static void Add(string name, Func<double, double, double> function) => AddFunction(name, function, constant: true);

    static void Add(string name, Func<double, double, double, double> function) => AddFunction(name, function, constant: true);

    /// <summary>The function "switch": the first number chooses one of the others, counting from 0.</summary>
    static double Switch(ReadOnlySpan<double> numbers)
    {
        var index = numbers[0];
        // Clamped before the cast, so that a huge index cannot overflow the int; fractions are cut
        // off. With (1.7, 10, 20, 30) the index becomes 1 and the result is 20; -1 gives 10 and 9
        // gives 30. Needs at least one choice after the index.
        return numbers[
            1
                + (int)(
                    index < 0 ? 0
                    : index > numbers.Length - 2 ? numbers.Length - 2
                    : index
                )
        ];
    }
}
