using Vantor;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Startup;
using Vantor.Util;

namespace Halvik.Desktop;

/// Puts this computer's stand-ins for phones and outside companies behind the game's doors.
public static class OutsideWorld
{
    /// Without a cloud folder the game is kept on this device only. The link and the notification are what the player came by.
    public static void Connect(string? cloudFolder = null, string? account = null, string? launchLink = null, string? notification = null, bool isTestDevice = false,
        IncentivizedAdResult ads = IncentivizedAdResult.Completed)
    {
        NativeBridge.Instance = new DesktopBridge(launchLink, notification, isTestDevice);
        FirebaseInitialization.Platform = new LocalPlatform();
        GameServices.Connect(new LocalGamePlatform());
        AdDoors.Network = new LocalAds(ads);
        SaveDoors.SignIn = new LocalAccounts(account);
        if (cloudFolder == null)
            return;
        Directory.CreateDirectory(cloudFolder);
        SaveDoors.Cloud = new FolderCloud(cloudFolder);
        SaveDoors.Transfer = new FolderTransfer(Path.Combine(cloudFolder, "transfers"));
    }
}
