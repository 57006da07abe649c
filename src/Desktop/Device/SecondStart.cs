using System.Text.Json;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>
/// A data folder has one game. Whoever starts another leaves what they came with as a file, which the running game takes away.
/// </summary>
sealed class SecondStart : Component
{
    sealed record Errand(string? Link, string? Notification);

    const int LookEveryMillis = 250;

    /// <summary>An older errand was left by a start that was killed while it waited.</summary>
    static readonly TimeSpan OldestErrand = TimeSpan.FromSeconds(30);

    readonly string folder = Folder;
    long nextLook;

    static string Folder => DataFolder.File("second-starts");

    /// <summary>Null when this program is the folder's game now; otherwise the exit code to end with.</summary>
    public static int? TakeOverOrHandOver(Options options)
    {
        if (DataFolderLock.TryTake())
            return null;
        // The holder may be a developer command, or a game that is just ending. Those leave the errand where it is.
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

    /// <summary>Null when the folder cannot be written.</summary>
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

    /// <summary>By the real clock, whatever the game's does.</summary>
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
