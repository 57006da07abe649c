/*
 * Runs the syncs of the save game one at a time. Synchronize queues the listener, and TrySync
 * either starts the backing or tries again every 250 ms until it can sync or the time is up.
 * SyncSucceeded or SyncFailed ends a started run, and no other starts while `syncInProgress` is
 * set. After a success, a changed record is read and either replaces the current game or only
 * hands over its purchases, before the listeners hear the result.
 */
using System.Globalization;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

/// One sync at a time, with those who want to know how it went.
public sealed partial class HalvikSaveManager
{
    /// Right after signing in the cloud may not know the device yet: a sync tries again for a while.
    const int TrySyncIntervalMillis = 250,
        AuthorizationTimeoutMillis = 8000;

    List<Action<SyncResult>> syncListeners = [],
        nextSyncListeners = [];
    bool syncInProgress,
        resyncRequested;

    /// By the boot clock.
    long syncFirstRequested;
    object? retry;
    /// <summary>
    /// The record as it was when the run began, against which TakeSyncedGame measures whether the
    /// synced game has moved on.
    /// </summary>
    string? dataAtSyncStart;

    /// When the cloud last had everything, by the device's clock; the empty date for never.
    public static DateTime LastSync
    {
        get
        {
            // The cast to uint keeps a negative low half from spreading its sign: a stored -1 must
            // fill the lower 32 bits only, not overwrite the upper ones with ones.
            var ticks = ((long)Preferences.GetInt("lastSync1") << 32) | (uint)Preferences.GetInt("lastSync2");
            return ticks >= 0 && ticks <= DateTime.MaxValue.Ticks ? new(ticks) : default;
        }
        private set
        {
            Preferences.SetInt("lastSync1", (int)(value.Ticks >> 32));
            Preferences.SetInt("lastSync2", unchecked((int)value.Ticks));
        }
    }

    /// While a sync runs, the listener hears `Error` at once, or waits for another sync that follows.
    public void Synchronize(bool syncAgainEvenIfAlreadySyncing = false, bool wait = false, Action<SyncResult>? resultListener = null)
    {
        if (syncInProgress)
        {
            SaveBacking.DebugLog(
                $"Synchronize: Sync requested when sync was already in progress ({(syncAgainEvenIfAlreadySyncing ? "will restart later" : "skipping")})"
            );
            resyncRequested |= syncAgainEvenIfAlreadySyncing;
            if (!syncAgainEvenIfAlreadySyncing)
                resultListener?.Invoke(SyncResult.Error);
            else if (resultListener != null)
                nextSyncListeners.Add(resultListener);
            return;
        }
        if (resultListener != null)
            syncListeners.Add(resultListener);
        // While a retry is pending no sync is in progress, so a new request gets here too: it
        // joins the same listeners and starts the 8 seconds afresh.
        syncFirstRequested = TimeManager.GetElapsedRealtime();
        TrySync(wait);
    }

    void TrySync(bool wait)
    {
        // Otherwise a pending retry could start a second attempt next to this one.
        ThreadingUtil.Instance.CancelRunLater(retry);
        if (!ApplyRecoveryData())
            return;
        if (!Backing.CanSync)
        {
            RetrySyncLater();
            return;
        }
        SaveBacking.DebugLog("Synchronize: Starting sync");
        // Set before the call, so that a result arriving during it can clear the flag again.
        syncInProgress = true;
        dataAtSyncStart = Backing.GetData();
        try
        {
            Backing.Synchronize(wait);
        }
        catch (Exception e)
        {
            World.Report(e, "A sync could not be started");
            syncInProgress = false;
            Tell(ref syncListeners, SyncResult.Error);
        }
    }

    void RetrySyncLater()
    {
        // Asks whether the next attempt would still fall within the limit: at 7750 ms it is
        // scheduled, at 7751 ms the listeners get `Error`.
        if (TimeManager.GetElapsedRealtime() + TrySyncIntervalMillis - syncFirstRequested <= AuthorizationTimeoutMillis)
        {
            retry = ThreadingUtil.Instance.RunLater(() => TrySync(wait: false), TrySyncIntervalMillis / 1000f);
            return;
        }
        SaveBacking.DebugLog("Giving up attempt to synchronize (timed out.)");
        Tell(ref syncListeners, SyncResult.Error);
    }

    void SyncSucceeded()
    {
        SaveBacking.DebugLog("SyncSucceeded");
        syncInProgress = false;
        LastSync = Clock.DeviceNow.ToLocalTime();
        hasUnsynchronizedData = Backing.HasUnsynchronizedData;
        var record = Backing.GetData();
        // An unchanged record without a conflict has nothing new to take over.
        if (conflicted || record != storedRecord)
            TakeSyncedRecord(record);
        storedRecord = record;
        Tell(ref syncListeners, SyncResult.Success);
        if (!resyncRequested)
            return;
        SaveBacking.DebugLog("Starting another sync because a resync was requested");
        // The flag is cleared and the lists are swapped before the restart, so that those who
        // waited hear the result of the coming run.
        resyncRequested = false;
        (syncListeners, nextSyncListeners) = (nextSyncListeners, syncListeners);
        Synchronize();
    }

    void SyncFailed()
    {
        EngineLog.Write(LogLevel.Error, $"SyncFailed; conflicted: {conflicted}; resolution: {nextConflictResolution}");
        (syncInProgress, resyncRequested) = (false, false);
        var result = conflicted && nextConflictResolution == ConflictResolutionType.Cancel ? SyncResult.Conflict : SyncResult.Failed;
        Tell(ref syncListeners, result);
        // The run they waited for has just been called off, so they get this result.
        Tell(ref nextSyncListeners, result);
        if (result == SyncResult.Failed)
            IdentityProvider?.ValidateToken();
    }

    static void Tell(ref List<Action<SyncResult>> listeners, SyncResult result)
    {
        // The list is detached first: a listener may call Synchronize, which would otherwise add
        // to the list during the loop and make it throw.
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

    /// The sync brought a record from elsewhere.
    void TakeSyncedRecord(string? record)
    {
        var error = SaveRecords.Read(record, out SaveGame? synced);
        if (error.Code == ErrorCode.NoError)
        {
            TakeSyncedGame(synced!);
        }
        else if (error.Code == ErrorCode.IncompatibleData)
        {
            ReportIncompatibleVersion(error);
        }
        else if (error.Code != ErrorCode.NoData)
        {
            // The game goes on and takes the damaged one's place at the next save.
            CurrentSaveGame.LastSaveData = null;
            SaveMessage.ErrorLoadingConflictRemoteData.Show(error.Code.ToUserFriendlyString());
        }
    }

    /// A game that went on elsewhere replaces the current one; otherwise the current one only takes what was bought.
    void TakeSyncedGame(SaveGame synced)
    {
        // If the player went on here from A to B and the cloud returns A, the synced game differs
        // from the current one but not from the start, so only purchases are taken. Only a game
        // that differs from both, or a conflict, leads to a reload.
        if (conflicted || (DiffersFrom(CurrentSaveGame) && WentOnSinceSyncStart()))
        {
            Reload(
                conflicted ? "a conflict was resolved" : "the game went on elsewhere",
                DataReloadReasonSync,
                () =>
                {
                    // The synced game is the base, and the current one is merged into it.
                    synced.Merge(CurrentSaveGame);
                    return synced;
                }
            );
        }
        else
        {
            TakePurchases(synced);
        }

        bool DiffersFrom(SaveGame game) => game.GameData.DiffersFrom(synced.GameData);
        // A starting record that cannot be read counts as having been left behind.
        bool WentOnSinceSyncStart() =>
            SaveRecords.Read(dataAtSyncStart, out SaveGame? atStart).Code != ErrorCode.NoError || DiffersFrom(atStart!);
    }
}
