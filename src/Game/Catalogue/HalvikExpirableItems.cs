/*
 * Teaches the item database two kinds of timed item and answers whether a tip sheet is running.
 * `Setup` registers a factory for each kind under a name, so it has to run before items of these
 * kinds are built from the catalogue. The two classes differ in how the end is found: one counts
 * from the start date, the other ignores it.
 */
using Vantor.Config;
using Vantor.Config.File;
using Vantor.Util;

/// The game's own kinds of timed items.
public static class HalvikExpirableItems
{
    public const string DefaultLakeLicenseID = "minnetonkaLicense";
    public const string OneWeekTipSheetID = "tipSheet";
    public const string SubscriptionTipSheetID = "tipSheet90";
    public const string LargePurchaseMarkerID = "largePurchase";

    /// <summary>
    /// Either tip sheet is enough. An id the catalogue lacks counts as not active.
    /// </summary>
    public static bool HasTipSheet(SaveGame saveGame) =>
        new[] { OneWeekTipSheetID, SubscriptionTipSheetID }.Any(id => VeveduZoz.Instance.Expirables.Get(id)?.IsActive(saveGame) == true);

    public static void Setup()
    {
        ExpirableItemDatabase.Kinds["date"] = (source, index) => new ExpireOnDayOfWeekItem(source, index);
        ExpirableItemDatabase.Kinds["timestamp"] = (source, index) => new ExpirationTimestampItem(source, index);
    }
}

/// Ends at midnight before the next such weekday.
public sealed class ExpireOnDayOfWeekItem(ItemSource source, int sortOrder) : ExpirableItem(source, sortOrder)
{
    /// <summary>
    /// Thursday when the source names no day.
    /// </summary>
    public DayOfWeek BeginningOfWeek { get; } = source.Get("date", DayOfWeek.Thursday);

    public override DateTime CalculateExpirationDate(DateTime startDate) => TimeUtil.GetNextDateOnDayOfWeek(startDate.Date, BeginningOfWeek);
}

/// Ends at one moment for everybody.
public sealed class ExpirationTimestampItem(ItemSource source, int sortOrder) : ExpirableItem(source, sortOrder)
{
    public DateTime ExpirationDate { get; } = source.GetDateTime("timestamp", DateTime.MinValue, DateTime.MinValue);

    public override DateTime CalculateExpirationDate(DateTime startDate) => ExpirationDate;
}
