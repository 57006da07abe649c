using Vantor.Config;

/// <summary>The lures of the shop as they stand for a player.</summary>
public sealed class LureShelf(SaveGame saveGame, IEnumerable<HalvikStoreItemBundle> bundles)
{
    readonly ILookup<string?, HalvikStoreItemBundle> sellers = bundles.ToLookup(static bundle => bundle.PrimaryInventoryItem);

    /// <summary>
    /// Owned ones first, then by level, then as in the catalogue. An owned lure stays on the shelf when it is sold no more.
    /// </summary>
    public Lure[] Sorted()
    {
        var catalogue = VeveduZoz.Instance.Inventory;
        var sold = sellers.Select(group => catalogue.Get<Lure>(group.Key)).OfType<Lure>();
        return
        [
            .. sold.Union(catalogue.GetItems<Lure>().Where(Owns))
                .OrderByDescending(Owns)
                .ThenBy(lure => sellers[lure.ID].FirstOrDefault()?.UnlockLevel ?? 0),
        ];
    }

    public bool Owns(Lure lure) => saveGame.Inventory.OwnAny(lure.ID);

    public bool EverOwned(Lure lure) =>
        Owns(lure) || saveGame.GameData.Inventory.GetEarned(lure.ID) > 0 || saveGame.Transactions.GetInventory(lure.ID) > 0;

    /// <summary>The first bundle that the player may buy, else the first at all; null when there is none.</summary>
    public HalvikStoreItemBundle? SellerOf(Lure lure) =>
        sellers[lure.ID].FirstOrDefault(seller => seller.IsAvailable(saveGame)) ?? sellers[lure.ID].FirstOrDefault();

    /// <summary>The lowest level above the player's at which a bundle of it opens.</summary>
    public int? UnlockLevelOf(Lure lure) =>
        sellers[lure.ID]
            .Where(seller => !seller.IsItemSetBundle() && seller.UnlockLevel > saveGame.GameData.Player.Level)
            .Min(static seller => (int?)seller.UnlockLevel);

    /// <summary>Every lure passes the empty filter.</summary>
    public static bool Tempts(Lure lure, Fish? fish) =>
        fish == null || (lure.AttractionForFish(fish) > 0 && !(fish.IsPanfish && lure.GetStoreItemAtIndex(0)?.HasTag("NoPanfish") == true));
}
