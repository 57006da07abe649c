/*
 * Reads and writes a named context entry whose type is fixed by the node. Reads use the caller's
 * context if it holds the name and otherwise the shared instance, but writes go to the caller's
 * context.
 */
namespace Vantor.Util;

/// <summary>An object that the caller put into the context, such as "$SaveGame"; the "$" belongs to the key.</summary>
sealed class ContextValueExpression<T> : AbstractEvaluatorExpression<T>, IEvaluatorAssignee
{
    readonly string name;

    public ContextValueExpression(string name)
    {
        this.name = name;
        ExpressionParser.SetSuspectedContextValueType(name, typeof(T));
    }

    public override T GetValue(ref EvaluatorVariables? context) =>
        (context?.HasContextValue(name) == true ? context : EvaluatorVariables.Instance).GetContextValue<T>(name)!;

    public bool IsAssignableFrom(IEvaluatorExpression expression) => expression is not MethodCallExpression;

    public object? Assign(ref EvaluatorVariables? context, IEvaluatorExpression expression)
    {
        var value = expression.GetValue(ref context);
        AssignDirect(ref context, value);
        return value;
    }

    /// <summary>
    /// A context created here goes back through the ref, so nodes evaluated later in the same run
    /// can read the value.
    /// </summary>
    public void AssignDirect(ref EvaluatorVariables? context, object? value) =>
        (context ??= new EvaluatorVariables()).SetContextValue(name, value);

    /// <summary>
    /// T cannot change, so another type needs a new node, whose constructor also records that type
    /// for the name.
    /// </summary>
    public IEvaluatorAssignee SetAssignedType(Type type) =>
        type == typeof(T)
            ? this
            : (IEvaluatorAssignee)GenericClassInstantiator.CreateGenericInstance(typeof(ContextValueExpression<>), type, name);
}
