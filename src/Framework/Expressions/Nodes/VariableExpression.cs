namespace Vantor.Util;

/// A name: the context's variable when it has one, otherwise the global store's. Assignments go to the context only.
public sealed class VariableExpression : AbstractEvaluatorExpression<double>, IEvaluatorAssignee
{
    public string VariableName { get; }

    public VariableExpression(string name)
    {
        VariableName = name;
        IsConstant = EvaluatorVariables.Instance.IsVariableConstant(name);
    }

    public override double GetValue(ref EvaluatorVariables? context) =>
        (context?.HasVariable(VariableName) == true ? context : EvaluatorVariables.Instance).GetValue(VariableName, ref context);

    public bool IsDefined(EvaluatorVariables? context) =>
        context?.HasVariable(VariableName) == true || EvaluatorVariables.Instance.HasVariable(VariableName);

    public bool IsAssignableFrom(IEvaluatorExpression expression) =>
        expression.GetReturnType() == typeof(double) || expression.GetReturnType() == typeof(string);

    public object? Assign(ref EvaluatorVariables? context, IEvaluatorExpression expression)
    {
        var value = expression.GetValue(ref context);
        AssignDirect(ref context, value);
        return value switch { double => value, string => 0.0, _ => double.NaN };
    }

    /// A text becomes an equation, evaluated whenever the variable is read.
    public void AssignDirect(ref EvaluatorVariables? context, object? value)
    {
        context ??= new EvaluatorVariables();
        if (value is double number)
            context.SetVariable(VariableName, number);
        else if (value is string text)
            context.SetVariable(VariableName, text);
    }

    public IEvaluatorAssignee SetAssignedType(Type type) => this;
}
