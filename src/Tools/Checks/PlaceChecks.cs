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
    ];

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
