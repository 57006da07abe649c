using System.Diagnostics.CodeAnalysis;

namespace Vantor.Util;

/// <summary>
/// Reads the language in which prices, awards, rules and fish are written: infix text, or the postfix text that is stored.
/// The untyped forms give null for a text that does not parse. The typed forms never do: they give a constant default,
/// not-a-number for numbers. Whoever must tell such a text from a value uses `TryParseNumber`. The one error that
/// the other forms throw is an `InvalidCastException` for a text that assigns to a built-in constant.
/// </summary>
public static class ExpressionParser
{
    static readonly Dictionary<string, Type> SuspectedContextValueTypes = [];

    /// <summary>
    /// Whether every parse forgets the types of context values that earlier texts assigned. A program of several texts turns it off.
    /// </summary>
    public static bool ShouldClearSuspectedContextValueTypes
    {
        get;
        set
        {
            field = value;
            if (value)
                SuspectedContextValueTypes.Clear();
        }
    } = true;

    public static string ParseInfixToRPN(string infix, bool logErrors = true) => new InfixScanner(infix, logErrors).Convert();

    /// <summary>
    /// Parses an expression for a number. False for an empty text, one that does not parse, or one that gives something else.
    /// </summary>
    public static bool TryParseNumber(
        string? infix,
        bool logErrors,
        [NotNullWhen(true)] out IEvaluatorExpression<double>? expression,
        bool secure = false
    ) => TryParseRPNNumber(string.IsNullOrEmpty(infix) ? null : ParseInfixToRPN(infix, logErrors), logErrors, out expression, secure);

    /// <summary>Parses an expression for a number from postfix text.</summary>
    public static bool TryParseRPNNumber(
        string? rpn,
        bool logErrors,
        [NotNullWhen(true)] out IEvaluatorExpression<double>? expression,
        bool secure = false
    )
    {
        try
        {
            expression = ParseRPN(rpn, logErrors, secure) as IEvaluatorExpression<double>;
        }
        catch (InvalidCastException)
        {
            ExpressionLog.Warn(logErrors, $"A built-in constant cannot be assigned - {rpn}");
            expression = null;
        }
        return expression != null;
    }

    public static IEvaluatorExpression? ParseInfixToExpression(string? infix, bool logErrors = true) => ParseInfix(infix, logErrors, false);

    public static IEvaluatorExpression? ParseInfixToSecureExpression(string? infix, bool logErrors = true) =>
        ParseInfix(infix, logErrors, true);

    public static IEvaluatorExpression? ParseRPNToExpression(string? rpn, bool logErrors = true) => ParseRPN(rpn, logErrors, false);

    public static IEvaluatorExpression? ParseRPNToSecureExpression(string? rpn, bool logErrors = true) => ParseRPN(rpn, logErrors, true);

    public static IEvaluatorExpression<T> ParseInfixToExpression<T>(string? infix, bool logErrors = true) =>
        Typed<T>(ParseInfix(infix, logErrors, false), logErrors);

    public static IEvaluatorExpression<T> ParseInfixToSecureExpression<T>(string? infix, bool logErrors = true) =>
        Typed<T>(ParseInfix(infix, logErrors, true), logErrors);

    public static IEvaluatorExpression<T> ParseRPNToExpression<T>(string? rpn, bool logErrors = true) =>
        Typed<T>(ParseRPN(rpn, logErrors, false), logErrors);

    public static IEvaluatorExpression<T> ParseRPNToSecureExpression<T>(string? rpn, bool logErrors = true) =>
        Typed<T>(ParseRPN(rpn, logErrors, true), logErrors);

    public static EvaluatorFunc<object?>? ParseInfixToFunction(string? infix, out bool isConstant, bool logErrors = true) =>
        Bind(ParseInfix(infix, logErrors, false), out isConstant);

    public static EvaluatorFunc<object?>? ParseInfixToSecureFunction(string? infix, out bool isConstant, bool logErrors = true) =>
        Bind(ParseInfix(infix, logErrors, true), out isConstant);

    public static EvaluatorFunc<object?>? ParseRPNToFunction(string? rpn, out bool isConstant, bool logErrors = true) =>
        Bind(ParseRPN(rpn, logErrors, false), out isConstant);

    public static EvaluatorFunc<object?>? ParseRPNToSecureFunction(string? rpn, out bool isConstant, bool logErrors = true) =>
        Bind(ParseRPN(rpn, logErrors, true), out isConstant);

    public static EvaluatorFunc<T> ParseInfixToFunction<T>(string? infix, out bool isConstant, bool logErrors = true) =>
        Bind(ParseInfixToExpression<T>(infix, logErrors), out isConstant);

    public static EvaluatorFunc<T> ParseInfixToSecureFunction<T>(string? infix, out bool isConstant, bool logErrors = true) =>
        Bind(ParseInfixToSecureExpression<T>(infix, logErrors), out isConstant);

    public static EvaluatorFunc<T> ParseRPNToFunction<T>(string? rpn, out bool isConstant, bool logErrors = true) =>
        Bind(ParseRPNToExpression<T>(rpn, logErrors), out isConstant);

    public static EvaluatorFunc<T> ParseRPNToSecureFunction<T>(string? rpn, out bool isConstant, bool logErrors = true) =>
        Bind(ParseRPNToSecureExpression<T>(rpn, logErrors), out isConstant);

    public static Type GetSuspectedContextValueType(string key) => SuspectedContextValueTypes.GetValueOrDefault(key, typeof(object));

    public static void SetSuspectedContextValueType(string key, Type? type)
    {
        if (type == null)
            SuspectedContextValueTypes.Remove(key);
        else
            SuspectedContextValueTypes[key] = type;
    }

    static IEvaluatorExpression? ParseInfix(string? infix, bool logErrors, bool secure) =>
        string.IsNullOrEmpty(infix) ? null : ParseRPN(ParseInfixToRPN(infix, logErrors), logErrors, secure);

    static IEvaluatorExpression? ParseRPN(string? rpn, bool logErrors, bool secure)
    {
        if (string.IsNullOrEmpty(rpn))
            return null;
        if (ShouldClearSuspectedContextValueTypes)
            SuspectedContextValueTypes.Clear();
        return new PostfixReader(rpn, logErrors, secure).Read();
    }

    static IEvaluatorExpression<T> Typed<T>(IEvaluatorExpression? expression, bool logErrors)
    {
        if (expression is IEvaluatorExpression<T> typed)
            return typed;
        if (expression != null)
            ExpressionLog.Warn(
                logErrors,
                $"Invalid expression return type {expression.GetReturnType().Name} when looking for {typeof(T).Name}"
            );
        return new DefaultExpression<T>();
    }

    static EvaluatorFunc<object?>? Bind(IEvaluatorExpression? expression, out bool isConstant)
    {
        isConstant = expression?.IsConstant == true;
        return expression != null ? expression.GetValue : null;
    }

    static EvaluatorFunc<T> Bind<T>(IEvaluatorExpression<T> expression, out bool isConstant)
    {
        isConstant = expression.IsConstant;
        return expression.GetValue;
    }
}
