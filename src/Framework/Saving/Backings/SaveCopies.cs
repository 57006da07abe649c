using System.Globalization;
using Vantor.Engine;

namespace Vantor.Saving;

/// Saves that something else took the place of. Nobody reads them but a person who wants one back.
public static class SaveCopies
{
    const int MostCopies = 20;

    public static string Folder => DataFolder.File("old saves");

    /// The file that now holds the record; null when it could not be written or there is nothing to keep.
    public static string? Keep(string? record, string reason)
    {
        if (string.IsNullOrEmpty(record))
            return null;
        try
        {
            Directory.CreateDirectory(Folder);
            var known = Directory.GetFiles(Folder, "*.txt").Order(StringComparer.Ordinal).ToArray();
            if (known.FirstOrDefault(file => new FileInfo(file).Length == record.Length && File.ReadAllText(file) == record) is { } same)
                return same;
            var date = DateTime.UtcNow.ToString("yyyy-MM-dd HH-mm-ss.fff", CultureInfo.InvariantCulture);
            var path = Path.Combine(Folder, $"{date} {reason}.txt");
            SafeFile.Write(path, record);
            foreach (var oldest in known.SkipLast(MostCopies - 1))
                File.Delete(oldest);
            return path;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Error, $"The old save could not be copied: {e.Message}");
            return null;
        }
    }
}
