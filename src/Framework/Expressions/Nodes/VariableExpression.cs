using System.Runtime.CompilerServices;

namespace Vantor.Util;

/// <summary>A name: the context's variable when it has one, otherwise the global store's. Assignments go to the context only.</summary>
public sealed class VariableExpression : AbstractEvaluatorExpression<double>, IEvaluatorAssignee
{
    readonly int hash;
    Variable lastRead = Variable.None;

    // The global variable is looked up once, since a name keeps its place in a store for good.
    Variable? global;

    public string VariableName { get; }

    public VariableExpression(string name)
    {
        VariableName = name;
        hash = name.GetHashCode();
        IsConstant = EvaluatorVariables.Instance.IsVariableConstant(name);
    }

    public override double GetValue(ref EvaluatorVariables? context) => Read(ref context);

    /// <summary>Reads the variable. A plain number that is read again from the same store needs no search.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    internal double Read(ref EvaluatorVariables? context)
    {
        var variable = lastRead;
        return variable.NumberOfStore == (context ?? EvaluatorVariables.Instance).Id ? variable.Number : Search(ref context);
    }

    double Search(ref EvaluatorVariables? context) => (lastRead = Find(context) ?? Variable.None).GetValue(ref context);

    Variable? Find(EvaluatorVariables? context) =>
        context?.Find(VariableName, hash) is { IsDefined: true } local
            ? local
            : global ??= EvaluatorVariables.Instance.Find(VariableName, hash);

    public bool IsDefined(EvaluatorVariables? context) => Find(context)?.IsDefined == true;

    public bool IsAssignableFrom(IEvaluatorExpression expression) =>
        expression.GetReturnType() == typeof(double) || expression.GetReturnType() == typeof(string);

    public object? Assign(ref EvaluatorVariables? context, IEvaluatorExpression expression)
    {
        var value = expression.GetValue(ref context);
        AssignDirect(ref context, value);
        return value switch
        {
            double => value,
            string => 0.0,
            _ => double.NaN,
        };
    }

    /// <summary>Sets the variable in the context. A text becomes an equation, which is evaluated whenever the variable is read.</summary>
    public void AssignDirect(ref EvaluatorVariables? context, object? value)
    {
        context ??= new EvaluatorVariables();
        if (value is double number)
            context[VariableName] = number;
        else if (value is string text)
            context.SetVariable(VariableName, text);
    }

    public IEvaluatorAssignee SetAssignedType(Type type) => this;
}
