using Vantor.Config;
using Vantor.Orvane;

namespace Vantor.Analytics;

/// <summary>The back end of the engine's maker. Names stay as they are; catalogue items become their numbers.</summary>
public sealed class EngineAnalyticsAdapter : DiaryAnalytics
{
    public const string Service = "engine";

    public EngineAnalyticsAdapter()
        : base(Service, AnalyticsTarget.Engine) =>
        UserID = BackendUserID == 0 ? $"androidID:{DeviceUID.GetAndroidID()}" : $"userID:{BackendUserID}";

    /// <summary>Logs the service's own standard event for an achievement, which does not go through `AnalyticsManager`.</summary>
    public static void AchievementUnlocked(string achievementID) =>
        EventDiary.Add(Service, DiaryEntryKind.Event, "achievement_unlocked", [("achievement_id", achievementID)]);

    public override void LogTransaction(Product product, PurchaseReceipt? receipt) =>
        Write(
            DiaryEntryKind.Transaction,
            product.Definition.StoreSpecificID,
            ("amount", product.Metadata.LocalizedPrice),
            ("currency", product.Metadata.IsoCurrencyCode),
            ("receipt", receipt?.TransactionID)
        );

    protected override object FormatItem(IItem item) => item is Config.File.Item numbered ? numbered.NumericID : item.ID;
}
