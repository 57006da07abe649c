namespace Vantor.Saving;

/// <summary>
/// A service that keeps named texts the same on all devices of an account, as far as the game uses it. Its callbacks come on a
/// thread of its own.
/// </summary>
public interface ICloudSync
{
    /// <summary>Opens a dataset; null when the service cannot be used.</summary>
    ICloudDataset? OpenOrCreateDataset(string name);

    /// <summary>Whether the cloud is a folder on this computer, which no other one sees.</summary>
    bool IsOnThisComputer { get; }

    /// <summary>Whether anybody has ever signed in, on whatever device.</summary>
    bool HasPlayers { get; }

    int LoginCount { get; }
    void AddLogin(string providerKey, string token);
    void RemoveLogin(string providerKey);

    /// <summary>The account's name in the cloud; null until the service accepted a login.</summary>
    string? CachedIdentityId { get; }
    void GetIdentityIdAsync(Action<string?> finished);

    /// <summary>Forgets everything on this device: texts, logins, identity.</summary>
    void WipeData();
}

/// <summary>A text as one side has it, and a number that grows with every change of it in the cloud.</summary>
public readonly record struct CloudRecord(string? Value, long SyncCount);

/// <summary>Two versions of one text.</summary>
public sealed record CloudConflict(string Dataset, string Key, CloudRecord Local, CloudRecord Remote, NewerSide Newer);

public interface ICloudDataset
{
    string? Get(string key);

    /// <summary>Stores a text on this device in place of the expected one; the next sync sends it. False when it was not stored.</summary>
    bool Put(string key, string value, string? expected);

    /// <summary>Replaces a damaged text by the newest whole one that this device still has. False when there is none.</summary>
    bool GoBack(string key);

    /// <summary>Whether the text was changed on this device since the last sync.</summary>
    bool IsModified(string key);

    /// <summary>Begins a sync and returns at once; one of the two events follows.</summary>
    void Synchronize();
    event Action? SyncSucceeded;
    event Action<Exception>? SyncFailed;

    /// <summary>Joins two versions: returns the text that both sides get; null ends the sync as a failure.</summary>
    Func<CloudConflict, string?>? ConflictHandler { get; set; }

    /// <summary>
    /// Called when two accounts became one, with the names of the datasets that came along. False ends the sync as a failure.
    /// </summary>
    Func<IReadOnlyList<string>, bool>? MergeHandler { get; set; }

    /// <summary>Deletes the dataset: here at once, in the cloud at the next sync.</summary>
    void Delete();
}
