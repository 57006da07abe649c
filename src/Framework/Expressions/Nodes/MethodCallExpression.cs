/*
 * Carries a parsed method call until its target is known. OperatorNodes meets it on the right of
 * "=>" and has FunctionCalls build the real call from it, so it must not remain in a finished
 * expression.
 */
namespace Vantor.Util;

/// <summary>A method's name and arguments, waiting for the "=>" that tells whose method it is.</summary>
sealed class MethodCallExpression(string methodName, string? returnType, IEvaluatorExpression[] arguments) : IEvaluatorExpression
{
    public string MethodName => methodName;
    public string? ReturnType => returnType;
    public IEvaluatorExpression[] Arguments => arguments;
    public bool IsConstant => false;

    public object? GetValue(EvaluatorVariables? context = null) => GetValue(ref context);

    /// <summary>
    /// Evaluating the placeholder fails loudly, because without a target there is no method to run.
    /// </summary>
    public object? GetValue(ref EvaluatorVariables? context) => throw new InvalidOperationException("Cannot get value from placeholder");

    public Type GetReturnType() => typeof(void);

    public IEvaluatorExpression Condense() => this;
}
