using Vantor.Engine;

namespace Halvik.Tools;

/// <summary>Are the places of the lakes complete, and can one fish there?</summary>
static class PlaceChecks
{
    public static readonly ContentCheck[] All =
    [
        new("maps: all can be built", () => LakeMap.All.Values.SelectMany(map => map.FindMistakes())),
        new(
            "maps: every lake has a pin, a map, pictures and a licence",
            () => SourceCatalogue.Load().Lakes.Where(lake => !lake.Inaccessible).SelectMany(FindMistakes)
        ),
        new("places: all can be fished", () => LakePlaces.All.Values.AsParallel().AsOrdered().SelectMany(PlaceRules.FindMistakes)),
        new(
            "places: every location of the catalogue has one",
            () =>
                SourceCatalogue
                    .Load()
                    .LakeLocations.Where(location => !LakePlaces.All.ContainsKey(location.LocationScene))
                    .Select(location => $"{location.ID}: there is no place \"{location.LocationScene}\" in content/places")
        ),
        new("places: a beginner who casts beside the hotspot is soon bitten, and sees it coming", FindSlowWater),
        new("places: slow hands are bitten", FindWaterForQuickHands),
        new("places: who follows the shark can hook it", FindShySharks),
        new("places: fish of the first lakes hold on for a hand that takes a second", FindHastyFish),
    ];

    /// <summary>
    /// Fishes where beginners do, as they do: with the first gear and beside the hotspot. At home they know no pattern yet. At the second
    /// lake they do, and slow hands get none of it right.
    /// </summary>
    static IEnumerable<string> FindSlowWater()
    {
        const int lastLevelAtHome = 3;
        var catalogue = SourceCatalogue.Load();
        var home = catalogue.LakeLocations.Where(static location => location.UnlockLevel <= lastLevelAtHome);
        var away = catalogue.Lakes.Get(TutorialRules.SecondLakeID)!.GetLocations()[0];
        return home.SelectMany(static spot =>
                new[] { .5f, 2 }.SelectMany(pause => FindWaits(spot, plain: true, pause, patience: 20, leastBites: 80))
            )
            .Concat(FindWaits(away, plain: false, pause: 1.3f, patience: 40, leastBites: 70));
    }

    static IEnumerable<string> FindWaits(LakeLocation location, bool plain, float pause, float patience, int leastBites)
    {
        const int casts = 100;
        const float leastApproach = 1.2f;
        var approaches = FindBites(location, VeveduZoz.Instance.Inventory.GetDefaultLure(), casts, plain, pause, patience)
            .ConvertAll(static bite => bite.Approach);
        var where = $"{location.ID}, with a swipe every {pause} s";
        if (approaches.Count < leastBites)
            yield return $"{where}: only {approaches.Count} of {casts} casts are bitten within {patience} s";
        if (approaches.Count(static seconds => seconds >= leastApproach) < approaches.Count / 2)
            yield return $"{where}: most fish are seen coming for less than {leastApproach} s";
    }

    /// <summary>Fishes where each place opens, with the lure for it, as slow hands do. They get no pattern right.</summary>
    static IEnumerable<string> FindWaterForQuickHands()
    {
        // Few casts, since there are many places. Sound water has three bites in four casts, so chance alone fails none.
        const int casts = 40,
            leastBites = casts / 2;
        const float pause = 1.8f,
            patience = 40;
        return from location in SourceCatalogue.Load().LakeLocations
            where location.Lake is { Inaccessible: false }
            let bites = FindBites(location, Shopper.BestLure(location, location.UnlockLevel), casts, plain: false, pause, patience).Count
            where bites < leastBites
            select $"{location.ID}, with a swipe every {pause} s: only {bites} of {casts} casts are bitten within {patience} s";
    }

    /// <summary>
    /// Fishes each place that the shark visits while it is there. An alert and two maps announce it, so whoever comes should have a fair
    /// chance, with the lure for the place as with the one that everybody has.
    /// </summary>
    static IEnumerable<string> FindShySharks()
    {
        const int casts = 100;
        foreach (var lake in SourceCatalogue.Load().Lakes.Where(static lake => lake is { IsSaltwater: true, Inaccessible: false }))
        foreach (var location in lake.GetLocations().Take(SharkCalendar.LocationsInSharkLake))
        foreach (var lure in new[] { Shopper.BestLure(location, location.UnlockLevel), VeveduZoz.Instance.Inventory.GetDefaultLure() })
        {
            lake.SharkLocation = location.OrderOnLake;
            var bites = FindBites(location, lure, casts, plain: false, pause: 1, patience: 40);
            if (bites.All(static bite => bite.Fish.ReferenceFish!.ID != FishDatabase.SharkID))
                yield return $"{location.ID}: the visiting shark takes {lure.ID} in none of {casts} casts";
        }
    }

    /// <summary>Casts beside the hotspot, and tells what bit and for how many seconds it was seen coming.</summary>
    static List<(FishEntry Fish, float Approach)> FindBites(
        LakeLocation location,
        Lure lure,
        int casts,
        bool plain,
        float pause,
        float patience
    )
    {
        GlobalRandom.SeedEverything(1);
        using var water = TestWater.WithFirstGear(location, lure, AnglerSkill.Find("average")! with { SwipePause = pause });
        var bites = new List<(FishEntry, float)>();
        for (var cast = 0; cast < casts; cast++)
        {
            water.AimBesideHotspot();
            if (water.FishFor(patience, plain).Fish is { } fish)
                bites.Add((fish, water.LastApproach));
        }
        return bites;
    }

    static IEnumerable<string> FindHastyFish()
    {
        const int lastLevel = 12;
        const float leastSeconds = 1.2f;
        var catalogue = SourceCatalogue.Load();
        var shark = new FishEntry(catalogue.Fish.Get(FishDatabase.SharkID)!, new(FishSize.Level.Monster, .5f));
        return from location in catalogue.LakeLocations.GetAllUnlocked(lastLevel)
            from fish in location
                .GetFishInLocation()
                .Select(id => new FishEntry(catalogue.Fish.Get(id)!, new(FishSize.Level.Medium, .5f)))
                .Concat(location.Lake is { IsSaltwater: true } ? [shark] : [])
            let species = fish.ReferenceFish!
            let seconds = species.BiteDuration[fish] + species.WaitAtLureTime[fish]
            where seconds < leastSeconds
            select $"{location.ID}: {species.ID} lets go after {seconds:0.0} s";
    }

    static IEnumerable<string> FindMistakes(Lake lake)
    {
        if (lake.Position == default)
            yield return $"{lake.ID}: it has no latitude and longitude";
        if (lake.License?.GetStoreItem() == null)
            yield return $"{lake.ID}: the store sells no licence for it";
        if (!LakeMap.All.TryGetValue(lake.MapScene, out var map))
            yield return $"{lake.ID}: there is no {lake.MapScene}.json in content/maps";
        else if (map.Spots.Length != lake.LocationIDs.Length)
            yield return $"{lake.ID}: it has {lake.LocationIDs.Length} locations, and its map has {map.Spots.Length} spots";
        foreach (var location in lake.GetLocations().Where(location => PlacePictures.Find(location.LocationScene) == null))
            yield return $"{location.ID}: it has no picture; ./play --open PlacePictures takes it";
    }
}
