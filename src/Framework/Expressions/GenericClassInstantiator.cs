using System.Reflection;

namespace Vantor.Util;

/// <summary>
/// Makes nodes whose value type is only known when a text is parsed. Numbers and texts are made directly where they occur.
/// </summary>
static class GenericClassInstantiator
{
    static readonly Dictionary<string, Type> ValueTypes = new()
    {
        ["Double"] = typeof(double),
        ["Single"] = typeof(float),
        ["Boolean"] = typeof(bool),
        ["String"] = typeof(string),
        ["Object"] = typeof(object),
        ["Byte"] = typeof(byte),
        ["Int16"] = typeof(short),
        ["Int32"] = typeof(int),
        ["Int64"] = typeof(long),
        ["SByte"] = typeof(sbyte),
        ["UInt16"] = typeof(ushort),
        ["UInt32"] = typeof(uint),
        ["UInt64"] = typeof(ulong),
    };

    public static IEvaluatorExpression CreateGenericInstance(Type nodeKind, Type valueType, params object?[] arguments) =>
        (IEvaluatorExpression)
            Activator.CreateInstance(
                nodeKind.MakeGenericType(valueType),
                BindingFlags.Public | BindingFlags.Instance | BindingFlags.DoNotWrapExceptions,
                null,
                arguments,
                null
            )!;

    /// <summary>The plain value types and the published ones; no other type can be named.</summary>
    public static Type? FindType(string name) =>
        ValueTypes.GetValueOrDefault(name.StartsWith("System.", StringComparison.Ordinal) ? name["System.".Length..] : name)
        ?? HostTypes.Find(name);
}
