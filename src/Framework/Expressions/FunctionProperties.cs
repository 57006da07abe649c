using System.Reflection;

namespace Vantor.Util;

/// <summary>A function of the table and the shape of its parameters.</summary>
public readonly record struct FunctionProperties
{
    public Delegate Function { get; }

    /// <summary>How many fixed arguments an expression passes.</summary>
    public int ArgumentCount { get; }

    /// <summary>Whether the last parameter takes all remaining arguments.</summary>
    public bool Varargs { get; }

    public bool Constant { get; }

    public FunctionProperties(Delegate function, bool constant)
    {
        (Function, Constant) = (function, constant);
        var parameters = Signature.GetParameters();
        Varargs = function is NumbersFunction || parameters is [.., { ParameterType.IsArray: true }];
        ArgumentCount = parameters.Length - LeadingParameters(parameters) - (Varargs ? 1 : 0);
    }

    /// <summary>The parameters as a caller sees them.</summary>
    internal MethodInfo Signature => Function.GetType().GetMethod("Invoke")!;

    /// <summary>The number of parameters for the context and the wanted type, which are no arguments of the expression.</summary>
    internal static int LeadingParameters(ParameterInfo[] parameters)
    {
        var context = parameters is [var first, ..] && first.ParameterType == typeof(EvaluatorVariables) ? 1 : 0;
        return parameters.Length > context && parameters[context].ParameterType == typeof(Type) ? context + 1 : context;
    }
}
