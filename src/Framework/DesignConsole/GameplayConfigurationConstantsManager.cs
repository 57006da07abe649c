using Vantor.Engine;

namespace Vantor.Util;

/// Holds the test settings of this device; there are none until the design console installs them.
public static class GameplayConfigurationConstantsManager
{
    public static IConstants? Instance { get; set; }

    static GameplayConfigurationConstantsManager() => FreshStart.Add(() => Instance = null);

    public interface IConstants
    {
        /// The time that the game goes by (UTC).
        DateTime Now { get; }

        /// Go by the device's clock, moved by the offset, instead of the server-corrected one.
        bool UseLocalTime { get; set; }
        float LocalTimeSecondsOffset { get; set; }

        /// Configuration values set by hand, by variable name.
        Dictionary<string, double> DesignConsoleValueOverrides { get; }

        /// The network that the game is made to believe in.
        Reachability? OverrideReachability { get; set; }
        bool TestGDPR { get; }
        bool UseTestIncentivizedVideoAdUnit { get; }
        bool LogLocalNotifications { get; set; }
    }
}
