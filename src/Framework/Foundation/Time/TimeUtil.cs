using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// The time service: the current time, corrected by a server when one has answered, and how long the game has been played.
/// Times are milliseconds, since 1970 (UTC) where a date is meant.
/// </summary>
public static partial class TimeUtil
{
    public const string ServerTimeReceivedNotification = "MVServerTimeReceivedNotification";

    static readonly TimeSpan ToleratedClockError = TimeSpan.FromMinutes(5);
    static PlayRecord? record;

    static TimeUtil() => FreshStart.Add(() => record = null);

    internal static PlayRecord Record => record ??= new();

    /// <summary>Begins to count the time. The program calls it on the main thread, before requests on other threads ask for the time.</summary>
    public static void Begin() => _ = (TimeManager.Instance, Record);

    public static ITimeSource SharedTimeSource { get; } = new DefaultTimeSource();

    /// <summary>The time now. Without a server time this trusts the device's wall clock as it was when the game started.</summary>
    public static long CurrentTime => TimeManager.Instance.CurrentTimeMillis(ServerSource);
    public static DateTime CurrentDate => ConvertMillisecondsSince1970ToDateTime(CurrentTime);

    /// <summary>Whether there is a time to play by. It need not be right: the device's clock can have stood in for a server's.</summary>
    public static bool HasServerTime => TimeManager.Instance.HasServerTime();

    /// <summary>The time that `GameTime` goes by.</summary>
    public static DateTime BestGuessCurrentDateTime =>
        ConvertMillisecondsSince1970ToDateTime(
            ServerSource is { } source ? TimeManager.Instance.CurrentTimeMillis(source) : Record.CountedTime
        );

    /// <summary>The date by the device's clock, unless more is known from an earlier start.</summary>
    public static DateTime DateByDevice => ConvertMillisecondsSince1970ToDateTime(Record.TimeByDevice);

    /// <summary>When the device was switched on, as far as known.</summary>
    public static long BootTime => Record.BootTime;

    public static long AppRunningTime => Record.SinceLaunch;
    public static long AppCurrentSessionTime => Record.CurrentSession;
    public static long AppTotalSessionTime => Record.AllSessions;

    /// <summary>Asks time servers until one answers, unless a server time is already known.</summary>
    public static void NeedAccurateTime() => Record.NeedAccurateTime();

    /// <summary>
    /// Whether the device's clock is known to be wrong: the time is known, and they differ by more than five minutes.
    /// </summary>
    public static bool IsSystemClockDefinitelySetIncorrectly
    {
        get
        {
            if (!TimeManager.Instance.IsTimeKnown)
                return false;
            var (actual, device) = (CurrentDate, Clock.DeviceNow);
            if ((actual - device).Duration() <= ToleratedClockError)
                return false;
            EngineLog.Write(LogLevel.Info, $"actualCurrentDate = {actual:u}");
            EngineLog.Write(LogLevel.Info, $"deviceDate = {device:u}");
            EngineLog.Write(LogLevel.Info, $"Time Source = {ServerSource}");
            return true;
        }
    }

    internal static string? ServerSource => TimeManager.Instance.AnySourceForTimestampType(Timestamp.TimestampType.ServerTime);

    sealed class DefaultTimeSource : ITimeSource
    {
        public DateTime Now => GameTime.Now;
        public bool UsingDeviceTime => GameTime.UsingDeviceTime;
        public DateTime BestGuessCurrentDateTime => TimeUtil.BestGuessCurrentDateTime;
        public long AppCurrentSessionTime => TimeUtil.AppCurrentSessionTime;
        public long AppTotalSessionTime => TimeUtil.AppTotalSessionTime;
    }
}
