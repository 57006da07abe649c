namespace Vantor.Util;

/// A parsed expression. Evaluate it as often as you like, with a context or without: names are looked up in the
/// context first, then in `EvaluatorVariables.Instance`; unknown names read 0.
public interface IEvaluatorExpression
{
    /// True when the value can never change, so that it may be computed once, without a context.
    bool IsConstant { get; }

    object? GetValue(EvaluatorVariables? context = null);

    /// An assignment inside the expression creates the context when there is none; this form hands it back.
    object? GetValue(ref EvaluatorVariables? context);

    Type GetReturnType();

    /// The same expression with every constant part replaced by its value. The parser has done this already.
    IEvaluatorExpression Condense();
}

public interface IEvaluatorExpression<T> : IEvaluatorExpression
{
    new T GetValue(EvaluatorVariables? context = null);

    new T GetValue(ref EvaluatorVariables? context);

    new IEvaluatorExpression<T> Condense();
}

/// A compiled expression, evaluated anew at every call.
public delegate T EvaluatorFunc<out T>(EvaluatorVariables? context = null);

/// An expression that can stand on the left of "=".
public interface IEvaluatorAssignee
{
    bool IsAssignableFrom(IEvaluatorExpression expression);

    /// Evaluates the expression, stores the result and returns it the way the target sees it.
    object? Assign(ref EvaluatorVariables? context, IEvaluatorExpression expression);

    void AssignDirect(ref EvaluatorVariables? context, object? value);

    /// Tells the target which type of value an assignment will store in it.
    IEvaluatorAssignee SetAssignedType(Type type);
}
