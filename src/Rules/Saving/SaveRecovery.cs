using Vantor.Saving;
using Vantor.Util;
using SyncResult = Vantor.Saving.AbstractSaveManager.SyncResult;

namespace Halvik;

/// <summary>
/// Puts a game from a recovery link, from support or from the old saves in place of the stored one, when the next sync begins.
/// </summary>
public sealed class SaveRecovery(HalvikSaveManager saves)
{
    /// <summary>Names the conflict between the stored game and one from a recovery link.</summary>
    const string RecoveryDataConflictKey = "RecoveryData";

    string? waiting;
    bool isForSupport;

    public bool IsWaiting => waiting != null;

    internal Error Load(string record, bool forSupport)
    {
        var error = SaveRecords.Read(record, out SaveGame? game);
        if (error.Code != ErrorCode.NoError)
            return error;
        if (saves.Account.IsOfAnotherPlayer(game!.Identity))
            return new(ErrorCode.InvalidUser, new ObjectDictionary { [Error.RequiredUserKey] = game.Identity.IdentityName });
        (waiting, isForSupport) = (record, forSupport);
        saves.Cloud.Synchronize(syncAgainEvenIfAlreadySyncing: true);
        return Error.None;
    }

    /// <summary>Applies the game of a recovery link, if one waits. Returns whether there is still something to sync.</summary>
    internal bool Apply()
    {
        if (waiting is not { } record)
            return true;
        SaveBacking.DebugLog("Applying waiting recovery data instead of synchronizing.");
        saves.SaveData(synchronize: false);
        var stored = saves.Store.Record;
        var resolution = isForSupport
            ? ConflictResolution.RemoteResolution
            : saves.Conflicts.Handle(stored, record, RecoveryDataConflictKey);
        if (resolution.Type == ConflictResolutionType.Cancel)
            return false;
        waiting = null;
        if (resolution.Choose(stored, record) is { } chosen && chosen != stored)
            Replace(chosen);
        if (!isForSupport)
            return true;
        isForSupport = false;
        saves.Cloud.Tell(SyncResult.Success);
        return false;
    }

    /// <summary>Replaces the current game by a record, and keeps a copy of it.</summary>
    void Replace(string record)
    {
        var store = saves.Store;
        if (!store.KeepCopies(saves.CurrentSaveGame, "replaced") || !store.Backing.PutData(WithPurchases(record), store.Record))
        {
            SaveMessage.RecoveryNotStored.Show();
            return;
        }
        (store.IsFromNewerVersion, saves.Cloud.IsUnread) = (false, false);
        saves.ForceReloadSaveData();
    }

    /// <summary>Adds what was bought since, or for the account, to a game that the player goes back to.</summary>
    string WithPurchases(string record)
    {
        if (SaveRecords.Read(record, out SaveGame? game).Code != ErrorCode.NoError || !IsOwn(game!))
            return record;
        // The player chose this game, so the tries at the day's prizes that were used since stay used.
        game!.PrepareForMerge(manualResolution: true);
        game.Merge(saves.CurrentSaveGame);
        game.FinishMerge();
        game.LastSaveData!.ClearBytesForMerge();
        return SaveRecords.Write(game.LastSaveData);
    }

    /// <summary>
    /// Whether a game is the player's own: an earlier copy of the current one, another one of its account, or that of a guest,
    /// which belongs to the account from now on.
    /// </summary>
    bool IsOwn(SaveGame game) =>
        (game.GameData.SaveID is { Length: > 0 } save && save == saves.CurrentSaveGame.GameData.SaveID)
        || (
            saves.CurrentSaveGame.Identity.ID is { Length: > 0 } account
            && (string.IsNullOrEmpty(game.Identity.ID) || game.Identity.ID == account)
        );
}
