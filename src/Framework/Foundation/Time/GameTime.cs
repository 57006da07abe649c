namespace Vantor.Util;

/// <summary>
/// The clock of all game rules (UTC). A server sets it, or the device's wall clock when none has answered after some seconds. From then on
/// it runs by the boot clock, which players cannot set. Until then it counts on from the last known time, on a new device from 1970.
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
