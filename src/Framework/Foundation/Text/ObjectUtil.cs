using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;

namespace Vantor.Util;

public static class ObjectUtil
{
    public static bool IsEqual(object? first, object? second) => Equals(first, second);

    public static bool ByteArraysAreEqual(byte[]? first, byte[]? second) =>
        first == null || second == null ? first == second : first.AsSpan().SequenceEqual(second);

    /// The text's UTF-16 units, low byte first. `GetString` turns them back, whatever they hold.
    public static byte[] GetBytes(string str) => MemoryMarshal.AsBytes(str.AsSpan()).ToArray();

    public static string GetString(byte[] bytes) => new(MemoryMarshal.Cast<byte, char>(bytes));

    /// Compiles the type's own methods now, so that no first call pays for it.
    public static void PreWarmMethods(Type type)
    {
        const BindingFlags own =
            BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;
        foreach (var method in type.GetMethods(own))
            if (!method.IsAbstract && !method.ContainsGenericParameters)
                RuntimeHelpers.PrepareMethod(method.MethodHandle);
    }
}
