using System.Text;
using Vantor.Engine;

namespace Vantor.Saving;

/// One text on disk, and the one that was there before it. Whenever the program is killed, the last text that `Replace` reported
/// as written is there and whole. Any thread.
public sealed class RecordFile(string path)
{
    static readonly UTF8Encoding Utf8WithMark = new(encoderShouldEmitUTF8Identifier: true);

    readonly Lock gate = new();

    string Previous => path + ".previous";
    string Next => path + ".new";

    /// Null when there is none. A file that the system does not let us read counts as an empty text, which no record is.
    public string? Read()
    {
        lock (gate)
            try
            {
                return File.ReadAllText(path, Encoding.UTF8);
            }
            catch (Exception e) when (e is FileNotFoundException or DirectoryNotFoundException)
            {
                SaveBacking.DebugLog($"Save file {path} not found.");
                return null;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                EngineLog.Write(LogLevel.Error, $"The save file cannot be read: {e.Message}");
                return "";
            }
    }

    /// True when the text is on the disk. False when the one there is not the expected one, or writing fails: that one stays then.
    public bool Replace(string? expected, string text)
    {
        lock (gate)
            return Read() == expected && Guard(() => Write(text));
    }

    void Write(string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using (var file = new FileStream(Next, FileMode.Create, FileAccess.Write, FileShare.None))
        {
            file.Write(Utf8WithMark.Preamble);
            file.Write(Utf8WithMark.GetBytes(text));
            file.Flush(flushToDisk: true);
        }
        if (File.Exists(path))
            File.Replace(Next, path, Previous, ignoreMetadataErrors: true);
        else
            File.Move(Next, path);
    }

    /// For a text that turned out to be useless: sets it aside and puts the previous one in its place. False when there is none.
    public bool GoBack()
    {
        lock (gate)
            return Guard(() =>
                {
                    if (File.Exists(Previous))
                        File.Replace(Previous, path, SaveCopies.NewFile("damaged"), ignoreMetadataErrors: true);
                    else if (File.Exists(path))
                        File.Move(path, SaveCopies.NewFile("damaged"));
                }) && File.Exists(path);
    }

    public void Delete()
    {
        lock (gate)
            foreach (var file in (string[])[path, Previous, Next])
                if (File.Exists(file))
                    File.Delete(file);
    }

    bool Guard(Action change)
    {
        try
        {
            change();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            SaveBacking.DebugLog($"Saving to file {path} failed");
            EngineLog.Write(LogLevel.Error, $"The save could not be written: {e.Message}");
            return false;
        }
    }
}
