using Vantor.Engine;
using Vantor.Saving;

namespace Vantor.Config;

public static class StoreItemUtil
{
    static StoreItemUtil() => FreshStart.Add(() => PurchaseResultFactory = new DefaultPurchaseResultFactory());

    public static IPurchaseResultFactory PurchaseResultFactory { get; set; } = new DefaultPurchaseResultFactory();

    /// <summary>Confirms a sale once its goods are on the disk. Until then the store reports it at every start.</summary>
    public static void ConsumeOnceSaved(this IInAppPurchase product, ISaveGameBase game)
    {
        if (game.SaveNow())
            product.ConsumePurchase();
    }

    public static bool HasTag(this IStoreItem item, string tag) => item.Tags.Contains(tag);
}
