using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

/// <summary>
/// Owns the game that is being played, and moves it between memory, this device and the cloud. Start-up builds the one manager
/// when the catalogue is loaded; from then on there is always a current game. Main thread, but for the handling of conflicts.
/// </summary>
public sealed partial class HalvikSaveManager : AbstractSaveManager
{
    /// <summary>After everybody who still changes the game at a pause.</summary>
    const int PauseSavePriority = 10;
    const double SyncAfterPauseSeconds = 900;
    const string SplashScene = "GameSplashScene";

    /// <summary>At the start the game can wait longer for a file that another program holds.</summary>
    const int LoadAttempts = 12;

    const int HoursKept = 2,
        MinutesBetweenCopies = 10;

    bool savingDisabled,
        isReloading,
        hasToldOfFailedSave;

    /// <summary>Stored here, but not known to be in the cloud.</summary>
    bool hasUnsynchronizedData;
    double pausedTime;

    /// <summary>What this program last read or wrote.</summary>
    string? storedRecord;

    public static HalvikSaveManager? Instance => (HalvikSaveManager?)AbstractInstance;

    public override SaveBacking Backing { get; }
    public SaveGame CurrentSaveGame { get; private set; } = null!;

    /// <summary>
    /// There is a stored game, but the system does not let us read it. The current game only holds its place and is never saved.
    /// </summary>
    public bool IsStoredGameUnreadable { get; private set; }

    /// <summary>
    /// The stored game is lost, but there is an old save to go on from. Whoever offers it clears this; the new game is not saved before.
    /// </summary>
    public OldSave? CopyOfLostGame { get; set; }

    public HalvikSaveManager()
    {
        if (AbstractInstance != null)
            throw new InvalidOperationException("Re-initializing SaveManager is not supported.");
        Backing = SaveDoors.Cloud is { } cloud ? new CognitoEngineSaveBacking(cloud) : new LocalFileSaveBacking();
        if (!Backing.Supported)
        {
            SaveBacking.DebugLog("Provided backing is not supported. Using a local file backing.");
            Backing = new LocalFileSaveBacking();
        }
        Backing.ConflictHandler = HandleConflict;
        Backing.SyncSucceeded += SyncSucceeded;
        Backing.SyncFailed += SyncFailed;
        MakeCurrent(LoadStoredGame() ?? SaveGame.CreateNew());
        Zereze.Instance.RunOnPause(Pause, PauseSavePriority);
        Zereze.Instance.OnResume += Resume;
        Zereze.Instance.OnShutdown += () => SaveOnLeave(wait: true);
        OfferWallCredits.Listen();
        AbstractInstance = this;
        if (SaveDoors.SignIn != null)
            SetIdentityProvider(IdentityProviderFacebook.Instance);
    }

    /// <summary>Null when there is none to go on with.</summary>
    SaveGame? LoadStoredGame()
    {
        for (var attempt = 1; ; attempt++)
            try
            {
                var game = ReadStoredGame();
                IsStoredGameUnreadable = false;
                return game;
            }
            catch (IOException e)
            {
                if (attempt < LoadAttempts)
                    continue;
                Log.W("The save file cannot be read: {0}", e.Message);
                IsStoredGameUnreadable = true;
                SaveDoors.ShowAlert(SaveMessage.NotReadable.With([DataFolder.Path], LoadAgain) with { Button = "Try Again" });
                return null;
            }
    }

    void LoadAgain()
    {
        var game = LoadStoredGame();
        if (IsStoredGameUnreadable)
            return;
        Reload("the stored game can be read now", DataReloadReasonSync, () => game ?? SaveGame.CreateNew());
        if (Backing.CanSync || waitingRecoveryData != null)
            Synchronize();
    }

    SaveGame? ReadStoredGame()
    {
        hasUnsynchronizedData = Backing.SupportsSyncing && Backing.HasUnsynchronizedData;
        var error = SaveRecords.Read(storedRecord = Backing.GetData(), out SaveGame? game);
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
            var error = SaveRecords.Read(storedRecord = Backing.GetData(), out SaveGame? game);
            if (error.Code == ErrorCode.NoError)
                SaveMessage.LoadedGameBefore.Show(damage.ToUserFriendlyString());
            else if (error.Code == ErrorCode.IncompatibleData)
                ReportIncompatibleVersion(error);
            else
                continue;
            return game;
        }
        storedRecord = null;
        // Whoever closed the game at the question is asked again: the damaged files were moved away then.
        if (damage != ErrorCode.NoData || SaveCopies.IsNewestDamaged)
            CopyOfLostGame = OldSave.List().FirstOrDefault();
        if (damage == ErrorCode.NoData)
            SaveBacking.DebugLog("No existing save game data");
        else if (CopyOfLostGame == null)
            SaveMessage.ErrorLoadingData.Show(damage.ToUserFriendlyString());
        return null;
    }

    /// <summary>False when the record is there but cannot be read at the moment.</summary>
    bool TryReadStored(out string? record)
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

    void MakeCurrent(SaveGame game)
    {
        CurrentSaveGame?.ResignCurrentGame();
        CurrentSaveGame = game;
        SaveGameExtensions.CurrentSaveGame = game;
        game.BecomeCurrentGame();
        OfferWallCredits.Tell(game);
    }

    /// <summary>Everything that shows the old game goes away, and the game starts again from its splash screen.</summary>
    void Reload(string because, int reason, Func<SaveGame> takeNewGame)
    {
        var userInfo = new ObjectDictionary { [DataReloadReasonKey] = reason };
        SaveBacking.DebugLog($"Sending DataWillReloadNotification because {because}");
        isReloading = true;
        try
        {
            NotificationCenter.DefaultCenter.PostNotification(DataWillReloadNotification, this, userInfo);
            MakeCurrent(takeNewGame());
            (conflicted, CopyOfLostGame) = (false, null);
        }
        finally
        {
            isReloading = false;
        }
        // A developer command has no scenes.
        if (Scenes.Exists(SplashScene))
            Scenes.Load(SplashScene);
        SaveBacking.DebugLog("Sending DataDidReloadNotification");
        NotificationCenter.DefaultCenter.PostNotification(DataDidReloadNotification, this, userInfo);
    }

    string? WhyNotToSave =>
        savingDisabled ? "Not saving game because saving is disabled"
        : IsStoredGameUnreadable ? "Not saving because the stored game could not be read."
        : conflicted ? "Not saving because there is an unresolved conflict."
        : CopyOfLostGame != null ? "Not saving because the player has yet to say whether to go on from an old game."
        : isReloading ? "Not saving because another game takes the place of this one."
        : null;

    public override SaveResult SaveData(
        bool synchronize = true,
        bool force = false,
        bool wait = false,
        Action<SyncResult>? syncListener = null
    )
    {
        if (WhyNotToSave is { } reason)
        {
            SaveBacking.DebugLog(reason);
            return SaveResult.Error;
        }
        var data = new MainData(CurrentSaveGame, SaveRecords.NewMetadata());
        // Not written again: a later date would make an unchanged game the newer one.
        var isStored = !force && data.DataIdenticalExceptMetadata(CurrentSaveGame.LastSaveData);
        if (isStored && !(synchronize && hasUnsynchronizedData))
        {
            SaveBacking.DebugLog("Not saving because nothing important has changed.");
            return SaveResult.NotRequired;
        }
        if (!isStored && !Store(data))
            return SaveResult.Error;
        if (synchronize)
            Synchronize(syncAgainEvenIfAlreadySyncing: true, wait, syncListener);
        return SaveResult.Success;
    }

    bool Store(MainData data)
    {
        SaveBacking.DebugLog($"Saving game with identity: {data.Identity.Record}");
        var record = SaveRecords.Write(data);
        if (Backing.PutData(record, storedRecord))
        {
            KeepEarlier(data);
            (storedRecord, CurrentSaveGame.LastSaveData) = (record, data);
            (hasUnsynchronizedData, hasToldOfFailedSave) = (Backing.SupportsSyncing, false);
            return true;
        }
        if (TryReadStored(out var found) && found != storedRecord)
            return MayWriteOver(found) && Store(new(CurrentSaveGame, SaveRecords.NewMetadata()));
        if (!hasToldOfFailedSave)
            SaveMessage.NotSaved.Show(DataFolder.Path);
        hasToldOfFailedSave = true;
        return false;
    }

    /// <summary>Both the stored game and the one before it can be damaged.</summary>
    void KeepEarlier(MainData next)
    {
        if (storedRecord is not { Length: > 0 } last || CurrentSaveGame.LastSaveData?.Metadata.Record.SaveDate is not { } savedAt)
            return;
        var (saved, now) = (savedAt.ToUniversalTime(), next.Metadata.Record.SaveDate.ToUniversalTime());
        if (saved.Date < now.Date)
            SaveCopies.Keep(last, "last of the day");
        else if (saved.Date == now.Date && saved.Hour < now.Hour)
            SaveCopies.Keep(last, "last of the hour", most: HoursKept);
        else if (saved.Date == now.Date && saved.Minute / MinutesBetweenCopies < now.Minute / MinutesBetweenCopies)
            SaveCopies.Keep(last, "last of ten minutes", most: 1);
    }

    /// <summary>
    /// A sync that is just ending, or somebody by hand, has stored something since. A game that the sync has fetched stays;
    /// of anything else what was bought stays, and a copy.
    /// </summary>
    bool MayWriteOver(string? record)
    {
        var error = SaveRecords.Read(record, out SaveGame? other);
        if (error.Code == ErrorCode.IncompatibleData)
        {
            ReportIncompatibleVersion(error);
            return false;
        }
        if (other != null && isSyncUnread && WentOnElsewhere(other))
        {
            SaveBacking.DebugLog("Not saving because a sync has just fetched another game.");
            if (!syncInProgress)
                OnMainThread(() => TakeWhatTheSyncStored());
            return false;
        }
        if (other != null)
            TakePurchases(other);
        if (!string.IsNullOrEmpty(record) && !isSyncUnread)
            SaveCopies.Keep(record, "overwritten");
        storedRecord = record;
        return true;
    }

    void TakePurchases(SaveGame other)
    {
        CurrentSaveGame.Merge(other);
        CurrentSaveGame.Transactions.BecomeCurrentGame(CurrentSaveGame);
    }

    public override string? SaveCurrentDataToString() => CurrentSaveGame.HasNontrivialData() ? SaveRecords.Write(CurrentSaveGame) : null;

    /// <summary>Before the game goes: what is stored and what is not yet. False when a copy could not be written.</summary>
    bool KeepCopies(string reason) =>
        TryReadStored(out var stored) && (string.IsNullOrEmpty(stored) || SaveCopies.Keep(stored, reason)) && KeepUnsavedGame(reason);

    bool KeepUnsavedGame(string reason) =>
        !CurrentSaveGame.HasNontrivialData()
        || (
            SaveRecords.Read(storedRecord, out MainData? stored).Code == ErrorCode.NoError
            && !CurrentSaveGame.GameData.DiffersInProgressFrom(stored!.Game.Record)
            && CurrentSaveGame.Transactions.Count == stored.Transactions.Record.Count
        )
        || SaveCopies.Keep(SaveRecords.Write(CurrentSaveGame), reason);

    void Pause()
    {
        pausedTime = Clock.RealTime;
        SaveOnLeave(wait: false);
    }

    void Resume()
    {
        if (Backing.SupportsSyncing && Clock.RealTime - pausedTime > SyncAfterPauseSeconds)
            Synchronize(syncAgainEvenIfAlreadySyncing: true);
    }

    void SaveOnLeave(bool wait)
    {
        CurrentSaveGame.WillSaveForPause();
        if (SaveData(synchronize: true, force: false, wait) == SaveResult.Error && wait)
            KeepUnsavedGame("unsaved");
    }

    /// <summary>The stored game was written by a newer version. It stays as it is, so nothing is saved until the program ends.</summary>
    void ReportIncompatibleVersion(Error error)
    {
        savingDisabled = true;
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
