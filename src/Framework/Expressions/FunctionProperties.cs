using System.Reflection;

namespace Vantor.Util;

/// A function of the table and the shape of its parameters.
public readonly record struct FunctionProperties
{
    public Delegate Function { get; }

    /// How many fixed arguments an expression passes.
    public int ArgumentCount { get; }

    /// The last parameter takes all remaining arguments.
    public bool Varargs { get; }

    public bool Constant { get; }

    public FunctionProperties(Delegate function, bool constant)
    {
        (Function, Constant) = (function, constant);
        var parameters = Signature.GetParameters();
        Varargs = function is NumbersFunction || parameters is [.., { ParameterType.IsArray: true }];
        ArgumentCount = parameters.Length - LeadingParameters(parameters) - (Varargs ? 1 : 0);
    }

    /// The parameters as a caller sees them.
    internal MethodInfo Signature => Function.GetType().GetMethod("Invoke")!;

    /// The context and the wanted type are not arguments of the expression.
    internal static int LeadingParameters(ParameterInfo[] parameters)
    {
        var context = parameters is [var first, ..] && first.ParameterType == typeof(EvaluatorVariables) ? 1 : 0;
        return parameters.Length > context && parameters[context].ParameterType == typeof(Type) ? context + 1 : context;
    }
}
