using Vantor.Config.File;
using Vantor.Saving;

namespace Halvik;

/// <summary>The shop's packs of silver and pearls.</summary>
public static class CurrencyPacks
{
    public const string BasicTag = "basic",
        PremiumTag = "premium";

    /// <summary>
    /// Chooses the smallest pack that covers what is missing, else the largest, among those that the player can pay. Null when the
    /// shop has none.
    /// </summary>
    public static StoreItemBundle? Choose(ISaveGameBase saveGame, CurrencyType type, int missing)
    {
        var packs = VeveduZoz
            .Instance.Store.GetItems(type == CurrencyType.Premium ? PremiumTag : BasicTag)
            .OfType<StoreItemBundle>()
            .Where(pack => pack.Contents.GetCurrency(type) != null && !pack.GetHidden(saveGame))
            .OrderBy(pack => AmountOf(pack, saveGame, type))
            .ToArray();
        var payable = Array.FindAll(packs, pack => pack.IsAffordable(saveGame));
        return Array.Find(payable, pack => AmountOf(pack, saveGame, type) >= Math.Max(1, missing))
            ?? payable.LastOrDefault()
            ?? packs.LastOrDefault();
    }

    /// <summary>How much a pack would give now; a share of the purse that doesn't fit gives nothing.</summary>
    public static int AmountOf(StoreItemBundle pack, ISaveGameBase saveGame, CurrencyType type) =>
        pack.Contents.GetCurrency(type)?.GetEntryForTransaction(saveGame) is { } entry ? entry.Amount : 0;
}
