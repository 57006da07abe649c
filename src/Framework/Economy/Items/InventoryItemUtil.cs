using Vantor.Saving;

namespace Vantor.Config;

/// <summary>Where an item can be bought.</summary>
public static class InventoryItemUtil
{
    /// <summary>The preferred store item at a position; outside of the list the first or the last one.</summary>
    public static IStoreItem? GetStoreItemAtIndex(this IInventoryItem item, int index) =>
        item.PreferredStoreItems is { Length: > 0 } ids ? Store?.Get(ids[Math.Clamp(index, 0, ids.Length - 1)]) : null;

    public static IStoreItem? GetStoreItem(this IInventoryItem item, ISaveGameBase? saveGame) =>
        Sellers(item).FirstOrDefault(seller => seller.IsAvailable(saveGame));

    public static IStoreItem? GetStoreItemIncludingUnavailable(this IInventoryItem item, ISaveGameBase? saveGame) =>
        item.GetStoreItem(saveGame) ?? Sellers(item).FirstOrDefault();

    static IStoreItemDatabase? Store => ConfigManager.Instance.App?.Store;

    static IEnumerable<IStoreItem> Sellers(IInventoryItem item) =>
        item.PreferredStoreItems.Select(id => Store?.Get(id)).OfType<IStoreItem>();
}
