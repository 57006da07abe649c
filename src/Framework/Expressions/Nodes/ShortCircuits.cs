/*
 * Evaluates operators that may leave an operand unevaluated: and, or, the conditional and the
 * fallback for undefined variables. Skipping matters beyond speed, because an operand can assign
 * variables or call functions. The first three are constant as soon as the operands that would
 * really be evaluated are constant.
 */
namespace Vantor.Util;

sealed class ShortCircuitAndExpression : AbstractEvaluatorExpression<double>
{
    readonly AbstractEvaluatorExpression<double> a,
        b;

    public ShortCircuitAndExpression(AbstractEvaluatorExpression<double> a, AbstractEvaluatorExpression<double> b)
    {
        (this.a, this.b) = (a, b);
        // A left side that is constantly zero settles the result, so 0 && x is constant. x && 0 is
        // not, because the left side has to be evaluated first.
        IsConstant = a.TryGetConstant(out var left) && (b.IsConstant || !NumberUtil.IsNonZero(left));
    }

    /// <summary>
    /// The result is 1 or 0 and not an operand's value: 5 &amp;&amp; 3 gives 1.
    /// </summary>
    public override double GetValue(ref EvaluatorVariables? context) =>
        NumberUtil.IsNonZero(a.GetValue(ref context)) && NumberUtil.IsNonZero(b.GetValue(ref context)) ? 1 : 0;
}

sealed class ShortCircuitOrExpression : AbstractEvaluatorExpression<double>
{
    readonly AbstractEvaluatorExpression<double> a,
        b;

    public ShortCircuitOrExpression(AbstractEvaluatorExpression<double> a, AbstractEvaluatorExpression<double> b)
    {
        (this.a, this.b) = (a, b);
        // The mirror image of the and: here a constant nonzero left side settles the result, so 1
        // || x is constant.
        IsConstant = a.TryGetConstant(out var left) && (b.IsConstant || NumberUtil.IsNonZero(left));
    }

    public override double GetValue(ref EvaluatorVariables? context) =>
        NumberUtil.IsNonZero(a.GetValue(ref context)) || NumberUtil.IsNonZero(b.GetValue(ref context)) ? 1 : 0;
}

sealed class ShortCircuitConditionalExpression<T> : AbstractEvaluatorExpression<T>
{
    readonly AbstractEvaluatorExpression<double> condition;
    readonly AbstractEvaluatorExpression<T> a,
        b;

    public ShortCircuitConditionalExpression(
        AbstractEvaluatorExpression<double> condition,
        AbstractEvaluatorExpression<T> a,
        AbstractEvaluatorExpression<T> b
    )
    {
        (this.condition, this.a, this.b) = (condition, a, b);
        // The branch not taken has no say, so 1 ? 2 : x is constant although x varies.
        IsConstant = condition.TryGetConstant(out var chosen) && (NumberUtil.IsNonZero(chosen) ? a : b).IsConstant;
    }

    public override T GetValue(ref EvaluatorVariables? context) =>
        NumberUtil.IsNonZero(condition.GetValue(ref context)) ? a.GetValue(ref context) : b.GetValue(ref context);
}

/// <summary>"??": the variable where it is defined, whatever its value, otherwise the fallback.</summary>
sealed class NullCoalescingExpression(VariableExpression variable, AbstractEvaluatorExpression<double> otherResult)
    : AbstractEvaluatorExpression<double>
{
    public override double GetValue(ref EvaluatorVariables? context) =>
        variable.IsDefined(context) ? variable.GetValue(ref context) : otherResult.GetValue(ref context);

    /// <summary>
    /// The variable is handed on uncondensed, since IsDefined can be asked of a VariableExpression
    /// but not of a plain number node.
    /// </summary>
    protected override AbstractEvaluatorExpression<double> CreateNonConstant() =>
        new NullCoalescingExpression(variable, otherResult.Condense());
}
