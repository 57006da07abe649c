namespace Vantor.Util;

public enum InclusionStrategyLevel
{
    None,
    Public,
    All,
}

[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class PlistIgnoreAttribute : Attribute;

/// <summary>Written whatever the level of the type says, unless it is static or cannot be set.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class PlistIncludeAttribute : Attribute;

/// <summary>A type without this mark has all its members written.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct, Inherited = false)]
public sealed class PlistInclusionStrategyAttribute(InclusionStrategyLevel includeProperties, InclusionStrategyLevel includeFields)
    : Attribute
{
    public InclusionStrategyLevel IncludeProperties { get; set; } = includeProperties;
    public InclusionStrategyLevel IncludeFields { get; set; } = includeFields;
}
