using System.Globalization;
using Vantor.Config.File;
using Vantor.Util;

namespace Halvik;

/// <summary>For one week, at one lake, one lure catches one species better than all others.</summary>
public sealed class WeeklyLakeBonus(ItemSource source, int sortOrder) : Item(source, sortOrder)
{
    public const string FishTextTagInReport = "{fishName}";
    public const string LureTextTagInReport = "{lureName}";

    Lake? lake;

    public string? LureID { get; } = source.GetText("lureID");

    /// <summary>The id of the species that the bonus is about.</summary>
    public string? AffectedFish { get; } = source.GetText("fishID");

    /// <summary>The attraction that the lure of the week has at least.</summary>
    public float IncreaseLureTo { get; } = source.Get("increaseTo", 0f);
    public float DecreaseOthersTo { get; } = source.Get("decreaseTo", 0f);

    public Lake? Lake => lake ??= VeveduZoz.Instance.Lakes.Get(ID[(ID.IndexOf('-') + 1)..]);

    public string ReportText
    {
        get
        {
            var text = Description;
            if (VeveduZoz.Instance.Fish.Get(AffectedFish) is { } fish)
                text = text.Replace(FishTextTagInReport, fish.Name);
            if (VeveduZoz.Instance.Inventory.Get(LureID) is { } lure)
                text = text.Replace(LureTextTagInReport, lure.Name);
            return text;
        }
    }

    protected override string GetDefaultID(ItemSource entry) =>
        WeeklyLakeBonusDatabase.IDForLake(entry.GetText("lakeID", "") ?? "", entry.Get(WeeklyLakeBonusDatabase.WeekKey, 0));
}

public sealed class WeeklyLakeBonusDatabase : ItemDatabase<WeeklyLakeBonus, WeeklyLakeBonus>
{
    public const DayOfWeek FirstDayOfWeeklyBonus = DayOfWeek.Thursday;
    internal const string WeekKey = "weekIndex";

    (string LakeID, DateTime Date, WeeklyLakeBonus? Bonus) lastAsked;
    DateTime lastCheck;
    int lastWeekReturned;

    /// <summary>How many weeks take turns.</summary>
    public int Weeks { get; }

    /// <summary>Reads the bonuses from a list of weeks, each of which is a list of bonuses.</summary>
    public WeeklyLakeBonusDatabase(List<object?>? weeks)
    {
        Weeks = weeks?.Count ?? 0;
        var bonuses = new List<object?>();
        var index = 0;
        foreach (var week in (weeks ?? []).OfType<List<object?>>())
        {
            foreach (var bonus in week.OfType<ObjectDictionary>())
            {
                bonus[WeekKey] = index;
                bonuses.Add(bonus);
            }
            index++;
        }
        Build(weeks == null ? null : bonuses);
    }

    public static string IDForLake(string lakeID, int weekIndex) => string.Create(CultureInfo.InvariantCulture, $"{weekIndex}-{lakeID}");

    public WeeklyLakeBonus? GetFromLake(string lakeID, DateTime date)
    {
        // The last answer is kept, because every fish asks in every frame.
        if (lakeID != lastAsked.LakeID || date != lastAsked.Date)
            lastAsked = (lakeID, date, Get(IDForLake(lakeID, GetWeekIndex(date))));
        return lastAsked.Bonus;
    }

    /// <summary>The number of the week in the list, drawn alike on all devices. It changes every Thursday and on 1 January.</summary>
    public int GetWeekIndex(DateTime date)
    {
        if (Weeks == 0)
            return 0;
        if (date == lastCheck)
            return lastWeekReturned;
        var week = CultureInfo.InvariantCulture.Calendar.GetWeekOfYear(date, CalendarWeekRule.FirstDay, FirstDayOfWeeklyBonus);
        lastCheck = date;
        return lastWeekReturned = new Random(week + date.Year * 52).Next(Weeks);
    }

    protected override WeeklyLakeBonus MakeItem(int index, string? type, ItemSource source) => new(source, index);
}
