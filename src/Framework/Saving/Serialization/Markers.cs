using Vantor.Util;

namespace Vantor.Saving;

/// <summary>Saves a member that the level of its class would leave out.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class SerializeAttribute : Attribute;

[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class DoNotSerializeAttribute : Attribute;

/// <summary>The member may be absent or null. Every member that joins a record after its first release needs this.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class OptionalAttribute : Attribute;

/// <summary>
/// The value that says nothing about the player, where it is not the default of the type. It must have the member's own type.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class TrivialValueAttribute(object value) : Attribute
{
    public object Value { get; } = value;
}

/// <summary>Whatever the member holds, it alone does not make a save worth keeping.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class IgnoreNonTrivialValueAttribute : Attribute;

[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class IgnoreDifferencesAttribute : Attribute;

[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class AllowNullEntriesAttribute : Attribute;

[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class DoNotCollectDifferencesAttribute : Attribute;

/// <summary>
/// Which members of a class are saved without a marker of their own; all are when a class does not say. Base classes' markers do not count.
/// </summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct, Inherited = false)]
public sealed class SerializationInclusionStrategyAttribute(InclusionStrategyLevel includeProperties, InclusionStrategyLevel includeFields)
    : Attribute
{
    public InclusionStrategyLevel IncludeProperties { get; } = includeProperties;
    public InclusionStrategyLevel IncludeFields { get; } = includeFields;
}
