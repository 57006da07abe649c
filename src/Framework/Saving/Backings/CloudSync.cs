namespace Vantor.Saving;

/// <summary>
/// A service that keeps named texts the same on all devices of an account. Only what is used of it. Its own callbacks
/// come on a thread of its own.
/// </summary>
public interface ICloudSync
{
    /// <summary>Null when the service cannot be used.</summary>
    ICloudDataset? OpenOrCreateDataset(string name);

    /// <summary>It is a folder of this very game, which no other computer sees.</summary>
    bool IsOnThisComputer { get; }

    int LoginCount { get; }
    void AddLogin(string providerKey, string token);
    void RemoveLogin(string providerKey);

    /// <summary>The account's name in the cloud; null until the service accepted a login.</summary>
    string? CachedIdentityId { get; }
    void GetIdentityIdAsync(Action<string?> finished);

    /// <summary>Forgets everything on this device: texts, logins, identity.</summary>
    void WipeData();
}

public readonly record struct CloudRecord(string? Value, long SyncCount);

/// <summary>Two versions of one text, each changed since the last sync, and the text of that sync when it is known.</summary>
public sealed record CloudConflict(string Dataset, string Key, CloudRecord Local, CloudRecord Remote, string? Common);

public interface ICloudDataset
{
    string? Get(string key);

    /// <summary>Stores on this device in place of the expected text; the next sync sends it. False when it was not stored.</summary>
    bool Put(string key, string value, string? expected);

    /// <summary>
    /// The text is useless: puts the one before it in its place, if there is one. This device's word no longer counts against the cloud's.
    /// </summary>
    bool GoBack(string key);

    /// <summary>Changed here since the last sync.</summary>
    bool IsModified(string key);

    /// <summary>Returns at once; one of the two events follows.</summary>
    void Synchronize();
    event Action? SyncSucceeded;
    event Action<Exception>? SyncFailed;

    /// <summary>The text that both sides get; null ends the sync as a failure.</summary>
    Func<CloudConflict, string?>? ConflictHandler { get; set; }

    /// <summary>Two accounts became one: the names of the datasets that came along. False ends the sync as a failure.</summary>
    Func<IReadOnlyList<string>, bool>? MergeHandler { get; set; }

    /// <summary>Here at once, in the cloud at the next sync.</summary>
    void Delete();
}
