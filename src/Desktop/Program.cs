using System.Globalization;
using Halvik.Desktop;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Util;

CultureInfo.DefaultThreadCurrentCulture = CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("en-US");

Options options;
Script? script;
try
{
    options = Options.Parse(args);
    script = options.Script == null ? null : new Script(options.Script);
}
catch (Exception e) when (e is FormatException or IOException)
{
    Console.Error.WriteLine(e.Message);
    return 2;
}
if (options.WantsHelp)
{
    Console.WriteLine(Options.Help);
    return 0;
}

if (options.DataFolder != null)
    DataFolder.Path = options.DataFolder;
DataFolder.Prepare();
if (options.Now is { } now)
    Clock.StartAt(now);
if (options.Seed is { } seed)
    GlobalRandom.SeedEverything(seed);

if (options.TimeServer is { } timeServer)
    TimeManager.TimeServers = [timeServer];

var settings = new LoopSettings
{
    Title = "Halvik Fishing",
    Width = options.Size.Width,
    Height = options.Size.Height,
    Stepped = options.Stepped,
    Script = script,
    Measures = options.Measures,
};
var nothingToOpen = false;
var exitCode = GameLoop.Run(settings, () =>
{
    OutsideWorld.Connect(options.CloudFolder, launchLink: options.LaunchLink, notification: options.Notification, isTestDevice: options.IsTestDevice, ads: options.Ads);
    // Created here, on the main thread, before any worker needs them.
    _ = ThreadingUtil.Instance;
    _ = Zereze.Instance;
    if (options.IsFine is { } fine)
        WorldLayer.IsFine = fine;
    GameScenes.Register();
    Dialogs.Open();
    if (options.Open is not { } name)
    {
        Scenes.Load(GameScenes.First);
        return;
    }
    if (!Scenes.Exists(name) && !TemplateRoom.Register(name))
    {
        nothingToOpen = true;
        App.Quit();
        return;
    }
    Scenes.Persistent.Add(StartUpObject.Make(now: true));
    Scenes.Load(name);
});
if (!nothingToOpen)
    return exitCode;
Console.Error.WriteLine($"There is nothing called \"{options.Open}\" to open.");
return 2;
