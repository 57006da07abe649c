using System.Globalization;

namespace Vantor.Util;

public delegate double VariableGetter();

/// <summary>Computes a variable's value. The context may be null; an assignment creates it.</summary>
public delegate double ContextVariableGetter(ref EvaluatorVariables? context);

/// <summary>Where a variable's value comes from. A number or an expression's text converts to one.</summary>
public abstract class VariableValue
{
    public double CurrentValue
    {
        get
        {
            EvaluatorVariables? none = null;
            return GetCurrentValue(ref none);
        }
    }

    public virtual bool IsConstant => false;

    /// <summary>Whether the value is always the same number, so that a store need not ask again.</summary>
    internal virtual bool IsFixed => IsConstant;

    public abstract double GetCurrentValue(ref EvaluatorVariables? secondaryContext);

    public override string ToString() => CurrentValue.ToString(CultureInfo.CurrentCulture);

    public static VariableValue Wrap(IEvaluatorExpression<double> expression, string source = "<no source>")
    {
        ArgumentNullException.ThrowIfNull(expression);
        return new EquationVariableValue(expression, source);
    }

    /// <summary>
    /// Makes a value from an expression. A text that does not parse gives a constant not-a-number, and nothing is logged.
    /// </summary>
    public static VariableValue ParseEquation(string text)
    {
        var expression = ExpressionParser.ParseInfixToExpression<double>(text, logErrors: false);
        return expression.IsConstant ? new ConstantVariableValue(expression.GetValue()) : new EquationVariableValue(expression, text);
    }

    public static implicit operator VariableValue(double value) => new ConstantVariableValue(value);

    public static implicit operator VariableValue(string text) => ParseEquation(text);

    public static implicit operator double(VariableValue value) => value.CurrentValue;

    public sealed class ConstantVariableValue(double value) : VariableValue
    {
        public override bool IsConstant => true;

        public override double GetCurrentValue(ref EvaluatorVariables? secondaryContext) => value;
    }

    public sealed class EquationVariableValue(IEvaluatorExpression<double> expression, string sourceEquation) : VariableValue
    {
        internal override bool IsFixed => expression.IsConstant;

        public override double GetCurrentValue(ref EvaluatorVariables? secondaryContext)
        {
            using var budget = EvaluationBudget.Enter(sourceEquation.Length);
            return expression.GetValue(ref secondaryContext);
        }

        public override string ToString() => $"\"{sourceEquation}\"; {CurrentValue}";
    }
}

public sealed class DelegateVariableValue(VariableGetter getter) : VariableValue
{
    public override double GetCurrentValue(ref EvaluatorVariables? secondaryContext) => getter();
}

public sealed class DelegateContextVariableValue(ContextVariableGetter getter) : VariableValue
{
    public override double GetCurrentValue(ref EvaluatorVariables? secondaryContext) => getter(ref secondaryContext);
}
