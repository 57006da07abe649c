using Vantor.Engine;

/// The body records of all species.
public static class FishBodies
{
    static SortedDictionary<string, FishBody>? all;

    static FishBodies() => FreshStart.Add(static () => all = null);

    public static IReadOnlyDictionary<string, FishBody> All => all ??= ModelRecords.Read<FishBody>("fish");
}
