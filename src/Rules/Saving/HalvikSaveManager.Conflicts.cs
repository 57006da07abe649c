using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

/// <summary>Two games of one player, each already showing what was bought in either. The key goes back to `Resolve`.</summary>
public sealed record SaveConflict(MainData Local, MainData Remote, string Key);

/// <summary>
/// One game in two versions: decided by rule, or by the player. Whichever wins, the ledgers are joined, and the
/// loser goes to the old saves.
/// </summary>
public sealed partial class HalvikSaveManager
{
    /// <summary>Between the stored game and one from a recovery link.</summary>
    const string RecoveryDataConflictKey = "RecoveryData";

    /// <summary>The player has yet to choose. Nothing is saved meanwhile.</summary>
    bool conflicted;

    public bool AwaitsChoice => conflicted;

    // The player's choice, and the conflict that it was made for. The next sync carries it out.
    ConflictResolutionType nextConflictResolution;
    string? resolvedConflictKey;
    bool conflictManuallyResolved;

    string? waitingRecoveryData;

    public bool IsRecovering => waitingRecoveryData != null;

    bool recoveryDataForSupport;

    /// <summary>Lets the player choose; the choice goes to `Resolve`.</summary>
    public Action<SaveConflict> PresentConflict { get; set; } =
        static conflict => EngineLog.Write(LogLevel.Error, $"Nobody shows the conflict \"{conflict.Key}\".");

    /// <summary>On the main thread for a recovery link, else on a thread of the cloud.</summary>
    ConflictResolution HandleConflict(string? localRecord, string? remoteRecord, string conflictKey, string? commonRecord)
    {
        SaveBacking.DebugLog($"Handling conflict resolution of records with hashes {Hash(localRecord)} and {Hash(remoteRecord)}");
        var localError = SaveRecords.Read(localRecord, out SaveGame? local);
        var remoteError = SaveRecords.Read(remoteRecord, out SaveGame? remote);
        if (ResolveWithoutReading(localError, remoteError) is { } resolution)
            return KeepLoser(resolution.Type, "damaged") ? resolution : ConflictResolution.CancelResolution;

        var (localData, remoteData) = (local!.LastSaveData!, remote!.LastSaveData!);
        SaveRecords.Read(commonRecord, out SaveGame? common);
        if (Decide(localData, remoteData, common?.LastSaveData, conflictKey) is { } winner)
        {
            if (!KeepLoser(winner, conflicted ? "not chosen" : "synced"))
                return ConflictResolution.CancelResolution;
            nextConflictResolution = ConflictResolutionType.Cancel;
            return winner == ConflictResolutionType.Local ? Merge(local, remoteData) : Merge(remote, localData);
        }
        local.Merge(remoteData);
        remote.Merge(localData);
        OnMainThread(() => Present(new(localData, remoteData, conflictKey)));
        SaveBacking.DebugLog("Aborting sync to wait for user input on conflict resolution");
        return ConflictResolution.CancelResolution;

        static string Hash(string? record) => HashUtil.CalculateMd5Hash(record ?? "");

        bool KeepLoser(ConflictResolutionType winner, string reason) =>
            new ConflictResolution(winner).Choose(local: remoteRecord, remote: localRecord) is not { Length: > 0 } loser
            || SaveCopies.Keep(loser, reason);
    }

    /// <summary>Null when both sides can be read.</summary>
    ConflictResolution? ResolveWithoutReading(Error local, Error remote)
    {
        if (local.Code == ErrorCode.NoData)
            return Automatically("the local record has no data", ConflictResolution.RemoteResolution);
        if (remote.Code == ErrorCode.NoData)
            return Automatically("the remote record has no data", ConflictResolution.LocalResolution);
        if (local.Code == ErrorCode.IncompatibleData || remote.Code == ErrorCode.IncompatibleData)
        {
            OnMainThread(() => ReportIncompatibleVersion(local.Code == ErrorCode.IncompatibleData ? local : remote));
            SaveBacking.DebugLog("Aborting sync due to version error");
            return ConflictResolution.CancelResolution;
        }
        if (local.Code != ErrorCode.NoError && remote.Code != ErrorCode.NoError)
            return Automatically("both the local and remote data have errors", ConflictResolution.RemoteResolution);
        if (local.Code != ErrorCode.NoError)
            return Automatically(
                "the local data has an error",
                ConflictResolution.RemoteResolution,
                SaveMessage.ErrorLoadingConflictLocalData,
                local.Code
            );
        if (remote.Code != ErrorCode.NoError)
            return Automatically(
                "the remote data has an error",
                ConflictResolution.LocalResolution,
                SaveMessage.ErrorLoadingConflictRemoteData,
                remote.Code
            );
        return null;
    }

    static ConflictResolution Automatically(
        string reason,
        ConflictResolution resolution,
        SaveMessage? message = null,
        ErrorCode damage = default
    )
    {
        SaveBacking.DebugLog($"Conflict automatically resolved because {reason}.");
        if (message != null)
            OnMainThread(() => message.Show(damage.ToUserFriendlyString()));
        return resolution;
    }

    /// <summary>Null when the player has to choose first.</summary>
    ConflictResolutionType? Decide(MainData local, MainData remote, MainData? common, string conflictKey)
    {
        if (SaveConflictRules.IsNonmergeableDataTrivial(local))
            return ConflictResolutionType.Remote;
        if (SaveConflictRules.IsNonmergeableDataTrivial(remote))
            return ConflictResolutionType.Local;
        if (common != null && SaveConflictRules.SideThatWentOn(local, remote, common) is { } played)
            return played;
        if (!SaveConflictRules.ConflictResolutionRequiresUserAction(local, remote))
            return SaveConflictRules.AutomaticResolution(local, remote);
        conflicted = true;
        if (conflictKey != resolvedConflictKey)
            nextConflictResolution = ConflictResolutionType.Cancel;
        return nextConflictResolution == ConflictResolutionType.Cancel ? null : nextConflictResolution;
    }

    ConflictResolution Merge(SaveGame winner, MainData loser)
    {
        winner.PrepareForMerge(conflictManuallyResolved);
        winner.Merge(loser);
        winner.FinishMerge();
        var merged = winner.LastSaveData!;
        merged.ClearBytesForMerge();
        SaveBacking.DebugLog("Conflict resolved with merged data");
        return ConflictResolution.ResolutionWithValue(SaveRecords.Write(merged));
    }

    void Present(SaveConflict conflict)
    {
        NotificationCenter.DefaultCenter.PostNotification(ConflictSceneWillDisplayNotification, this);
        PresentConflict(conflict);
    }

    /// <summary>For testers: the stored game in conflict with itself.</summary>
    public void TriggerFakeUserRequiredConflict()
    {
        if (TryReadStored(out var record) && SaveRecords.Read(record, out MainData? data).Code == ErrorCode.NoError)
            Present(new(data!, data!, "0"));
    }

    /// <summary>
    /// Carries a choice out with a sync, whose end the listener hears. Another conflict than the named one is asked about anew.
    /// </summary>
    public void Resolve(bool useRemoteData, string resolveKey, bool manualResolution, Action<SyncResult>? resultListener)
    {
        nextConflictResolution = useRemoteData ? ConflictResolutionType.Remote : ConflictResolutionType.Local;
        resolvedConflictKey = resolveKey;
        conflictManuallyResolved = manualResolution;
        Synchronize(resultListener: resultListener);
    }

    public override Error LoadRecoveryData(string recoveryData, bool forSupport)
    {
        var error = SaveRecords.Read(recoveryData, out SaveGame? game);
        if (error.Code != ErrorCode.NoError)
            return error;
        if (BelongsToSomebodyElse(game!.Identity))
            return new(ErrorCode.InvalidUser, new ObjectDictionary { [Error.RequiredUserKey] = game.Identity.IdentityName });
        (waitingRecoveryData, recoveryDataForSupport) = (recoveryData, forSupport);
        Synchronize(syncAgainEvenIfAlreadySyncing: true);
        return Error.None;
    }

    /// <summary>It would end in the cloud of the account that this game belongs to.</summary>
    bool BelongsToSomebodyElse(IdentityData owner)
    {
        var (own, signedIn) = (CurrentSaveGame.Identity.ID, IdentityProvider is { Authenticated: true } account ? account.Identity : null);
        var player = string.IsNullOrEmpty(own) ? signedIn : own;
        return !string.IsNullOrEmpty(owner.ID) && !string.IsNullOrEmpty(player) && owner.ID != player;
    }

    /// <summary>False when there is nothing left to sync, or nothing yet.</summary>
    bool ApplyRecoveryData()
    {
        if (waitingRecoveryData is not { } waiting)
            return true;
        SaveBacking.DebugLog("Applying waiting recovery data instead of synchronizing.");
        SaveData(synchronize: false);
        var stored = storedRecord;
        var resolution = recoveryDataForSupport
            ? ConflictResolution.RemoteResolution
            : HandleConflict(stored, waiting, RecoveryDataConflictKey, null);
        if (resolution.Type == ConflictResolutionType.Cancel)
            return false;
        waitingRecoveryData = null;
        if (resolution.Choose(stored, waiting) is { } chosen && chosen != stored)
            Replace(chosen);
        if (!recoveryDataForSupport)
            return true;
        recoveryDataForSupport = false;
        Tell(ref syncListeners, SyncResult.Success);
        return false;
    }

    /// <summary>The player keeps a copy of the game that goes.</summary>
    void Replace(string record)
    {
        if (!KeepCopies("replaced") || !Backing.PutData(WithPurchases(record), storedRecord))
        {
            SaveMessage.RecoveryNotStored.Show();
            return;
        }
        (savingDisabled, isSyncUnread) = (false, false);
        ForceReloadSaveData();
    }

    /// <summary>An earlier copy of the player's own game, or another game of the same account, takes over what was bought since.</summary>
    string WithPurchases(string record)
    {
        if (SaveRecords.Read(record, out SaveGame? game).Code != ErrorCode.NoError || !IsOwn(game!))
            return record;
        // The player chose it, so what was tried since stays tried.
        game!.PrepareForMerge(manualResolution: true);
        game.Merge(CurrentSaveGame);
        game.FinishMerge();
        game.LastSaveData!.ClearBytesForMerge();
        return SaveRecords.Write(game.LastSaveData);
    }

    bool IsOwn(SaveGame game) =>
        (game.GameData.SaveID is { Length: > 0 } save && save == CurrentSaveGame.GameData.SaveID)
        || (game.Identity.ID is { Length: > 0 } account && account == CurrentSaveGame.Identity.ID);

    /// <summary>Takes what is stored in place of the current game, which stays when that cannot be read.</summary>
    public void ForceReloadSaveData()
    {
        if (!TryReadStored(out var record) || SaveRecords.Read(record, out SaveGame? game).Code != ErrorCode.NoError)
            return;
        (storedRecord, hasUnsynchronizedData, IsStoredGameUnreadable) = (record, Backing.SupportsSyncing, false);
        Reload("being forced to reload the save game", DataReloadReasonSync, () => game!);
    }

    static void OnMainThread(Action action) => ThreadingUtil.Instance.RunOnEngineMainThread(action, 0);
}
