using Vantor.Engine;

namespace Halvik.Desktop;

/// <summary>The identity of this device, which stands in its data folder: another folder counts as another device.</summary>
static class DeviceIdentity
{
    static string? id;

    static DeviceIdentity() => FreshStart.Add(static () => id = null);

    /// <summary>The device's id, the same at every start, unless the data folder cannot be written.</summary>
    public static string Id => id ??= Read();

    static string Read()
    {
        var path = DataFolder.File("device-id");
        var made = Guid.NewGuid().ToString();
        try
        {
            if (File.Exists(path) && File.ReadAllText(path) is { Length: > 0 } known)
                return known;
            SafeFile.Write(path, made);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"The device's id cannot be kept: {e.Message}");
        }
        return made;
    }
}
