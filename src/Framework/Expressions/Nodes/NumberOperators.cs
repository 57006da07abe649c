namespace Vantor.Util;

/// What an operator computes. As a type, so that each operator's node is compiled around it.
interface IUnaryOperation
{
    static abstract double Apply(double a);
}

interface IBinaryOperation
{
    static abstract double Apply(double a, double b);
}

sealed class NumberOperator<TOperation> : AbstractEvaluatorExpression<double> where TOperation : IUnaryOperation
{
    readonly AbstractEvaluatorExpression<double> a;

    public NumberOperator(AbstractEvaluatorExpression<double> a)
    {
        this.a = a;
        IsConstant = a.IsConstant;
    }

    public override double GetValue(ref EvaluatorVariables? context) => TOperation.Apply(a.GetValue(ref context));

    protected override AbstractEvaluatorExpression<double> CreateNonConstant() => new NumberOperator<TOperation>(a.Condense());
}

sealed class TwoNumberOperator<TOperation> : AbstractEvaluatorExpression<double> where TOperation : IBinaryOperation
{
    readonly AbstractEvaluatorExpression<double> a, b;

    public TwoNumberOperator(AbstractEvaluatorExpression<double> a, AbstractEvaluatorExpression<double> b)
    {
        (this.a, this.b) = (a, b);
        IsConstant = a.IsConstant && b.IsConstant;
    }

    public override double GetValue(ref EvaluatorVariables? context)
    {
        var left = a.GetValue(ref context);
        return TOperation.Apply(left, b.GetValue(ref context));
    }

    protected override AbstractEvaluatorExpression<double> CreateNonConstant() =>
        new TwoNumberOperator<TOperation>(a.Condense(), b.Condense());
}

/// The operators on numbers. True is 1 and false is 0; bit operators work on whole 32-bit numbers.
static class NumberOperations
{
    public struct Negate : IUnaryOperation { public static double Apply(double a) => -a; }
    public struct Not : IUnaryOperation { public static double Apply(double a) => a == 0 ? 1 : 0; }
    public struct Complement : IUnaryOperation { public static double Apply(double a) => ~(int)a; }

    public struct Add : IBinaryOperation { public static double Apply(double a, double b) => a + b; }
    public struct Subtract : IBinaryOperation { public static double Apply(double a, double b) => a - b; }
    public struct Multiply : IBinaryOperation { public static double Apply(double a, double b) => a * b; }
    public struct Divide : IBinaryOperation { public static double Apply(double a, double b) => a / b; }
    public struct Remainder : IBinaryOperation { public static double Apply(double a, double b) => a % b; }
    public struct Power : IBinaryOperation { public static double Apply(double a, double b) => Math.Pow(a, b); }
    public struct BitAnd : IBinaryOperation { public static double Apply(double a, double b) => (int)a & (int)b; }
    public struct BitOr : IBinaryOperation { public static double Apply(double a, double b) => (int)a | (int)b; }
    public struct BitXor : IBinaryOperation { public static double Apply(double a, double b) => (int)a ^ (int)b; }
    public struct ShiftLeft : IBinaryOperation { public static double Apply(double a, double b) => (int)a << (int)b; }
    public struct ShiftRight : IBinaryOperation { public static double Apply(double a, double b) => (int)a >> (int)b; }
    public struct Greater : IBinaryOperation { public static double Apply(double a, double b) => a > b ? 1 : 0; }
    public struct GreaterOrEqual : IBinaryOperation { public static double Apply(double a, double b) => a >= b ? 1 : 0; }
    public struct Less : IBinaryOperation { public static double Apply(double a, double b) => a < b ? 1 : 0; }
    public struct LessOrEqual : IBinaryOperation { public static double Apply(double a, double b) => a <= b ? 1 : 0; }
    public struct Equal : IBinaryOperation { public static double Apply(double a, double b) => a == b ? 1 : 0; }
    public struct Unequal : IBinaryOperation { public static double Apply(double a, double b) => a != b ? 1 : 0; }
    public struct NearlyEqual : IBinaryOperation { public static double Apply(double a, double b) => Math.Abs(a - b) < 1e-15 ? 1 : 0; }
    public struct Last : IBinaryOperation { public static double Apply(double a, double b) => b; }
}
