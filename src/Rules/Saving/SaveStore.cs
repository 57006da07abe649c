using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>The stored game: reads it, writes it, and keeps copies of what would be lost.</summary>
public sealed class SaveStore
{
    /// <summary>How often reading is tried at the start, when the game can wait longer for a file that another program holds.</summary>
    const int LoadAttempts = 12;

    const int HoursKept = 2,
        MinutesBetweenCopies = 10;

    public SaveBacking Backing { get; } = OpenBacking();

    /// <summary>The record that this program last read or wrote.</summary>
    internal string? Record { get; set; }

    /// <summary>The record is stored here, but not known to be in the cloud.</summary>
    internal bool IsUnsynchronized { get; set; }

    /// <summary>
    /// Whether there is a stored game that the system does not let us read. The current game only stands in for it then, and is
    /// never saved.
    /// </summary>
    public bool IsUnreadable { get; private set; }

    /// <summary>
    /// Tells that the stored game was written by a newer version. It stays as it is, so nothing is saved until the program
    /// ends.
    /// </summary>
    public bool IsFromNewerVersion { get; internal set; }

    /// <summary>
    /// An old save with which the player can go on, when the stored game is lost. The screen that offers it sets this to null;
    /// the new game is not saved before that.
    /// </summary>
    public OldSave? CopyOfLostGame { get; set; }

    static SaveBacking OpenBacking()
    {
        if (SaveDoors.Cloud is not { } cloud)
            return new LocalFileSaveBacking();
        var backing = new CognitoEngineSaveBacking(cloud);
        if (backing.Supported)
            return backing;
        SaveBacking.DebugLog("Provided backing is not supported. Using a local file backing.");
        return new LocalFileSaveBacking();
    }

    /// <summary>
    /// Loads the stored game; null when there is none to go on with. Whoever is told that the file cannot be read may try
    /// again.
    /// </summary>
    public SaveGame? Load(Action tryAgain)
    {
        for (var attempt = 1; ; attempt++)
            try
            {
                var game = Read();
                IsUnreadable = false;
                return game;
            }
            catch (IOException e)
            {
                if (attempt < LoadAttempts)
                    continue;
                Log.W("The save file cannot be read: {0}", e.Message);
                IsUnreadable = true;
                SaveDoors.ShowAlert(SaveMessage.NotReadable.With([DataFolder.Path], tryAgain) with { Button = "Try Again" });
                return null;
            }
    }

    SaveGame? Read()
    {
        IsUnsynchronized = Backing.SupportsSyncing && Backing.HasUnsynchronizedData;
        var error = SaveRecords.Read(Record = Backing.GetData(), out SaveGame? game);
        if (error.Code == ErrorCode.IncompatibleData)
            ReportIncompatibleVersion(error);
        else if (error.Code != ErrorCode.NoError)
            return LoadGameBefore(error.Code);
        return game;
    }

    /// <summary>
    /// Loads the game that was stored before the current record, which is damaged or missing; null when that one is damaged too.
    /// </summary>
    SaveGame? LoadGameBefore(ErrorCode damage)
    {
        while (Backing.GoBack())
        {
            var error = SaveRecords.Read(Record = Backing.GetData(), out SaveGame? game);
            if (error.Code == ErrorCode.NoError)
                SaveMessage.LoadedGameBefore.Show(damage.ToUserFriendlyString());
            else if (error.Code == ErrorCode.IncompatibleData)
                ReportIncompatibleVersion(error);
            else
                continue;
            return game;
        }
        Record = null;
        // A player who closed the game at the question is asked again, although the damaged files were moved away by then.
        if (damage != ErrorCode.NoData || SaveCopies.IsNewestDamaged)
            CopyOfLostGame = OldSave.List().FirstOrDefault();
        if (damage == ErrorCode.NoData)
            SaveBacking.DebugLog("No existing save game data");
        else if (CopyOfLostGame == null)
            SaveMessage.ErrorLoadingData.Show(damage.ToUserFriendlyString());
        return null;
    }

    /// <summary>The stored game as it is now; null when it cannot be read.</summary>
    public SaveGame? Reread()
    {
        if (!TryRead(out var record) || SaveRecords.Read(record, out SaveGame? game).Code != ErrorCode.NoError)
            return null;
        (Record, IsUnsynchronized, IsUnreadable) = (record, Backing.SupportsSyncing, false);
        return game;
    }

    /// <summary>Reads the stored record. False when it is there but cannot be read at the moment.</summary>
    public bool TryRead(out string? record)
    {
        try
        {
            record = Backing.GetData();
            return true;
        }
        catch (IOException e)
        {
            Log.W("The save file cannot be read: {0}", e.Message);
            record = null;
            return false;
        }
    }

    /// <summary>Stores a game. False when that failed, or when another program has stored one meanwhile.</summary>
    public bool Write(MainData data, MainData? last)
    {
        var record = SaveRecords.Write(data);
        if (!Backing.PutData(record, Record))
            return false;
        KeepEarlier(last, data);
        (Record, IsUnsynchronized) = (record, Backing.SupportsSyncing);
        return true;
    }

    /// <summary>
    /// Keeps a copy of the last game of each day, hour and ten minutes, since both the stored record and the one before it can
    /// be damaged.
    /// </summary>
    void KeepEarlier(MainData? last, MainData next)
    {
        if (Record is not { Length: > 0 } record || last?.Metadata.Record.SaveDate is not { } savedAt)
            return;
        var (saved, now) = (savedAt.ToUniversalTime(), next.Metadata.Record.SaveDate.ToUniversalTime());
        if (saved.Date < now.Date)
            SaveCopies.Keep(record, "last of the day");
        else if (saved.Date == now.Date && saved.Hour < now.Hour)
            SaveCopies.Keep(record, "last of the hour", most: HoursKept);
        else if (saved.Date == now.Date && saved.Minute / MinutesBetweenCopies < now.Minute / MinutesBetweenCopies)
            SaveCopies.Keep(record, "last of ten minutes", most: 1);
    }

    /// <summary>
    /// Keeps copies of the stored game and of the current one, before they are replaced. False when a copy could not be
    /// written.
    /// </summary>
    public bool KeepCopies(SaveGame game, string reason) =>
        TryRead(out var stored) && (string.IsNullOrEmpty(stored) || SaveCopies.Keep(stored, reason)) && KeepUnsaved(game, reason);

    /// <summary>Keeps a copy of a game that went on since it was stored.</summary>
    public bool KeepUnsaved(SaveGame game, string reason) =>
        !game.HasNontrivialData()
        || (
            SaveRecords.Read(Record, out MainData? stored).Code == ErrorCode.NoError
            && !game.GameData.DiffersInProgressFrom(stored!.Game.Record)
            && game.Transactions.Count == stored.Transactions.Record.Count
        )
        || SaveCopies.Keep(SaveRecords.Write(game), reason);

    public void ReportIncompatibleVersion(Error error)
    {
        IsFromNewerVersion = true;
        var message = error.UserInfo.GetStringValue(Error.AppVersionKey, null) is { } version
            ? SaveMessage.IncompatibleVersionError.With([version], ApplicationUtils.OpenStorePage)
            : SaveMessage.IncompatibleRecordVersionError.With(
                [error.UserInfo.GetStringValue(Error.RecordVersionKey, null)],
                ApplicationUtils.OpenStorePage
            );
        SaveDoors.ShowAlert(message);
        SaveDoors.ShowAlert(new("Please Upgrade to Continue.", "Unsafe to Load Data", "Quit", App.Quit));
    }
}
