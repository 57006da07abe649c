using System.Globalization;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>A time in milliseconds with its kind and the boot-clock reading it stems from (0 when there is none).</summary>
public readonly record struct Timestamp
{
    public enum TimestampType
    {
        ServerTime = 1,
        WallClockTime,
        TimeSinceNow,
        ElapsedRealtime,
    }

    /// <summary>
    /// The milliseconds: since 1970 (UTC) for server and wall clock, since switching on for the boot clock, before now for
    /// `TimeSinceNow`.
    /// </summary>
    public readonly long TimestampMillis;
    public readonly TimestampType TimeType;
    public readonly long ElapsedRealtimeTimestamp;

    public Timestamp(long timestamp, TimestampType timeType)
        : this(timestamp, 0, timeType) { }

    public Timestamp(long timestamp, long elapsedRealtimeTimestamp, TimestampType timeType)
    {
        TimestampMillis = timestamp;
        TimeType = timeType;
        ElapsedRealtimeTimestamp = timeType == TimestampType.ElapsedRealtime ? timestamp : elapsedRealtimeTimestamp;
    }

    public static Timestamp NewElapsedRealtimeTimestamp() => new(Clock.BootMilliseconds, TimestampType.ElapsedRealtime);

    public static Timestamp NewCurrentWallClockTimestamp() =>
        new((long)(Clock.DeviceNow - DateTime.UnixEpoch).TotalMilliseconds, TimestampType.WallClockTime);

    /// <summary>
    /// Converts a stamp of the boot clock to another clock, which showed `actualTimestamp` when the boot clock read `referenceTimestamp`.
    /// </summary>
    public Timestamp Convert(long referenceTimestamp, long actualTimestamp, TimestampType newTimeType)
    {
        if (TimeType != TimestampType.ElapsedRealtime)
        {
            Log.TagW(nameof(Timestamp), "Attempt to covert non-ElapsedRealtime timestamp");
            return this;
        }
        var millis =
            newTimeType == TimestampType.TimeSinceNow
                ? referenceTimestamp - TimestampMillis
                : TimestampMillis - referenceTimestamp + actualTimestamp;
        return new Timestamp(millis, TimestampMillis, newTimeType);
    }

    public long Check() => TimestampMillis / 1000 + (int)TimeType;

    public override int GetHashCode() => unchecked((int)(TimestampMillis / 1000) + (int)TimeType);

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"Timestamp: {TimestampMillis} - {TimeType}");
}
