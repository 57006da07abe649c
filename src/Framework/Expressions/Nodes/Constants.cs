namespace Vantor.Util;

public class ConstantExpression<T> : AbstractEvaluatorExpression<T>
{
    readonly T value;

    public ConstantExpression(T value)
    {
        this.value = value;
        IsConstant = true;
    }

    public override T GetValue(ref EvaluatorVariables? context) => value;

    protected override AbstractEvaluatorExpression<T> CreateConstant(T value) => this;
}

/// <summary>Stands in for what could not be built: not-a-number for numbers, otherwise the type's zero.</summary>
public sealed class DefaultExpression<T>() : ConstantExpression<T>(GetDefaultValue())
{
    public static T GetDefaultValue() => typeof(T) == typeof(double) ? (T)(object)double.NaN : default!;
}

/// <summary>
/// A whole number that is obscured in memory, so that cheats cannot find it. Nodes above it are not computed in advance, or
/// their values would lie open.
/// </summary>
public sealed class SecureConstantExpression(int value) : AbstractEvaluatorExpression<double>
{
    readonly SecureValue value = value;

    public override double GetValue(ref EvaluatorVariables? context) => (int)value;
}
