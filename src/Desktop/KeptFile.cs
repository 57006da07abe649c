using System.Text.Json;
using Vantor.Engine;

namespace Halvik.Desktop;

/// <summary>
/// A record that a stand-in keeps as JSON in the data folder, with a second copy beside it for the day that the first is damaged.
/// </summary>
public sealed class KeptFile<T>(string name)
    where T : class, new()
{
    static readonly JsonSerializerOptions Format = new(JsonSerializerDefaults.Web)
    {
        WriteIndented = true,
        RespectNullableAnnotations = true,
        RespectRequiredConstructorParameters = true,
    };

    /// <summary>What valid JSON must also meet to count as undamaged.</summary>
    public Func<T, bool> IsSound { get; init; } = static _ => true;

    public string Path => DataFolder.File(name);
    string CopyPath => Path + ".copy";

    /// <summary>
    /// Reads the record; a damaged file is set aside. Throws `IOException` when a file is there but cannot be read, so that
    /// nobody writes over it.
    /// </summary>
    public T Read() => Read(Path) ?? Read(CopyPath) ?? new();

    /// <summary>Writes the record. False when it is not on the disk.</summary>
    public bool TryWrite(T record)
    {
        var bytes = JsonSerializer.SerializeToUtf8Bytes(record, Format);
        if (!TryWrite(Path, bytes))
            return false;
        TryWrite(CopyPath, bytes);
        return true;
    }

    T? Read(string path)
    {
        try
        {
            if (!File.Exists(path))
                return null;
            if (JsonSerializer.Deserialize<T>(File.ReadAllBytes(path), Format) is { } record && IsSound(record))
                return record;
        }
        catch (UnauthorizedAccessException e)
        {
            throw new IOException(e.Message, e);
        }
        catch (JsonException)
        {
            // A damaged file is set aside below.
        }
        SafeFile.SetAside(path);
        return null;
    }

    static bool TryWrite(string path, byte[] bytes)
    {
        try
        {
            SafeFile.Write(path, bytes);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"{path} cannot be written: {e.Message}");
            return false;
        }
    }
}
