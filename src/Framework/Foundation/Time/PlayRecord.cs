using System.Globalization;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// What the time service keeps from launch to launch: when the device was switched on, and how long the game was in the foreground.
/// </summary>
sealed class PlayRecord
{
    const string BootTimeKey = "bootTime",
        LastUptimeKey = "lastUptime",
        TotalPastSessionTimeKey = "totalPastSessionTime";

    readonly long launch = TimeManager.GetElapsedRealtime();
    long sessionStart,
        sessionEnd,
        pastSessions;
    bool fetchingAccurateTime;

    public PlayRecord()
    {
        BootTime = Read(BootTimeKey);
        var lastUptime = Read(LastUptimeKey);
        // An uptime below the last known one means that the device was restarted, at the earliest right after that moment.
        if (launch < lastUptime)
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

    public void NeedAccurateTime()
    {
        if (fetchingAccurateTime || TimeManager.Instance.HasHeardServer)
            return;
        fetchingAccurateTime = true;
        NotificationCenter.DefaultCenter.AddObserver(GotServerTime, TimeManager.TimestampChangedNotification);
        TimeManager.Instance.StartNTPTimeUpdates();
        if (!fetchingAccurateTime)
            TimeManager.Instance.StopNTPTimeUpdates();
    }

    /// <summary>
    /// Takes the first server time of this run, which ends the queries and settles when the device was switched on. The
    /// device's own clock, when it stands in, does neither.
    /// </summary>
    void GotServerTime(Notification note)
    {
        if (!TimeManager.Instance.HasServerTime())
            return;
        if (!TimeManager.Instance.HasHeardServer)
        {
            if (note.UserInfo.Get<string>(TimeManager.TimestampSourceKey) == TimeManager.SourceTrustedDevice)
                NotificationCenter.DefaultCenter.PostNotification(TimeUtil.ServerTimeReceivedNotification);
            return;
        }
        fetchingAccurateTime = false;
        NotificationCenter.DefaultCenter.RemoveObserver(this, TimeManager.TimestampChangedNotification);
        TimeManager.Instance.StopNTPTimeUpdates();
        NotificationCenter.DefaultCenter.PostNotification(TimeUtil.ServerTimeReceivedNotification);
        SetBootTime(TimeUtil.CurrentTime - TimeManager.GetElapsedRealtime());
    }

    void SetBootTime(long bootTime)
    {
        BootTime = bootTime;
        ThreadingUtil.Instance.RunOnEngineMainThread(() =>
        {
            Write(LastUptimeKey, TimeManager.GetElapsedRealtime());
            Write(BootTimeKey, BootTime);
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
    static long Read(string key) =>
        long.TryParse(Preferences.GetText(key), NumberStyles.None, CultureInfo.InvariantCulture, out var value)
        && value <= TimeManager.LatestMillis
            ? value
            : 0;

    static void Write(string key, long value) => Preferences.SetText(key, value.ToString(CultureInfo.InvariantCulture));
}
