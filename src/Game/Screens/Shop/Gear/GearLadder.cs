using Vantor.Config.File;

namespace Halvik;

/// <summary>The rods or the reels of one family as they stand for a player: bought one step after the other.</summary>
public sealed class GearLadder
{
    /// <summary>Sorts out the steps. The bundles are all of the family that are not hidden, from the lowest step up.</summary>
    public GearLadder(IEnumerable<HalvikStoreItemBundle> bundles, SaveGame saveGame)
    {
        var all = bundles.ToArray();
        Steps = Array.FindAll(all, step => step.GetUnlocked(saveGame) || Owns(step));
        NextLocked = all.Except(Steps).FirstOrDefault();
        Next = Array.Find(Steps, step => !Owns(step));
        Best = Array.FindLast(Steps, Owns);
        Progress = Steps.Length == 0 ? 0 : Steps.Count(Owns) / (float)Steps.Length;

        bool Owns(HalvikStoreItemBundle step) => step.PrimaryInventoryItem is { } id && saveGame.Inventory.OwnAny(id);
    }

    /// <summary>The steps that the player's level opens, and higher ones that were given as gifts.</summary>
    public HalvikStoreItemBundle[] Steps { get; }

    /// <summary>The step to buy; null when the player has all that are open.</summary>
    public HalvikStoreItemBundle? Next { get; }

    /// <summary>The highest step that the player has.</summary>
    public HalvikStoreItemBundle? Best { get; }
    public HalvikStoreItemBundle? NextLocked { get; }

    /// <summary>The share of the steps that the player has.</summary>
    public float Progress { get; }

    public static InventoryItem? GearOf(HalvikStoreItemBundle? step) =>
        VeveduZoz.Instance.Inventory.Get<InventoryItem>(step?.PrimaryInventoryItem);
}
