using System.Text.Json;
using System.Text.Json.Serialization;
using Vantor.Engine;
using Vantor.Saving;

namespace Vantor.Util;

/// <summary>Holds the test settings of this device, and keeps whole sets of them in numbered slots.</summary>
public static class GameplayConfigurationConstantsManager
{
    /// <summary>The slot that the game starts with; -1 for none.</summary>
    public const string PlayerPrefsSaveSlotKey = "GameplayConfigurationConstantsSaveSlot";

    const string ValuesMember = "Values";
    const float SmallestTabletInches = 6.9f;

    static readonly JsonSerializerOptions AllValues = new()
    {
        IncludeFields = true,
        IgnoreReadOnlyProperties = true,
        NumberHandling = JsonNumberHandling.AllowNamedFloatingPointLiterals,
    };

    static GameplayConfigurationConstantsManager() => FreshStart.Add(static () => (Instance, Initialized) = (null, null));

    /// <summary>
    /// Called when the game has chosen its settings and nobody has read them yet, so that the command line can change them.
    /// </summary>
    public static event Action<IConstants>? Initialized;

    /// <summary>The settings; null until the game has chosen its own.</summary>
    public static IConstants? Instance { get; private set; }

    public interface IConstants
    {
        IConstants ResetToDefaults();

        /// <summary>Takes what a slot held; settings of another kind are replaced by the defaults.</summary>
        IConstants LoadFromInstance(IConstants loadedInstance);

        /// <summary>The time that the game goes by (UTC).</summary>
        DateTime Now { get; }

        /// <summary>Whether the game goes by the device's clock, moved by the offset, instead of the server's time.</summary>
        bool UseLocalTime { get; set; }
        float LocalTimeSecondsOffset { get; set; }

        /// <summary>Configuration values set by hand, by variable name.</summary>
        Dictionary<string, double> DesignConsoleValueOverrides { get; }

        /// <summary>The network that the game is made to believe in.</summary>
        Reachability? OverrideReachability { get; set; }
        bool TestGDPR { get; set; }
        bool UseTestIncentivizedVideoAdUnit { get; }
        bool LogLocalNotifications { get; set; }
    }

    /// <summary>Takes the slot's settings, or the defaults when it has none.</summary>
    public static T Initialize<T>(int slot)
        where T : IConstants, new()
    {
        var chosen = slot >= 0 && Read(slot, typeof(T)) is T kept ? kept : new T();
        Instance = chosen;
        Initialized?.Invoke(chosen);
        return chosen;
    }

    public static void ResetToDefaults() => Instance = Instance?.ResetToDefaults();

    /// <summary>Loads a slot. Null when it is empty or cannot be read; then the settings stay as they are.</summary>
    public static IConstants? LoadFile(int slot) =>
        Instance is { } current && Read(slot, current.GetType()) is { } kept ? Instance = current.LoadFromInstance(kept) : null;

    static IConstants? Read(int slot, Type type)
    {
        if (!GetSaveFileExists(slot))
            return null;
        try
        {
            using var file = File.OpenRead(PathOf(slot));
            var (name, members) = SaveContainer.Read(file);
            if (name != type.Name)
                throw new InvalidDataException($"It holds a {name}.");
            return (IConstants?)JsonSerializer.Deserialize(members[ValuesMember], type, AllValues);
        }
        catch (Exception e)
        {
            EngineLog.Write(LogLevel.Exception, $"The settings of slot {slot} cannot be read: {e}");
            return null;
        }
    }

    /// <summary>Saves the settings in a slot; -1 stands for the one in use. When there is none, nothing needs to be saved.</summary>
    public static bool SaveFile(int slot = -1)
    {
        if (Instance is not { } constants)
            return false;
        if (slot == -1 && (slot = Preferences.GetInt(PlayerPrefsSaveSlotKey, -1)) == -1)
            return true;
        return Try(() =>
        {
            using var stream = new MemoryStream();
            SaveContainer.Write(
                stream,
                constants.GetType().Name,
                [new(ValuesMember, JsonSerializer.SerializeToUtf8Bytes(constants, constants.GetType(), AllValues))]
            );
            SafeFile.Write(PathOf(slot), stream.ToArray());
        });
    }

    public static bool DeleteFile(int slot) => Try(() => File.Delete(PathOf(slot)));

    static bool Try(Action change)
    {
        try
        {
            change();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Exception, e.ToString());
            return false;
        }
    }

    public static bool GetSaveFileExists(int slot) => File.Exists(PathOf(slot));

    /// <summary>When a slot was saved, in local time; the smallest date when it is empty.</summary>
    public static DateTime GetSaveFileModificationTime(int slot) => GetSaveFileExists(slot) ? File.GetLastWriteTime(PathOf(slot)) : default;

    static string PathOf(int slot) => Path.Combine(ApplicationUtils.PersistentDataPath, $"GameplayConfigurationConstants{slot}");

    public static bool IsTablet => IsTabletScreen(Window.Width, Window.Height, Window.Dpi);

    public static bool IsTabletScreen(int width, int height, float dpi) =>
        MathF.Sqrt(width * width + height * height) / dpi >= SmallestTabletInches;
}
