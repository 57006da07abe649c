/*
 * Simulates several devices of one player within a single process. Start ends the running program,
 * points the data folder at a device's own subfolder, connects the shared cloud if an account is
 * given, and creates a new save manager. Tests then change the game, save, synchronize and resolve
 * conflicts through the helpers. Background work is awaited by stepping the world in Until, so
 * Start has to come before anything that uses Manager or Game.
 */
using Halvik.Desktop;
using Vantor.Engine;
using Vantor.Saving;

namespace Halvik.Tests.Saving;

/// <summary>A player's devices: data folders that share a cloud. One is switched on at a time.</summary>
public abstract class DeviceTest : SavedGameTest
{
    readonly string root;

    /// <summary>
    /// Remembers the folder before Start redirects DataFolder.Path to a device, since later calls
    /// have to build their paths from the common root.
    /// </summary>
    protected DeviceTest() => root = DataFolder.Path;

    /// <summary>The folder with those of all devices.</summary>
    protected string AllDevices => root;
    protected string Cloud => Path.Combine(root, "cloud");
    /// <summary>
    /// Worked out anew at each use, so that it follows the device that is switched on.
    /// </summary>
    protected string RecordFile => LocalFileSaveBacking.FakeCognitoFilePath("Main", "Main");
    protected HalvikSaveManager Manager { get; set; } = null!;
    /// <summary>
    /// Reads through the manager because switching accounts can replace the game. A reference kept
    /// from before may be out of date.
    /// </summary>
    protected SaveGame Game => Manager.CurrentSaveGame;
    protected List<string> Alerts { get; } = [];
    protected List<SaveConflict> Conflicts { get; } = [];

    /// <summary>The game as it would be left if the program were killed now.</summary>
    protected SaveGame StoredGame
    {
        get
        {
            // Parses the file at each call, so the result is independent of the running game and
            // shows only what was written.
            SaveRecords.Read(File.ReadAllText(RecordFile), out SaveGame? game);
            return game!;
        }
    }

    /// <summary>
    /// Belongs to the latest alert only, as a new one overwrites it.
    /// </summary>
    protected Action? PressAlertButton { get; private set; }
    protected int Reputation => Game.GameData.Player.Prestor;

    /// <summary>The reputation of the games among this device's old saves, oldest first.</summary>
    protected static IEnumerable<int> OldReputations =>
        Directory
            .GetFiles(SaveCopies.Folder)
            .Order(StringComparer.Ordinal)
            .Select(static file =>
            {
                SaveRecords.Read(File.ReadAllText(file), out SaveGame? game);
                return (int)game!.GameData.Player.Prestor;
            });

    /// <summary>Kills the running program and starts it on a device.</summary>
    protected void Start(string device = "phone", string? account = null, int day = 0)
    {
        // Lets cloud work of the previous device finish, so that it does not run on into the new
        // start.
        FolderCloud.WaitUntilIdle();
        StartAfresh();
        Now = Noon.AddDays(day);
        // One above the highest level used here, which keeps even exceptions out of the log.
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        // The folder is set before the services and the manager are created, so that they find
        // this device's data.
        DataFolder.Path = Path.Combine(root, device);
        DataFolder.Prepare();
        Alerts.Clear();
        Conflicts.Clear();
        // Without an account the cloud folder is null as well, so such a device plays offline.
        OutsideWorld.Connect(Surroundings.With(FolderCloud.Folder, account == null ? null : Cloud).With(LocalAccounts.Account, account));
        LoadCatalogue();
        Metadata.SignSaves();
        SaveDoors.ShowAlert = alert =>
        {
            Alerts.Add(alert.Text);
            PressAlertButton = alert.Pressed;
            // The returned action withdraws the alert, so Alerts holds only those that are still
            // showing.
            return () => Alerts.Remove(alert.Text);
        };
        Manager = new() { Conflicts = { PresentConflict = Conflicts.Add } };
        if (account == null)
            return;
        // A device that was signed in before may restore its session by itself. Login is called
        // only if that did not happen.
        Until(() => Manager.IdentityProvider!.AuthenticationState != IdentityProvider.State.RestoringSession);
        if (!Manager.IdentityProvider!.Authenticated)
            Manager.IdentityProvider.Login(null);
        // Signing in ends in one of two ways: the cloud is attached, or an alert says that the
        // game is linked to another account. Waiting for the first alone would time out in the
        // second case.
        Until(() => Manager.Backing.ProviderCount > 0 || Alerts.Exists(static alert => alert.Contains("linked to a different")));
    }

    /// <summary>How the services around the game answer.</summary>
    protected virtual Options Surroundings => new();

    protected virtual void LoadCatalogue() => UseCatalogue("{}");

    /// <summary>Prepares what scenes and dialogs need.</summary>
    protected static void PrepareScreens()
    {
        GameFeatures.Register();
        SoundManager.Initialize(InitializeSounds.CreateGameMixer());
        Dialogs.Open();
    }

    protected void LoadScene(SceneRequest request)
    {
        var loading = SceneLoadHelper.Load(request, Game);
        Until(() => loading.IsDone);
    }

    public override void Dispose()
    {
        // Pending cloud work must end before the base class cleans up.
        FolderCloud.WaitUntilIdle();
        base.Dispose();
    }

    /// <summary>Makes a game that is worth keeping.</summary>
    protected void Play(string name, int reputation = 0)
    {
        Game.GameData.Player.PlayerName = name;
        Game.GameData.Player.Prestor = reputation;
        // Marks the first tutorial as seen, in addition to the name and reputation, so that the
        // game counts as played.
        Game.Tutorials.SetHasSeenTutorial(Tutorial.ToFirstGame, true);
    }

    protected void Buy(string id, int pearls) =>
        Game.Transactions.AddTransaction(new(Game, id, Noon) { Contents = Award($$"""{"Premium": {{pearls}}}""") });

    protected AbstractSaveManager.SyncResult SaveAndSync()
    {
        // Saves locally without synchronizing, so that the one synchronization is the call below,
        // whose result is returned.
        Manager.SaveData(synchronize: false);
        return Wait(listener => Manager.Cloud.Synchronize(syncAgainEvenIfAlreadySyncing: true, resultListener: listener));
    }

    /// <summary>
    /// Settles the newest conflict, so at least one must have been presented since Start, which
    /// clears the list.
    /// </summary>
    protected AbstractSaveManager.SyncResult Choose(bool remote) =>
        Wait(listener => Manager.Conflicts.Resolve(remote, Conflicts[^1].Key, manualResolution: true, listener));

    protected static AbstractSaveManager.SyncResult Wait(Action<Action<AbstractSaveManager.SyncResult>> begin)
    {
        // Stays null until the listener is called, which may happen during begin or in a later
        // step.
        AbstractSaveManager.SyncResult? result = null;
        begin(how => result = how);
        Until(() => result != null);
        return result!.Value;
    }

    protected static void Until(Func<bool> done)
    {
        // The condition is checked first, so nothing is stepped if it already holds. The limit of
        // 30 seconds is real time, while the world moves on by .1 per round, and a test that hangs
        // fails with a message.
        for (var until = DateTime.UtcNow.AddSeconds(30); !done(); Thread.Sleep(1))
        {
            Assert.True(DateTime.UtcNow < until, "It takes too long.");
            World.Step(.1f);
        }
    }
}
