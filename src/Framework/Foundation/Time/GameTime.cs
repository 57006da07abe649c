namespace Vantor.Util;

/// <summary>
/// The clock of all game rules (UTC). It does not follow the device's wall clock, which players can set:
/// before the first server time it is the estimated time of switching on plus the time since then, on a new device 1970.
/// </summary>
public static class GameTime
{
    public static DateTime Now => GameplayConfigurationConstantsManager.Instance?.Now ?? TimeUtil.BestGuessCurrentDateTime;

    /// <summary>The date for what is granted at a start's first moments too, when `Now` still lies in the past or in 1970.</summary>
    public static DateTime Likely => UsingDeviceTime || TimeUtil.HasServerTime ? Now : TimeUtil.LikelyDate;

    public static bool UsingDeviceTime => GameplayConfigurationConstantsManager.Instance?.UseLocalTime ?? false;
}
