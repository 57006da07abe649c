using Vantor.Engine;

namespace Vantor.Util;

/// <summary>An expression's text as a field of a component or record, parsed when it is first used. Empty text evaluates to 0.</summary>
public sealed class SerializableExpression(string? expr = null)
{
    IEvaluatorExpression? expression;

    public bool IsEmpty => string.IsNullOrWhiteSpace(expr);

    public IEvaluatorExpression? Expression =>
        IsEmpty ? null : expression ??= ExpressionParser.ParseInfixToExpression(expr, logErrors: false);

    public object? GetValue(EvaluatorVariables? context = null) => GetValue(ref context);

    /// <summary>Evaluates the expression. A text that does not parse gives not-a-number, as everywhere else.</summary>
    public object? GetValue(ref EvaluatorVariables? context) =>
        IsEmpty ? 0.0
        : Expression is { } tree ? tree.GetValue(ref context)
        : double.NaN;

    public T? GetValue<T>(EvaluatorVariables? context = null)
    {
        var value = GetValue(context);
        if (ValueConversion.TryConvert(value, typeof(T), out var converted))
            return (T?)converted;
        EngineLog.Write(LogLevel.Error, $"{value ?? "none"} is no {typeof(T).Name}: {expr}");
        return default;
    }
}
