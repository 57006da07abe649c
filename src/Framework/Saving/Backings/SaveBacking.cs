using Vantor.Util;

namespace Vantor.Saving;

/// Stores the one save record, and syncs it with the cloud if it can.
public abstract class SaveBacking
{
    /// Called on a thread of the cloud service when the record changed here and there.
    public ConflictHandler? ConflictHandler { get; set; }

    /// Raised on the main thread.
    public event Action? SyncSucceeded;
    public event Action? SyncFailed;

    protected void OnSyncSucceeded() => SyncSucceeded?.Invoke();

    protected void OnSyncFailed() => SyncFailed?.Invoke();

    public virtual bool Supported => true;
    public virtual bool SupportsSyncing => false;
    public virtual bool CanSync => false;

    /// Something is stored that the cloud does not have.
    public virtual bool HasUnsynchronizedData => true;

    /// Accounts that the cloud knows this device by.
    public virtual int ProviderCount => 0;

    public virtual void AddIdentityProvider(IdentityProvider provider) { }

    public virtual void RemoveIdentityProvider(IdentityProvider provider) { }

    /// The record, or null when there is none. Throws `IOException` when it is there but cannot be read.
    public abstract string? GetData();

    /// For a record that is missing or turned out to be useless: sets it aside and puts the one before it in its place. False when
    /// there is none. Throws `IOException` when the disk refuses.
    public abstract bool GoBack();

    /// Stores the record in place of the expected one. False when another one is there, or the disk refuses: that one stays then.
    public abstract bool PutData(string toWrite, string? expected);

    public abstract void WipeData();

    /// Every call is answered by one of the two events. With `wait` it returns only then, or when it took too long.
    public abstract void Synchronize(bool wait);

    public static void DebugLog(string message) => IssueManager.LogIssue(IssueManager.IssueType.Saving, "SaveBacking - " + message);
}
