namespace Vantor.Saving;

/// A service that keeps named texts the same on all devices of an account. Only what is used of it. Its own callbacks
/// come on a thread of its own.
public interface ICloudSync
{
    /// Null when the service cannot be used.
    ICloudDataset? OpenOrCreateDataset(string name);

    /// It is a folder of this very game, which no other computer sees.
    bool IsOnThisComputer { get; }

    int LoginCount { get; }
    void AddLogin(string providerKey, string token);
    void RemoveLogin(string providerKey);

    /// The account's name in the cloud; null until the service accepted a login.
    string? CachedIdentityId { get; }
    void GetIdentityIdAsync(Action<string?> finished);

    /// Forgets everything on this device: texts, logins, identity.
    void WipeData();
}

public readonly record struct CloudRecord(string? Value, long SyncCount);

/// Two versions of one text, each changed since the last sync, and the text of that sync when it is known.
public sealed record CloudConflict(string Dataset, string Key, CloudRecord Local, CloudRecord Remote, string? Common);

public interface ICloudDataset
{
    string? Get(string key);

    /// Stores on this device in place of the expected text; the next sync sends it. False when it was not stored.
    bool Put(string key, string value, string? expected);

    /// The text is useless: puts the one before it in its place, if there is one. This device's word no longer counts against the cloud's.
    bool GoBack(string key);

    /// Changed here since the last sync.
    bool IsModified(string key);

    /// Returns at once; one of the two events follows.
    void Synchronize();
    event Action? SyncSucceeded;
    event Action<Exception>? SyncFailed;

    /// The text that both sides get; null ends the sync as a failure.
    Func<CloudConflict, string?>? ConflictHandler { get; set; }

    /// Two accounts became one: the names of the datasets that came along. False ends the sync as a failure.
    Func<IReadOnlyList<string>, bool>? MergeHandler { get; set; }

    /// Here at once, in the cloud at the next sync.
    void Delete();
}
