using System.Globalization;
using Vantor.Engine;

namespace Vantor.Saving;

/// <summary>Saves that something else took the place of. Nobody reads them but a person who wants one back.</summary>
public static class SaveCopies
{
    /// <summary>Of each reason: everyday syncs must not push out the loser of a conflict.</summary>
    const int MostCopies = 20;

    const string Damaged = "damaged";

    public static string Folder => DataFolder.File("old-saves");

    /// <summary>Newest first, without those that were put aside because they cannot be read.</summary>
    public static IEnumerable<string> Files =>
        Directory.Exists(Folder)
            ? Directory.GetFiles(Folder, "*.txt").Where(static file => !IsDamaged(file)).OrderDescending(StringComparer.Ordinal)
            : [];

    /// <summary>The last thing that happened to the stored game.</summary>
    public static bool IsNewestDamaged =>
        Directory.Exists(Folder) && Directory.GetFiles(Folder, "*.txt").Max(StringComparer.Ordinal) is { } newest && IsDamaged(newest);

    static bool IsDamaged(string file) => file.EndsWith($" {Damaged}.txt", StringComparison.Ordinal);

    /// <summary>For a file that cannot be read: where to move it.</summary>
    internal static string NewDamagedFile() => NewFile(Damaged, MostCopies);

    /// <summary>False when the copy could not be written.</summary>
    public static bool Keep(string record, string reason, int most = MostCopies)
    {
        try
        {
            SafeFile.Write(NewFile(reason, most), record);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Error, $"The old save could not be copied: {e.Message}");
            return false;
        }
    }

    /// <summary>A free name; the oldest copy makes room for it.</summary>
    static string NewFile(string reason, int most)
    {
        Directory.CreateDirectory(Folder);
        foreach (var oldest in Directory.GetFiles(Folder, $"* {reason}.txt").Order(StringComparer.Ordinal).SkipLast(most - 1))
            File.Delete(oldest);
        return Path.Combine(
            Folder,
            $"{Clock.MachineNow.ToString("yyyy-MM-dd HH-mm-ss.fffffff", CultureInfo.InvariantCulture)} {reason}.txt"
        );
    }
}
