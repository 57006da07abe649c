using Vantor.Engine;

/// <summary>The body records of all species.</summary>
public static class FishBodies
{
    static SortedDictionary<string, FishBody>? all;
    static Dictionary<string, FishBody>? templates;

    static FishBodies() => FreshStart.Add(static () => (all, templates) = (null, null));

    public static IReadOnlyDictionary<string, FishBody> All => all ??= ModelRecords.Read<FishBody>("fish");

    /// <summary>The body of a model by the name that the catalogue has for it.</summary>
    public static FishBody? FindTemplate(string name) =>
        (templates ??= All.Values.ToDictionary(body => body.Template)).GetValueOrDefault(name);

    /// <summary>The body of a species by its id; one without a record swims as a bass.</summary>
    public static FishBody Find(string id) => All.GetValueOrDefault(id) ?? All["largemouthbass"];
}
