using Vantor.Config;
using Vantor.Config.File;

namespace Halvik;

/// <summary>The gear of an outing together with what the save game knows of it: how much is left, and what was chosen last.</summary>
public sealed class TackleBox(Game game, SaveGame saveGame)
{
    /// <summary>The family of saltwater gear.</summary>
    public const string Saltwater = "saltwater";
    const int GivenSaltwaterLines = 10;

    public static string? FamilyOf(InventoryItem item) => (item.GetStoreItemAtIndex(0) as HalvikStoreItemBundle)?.Family;

    /// <summary>How much of an item is left. The line on the reel was taken from the inventory, but still counts.</summary>
    public int CountOf(InventoryItem item) => saveGame.Inventory[item.ID] + (game.ActiveLines.Contains(item.ID) ? 1 : 0);

    public bool IsInUse(InventoryItem item) =>
        game.Player is var player
        && new InventoryItem?[] { player.SelectedLure, player.SelectedRod, player.SelectedReel, player.SelectedLine }.Any(used =>
            used?.ID == item.ID
        );

    /// <summary>Chooses an item for this outing and the next ones.</summary>
    public void Choose(InventoryItem item)
    {
        var player = game.Player;
        switch (item)
        {
            case Lure lure:
                (player.SelectedLure, player.FinalLure) = (lure, lure);
                break;
            case Rod rod:
                player.SelectedRod = rod;
                break;
            case Reel reel:
                player.SelectedReel = reel;
                break;
            case FishingLine line:
                player.SelectedLine = line;
                break;
        }
        Remember(saveGame.PreferencesData, item, game.Lake.IsSaltwater);
    }

    /// <summary>Notes an item for the next outings on that kind of water.</summary>
    public static void Remember(PreferencesData last, InventoryItem item, bool forSaltwater)
    {
        switch (item)
        {
            case Lure:
                last.LastSelectedLure = item.ID;
                break;
            case Rod:
                (forSaltwater ? ref last.LastSelectedSaltwaterRod : ref last.LastSelectedRod) = item.ID;
                break;
            case Reel:
                (forSaltwater ? ref last.LastSelectedSaltwaterReel : ref last.LastSelectedReel) = item.ID;
                break;
            case FishingLine:
                (forSaltwater ? ref last.LastSelectedSaltwaterLine : ref last.LastSelectedLine) = item.ID;
                break;
        }
    }

    /// <summary>Gives an item to the player and puts it into use at once.</summary>
    public void Receive(string itemID, int count)
    {
        saveGame.Inventory.AwardInGame(itemID, count);
        if (VeveduZoz.Instance.Inventory.Get<InventoryItem>(itemID) is { } item)
            Choose(item);
    }

    /// <summary>Gives the player the first saltwater gear on their first visit to the sea. True when it did.</summary>
    public static bool TakeFirstSaltwaterGear(Lake lake, SaveGame saveGame)
    {
        if (!lake.IsSaltwater || saveGame.GameData.HasReceivedFreeSaltwaterGear)
            return false;
        saveGame.GameData.HasReceivedFreeSaltwaterGear = true;
        foreach (var id in new[] { HalvikInventoryItems.DefaultSaltwaterRodID, HalvikInventoryItems.DefaultSaltwaterReelID })
            if (!saveGame.Inventory.OwnAny(id))
                saveGame.Inventory.AwardInGame(id, 1);
        saveGame.Inventory.AwardInGame(HalvikInventoryItems.DefaultSaltwaterLineID, GivenSaltwaterLines);
        return true;
    }
}
