using Vantor.Config.File;

namespace Halvik.Tools;

/// What the shop's pages take for granted.
static class ShopRules
{
    const int LinesInFamily = 6;

    public static IEnumerable<string> Broken(VeveduZoz catalogue)
    {
        // The lesson in the shop offers the first lure of this level and allows only this one.
        var first = catalogue.Store.GetItems("lure").FirstOrDefault(item => catalogue.GetIntValue(item.UnlockedVariable, null, 0) == 1);
        if (first?.ID != "lure_SlateFin")
            yield return $"\"lure_SlateFin\" must be the first lure of level 1, but \"{first?.ID}\" is.";

        var lines = catalogue.Store.GetItems("line");
        for (var at = 0; at < lines.Length; at += LinesInFamily)
        {
            var family = lines.Skip(at).Take(LinesInFamily).Select(line => line.Tags.ElementAtOrDefault(1)).ToArray();
            if (family.Length != LinesInFamily || family.Distinct().Count() != 1)
                yield return $"Lines stand in runs of six of one family; the run from \"{lines[at].ID}\" on does not.";
        }
        foreach (var item in catalogue.Store.OfType<StoreItemBundle>())
        {
            if (item.Tags is ["rod" or "reel" or "line", ..] and not [_, _, ..])
                yield return $"store {item.ID}: the second tag must name its family.";
            if (item.Product == null && item.VirtualCurrency == null)
                yield return $"store {item.ID}: \"{item.DisplayPrice}\" is no price; prices begin with the symbol of a currency.";
            if (item.Contents.Count == 0)
                yield return $"store {item.ID}: it sells nothing.";
        }
        foreach (var family in catalogue.Store.GetItems("rod").Select(rod => rod.Tags.ElementAtOrDefault(1)).Distinct())
            if (!catalogue.Store.GetItems("reel").Any(reel => reel.Tags.ElementAtOrDefault(1) == family))
                yield return $"Rods of the family \"{family}\" show only beside reels of it, and there are none.";
    }
}
