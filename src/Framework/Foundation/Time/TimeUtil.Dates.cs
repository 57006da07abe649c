using System.Text;

namespace Vantor.Util;

/// <summary>Dates, weekdays and the texts of durations.</summary>
public static partial class TimeUtil
{
    public static DateTime ConvertMillisecondsSince1970ToDateTime(long milliseconds) =>
        DateTime.UnixEpoch.AddTicks(milliseconds * TimeSpan.TicksPerMillisecond);

    public static DateTime ConvertSecondsSince1970ToDateTime(double seconds) =>
        ConvertMillisecondsSince1970ToDateTime(checked((long)Math.Round(seconds * 1000, MidpointRounding.AwayFromZero)));

    /// <summary>A date in whole milliseconds since 1970. It is taken as UTC, however it is marked.</summary>
    public static long ToMillisecondsSince1970(DateTime date) => (date - DateTime.UnixEpoch).Ticks / TimeSpan.TicksPerMillisecond;

    /// <summary>A date in seconds since 1970. One that is not marked as UTC counts as local time.</summary>
    public static double ToSecondsSince1970(DateTime date) => (date.ToUniversalTime() - DateTime.UnixEpoch).TotalSeconds;

    /// <summary>The next date on a day of the week, 1 to 7 days later.</summary>
    public static DateTime GetNextDateOnDayOfWeek(DateTime referenceDate, DayOfWeek day)
    {
        var days = day - referenceDate.DayOfWeek;
        return referenceDate.AddDays(days < 1 ? days + 7 : days);
    }

    /// <summary>The last date on a day of the week: the same day or up to 6 days earlier.</summary>
    public static DateTime GetLastDateOnDayOfWeek(DateTime referenceDate, DayOfWeek day)
    {
        var days = day - referenceDate.DayOfWeek;
        return referenceDate.AddDays(days > 0 ? days - 7 : days);
    }

    /// <summary>Rounds a date down to a whole multiple of the span.</summary>
    public static DateTime Truncate(DateTime dateTime, TimeSpan span) =>
        span == TimeSpan.Zero ? dateTime : dateTime.AddTicks(-(dateTime.Ticks % span.Ticks));

    /// <summary>
    /// Cuts a duration to its largest units (hours, minutes, seconds) and tells whether that differs from what is displayed.
    /// </summary>
    public static bool UpdateTimespanUnits(TimeSpan duration, int unitsToDisplay, ref TimeSpan displayedTimespan)
    {
        var left = Math.Clamp(unitsToDisplay, 1, 3);
        var cut = TimeSpan.Zero;
        if (duration.TotalHours >= 1)
        {
            cut += TimeSpan.FromHours((int)duration.TotalHours);
            left--;
        }
        if (left > 0 && duration.TotalMinutes >= 1)
        {
            cut += TimeSpan.FromMinutes(duration.Minutes);
            left--;
        }
        if (left > 0)
            cut += TimeSpan.FromSeconds(duration.Seconds);
        var changed = cut != displayedTimespan;
        displayedTimespan = cut;
        return changed;
    }

    /// <summary>
    /// A duration as a text such as "1d 02h 03m": at most so many units, beginning with the largest that is not 0. Further
    /// units that are 0 appear only between others, unless the smallest are wanted too.
    /// </summary>
    public static string StringFromTimespan(TimeSpan duration, int unitsToDisplay, bool showSmallestEmptyUnits = false)
    {
        var left = Math.Clamp(unitsToDisplay, 1, 4);
        var text = new StringBuilder();
        var (hours, minutes, seconds) = (duration.Hours, duration.Minutes, duration.Seconds);
        if (duration.TotalDays >= 1)
            Append(duration.Days, 'd');
        if (
            duration.TotalHours >= 1
            && (showSmallestEmptyUnits || hours >= 1 || (left >= 2 && minutes >= 1) || (left >= 3 && seconds >= 1))
        )
            Append(hours, 'h');
        if (duration.TotalMinutes >= 1 && (showSmallestEmptyUnits || minutes >= 1 || (left >= 2 && seconds >= 1)))
            Append(minutes, 'm');
        if (showSmallestEmptyUnits || seconds >= 1)
            Append(seconds, 's');
        return text.Length == 0 ? "0s" : text.ToString();

        void Append(int number, char unit)
        {
            if (left-- <= 0)
                return;
            if (text.Length > 0)
                text.Append(' ').Append($"{number:D2}");
            else
                text.Append(number);
            text.Append(unit);
        }
    }

    /// <summary>A duration as a text such as "01:02:03.456", with hours only when there are any.</summary>
    public static string TimeTextFromMilliseconds(long milliseconds)
    {
        var (minutes, seconds) = (milliseconds / 60_000 % 60, milliseconds / 1000 % 60);
        var hours = milliseconds >= 3_600_000 ? $"{milliseconds / 3_600_000:D2}:" : "";
        return $"{hours}{minutes:D2}:{seconds:D2}.{milliseconds % 1000:D3}";
    }
}
