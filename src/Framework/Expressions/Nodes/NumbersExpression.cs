/*
 * Evaluates any number of argument nodes from left to right into a buffer and passes it to the
 * function as a span. Few arguments are gathered on the stack, so that an evaluation needs no
 * array.
 */
namespace Vantor.Util;

/// <summary>A function of any number of numbers.</summary>
public delegate double NumbersFunction(params ReadOnlySpan<double> numbers);

sealed class NumbersExpression : AbstractEvaluatorExpression<double>
{
    /// <summary>
    /// Bounds the stack use of one evaluation to 32 doubles, or 256 bytes; this matters because
    /// calls can be nested.
    /// </summary>
    const int MostOnStack = 32;

    readonly NumbersFunction function;
    readonly AbstractEvaluatorExpression<double>[] arguments;
    readonly bool constant;

    public NumbersExpression(NumbersFunction function, AbstractEvaluatorExpression<double>[] arguments, bool constant)
    {
        (this.function, this.arguments, this.constant) = (function, arguments, constant);
        // With no arguments the test holds trivially, and the function's flag alone decides.
        IsConstant = constant && Array.TrueForAll(arguments, argument => argument.IsConstant);
    }

    public override double GetValue(ref EvaluatorVariables? context)
    {
        // The buffer lives only for this call; the function receives it as a span and so cannot
        // store it in a heap object.
        var numbers = arguments.Length <= MostOnStack ? stackalloc double[arguments.Length] : new double[arguments.Length];
        for (var i = 0; i < numbers.Length; i++)
            numbers[i] = arguments[i].GetValue(ref context);
        return function(numbers);
    }

    protected override AbstractEvaluatorExpression<double> CreateNonConstant() =>
        new NumbersExpression(function, Array.ConvertAll(arguments, argument => argument.Condense()), constant);
}
