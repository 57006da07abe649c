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
    /// A call that fails with constant arguments counts as not constant: it fails for whoever evaluates it,
    /// not for whoever reads a text that contains it.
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

    /// <summary>The node over its condensed operands.</summary>
    protected virtual AbstractEvaluatorExpression<T> CreateNonConstant() => this;

    IEvaluatorExpression<T> IEvaluatorExpression<T>.Condense() => Condense();

    IEvaluatorExpression IEvaluatorExpression.Condense() => Condense();

    object? IEvaluatorExpression.GetValue(EvaluatorVariables? context) => GetValue(ref context);

    object? IEvaluatorExpression.GetValue(ref EvaluatorVariables? context) => GetValue(ref context);
}
