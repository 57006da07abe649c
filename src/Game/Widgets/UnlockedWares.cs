using Vantor.Config;
using Vantor.Config.File;

namespace Halvik;

/// <summary>What the shop begins to sell as the player's level rises.</summary>
public static class UnlockedWares
{
    /// <summary>The wares with a picture that open above the old level and up to the new one.</summary>
    public static IEnumerable<StoreItem> Between(int oldLevel, int level) =>
        VeveduZoz
            .Instance.Store.OfType<StoreItem>()
            .Where(ware =>
                !string.IsNullOrEmpty(ware.IconResource)
                && VeveduZoz.Instance.GetIntValue(ware.UnlockedVariable, null, 0) is var opens
                && opens > oldLevel
                && opens <= level
            );

    /// <summary>The item whose icon stands for the ware.</summary>
    public static Item Pictured(StoreItem ware) => VeveduZoz.Instance.Inventory.Get<Item>(ware.PrimaryInventoryItem) ?? ware;
}
