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
        GuessesKey = "guessedBootTimes",
        GuessedStartsKey = "guessedStarts",
        TotalPastSessionTimeKey = "totalPastSessionTime";

    const int MostGuesses = 20;

    /// <summary>Marks a start whose time was counted on from the last known one, as the device's clock was behind even that.</summary>
    const char CountedMark = '+';

    /// <summary>Saved dates are rounded, by less than this many milliseconds.</summary>
    const long Rounding = 1000;

    readonly long launch = TimeManager.GetElapsedRealtime();

    /// <summary>The clocks that stood in for a server's since the device was switched on, each up to the next one.</summary>
    readonly List<Guess> guesses = [];

    /// <summary>
    /// When the device was switched on by a clock that may be wrong, and since which uptime dates are written by it. The true moment
    /// tells how wrong they are.
    /// </summary>
    readonly record struct Guess(long Boot, long Since);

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
        if (launch < lastUptime || (!isSameBoot && Clock.BootID != null && !string.IsNullOrEmpty(bootID)))
            SetBootTime(Math.Min(BootTime + lastUptime, TimeManager.LatestMillis));
        if (!isSameBoot)
            Preferences.Delete(GuessesKey);
        foreach (var text in Preferences.GetText(GuessesKey)?.Split(' ') ?? [])
            if (text.Split('@') is [var boot, var since] && Parse(boot) is > 0 and var time)
                guesses.Add(new(time, Parse(since)));
        guesses.Add(new(BootTime, launch));
        guesses.Add(new(TimeByDevice(TimeManager.CurrentTimeMillis()) - launch, launch));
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

    /// <summary>
    /// The time by the device's clock, unless more is known from an earlier start: the exact time when the device has stayed on since, and
    /// else that it is later.
    /// </summary>
    public long TimeByDevice(long device)
    {
        var known = BootTime + TimeManager.GetElapsedRealtime();
        return isExact ? known : Math.Max(device, known);
    }

    /// <summary>Takes `TimeByDevice` for the time, and notes it as a guess.</summary>
    public long GuessTime(long device)
    {
        var (time, uptime) = (TimeByDevice(device), TimeManager.GetElapsedRealtime());
        guesses.Add(new(time - uptime, uptime));
        var starts = (Preferences.GetText(GuessedStartsKey) ?? "").Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var start = Invariant($"{time}") + (!isExact && time > device ? CountedMark : "");
        Preferences.SetText(GuessedStartsKey, string.Join(' ', starts.Append(start).TakeLast(MostGuesses)));
        Preferences.SetText(
            GuessesKey,
            string.Join(' ', guesses.TakeLast(MostGuesses).Select(static guess => Invariant($"{guess.Boot}@{guess.Since}")))
        );
        Preferences.SetText(BootIDKey, Clock.BootID ?? "");
        Preferences.Save();
        return time;
    }

    /// <summary>
    /// How much must be added to a date that was written by a guess; null for one from before the device was switched on. Where several
    /// clocks may have dated it, it was the one whose start lies nearest.
    /// </summary>
    public TimeSpan? ErrorOf(DateTime guess, DateTime now)
    {
        var (date, uptime) = (TimeUtil.ToMillisecondsSince1970(guess), TimeManager.GetElapsedRealtime());
        return guesses
            .Where(clock => date >= clock.Boot + clock.Since - Rounding && date <= clock.Boot + EndOf(clock.Since) + Rounding)
            .OrderBy(clock => date - clock.Boot - clock.Since)
            .Select(clock => (TimeSpan?)TimeSpan.FromMilliseconds(TimeUtil.ToMillisecondsSince1970(now) - uptime - clock.Boot))
            .FirstOrDefault();

        long EndOf(long since) => guesses.Select(static next => next.Since).Where(next => next > since).DefaultIfEmpty(uptime).Min();
    }

    /// <summary>
    /// Whether a date was only counted on from the last known time, as by the start that lies nearest before it. The device may have been
    /// off for days then.
    /// </summary>
    public static bool IsCounted(DateTime guess) =>
        (Preferences.GetText(GuessedStartsKey) ?? "")
            .Split(' ')
            .Where(start => TimeOf(start) <= TimeUtil.ToMillisecondsSince1970(guess) + Rounding)
            .MaxBy(TimeOf)
            ?.EndsWith(CountedMark) == true;

    static long TimeOf(string start) => Parse(start.TrimEnd(CountedMark));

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
