namespace Vantor.Util;

/// <summary>
/// What all nodes of an expression tree share. A node never changes, so trees can be shared and evaluated inside each other.
/// </summary>
public abstract class AbstractEvaluatorExpression<T> : IEvaluatorExpression<T>
{
    public bool IsConstant { get; private protected set; }

    public abstract T GetValue(ref EvaluatorVariables? context);

    public T GetValue(EvaluatorVariables? context = null) => GetValue(ref context);

    public Type GetReturnType() => typeof(T);

    public AbstractEvaluatorExpression<T> Condense() =>
        !IsConstant ? CreateNonConstant()
        : TryGetConstant(out var value) ? CreateConstant(value)
        : this;

    /// <summary>
    /// Evaluates a constant node. A call that throws counts as not constant, so that it throws when it is evaluated and not
    /// when a text that contains it is parsed.
    /// </summary>
    internal bool TryGetConstant(out T value)
    {
        value = default!;
        if (IsConstant)
            try
            {
                value = GetValue();
            }
            catch (Exception)
            {
                IsConstant = false;
            }
        return IsConstant;
    }

    protected virtual AbstractEvaluatorExpression<T> CreateConstant(T value) => new ConstantExpression<T>(value);

    /// <summary>Makes the same node with condensed operands.</summary>
    protected virtual AbstractEvaluatorExpression<T> CreateNonConstant() => this;

    IEvaluatorExpression<T> IEvaluatorExpression<T>.Condense() => Condense();

    IEvaluatorExpression IEvaluatorExpression.Condense() => Condense();

    object? IEvaluatorExpression.GetValue(EvaluatorVariables? context) => GetValue(ref context);

    object? IEvaluatorExpression.GetValue(ref EvaluatorVariables? context) => GetValue(ref context);
}
