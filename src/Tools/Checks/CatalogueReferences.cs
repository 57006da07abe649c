/*
 * Follows the ids that entries of the catalogue use to point at one another, and yields a line for
 * each that leads nowhere. Broken goes through the lists in turn and resolves ids through the
 * database they belong to. Links in the ticker are left to LeadsSomewhere and awards to
 * BrokenAwards. Nothing is changed on the way, so the order of the loops only decides the order of
 * the lines.
 */
using Vantor.Config;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>Ids in one list that name an entry of another.</summary>
static class CatalogueReferences
{
    public static IEnumerable<string> Broken(VeveduZoz catalogue)
    {
        // Lures and challenges may name a type or a single species, so both go into one set.
        var fishTypes = catalogue.Fish.SelectMany(fish => (string[])[fish.FishType, fish.ID]).ToHashSet();
        // Groups the mentions of a location by its id. An id that no lake lists gives an empty
        // group, hence a count of 0 below, and a lake that lists a place twice counts twice.
        var owners = catalogue.Lakes.SelectMany(lake => lake.LocationIDs).ToLookup(id => id);

        foreach (var lake in catalogue.Lakes)
        {
            foreach (var id in lake.LocationIDs)
                if (catalogue.LakeLocations.Get(id) == null)
                    yield return $"lake {lake.ID}: there is no location \"{id}\".";
            if (lake.LicenseID != null && lake.License == null)
                yield return $"lake {lake.ID}: there is no license \"{lake.LicenseID}\".";
            // A lake that needs a license must offer the short one as well; a lake without
            // LicenseID skips both tests.
            if (lake.LicenseID != null && lake.ShortLicense == null)
                yield return $"lake {lake.ID}: there is no short license \"{lake.ShortLicenseID}\".";
            // Asked only when the license was found, so that a missing one is not reported twice.
            if (lake.License is { } license && license.GetStoreItem() == null)
                yield return $"lake {lake.ID}: nothing sells its license.";
        }
        foreach (var location in catalogue.LakeLocations)
        {
            if (owners[location.ID].Count() != 1)
                yield return $"location {location.ID}: {owners[location.ID].Count()} lakes list it.";
            foreach (var fish in location.GetFishInLocation())
                if (catalogue.Fish.Get(fish) == null)
                    yield return $"location {location.ID}: there is no fish \"{fish}\".";
        }
        foreach (var lure in catalogue.Inventory.GetItems<Lure>())
        foreach (var type in lure.FishAttraction.Keys)
            if (!fishTypes.Contains(type))
                yield return $"lure {lure.ID}: no fish is of type \"{type}\".";
        // The shark is the one species that may be absent from every location.
        foreach (var fish in catalogue.Fish)
            if (!catalogue.LakeLocations.Any(location => location.ContainsFish(fish.ID)) && fish.ID != FishDatabase.SharkID)
                yield return $"fish {fish.ID}: it lives nowhere.";
        foreach (var challenge in catalogue.Challenges)
        {
            foreach (var type in challenge.FishTypes ?? new HashSet<string>())
                if (!fishTypes.Contains(type))
                    yield return $"challenge {challenge.ID}: no fish is of type \"{type}\".";
            // The pattern also fails on null, so a missing achievement, one with fewer than two
            // steps and one without TotalProgress all end in this line.
            if (
                challenge is AchievementChallenge { AchievementID: var id }
                && catalogue.AllActions.Get<EvaluatedAchievement>(id) is not { MaxSteps: >= 2, TotalProgress: not null }
            )
                yield return $"challenge {challenge.ID}: there is no achievement \"{id}\" with steps.";
        }
        foreach (var board in catalogue.AllActions.GetItems<EvaluatedLeaderboard>())
        {
            // A global board belongs to no lake, so its Location is not looked at.
            if (!board.Global && catalogue.Lakes.Get(board.Location) == null)
                yield return $"leaderboard {board.ID}: there is no lake \"{board.Location}\".";
            if (board.Type == GameLeaderboards.LeaderboardType.FishWeight && catalogue.Fish.Get(board.Fish) == null)
                yield return $"leaderboard {board.ID}: there is no fish \"{board.Fish}\".";
        }
        foreach (var bonus in catalogue.WeeklyLakeBonuses)
        {
            // The fish can only be looked for once the lake is known, hence the else; the lure
            // does not depend on the lake and is tested either way.
            if (bonus.Lake == null)
                yield return $"halvikReport {bonus.ID}: there is no such lake.";
            else if (!bonus.Lake.GetLocations().Exists(location => location.ContainsFish(bonus.AffectedFish ?? "")))
                yield return $"halvikReport {bonus.ID}: no \"{bonus.AffectedFish}\" lives there.";
            if (catalogue.Inventory.Get<Lure>(bonus.LureID) == null)
                yield return $"halvikReport {bonus.ID}: there is no lure \"{bonus.LureID}\".";
        }
        // A hint without an action is plain text and needs no target.
        foreach (var hint in catalogue.Hints.Where(hint => !string.IsNullOrEmpty(hint.Action)))
            if (!LeadsSomewhere(catalogue, hint.Action!))
                yield return $"ticker \"{hint.Description}\": \"{hint.Action}\" leads nowhere.";
        foreach (var hint in catalogue.Hints)
            if (hint.LakeID != null && catalogue.Lakes.Get(hint.LakeID) == null)
                yield return $"ticker \"{hint.Description}\": there is no lake \"{hint.LakeID}\".";
        foreach (
            var item in catalogue
                .Inventory.Select(item => (item.ID, item.PreferredStoreItems))
                .Concat(catalogue.Expirables.Select(item => (item.ID, item.PreferredStoreItems)))
        )
        foreach (var id in item.PreferredStoreItems)
            if (catalogue.Store.Get(id) == null)
                yield return $"{item.ID}: there is no store item \"{id}\".";
        foreach (var name in ((ObjectDictionary?)catalogue.RawValues).GetChildDictionary("StoreItem").Keys)
            if (catalogue.Store.Get(name) == null)
                yield return $"values StoreItem.{name}: there is no such store item.";
        foreach (var mistake in BrokenAwards(catalogue))
            yield return mistake;
        // The items a new player starts with come from the static configuration, not from the
        // catalogue, but their ids must be found in its inventory. A missing list counts as empty.
        foreach (var item in StaticConfigurationFile.StaticConfig.GetChildDictionary("Inventory").GetList("DefaultItems") ?? [])
            if (catalogue.Inventory.Get((item as ObjectDictionary).Get("id", (string?)null)) == null)
                yield return $"staticconfig.json: there is no item \"{(item as ObjectDictionary).Get("id", "")}\" to start with.";
    }

    /// <summary>
    /// Splits at the first colon only, so that an address after OpenURL stays whole. A link without
    /// a colon has one part and fails even for a known verb: "ViewWorldMap:" passes, "ViewWorldMap"
    /// does not. A new verb has to be added here before a hint may use it.
    /// </summary>
    static bool LeadsSomewhere(VeveduZoz catalogue, string link) =>
        link.Split(':', 2) switch
        {
            ["ViewShop", var item] => catalogue.Store.Get(item) != null,
            ["ViewLake", var lake] => catalogue.Lakes.Get(lake) != null,
            [
                "OpenTidehaul"
                or "OpenAchievements"
                or "OpenRewards"
                or "OpenLuckyStrike"
                or "OpenOfferwall"
                or "ViewWorldMap"
                or "ViewPlayerCard"
                or "OpenURL",
                _,
            ] => true,
            _ => false,
        };

    static IEnumerable<string> BrokenAwards(VeveduZoz catalogue)
    {
        // The keys that an award may have at its top level. The abbreviations of the currencies
        // come from their configuration, so a new currency needs no change here.
        string[] keys =
        [
            "Basic",
            "Premium",
            "inv",
            "exp",
            "tf",
            "real",
            "prs",
            "pts",
            "bpc",
            "dur",
            "loc",
            .. Enum.GetValues<CurrencyType>().Select(type => type.GetConfiguration().Abbreviation),
        ];
        foreach (var (list, items) in SourceCatalogue.Databases(catalogue))
        foreach (var (id, source) in items.Sources)
        foreach (var (where, award) in source.Awards)
        {
            // Unknown keys are sought in the raw dictionary, apart from the parsed entries that
            // the next loop examines.
            foreach (var key in award.Keys.Except(keys))
                yield return $"{list} {id} {where}: awards know no \"{key}\".";
            // The parser turns the award into entries that can tell whether their content exists;
            // null from it means that there is nothing to test. Locations are looked up in the
            // catalogue in addition to that status.
            foreach (var entry in AwardDataParser.Instance.ConstructFromDictionary(award, null) ?? [])
                if (
                    entry.GetContentStatus() == AwardEntry.ContentStatus.DoesNotExist
                    || (entry is AwardEntryLakeLocation location && catalogue.LakeLocations.Get(location.LocationID) == null)
                )
                    yield return $"{list} {id} {where}: {entry.Key} does not exist.";
        }
    }
}
