/*
 * Sets the culture, then hands over to Run, which reads the options, prepares the data folder and
 * runs the game loop. The loop's start callback connects the outside world, creates the services,
 * and opens either the first scene or the one named on the command line. The exit code is 1 when
 * the machine cannot run the game, 2 for bad options or an unknown name, 0 after the help text,
 * and otherwise that of the loop or of a handover to another start.
 */
using System.Collections;
using System.Globalization;
using Halvik;
using Halvik.Desktop;
using Vantor;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Util;

try
{
    // Sets this thread and the default for later ones, before Run parses or formats anything.
    CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = StartChecks.FindCulture();
    return Run(args);
}
catch (CannotStartException e)
{
    Console.Error.WriteLine(e.Message);
    // On Windows the published game has no terminal.
    if (OperatingSystem.IsWindows())
        Window.ShowError(GameInfo.Title, e.Message);
    return 1;
}

static int Run(string[] args)
{
    Options options;
    Script? script;
    // The script is read together with the options, so an unreadable file ends the start before
    // the data folder is touched.
    try
    {
        options = Options.Parse(args);
        script = options.Get(Options.Script) is { } file ? new Script(file) : null;
    }
    catch (Exception e) when (e is FormatException or IOException)
    {
        Console.Error.WriteLine(e.Message);
        return 2;
    }
    if (options.Get(Options.WantsHelp))
    {
        Console.WriteLine(Options.Help);
        return 0;
    }

    // Must come before the first use of the folder: the handover, the log, the pictures and the
    // cloud folder all take their paths from it.
    if (options.Get(Options.DataFolder) is { } dataFolder)
        DataFolder.Path = dataFolder;
    EngineLog.PrintFrom = options.Get(Options.Verbose) ? LogLevel.Info : LogLevel.Warning;
    // Null means that this process goes on. A handover returns here, before the log is opened.
    if (StartChecks.InDataFolder(() => SecondStart.TakeOverOrHandOver(options)) is { } handedOver)
        return handedOver;
    using var log = StartChecks.InDataFolder(static () => new LogFile());
    script?.PictureFolder = options.Get(Options.Pictures) ?? DataFolder.File("pictures");
    if (options.Get(Options.Now) is { } now)
        Clock.StartAt(now);
    if (options.Get(Options.Seed) is { } seed)
        GlobalRandom.SeedEverything(seed);

    if (options.Get(Options.TimeServer) is { } timeServer)
        TimeManager.TimeServers = [timeServer];

    var settings = new LoopSettings
    {
        Title = GameInfo.Title,
        Icon = static () => Art.Paint("app/icon", 128),
        Width = options.Get(Options.Size).Width,
        Height = options.Get(Options.Size).Height,
        Stepped = options.Get(Options.Stepped),
        Script = script,
        Measures = options.Get(Options.Measures),
    };
    // The start callback returns nothing, so this flag carries its failure past the loop, whose
    // own exit code is then replaced by 2.
    var nothingToOpen = false;
    var exitCode = GameLoop.Run(
        settings,
        () =>
        {
            OutsideWorld.Connect(options.With(FolderCloud.Folder, options.Get(FolderCloud.Folder) ?? DataFolder.File("cloud")));
            // The services are created here, on the main thread, before another thread needs them.
            _ = ThreadingUtil.Instance;
            _ = Zereze.Instance;
            TimeUtil.Begin();
            Scenes.Persistent.Add(new SceneObject("Second starts", new SecondStart()));
            // Without the option the quality settings are left as they are.
            if (options.Get(Options.IsFine) is { } fine)
                QualitySettings.Choose(fine ? QualitySettings.Fine : QualitySettings.Plain);
            GameFeatures.Register();
            DeviceSteps.Register();
            Showrooms.Register();
            AccountsRoom.Register();
            Dialogs.Open();
            if (options.Get(Options.Open) is not { } name)
            {
                Scenes.Load(LoadMainScreen.FirstScene);
                return;
            }
            // The places of far lakes are read from the content folder, not fetched from the server.
            if (!Scenes.Exists(name) && LakePlaces.All.ContainsKey(name))
                LakePlaces.RegisterScenes(LakePlaces.All.Values);
            // TemplateRoom is tried only when no scene has the name. The lakes are registered just
            // above so that their names pass this check.
            if (!Scenes.Exists(name) && !TemplateRoom.Register(name))
            {
                nothingToOpen = true;
                App.Quit();
                return;
            }
            // From here on, the steps serve only a scene opened by name; the usual start has
            // already returned with the first scene.
            GameplayConfigurationConstants.Initialize();
            ConsentManager.Instance.FetchConsentInfo();
            Scenes.Persistent.Add(StartUpObject.Make(now: true));
            ThreadingUtil.Instance.RunLater(Open(name));
        }
    );
    if (!nothingToOpen)
        return exitCode;
    Console.Error.WriteLine($"There is nothing called \"{options.Get(Options.Open)}\" to open.");
    return 2;
}

// The manifest of the lakes must be read here, since the loading scene, which usually does so, is passed by.
static IEnumerator Open(string scene)
{
    // Waits for the manifest, so that the scene is not loaded before it is there.
    yield return AssetBundleLoader.LoadAssetBundleManifest();
    Scenes.Load(scene);
}
