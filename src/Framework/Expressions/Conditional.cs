namespace Vantor.Util;

/// <summary>
/// A condition of a record that a server sent: infix text under "evaluator", or the postfix text that an earlier run stored.
/// Without one it always holds; with a text that does not parse, or fails, it does not.
/// </summary>
public sealed class Conditional : IEquatable<Conditional>
{
    const string InfixKey = "evaluator",
        PostfixKey = "_internal_rpn";

    public string? RPNExpression { get; }

    public EvaluatorFunc<double>? Expression { get; }

    /// <summary>The context of every evaluation; without one only the global variables are read.</summary>
    public EvaluatorVariables? ConditionalVariables { get; set; }

    public Conditional(IReadOnlyDictionary<string, object?>? obj)
    {
        if (obj?.ContainsKey(InfixKey) == true)
            RPNExpression = ExpressionParser.ParseInfixToRPN(obj.GetStringValue(InfixKey, null) ?? "");
        else
            RPNExpression = obj.GetStringValue(PostfixKey, null);
        if (!string.IsNullOrEmpty(RPNExpression))
            Expression = Compile(RPNExpression) ?? (static _ => double.NaN);
    }

    /// <summary>Compiles the condition. Constant parts are evaluated here already, and can throw.</summary>
    static EvaluatorFunc<double>? Compile(string rpn)
    {
        try
        {
            return ExpressionParser.TryParseRPNNumber(rpn, logErrors: false, out var condition) ? condition.GetValue : null;
        }
        catch (Exception e)
        {
            Warn(e);
            return null;
        }
    }

    public bool Evaluate()
    {
        try
        {
            using var budget = EvaluationBudget.Enter(0);
            return Expression == null || NumberUtil.IsNonZero(Expression(ConditionalVariables));
        }
        catch (Exception e)
        {
            Warn(e);
            return false;
        }
    }

    static void Warn(Exception failure) => Log.W("A condition fails and counts as false: {0}", failure.Message);

    public ObjectDictionary ToJSON(ObjectDictionary? obj = null)
    {
        obj ??= [];
        if (RPNExpression != null)
            obj[PostfixKey] = RPNExpression;
        return obj;
    }

    public bool Equals(Conditional? other) => other != null && RPNExpression == other.RPNExpression;

    public override bool Equals(object? obj) => Equals(obj as Conditional);

    public override int GetHashCode() => (RPNExpression ?? "rpn").GetHashCode(StringComparison.Ordinal);
}
