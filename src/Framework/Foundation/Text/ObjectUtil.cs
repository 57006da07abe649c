using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Vantor.Util;

public static class ObjectUtil
{
    public static bool IsEqual(object? first, object? second) => Equals(first, second);

    public static bool ByteArraysAreEqual(byte[]? first, byte[]? second) =>
        first == null || second == null ? first == second : first.AsSpan().SequenceEqual(second);

    /// <summary>The bytes of a text in UTF-16, low byte first. `GetString` turns them back, whatever they hold.</summary>
    public static byte[] GetBytes(string str) => MemoryMarshal.AsBytes(str.AsSpan()).ToArray();

    public static string GetString(byte[] bytes) => new(MemoryMarshal.Cast<byte, char>(bytes));

    /// <summary>Compiles a type's own methods now, with its routines and lambdas, so that no first call pays for it. Any thread.</summary>
    public static void PreWarmMethods(Type type)
    {
        const BindingFlags own =
            BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;
        var arguments = Array.ConvertAll(type.GenericTypeArguments, static argument => argument.TypeHandle);
        foreach (var method in type.GetMembers(own).OfType<MethodBase>())
            if (method is { IsAbstract: false, ContainsGenericParameters: false })
            {
                // Virtual methods must have an entry point, or they are left out.
                method.MethodHandle.GetFunctionPointer();
                RuntimeHelpers.PrepareMethod(method.MethodHandle, arguments);
            }
        if (type.IsNested)
            RuntimeHelpers.RunClassConstructor(type.TypeHandle);
        foreach (var nested in type.GetNestedTypes(own).Where(nested => nested.GetGenericArguments().Length == arguments.Length))
            PreWarmMethods(nested.IsGenericType ? nested.MakeGenericType(type.GenericTypeArguments) : nested);
    }
}
