using Vantor.Engine;

namespace Vantor.Util;

public static partial class EvaluatorFunctions
{
    static EvaluatorFunctions()
    {
        AddBuiltIns();
        FreshStart.Add(() =>
        {
            AllFunctionProperties.Clear();
            AddBuiltIns();
        });
    }

    static void AddBuiltIns()
    {
        AddFunction("@rand", () => GlobalRandom.Value, constant: false);

        AddNumberFunction("@abs", Math.Abs);
        AddNumberFunction("@floor", Math.Floor);
        AddNumberFunction("@ceil", Math.Ceiling);
        AddNumberFunction("@sqrt", Math.Sqrt);
        AddNumberFunction("@sin", Math.Sin);
        AddNumberFunction("@cos", Math.Cos);
        AddNumberFunction("@tan", Math.Tan);
        AddNumberFunction("@asin", Math.Asin);
        AddNumberFunction("@acos", Math.Acos);
        AddNumberFunction("@atan", Math.Atan);
        AddNumberFunction("@exp", Math.Exp);
        AddNumberFunction("@sign", x => double.IsNaN(x) ? x : Math.Sign(x));
        AddNumberFunction("@round", Math.Round);
        AddNumberFunction("@log10", Math.Log10);
        AddNumberFunction("@ln", x => Math.Log(x));
        AddNumberFunction("@isNaN", x => double.IsNaN(x) ? 1 : 0);
        AddNumberFunction("@isInfinity", x => double.IsInfinity(x) ? 1 : 0);
        AddNumberFunction("@isPositiveInfinity", x => double.IsPositiveInfinity(x) ? 1 : 0);
        AddNumberFunction("@isNegativeInfinity", x => double.IsNegativeInfinity(x) ? 1 : 0);
        AddNumberFunction("@gamma", MathUtilities.Gamma);
        AddNumberFunction("@logGamma", MathUtilities.LogGamma);

        AddNumberFunction("@min", Math.Min);
        AddNumberFunction("@max", Math.Max);
        AddNumberFunction("@atan2", Math.Atan2);
        AddNumberFunction("@log", (x, newBase) => Math.Log(x, newBase));
        AddNumberFunction("@pingPong", Mathd.PingPong);
        AddNumberFunction("@repeat", Mathd.Repeat);
        AddNumberFunction("@roundMult", MathUtilities.RoundMultiple);

        AddFunction("@clamp", Mathd.Clamp, constant: true);
        AddFunction("@lerp", Mathd.Lerp, constant: true);
        AddFunction("@inverseLerp", Mathd.InverseLerp, constant: true);

        AddFunction("@switch", Switch, constant: true);
    }

    static void AddNumberFunction(string name, Func<double, double> function) => AddFunction(name, function, constant: true);

    static void AddNumberFunction(string name, Func<double, double, double> function) => AddFunction(name, function, constant: true);

    /// The first number chooses one of the others, counting from 0.
    static double Switch(params double[] numbers)
    {
        var index = numbers[0];
        return numbers[1 + (int)(index < 0 ? 0 : index > numbers.Length - 2 ? numbers.Length - 2 : index)];
    }
}
