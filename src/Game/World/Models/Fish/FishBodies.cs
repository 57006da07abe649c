using Vantor.Engine;

/// The body records of all species.
public static class FishBodies
{
    static SortedDictionary<string, FishBody>? all;

    static FishBodies() => FreshStart.Add(static () => all = null);

    public static IReadOnlyDictionary<string, FishBody> All => all ??= ModelRecords.Read<FishBody>("fish");

    /// By id or template name; a species without a body of its own swims as a bass.
    public static FishBody Find(string name) =>
        All.TryGetValue(name, out var body) ? body : All.Values.FirstOrDefault(other => other.Template == name) ?? All["largemouthbass"];
}
