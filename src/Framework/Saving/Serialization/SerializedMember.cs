/*
 * Joins the field that holds a member's value with the markers on the member and the TypeInfo of
 * its type. ReflectionInclusionStrategy creates and caches these objects, so they hold no record:
 * callers fetch a value with Get and pass it to the checks. Each check applies the markers first
 * and leaves the rest to TypeInfo.
 */
using System.Reflection;

namespace Vantor.Saving;

/// <summary>One saved member of a record type, with its markers read.</summary>
public sealed class SerializedMember
{
    readonly FieldInfo storage;
    readonly TypeInfo typeInfo;
    readonly object? trivialValue;
    readonly bool nullEntriesAllowed,
        collectsDifferences;

    public string Name { get; }
    public Type Type => storage.FieldType;
    public bool Optional { get; }
    public bool IgnoreDifferences { get; }
    public bool AlwaysTrivial { get; }

    /// <summary>
    /// Name and markers come from the member, as the storage of a property is its backing field,
    /// which has another name.
    /// </summary>
    internal SerializedMember(MemberInfo member, FieldInfo storage)
    {
        this.storage = storage;
        typeInfo = TypeInfo.Of(storage.FieldType);
        Name = member.Name;
        Optional = member.IsDefined(typeof(OptionalAttribute));
        IgnoreDifferences = member.IsDefined(typeof(IgnoreDifferencesAttribute));
        AlwaysTrivial = member.IsDefined(typeof(IgnoreNonTrivialValueAttribute));
        // A marker that holds null counts as well and does not fall back to the default of the
        // type.
        trivialValue = member.GetCustomAttribute<TrivialValueAttribute>() is { } marker ? marker.Value : typeInfo.DefaultValue;
        nullEntriesAllowed = member.IsDefined(typeof(AllowNullEntriesAttribute));
        collectsDifferences = !member.IsDefined(typeof(DoNotCollectDifferencesAttribute));
    }

    public object? Get(object record) => storage.GetValue(record);

    /// <summary>
    /// Writes the field directly, so no property setter runs.
    /// </summary>
    public void Set(object record, object? value) => storage.SetValue(record, value);

    public bool IsTrivial(object? value) => AlwaysTrivial || typeInfo.IsTrivial(value, trivialValue);

    public bool DiffersFrom(object? value1, object? value2) => !IgnoreDifferences && typeInfo.DiffersFrom(value1, value2);

    public bool Validate(object? value) => typeInfo.Validate(value, Optional, nullEntriesAllowed);

    public void CollectDifferences(
        object? updated,
        object? original,
        List<Difference> differences,
        string? prefix,
        CollectDifferencesContext context
    )
    {
        // Affects the list of differences only; DiffersFrom obeys IgnoreDifferences instead.
        if (collectsDifferences)
            typeInfo.CollectDifferences(updated, original, differences, prefix, Name, context);
    }
}
