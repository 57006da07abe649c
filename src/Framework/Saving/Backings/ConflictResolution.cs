namespace Vantor.Saving;

public enum ConflictResolutionType
{
    Cancel,
    Local,
    Remote,
    NewData,
}

/// <summary>Which of two versions of a record goes on from the other one.</summary>
public enum NewerSide
{
    Unknown,
    Local,
    Remote,

    /// <summary>Both have something that the other one lacks.</summary>
    Neither,
}

/// <summary>What to do about two versions of a record: nothing yet, keep one, or store the given text in place of both.</summary>
public readonly record struct ConflictResolution(ConflictResolutionType Type, string? NewData = null)
{
    public static readonly ConflictResolution CancelResolution = new(ConflictResolutionType.Cancel);
    public static readonly ConflictResolution LocalResolution = new(ConflictResolutionType.Local);
    public static readonly ConflictResolution RemoteResolution = new(ConflictResolutionType.Remote);

    public static ConflictResolution ResolutionWithValue(string value) => new(ConflictResolutionType.NewData, value);

    /// <summary>The text that stands after this decision; null for none.</summary>
    public string? Choose(string? local, string? remote) =>
        Type switch
        {
            ConflictResolutionType.Local => local,
            ConflictResolutionType.Remote => remote,
            ConflictResolutionType.NewData => NewData,
            _ => null,
        };
}

/// <summary>Decides between two records. The key names the conflict: a choice that the player made holds for that key only.</summary>
public delegate ConflictResolution ConflictHandler(
    string? localRecord,
    string? remoteRecord,
    string key,
    NewerSide newer = NewerSide.Unknown
);
