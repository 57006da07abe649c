namespace Vantor.Util;

/// <summary>
/// The clock of all game rules (UTC). It does not follow the device's wall clock, which players can set:
/// before the first server time it is the estimated time of switching on plus the time since then, on a new device 1970.
/// </summary>
public static class GameTime
{
    public static DateTime Now => GameplayConfigurationConstantsManager.Instance?.Now ?? TimeUtil.BestGuessCurrentDateTime;

    /// <summary>
    /// The date for what will expire. While the time is not known, `Now` may lie in the past, and the device's clock counts when it is later.
    /// </summary>
    public static DateTime Latest =>
        KnownTime.IsMissing && !UsingDeviceTime && TimeUtil.DateByDevice is var device && device > Now ? device : Now;

    public static bool UsingDeviceTime => GameplayConfigurationConstantsManager.Instance?.UseLocalTime ?? false;
}
