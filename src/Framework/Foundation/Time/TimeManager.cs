using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// Keeps the trusted times. Each source is a pair: what time it was there, and what the boot clock read then.
/// From that any later moment follows, however the device's wall clock is turned. Any thread.
/// </summary>
public sealed class TimeManager
{
    public const string TimestampChangedNotification = "MVTimeManagerTimestampChanged";
    public const string TimestampSourceKey = "source";
    public const string SourceNTP = "ntp";
    public const string SourceWallClock = " wallClock";
    public const string SourceTrustedDevice = "trustedDevice";
    public const string FavoredTimestampSource = "analytics";

    static readonly string[] PublicServers = ["0.pool.ntp.org", "1.pool.ntp.org", "2.pool.ntp.org", "3.pool.ntp.org"];

    /// <summary>
    /// The latest date that is believed. Later ones, from a server or a file, are mistakes; and delays can be added to earlier
    /// ones without an overflow.
    /// </summary>
    public static readonly DateTime LatestDate = new(3000, 1, 1, 0, 0, 0, DateTimeKind.Utc);
    internal static readonly long LatestMillis = (LatestDate - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerMillisecond;

    /// <summary>The year that the game is from. A clock that says less was never set.</summary>
    public static readonly DateTime EarliestDate = new(2026, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    const long MillisOfADay = 86_400_000;
    static TimeManager? instance;
    static IReadOnlyList<string>? chosenServers;

    /// <summary>The lock of the manager. It must be taken before `referencesLock` where both are needed.</summary>
    readonly Lock managerLock = new();
    readonly Lock referencesLock = new();
    readonly OrderedDictionary<string, ReferenceTimestamp> references = [];
    readonly NtpSchedule schedule = new();
    SNTPClient? ntpClock;
    bool ntpClockRunning,
        stopNTPClock;

    readonly record struct ReferenceTimestamp(Timestamp ActualTimestamp, long ReferenceMillis);

    static TimeManager() => FreshStart.Add(() => (instance, chosenServers) = (null, null));

    TimeManager()
    {
        instance = this;
        SetActualTimestamp(Timestamp.NewCurrentWallClockTimestamp(), GetElapsedRealtime(), SourceWallClock);
    }

    public static TimeManager Instance => instance ?? new();

    /// <summary>Time servers as HOST or HOST:PORT, asked in turn. A run with a clock of its own asks none unless they are set.</summary>
    public static IReadOnlyList<string> TimeServers
    {
        get => chosenServers ?? (Clock.FollowsDevice ? PublicServers : []);
        set => chosenServers = value;
    }

    /// <summary>Milliseconds since the device was switched on.</summary>
    public static long GetElapsedRealtime() => Clock.BootMilliseconds;

    /// <summary>The device's wall clock.</summary>
    public static long CurrentTimeMillis() => Timestamp.NewCurrentWallClockTimestamp().TimestampMillis;

    /// <summary>The time now by a source.</summary>
    public long CurrentTimeMillis(string? source) =>
        ConvertElapsedRealtime(Timestamp.NewElapsedRealtimeTimestamp(), source).TimestampMillis;

    public void SetActualTimestamp(Timestamp actualTimestamp, long referenceTimestamp, string source)
    {
        lock (referencesLock)
        {
            if (source == SourceTrustedDevice && HasServerTime())
                return;
            references[source] = new ReferenceTimestamp(actualTimestamp, referenceTimestamp);
        }
        NotificationCenter.DefaultCenter.PostNotificationOnMainThread(
            TimestampChangedNotification,
            this,
            new() { [TimestampSourceKey] = source }
        );
    }

    /// <summary>Takes a server's time, in milliseconds since 1970, with the reading of the boot clock at which it was true.</summary>
    public void SetReceivedTimestampFromServer(long timeFromServer, long responseTimeFromClient, string source)
    {
        if (timeFromServer < 0 || timeFromServer > LatestMillis)
            Log.W("The source \"{0}\" gave no possible time: {1}", source, timeFromServer);
        else
            SetActualTimestamp(new Timestamp(timeFromServer, Timestamp.TimestampType.ServerTime), responseTimeFromClient, source);
    }

    /// <summary>Sets the server's time (UTC) as of this moment.</summary>
    public void SetServerTime(DateTime now, string source) =>
        SetReceivedTimestampFromServer(TimeUtil.ToMillisecondsSince1970(now), GetElapsedRealtime(), source);

    /// <summary>
    /// While no server has told the time, the likeliest one counts as if one had, so that there are days to play by. The first
    /// server that does takes its place.
    /// </summary>
    public void TrustDeviceClock() => SetServerTime(TimeUtil.DateByDevice, SourceTrustedDevice);

    /// <summary>
    /// Whether the time now is known, and not just likely: a time server has told it, or a game's server, which may be a friend's computer,
    /// and a time server or else the device's clock agrees with it within a day.
    /// </summary>
    public bool IsTimeKnown =>
        AnySourceForTimestampType(Timestamp.TimestampType.ServerTime) is { } source and not SourceTrustedDevice
        && TimeUtil.CurrentDate >= EarliestDate
        && (source != FavoredTimestampSource || Math.Abs(CurrentTimeMillis(source) - CurrentTimeMillis(SourceNTP)) <= MillisOfADay);

    public void RemoveTimestamp(string source)
    {
        lock (referencesLock)
            references.Remove(source);
    }

    public List<string> GetAllTimeSources()
    {
        lock (referencesLock)
            return [.. references.Keys];
    }

    public bool HasServerTime() => AnySourceForTimestampType(Timestamp.TimestampType.ServerTime) != null;

    /// <summary>The favoured source when it has that kind of time, otherwise the last one that has.</summary>
    public string? AnySourceForTimestampType(Timestamp.TimestampType type)
    {
        string? found = null;
        lock (referencesLock)
            foreach (var (source, reference) in references)
                if (reference.ActualTimestamp.TimeType == type && found != FavoredTimestampSource)
                    found = source;
        return found;
    }

    /// <summary>The source's time at a reading of the boot clock. An unknown source stands for the wall clock at the start.</summary>
    public Timestamp ConvertElapsedRealtime(Timestamp timestamp, string? source)
    {
        ReferenceTimestamp pair;
        lock (referencesLock)
            if ((source == null || !references.TryGetValue(source, out pair)) && !references.TryGetValue(SourceWallClock, out pair))
                return timestamp;
        return timestamp.Convert(pair.ReferenceMillis, pair.ActualTimestamp.TimestampMillis, pair.ActualTimestamp.TimeType);
    }

    /// <summary>
    /// Converts a time stamp to the server's time. While no server has told the time, a stamp of the boot clock becomes its
    /// distance from `currentTimestamp`, unless that is 0.
    /// </summary>
    public Timestamp ConvertAnyTimestamp(Timestamp timestamp, long currentTimestamp, string? source)
    {
        if (timestamp.TimeType != Timestamp.TimestampType.ElapsedRealtime)
            return timestamp;
        return currentTimestamp == 0 || HasServerTime()
            ? ConvertElapsedRealtime(timestamp, source)
            : timestamp.Convert(currentTimestamp, 0, Timestamp.TimestampType.TimeSinceNow);
    }

    /// <summary>Asks time servers again and again until stopped.</summary>
    public void StartNTPTimeUpdates()
    {
        lock (managerLock)
        {
            if (ntpClockRunning)
                return;
            ntpClockRunning = true;
            if (ntpClock == null)
            {
                ntpClock = new SNTPClient(TimeServers);
                ntpClock.QueryServerCompleted += NtpTimeUpdated;
            }
            ntpClock.QueryServerAsync();
        }
    }

    /// <summary>Stops the queries for good; a late answer is not used any more.</summary>
    public void StopNTPTimeUpdates()
    {
        lock (managerLock)
            stopNTPClock = true;
    }

    void NtpTimeUpdated(object? sender, QueryServerCompletedEventArgs result)
    {
        lock (managerLock)
        {
            if (stopNTPClock)
            {
                ntpClockRunning = false;
                return;
            }
            if (result is { Succeeded: true, Data: { } answer })
            {
                var serverNow = CurrentTimeMillis() + (long)(answer.LocalClockOffset * 1000);
                SetReceivedTimestampFromServer(serverNow, GetElapsedRealtime(), SourceNTP);
            }
#pragma warning disable RS0030 // The next question belongs to no frame: it is put from any thread, after a delay in real time.
            ThreadingUtil.Instance.RunOnBackgroundThread(AskAgain, schedule.NextDelay(result));
#pragma warning restore RS0030
        }
    }

    void AskAgain()
    {
        lock (managerLock)
            if (stopNTPClock)
                ntpClockRunning = false;
            else
                ntpClock?.QueryServerAsync();
    }
}
