using Vantor.Engine;

/// All places by id, which is also the name of their scene.
public static class LakePlaces
{
    static SortedDictionary<string, LakePlace>? all;

    public static IReadOnlyDictionary<string, LakePlace> All => all ??= ModelRecords.Read<LakePlace>("places");

    /// Where everybody begins.
    public static LakePlace First => All["MinnetonkaLocation1"];

    /// Each place as the fishing loads it.
    public static void RegisterScenes()
    {
        foreach (var (id, place) in All)
            Scenes.RegisterGradual(id, scene => LakeWorld.Build(scene, place));
    }

    static LakePlaces() => FreshStart.Add(static () => all = null);
}
