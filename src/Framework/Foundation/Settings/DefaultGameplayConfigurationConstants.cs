/*
 * Stores the settings that `IConstants` asks for and derives the game's time from two of them,
 * while subclasses decide how to reset and how to take over loaded values. The manager saves these
 * properties as JSON by name, so renaming one loses its saved value.
 */
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>The test settings that any game has; a game adds its own tuning values.</summary>
public abstract class DefaultGameplayConfigurationConstants : GameplayConfigurationConstantsManager.IConstants
{
    public bool UseLocalTime { get; set; }
    /// <summary>
    /// Needs its `init`: the manager's JSON options skip properties without a setter.
    /// </summary>
    public Dictionary<string, double> DesignConsoleValueOverrides { get; init; } = [];
    public Reachability? OverrideReachability { get; set; }
    public bool TestGDPR { get; set; }
    public bool UseTestIncentivizedVideoAdUnit { get; set; }
    public float LocalTimeSecondsOffset { get; set; }
    public bool LogLocalNotifications { get; set; }
    public int RemoteConfigFetcherArtificialDelaySeconds { get; set; }

    public abstract GameplayConfigurationConstantsManager.IConstants ResetToDefaults();
    public abstract GameplayConfigurationConstantsManager.IConstants LoadFromInstance(
        GameplayConfigurationConstantsManager.IConstants loadedInstance
    );

    /// <summary>
    /// The offset counts only with `UseLocalTime`: 3600 then puts the game one hour ahead of the
    /// device.
    /// </summary>
    public virtual DateTime Now => UseLocalTime ? Clock.DeviceNow.AddSeconds(LocalTimeSecondsOffset) : TimeUtil.BestGuessCurrentDateTime;
}
