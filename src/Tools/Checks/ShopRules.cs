/*
 * Tests the store's order, tags, prices and lures against what the shop and its lesson need.
 * Broken is the way in: it yields a sentence for each mistake, and includes those of
 * FindPoorLures, which weighs each lure against its rivals and the open water. Both depend on the
 * order of the store or on the level at which an item unlocks, which LevelOf works out. IsSoldAt
 * answers for a single item and is also open to other code.
 */
using Vantor.Config;
using Vantor.Config.File;
using Vantor.Saving;

namespace Halvik.Tools;

/// <summary>What the shop's pages take for granted.</summary>
static class ShopRules
{
    /// <summary>
    /// Broken walks through the lines in steps of this size, so a family with more or fewer lines
    /// shifts all the runs after it.
    /// </summary>
    const int LinesInFamily = 6;

    /// <summary>The appeal of a lure below which a fish follows it only by luck.</summary>
    const float Tempting = .8f;

    /// <summary>
    /// The level is not kept on the item, but is the catalogue's value under the name in
    /// UnlockedVariable.
    /// </summary>
    static int LevelOf(VeveduZoz catalogue, StoreItem item) => catalogue.GetIntValue(item.UnlockedVariable, null, 0);

    /// <summary>Whether an item is sold for silver at a level.</summary>
    public static bool IsSoldAt(VeveduZoz catalogue, IInventoryItem item, int level) =>
        item.GetStoreItemAtIndex(0) is StoreItemBundle { VirtualCurrency: CurrencyType.Basic } seller
        && LevelOf(catalogue, seller) <= level;

    /// <summary>
    /// Finds lures that are not worth their price. A new one must be better than all before it at what the shop says, and of
    /// some use in all new water.
    /// </summary>
    static IEnumerable<string> FindPoorLures(VeveduZoz catalogue)
    {
        // In order: the lead in attraction that a lure needs over its best rival, the attraction
        // from which a fish counts as looking at it, and the share of a place's fish that must do
        // so.
        const float leastGain = .09f,
            lucky = .5f,
            leastShare = .3f;
        const int newPlaces = 3;
        // Lures whose first store item is not a bundle drop out here, and so are neither judged
        // nor rivals.
        var lures = catalogue
            .Inventory.GetItems<Lure>()
            .Select(lure => (Lure: lure, Seller: lure.GetStoreItemAtIndex(0) as StoreItemBundle))
            .Where(static sold => sold.Seller != null)
            .Select(sold => (sold.Lure, sold.Seller, Level: LevelOf(catalogue, sold.Seller!)))
            .ToArray();
        // Lures of level 0 are not judged, but they stay in the array as rivals of the others.
        foreach (var (lure, seller, level) in lures.Where(static sold => sold.Level > 0))
        {
            if (lure.Pattern is [LureSwipeDirection.Up, ..])
                yield return $"{lure.ID}: slow hands get no further than its pattern's first swipe, and one upwards does not move a lure.";
            var salty = seller!.HasTag(TackleBox.Saltwater);
            // Only water of the lure's own kind, salt or fresh, that is open at its level. The
            // latest places come first, since Take below must get the new ones.
            var open = catalogue
                .LakeLocations.Where(place =>
                    place.Lake is { Inaccessible: false } lake && lake.IsSaltwater == salty && place.UnlockLevel <= level
                )
                .OrderByDescending(static place => place.UnlockLevel)
                .ToArray();
            // Lures of the same level are rivals too, and so are those for the other kind of
            // water.
            var rivals = lures.Where(other => other.Lure != lure && other.Level <= level).Select(static other => other.Lure).ToArray();
            var betters = lure.BestFor.Select(type => FindBetter(type, lure, rivals, open)).ToArray();
            // A null stands for a fish that the lure is clearly best for, and one is enough. A
            // lure with an empty BestFor has none, and is reported.
            if (!betters.Contains(null))
                yield return $"{lure.ID}: at level {level} it is not clearly the best for any fish: {string.Join(", ", betters)}.";
            foreach (var place in open.Take(newPlaces))
                if (Share(place, fish => lure.AttractionForFish(fish) >= lucky) < leastShare)
                    yield return $"{lure.ID}: hardly a fish of {place.ID}, which is new at level {level}, looks at it.";
        }

        // Why the lure is not clearly the best for these fish; null when it is.
        string? FindBetter(string type, Lure lure, IEnumerable<Lure> rivals, IEnumerable<LakeLocation> open)
        {
            if (!open.Any(place => Share(place, fish => fish.FishType == type) > 0))
                return $"no {type} can be fished then";
            // A rival without an entry for the type counts as 0. Without any rival MaxBy gives
            // null, the comparison is false, and the lure is the best.
            var rival = rivals.MaxBy(other => other.FishAttraction.GetValueOrDefault(type));
            // With .80 for the lure the limit is .71: a rival with .75 is as good, one with .70 is
            // not.
            return rival?.FishAttraction.GetValueOrDefault(type) > lure.FishAttraction[type] - leastGain
                ? $"{rival.ID} is as good for {type}"
                : null;
        }

        // Goes by weight, not by the number of species: of fish with weights 5, 3 and 2, counting
        // the last two gives .5.
        float Share(LakeLocation place, Func<Fish, bool> counts) =>
            place.GetPopulation().Where(fish => counts(catalogue.Fish.Get(fish.FishID)!)).Sum(static fish => fish.Weight)
            / place.GetPopulation().Sum(static fish => fish.Weight);
    }

    public static IEnumerable<string> Broken(VeveduZoz catalogue)
    {
        // The lesson in the shop offers the first lure of this level and allows only this one.
        var first = catalogue.Store.GetItems("lure").FirstOrDefault(item => LevelOf(catalogue, item) == 1);
        // Also reports when there is no lure of level 1; the name in the message is then empty.
        if (first?.ID != "lure_SlateFin")
            yield return $"\"lure_SlateFin\" must be the first lure of level 1, but \"{first?.ID}\" is.";

        var lines = catalogue.Store.GetItems("line");
        for (var at = 0; at < lines.Length; at += LinesInFamily)
        {
            var family = lines.Skip(at).Take(LinesInFamily).Select(line => line.Tags.ElementAtOrDefault(1)).ToArray();
            // With 13 lines the runs start at 0, 6 and 12, and the last, a single line, is
            // reported. Six lines without a second tag would pass as one family, but the test of
            // the tags below reports bundles among them.
            if (family.Length != LinesInFamily || family.Distinct().Count() != 1)
                yield return $"Lines stand in runs of six of one family; the run from \"{lines[at].ID}\" on does not.";
        }
        foreach (var item in catalogue.Store.OfType<StoreItemBundle>())
        {
            // The first pattern picks tackle by its first tag, the second asks for at least two
            // tags. Other goods may have one tag or none.
            if (item.Tags is ["rod" or "reel" or "line", ..] and not [_, _, ..])
                yield return $"store {item.ID}: the second tag must name its family.";
            if (item.Product == null && item.VirtualCurrency == null)
                yield return $"store {item.ID}: \"{item.DisplayPrice}\" is no price; prices begin with the symbol of a currency.";
            if (item.Contents.Count == 0)
                yield return $"store {item.ID}: it sells nothing.";
        }
        foreach (var item in catalogue.Store.OfType<StoreItemBundle>().Where(item => item.VirtualCurrency == CurrencyType.Basic))
        {
            var level = LevelOf(catalogue, item);
            // The limit is taken at the level that unlocks the item, and at level 1 for items of
            // level 0. A player who may buy it must be able to hold its price.
            var jar = catalogue.GetIntValue(
                "Currency.Basic.Max",
                new() { [RuleVocabulary.PlayerLevel] = Math.Max(1, level) },
                int.MaxValue
            );
            if (item.Price > jar)
                yield return $"store {item.ID}: at level {level} the jar holds {jar}, but it costs {item.Price}.";
        }
        // Each fish needs a lure with an attraction of at least .8 that is sold by the level at
        // which the place opens. Ids without a fish in the catalogue are skipped by OfType.
        foreach (var location in catalogue.LakeLocations.Where(location => location.Lake is { Inaccessible: false }))
        foreach (var fish in location.GetFishInLocation().Select(id => catalogue.Fish.Get(id)).OfType<Fish>())
            if (
                !catalogue
                    .Inventory.GetItems<Lure>()
                    .Any(lure => lure.AttractionForFish(fish) >= Tempting && IsSoldAt(catalogue, lure, location.UnlockLevel))
            )
                yield return $"location {location.ID}: when it opens, no lure on sale for silver tempts {fish.ID}.";
        foreach (var mistake in FindPoorLures(catalogue))
            yield return mistake;
        // Looks one way only: a family of reels without rods is not reported.
        foreach (var family in catalogue.Store.GetItems("rod").Select(rod => rod.Tags.ElementAtOrDefault(1)).Distinct())
            if (!catalogue.Store.GetItems("reel").Any(reel => reel.Tags.ElementAtOrDefault(1) == family))
                yield return $"Rods of the family \"{family}\" show only beside reels of it, and there are none.";
    }
}
