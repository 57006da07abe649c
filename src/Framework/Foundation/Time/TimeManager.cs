using Vantor.Engine;

namespace Vantor.Util;

/// Keeps the trusted times. Until a server answers there is only the wall clock as it was at the start.
public sealed class TimeManager
{
    public const string TimestampChangedNotification = "MVTimeManagerTimestampChanged";

    static TimeManager? instance;
    readonly long wallClock = CurrentTimeMillis(), reference = GetElapsedRealtime();

    static TimeManager() => FreshStart.Add(() => instance = null);

    public static TimeManager Instance => instance ??= new();

    public static long GetElapsedRealtime() => Clock.BootMilliseconds;
    public static long CurrentTimeMillis() => (Clock.DeviceNow - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerMillisecond;

    public bool HasServerTime() => false;
    public long CurrentTimeMillis(string? source) => wallClock + GetElapsedRealtime() - reference;
    public void StartNTPTimeUpdates() { }
    public void StopNTPTimeUpdates() { }
}
