using Vantor.Config.File;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>The game's own kinds of timed items.</summary>
public static class HalvikExpirableItems
{
    public const string DefaultLakeLicenseID = "minnetonkaLicense";
    public const string OneWeekTipSheetID = "tipSheet";
    public const string SubscriptionTipSheetID = "tipSheet90";
    public const string LargePurchaseMarkerID = "largePurchase";

    /// <summary>When the tip sheet expires: the later date of both kinds; the minimum date when there was none.</summary>
    public static DateTime GetTipSheetExpirationDate(this ExpirablesManager expirables) =>
        new[] { OneWeekTipSheetID, SubscriptionTipSheetID }.Max(expirables.EndOf);

    public static bool HasTipSheet(this ExpirablesManager expirables, DateTime referenceDate) =>
        expirables.GetTipSheetExpirationDate() > referenceDate;

    /// <summary>Whether the player has made a large purchase recently, and so is shown no offers for a while.</summary>
    public static bool HasMadeRecentLargePurchase(this ExpirablesManager expirables, DateTime referenceDate) =>
        expirables.EndOf(LargePurchaseMarkerID) > referenceDate;

    static DateTime EndOf(this ExpirablesManager expirables, string id) =>
        VeveduZoz.Instance.Expirables.Get(id) is { } item ? expirables.GetExpirationDate(item) : DateTime.MinValue;

    public static void Setup()
    {
        ExpirableItemDatabase.Kinds["date"] = (source, index) => new ExpireOnDayOfWeekItem(source, index);
        ExpirableItemDatabase.Kinds["timestamp"] = (source, index) => new ExpirationTimestampItem(source, index);
    }
}

/// <summary>An item that ends at midnight before the next such weekday.</summary>
public sealed class ExpireOnDayOfWeekItem(ItemSource source, int sortOrder) : ExpirableItem(source, sortOrder)
{
    public DayOfWeek BeginningOfWeek { get; } = source.Get("date", DayOfWeek.Thursday);

    public override DateTime CalculateExpirationDate(DateTime startDate) =>
        TimeUtil.GetNextDateOnDayOfWeek(startDate.Date, BeginningOfWeek);
}

/// <summary>An item that ends at the same moment for everybody.</summary>
public sealed class ExpirationTimestampItem(ItemSource source, int sortOrder) : ExpirableItem(source, sortOrder)
{
    public DateTime ExpirationDate { get; } = source.GetDateTime("timestamp", DateTime.MinValue, DateTime.MinValue);

    public override DateTime CalculateExpirationDate(DateTime startDate) => ExpirationDate;
}
