/*
 * Computes operators on doubles with nodes whose operation and operand sources are struct type
 * arguments, so the runtime compiles separate code for each combination. NumberOperator.Create
 * looks at the two operand nodes, wraps each in a matching IOperand and builds the node;
 * evaluation then reads left, reads right and calls the operation's static Apply. Comparisons give
 * 1 or 0, so their results can feed further operators.
 */
namespace Vantor.Util;

/// <summary>What an operator computes. It is a type argument of the node, so that the compiler can inline it.</summary>
interface IUnaryOperation
{
    static abstract double Apply(double a);
}

interface IBinaryOperation
{
    static abstract double Apply(double a, double b);
}

/// <summary>
/// Where an operator's number comes from. It is a type argument of the node, so that constants and variables are read without a
/// call.
/// </summary>
interface IOperand
{
    double Get(ref EvaluatorVariables? context);
    /// <summary>
    /// The operand as an ordinary node again, which is needed to ask whether it is constant and to
    /// condense it.
    /// </summary>
    AbstractEvaluatorExpression<double> Node { get; }
}

readonly struct FixedOperand(ConstantExpression<double> node) : IOperand
{
    /// <summary>
    /// Read once on construction, so evaluation touches no node at all.
    /// </summary>
    readonly double value = node.GetValue();

    public double Get(ref EvaluatorVariables? context) => value;

    public AbstractEvaluatorExpression<double> Node => new ConstantExpression<double>(value);
}

readonly struct VariableOperand(VariableExpression node) : IOperand
{
    /// <summary>
    /// Uses Read directly, whose short path can be inlined, in place of the virtual GetValue.
    /// </summary>
    public double Get(ref EvaluatorVariables? context) => node.Read(ref context);

    public AbstractEvaluatorExpression<double> Node => node;
}

readonly struct NodeOperand(AbstractEvaluatorExpression<double> node) : IOperand
{
    public double Get(ref EvaluatorVariables? context) => node.GetValue(ref context);

    public AbstractEvaluatorExpression<double> Node => node;
}

static class NumberOperator
{
    public static AbstractEvaluatorExpression<double> Create<TOperation>(AbstractEvaluatorExpression<double> a)
        where TOperation : IUnaryOperation => new NumberOperator<TOperation>(a);

    /// <summary>
    /// Chooses the type of the left operand; the private overload then chooses the right one, since
    /// both must be known to name the node's type. For x * 2 the result is
    /// NumberOperator&lt;Multiply, VariableOperand, FixedOperand&gt;.
    /// </summary>
    public static AbstractEvaluatorExpression<double> Create<TOperation>(
        AbstractEvaluatorExpression<double> a,
        AbstractEvaluatorExpression<double> b
    )
        where TOperation : IBinaryOperation =>
        a switch
        {
            ConstantExpression<double> constant => Create<TOperation, FixedOperand>(new(constant), b),
            VariableExpression variable => Create<TOperation, VariableOperand>(new(variable), b),
            _ => Create<TOperation, NodeOperand>(new(a), b),
        };

    static AbstractEvaluatorExpression<double> Create<TOperation, TLeft>(TLeft a, AbstractEvaluatorExpression<double> b)
        where TOperation : IBinaryOperation
        where TLeft : struct, IOperand =>
        b switch
        {
            ConstantExpression<double> constant => new NumberOperator<TOperation, TLeft, FixedOperand>(a, new(constant)),
            VariableExpression variable => new NumberOperator<TOperation, TLeft, VariableOperand>(a, new(variable)),
            _ => new NumberOperator<TOperation, TLeft, NodeOperand>(a, new(b)),
        };
}

sealed class NumberOperator<TOperation> : AbstractEvaluatorExpression<double>
    where TOperation : IUnaryOperation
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

sealed class NumberOperator<TOperation, TLeft, TRight> : AbstractEvaluatorExpression<double>
    where TOperation : IBinaryOperation
    where TLeft : struct, IOperand
    where TRight : struct, IOperand
{
    readonly TLeft a;
    readonly TRight b;

    public NumberOperator(TLeft a, TRight b)
    {
        (this.a, this.b) = (a, b);
        IsConstant = a.Node.IsConstant && b.Node.IsConstant;
    }

    public override double GetValue(ref EvaluatorVariables? context)
    {
        // The left value is taken before the right operand runs, so an assignment on the right
        // does not change it.
        var left = a.Get(ref context);
        return TOperation.Apply(left, b.Get(ref context));
    }

    /// <summary>
    /// Goes through Create again because condensing can return another kind of node: an operand
    /// that becomes a ConstantExpression is then read as a FixedOperand.
    /// </summary>
    protected override AbstractEvaluatorExpression<double> CreateNonConstant() =>
        NumberOperator.Create<TOperation>(a.Node.Condense(), b.Node.Condense());
}

/// <summary>The operators on numbers. True is 1 and false is 0; bit operators work on whole 32-bit numbers.</summary>
static class NumberOperations
{
    public struct Negate : IUnaryOperation
    {
        public static double Apply(double a) => -a;
    }

    public struct Not : IUnaryOperation
    {
        /// <summary>
        /// NaN is not equal to 0, so it counts as true here and gives 0.
        /// </summary>
        public static double Apply(double a) => a == 0 ? 1 : 0;
    }

    public struct Complement : IUnaryOperation
    {
        /// <summary>
        /// The cast drops the fraction first: 5.9 becomes 5 and gives -6.
        /// </summary>
        public static double Apply(double a) => ~(int)a;
    }

    public struct Add : IBinaryOperation
    {
        public static double Apply(double a, double b) => a + b;
    }

    public struct Subtract : IBinaryOperation
    {
        public static double Apply(double a, double b) => a - b;
    }

    public struct Multiply : IBinaryOperation
    {
        public static double Apply(double a, double b) => a * b;
    }

    public struct Divide : IBinaryOperation
    {
        /// <summary>
        /// Division by zero does not throw: 1 / 0 gives infinity and 0 / 0 gives NaN.
        /// </summary>
        public static double Apply(double a, double b) => a / b;
    }

    public struct Remainder : IBinaryOperation
    {
        /// <summary>
        /// The result takes the sign of the left operand, so -7 % 3 gives -1, and fractions are
        /// kept, so 5.5 % 2 gives 1.5. A zero divisor gives NaN.
        /// </summary>
        public static double Apply(double a, double b) => a % b;
    }

    public struct Power : IBinaryOperation
    {
        public static double Apply(double a, double b) => Math.Pow(a, b);
    }

    public struct BitAnd : IBinaryOperation
    {
        /// <summary>
        /// Both sides lose their fraction before the bits are combined: 6.9 &amp; 3 is 6 &amp; 3,
        /// which is 2.
        /// </summary>
        public static double Apply(double a, double b) => (int)a & (int)b;
    }

    public struct BitOr : IBinaryOperation
    {
        public static double Apply(double a, double b) => (int)a | (int)b;
    }

    public struct BitXor : IBinaryOperation
    {
        public static double Apply(double a, double b) => (int)a ^ (int)b;
    }

    public struct ShiftLeft : IBinaryOperation
    {
        /// <summary>
        /// Only the low five bits of the count matter, so 1 &lt;&lt; 33 equals 1 &lt;&lt; 1, which
        /// is 2.
        /// </summary>
        public static double Apply(double a, double b) => (int)a << (int)b;
    }

    public struct ShiftRight : IBinaryOperation
    {
        /// <summary>
        /// The sign is kept: -8 &gt;&gt; 1 gives -4.
        /// </summary>
        public static double Apply(double a, double b) => (int)a >> (int)b;
    }

    public struct Greater : IBinaryOperation
    {
        /// <summary>
        /// A comparison with NaN is false and gives 0; this holds for the other three order
        /// operators too.
        /// </summary>
        public static double Apply(double a, double b) => a > b ? 1 : 0;
    }

    public struct GreaterOrEqual : IBinaryOperation
    {
        public static double Apply(double a, double b) => a >= b ? 1 : 0;
    }

    public struct Less : IBinaryOperation
    {
        public static double Apply(double a, double b) => a < b ? 1 : 0;
    }

    public struct LessOrEqual : IBinaryOperation
    {
        public static double Apply(double a, double b) => a <= b ? 1 : 0;
    }

    public struct Equal : IBinaryOperation
    {
        /// <summary>
        /// Compares exactly, so 0.1 + 0.2 == 0.3 gives 0.
        /// </summary>
        public static double Apply(double a, double b) => a == b ? 1 : 0;
    }

    public struct Unequal : IBinaryOperation
    {
        public static double Apply(double a, double b) => a != b ? 1 : 0;
    }

    public struct NearlyEqual : IBinaryOperation
    {
        /// <summary>
        /// The tolerance is absolute. 0.1 + 0.2 and 0.3 differ by about 5.6e-17 and count as equal,
        /// but from 8 upwards neighbouring doubles lie further apart than 1e-15, so there the
        /// numbers must be identical.
        /// </summary>
        public static double Apply(double a, double b) => Math.Abs(a - b) < 1e-15 ? 1 : 0;
    }

    public struct Last : IBinaryOperation
    {
        /// <summary>
        /// The node has evaluated both operands by now, so the effects of the left one have
        /// happened although its value is dropped.
        /// </summary>
        public static double Apply(double a, double b) => b;
    }
}
