using Vantor.Config;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Gives free gear to a player who is at a lake without lure, line and money. Handouts are counted for the life of the program.
/// </summary>
public static class PoorHouse
{
    static int lostCount;

    static PoorHouse() => FreshStart.Add(static () => lostCount = 0);

    public static bool HasNoAccessToLures(SaveGame saveGame) =>
        HasNoAccess(saveGame, HalvikInventoryItems.DefaultLureID, VeveduZoz.Instance.Inventory.GetItems<Lure>());

    /// <summary>
    /// Whether the player has no line and cannot buy one. Only lines that this water allows count, and the one on the reel.
    /// </summary>
    public static bool HasNoAccessToLines(SaveGame saveGame, Game game) =>
        game.ActiveLines.Count == 0
        && HasNoAccess(
            saveGame,
            FreeLineID(game),
            VeveduZoz.Instance.Inventory.GetItems<FishingLine>().Where(line => game.GearAllowed(TackleBox.FamilyOf(line)))
        );

    public static string FreeLineID(Game game) =>
        game.Lake.IsSaltwater ? HalvikInventoryItems.DefaultSaltwaterLineID : HalvikInventoryItems.DefaultLineID;

    static bool HasNoAccess(SaveGame saveGame, string defaultID, IEnumerable<InventoryItem> usable) =>
        VeveduZoz.Instance.Inventory.Get(defaultID)?.GetStoreItem(null)?.CanPurchase(saveGame) != true
        && !usable.Any(item => saveGame.Inventory.OwnAny(item.ID));

    public static void IncrementHandoutCount() => lostCount++;

    /// <summary>Whether the gear is given without an advertisement, which the catalogue decides from "PoorHouse.Count".</summary>
    public static bool GivingHandouts() =>
        !VeveduZoz.Instance.GetBoolValue("PoorHouse.ShowAd", new EvaluatorVariables { ["PoorHouse.Count"] = lostCount }, true);
}
