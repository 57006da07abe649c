using System.Diagnostics.CodeAnalysis;

namespace Vantor.Util;

public enum Case
{
    Sensitive,
    Insensitive,
}

/// <summary>Names the enumeration whose members the bits of a stored integer stand for.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class BitMaskAttribute(Type aType) : Attribute
{
    public readonly Type propType = aType;
}

/// <summary>Members in the order of their values. Without `signedOrder` negative values come last.</summary>
public static class EnumUtil
{
    public static Array GetValues(Type t, bool signedOrder = false)
    {
        var values = Enum.GetValues(t);
        if (signedOrder)
            Array.Sort(values);
        return values;
    }

    public static T[] GetValues<T>(bool signedOrder = false)
        where T : struct, Enum => (T[])GetValues(typeof(T), signedOrder);

    public static string[] GetNames(Type t, bool signedOrder = false)
    {
        var names = Enum.GetNames(t);
        if (signedOrder)
            Array.Sort(Enum.GetValues(t), names);
        return names;
    }

    public static string[] GetNames<T>(bool signedOrder = false)
        where T : struct, Enum => GetNames(typeof(T), signedOrder);

    public static bool TryParse<T>([NotNullWhen(true)] string? value, Case sensitivity, out T result)
        where T : struct, Enum => Enum.TryParse(value, sensitivity == Case.Insensitive, out result);
}
