namespace Vantor.Util;

/// <summary>
/// Stored dates that time something, against the present. A clock may once have been years ahead: dates from then must not lock
/// anything until they come. A day ahead is only another time zone, or a small mistake that passes by itself.
/// </summary>
public static class StoredDates
{
    static readonly TimeSpan Tolerance = TimeSpan.FromDays(1);

    public static bool IsAheadOf(this DateTime stored, DateTime now) => stored - now > Tolerance;

    /// <summary>The stored date, or `now` when that lies ahead.</summary>
    public static DateTime NotAfter(this DateTime stored, DateTime now) => stored.IsAheadOf(now) ? now : stored;

    /// <summary>Whether what is done once a day, and was last done on this one, is done for today.</summary>
    public static bool IsDoneFor(this DateOnly last, DateOnly today) => last.DayNumber - today.DayNumber is 0 or 1;

    public static bool IsDoneFor(this DateTime last, DateTime today) => DateOnly.FromDateTime(last).IsDoneFor(DateOnly.FromDateTime(today));
}
