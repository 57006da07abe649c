/*
 * Rates a piece of gear against the rest of the catalogue, as points from 1 to 5. Of picks the
 * qualities that count for the item's type, and Rate places each between the worst and the best
 * value among items of that type. FavouritesOf stands apart and ranks fish by a lure's attraction.
 * Nothing is stored here; the figures come from the shared catalogue.
 */
using Vantor.Config.File;
using Vantor.Engine;

/// A quality of a piece of gear, 1 to 5 among all of its kind in the catalogue.
public readonly record struct GearFact(string Name, int Value);

public static class GearFacts
{
    const int Most = 5;

    /// <summary>
    /// Qualities where less is better are negated, so that the smallest value rates 5. Null and
    /// other types of item give an empty list.
    /// </summary>
    public static IEnumerable<GearFact> Of(InventoryItem? item) =>
        item switch
        {
            Rod rod =>
            [
                Rate("Distance", rod, static one => one.MaxDistance),
                Rate("Accuracy", rod, static one => one.AccuracyModifier),
                Rate("Hotspots", rod, static one => one.HotspotRadiusMultiplier),
            ],
            Reel reel =>
            [
                Rate("Strength", reel, static one => one.Force),
                Rate("Speed", reel, static one => one.Speed),
                Rate("Calm", reel, static one => -one.LineTensionIncrease),
            ],
            FishingLine line =>
            [
                Rate("Strength", line, static one => one.MaxTension),
                Rate("Endurance", line, static one => one.HP),
                Rate("Unseen", line, static one => -one.Visibility),
            ],
            Lure lure => [Rate("Depth", lure, static one => one.BuoyantDepth)],
            _ => [],
        };

    static GearFact Rate<T>(string name, T item, Func<T, float> quality)
        where T : InventoryItem
    {
        // With values of 10, 20 and 30, the item with 20 lies at 0.5, and 1 + 0.5 * 4 gives 3. Min
        // throws when the catalogue has no T.
        var all = VeveduZoz.Instance.Inventory.GetItems<T>().Select(quality).ToArray();
        return new(name, 1 + Maths.RoundToInt(Maths.InverseLerp(all.Min(), all.Max(), quality(item)) * (Most - 1)));
    }

    /// The fish that like a lure best, one of each kind.
    public static IEnumerable<Fish> FavouritesOf(Lure lure) =>
        VeveduZoz
            .Instance.Fish.DistinctBy(static fish => fish.FishType)
            .Where(fish => lure.AttractionForFish(fish) > 0)
            .OrderByDescending(lure.AttractionForFish)
            .Take(3);
}
