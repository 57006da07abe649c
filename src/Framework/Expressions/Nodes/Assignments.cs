/*
 * Nodes that write to a target while they are evaluated. Both stay non-constant, so condensing
 * leaves the write in place. An assignment lets its target evaluate and store the right side,
 * whereas an increment reads its operand and stores the sum itself.
 */
namespace Vantor.Util;

sealed class AssignmentExpression<T> : AbstractEvaluatorExpression<T>
{
    readonly IEvaluatorAssignee target;
    readonly IEvaluatorExpression value;

    public AssignmentExpression(IEvaluatorAssignee target, IEvaluatorExpression value)
    {
        (this.target, this.value) = (target, value);
        // Called for its effect: a context value thereby records the new type under its name.
        target.SetAssignedType(value.GetReturnType());
    }

    public override T GetValue(ref EvaluatorVariables? context) => ValueCast.To<T>(target.Assign(ref context, value));

    /// <summary>Makes the assignment; throws when the target is a built-in constant.</summary>
    protected override AbstractEvaluatorExpression<T> CreateNonConstant() =>
        new AssignmentExpression<T>((IEvaluatorAssignee)((IEvaluatorExpression)target).Condense(), value.Condense());
}

/// <summary>The operators "++" and "--", before or after their operand.</summary>
sealed class IncrementExpression(AbstractEvaluatorExpression<double> value, double amount, bool postfix)
    : AbstractEvaluatorExpression<double>
{
    readonly IEvaluatorAssignee target = (IEvaluatorAssignee)value;

    public override double GetValue(ref EvaluatorVariables? context)
    {
        var before = value.GetValue(ref context);
        // With a value of 5 and an amount of 1, both forms store 6; postfix returns 5, prefix 6.
        target.AssignDirect(ref context, before + amount);
        return postfix ? before : before + amount;
    }
}
