using Vantor.Config;
using Vantor.Config.File;

public enum GearKind
{
    Lure,
    Rod,
    Reel,
    Line,
}

/// What a player can fish with on an outing: what they own, and what the water allows.
public sealed class TackleBox(Game game, SaveGame saveGame)
{
    const string Saltwater = "saltwater";
    const int FoundLines = 5,
        GivenSaltwaterLines = 10;

    /// What was handed out because nothing usable was left: a message and its title.
    public readonly record struct Handout(string Message, string Title);

    InventoryItemDatabase Catalogue => VeveduZoz.Instance.Inventory;
    PreferencesData Last => saveGame.PreferencesData;

    public IEnumerable<InventoryItem> GetChoices(GearKind kind) =>
        kind switch
        {
            GearKind.Lure => Catalogue.GetItems<Lure>().Where(lure => saveGame.Inventory.OwnAny(lure.ID)),
            GearKind.Rod => Usable<Rod>(),
            GearKind.Reel => Usable<Reel>(),
            _ => Usable<FishingLine>(),
        };

    /// The second tag of its shop item is the family; lures go everywhere.
    IEnumerable<T> Usable<T>()
        where T : InventoryItem =>
        Catalogue
            .GetItems<T>()
            .Where(item => saveGame.Inventory.OwnAny(item.ID) && game.GearAllowed(item.GetStoreItemAtIndex(0)?.Tags.ElementAtOrDefault(1)));

    public InventoryItem? GetChosen(GearKind kind) =>
        kind switch
        {
            GearKind.Lure => game.Player.SelectedLure,
            GearKind.Rod => game.Player.SelectedRod,
            GearKind.Reel => game.Player.SelectedReel,
            _ => game.Player.SelectedLine,
        };

    /// For this outing and the next ones.
    public void Choose(InventoryItem item)
    {
        var (player, salt) = (game.Player, game.Lake.IsSaltwater);
        switch (item)
        {
            case Lure lure:
                (player.SelectedLure, player.FinalLure, Last.LastSelectedLure) = (lure, lure, lure.ID);
                break;
            case Rod rod:
                player.SelectedRod = rod;
                (salt ? ref Last.LastSelectedSaltwaterRod : ref Last.LastSelectedRod) = rod.ID;
                break;
            case Reel reel:
                player.SelectedReel = reel;
                (salt ? ref Last.LastSelectedSaltwaterReel : ref Last.LastSelectedReel) = reel.ID;
                break;
            case FishingLine line:
                player.SelectedLine = line;
                (salt ? ref Last.LastSelectedSaltwaterLine : ref Last.LastSelectedLine) = line.ID;
                break;
        }
    }

    /// The sea needs gear of its own; the first outing there brings it. True when it did.
    public bool TakeFirstSaltwaterGear()
    {
        if (!game.Lake.IsSaltwater || saveGame.GameData.HasReceivedFreeSaltwaterGear)
            return false;
        saveGame.GameData.HasReceivedFreeSaltwaterGear = true;
        foreach (var id in new[] { HalvikInventoryItems.DefaultSaltwaterRodID, HalvikInventoryItems.DefaultSaltwaterReelID })
            if (!saveGame.Inventory.OwnAny(id))
                saveGame.Inventory.AwardInGame(id, 1);
        saveGame.Inventory.AwardInGame(HalvikInventoryItems.DefaultSaltwaterLineID, GivenSaltwaterLines);
        return true;
    }

    /// Puts something usable in the place of what is used up or not allowed here, and finds a free lure or line when there is nothing.
    public Handout? Refill()
    {
        var (needsLure, needsLine) = (!GetChoices(GearKind.Lure).Any(), !GetChoices(GearKind.Line).Any());
        if (needsLure)
            saveGame.Inventory.AwardInGame(HalvikInventoryItems.DefaultLureID, 1);
        if (needsLine)
            saveGame.Inventory.AwardInGame(
                game.Lake.IsSaltwater ? HalvikInventoryItems.DefaultSaltwaterLineID : HalvikInventoryItems.DefaultLineID,
                FoundLines
            );
        foreach (var kind in Enum.GetValues<GearKind>())
        {
            var choices = GetChoices(kind).ToList();
            if (choices.Count > 0 && (GetChosen(kind) is not { } chosen || !choices.Contains(chosen)))
                Choose(choices[0]);
        }
        return (needsLure, needsLine) switch
        {
            (true, true) => new("Sweet! You found a free lure on the ground with some line attached!", "Free Gear!"),
            (false, true) => new("Sweet! You found some fishing line!", "Free Line!"),
            (true, false) => new("Sweet! You found a free lure on the ground!", "Free Lure!"),
            _ => null,
        };
    }
}
