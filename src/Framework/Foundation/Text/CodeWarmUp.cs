using System.Reflection;
using System.Runtime.CompilerServices;

namespace Vantor.Util;

/// Has the JIT compile a type ahead of its first use. Any thread.
public static class CodeWarmUp
{
    const BindingFlags Own =
        BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;

    /// Routines and lambdas are nested types.
    public static void Compile(Type type)
    {
        var arguments = Array.ConvertAll(type.GenericTypeArguments, static argument => argument.TypeHandle);
        foreach (var method in type.GetMembers(Own).OfType<MethodBase>())
            if (method is { IsAbstract: false, ContainsGenericParameters: false })
            {
                // A virtual method is passed over until it has an entry point.
                method.MethodHandle.GetFunctionPointer();
                RuntimeHelpers.PrepareMethod(method.MethodHandle, arguments);
            }
        if (type.IsNested)
            RuntimeHelpers.RunClassConstructor(type.TypeHandle);
        foreach (var nested in type.GetNestedTypes(Own).Where(nested => nested.GetGenericArguments().Length == arguments.Length))
            Compile(nested.IsGenericType ? nested.MakeGenericType(type.GenericTypeArguments) : nested);
    }
}
