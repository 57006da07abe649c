namespace Vantor.Engine;

/// Where everything that the game keeps lives: preferences, saves, caches, logs.
public static class DataFolder
{
    static string? path;

    /// Set once in `Main`. Any thread may read it.
    public static string Path
    {
        get =>
            path ??= System.IO.Path.Combine(
                Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
                "HalvikFishing"
            );
        set => path = System.IO.Path.GetFullPath(value);
    }

    /// For files that may be deleted at any time.
    public static string Temporary => System.IO.Path.Combine(Path, "cache");

    public static string File(params ReadOnlySpan<string> parts) => System.IO.Path.Combine([Path, .. parts]);

    /// Makes the folders. False when the place cannot be written; the game then runs without keeping anything.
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
