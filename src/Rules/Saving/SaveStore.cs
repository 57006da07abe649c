using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

/// <summary>The stored game: reads it, writes it, and keeps copies of what would be lost.</summary>
public sealed class SaveStore
{
    /// <summary>At the start the game can wait longer for a file that another program holds.</summary>
    const int LoadAttempts = 12;

    const int HoursKept = 2,
        MinutesBetweenCopies = 10;

    public SaveBacking Backing { get; } = OpenBacking();

    /// <summary>The record that this program last read or wrote.</summary>
    internal string? Record { get; set; }

    /// <summary>The record is stored here, but not known to be in the cloud.</summary>
    internal bool IsUnsynchronized { get; set; }

    /// <summary>
    /// There is a stored game, but the system does not let us read it. The current game only holds its place and is never saved.
    /// </summary>
    public bool IsUnreadable { get; private set; }

    /// <summary>The stored game was written by a newer version. It stays as it is, so nothing is saved until the program ends.</summary>
    public bool IsFromNewerVersion { get; internal set; }

    /// <summary>
    /// The stored game is lost, but there is an old save to go on from. Whoever offers it clears this; the new game is not saved before.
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

    /// <summary>Null when there is no game to go on with. Whoever is told that the file cannot be read may try again.</summary>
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
    /// The stored game is damaged or missing. The one that was stored before it is still there, unless that is damaged too.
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
        // Whoever closed the game at the question is asked again: the damaged files were moved away then.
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

    /// <summary>False when the record is there but cannot be read at the moment.</summary>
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

    /// <summary>False when it failed, or when the record there is not the one that this program knows.</summary>
    public bool Write(MainData data, MainData? last)
    {
        var record = SaveRecords.Write(data);
        if (!Backing.PutData(record, Record))
            return false;
        KeepEarlier(last, data);
        (Record, IsUnsynchronized) = (record, Backing.SupportsSyncing);
        return true;
    }

    /// <summary>Both the stored game and the one before it can be damaged.</summary>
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

    /// <summary>Before the game goes: what is stored and what is not yet. False when a copy could not be written.</summary>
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
            ? SaveMessage.IncompatibleVersionError.With([version], SaveDoors.OpenStorePage)
            : SaveMessage.IncompatibleRecordVersionError.With(
                [error.UserInfo.GetStringValue(Error.RecordVersionKey, null)],
                SaveDoors.OpenStorePage
            );
        SaveDoors.ShowAlert(message);
        SaveDoors.ShowAlert(new("Please Upgrade to Continue.", "Unsafe to Load Data", "Quit", App.Quit));
    }
}
