using Vantor.Config;
using Vantor.Engine;
using Vantor.Saving;

namespace Vantor.Analytics;

/// What the framework tells about how the game is played. Nothing leaves this device: it goes to the log.
public static class VantorAnalyticsEvents
{
    public static void CurrencyGained(CurrencyType type, string source, Currency.CurrencySourceType sourceType, int amount)
    {
        var name = sourceType switch
        {
            Currency.CurrencySourceType.Purchased => "Purchased",
            Currency.CurrencySourceType.Withdrawn => "from Trust",
            Currency.CurrencySourceType.EarnedFromPromoCode => "from Promo",
            Currency.CurrencySourceType.EarnedInGame => "Earned",
            _ => null,
        };
        if (name != null)
            Write($"{type} Currency {name}", source, amount);
    }

    public static void CurrencySpent(CurrencyType type, string source, int amount) => Write($"{type} Currency Spent", source, amount);

    public static void CurrencyFromAds(CurrencyType type, int amount) => Write($"{type} Currency from Ads", "Unknown", amount);

    public static void PromoCodeRedeemed(TransactionData transaction, string category) =>
        Write("Code Redeemed", $"{transaction.Identifier} ({category})", 1);

    public static void StoreItemPurchased(IStoreItem item, int quantity) => Write("Store Item Purchased", item.ID, quantity);

    /// A property of the player, not an event.
    public static void SetCurrency(CurrencyType type, int amount) { }

    static void Write(string name, string what, int amount) => EngineLog.Write(LogLevel.Info, $"Analytics: {name}: {what}, {amount}");
}
