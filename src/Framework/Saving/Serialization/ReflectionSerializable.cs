using Vantor.Engine;

namespace Vantor.Saving;

/// <summary>
/// The base of saved records. A record is a plain class with a constructor without parameters, which sets what a missing optional
/// member keeps; its members are found by themselves, named in the JSON as in the code, and described by the markers.
/// </summary>
public abstract class ReflectionSerializable
{
    /// <summary>The reasons for which the last validations failed.</summary>
    public static string ValidationLog { get; private set; } = "";

    static ReflectionSerializable() => FreshStart.Add(ClearValidationLog);

    public static void AddValidationLog(string message)
    {
        EngineLog.Write(LogLevel.Info, message);
        ValidationLog = ValidationLog.Length == 0 ? message : $"{ValidationLog}; {message}";
    }

    public static void ClearValidationLog() => ValidationLog = "";

    public virtual bool DiffersFrom(ReflectionSerializable? other) => DiffersFrom(other, ignoring: []);

    protected bool DiffersFrom(ReflectionSerializable? other, string[] ignoring) =>
        other?.GetType() != GetType()
        || Members.Any(member => !ignoring.Contains(member.Name) && member.DiffersFrom(member.Get(this), member.Get(other)));

    /// <summary>Whether the record holds anything that a player would miss.</summary>
    public virtual bool HasNontrivialData() => Members.Any(member => !member.IsTrivial(member.Get(this)));

    public virtual bool Validate()
    {
        foreach (var member in Members)
        {
            if (member.Validate(member.Get(this)))
                continue;
            AddValidationLog($"Validation failed for member {member.Name} of {GetType().Name}");
            return false;
        }
        return true;
    }

    /// <summary>Lists the differences from an older record.</summary>
    public virtual void CollectDifferences(
        ReflectionSerializable original,
        List<Difference> differences,
        string? prefix,
        CollectDifferencesContext context
    )
    {
        foreach (var member in Members)
            member.CollectDifferences(member.Get(this), member.Get(original), differences, prefix, context);
    }

    public virtual void Serialize(ISerializer serializer) => ReflectionSerialization.Serialize(this, serializer);

    public virtual void Deserialize(IDeserializer deserializer) => ReflectionSerialization.Deserialize(this, deserializer);

    IReadOnlyList<SerializedMember> Members => ReflectionInclusionStrategy.MembersOf(GetType());
}
