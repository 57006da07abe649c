using System.Globalization;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

/// <summary>One sync at a time, with those who want to know how it went.</summary>
public sealed partial class HalvikSaveManager
{
    /// <summary>Right after signing in the cloud may not know the device yet: a sync tries again for a while.</summary>
    const int TrySyncIntervalMillis = 250,
        AuthorizationTimeoutMillis = 8000;

    List<Action<SyncResult>> syncListeners = [],
        nextSyncListeners = [];
    bool syncInProgress,
        resyncRequested;

    /// <summary>By the boot clock.</summary>
    long syncFirstRequested;
    object? retry;

    /// <summary>A sync may have stored a record that this program has not looked at yet.</summary>
    bool isSyncUnread;

    bool hasSyncEnded;

    /// <summary>The player is signed in, and the cloud has not said yet whether the game went on elsewhere.</summary>
    public bool AwaitsFirstSync =>
        Backing.SupportsSyncing
        && !hasSyncEnded
        && (
            IdentityProvider is { AuthenticationState: IdentityProvider.State.RestoringSession }
            || (IdentityProvider is { Authenticated: true } account && !BelongsToAnotherAccountThan(account))
        );

    /// <summary>When the cloud last had everything, by the device's clock; the empty date for never.</summary>
    public static DateTime LastSync
    {
        get
        {
            var ticks = ((long)Preferences.GetInt("lastSync1") << 32) | (uint)Preferences.GetInt("lastSync2");
            return ticks >= 0 && ticks <= DateTime.MaxValue.Ticks ? new(ticks) : default;
        }
        private set
        {
            Preferences.SetInt("lastSync1", (int)(value.Ticks >> 32));
            Preferences.SetInt("lastSync2", unchecked((int)value.Ticks));
        }
    }

    /// <summary>While a sync runs, the listener hears `Error` at once, or waits for another sync that follows.</summary>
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
        syncFirstRequested = TimeManager.GetElapsedRealtime();
        TrySync(wait);
    }

    void TrySync(bool wait)
    {
        ThreadingUtil.Instance.CancelRunLater(retry);
        if (IsStoredGameUnreadable)
        {
            Tell(ref syncListeners, SyncResult.Error);
            return;
        }
        if (!ApplyRecoveryData())
            return;
        if (!Backing.CanSync)
        {
            RetrySyncLater();
            return;
        }
        SaveBacking.DebugLog("Synchronize: Starting sync");
        syncInProgress = isSyncUnread = true;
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
        (syncInProgress, hasSyncEnded) = (false, true);
        LastSync = Clock.DeviceNow.ToLocalTime();
        TakeWhatTheSyncStored(endsConflict: conflicted);
        Tell(ref syncListeners, SyncResult.Success);
        if (!resyncRequested)
            return;
        SaveBacking.DebugLog("Starting another sync because a resync was requested");
        resyncRequested = false;
        (syncListeners, nextSyncListeners) = (nextSyncListeners, syncListeners);
        Synchronize();
    }

    void SyncFailed()
    {
        EngineLog.Write(LogLevel.Error, $"SyncFailed; conflicted: {conflicted}; resolution: {nextConflictResolution}");
        (syncInProgress, resyncRequested, hasSyncEnded) = (false, false, true);
        var result = conflicted && nextConflictResolution == ConflictResolutionType.Cancel ? SyncResult.Conflict : SyncResult.Failed;
        // It may have stored its record here and failed only in the cloud.
        TakeWhatTheSyncStored();
        Tell(ref syncListeners, result);
        Tell(ref nextSyncListeners, result);
        if (result == SyncResult.Failed)
            IdentityProvider?.ValidateToken();
        if (waitingRecoveryData != null)
            Synchronize();
    }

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

    /// <summary>What cannot be read now is found by the next save.</summary>
    void TakeWhatTheSyncStored(bool endsConflict = false)
    {
        string? record;
        try
        {
            (record, hasUnsynchronizedData) = (Backing.GetData(), Backing.HasUnsynchronizedData);
        }
        catch (IOException e)
        {
            Log.W("The synchronized save cannot be read: {0}", e.Message);
            return;
        }
        isSyncUnread = syncInProgress;
        if (endsConflict || record != storedRecord)
            TakeSyncedRecord(record);
        storedRecord = record;
    }

    /// <summary>The sync brought a record from elsewhere.</summary>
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

    /// <summary>A game that went on elsewhere replaces the current one; otherwise the current one only takes what was bought.</summary>
    void TakeSyncedGame(SaveGame synced)
    {
        if (!conflicted && !WentOnElsewhere(synced))
        {
            TakePurchases(synced);
            return;
        }
        KeepUnsavedGame("unsaved");
        Reload(
            conflicted ? "a conflict was resolved" : "the game went on elsewhere",
            DataReloadReasonSync,
            () =>
            {
                synced.Merge(CurrentSaveGame);
                return synced;
            }
        );
    }

    /// <summary>It is neither the current game nor the one that this program stored last.</summary>
    bool WentOnElsewhere(SaveGame synced) =>
        CurrentSaveGame.GameData.DiffersFrom(synced.GameData)
        && (
            SaveRecords.Read(storedRecord, out SaveGame? stored).Code != ErrorCode.NoError || stored!.GameData.DiffersFrom(synced.GameData)
        );
}
