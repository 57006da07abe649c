using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;
using SyncResult = Vantor.Saving.AbstractSaveManager.SyncResult;

namespace Halvik;

/// <summary>Keeps the stored game and the cloud alike: one sync at a time, with those who want to know how it went.</summary>
public sealed class CloudSync(HalvikSaveManager saves)
{
    /// <summary>
    /// How long a sync is tried again, and how often, because the cloud may not know the device yet right after signing in.
    /// </summary>
    const int TrySyncIntervalMillis = 250,
        AuthorizationTimeoutMillis = 8000;

    List<Action<SyncResult>> listeners = [],
        nextListeners = [];
    bool isRunning,
        resyncRequested,
        hasEnded;

    /// <summary>When the running sync was asked for, in milliseconds of the boot clock.</summary>
    long firstRequested;
    object? retry;

    internal bool IsRunning => isRunning;

    /// <summary>Whether a sync may have stored a record that was not read yet.</summary>
    internal bool IsUnread { get; set; }

    SaveStore Store => saves.Store;
    SaveBacking Backing => saves.Backing;

    /// <summary>Whether the player is signed in and the cloud has not told yet if the game went on elsewhere.</summary>
    public bool AwaitsFirstSync => Backing.SupportsSyncing && !hasEnded && saves.Account.MayOpenCloud;

    /// <summary>When the cloud last had everything, by the device's clock; the minimum date for never.</summary>
    public static DateTime LastSync
    {
        get
        {
            var ticks = ((long)Preferences.GetInt("lastSync1") << 32) | (uint)Preferences.GetInt("lastSync2");
            return ticks >= 0 && ticks <= DateTime.MaxValue.Ticks ? new(ticks) : default;
        }
        internal set
        {
            Preferences.SetInt("lastSync1", (int)(value.Ticks >> 32));
            Preferences.SetInt("lastSync2", unchecked((int)value.Ticks));
        }
    }

    /// <summary>Syncs the game. While a sync runs, the callback gets `Error` at once, or waits for another sync that follows.</summary>
    public void Synchronize(bool syncAgainEvenIfAlreadySyncing = false, bool wait = false, Action<SyncResult>? resultListener = null)
    {
        if (isRunning)
        {
            SaveBacking.DebugLog(
                $"Synchronize: Sync requested when sync was already in progress ({(syncAgainEvenIfAlreadySyncing ? "will restart later" : "skipping")})"
            );
            resyncRequested |= syncAgainEvenIfAlreadySyncing;
            if (!syncAgainEvenIfAlreadySyncing)
                resultListener?.Invoke(SyncResult.Error);
            else if (resultListener != null)
                nextListeners.Add(resultListener);
            return;
        }
        if (resultListener != null)
            listeners.Add(resultListener);
        firstRequested = TimeManager.GetElapsedRealtime();
        TrySync(wait);
    }

    void TrySync(bool wait)
    {
        ThreadingUtil.Instance.CancelRunLater(retry);
        if (Store.IsUnreadable)
        {
            Tell(SyncResult.Error);
            return;
        }
        if (!saves.Recovery.Apply())
            return;
        if (!Backing.CanSync)
        {
            RetryLater();
            return;
        }
        SaveBacking.DebugLog("Synchronize: Starting sync");
        isRunning = IsUnread = true;
        try
        {
            Backing.Synchronize(wait);
        }
        catch (Exception e)
        {
            World.Report(e, "A sync could not be started");
            isRunning = false;
            Tell(SyncResult.Error);
        }
    }

    void RetryLater()
    {
        if (TimeManager.GetElapsedRealtime() + TrySyncIntervalMillis - firstRequested <= AuthorizationTimeoutMillis)
        {
            retry = ThreadingUtil.Instance.RunLater(() => TrySync(wait: false), TrySyncIntervalMillis / 1000f);
            return;
        }
        SaveBacking.DebugLog("Giving up attempt to synchronize (timed out.)");
        Tell(SyncResult.Error);
    }

    internal void Succeeded()
    {
        SaveBacking.DebugLog("SyncSucceeded");
        (isRunning, hasEnded) = (false, true);
        LastSync = Clock.DeviceNow.ToLocalTime();
        TakeStoredRecord(endsConflict: saves.Conflicts.AwaitsChoice);
        Tell(SyncResult.Success);
        if (!resyncRequested)
            return;
        SaveBacking.DebugLog("Starting another sync because a resync was requested");
        resyncRequested = false;
        // An answer may have begun the next sync already, with a listener of its own.
        listeners.AddRange(nextListeners);
        nextListeners.Clear();
        Synchronize();
    }

    internal void Failed()
    {
        EngineLog.Write(LogLevel.Error, $"SyncFailed; {saves.Conflicts}");
        (isRunning, resyncRequested, hasEnded) = (false, false, true);
        var result = saves.Conflicts.IsUndecided ? SyncResult.Conflict : SyncResult.Failed;
        // The sync may have stored a record here and failed only in the cloud.
        TakeStoredRecord();
        Tell(result);
        Tell(ref nextListeners, result);
        if (result == SyncResult.Failed)
            saves.IdentityProvider?.ValidateToken();
        if (saves.Recovery.IsWaiting)
            Synchronize();
    }

    internal void Tell(SyncResult result) => Tell(ref listeners, result);

    static void Tell(ref List<Action<SyncResult>> listeners, SyncResult result)
    {
        var told = listeners;
        listeners = [];
        foreach (var listener in told)
            try
            {
                listener(result);
            }
            catch (Exception e)
            {
                World.Report(e, "A listener of a sync failed");
            }
    }

    /// <summary>Looks at the record that a sync has stored. One that cannot be read now is found by the next save.</summary>
    void TakeStoredRecord(bool endsConflict = false)
    {
        string? record;
        try
        {
            (record, Store.IsUnsynchronized) = (Backing.GetData(), Backing.HasUnsynchronizedData);
        }
        catch (IOException e)
        {
            Log.W("The synchronized save cannot be read: {0}", e.Message);
            return;
        }
        IsUnread = isRunning;
        if (endsConflict || record != Store.Record)
            TakeSyncedRecord(record);
        Store.Record = record;
    }

    /// <summary>Takes a record that a sync has brought from another device.</summary>
    void TakeSyncedRecord(string? record)
    {
        var error = SaveRecords.Read(record, out SaveGame? synced);
        if (error.Code == ErrorCode.NoError)
        {
            TakeSyncedGame(synced!);
        }
        else if (error.Code == ErrorCode.IncompatibleData)
        {
            Store.ReportIncompatibleVersion(error);
        }
        else if (record != null)
        {
            // The current game replaces the damaged record at the next save.
            saves.CurrentSaveGame.LastSaveData = null;
            saves.GoOnWithoutCloud(error.Code);
        }
    }

    /// <summary>
    /// Takes a game that a sync has brought. One that went on elsewhere replaces the current one; of others only what was
    /// bought is taken over.
    /// </summary>
    void TakeSyncedGame(SaveGame synced)
    {
        var endsConflict = saves.Conflicts.AwaitsChoice;
        if (!endsConflict && !WentOnElsewhere(synced))
        {
            saves.TakePurchases(synced);
            return;
        }
        Store.KeepUnsaved(saves.CurrentSaveGame, "unsaved");
        saves.Reload(
            endsConflict ? "a conflict was resolved" : "the game went on elsewhere",
            AbstractSaveManager.DataReloadReasonSync,
            () =>
            {
                synced.Merge(saves.CurrentSaveGame);
                return synced;
            }
        );
    }

    /// <summary>The game is neither the current one nor the one that this program stored last.</summary>
    bool WentOnElsewhere(SaveGame synced) =>
        saves.CurrentSaveGame.GameData.DiffersFrom(synced.GameData)
        && (
            SaveRecords.Read(Store.Record, out SaveGame? stored).Code != ErrorCode.NoError || stored!.GameData.DiffersFrom(synced.GameData)
        );

    /// <summary>Whether a sync has just brought the stored game from elsewhere. It then takes the place of the current one.</summary>
    internal bool HasFetched(SaveGame stored)
    {
        if (!IsUnread || !WentOnElsewhere(stored))
            return false;
        // A sync that still runs looks at it when it ends.
        if (!isRunning)
            ThreadingUtil.Instance.RunOnEngineMainThread(() => TakeStoredRecord(), 0);
        return true;
    }
}
