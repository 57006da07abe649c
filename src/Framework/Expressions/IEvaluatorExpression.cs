namespace Vantor.Util;

/// <summary>
/// A parsed expression. Evaluate it as often as you like, with a context or without: names are looked up in the
/// context first, then in `EvaluatorVariables.Instance`; unknown names read 0.
/// </summary>
public interface IEvaluatorExpression
{
    /// <summary>True when the value can never change, so that it may be computed once, without a context.</summary>
    bool IsConstant { get; }

    object? GetValue(EvaluatorVariables? context = null);

    /// <summary>
    /// Evaluates the expression. An assignment inside of it creates the context when there is none, which is handed back.
    /// </summary>
    object? GetValue(ref EvaluatorVariables? context);

    Type GetReturnType();

    /// <summary>The same expression with every constant part replaced by its value. The parser has done this already.</summary>
    IEvaluatorExpression Condense();
}

public interface IEvaluatorExpression<T> : IEvaluatorExpression
{
    new T GetValue(EvaluatorVariables? context = null);

    new T GetValue(ref EvaluatorVariables? context);

    new IEvaluatorExpression<T> Condense();
}

/// <summary>A compiled expression, evaluated anew at every call.</summary>
public delegate T EvaluatorFunc<out T>(EvaluatorVariables? context = null);

/// <summary>An expression that can stand on the left of "=".</summary>
public interface IEvaluatorAssignee
{
    bool IsAssignableFrom(IEvaluatorExpression expression);

    /// <summary>Evaluates the expression, stores the result and returns it the way the target sees it.</summary>
    object? Assign(ref EvaluatorVariables? context, IEvaluatorExpression expression);

    void AssignDirect(ref EvaluatorVariables? context, object? value);

    /// <summary>Tells the target which type of value an assignment will store in it.</summary>
    IEvaluatorAssignee SetAssignedType(Type type);
}
