using System.Text.Json;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>
/// Lets only one game run on a data folder. A second start leaves its link or notification as a file (an errand), which the
/// running game picks up.
/// </summary>
sealed class SecondStart : Component
{
    sealed record Errand(string? Link, string? Notification);

    const int LookEveryMillis = 250;

    /// <summary>The age from which an errand is ignored, since it was left by a start that was killed while it waited.</summary>
    static readonly TimeSpan OldestErrand = TimeSpan.FromSeconds(30);

    readonly string folder = Folder;
    long nextLook;

    static string Folder => DataFolder.File("second-starts");

    /// <summary>
    /// Takes the data folder over, or hands the errand to the game that has it. Null when this program is the folder's game
    /// now; otherwise the exit code to end with.
    /// </summary>
    public static int? TakeOverOrHandOver(Options options)
    {
        if (DataFolderLock.TryTake())
            return null;
        // The data folder may be held by a developer command or a game that is just ending, which do not pick the errand up.
        var file = Leave(new(options.LaunchLink, options.Get(DesktopBridge.Notification)));
        var hasLock = DataFolderLock.Take(giveUp: WasTaken);
        if (WasTaken())
        {
            Console.WriteLine("Halvik Fishing is already running with this data folder; that game takes over.");
            return 0;
        }
        if (file != null)
            File.Delete(file);
        if (hasLock)
            return null;
        Console.Error.WriteLine(DataFolderLock.InUseMessage);
        return 1;

        bool WasTaken() => file != null && !File.Exists(file);
    }

    /// <summary>Leaves an errand and returns its file; null when the folder cannot be written.</summary>
    static string? Leave(Errand errand)
    {
        try
        {
            Directory.CreateDirectory(Folder);
            var file = Path.Combine(Folder, $"{Guid.NewGuid()}.json");
            SafeFile.Write(file, JsonSerializer.Serialize(errand));
            return file;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>Looks for errands twice a second of the real clock, whatever the game's does.</summary>
    protected override void OnUpdate()
    {
        if (Environment.TickCount64 < nextLook || App.QuitRequested)
            return;
        nextLook = Environment.TickCount64 + LookEveryMillis;
        try
        {
            foreach (var file in Directory.Exists(folder) ? Directory.GetFiles(folder, "*.json") : [])
            {
                var (text, age) = (File.ReadAllText(file), Clock.MachineNow - File.GetLastWriteTimeUtc(file));
                File.Delete(file);
                if (age < OldestErrand && JsonSerializer.Deserialize<Errand>(text) is { } errand)
                    Run(errand);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException)
        {
            Log.W("What a second start left cannot be read: {0}", e.Message);
        }
    }

    static void Run(Errand errand)
    {
        Window.BringToFront();
        (NativeBridge.Instance as DesktopBridge)?.Receive(errand.Link, errand.Notification);
    }
}
