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
        new("places: a beginner who casts beside the hotspot is soon bitten", FindSlowWater),
    ];

    /// <summary>Fishes where beginners do, as they do: with the first gear, and without knowing of hotspots and patterns.</summary>
    static IEnumerable<string> FindSlowWater()
    {
        const int lastLevel = 3,
            casts = 100,
            leastBites = 80;
        const float patience = 20,
            calmPause = 2;
        var quick = AnglerSkill.Find("average")!;
        var catalogue = SourceCatalogue.Load();
        foreach (var location in catalogue.LakeLocations.Where(static location => location.UnlockLevel <= lastLevel))
        foreach (var hand in (AnglerSkill[])[quick, quick with { SwipePause = calmPause }])
        {
            GlobalRandom.SeedEverything(1);
            var gear = catalogue.Inventory;
            using var water = new TestWater(location, gear.GetDefaultLure(), gear.GetDefaultRod(), gear.GetDefaultLine(), hand);
            var bites = 0;
            for (var cast = 0; cast < casts; cast++)
            {
                water.AimBesideHotspot();
                bites += water.FishFor(patience, plain: true).Fish != null ? 1 : 0;
            }
            if (bites < leastBites)
                yield return $"{location.ID}: only {bites} of {casts} casts are bitten within {patience} s, with a swipe every {hand.SwipePause} s";
        }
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
