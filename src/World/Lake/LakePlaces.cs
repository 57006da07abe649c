using Vantor.Engine;

/// The places as they stand in content/places, by id, which is also the name of their scene. Tools and showrooms read them
/// here; the fishing gets them from a `LakeBundle`.
public static class LakePlaces
{
    public const string Folder = "places";

    static readonly HashSet<string> Registered = [];
    static SortedDictionary<string, LakePlace>? all;

    public static IReadOnlyDictionary<string, LakePlace> All => all ??= ModelRecords.Read<LakePlace>(Folder);

    /// Where everybody begins.
    public static LakePlace First => All["MinnetonkaLocation1"];

    /// Into the program's own table: their lakes count as ready from now on, and are never fetched.
    public static void RegisterScenes(IEnumerable<LakePlace> places)
    {
        foreach (var place in places)
            RegisterScene(place.Id, new(place));
    }

    /// For a record that is read when its scene is first built.
    public static void RegisterScene(string id, Lazy<LakePlace> place)
    {
        Scenes.RegisterGradual(id, scene => LakeWorld.Build(scene, place.Value));
        Registered.Add(id);
    }

    /// After a fresh start a far lake is missing again.
    static LakePlaces() =>
        FreshStart.Add(static () =>
        {
            all = null;
            foreach (var id in Registered)
                Scenes.Unregister(id);
            Registered.Clear();
        });
}
