using Vantor;
using Vantor.Saving;

namespace Halvik.Desktop;

/// Puts this computer's stand-ins for phones and outside companies behind the game's doors.
public static class OutsideWorld
{
    /// Without a cloud folder the game is kept on this device only.
    public static void Connect(string? cloudFolder = null, string? account = null)
    {
        DeviceIdentity.SignSaves();
        GameServices.Connect(new LocalGamePlatform());
        SaveDoors.SignIn = new LocalAccounts(account);
        if (cloudFolder == null)
            return;
        Directory.CreateDirectory(cloudFolder);
        SaveDoors.Cloud = new FolderCloud(cloudFolder);
        SaveDoors.Transfer = new FolderTransfer(Path.Combine(cloudFolder, "transfers"));
    }
}
