using Vantor.Engine;
using Vantor.Saving;

namespace Vantor.Config;

public static class StoreItemUtil
{
    static StoreItemUtil() => FreshStart.Add(() => PurchaseResultFactory = new DefaultPurchaseResultFactory());

    public static IPurchaseResultFactory PurchaseResultFactory { get; set; } = new DefaultPurchaseResultFactory();

    /// <summary>A sale is confirmed only when its goods are on the disk; until then the store reports it at every start.</summary>
    public static void ConsumeOnceSaved(this IInAppPurchase product, ISaveGameBase game)
    {
        if (game.SaveLocally())
            product.ConsumePurchase();
    }

    public static bool HasTag(this IStoreItem item, string tag) => item.Tags.Contains(tag);
}
