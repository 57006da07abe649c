using Vantor.Engine;

namespace Halvik;

/// <summary>
/// The places as they stand in content/places, by id, which is also the name of their scene. Tools and showrooms read them
/// here; the fishing gets them from a `LakeBundle`.
/// </summary>
public static class LakePlaces
{
    public const string Folder = "places";

    static readonly HashSet<string> Registered = [];
    static readonly FreshLazy<SortedDictionary<string, LakePlace>> Records = new(static () => ModelRecords.Read<LakePlace>(Folder));

    public static IReadOnlyDictionary<string, LakePlace> All => Records.Value;

    /// <summary>The place at which every player begins.</summary>
    public static LakePlace First => All["MinnetonkaLocation1"];

    /// <summary>
    /// Registers the scenes of places that come with the game. Their lakes count as ready from now on, and are never fetched.
    /// </summary>
    public static void RegisterScenes(IEnumerable<LakePlace> places)
    {
        foreach (var place in places)
            RegisterScene(place.Id, new(place));
    }

    /// <summary>Registers the scene of a place whose record is read when the scene is first built.</summary>
    public static void RegisterScene(string id, Lazy<LakePlace> place)
    {
        Scenes.RegisterGradual(id, scene => LakeWorld.Build(scene, place.Value));
        Registered.Add(id);
    }

    /// <summary>After a fresh start, as tests make it, the scenes of far lakes are missing again.</summary>
    static LakePlaces() =>
        FreshStart.Add(static () =>
        {
            foreach (var id in Registered)
                Scenes.Unregister(id);
            Registered.Clear();
        });
}
