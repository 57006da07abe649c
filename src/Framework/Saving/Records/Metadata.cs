using Vantor.Engine;

namespace Vantor.Saving;

/// Who wrote a save, and when by their own clock. It is no part of the game: two saves that differ only here are the same.
public sealed class Metadata
{
    public DateTime SaveDate;
    public string SavingDeviceName = "";
    public int AppVersion;

    /// Older games must not load the save.
    public int MinAppVersion;
    [Optional] public string? SavingDeviceID;

    /// Set once at start-up.
    public static string DeviceNameAtLaunch { get; set; } = "Error, Uninitialized";
    public static string DeviceIDAtLaunch { get; set; } = "";

    static Metadata() => FreshStart.Add(() => (DeviceNameAtLaunch, DeviceIDAtLaunch) = ("Error, Uninitialized", ""));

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
