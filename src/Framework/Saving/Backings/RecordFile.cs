using System.Text;
using Vantor.Engine;

namespace Vantor.Saving;

/// <summary>
/// One text on disk, and the one that was there before it. Whenever the program is killed, the last text that `Replace` reported
/// as written is there and whole. Any thread.
/// </summary>
public sealed class RecordFile(string path)
{
    /// <summary>How often a file is tried, with short waits between, since the game stands still meanwhile.</summary>
    const int Attempts = 6,
        RetryMillis = 30;

    static readonly UTF8Encoding Utf8WithMark = new(encoderShouldEmitUTF8Identifier: true);

    readonly Lock gate = new();

    string Previous => path + ".previous";
    string Next => path + ".new";

    /// <summary>
    /// Reads the text; null when there is none. Throws `IOException` when it is there but cannot be read, so that nobody takes
    /// it for damaged.
    /// </summary>
    public string? Read()
    {
        lock (gate)
        {
            var text = Read(path);
            if (text == null)
                SaveBacking.DebugLog($"Save file {path} not found.");
            return text;
        }
    }

    /// <summary>Reads the text before, as `Read` does.</summary>
    public string? ReadPrevious()
    {
        lock (gate)
            return Read(Previous);
    }

    static string? Read(string file)
    {
        string? text = null;
        try
        {
            Insist(() => text = File.ReadAllText(file, Encoding.UTF8));
        }
        catch (IOException e) when (e is FileNotFoundException or DirectoryNotFoundException)
        {
            // There is no such file.
        }
        return text;
    }

    /// <summary>
    /// Writes a text in place of the expected one. False when another one is there, or the disk refuses; then that one stays.
    /// </summary>
    public bool Replace(string? expected, string text)
    {
        lock (gate)
            try
            {
                if (Read() != expected)
                    return false;
                Insist(() => Write(text));
                return true;
            }
            catch (IOException e)
            {
                SaveBacking.DebugLog($"Saving to file {path} failed");
                EngineLog.Write(LogLevel.Error, $"The save could not be written: {e.Message}");
                return false;
            }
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

    /// <summary>
    /// Replaces a missing or damaged text by the previous one, and keeps the damaged file. False when
    /// there is none. Throws `IOException` when the disk refuses.
    /// </summary>
    public bool GoBack()
    {
        lock (gate)
        {
            var hasPrevious = Read(Previous) != null;
            if (File.Exists(path))
                Insist(() => File.Move(path, SaveCopies.NewDamagedFile()));
            if (hasPrevious)
                Insist(() => File.Move(Previous, path));
            return hasPrevious;
        }
    }

    /// <summary>Deletes both texts. The previous one goes first, or it would come back if only the newer one were deleted.</summary>
    public void Delete()
    {
        lock (gate)
            foreach (var file in (string[])[Previous, Next, path])
                if (File.Exists(file))
                    File.Delete(file);
    }

    /// <summary>
    /// Tries an access again when it fails, since a backup or a virus scanner may hold a file for a moment. Throws an
    /// `IOException` when that does not help.
    /// </summary>
    static void Insist(Action access)
    {
        for (var attempt = 1; ; attempt++)
            try
            {
                access();
                return;
            }
            catch (Exception e)
                when (e is UnauthorizedAccessException or (IOException and not (FileNotFoundException or DirectoryNotFoundException)))
            {
                if (attempt == Attempts)
                    throw new IOException(e.Message, e);
                Thread.Sleep(RetryMillis);
            }
    }
}
