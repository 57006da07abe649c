/*
 * Reports entries that the catalogue must have under fixed ids, and lakes or slots that break a
 * fixed order. Missing(catalogue) joins the results of two helpers, one for a named list and one
 * for inventory items of a given type, and adds those of Places. Places also relies on the
 * helpers' reports for a lake that is not there at all.
 */
using Vantor.Config;
using Vantor.Config.File;

namespace Halvik.Tools;

/// <summary>Ids that code looks up by name.</summary>
static class RequiredIds
{
    /// <summary>
    /// The type argument selects the helper that searches the inventory; a list's name as the first
    /// argument selects the other one.
    /// </summary>
    public static IEnumerable<string> Missing(VeveduZoz catalogue) =>
        [
            .. Missing("challenges", catalogue.Challenges, "Basic_Any", "tutorialChallenge"),
            .. Missing("lakes", catalogue.Lakes, "lakeMinnetonka", "lakeGulfOfMexico", "lakePowell", "lakeTutorial"),
            .. Missing("locations", catalogue.LakeLocations, "lakeMinnetonkaSpot0", "lakeGulfOfMexicoSpot0"),
            .. Missing(
                "fish",
                catalogue.Fish,
                "bullshark",
                "largemouthbass",
                "northernpike",
                "bluegillsunfish",
                "yellowperch",
                "whitecrappie"
            ),
            .. Missing<Lure>(catalogue, "lure_classicdrifter", "lure_SlateFin"),
            .. Missing<Rod>(catalogue, "rod_spinner1", "rod_offshore1"),
            .. Missing<Reel>(catalogue, "reel_spinner1", "reel_offshore1"),
            .. Missing<FishingLine>(catalogue, "line_strandix4", "line_saltwater40"),
            .. Missing<InventoryItem>(catalogue, "unlockall", "tidehaul_slot3", "tidehaul_slot4", "tidehaul_slot5"),
            .. Missing("expirables", catalogue.Expirables, "minnetonkaLicense", "tipSheet", "tipSheet90", "largePurchase"),
            .. Missing(
                "store",
                catalogue.Store,
                "lure_SlateFin",
                "newUserBundle",
                "minnetonkaLicense",
                "tipSheet",
                "tidehaul_slot3",
                "tidehaul_slot4",
                "tidehaul_slot5"
            ),
            .. catalogue.AutoAwards.GetAllPayouts().Any(payout => payout.ID == "facebookLike")
                ? []
                : (string[])["awards.auto lacks \"facebookLike\"."],
            .. Places(catalogue),
        ];

    /// <summary>
    /// Checks the order of the lakes. The first one ships with the game. The last one must be that of the lessons, as the tip
    /// sheet leaves it out.
    /// </summary>
    static IEnumerable<string> Places(VeveduZoz catalogue)
    {
        // An empty list gives null here and below, and so is reported by both tests.
        if (catalogue.Lakes.FirstOrDefault()?.ID != "lakeMinnetonka")
            yield return "lakes must begin with \"lakeMinnetonka\".";
        if (catalogue.Lakes.LastOrDefault()?.ID != LakeDatabase.TutorialLakeID)
            yield return $"lakes must end with \"{LakeDatabase.TutorialLakeID}\".";
        // A missing lake gives null, and null < 1 is false, so only a lake without locations is
        // reported here. Missing already names "lakePowell" when it is absent.
        if (catalogue.Lakes.Get("lakePowell")?.LocationIDs.Length < 1)
            yield return "\"lakePowell\" needs a location.";
        // A missing lake passes here too, but then the last lake cannot have this id, and the test
        // of the order reports it.
        if (catalogue.Lakes.Get(LakeDatabase.TutorialLakeID)?.LocationIDs.Length < 2)
            yield return $"\"{LakeDatabase.TutorialLakeID}\" needs two locations.";
        // Slots 0 to 2 must not be in the inventory, just as slots 3 to 5 must be, which Missing
        // tests.
        for (var slot = 0; slot < 3; slot++)
            if (catalogue.Inventory.Get($"tidehaul_slot{slot}") != null)
                yield return $"\"tidehaul_slot{slot}\" would close a slot that is free from the start.";
    }

    /// <summary>
    /// Keeps the ids for which Get finds nothing; the list's name serves only the message.
    /// </summary>
    static IEnumerable<string> Missing<T>(string list, IItemDatabase<T> items, params string[] ids)
        where T : class, IItem => ids.Where(id => items.Get(id) == null).Select(id => $"{list} lacks \"{id}\".");

    /// <summary>
    /// T cannot be inferred from the arguments, so the caller must name it. It also goes into the
    /// message, as in: inventory lacks the Rod "rod_spinner1".
    /// </summary>
    static IEnumerable<string> Missing<T>(VeveduZoz catalogue, params string[] ids)
        where T : class =>
        ids.Where(id => catalogue.Inventory.Get<T>(id) == null).Select(id => $"inventory lacks the {typeof(T).Name} \"{id}\".");
}
