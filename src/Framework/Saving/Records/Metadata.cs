using Vantor.Engine;
using Vantor.Orvane;

namespace Vantor.Saving;

/// Who wrote a save, and when by their own clock. It is no part of the game: two saves that differ only here are the same.
public sealed class Metadata
{
    public DateTime SaveDate;
    public string SavingDeviceName = "";
    public int AppVersion;

    /// Older games must not load the save.
    public int MinAppVersion;

    [Optional]
    public string? SavingDeviceID;

    /// Known from `SignSaves` on.
    public static string DeviceNameAtLaunch { get; set; } = "Error, Uninitialized";
    public static string DeviceIDAtLaunch { get; set; } = "";

    static Metadata() => FreshStart.Add(() => (DeviceNameAtLaunch, DeviceIDAtLaunch) = ("Error, Uninitialized", ""));

    /// Called once at start-up: from now on saves say which device wrote them.
    public static void SignSaves() =>
        (DeviceNameAtLaunch, DeviceIDAtLaunch) = (
            App.DeviceName is "" or "<unknown>" ? App.DeviceModel : App.DeviceName,
            DeviceUID.GetStandardDeviceID()
        );

    public Metadata() { }

    public Metadata(int currentAppVersion, int currentMinAppVersion)
    {
        (AppVersion, MinAppVersion) = (currentAppVersion, currentMinAppVersion);
        (SavingDeviceName, SavingDeviceID) = (DeviceNameAtLaunch, DeviceIDAtLaunch);
        SaveDate = Clock.DeviceNow.ToLocalTime();
    }

    public override string ToString() =>
        $"[Metadata: SaveDate={SaveDate}, SavingDeviceName={SavingDeviceName}, SavidDeviceID={SavingDeviceID} AppVersion={AppVersion}, MinAppVersion={MinAppVersion}]";
}
