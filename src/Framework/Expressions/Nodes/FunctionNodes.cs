/*
 * Applies a delegate to the values of zero to three operand nodes each time the node is evaluated.
 * Operands are evaluated from left to right with the same context reference, so a context that one
 * operand creates is seen by the next. A node counts as constant when its function was declared
 * constant and its operands are constant too. CreateNonConstant rebuilds a node around its
 * condensed operands and hands on the same function and flag.
 */
namespace Vantor.Util;

/// <summary>Nodes that apply a function to up to three operands. `constant` tells that equal operands always give equal results.</summary>
sealed class NullaryExpression<T> : AbstractEvaluatorExpression<T>
{
    readonly Func<T> function;

    public NullaryExpression(Func<T> function, bool constant)
    {
        this.function = function;
        // There are no operands to ask, so the flag alone decides; a function whose result can
        // change must come with false.
        IsConstant = constant;
    }

    public override T GetValue(ref EvaluatorVariables? context) => function();
}

sealed class UnaryExpression<TArg, T> : AbstractEvaluatorExpression<T>
{
    readonly Func<TArg, T> function;
    readonly AbstractEvaluatorExpression<TArg> a;
    /// <summary>
    /// The function's own flag, kept apart from IsConstant, which also depends on the operand. For
    /// a constant function of a variable, IsConstant is false while this stays true, and the
    /// rebuilt node needs this one to judge its new operand.
    /// </summary>
    readonly bool constant;

    public UnaryExpression(Func<TArg, T> function, AbstractEvaluatorExpression<TArg> a, bool constant)
    {
        (this.function, this.a, this.constant) = (function, a, constant);
        IsConstant = constant && a.IsConstant;
    }

    public override T GetValue(ref EvaluatorVariables? context) => function(a.GetValue(ref context));

    protected override AbstractEvaluatorExpression<T> CreateNonConstant() => new UnaryExpression<TArg, T>(function, a.Condense(), constant);
}

/// <summary>
/// Both operands share one type, but the result may have another, as when two texts are compared
/// and give a number.
/// </summary>
sealed class BinaryExpression<TArg, T> : AbstractEvaluatorExpression<T>
{
    readonly Func<TArg, TArg, T> function;
    readonly AbstractEvaluatorExpression<TArg> a,
        b;
    readonly bool constant;

    public BinaryExpression(
        Func<TArg, TArg, T> function,
        AbstractEvaluatorExpression<TArg> a,
        AbstractEvaluatorExpression<TArg> b,
        bool constant
    )
    {
        this.function = function;
        this.a = a;
        this.b = b;
        this.constant = constant;
        // One varying operand is enough to make the result varying.
        IsConstant = constant && a.IsConstant && b.IsConstant;
    }

    public override T GetValue(ref EvaluatorVariables? context) => function(a.GetValue(ref context), b.GetValue(ref context));

    protected override AbstractEvaluatorExpression<T> CreateNonConstant() =>
        new BinaryExpression<TArg, T>(function, a.Condense(), b.Condense(), constant);
}

sealed class TernaryExpression<TArg, T> : AbstractEvaluatorExpression<T>
{
    readonly Func<TArg, TArg, TArg, T> function;
    readonly AbstractEvaluatorExpression<TArg> a,
        b,
        c;
    readonly bool constant;

    public TernaryExpression(
        Func<TArg, TArg, TArg, T> function,
        AbstractEvaluatorExpression<TArg> a,
        AbstractEvaluatorExpression<TArg> b,
        AbstractEvaluatorExpression<TArg> c,
        bool constant
    )
    {
        this.function = function;
        this.a = a;
        this.b = b;
        this.c = c;
        this.constant = constant;
        IsConstant = constant && a.IsConstant && b.IsConstant && c.IsConstant;
    }

    public override T GetValue(ref EvaluatorVariables? context) =>
        function(a.GetValue(ref context), b.GetValue(ref context), c.GetValue(ref context));

    protected override AbstractEvaluatorExpression<T> CreateNonConstant() =>
        new TernaryExpression<TArg, T>(function, a.Condense(), b.Condense(), c.Condense(), constant);
}
