using Vantor.Config;
using Vantor.Config.File;
using Vantor.Saving;

public enum ShopPage
{
    Lures,
    Rods,
    Reels,
    Lines,
    Silver,
}

public enum WareStatus
{
    ForSale,

    /// One is enough for a lifetime.
    Owned,

    /// There is no room for more: the spool or the jar is full.
    Full,

    /// The player's level does not open it yet.
    Locked,
}

/// Something on the shelf, as it stands for one player at one moment.
public sealed record Ware(HalvikStoreItemBundle Sale, InventoryItem? Item, WareStatus Status, int UnlockLevel, int Count);

/// What the shop has for a player.
public sealed class GearShop(SaveGame saveGame)
{
    static readonly Dictionary<ShopPage, string> Tags = new()
    {
        [ShopPage.Lures] = "lure",
        [ShopPage.Rods] = "rod",
        [ShopPage.Reels] = "reel",
        [ShopPage.Lines] = "line",
        [ShopPage.Silver] = "basic",
    };

    public SaveGame SaveGame => saveGame;

    public static ShopPage? PageOf(IStoreItem item) =>
        Tags.Where(entry => item.Tags.Contains(entry.Value)).Select(static entry => (ShopPage?)entry.Key).FirstOrDefault();

    /// What opens first comes first. Things that the platform's store sells are not here.
    public IReadOnlyList<Ware> GetWares(ShopPage page) =>
        [
            .. VeveduZoz
                .Instance.Store.GetItems(Tags[page])
                .OfType<HalvikStoreItemBundle>()
                .Where(sale => sale.VirtualCurrency != null && !sale.GetHidden(saveGame))
                .Select(Describe)
                .OrderBy(static ware => ware.UnlockLevel)
                .ThenBy(static ware => ware.Sale.SortOrder),
        ];

    public Ware Describe(HalvikStoreItemBundle sale)
    {
        var item = VeveduZoz.Instance.Inventory.Get<InventoryItem>(sale.PrimaryInventoryItem);
        var unlockLevel = VeveduZoz.Instance.GetIntValue(sale.UnlockedVariable, null, 0);
        var status =
            item is { UnlimitedUse: true } && saveGame.Inventory.OwnAny(item.ID) ? WareStatus.Owned
            : saveGame.GameData.Player.Level < unlockLevel ? WareStatus.Locked
            : !sale.GetUnlocked(saveGame) ? WareStatus.Full
            : WareStatus.ForSale;
        return new(sale, item, status, unlockLevel, item is { UnlimitedUse: false } ? saveGame.Inventory[item.ID] : 0);
    }

    /// How much the purse lacks; 0 when it is enough.
    public int GetShortage(Ware ware) =>
        Math.Max(0, ware.Sale.UnitPrice - saveGame.Currency.GetCurrency(ware.Sale.VirtualCurrency!.Value).DisplayBalance);
}
