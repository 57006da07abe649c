/*
 * Wraps a prepared call that evaluates its own arguments and passes them to the function. The
 * function and arguments are kept beside it only to decide constancy and to rebuild the node.
 */
namespace Vantor.Util;

delegate double CallWithContext(ref EvaluatorVariables? context);

/// <summary>The call of a function whose parameters are known when the program is compiled, so that nothing is boxed.</summary>
sealed class FunctionExpression : AbstractEvaluatorExpression<double>
{
    readonly FunctionProperties function;
    readonly IEvaluatorExpression[] arguments;
    readonly CallWithContext call;

    public FunctionExpression(FunctionProperties function, IEvaluatorExpression[] arguments, CallWithContext call)
    {
        (this.function, this.arguments, this.call) = (function, arguments, call);
        // Without arguments the second test holds, so the function's own flag decides.
        IsConstant = function.Constant && Array.TrueForAll(arguments, argument => argument.IsConstant);
    }

    public override double GetValue(ref EvaluatorVariables? context) => call(ref context);

    /// <summary>
    /// The prepared call has captured the old arguments, so condensed ones need a newly built call.
    /// Warnings are off because the arguments have matched before.
    /// </summary>
    protected override AbstractEvaluatorExpression<double> CreateNonConstant() =>
        (AbstractEvaluatorExpression<double>)
            FunctionCalls.Create(function, null, logErrors: false, Array.ConvertAll(arguments, argument => argument.Condense()));
}
