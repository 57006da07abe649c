namespace Vantor.Engine;

/// <summary>Where everything that the game keeps lives: preferences, saves, caches, logs.</summary>
public static class DataFolder
{
    static string? path;

    /// <summary>The data folder's path. It is set once in `Main`; any thread may read it.</summary>
    public static string Path
    {
        get =>
            path ??= System.IO.Path.Combine(
                Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
                "HalvikFishing"
            );
        set => path = System.IO.Path.GetFullPath(value);
    }

    /// <summary>The folder for files that may be deleted at any time.</summary>
    public static string Temporary => System.IO.Path.Combine(Path, "cache");

    public static string File(params ReadOnlySpan<string> parts) => System.IO.Path.Combine([Path, .. parts]);

    /// <summary>
    /// Creates the data folder and those in it. False when the place cannot be written; the game then runs without keeping
    /// anything.
    /// </summary>
    public static bool Prepare()
    {
        try
        {
            Directory.CreateDirectory(Temporary);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"The data folder {Path} cannot be written: {e.Message}");
            return false;
        }
    }
}
