namespace Halvik.Tools;

/// Are the places of the lakes complete, and can one fish there?
static class PlaceChecks
{
    public static readonly ContentCheck[] All =
    [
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
}
