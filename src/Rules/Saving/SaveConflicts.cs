using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;
using SyncResult = Vantor.Saving.AbstractSaveManager.SyncResult;

namespace Halvik;

/// <summary>Two versions of a player's game, both with everything that was bought in either. The key goes back to `Resolve`.</summary>
public sealed record SaveConflict(MainData Local, MainData Remote, string Key);

/// <summary>
/// One game in two versions: decided by rule, or by the player. Whichever wins, the ledgers are joined, and the
/// loser goes to the old saves.
/// </summary>
public sealed class SaveConflicts(HalvikSaveManager saves)
{
    /// <summary>The side that was chosen in the conflict of that key, by the player or in their place.</summary>
    sealed record Choice(ConflictResolutionType Side, string Key, bool IsPlayers);

    /// <summary>
    /// The next sync carries it out. The cloud's thread only reads it: what is kept here changes on the main thread alone.
    /// </summary>
    volatile Choice? choice;

    /// <summary>The player has yet to choose, or the choice is yet to be carried out. Nothing is saved meanwhile.</summary>
    public bool AwaitsChoice { get; internal set; }

    internal bool IsUndecided => AwaitsChoice && choice == null;

    /// <summary>Lets the player choose; the choice is given to `Resolve`.</summary>
    public Action<SaveConflict> PresentConflict { get; set; } =
        static conflict => EngineLog.Write(LogLevel.Error, $"Nobody shows the conflict \"{conflict.Key}\".");

    /// <summary>Whether the player can be asked now. Else the game goes on here, and the next sync meets the same conflict.</summary>
    public Func<bool> MayAsk { get; set; } = static () => true;

    /// <summary>Decides a conflict. Called on the main thread for a recovery link, else on a thread of the cloud.</summary>
    internal ConflictResolution Handle(string? localRecord, string? remoteRecord, string conflictKey, NewerSide newer = NewerSide.Unknown)
    {
        SaveBacking.DebugLog($"Handling conflict resolution of records with hashes {Hash(localRecord)} and {Hash(remoteRecord)}");
        var localError = SaveRecords.Read(localRecord, out SaveGame? local);
        var remoteError = SaveRecords.Read(remoteRecord, out SaveGame? remote);
        if (ResolveWithoutReading(localError, remoteError) is { } resolution)
            return KeepLoser(resolution.Type, "damaged") ? resolution : ConflictResolution.CancelResolution;

        var (localData, remoteData) = (local!.LastSaveData!, remote!.LastSaveData!);
        if (Decide(localData, remoteData, newer, conflictKey) is { } winner)
        {
            var made = ChoiceFor(conflictKey);
            if (!KeepLoser(winner, made != null ? "not chosen" : "synced"))
                return ConflictResolution.CancelResolution;
            Note(() => choice = null);
            return winner == ConflictResolutionType.Local
                ? Merge(local, remoteData, made?.IsPlayers == true)
                : Merge(remote, localData, made?.IsPlayers == true);
        }
        Note(() => (AwaitsChoice, choice) = (AwaitsChoice || MayAsk(), ChoiceFor(conflictKey)));
        local.Merge(remoteData);
        remote.Merge(localData);
        OnMainThread(() =>
        {
            if (AwaitsChoice)
                Present(new(localData, remoteData, conflictKey));
        });
        SaveBacking.DebugLog("Aborting sync to wait for user input on conflict resolution");
        return ConflictResolution.CancelResolution;

        static string Hash(string? record) => HashUtil.CalculateMd5Hash(record ?? "");

        bool KeepLoser(ConflictResolutionType winner, string reason) =>
            new ConflictResolution(winner).Choose(local: remoteRecord, remote: localRecord) is not { Length: > 0 } loser
            || SaveCopies.Keep(loser, reason);
    }

    /// <summary>Decides a conflict in which a side cannot be read; null when both can.</summary>
    ConflictResolution? ResolveWithoutReading(Error local, Error remote)
    {
        if (local.Code == ErrorCode.NoData)
            return Automatically("the local record has no data", ConflictResolution.RemoteResolution);
        if (remote.Code == ErrorCode.NoData)
            return KeepLocal("the remote record has no data");
        if (local.Code == ErrorCode.IncompatibleData || remote.Code == ErrorCode.IncompatibleData)
        {
            OnMainThread(() => saves.Store.ReportIncompatibleVersion(local.Code == ErrorCode.IncompatibleData ? local : remote));
            SaveBacking.DebugLog("Aborting sync due to version error");
            return ConflictResolution.CancelResolution;
        }
        if (local.Code != ErrorCode.NoError && remote.Code != ErrorCode.NoError)
            return Automatically("both the local and remote data have errors", ConflictResolution.RemoteResolution);
        if (local.Code != ErrorCode.NoError)
        {
            OnMainThread(() => SaveMessage.ErrorLoadingConflictLocalData.Show(local.Code.ToUserFriendlyString()));
            return Automatically("the local data has an error", ConflictResolution.RemoteResolution);
        }
        return remote.Code != ErrorCode.NoError ? KeepLocal("the remote data has an error") : null;

        ConflictResolution KeepLocal(string reason)
        {
            OnMainThread(() => saves.GoOnWithoutCloud(remote.Code));
            return Automatically(reason, ConflictResolution.LocalResolution);
        }
    }

    static ConflictResolution Automatically(string reason, ConflictResolution resolution)
    {
        SaveBacking.DebugLog($"Conflict automatically resolved because {reason}.");
        return resolution;
    }

    /// <summary>Decides which side wins; null when the player has yet to choose.</summary>
    ConflictResolutionType? Decide(MainData local, MainData remote, NewerSide newer, string conflictKey)
    {
        if (SaveConflictRules.IsNonmergeableDataTrivial(local))
            return ConflictResolutionType.Remote;
        if (SaveConflictRules.IsNonmergeableDataTrivial(remote))
            return ConflictResolutionType.Local;
        if (newer == NewerSide.Local)
            return ConflictResolutionType.Local;
        if (newer == NewerSide.Remote)
            return ConflictResolutionType.Remote;
        // Who has been asked decides, although the game here may have been stored with a later date meanwhile.
        var goesOnFromRemote =
            newer == NewerSide.Unknown && !AwaitsChoice && SaveConflictRules.AutoResolvesToSameDeviceLocalSave(local, remote);
        if (goesOnFromRemote || !local.Game.Record.DiffersInProgressFrom(remote.Game.Record))
            return SaveConflictRules.AutomaticResolution(local, remote);
        return ChoiceFor(conflictKey)?.Side;
    }

    Choice? ChoiceFor(string conflictKey) => choice is { } made && made.Key == conflictKey ? made : null;

    static ConflictResolution Merge(SaveGame winner, MainData loser, bool isPlayersChoice)
    {
        winner.PrepareForMerge(isPlayersChoice);
        winner.Merge(loser);
        winner.FinishMerge();
        var merged = winner.LastSaveData!;
        merged.ClearBytesForMerge();
        SaveBacking.DebugLog("Conflict resolved with merged data");
        return ConflictResolution.ResolutionWithValue(SaveRecords.Write(merged));
    }

    void Present(SaveConflict conflict)
    {
        NotificationCenter.DefaultCenter.PostNotification(AbstractSaveManager.ConflictSceneWillDisplayNotification, saves);
        PresentConflict(conflict);
    }

    /// <summary>Shows the player a conflict of the stored game with itself, for testers.</summary>
    public void TriggerFakeUserRequiredConflict()
    {
        if (saves.Store.TryRead(out var record) && SaveRecords.Read(record, out MainData? data).Code == ErrorCode.NoError)
            Present(new(data!, data!, "0"));
    }

    /// <summary>
    /// Carries out the player's choice with a sync, whose result the callback gets. For another conflict than the named one the
    /// player is asked again.
    /// </summary>
    public void Resolve(bool useRemoteData, string resolveKey, bool manualResolution, Action<SyncResult>? resultListener)
    {
        choice = new(useRemoteData ? ConflictResolutionType.Remote : ConflictResolutionType.Local, resolveKey, manualResolution);
        saves.Cloud.Synchronize(resultListener: resultListener);
    }

    public override string ToString() => $"conflicted: {AwaitsChoice}; resolution: {choice?.Side ?? ConflictResolutionType.Cancel}";

    /// <summary>Has the main thread change what is kept here: at once when it is the caller, else before it hears how the sync ended.</summary>
    static void Note(Action change) => ThreadingUtil.Instance.RunOnEngineMainThread(change, waitForCompletion: false);

    static void OnMainThread(Action action) => ThreadingUtil.Instance.RunOnEngineMainThread(action, 0);
}
