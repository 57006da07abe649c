/*
 * Calls a method through reflection, with the values of argument nodes as its parameters. Each
 * evaluation fills an array in parameter order: first the context and the result type if the
 * method asks for them, then the arguments, with a final array parameter taking whatever is left.
 * The returned object is then cast to T. The arguments must already suit the method, since their
 * number and types are not checked here.
 */
using System.Reflection;

namespace Vantor.Util;

/// <summary>The call of any function or method, whatever its parameters are. Slower than a `FunctionExpression`.</summary>
sealed class GenericFunctionExpression<T> : AbstractEvaluatorExpression<T>
{
    readonly Callee callee;
    readonly IEvaluatorExpression[] arguments;
    /// <summary>
    /// Read once, so that an evaluation does not have to ask reflection for them again.
    /// </summary>
    readonly ParameterInfo[] parameters;

    public GenericFunctionExpression(Callee callee, IEvaluatorExpression[] arguments)
    {
        (this.callee, this.arguments) = (callee, arguments);
        parameters = callee.Method.GetParameters();
        IsConstant = callee.Constant && Array.TrueForAll(arguments, argument => argument.IsConstant);
    }

    public override T GetValue(ref EvaluatorVariables? context)
    {
        var values = new object?[parameters.Length];
        var next = 0;
        // These two leading parameters are supplied by the node and use up no argument. The
        // context may be null.
        if (next < values.Length && parameters[next].ParameterType == typeof(EvaluatorVariables))
            values[next++] = context;
        if (next < values.Length && parameters[next].ParameterType == typeof(Type))
            values[next++] = typeof(T);

        var used = 0;
        // For parameters (EvaluatorVariables, string, double[]) and arguments "a", 1, 2 this gives
        // the context, "a" and an array of 1 and 2.
        for (; next < values.Length; next++)
            values[next] =
                next == values.Length - 1 && parameters[next].ParameterType.IsArray
                    ? Remaining(parameters[next].ParameterType.GetElementType()!, used, ref context)
                    : arguments[used++].GetValue(ref context);

        var target = callee.Target != null ? callee.Target.GetValue(ref context) : callee.Function;
        // Without wrapping, an exception thrown by the method reaches the caller as it is and not
        // inside a TargetInvocationException.
        return ValueCast.To<T>(callee.Method.Invoke(target, BindingFlags.DoNotWrapExceptions, null, values, null));
    }

    protected override AbstractEvaluatorExpression<T> CreateNonConstant() =>
        new GenericFunctionExpression<T>(callee, Array.ConvertAll(arguments, argument => argument.Condense()));

    /// <summary>
    /// Builds an array of the parameter's exact element type. It is empty when no arguments are
    /// left.
    /// </summary>
    Array Remaining(Type elementType, int used, ref EvaluatorVariables? context)
    {
        var rest = Array.CreateInstance(elementType, arguments.Length - used);
        for (var i = 0; i < rest.Length; i++)
            rest.SetValue(arguments[used + i].GetValue(ref context), i);
        return rest;
    }
}
