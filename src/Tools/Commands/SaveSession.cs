using Halvik.Desktop;
using Vantor;
using Vantor.Analytics;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>What a save command was given, and the save game that it works on: the game's own save manager, run without a window.</summary>
sealed class SaveSession
{
    /// <summary>The seconds of game time in a step of waiting, which makes delays of a second pass at once.</summary>
    const float Step = .1f;
    static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(30);

    readonly Options options;

    public IReadOnlyList<string> Arguments => options.Words;
    public HalvikSaveManager Manager { get; private set; } = null!;
    public SaveGame Game => Manager.CurrentSaveGame;

    /// <summary>Whether the game has shown an alert.</summary>
    public bool WasAlerted { get; private set; }

    /// <summary>Reads the arguments. Every command takes a data folder, a cloud folder and a date, and may have options of its own.</summary>
    public SaveSession(string[] args, params Option[] own)
    {
        options = Options.Parse(args, [Options.DataFolder, FolderCloud.Folder, Options.Now, .. own]);
        if (Get(Options.Now) is { } now)
            Clock.StartAt(now);
    }

    public T Get<T>(Option<T> option) => options.Get(option);

    public void ChooseDataFolder()
    {
        if (Get(Options.DataFolder) is { } folder)
            DataFolder.Path = folder;
    }

    /// <summary>
    /// Reads the stored game, or makes a new one when there is none. Nothing is locked or written, so the game may be running.
    /// </summary>
    public SaveGame Read(string? file = null)
    {
        EngineLog.PrintFrom = LogLevel.Error;
        ChooseDataFolder();
        TimeUtil.Begin();
        TimeManager.Instance.TrustDeviceClock();
        var error = SaveRecords.Read(file != null ? File.ReadAllText(file) : new LocalFileSaveBacking().GetData(), out SaveGame? game);
        return error.Code == ErrorCode.NoError || (error.Code == ErrorCode.NoData && file == null)
            ? game ?? SaveGame.CreateNew()
            : throw new IOException($"The save cannot be read ({error.Code.ToUserFriendlyString()}).");
    }

    /// <summary>
    /// Opens the save game as if the link had launched the game. From here on no other program can write to the data folder.
    /// </summary>
    public void Open(string? launchLink = null)
    {
        EngineLog.PrintFrom = LogLevel.Error;
        ChooseDataFolder();
        DataFolder.Prepare();
        if (!DataFolderLock.Take())
            throw new IOException(DataFolderLock.InUseMessage);
        OutsideWorld.Connect(
            new Options { LaunchLink = launchLink }
                .With(FolderCloud.Folder, Get(FolderCloud.Folder))
                .With(LocalAccounts.Account, Get(LocalAccounts.Account))
                .With(LocalStore.Answer, Get(LocalStore.Answer) ?? StoreAnswer.Parse("ok"))
                .With(ServerConnection.Server, Get(ServerConnection.Server))
        );
        // The time service reads the launch link, which the stand-ins have brought.
        TimeManager.Instance.TrustDeviceClock();
        ConsentManager.Instance.FetchConsentInfo();
        AnalyticsManager.AnalyticsInstance = new CompoundAnalytics();
        Metadata.SignSaves();
        SaveDoors.ShowAlert = Show;
        Manager = new();
        if (Manager.Store.IsUnreadable)
            throw new IOException("Nothing was changed.");
        if (Manager.Store.CopyOfLostGame != null)
            Console.Error.WriteLine("The stored game is damaged. For the old ones: ./tool save restore");
        Manager.Store.CopyOfLostGame = null;
        Until(() => Manager.IdentityProvider is not { AuthenticationState: IdentityProvider.State.RestoringSession });
        if (!GameServices.ExplicitlyDontLogIn)
            GameServices.Authenticate();
        Settle();
    }

    /// <summary>Runs some frames, for what the services have put off to them.</summary>
    public static void Settle()
    {
        for (var frame = 0; frame < 5; frame++)
            World.Step(0f);
    }

    Action Show(SaveAlert alert)
    {
        // An alert without a button only asks the player to wait.
        if (alert.Button != null)
        {
            WasAlerted = true;
            Console.Error.WriteLine($"{alert.Title}: {alert.Text}");
        }
        return static () => { };
    }

    public static void Until(Func<bool> done)
    {
        for (var until = Clock.MachineNow + LongestWait; !done(); Thread.Sleep(1))
        {
            if (Clock.MachineNow > until)
                throw new IOException("There is no answer.");
            World.Step(Step);
        }
    }

    /// <summary>Signs in with the account that was named, unless this device is signed in.</summary>
    public void SignIn()
    {
        var provider = Manager.IdentityProvider!;
        if (provider.Authenticated)
            return;
        if (Get(LocalAccounts.Account) == null)
            throw new UsageException("Nobody is signed in. Name an account: --account NAME");
        IdentityProviderError? error = null;
        provider.Login((_, problem) => error = problem);
        Until(() => provider.AuthenticationState != IdentityProvider.State.SigningIn);
        if (error != null)
            throw new IOException(error.Value.GetErrorMessage());
        // The save manager notices the login a frame later.
        World.Step(2);
    }

    public void Save()
    {
        if (Manager.SaveData(synchronize: false) == AbstractSaveManager.SaveResult.Error)
            throw new IOException("The game could not be saved.");
    }

    public AbstractSaveManager.SyncResult Synchronize()
    {
        AbstractSaveManager.SyncResult? result = null;
        Manager.Cloud.Synchronize(syncAgainEvenIfAlreadySyncing: true, resultListener: how => result = how);
        Until(() => result != null);
        return result!.Value;
    }

    public int Close(int exitCode = 0)
    {
        Settle();
        Preferences.Save();
        return exitCode;
    }
}
