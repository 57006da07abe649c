using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

/// Owns the game that is being played, and moves it between memory, this device and the cloud. Start-up builds the one manager
/// when the catalogue is loaded; from then on there is always a current game. Main thread, but for the handling of conflicts.
public sealed partial class HalvikSaveManager : AbstractSaveManager
{
    /// After everybody who still changes the game at a pause.
    const int PauseSavePriority = 10;
    const double SyncAfterPauseSeconds = 900;
    const string SplashScene = "GameSplashScene";

    bool savingDisabled,
        isReloading;

    /// Stored here, but not known to be in the cloud.
    bool hasUnsynchronizedData;
    double pausedTime;

    /// What this program last read or wrote.
    string? storedRecord;

    public static HalvikSaveManager? Instance => (HalvikSaveManager?)AbstractInstance;

    public override SaveBacking Backing { get; }
    public SaveGame CurrentSaveGame { get; private set; } = null!;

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
        LoadStoredGame();
        Zereze.Instance.RunOnPause(Pause, PauseSavePriority);
        Zereze.Instance.OnResume += Resume;
        Zereze.Instance.OnShutdown += () => SaveOnLeave(wait: true);
        OfferWallCredits.Listen();
        AbstractInstance = this;
        if (SaveDoors.SignIn != null)
            IdentityProvider = IdentityProviderFacebook.Instance;
    }

    void LoadStoredGame()
    {
        var record = Backing.GetData();
        hasUnsynchronizedData = Backing.SupportsSyncing && Backing.HasUnsynchronizedData;
        var error = SaveRecords.Read(record, out SaveGame? game);
        if (error.Code == ErrorCode.NoData)
            SaveBacking.DebugLog("No existing save game data");
        else if (error.Code == ErrorCode.IncompatibleData)
            ReportIncompatibleVersion(error);
        else if (error.Code != ErrorCode.NoError)
            game = LoadGameBefore(error.Code);
        storedRecord = Backing.GetData();
        MakeCurrent(game ?? SaveGame.CreateNew());
    }

    /// The stored game is damaged. The one that was stored before it is still there, unless that is damaged too.
    SaveGame? LoadGameBefore(ErrorCode damage)
    {
        while (Backing.GoBack())
            if (SaveRecords.Read(Backing.GetData(), out SaveGame? game).Code == ErrorCode.NoError)
            {
                SaveMessage.LoadedGameBefore.Show(damage.ToUserFriendlyString());
                return game;
            }
        SaveMessage.ErrorLoadingData.Show(damage.ToUserFriendlyString());
        return null;
    }

    void MakeCurrent(SaveGame game)
    {
        CurrentSaveGame?.ResignCurrentGame();
        CurrentSaveGame = game;
        SaveGameExtensions.CurrentSaveGame = game;
        game.BecomeCurrentGame();
        OfferWallCredits.Tell(game);
    }

    /// Everything that shows the old game goes away, and the game starts again from its splash screen.
    void Reload(string because, int reason, Func<SaveGame> takeNewGame)
    {
        var userInfo = new ObjectDictionary { [DataReloadReasonKey] = reason };
        SaveBacking.DebugLog($"Sending DataWillReloadNotification because {because}");
        isReloading = true;
        try
        {
            NotificationCenter.DefaultCenter.PostNotification(DataWillReloadNotification, this, userInfo);
            MakeCurrent(takeNewGame());
            storedRecord = Backing.GetData();
            conflicted = false;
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
        : conflicted ? "Not saving because there is an unresolved conflict."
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
        if (!force && !hasUnsynchronizedData && data.DataIdenticalExceptMetadata(CurrentSaveGame.LastSaveData))
        {
            SaveBacking.DebugLog("Not saving because nothing important has changed.");
            return SaveResult.NotRequired;
        }
        SaveBacking.DebugLog($"Saving game with identity: {data.Identity.Record}");
        var record = SaveRecords.Write(data);
        while (!Backing.PutData(record, storedRecord))
        {
            if (!TakeWhatOthersStored())
                return SaveResult.Error;
            data = new(CurrentSaveGame, SaveRecords.NewMetadata());
            record = SaveRecords.Write(data);
        }
        storedRecord = record;
        CurrentSaveGame.LastSaveData = data;
        hasUnsynchronizedData = Backing.SupportsSyncing;
        if (synchronize)
            Synchronize(syncAgainEvenIfAlreadySyncing: true, wait, syncListener);
        return SaveResult.Success;
    }

    /// A sync that is just ending, or the same game in another window, has stored something since: what was bought there stays.
    /// False when it is the disk that refuses.
    bool TakeWhatOthersStored()
    {
        var record = Backing.GetData();
        if (record == storedRecord)
            return false;
        storedRecord = record;
        var error = SaveRecords.Read(record, out SaveGame? other);
        if (error.Code == ErrorCode.IncompatibleData)
        {
            ReportIncompatibleVersion(error);
            return false;
        }
        if (other != null)
            TakePurchases(other);
        if (other != null && syncInProgress)
            SaveCopies.Keep(record!, "from another device");
        return true;
    }

    void TakePurchases(SaveGame other)
    {
        CurrentSaveGame.Merge(other);
        CurrentSaveGame.Transactions.BecomeCurrentGame(CurrentSaveGame);
    }

    public override string? SaveCurrentDataToString() => CurrentSaveGame.HasNontrivialData() ? SaveRecords.Write(CurrentSaveGame) : null;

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
        SaveData(synchronize: true, force: false, wait);
    }

    /// The stored game was written by a newer version. It stays as it is, so nothing is saved until the program ends.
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
