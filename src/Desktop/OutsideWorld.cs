namespace Halvik.Desktop;

/// <summary>What stands in for a phone or an outside company: how it is put behind its door, and the options that steer it.</summary>
public sealed record StandIn(Action<Options> Connect, params Option[] Options);

/// <summary>Puts this computer's stand-ins behind the game's doors.</summary>
public static class OutsideWorld
{
    /// <summary>All stand-ins, sorted by name.</summary>
    static readonly StandIn[] StandIns =
    [
        ClipboardSharing.StandIn,
        ConsoleOption.StandIn,
        DesktopBridge.StandIn,
        FolderCloud.StandIn,
        LevelOption.StandIn,
        LocalAccounts.StandIn,
        LocalAds.StandIn,
        LocalConsent.StandIn,
        LocalGamePlatform.StandIn,
        LocalOfferWall.StandIn,
        LocalPlatform.StandIn,
        LocalPushService.StandIn,
        LocalStore.StandIn,
        RemoteFile.StandIn,
        ServerConnection.StandIn,
    ];

    public static IEnumerable<Option> Options => StandIns.SelectMany(static standIn => standIn.Options);

    public static void Connect(Options options)
    {
        foreach (var standIn in StandIns)
            standIn.Connect(options);
    }
}
