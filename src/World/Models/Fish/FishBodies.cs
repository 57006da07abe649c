using Vantor.Engine;

namespace Halvik;

/// <summary>The body records of all species.</summary>
public static class FishBodies
{
    static readonly FreshLazy<SortedDictionary<string, FishBody>> Records = new(static () => ModelRecords.Read<FishBody>("fish"));
    static readonly FreshLazy<Dictionary<string, FishBody>> Templates = new(static () => All.Values.ToDictionary(body => body.Template));

    public static IReadOnlyDictionary<string, FishBody> All => Records.Value;

    /// <summary>The body of a model by the name that the catalogue has for it.</summary>
    public static FishBody? FindTemplate(string name) => Templates.Value.GetValueOrDefault(name);

    /// <summary>The body of a species by its id; one without a record swims as a bass.</summary>
    public static FishBody Find(string id) => All.GetValueOrDefault(id) ?? All["largemouthbass"];
}
