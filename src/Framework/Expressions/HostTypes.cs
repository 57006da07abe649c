using System.Reflection;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// What expressions may reach of the program's own objects with "->" and "=>". Expressions also come from servers,
/// so everything that is not published here does not exist for them.
/// </summary>
public static class HostTypes
{
    static readonly Dictionary<Type, HashSet<string>> Published = [];

    static HostTypes() => FreshStart.Add(Published.Clear);

    /// <summary>Publishes fields, properties and methods by name; derived types have them too.</summary>
    public static void Publish<T>(params ReadOnlySpan<string> members)
    {
        if (!Published.TryGetValue(typeof(T), out var names))
            Published.Add(typeof(T), names = []);
        foreach (var member in members)
            names.Add(
                typeof(T).GetMember(member).Length > 0
                    ? member
                    : throw new ArgumentException($"{typeof(T).Name} has no public member {member}.", nameof(members))
            );
    }

    internal static Type? Find(string name)
    {
        foreach (var type in Published.Keys)
            if (type.FullName == name || type.Name == name)
                return type;
        return null;
    }

    internal static MemberInfo? FindValue(Type type, string name) =>
        !IsPublished(type, name) ? null
        : type.GetField(name, BindingFlags.Public | BindingFlags.Instance) is { } field ? field
        : type.GetProperty(name, BindingFlags.Public | BindingFlags.Instance);

    internal static Type TypeOf(MemberInfo member) => member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;

    internal static MethodInfo[] FindMethods(Type type, string name, int argumentCount) =>
        !IsPublished(type, name)
            ? []
            :
            [
                .. type.GetMethods()
                    .Where(method => method.Name == name && !method.IsGenericMethod && method.GetParameters().Length == argumentCount),
            ];

    static bool IsPublished(Type type, string member)
    {
        foreach (var (published, members) in Published)
            if (members.Contains(member) && published.IsAssignableFrom(type))
                return true;
        return false;
    }
}
