/*
 * Keeps named settings as text in memory, reads them from a JSON file on first use and writes them
 * back only in Save. The typed getters go through Find and the setters through Change, and both
 * hold Gate while they touch the shared dictionary. Numbers are stored in the invariant culture,
 * so the file reads the same under any regional setting.
 */
using System.Globalization;
using System.Text.Json;

namespace Vantor.Engine;

/// <summary>Small settings of this device, kept by name. Changes reach the disk at `Save`, at pause and when the game ends.</summary>
public static class Preferences
{
    static readonly Lock Gate = new();
    static SortedDictionary<string, string>? values;
    static bool changed;

    static string FilePath => DataFolder.File("preferences.json");

    public static string GetText(string name, string fallback = "") => Find(name) ?? fallback;

    /// <summary>
    /// Text that is no whole number counts as missing: a stored "2.5" gives the fallback.
    /// </summary>
    public static int GetInt(string name, int fallback = 0) =>
        int.TryParse(Find(name), NumberStyles.Integer, CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public static float GetFloat(string name, float fallback = 0) =>
        float.TryParse(Find(name), NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public static bool Has(string name) => Find(name) != null;

    public static void SetText(string name, string value) => Change(name, value);

    public static void SetInt(string name, int value) => Change(name, value.ToString(CultureInfo.InvariantCulture));

    public static void SetFloat(string name, float value) => Change(name, value.ToString("R", CultureInfo.InvariantCulture));

    public static void Delete(string name) => Change(name, null);

    public static void DeleteAll()
    {
        // The old values are dropped without being read, and the mark makes the next Save write
        // the empty set over the file.
        lock (Gate)
            (values, changed) = (new(StringComparer.Ordinal), true);
    }

    /// <summary>Writes to storage now.</summary>
    public static void Save()
    {
        lock (Gate)
        {
            if (!changed || values == null)
                return;
            try
            {
                Directory.CreateDirectory(DataFolder.Path);
                SafeFile.Write(FilePath, JsonSerializer.Serialize(values, new JsonSerializerOptions { WriteIndented = true }));
                // Reached only when the write succeeded; after a failure the mark stays, and the
                // next Save tries again.
                changed = false;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                EngineLog.Write(LogLevel.Warning, $"Preferences could not be saved: {e.Message}");
            }
        }
    }

    static string? Find(string name)
    {
        lock (Gate)
            return Values.GetValueOrDefault(name);
    }

    static void Change(string name, string? value)
    {
        lock (Gate)
        {
            // Setting an equal value or deleting an absent name (null equals null) leaves the mark
            // alone and spares a write.
            if (Values.GetValueOrDefault(name) == value)
                return;
            if (value == null)
                Values.Remove(name);
            else
                Values[name] = value;
            changed = true;
        }
    }

    /// <summary>
    /// Use it only while holding Gate, since the first access loads the file and assigns the field.
    /// </summary>
    static SortedDictionary<string, string> Values => values ??= Read();

    static SortedDictionary<string, string> Read()
    {
        try
        {
            // A file that holds just a JSON null counts as empty. The copy sorts the names by
            // ordinal order, which Save then keeps in the file.
            if (File.Exists(FilePath))
                return new(
                    JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllText(FilePath)) ?? [],
                    StringComparer.Ordinal
                );
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException)
        {
            EngineLog.Write(LogLevel.Warning, $"Preferences could not be read and start afresh: {e.Message}");
        }
        // An unreadable file stays on disk until a change is saved over it.
        return new(StringComparer.Ordinal);
    }

    /// <summary>
    /// Drops unsaved changes too; the next access reads the file again.
    /// </summary>
    internal static void Reset()
    {
        lock (Gate)
            (values, changed) = (null, false);
    }
}
