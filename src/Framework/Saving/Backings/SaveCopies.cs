using System.Globalization;
using Vantor.Engine;

namespace Vantor.Saving;

/// <summary>Copies of saves that were replaced, for a player who wants one back.</summary>
public static class SaveCopies
{
    /// <summary>
    /// The most copies for each reason. They are counted apart, so that everyday syncs do not push out the copy of a conflict.
    /// </summary>
    const int MostCopies = 20;

    const string Damaged = "damaged",
        Numbered = "copy ";

    public static string Folder => DataFolder.File("old-saves");

    /// <summary>The copies, newest first, without files that were set aside because they cannot be read.</summary>
    public static IEnumerable<string> Files =>
        Directory.Exists(Folder)
            ? Directory.GetFiles(Folder, "*.txt").Where(static file => !IsDamaged(file)).OrderDescending(StringComparer.Ordinal)
            : [];

    /// <summary>Whether the newest copy is a damaged file that was set aside.</summary>
    public static bool IsNewestDamaged =>
        Directory.Exists(Folder) && Directory.GetFiles(Folder, "*.txt").Max(StringComparer.Ordinal) is { } newest && IsDamaged(newest);

    static bool IsDamaged(string file) => file.EndsWith($" {Damaged}.txt", StringComparison.Ordinal);

    /// <summary>The path to which a file that cannot be read is moved.</summary>
    internal static string NewDamagedFile() => NewFile(Damaged, MostCopies);

    /// <summary>Keeps a copy. False when it could not be written.</summary>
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

    /// <summary>
    /// A free name for a copy; the oldest one of that reason is deleted when there are too many. Names stand in the order in which the
    /// copies were written, since a device's clock can be years off for an evening.
    /// </summary>
    static string NewFile(string reason, int most)
    {
        Directory.CreateDirectory(Folder);
        foreach (var oldest in Directory.GetFiles(Folder, $"* {reason}.txt").Order(StringComparer.Ordinal).SkipLast(most - 1))
            File.Delete(oldest);
        var number = 1 + Directory.GetFiles(Folder, $"{Numbered}*.txt").Select(ReadNumber).DefaultIfEmpty().Max();
        return Path.Combine(
            Folder,
            string.Create(CultureInfo.InvariantCulture, $"{Numbered}{number:D6} {Clock.MachineNow:yyyy-MM-dd HH-mm-ss} {reason}.txt")
        );
    }

    static int ReadNumber(string file) =>
        int.TryParse(Path.GetFileName(file)[Numbered.Length..].Split(' ')[0], CultureInfo.InvariantCulture, out var number) ? number : 0;
}
