using Vantor.Config;

namespace Halvik;

/// <summary>The lures of the shop as a player sees them.</summary>
public sealed class LureShelf(SaveGame saveGame, IEnumerable<HalvikStoreItemBundle> bundles)
{
    readonly ILookup<string?, HalvikStoreItemBundle> sellers = bundles.ToLookup(static bundle => bundle.PrimaryInventoryItem);

    /// <summary>The lures in the order of the catalogue. An owned one is shown even when it is no longer sold.</summary>
    public IEnumerable<Lure> Lures =>
        sellers
            .Select(static group => VeveduZoz.Instance.Inventory.Get<Lure>(group.Key))
            .OfType<Lure>()
            .Union(VeveduZoz.Instance.Inventory.GetItems<Lure>().Where(Owns));

    /// <summary>Sorts the lures: owned ones first, then by level, then as in the catalogue.</summary>
    public Lure[] Sorted() => [.. Lures.OrderByDescending(Owns).ThenBy(lure => sellers[lure.ID].FirstOrDefault()?.UnlockLevel ?? 0)];

    public bool Owns(Lure lure) => saveGame.Inventory.OwnAny(lure.ID);

    public bool EverOwned(Lure lure) =>
        Owns(lure) || saveGame.GameData.Inventory.GetEarned(lure.ID) > 0 || saveGame.Transactions.GetInventory(lure.ID) > 0;

    /// <summary>The bundle that sells a lure: the first that the player may buy, else the first at all; null when there is none.</summary>
    public HalvikStoreItemBundle? SellerOf(Lure lure) =>
        sellers[lure.ID].FirstOrDefault(seller => seller.IsAvailable(saveGame)) ?? sellers[lure.ID].FirstOrDefault();

    /// <summary>The next player level at which a lure is sold.</summary>
    public int? UnlockLevelOf(Lure lure) =>
        sellers[lure.ID]
            .Where(seller => !seller.IsItemSetBundle() && seller.UnlockLevel > saveGame.GameData.Player.Level)
            .Min(static seller => (int?)seller.UnlockLevel);

    /// <summary>How strongly a lure attracts a fish, as a share of what the best lure that is sold does.</summary>
    public float Appeal(Lure lure, Fish fish) =>
        lure.AttractionForFish(fish)
        / sellers.Select(group => VeveduZoz.Instance.Inventory.Get<Lure>(group.Key)?.AttractionForFish(fish) ?? 0).Prepend(.01f).Max();

    /// <summary>Whether a lure attracts a fish; without a fish every lure counts.</summary>
    public static bool Tempts(Lure lure, Fish? fish) =>
        fish == null || (lure.AttractionForFish(fish) > 0 && !(fish.IsPanfish && lure.GetStoreItemAtIndex(0)?.HasTag("NoPanfish") == true));
}
