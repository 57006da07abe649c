/*
 * Applies a function to the values of two text nodes, evaluated from left to right.
 */
namespace Vantor.Util;

sealed class TextOperator<T> : AbstractEvaluatorExpression<T>
{
    readonly AbstractEvaluatorExpression<string> a, b;
    readonly Func<string, string, T> function;

    public TextOperator(AbstractEvaluatorExpression<string> a, AbstractEvaluatorExpression<string> b, Func<string, string, T> function)
    {
        (this.a, this.b, this.function) = (a, b, function);
        // No flag tells about the function, so it must give equal results for equal texts;
        // otherwise constant operands would wrongly mark a varying result as constant.
        IsConstant = a.IsConstant && b.IsConstant;
    }

    public override T GetValue(ref EvaluatorVariables? context) => function(a.GetValue(ref context), b.GetValue(ref context));

    protected override AbstractEvaluatorExpression<T> CreateNonConstant() => new TextOperator<T>(a.Condense(), b.Condense(), function);
}
