using System.Globalization;
using Vantor.Config;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// One visit of the shark, in local wall-clock time; the end no longer belongs to it. A location below 0 only keeps other
/// visits off that day.
/// </summary>
public sealed record SharkAttackInfo(DateTime Start, DateTime End, int LocationIndex)
{
    public bool IsActive(DateTime localTime) => Start <= localTime && End > localTime;

    /// <summary>Reads a visit, written "DATE" or "DATE;FROM;TO;LOCATION" with times of that day.</summary>
    public static SharkAttackInfo? Parse(string? text)
    {
        var parts = text?.Split(';') ?? [];
        if (
            parts.Length is not (1 or 4)
            || !DateTime.TryParse(parts[0], CultureInfo.InvariantCulture, DateTimeStyles.AssumeLocal, out var date)
        )
            return null;
        if (parts.Length == 1)
            return new(date, date, -1);
        return
            TimeSpan.TryParse(parts[1], CultureInfo.InvariantCulture, out var from)
            && TimeSpan.TryParse(parts[2], CultureInfo.InvariantCulture, out var to)
            && int.TryParse(parts[3], NumberStyles.None, CultureInfo.InvariantCulture, out var location)
            && from >= TimeSpan.Zero
            && from <= to
            && to <= SharkCalendar.Day
            && location < SharkCalendar.LocationsInSharkLake
            ? new(date + from, date + to, location)
            : null;
    }
}

/// <summary>
/// When the shark visits which place of the sea. Every device works out the same: each week, from Sunday to Saturday, has a
/// day of its own draws, Saturday always, and whatever the catalogue sets. All times are local.
/// </summary>
public sealed class SharkCalendar
{
    public const int LocationsInSharkLake = 3;
    public static readonly TimeSpan Day = TimeSpan.FromDays(1);
    static readonly DateTime ReferenceSunday = new(2018, 11, 11);

    readonly Dictionary<DateTime, List<SharkAttackInfo>> weeks = [];

    static DateTime SundayOf(DateTime time) => time.Date.AddDays(-(int)time.DayOfWeek);

    static int GetWeekIndex(DateTime date) => (int)(date - ReferenceSunday).TotalDays / 7;

    public List<SharkAttackInfo> GetSharkAttacksInWeek(DateTime localTime)
    {
        var sunday = SundayOf(localTime);
        if (!weeks.TryGetValue(sunday, out var attacks))
            weeks[sunday] = attacks = MakeWeek(sunday);
        return attacks;
    }

    /// <summary>Where the shark is at a time; -1 while it is nowhere.</summary>
    public int GetLocation(DateTime localTime) =>
        GetSharkAttacksInWeek(localTime).Find(attack => attack.IsActive(localTime))?.LocationIndex ?? -1;

    public SharkAttackInfo GetNextAttack(DateTime localTime) =>
        GetSharkAttacksInWeek(localTime).Find(attack => attack.Start > localTime)
        ?? GetSharkAttacksInWeek(SundayOf(localTime).AddDays(7))[0];

    static List<SharkAttackInfo> MakeWeek(DateTime sunday)
    {
        var week = GetWeekIndex(sunday);
        var saturday = sunday.AddDays(6);
        var attacks = new List<SharkAttackInfo> { new(saturday, saturday + Day, Math.Abs(week % LocationsInSharkLake)) };
        var randomDays = Math.Clamp(VeveduZoz.Instance.GetIntValue("SharkAttack.RandomDays", null, 2), 0, 6);

        var draws = new Random(week);
        _ = draws.NextLong();
        var days = Enumerable.Range(0, 7).ToShuffledList(draws);
        // An own generator with a fixed seed, so that the visits are equally long on every device.
        var lengths = Enumerable.Range(0, randomDays).ToShuffledList(new Random(week));
        var set = SetByCatalogue().Where(attack => SundayOf(attack.Start) == sunday).ToList();
        days.RemoveAll(day => day == (int)DayOfWeek.Saturday || set.Exists(attack => (int)attack.Start.DayOfWeek == day));
        var visits = set.Where(attack => attack.LocationIndex >= 0).ToList();
        attacks.AddRange(visits);
        days = [.. days.Take(Math.Max(0, Math.Min(days.Count, randomDays) - visits.Count))];
        for (var i = 0; i < days.Count; i++)
            attacks.Add(RandomAttack(sunday.AddDays(days[i]), DurationOf(lengths[i], defaultHours: 6 * (i + 1)), lengths[i], draws));
        attacks.Sort((a, b) => a.Start.CompareTo(b.Start));
        return attacks;
    }

    static IEnumerable<SharkAttackInfo> SetByCatalogue()
    {
        for (var i = 0; VeveduZoz.Instance.DefinesValue($"SharkAttack.OverrideDates.D{i}"); i++)
            if (SharkAttackInfo.Parse(VeveduZoz.Instance.GetStringValue($"SharkAttack.OverrideDates.D{i}", null, null)) is { } attack)
                yield return attack;
    }

    static TimeSpan DurationOf(int length, int defaultHours)
    {
        var text = VeveduZoz.Instance.GetStringValue($"SharkAttack.Duration.D{length}", null, null);
        var duration =
            TimeSpan.TryParse(text, CultureInfo.InvariantCulture, out var set) && set >= TimeSpan.Zero
                ? set
                : TimeSpan.FromHours(defaultHours);
        return duration > Day ? Day : duration;
    }

    static SharkAttackInfo RandomAttack(DateTime day, TimeSpan duration, int length, Random draws)
    {
        var hours = (int)Math.Ceiling(duration.TotalHours);
        var earliest = Math.Clamp(
            VeveduZoz.Instance.GetIntValue($"SharkAttack.MinStartHour.H{length}", null, 18 - hours),
            Math.Max(0, 18 - hours),
            24 - hours
        );
        var start = day.AddHours(draws.Next(earliest, Math.Max(earliest + 1, 24 - hours)));
        return new(start, start + duration, start.DayOfYear % LocationsInSharkLake);
    }
}
