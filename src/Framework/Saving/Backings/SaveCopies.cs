using System.Globalization;
using Vantor.Engine;

namespace Vantor.Saving;

/// Saves that something else took the place of. Nobody reads them but a person who wants one back.
public static class SaveCopies
{
    /// Of each reason: everyday syncs must not push out the loser of a conflict.
    const int MostCopies = 20;

    const string Damaged = "damaged";

    public static string Folder => DataFolder.File("old-saves");

    /// Newest first, without those that were put aside because they cannot be read.
    public static IEnumerable<string> Files =>
        Directory.Exists(Folder)
            ? Directory
                .GetFiles(Folder, "*.txt")
                .Where(static file => !file.EndsWith($" {Damaged}.txt", StringComparison.Ordinal))
                .OrderDescending(StringComparer.Ordinal)
            : [];

    /// For a file that cannot be read: where to move it.
    internal static string NewDamagedFile() => NewFile(Damaged);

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
    static string NewFile(string reason)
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
