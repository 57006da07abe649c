using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Owns the game that is being played: takes up the stored one at the start, saves it when it has changed, and lets another one take
/// its place. Start-up builds the one manager when the catalogue is loaded; from then on there is always a current game. Main thread.
/// </summary>
public sealed class HalvikSaveManager : AbstractSaveManager
{
    /// <summary>The game is saved after everybody who still changes it at a pause.</summary>
    const int PauseSavePriority = 10;
    const double SyncAfterPauseSeconds = 900;
    public const string SplashScene = "GameSplashScene";

    bool isReloading,
        hasToldOfFailedSave;
    double pausedTime;

    public static HalvikSaveManager? Instance => (HalvikSaveManager?)AbstractInstance;

    public SaveGame CurrentSaveGame { get; private set; } = null!;

    public SaveStore Store { get; }
    public CloudSync Cloud { get; }
    public SaveConflicts Conflicts { get; }
    public SaveRecovery Recovery { get; }
    public SaveAccount Account { get; }

    public override SaveBacking Backing => Store.Backing;
    public override IdentityProvider? IdentityProvider => Account.Provider;

    public HalvikSaveManager()
    {
        if (AbstractInstance != null)
            throw new InvalidOperationException("Re-initializing SaveManager is not supported.");
        Store = new();
        Cloud = new(this);
        Conflicts = new(this);
        Recovery = new(this);
        Account = new(this);
        Backing.ConflictHandler = Conflicts.Handle;
        Backing.SyncSucceeded += Cloud.Succeeded;
        Backing.SyncFailed += Cloud.Failed;
        MakeCurrent(Store.Load(tryAgain: LoadAgain) ?? SaveGame.CreateNew());
        Zereze.Instance.RunOnPause(Pause, PauseSavePriority);
        Zereze.Instance.OnResume += Resume;
        // On a desktop players leave for another window or another computer, and seldom minimise this one.
        Zereze.Instance.OnUnfocus += () => SaveData();
        Zereze.Instance.OnFocus += LookForNews;
        Zereze.Instance.OnShutdown += () =>
        {
            SaveOnLeave(wait: true);
            // While a sync was under way, the last save waits for the next one.
            App.FinishBeforeQuit.Add(Wait.Until(() => !Cloud.IsRunning));
        };
        OfferWallCredits.Listen();
        AbstractInstance = this;
        if (SaveDoors.SignIn != null)
            Account.Use(IdentityProviderFacebook.Instance);
    }

    void LoadAgain()
    {
        var game = Store.Load(tryAgain: LoadAgain);
        if (Store.IsUnreadable)
            return;
        Reload("the stored game can be read now", DataReloadReasonSync, () => game ?? SaveGame.CreateNew());
        if (Backing.CanSync || Recovery.IsWaiting)
            Cloud.Synchronize();
    }

    void MakeCurrent(SaveGame game)
    {
        CurrentSaveGame?.ResignCurrentGame();
        CurrentSaveGame = game;
        SaveGameExtensions.CurrentSaveGame = game;
        game.BecomeCurrentGame();
        OfferWallCredits.Tell(game);
    }

    /// <summary>Everything that shows the old game goes away, and the new one starts from the splash screen.</summary>
    internal void Reload(string because, int reason, Func<SaveGame> takeNewGame)
    {
        var userInfo = new ObjectDictionary { [DataReloadReasonKey] = reason };
        SaveBacking.DebugLog($"Sending DataWillReloadNotification because {because}");
        isReloading = true;
        try
        {
            NotificationCenter.DefaultCenter.PostNotification(DataWillReloadNotification, this, userInfo);
            MakeCurrent(takeNewGame());
            (Conflicts.AwaitsChoice, Store.CopyOfLostGame) = (false, null);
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

    /// <summary>Replaces the current game by the stored one, unless that cannot be read.</summary>
    public void ForceReloadSaveData()
    {
        if (Store.Reread() is { } game)
            Reload("being forced to reload the save game", DataReloadReasonSync, () => game);
    }

    /// <summary>
    /// The cloud's record is damaged. The current game goes on, but where it has hardly begun, as after signing in, a copy of the
    /// account's game is offered.
    /// </summary>
    internal void GoOnWithoutCloud(ErrorCode damage)
    {
        var copy = SaveConflictRules.IsNonmergeableDataTrivial(new(CurrentSaveGame, SaveRecords.NewMetadata()))
            ? OldSave.List().FirstOrDefault(copy => copy.Data.Identity.Record.ID == CurrentSaveGame.Identity.ID)
            : null;
        if (copy != null)
        {
            Reload(
                "the account's game is damaged",
                DataReloadReasonSync,
                () =>
                {
                    var game = SaveGame.CreateNew();
                    game.Merge(CurrentSaveGame);
                    return game;
                }
            );
            Store.CopyOfLostGame = copy;
        }
        else if (damage != ErrorCode.NoData)
        {
            SaveMessage.ErrorLoadingConflictRemoteData.Show(damage.ToUserFriendlyString());
        }
    }

    void Pause()
    {
        pausedTime = Clock.RealTime;
        SaveOnLeave(wait: false);
    }

    void Resume()
    {
        if (Backing.SupportsSyncing && !Conflicts.AwaitsChoice && Clock.RealTime - pausedTime > SyncAfterPauseSeconds)
            Cloud.Synchronize(syncAgainEvenIfAlreadySyncing: true);
    }

    void LookForNews()
    {
        // The question which game goes on must not begin anew whenever the player looks at another window.
        if (Backing.CanSync && !Conflicts.AwaitsChoice)
            Cloud.Synchronize();
    }

    void SaveOnLeave(bool wait)
    {
        CurrentSaveGame.WillSaveForPause();
        if (SaveData(synchronize: true, force: false, wait) == SaveResult.Error && wait)
            Store.KeepUnsaved(CurrentSaveGame, "unsaved");
    }

    string? WhyNotToSave =>
        Store.IsFromNewerVersion ? "Not saving game because saving is disabled"
        : Store.IsUnreadable ? "Not saving because the stored game could not be read."
        : Conflicts.AwaitsChoice ? "Not saving because there is an unresolved conflict."
        : Store.CopyOfLostGame != null ? "Not saving because the player has yet to say whether to go on from an old game."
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
        // An unchanged game is not written again, since a later date would make it the newer one.
        var isStored = !force && data.DataIdenticalExceptMetadata(CurrentSaveGame.LastSaveData);
        if (isStored && !(synchronize && Store.IsUnsynchronized))
        {
            SaveBacking.DebugLog("Not saving because nothing important has changed.");
            return SaveResult.NotRequired;
        }
        if (!isStored)
        {
            // What a start stores by itself is no play, and players tell two games apart by the date.
            if (!force && CurrentSaveGame.LastSaveData is { } last && !WentOnSince(last))
                data.Metadata.Record.SaveDate = last.Metadata.Record.SaveDate;
            if (!Write(data))
                return SaveResult.Error;
        }
        if (synchronize)
            Cloud.Synchronize(syncAgainEvenIfAlreadySyncing: true, wait, syncListener);
        return SaveResult.Success;
    }

    /// <summary>Whether the player did anything since. The bytes are read, as the record may be that of the current game.</summary>
    bool WentOnSince(MainData last) => CurrentSaveGame.GameData.DiffersInProgressFrom(new SavedEntry<GameData>(last.Game.Bytes).Record);

    bool Write(MainData data)
    {
        SaveBacking.DebugLog($"Saving game with identity: {data.Identity.Record}");
        if (Store.Write(data, CurrentSaveGame.LastSaveData))
        {
            (CurrentSaveGame.LastSaveData, hasToldOfFailedSave) = (data, false);
            return true;
        }
        if (Store.TryRead(out var found) && found != Store.Record)
            return MayWriteOver(found) && Write(new(CurrentSaveGame, SaveRecords.NewMetadata()));
        if (!hasToldOfFailedSave)
            SaveMessage.NotSaved.Show(DataFolder.Path);
        hasToldOfFailedSave = true;
        return false;
    }

    /// <summary>
    /// Whether a record that was stored since the last save may be replaced. A game that a sync has just fetched must stay; of
    /// any other one a copy is kept, and what was bought is taken over.
    /// </summary>
    bool MayWriteOver(string? record)
    {
        var error = SaveRecords.Read(record, out SaveGame? other);
        if (error.Code == ErrorCode.IncompatibleData)
        {
            Store.ReportIncompatibleVersion(error);
            return false;
        }
        if (other != null && Cloud.HasFetched(other))
        {
            SaveBacking.DebugLog("Not saving because a sync has just fetched another game.");
            return false;
        }
        if (other != null)
            TakePurchases(other);
        if (!string.IsNullOrEmpty(record) && !Cloud.IsUnread)
            SaveCopies.Keep(record, "overwritten");
        Store.Record = record;
        return true;
    }

    internal void TakePurchases(SaveGame other)
    {
        CurrentSaveGame.Merge(other);
        CurrentSaveGame.Transactions.BecomeCurrentGame(CurrentSaveGame);
    }

    public override string? SaveCurrentDataToString() => CurrentSaveGame.HasNontrivialData() ? SaveRecords.Write(CurrentSaveGame) : null;

    public override Error LoadRecoveryData(string recoveryData, bool forSupport) => Recovery.Load(recoveryData, forSupport);
}
