using Vantor.Engine;
using Vantor.Saving;

namespace Halvik.Desktop;

/// A device is a data folder.
public static class DeviceIdentity
{
    static string? inMemory;

    static DeviceIdentity() => FreshStart.Add(() => inMemory = null);

    /// The same at every start, unless the data folder cannot be written.
    public static string Id
    {
        get
        {
            var path = DataFolder.File("device-id");
            try
            {
                if (!File.Exists(path))
                    SafeFile.Write(path, Guid.NewGuid().ToString());
                return File.ReadAllText(path);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                return inMemory ??= Guid.NewGuid().ToString();
            }
        }
    }

    /// Saves say which device wrote them.
    public static void SignSaves() =>
        (Metadata.DeviceIDAtLaunch, Metadata.DeviceNameAtLaunch) = (Id, App.DeviceName is "" or "<unknown>" ? App.DeviceModel : App.DeviceName);
}
