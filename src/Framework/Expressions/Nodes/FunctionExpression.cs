namespace Vantor.Util;

/// The call of an "@" function whose parameters are known when the program is compiled.
sealed class FunctionExpression<T> : AbstractEvaluatorExpression<T>
{
    readonly FunctionProperties function;
    readonly IEvaluatorExpression[] arguments;
    readonly ContextFunction<T> call;

    public FunctionExpression(FunctionProperties function, IEvaluatorExpression[] arguments, ContextFunction<T> call)
    {
        (this.function, this.arguments, this.call) = (function, arguments, call);
        IsConstant = function.Constant && Array.TrueForAll(arguments, argument => argument.IsConstant);
    }

    public override T GetValue(ref EvaluatorVariables? context) => call(ref context);

    protected override AbstractEvaluatorExpression<T> CreateNonConstant() =>
        (AbstractEvaluatorExpression<T>)FunctionCalls.Create(function, null, logErrors: false, Array.ConvertAll(arguments, argument => argument.Condense()));
}

delegate T ContextFunction<out T>(ref EvaluatorVariables? context);
