using System.Globalization;
using Vantor.Engine;

namespace Vantor.Saving;

/// Saves that something else took the place of. Nobody reads them but a person who wants one back.
public static class SaveCopies
{
    /// Of each reason: everyday syncs must not push out the loser of a conflict.
    const int MostCopies = 20;

    public static string Folder => DataFolder.File("old-saves");

    /// False when the copy could not be written.
    public static bool Keep(string record, string reason)
    {
        try
        {
            SafeFile.Write(NewFile(reason), record);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Error, $"The old save could not be copied: {e.Message}");
            return false;
        }
    }

    /// A free name; the oldest copy makes room for it.
    internal static string NewFile(string reason)
    {
        Directory.CreateDirectory(Folder);
        foreach (var oldest in Directory.GetFiles(Folder, $"* {reason}.txt").Order(StringComparer.Ordinal).SkipLast(MostCopies - 1))
            File.Delete(oldest);
        return Path.Combine(
            Folder,
            $"{DateTime.UtcNow.ToString("yyyy-MM-dd HH-mm-ss.fffffff", CultureInfo.InvariantCulture)} {reason}.txt"
        );
    }
}
