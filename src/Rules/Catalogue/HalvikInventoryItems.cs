/*
 * Registers the factories that make gear from catalogue entries, counts a player's sponsors and
 * picks the default gear for fresh and salt water. The factories sit in the shared table
 * `InventoryItemDatabase.Kinds` under the name of their kind, and are found there only once
 * `Setup` has run. Each default getter falls back in the same three steps: the item with the fixed
 * id, the first item of that class, then the item built into the class itself.
 */
using Vantor.Config;
using Vantor.Config.File;
using Vantor.Saving;

namespace Halvik;

/// <summary>The game's gear in the inventory list, and what a player starts with.</summary>
public static class HalvikInventoryItems
{
    public const string TutorialLureID = "lure_classicdrifter";
    public const string DefaultLureID = "lure_classicdrifter";
    public const string DefaultRodID = "rod_spinner1";
    public const string DefaultReelID = "reel_spinner1";
    public const string DefaultLineID = "line_strandix4";
    public const string DefaultSaltwaterRodID = "rod_offshore1";
    public const string DefaultSaltwaterReelID = "reel_offshore1";
    public const string DefaultSaltwaterLineID = "line_saltwater40";
    public const string UnlockAllID = "unlockall";

    public static void Setup()
    {
        // Assigning by key means that a second run only overwrites the entries.
        var kinds = InventoryItemDatabase.Kinds;
        kinds["lure"] = (source, index) => new Lure(source, index);
        kinds["rod"] = (source, index) => new Rod(source, index);
        kinds["line"] = (source, index) => new FishingLine(source, index);
        kinds["reel"] = (source, index) => new Reel(source, index);
        kinds["sponsorship"] = (source, index) => new Sponsorship(source, index);
    }

    /// <summary>How many sponsors the player has.</summary>
    public static int GetSponsorships(this InventoryManager inventory) =>
        VeveduZoz.Instance.Inventory.GetItems<Sponsorship>().Count(sponsor => inventory.OwnAny(sponsor.ID));

    public static Lure GetDefaultLure(this IInventoryItemDatabase db) => db.GetOrFirst<Lure>(DefaultLureID) ?? Lure.DefaultLure;

    public static Rod GetDefaultRod(this IInventoryItemDatabase db) => db.GetOrFirst<Rod>(DefaultRodID) ?? Rod.DefaultRod;

    public static Reel GetDefaultReel(this IInventoryItemDatabase db) => db.GetOrFirst<Reel>(DefaultReelID) ?? Reel.DefaultReel;

    public static FishingLine GetDefaultLine(this IInventoryItemDatabase db) =>
        db.GetOrFirst<FishingLine>(DefaultLineID) ?? FishingLine.DefaultLine;

    /// <summary>
    /// Without the offshore id this takes the first rod of the list, whatever water it is meant
    /// for, and at last the same built-in rod as for fresh water.
    /// </summary>
    public static Rod GetDefaultSaltwaterRod(this IInventoryItemDatabase db) => db.GetOrFirst<Rod>(DefaultSaltwaterRodID) ?? Rod.DefaultRod;

    public static Reel GetDefaultSaltwaterReel(this IInventoryItemDatabase db) =>
        db.GetOrFirst<Reel>(DefaultSaltwaterReelID) ?? Reel.DefaultReel;

    public static FishingLine GetDefaultSaltwaterLine(this IInventoryItemDatabase db) =>
        db.GetOrFirst<FishingLine>(DefaultSaltwaterLineID) ?? FishingLine.DefaultLine;

    /// <summary>
    /// Null only when the list holds no `T` at all, which lets the callers go on to their built-in
    /// item.
    /// </summary>
    static T? GetOrFirst<T>(this IInventoryItemDatabase db, string id)
        where T : class, IInventoryItem => db.Get<T>(id) ?? db.GetItems<T>().FirstOrDefault();
}
