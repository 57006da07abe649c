/*
 * Holds the replaceable factory that makes purchase results, and checks store items for tags.
 */
using Vantor.Engine;

namespace Vantor.Config;

public static class StoreItemUtil
{
    /// <summary>
    /// A fresh start puts the default factory back, so a custom one must be set again.
    /// </summary>
    static StoreItemUtil() => FreshStart.Add(() => PurchaseResultFactory = new DefaultPurchaseResultFactory());

    public static IPurchaseResultFactory PurchaseResultFactory { get; set; } = new DefaultPurchaseResultFactory();

    public static bool HasTag(this IStoreItem item, string tag) => item.Tags.Contains(tag);
}
