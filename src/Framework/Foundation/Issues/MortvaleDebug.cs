using System.Text;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// Writes the lines of one category into its ring file: the last 100 KB survive restarts and can go with a support request.
/// </summary>
public sealed class MortvaleDebug
{
    public const int DefaultMaxBytes = 102_400;

    static readonly Dictionary<IssueManager.IssueType, MortvaleDebug> DebugObjects = [];

    readonly Lock gate = new();
    readonly IssueManager.IssueType category;
    readonly int maxBytes;
    CircularFileOutputStream? output;
    bool toldFailure;

    static MortvaleDebug() =>
        FreshStart.Add(() =>
        {
            CloseAllLogFiles();
            lock (DebugObjects)
                DebugObjects.Clear();
        });

    MortvaleDebug(IssueManager.IssueType category, int maxBytes) => (this.category, this.maxBytes) = (category, maxBytes);

    public static MortvaleDebug FindOrCreateDebug(IssueManager.IssueType category, int maxBytes = DefaultMaxBytes)
    {
        MortvaleDebug? debug;
        lock (DebugObjects)
        {
            if (DebugObjects.TryGetValue(category, out debug))
                return debug;
            DebugObjects[category] = debug = new(category, maxBytes);
        }
        debug.Write([]);
        return debug;
    }

    public static string FilePathForCategory(IssueManager.IssueType category) => DataFolder.File($"issue_raw_{category}.txt");

    public static string DeliverableFilePathForCategory(IssueManager.IssueType category) => DataFolder.File($"issue_{category}.txt");

    public static void Log(IssueManager.IssueType category, string message) => FindOrCreateDebug(category).AddMessage(message);

    /// <summary>Writes a message. Its further lines are indented; a closed file is opened again.</summary>
    public void AddMessage(string message)
    {
        var prefix = $"{Clock.DeviceNow.ToLocalTime():G} - ";
        var text = message.TrimEnd('\n').Replace("\n", "\n" + new string(' ', prefix.Length));
        var line = Encoding.UTF8.GetBytes($"{prefix}{text}\n");
        Write(line);
    }

    public static void CloseAllLogFiles()
    {
        MortvaleDebug[] all;
        lock (DebugObjects)
            all = [.. DebugObjects.Values];
        foreach (var debug in all)
            debug.Close();
    }

    public void Close()
    {
        lock (gate)
            output?.Close();
    }

    public static void Discard(IssueManager.IssueType category, bool deleteFile)
    {
        MortvaleDebug? debug;
        lock (DebugObjects)
            if (!DebugObjects.Remove(category, out debug))
                return;
        debug.Close();
        if (deleteFile)
            File.Delete(FilePathForCategory(category));
    }

    /// <summary>Copies the ring, oldest line first, into the plain file that a support request takes along.</summary>
    public static void PrepareDeliverableFile(IssueManager.IssueType category)
    {
        MortvaleDebug? debug;
        lock (DebugObjects)
            if (!DebugObjects.TryGetValue(category, out debug))
                return;
        lock (debug.gate)
        {
            debug.output?.Close();
            // The ring may have been deleted; then an older copy must not pass for this one.
            if (new FileInfo(FilePathForCategory(category)) is not { Exists: true, Length: > 0 })
            {
                File.Delete(DeliverableFilePathForCategory(category));
                return;
            }
            using var ring = new CircularFileInputStream(FilePathForCategory(category));
            var content = new byte[ring.Size];
            ring.Read(content);
            File.WriteAllBytes(DeliverableFilePathForCategory(category), content);
        }
    }

    void Write(ReadOnlySpan<byte> bytes)
    {
        try
        {
            lock (gate)
            {
                if (output is not { CanWrite: true })
                    output = new CircularFileOutputStream(FilePathForCategory(category), maxBytes);
                output.Write(bytes);
            }
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // A full disk must not stop the game. It is logged only once, since that line may come back to this very log.
            if (toldFailure)
                return;
            toldFailure = true;
            EngineLog.Write(LogLevel.Warning, $"The issue log {category} cannot be written: {e.Message}");
        }
    }
}
