using System.Text;
using Vantor.Engine;

namespace Vantor.Saving;

/// One text on disk, and the one before it. At any moment at least one of them is whole.
public sealed class RecordFile(string path)
{
    static readonly UTF8Encoding Utf8WithMark = new(encoderShouldEmitUTF8Identifier: true);

    readonly Lock gate = new();
    bool isUnreadable;

    string Previous => path + ".previous";
    string Next => path + ".new";

    /// Null when there is none; a file that the system does not let us read counts as an empty text.
    public string? Read()
    {
        lock (gate)
        {
            // Between the two steps of a write only the previous one is there.
            var text = ReadFile(File.Exists(path) ? path : Previous, out isUnreadable);
            return isUnreadable ? "" : text;
        }
    }

    public string? ReadPrevious()
    {
        lock (gate)
            return ReadFile(Previous, out _);
    }

    static string? ReadFile(string file, out bool isUnreadable)
    {
        isUnreadable = false;
        try
        {
            return File.ReadAllText(file, Encoding.UTF8);
        }
        catch (Exception e) when (e is FileNotFoundException or DirectoryNotFoundException)
        {
            SaveBacking.DebugLog($"Save file {file} not found.");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            SaveBacking.DebugLog($"Save file {file} cannot be read: {e.Message}");
            isUnreadable = true;
        }
        return null;
    }

    /// True when the text is on the disk. Otherwise the old one is.
    public bool Write(string text)
    {
        lock (gate)
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(path)!);
                using (var file = new FileStream(Next, FileMode.Create, FileAccess.Write, FileShare.None))
                {
                    file.Write(Utf8WithMark.Preamble);
                    file.Write(Utf8WithMark.GetBytes(text));
                    file.Flush(flushToDisk: true);
                }
                // What nobody could read may still be somebody's game.
                if (File.Exists(path))
                    File.Move(path, isUnreadable ? $"{path}.unreadable-{DateTime.UtcNow.Ticks}" : Previous, overwrite: true);
                File.Move(Next, path);
                isUnreadable = false;
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                SaveBacking.DebugLog($"Saving to file {path} failed");
                EngineLog.Write(LogLevel.Exception, e.ToString());
                return false;
            }
    }

    /// False when the text is no longer the expected one, or cannot be written; the old one stands then.
    public bool Replace(string? expected, string text)
    {
        lock (gate)
            return Read() == expected && Write(text);
    }

    public void Delete()
    {
        lock (gate)
            foreach (var file in (string[])[path, Previous, Next])
                if (File.Exists(file))
                    File.Delete(file);
    }
}
