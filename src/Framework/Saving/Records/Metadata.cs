using Vantor.Engine;
using Vantor.Orvane;

namespace Vantor.Saving;

/// <summary>
/// Who wrote a save, and when by their own clock. It is no part of the game: two saves that differ only here are the same.
/// </summary>
public sealed class Metadata
{
    public DateTime SaveDate;
    public string SavingDeviceName = "";
    public int AppVersion;

    /// <summary>The oldest version of the game that may load the save.</summary>
    public int MinAppVersion;

    [Optional]
    public string? SavingDeviceID;

    /// <summary>The name of the device, which is known once `SignSaves` was called.</summary>
    public static string DeviceNameAtLaunch { get; set; } = "Error, Uninitialized";
    public static string DeviceIDAtLaunch { get; set; } = "";

    static Metadata() => FreshStart.Add(() => (DeviceNameAtLaunch, DeviceIDAtLaunch) = ("Error, Uninitialized", ""));

    /// <summary>Lets saves say which device wrote them; called once at start-up.</summary>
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
        SaveDate = Clock.DeviceNow;
    }

    public override string ToString() =>
        $"[Metadata: SaveDate={SaveDate}, SavingDeviceName={SavingDeviceName}, SavidDeviceID={SavingDeviceID} AppVersion={AppVersion}, MinAppVersion={MinAppVersion}]";
}
