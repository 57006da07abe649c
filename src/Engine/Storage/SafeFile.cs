using System.Text;

namespace Vantor.Engine;

/// <summary>Writes files that must survive a crash: beside the old one, flushed, then renamed over it.</summary>
public static class SafeFile
{
    public static void Write(string path, ReadOnlySpan<byte> bytes)
    {
        var beside = path + ".new";
        using (var file = new FileStream(beside, FileMode.Create, FileAccess.Write, FileShare.None))
        {
            file.Write(bytes);
            file.Flush(flushToDisk: true);
        }
        File.Move(beside, path, overwrite: true);
    }

    /// <summary>Moves a damaged file out of the way, where it can still be looked at, and says so in the log.</summary>
    public static void SetAside(string path)
    {
        var aside = path + ".damaged";
        File.Move(path, aside, overwrite: true);
        EngineLog.Write(LogLevel.Warning, $"{Path.GetFileName(path)} is damaged and was set aside as {aside}");
    }

    public static void Write(string path, string text) => Write(path, Encoding.UTF8.GetBytes(text));
}
