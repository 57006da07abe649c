namespace Halvik;

/// <summary>The gear of one outing.</summary>
public sealed class Player
{
    public Lure? SelectedLure { get; set; }

    /// <summary>The lure in the water, which may be a hooked fish that serves as bait.</summary>
    public Lure? FinalLure { get; set; }
    public Rod? SelectedRod { get; set; }
    public Reel? SelectedReel { get; set; }
    public FishingLine? SelectedLine { get; set; }

    /// <summary>Whether the player has a fish finder, which shows the glow of hotspots.</summary>
    public bool HasFishFinder { get; set; }

    /// <summary>Takes the gear that the player fished with last. The choice of gear checks whether they still have it.</summary>
    public Player(Game game, SaveGame? saveGame)
    {
        if (saveGame == null)
            return;
        var inventory = VeveduZoz.Instance.Inventory;
        var last = saveGame.PreferencesData;
        var (salt, isLent) = (game.Lake.IsSaltwater && !game.IsGearLent, game.IsGearLent);
        SelectedLure = Find<Lure>(last.LastSelectedLure) ?? inventory.GetDefaultLure();
        FinalLure = isLent ? null : SelectedLure;
        SelectedRod =
            Find<Rod>(salt ? last.LastSelectedSaltwaterRod : last.LastSelectedRod)
            ?? (salt ? inventory.GetDefaultSaltwaterRod() : inventory.GetDefaultRod());
        SelectedReel =
            Find<Reel>(salt ? last.LastSelectedSaltwaterReel : last.LastSelectedReel)
            ?? (salt ? inventory.GetDefaultSaltwaterReel() : inventory.GetDefaultReel());
        SelectedLine =
            Find<FishingLine>(salt ? last.LastSelectedSaltwaterLine : last.LastSelectedLine)
            ?? (salt ? inventory.GetDefaultSaltwaterLine() : inventory.GetDefaultLine());

        T? Find<T>(string id)
            where T : class, Vantor.Config.IInventoryItem => isLent ? null : inventory.Get<T>(id);
    }
}
