/*
 * Turns a function or published method and its parsed arguments into a node. Common delegate
 * shapes get nodes that call them with typed arguments; everything else is checked against the
 * reflected signature and becomes a generic call node. Method calls on objects take that second
 * path too. Arguments that do not fit cause a warning and a default node instead of an exception,
 * and a method that is not found gives null.
 */
using System.Reflection;
using Number = Vantor.Util.AbstractEvaluatorExpression<double>;
using Text = Vantor.Util.AbstractEvaluatorExpression<string>;

namespace Vantor.Util;

/// <summary>Builds the node that calls a function or a method with the given arguments.</summary>
static class FunctionCalls
{
    /// <summary>
    /// An arm matches only if the delegate type, the argument count and the argument types all fit.
    /// A one-number function given a text therefore drops to the last arm, which warns and yields
    /// not-a-number. Only that arm looks at overrideType, since the others produce doubles.
    /// </summary>
    public static IEvaluatorExpression Create(
        FunctionProperties function,
        string? overrideType,
        bool logErrors,
        IEvaluatorExpression[] arguments
    ) =>
        (function.Function, arguments) switch
        {
            (Func<double> f, []) => new NullaryExpression<double>(f, function.Constant),
            (Func<double, double> f, [Number a]) => new UnaryExpression<double, double>(f, a, function.Constant),
            (Func<double, double, double> f, [Number a, Number b]) => new BinaryExpression<double, double>(f, a, b, function.Constant),
            (Func<double, double, double, double> f, [Number a, Number b, Number c]) => new TernaryExpression<double, double>(
                f,
                a,
                b,
                c,
                function.Constant
            ),
            (Func<string, double> f, [Text a]) => new UnaryExpression<string, double>(f, a, function.Constant),
            (NumbersFunction f, _) => CreateNumbersCall(f, logErrors, arguments, function.Constant),
            (Func<EvaluatorVariables?, double> f, []) => new FunctionExpression(function, arguments, (ref context) => f(context)),
            (Func<EvaluatorVariables?, double, double> f, [Number a]) => new FunctionExpression(
                function,
                arguments,
                (ref context) => f(context, a.GetValue(ref context))
            ),
            (Func<EvaluatorVariables?, string, double> f, [Text a]) => new FunctionExpression(
                function,
                arguments,
                (ref context) => f(context, a.GetValue(ref context))
            ),
            (Func<EvaluatorVariables?, string, double, double> f, [Text a, Number b]) => new FunctionExpression(
                function,
                arguments,
                (ref context) => f(context, a.GetValue(ref context), b.GetValue(ref context))
            ),
            _ => Create(new Callee(function.Signature, function.Function, null, function.Constant), overrideType, logErrors, arguments),
        };

    static AbstractEvaluatorExpression<double> CreateNumbersCall(
        NumbersFunction function,
        bool logErrors,
        IEvaluatorExpression[] arguments,
        bool constant
    )
    {
        // Texts and bare method calls are refused. Other arguments are converted when they are
        // evaluated, so a flag counts as 1 or 0 and a number node is used unchanged.
        if (Array.Find(arguments, argument => argument is Text or MethodCallExpression) is not { } wrong)
            return new NumbersExpression(function, Array.ConvertAll(arguments, ConversionExpression<double>.Convert), constant);
        WarnOfType(logErrors, wrong.GetReturnType(), typeof(double));
        return new DefaultExpression<double>();
    }

    public static IEvaluatorExpression? CreateMethodCall(IEvaluatorExpression target, MethodCallExpression call, bool logErrors)
    {
        // The lookup goes by the declared type of the target, not by the object found at
        // evaluation, so a target typed as object does not offer the members published for a
        // derived type.
        var type = target.GetReturnType();
        var methods = HostTypes.FindMethods(type, call.MethodName, call.Arguments.Length);
        if (methods.Length == 0)
        {
            ExpressionLog.Warn(logErrors, $"Method {call.MethodName} taking {call.Arguments.Length} arguments not found on {type.Name}");
            return null;
        }
        // Argument types play no part in this choice; Create checks them afterwards against the
        // chosen method.
        if (methods.Length > 1)
            ExpressionLog.Warn(
                logErrors,
                $"Multiple methods named {call.MethodName} with {call.Arguments.Length} arguments found on {type.Name}. Choosing {methods[0]}"
            );
        // A static method needs no object, so its target is not passed on. The false marks the
        // call as not constant.
        return Create(new Callee(methods[0], null, methods[0].IsStatic ? null : target, false), call.ReturnType, logErrors, call.Arguments);
    }

    public static IEvaluatorExpression Create(Callee callee, string? overrideType, bool logErrors, IEvaluatorExpression[] arguments)
    {
        // void cannot be a type argument of the node, so such a call counts as returning object.
        var result = callee.Method.ReturnType == typeof(void) ? typeof(object) : callee.Method.ReturnType;
        if (!string.IsNullOrEmpty(overrideType))
        {
            // The override can only narrow the declared type: a method that returns object may be
            // read as String, but one that returns double cannot be read as Int32. A name that is
            // unknown or does not fit leaves the declared type in force.
            if (GenericClassInstantiator.FindType(overrideType) is not { } wanted)
                ExpressionLog.Warn(logErrors, "Could not find type " + overrideType);
            else if (result.IsAssignableFrom(wanted))
                result = wanted;
            else
                ExpressionLog.Warn(logErrors, $"Type {wanted.Name} is not compatible with {result.Name}");
        }

        var parameters = callee.Method.GetParameters();
        var leading = FunctionProperties.LeadingParameters(parameters);
        // For the parameters (EvaluatorVariables, string, double[]) this is 3 - 1 - 1 = 1: the
        // context is no argument of the expression, and the array takes what follows the text.
        var fixedCount = parameters.Length - leading - (parameters is [.., { ParameterType.IsArray: true }] ? 1 : 0);
        // Only a shortage is caught here; surplus arguments are handed to the node with the rest.
        if (arguments.Length < fixedCount)
        {
            ExpressionLog.Warn(logErrors, "Parameter list length does not match argument count");
            return new DefaultExpression<double>();
        }
        for (var i = 0; i < fixedCount; i++)
        {
            var (parameter, argument) = (parameters[leading + i].ParameterType, arguments[i].GetReturnType());
            // This test knows no numeric widening, so an int argument is refused for a double
            // parameter. Arguments beyond the fixed ones are not checked here.
            if (!parameter.IsAssignableFrom(argument))
            {
                WarnOfType(logErrors, argument, parameter);
                // The default node keeps the result type, so the surrounding expression still sees
                // the type it would have got from the call.
                return GenericClassInstantiator.CreateGenericInstance(typeof(DefaultExpression<>), result);
            }
        }
        // The result type is known only now, so the node has to be made by reflection.
        return GenericClassInstantiator.CreateGenericInstance(typeof(GenericFunctionExpression<>), result, callee, arguments);
    }

    static void WarnOfType(bool logErrors, Type argument, Type parameter) =>
        ExpressionLog.Warn(logErrors, $"Argument type ({argument.Name}) is not valid for the argument specified ({parameter.Name})");
}

/// <summary>
/// What a `GenericFunctionExpression` calls: a function of the table, or a method of an object that an expression yields.
/// </summary>
sealed record Callee(MethodInfo Method, object? Function, IEvaluatorExpression? Target, bool Constant);
