using System.Buffers;
using System.Collections.Concurrent;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Analytics;

public enum DiaryEntryKind
{
    Event,
    Property,
    Screen,
    Transaction,
    Counter,
}

/// <summary>
/// A line of the diary as it is read back. The number gives the order across all services and starts; the parameters are JSON.
/// </summary>
public sealed record DiaryEntry(long Number, string Service, DiaryEntryKind Kind, string Name, string Parameters);

/// <summary>
/// What the back ends would have sent, as JSON lines in "analytics/SERVICE.jsonl" of the data folder. Nothing leaves this device.
/// Any thread may add; a worker writes. What cannot be written is dropped.
/// </summary>
public static class EventDiary
{
    public const int MostBytes = 5 << 20;

    /// <summary>The size in bytes to which a full log is cut back, so that it is not rewritten for every line.</summary>
    const int BytesAfterTrim = MostBytes / 10 * 9;
    const string Extension = ".jsonl";
    static readonly TimeSpan WriteDelay = TimeSpan.FromSeconds(.25);
    static readonly JsonWriterOptions Readable = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    static readonly ConcurrentQueue<Line> Waiting = [];
    static readonly Lock Writing = new();
    static readonly Timer Worker = new(static _ => Flush());
    static int isWorkerDue;
    static long? lastNumber;

    sealed record Line(
        string Service,
        DateTime Time,
        DiaryEntryKind Kind,
        string Name,
        (string Key, object? Value)[] Parameters,
        string? User
    );

    static EventDiary()
    {
        AppDomain.CurrentDomain.ProcessExit += static (_, _) => Flush();
        FreshStart.Add(static () =>
        {
            lock (Writing)
            {
                Waiting.Clear();
                lastNumber = null;
            }
        });
    }

    public static string Folder => DataFolder.File("analytics");

    public static string FileOf(string service) => Path.Combine(Folder, service + Extension);

    public static void Add(string service, DiaryEntryKind kind, string name, (string, object?)[] parameters, string? user = null)
    {
        Waiting.Enqueue(new(service, Clock.DeviceNow, kind, name, parameters, user));
        if (Interlocked.Exchange(ref isWorkerDue, 1) == 0)
            Worker.Change(WriteDelay, Timeout.InfiniteTimeSpan);
    }

    /// <summary>Writes the lines that wait, on the calling thread.</summary>
    public static void Flush()
    {
        lock (Writing)
        {
            Volatile.Write(ref isWorkerDue, 0);
            if (Waiting.IsEmpty)
                return;
            if (lastNumber == null)
                OrDrop(static () => lastNumber = Files().Select(LastNumberIn).DefaultIfEmpty().Max());
            var texts = new Dictionary<string, ArrayBufferWriter<byte>>();
            for (var left = Waiting.Count; left > 0 && Waiting.TryDequeue(out var line); left--)
            {
                if (!texts.TryGetValue(line.Service, out var text))
                    texts[line.Service] = text = new();
                lastNumber = (lastNumber ?? 0) + 1;
                Format(line, lastNumber.Value, text);
            }
            foreach (var (service, text) in texts)
                OrDrop(() => Append(FileOf(service), text.WrittenSpan));
        }
    }

    /// <summary>Reads all entries, oldest first. Damaged lines are left out.</summary>
    public static List<DiaryEntry> Read()
    {
        lock (Writing)
        {
            Flush();
            return
            [
                .. Files()
                    .SelectMany(static file => File.ReadLines(file).Select(line => Parse(file, line)))
                    .OfType<DiaryEntry>()
                    .OrderBy(static entry => entry.Number),
            ];
        }
    }

    static string[] Files() => Directory.Exists(Folder) ? Directory.GetFiles(Folder, "*" + Extension) : [];

    static long LastNumberIn(string file) =>
        File.ReadLines(file).Reverse().Select(line => Parse(file, line)).FirstOrDefault(static entry => entry != null)?.Number ?? 0;

    static DiaryEntry? Parse(string file, string line)
    {
        try
        {
            using var json = JsonDocument.Parse(line);
            var root = json.RootElement;
            return new(
                root.GetProperty("n").GetInt64(),
                Path.GetFileNameWithoutExtension(file),
                Enum.Parse<DiaryEntryKind>(root.GetProperty("kind").ToString()),
                root.GetProperty("name").ToString(),
                root.GetProperty("parameters").GetRawText()
            );
        }
        catch (Exception e)
            when (e is JsonException or KeyNotFoundException or InvalidOperationException or FormatException or ArgumentException)
        {
            return null;
        }
    }

    static void Format(Line line, long number, ArrayBufferWriter<byte> text)
    {
        using (var json = new Utf8JsonWriter(text, Readable))
        {
            json.WriteStartObject();
            json.WriteNumber("n", number);
            json.WriteString("time", line.Time);
            if (line.User != null)
                json.WriteString("user", line.User);
            json.WriteString("kind", line.Kind.ToString());
            json.WriteString("name", Encoding.UTF8.GetBytes(line.Name));
            json.WriteStartObject("parameters");
            foreach (var (key, value) in line.Parameters)
            {
                json.WritePropertyName(Encoding.UTF8.GetBytes(key));
                Format(value, json);
            }
            json.WriteEndObject();
            json.WriteEndObject();
        }
        text.Write("\n"u8);
    }

    static void Format(object? value, Utf8JsonWriter json)
    {
        if (value is null)
            json.WriteNullValue();
        else if (value is bool flag)
            json.WriteBooleanValue(flag);
        else if (
            value is long or int or short or byte or ulong or uint or decimal
            || (value is float or double && double.IsFinite(Convert.ToDouble(value)))
        )
            json.WriteRawValue(value.ToStringInvariant()!);
        else
            // The text is written as bytes, which replaces half an emoji instead of throwing.
            json.WriteStringValue(Encoding.UTF8.GetBytes(value.ToStringInvariant() ?? ""));
    }

    static void Append(string path, ReadOnlySpan<byte> lines)
    {
        Directory.CreateDirectory(Folder);
        using (var file = new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.Read))
        {
            // A line that a power failure cut short must not swallow the next one.
            if (file.Length > 0 && file.Seek(-1, SeekOrigin.End) >= 0 && file.ReadByte() != '\n')
                file.WriteByte((byte)'\n');
            file.Write(lines);
            if (file.Length <= MostBytes)
                return;
        }
        var newest = File.ReadAllBytes(path).AsSpan()[^BytesAfterTrim..];
        SafeFile.Write(path, newest[(newest.IndexOf((byte)'\n') + 1)..]);
    }

    static void OrDrop(Action access)
    {
        try
        {
            access();
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // A diary that cannot be written is no reason to tell the player, or to log more on a full disk.
        }
    }
}
