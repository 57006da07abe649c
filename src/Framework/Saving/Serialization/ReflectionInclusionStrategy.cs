using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>
/// Decides which members of a record type are saved, and in which order: automatic properties, then fields, each as they are
/// declared, those of the class itself before those of its bases.
/// </summary>
public static class ReflectionInclusionStrategy
{
    const BindingFlags Declared = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    static readonly ConcurrentDictionary<Type, SerializedMember[]> MemberCache = new();

    public static IReadOnlyList<SerializedMember> MembersOf(Type recordType) => MemberCache.GetOrAdd(recordType, Find);

    static SerializedMember[] Find(Type recordType)
    {
        var strategy = recordType.GetCustomAttribute<SerializationInclusionStrategyAttribute>(inherit: false);
        var propertyLevel = strategy?.IncludeProperties ?? InclusionStrategyLevel.All;
        var fieldLevel = strategy?.IncludeFields ?? InclusionStrategyLevel.All;
        var found = new OrderedDictionary<string, SerializedMember>();

        foreach (var type in Inheritance(recordType))
        foreach (var property in type.GetProperties(Declared).OrderBy(property => property.MetadataToken))
            if (StorageOf(property) is { } storage && IsIncluded(property, propertyLevel, property.GetMethod!.IsPublic))
                found[property.Name] = new(property, storage);
        foreach (var type in Inheritance(recordType))
        foreach (var field in type.GetFields(Declared).OrderBy(field => field.MetadataToken))
            if (!field.IsInitOnly && !field.IsDefined(typeof(CompilerGeneratedAttribute)) && IsIncluded(field, fieldLevel, field.IsPublic))
                found[field.Name] = new(field, field);
        return [.. found.Values];
    }

    static IEnumerable<Type> Inheritance(Type type)
    {
        for (var current = type; current != null; current = current.BaseType)
            yield return current;
    }

    /// <summary>The field behind an automatic property; null for a property that computes, and for one that cannot be written.</summary>
    static FieldInfo? StorageOf(PropertyInfo property) =>
        property is { CanRead: true, CanWrite: true }
            ? property.DeclaringType!.GetField($"<{property.Name}>k__BackingField", Declared)
            : null;

    static bool IsIncluded(MemberInfo member, InclusionStrategyLevel level, bool isPublic) =>
        !member.IsDefined(typeof(DoNotSerializeAttribute))
        && (
            level == InclusionStrategyLevel.All
            || level == InclusionStrategyLevel.Public && isPublic
            || member.IsDefined(typeof(SerializeAttribute))
        );
}
