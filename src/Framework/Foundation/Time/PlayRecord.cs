using System.Globalization;
using Vantor.Engine;
using static System.FormattableString;

namespace Vantor.Util;

/// <summary>
/// What the time service keeps from launch to launch: when the device was switched on, and how long the game was in the foreground.
/// </summary>
sealed class PlayRecord
{
    const string BootTimeKey = "bootTime",
        LastUptimeKey = "lastUptime",
        BootIDKey = "bootID",
        ExactBootIDKey = "bootTimeIsExactFor",
        TotalPastSessionTimeKey = "totalPastSessionTime";

    /// <summary>Ends the reading of a device whose clock was behind even the last known time, which was only counted on.</summary>
    const char CountedMark = '+';

    readonly long launch = TimeManager.GetElapsedRealtime();

    /// <summary>Names the time since the device was switched on, or only this run, when another one cannot be told to belong to it.</summary>
    readonly string boot = Clock.BootID ?? Guid.NewGuid().ToString();

    /// <summary>
    /// Whether `BootTime` is exact, as an earlier start since then has known the time. It is the earliest possible one otherwise.
    /// </summary>
    readonly bool isExact;
    long sessionStart,
        sessionEnd,
        pastSessions;
    bool fetchingAccurateTime;

    /// <summary>Where the time comes from that was told of last.</summary>
    string? source;

    public PlayRecord()
    {
        BootTime = Read(BootTimeKey);
        var (lastUptime, bootID) = (Read(LastUptimeKey), Preferences.GetText(BootIDKey));
        var isSameBoot = launch >= lastUptime && Clock.BootID == bootID;
        isExact = isSameBoot && Clock.BootID == Preferences.GetText(ExactBootIDKey);
        // The device was restarted, at the earliest right after the last known moment.
        if (launch < lastUptime || (!isSameBoot && Clock.BootID != null && bootID != ""))
            SetBootTime(Math.Min(BootTime + lastUptime, TimeManager.LatestMillis));
        pastSessions = Read(TotalPastSessionTimeKey);
        Zereze.Instance.OnPause += EndSession;
        Zereze.Instance.OnShutdown += EndSession;
        Zereze.Instance.OnResume += BeginSession;
        BeginSession();
    }

    public long BootTime { get; private set; }
    public long SinceLaunch => TimeManager.GetElapsedRealtime() - launch;
    public long CurrentSession => (IsPaused ? sessionEnd : TimeManager.GetElapsedRealtime()) - sessionStart;
    public long AllSessions => pastSessions + CurrentSession;

    bool IsPaused => sessionStart < sessionEnd;

    /// <summary>The time, counted on from the last known one. Unless `isExact`, it is later in truth.</summary>
    public long CountedTime => BootTime + TimeManager.GetElapsedRealtime();

    /// <summary>Whether the device's clock is behind even the time that was counted on.</summary>
    bool IsDeviceBehind => !isExact && CountedTime > TimeManager.CurrentTimeMillis();

    /// <summary>The time by the device's clock, unless more is known from an earlier start.</summary>
    public long TimeByDevice => isExact || IsDeviceBehind ? CountedTime : TimeManager.CurrentTimeMillis();

    /// <summary>
    /// What is kept with a date that may be wrong: how long the device has been on. That stays true whatever the clocks say, and tells
    /// the right date once the time is known.
    /// </summary>
    public string Reading => Invariant($"{boot}@{TimeManager.GetElapsedRealtime()}") + (IsDeviceBehind ? CountedMark : null);

    /// <summary>
    /// How long ago a reading was taken; null when there is none, or it is from another device or from before this one was switched on.
    /// </summary>
    public TimeSpan? TimeSince(string? reading) =>
        reading?.TrimEnd(CountedMark).Split('@') is [var where, var uptime] && where == boot
            ? TimeSpan.FromMilliseconds(TimeManager.GetElapsedRealtime() - Parse(uptime))
            : null;

    /// <summary>Whether dates were only counted on from the last known time. The device may have been off for days before.</summary>
    public static bool IsCounted(string? reading) => reading?.EndsWith(CountedMark) == true;

    public void NeedAccurateTime()
    {
        if (fetchingAccurateTime || TimeManager.Instance.IsTimeKnown)
            return;
        fetchingAccurateTime = true;
        NotificationCenter.DefaultCenter.AddObserver(GotServerTime, TimeManager.TimestampChangedNotification);
        TimeManager.Instance.StartNTPTimeUpdates();
        if (!fetchingAccurateTime)
            TimeManager.Instance.StopNTPTimeUpdates();
    }

    /// <summary>
    /// Tells of another time to go by. The first known one of this run ends the queries, and settles when the device was switched on.
    /// </summary>
    void GotServerTime(Notification note)
    {
        var before = source;
        source = TimeUtil.ServerSource;
        if (!TimeManager.Instance.IsTimeKnown)
        {
            if (source != before)
                NotificationCenter.DefaultCenter.PostNotification(TimeUtil.ServerTimeReceivedNotification);
            return;
        }
        fetchingAccurateTime = false;
        NotificationCenter.DefaultCenter.RemoveObserver(this, TimeManager.TimestampChangedNotification);
        TimeManager.Instance.StopNTPTimeUpdates();
        NotificationCenter.DefaultCenter.PostNotification(TimeUtil.ServerTimeReceivedNotification);
        SetBootTime(TimeUtil.CurrentTime - TimeManager.GetElapsedRealtime());
        Preferences.SetText(ExactBootIDKey, Clock.BootID ?? "");
    }

    void SetBootTime(long bootTime)
    {
        BootTime = bootTime;
        ThreadingUtil.Instance.RunOnEngineMainThread(() =>
        {
            Write(LastUptimeKey, TimeManager.GetElapsedRealtime());
            Write(BootTimeKey, BootTime);
            Preferences.SetText(BootIDKey, Clock.BootID ?? "");
            Preferences.Save();
        });
    }

    void BeginSession()
    {
        if (IsPaused)
            pastSessions += sessionEnd - sessionStart;
        sessionStart = TimeManager.GetElapsedRealtime();
    }

    /// <summary>
    /// Ends a session, at a pause or at the end of the program. Quitting while paused must not count the pause as played.
    /// </summary>
    void EndSession()
    {
        Write(LastUptimeKey, TimeManager.GetElapsedRealtime());
        if (!IsPaused)
            sessionEnd = TimeManager.GetElapsedRealtime();
        Write(TotalPastSessionTimeKey, AllSessions);
    }

    /// <summary>Reads a stored time or duration in milliseconds; 0 when it cannot be one.</summary>
    static long Read(string key) => Parse(Preferences.GetText(key));

    static long Parse(string? text) =>
        long.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var value) && value <= TimeManager.LatestMillis
            ? value
            : 0;

    static void Write(string key, long value) => Preferences.SetText(key, value.ToString(CultureInfo.InvariantCulture));
}
