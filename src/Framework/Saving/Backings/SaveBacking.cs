using Vantor.Util;

namespace Vantor.Saving;

/// <summary>Stores the one save record, and syncs it with the cloud if it can.</summary>
public abstract class SaveBacking
{
    /// <summary>Called on a thread of the cloud service when the record changed here and there.</summary>
    public ConflictHandler? ConflictHandler { get; set; }

    /// <summary>Raised on the main thread.</summary>
    public event Action? SyncSucceeded;
    public event Action? SyncFailed;

    protected void OnSyncSucceeded() => SyncSucceeded?.Invoke();

    protected void OnSyncFailed() => SyncFailed?.Invoke();

    public virtual bool Supported => true;
    public virtual bool SupportsSyncing => false;
    public virtual bool CanSync => false;

    /// <summary>Whether something is stored that the cloud does not have.</summary>
    public virtual bool HasUnsynchronizedData => true;

    /// <summary>How many accounts the cloud knows this device by.</summary>
    public virtual int ProviderCount => 0;

    public virtual void AddIdentityProvider(IdentityProvider provider) { }

    public virtual void RemoveIdentityProvider(IdentityProvider provider) { }

    /// <summary>The record, or null when there is none. Throws `IOException` when it is there but cannot be read.</summary>
    public abstract string? GetData();

    /// <summary>
    /// Replaces a missing or damaged record by the one before it, and keeps the damaged file. False when
    /// there is none. Throws `IOException` when the disk refuses.
    /// </summary>
    public abstract bool GoBack();

    /// <summary>
    /// Stores the record in place of the expected one. False when another one is there, or the disk refuses: that one stays then.
    /// </summary>
    public abstract bool PutData(string toWrite, string? expected);

    public abstract void WipeData();

    /// <summary>
    /// Syncs the record with the cloud. One of the two events follows every call. With `wait` it returns only then, or when it
    /// took too long.
    /// </summary>
    public abstract void Synchronize(bool wait);

    public static void DebugLog(string message) => IssueManager.LogIssue(IssueManager.IssueType.Saving, "SaveBacking - " + message);
}
