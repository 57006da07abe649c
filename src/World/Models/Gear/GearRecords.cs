using Vantor.Engine;

/// <summary>The records of all tackle by id.</summary>
public static class GearRecords
{
    static SortedDictionary<string, LureBody>? lures;
    static SortedDictionary<string, RodBody>? rods;
    static SortedDictionary<string, ReelBody>? reels;
    static SortedDictionary<string, LineBody>? lines;
    static ILookup<string, LureBody>? lureTemplates;
    static ILookup<string, RodBody?>? rodTemplates;

    static GearRecords() =>
        FreshStart.Add(static () => (lures, rods, reels, lines, lureTemplates, rodTemplates) = (null, null, null, null, null, null));

    public static IReadOnlyDictionary<string, LureBody> Lures => lures ??= ModelRecords.Read<LureBody>("gear/lures");

    public static IReadOnlyDictionary<string, RodBody> Rods =>
        rods ??= Expand(
            ModelRecords
                .Read<RodFamily>("gear/rods")
                .Values.SelectMany(family => family.Steps.Select((_, step) => new RodBody(family, step))),
            rod => rod.Id
        );

    public static IReadOnlyDictionary<string, ReelBody> Reels =>
        reels ??= Expand(
            ModelRecords
                .Read<ReelFamily>("gear/reels")
                .Values.SelectMany(family => family.Steps.Select((_, step) => new ReelBody(family, step))),
            reel => reel.Id
        );

    public static IReadOnlyDictionary<string, LineBody> Lines =>
        lines ??= Expand(
            ModelRecords
                .Read<LineFamily>("gear/lines")
                .Values.SelectMany(family => family.Strengths.Select((_, step) => new LineBody(family, step))),
            line => line.Id
        );

    /// <summary>The lure whose model has that name in the catalogue.</summary>
    public static LureBody? FindLure(string template) =>
        (lureTemplates ??= Lures.Values.ToLookup(lure => lure.Template))[template].FirstOrDefault();

    public static RodBody? FindRod(string template) =>
        (rodTemplates ??= Rods.Values.ToLookup(rod => rod.Template, rod => (RodBody?)rod))[template].FirstOrDefault();

    /// <summary>The reel that is shown on a rod: one of the same make and step, or at least of its kind.</summary>
    public static ReelBody ReelFor(RodBody rod) =>
        Reels.GetValueOrDefault(rod.Id.Replace("rod_", "reel_")) is { Family: not null } same
            ? same
            : Reels.Values.Where(reel => reel.Family.Style == rod.Family.Style).MinBy(reel => Math.Abs(reel.Step - rod.Step));

    public static string Roman(int number) =>
        number switch
        {
            1 => "I",
            2 => "II",
            3 => "III",
            4 => "IV",
            5 => "V",
            6 => "VI",
            _ => number.ToString(),
        };

    static SortedDictionary<string, T> Expand<T>(IEnumerable<T> items, Func<T, string> id)
    {
        var all = new SortedDictionary<string, T>(StringComparer.Ordinal);
        foreach (var item in items)
            all.Add(id(item), item);
        return all;
    }
}
