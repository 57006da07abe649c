using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Decides which side wins when one save changed on two devices. All of this runs on a thread of the cloud service and only
/// reads.
/// </summary>
public static class SaveConflictRules
{
    /// <summary>
    /// Whether a side has nothing to lose but its ledger, which is merged anyway. That is so for a player who never went fishing.
    /// </summary>
    public static bool IsNonmergeableDataTrivial(MainData data) =>
        !BitSetUtil.IsBitSet(data.Preferences.Record.ShownTutorials, (int)Tutorial.ToFirstGame) || !data.Game.Record.HasNontrivialData();

    /// <summary>Whether a game was more than started since an earlier record of it. What was bought counts in any game, and is no play.</summary>
    public static bool IsPlayedSince(string? earlier, string record) =>
        earlier != record
        && (
            SaveRecords.Read(earlier, out MainData? then).Code != ErrorCode.NoError
            || SaveRecords.Read(record, out MainData? now).Code != ErrorCode.NoError
            || now!.Game.Record.DiffersInProgressFrom(then!.Game.Record)
        );

    public static ConflictResolutionType AutomaticResolution(MainData local, MainData remote) =>
        HasName(remote) && !HasName(local) ? ConflictResolutionType.Remote : ConflictResolutionType.Local;

    /// <summary>
    /// Whether the cloud only has an earlier state of this game from this device. That goes by the dates, so it is asked only when nothing
    /// else is known.
    /// </summary>
    public static bool AutoResolvesToSameDeviceLocalSave(MainData local, MainData remote) =>
        !string.IsNullOrEmpty(local.Game.Record.SaveID)
        && local.Game.Record.SaveID == remote.Game.Record.SaveID
        && !string.IsNullOrEmpty(local.Metadata.Record.SavingDeviceID)
        && local.Metadata.Record.SavingDeviceID == remote.Metadata.Record.SavingDeviceID
        && local.Metadata.Record.SaveDate >= remote.Metadata.Record.SaveDate;

    static bool HasName(MainData data) => !string.IsNullOrEmpty(data.Game.Record.Player.PlayerName);
}
