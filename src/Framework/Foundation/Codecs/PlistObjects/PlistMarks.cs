namespace Vantor.Util;

public enum InclusionStrategyLevel
{
    None,
    Public,
    All,
}

[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class PlistIgnoreAttribute : Attribute;

/// <summary>Marks a member that is always written, whatever its type says, unless it is static or cannot be set.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class PlistIncludeAttribute : Attribute;

/// <summary>Says which members of a type are written. Without this mark all are.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct, Inherited = false)]
public sealed class PlistInclusionStrategyAttribute(InclusionStrategyLevel includeProperties, InclusionStrategyLevel includeFields)
    : Attribute
{
    public InclusionStrategyLevel IncludeProperties { get; set; } = includeProperties;
    public InclusionStrategyLevel IncludeFields { get; set; } = includeFields;
}
