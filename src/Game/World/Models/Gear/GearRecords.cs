/*
 * Reads tackle records on first use and keeps them until a fresh start drops them. Lures are
 * stored one by one; rods, reels and lines come as families, which `Expand` turns into a
 * dictionary with one entry a step or strength. The Find methods accept an id or a name built from
 * the record's own.
 */
using Vantor.Engine;

/// The records of all tackle by id. Catalogue entries name a model by its id or by its template: "LureClassicDrifter",
/// and "RodReedmaster" for the first of that family.
public static class GearRecords
{
    static SortedDictionary<string, LureBody>? lures;
    static SortedDictionary<string, RodBody>? rods;
    static SortedDictionary<string, ReelBody>? reels;
    static SortedDictionary<string, LineBody>? lines;

    static GearRecords() => FreshStart.Add(static () => (lures, rods, reels, lines) = (null, null, null, null));

    public static IReadOnlyDictionary<string, LureBody> Lures => lures ??= ModelRecords.Read<LureBody>("gear/lures");

    /// <summary>
    /// A family with three steps yields three rods, made with steps 0, 1 and 2.
    /// </summary>
    public static IReadOnlyDictionary<string, RodBody> Rods =>
        rods ??= Expand(ModelRecords.Read<RodFamily>("gear/rods").Values.SelectMany(family => family.Steps.Select((_, step) => new RodBody(family, step))), rod => rod.Id);

    public static IReadOnlyDictionary<string, ReelBody> Reels =>
        reels ??= Expand(ModelRecords.Read<ReelFamily>("gear/reels").Values.SelectMany(family => family.Steps.Select((_, step) => new ReelBody(family, step))), reel => reel.Id);

    public static IReadOnlyDictionary<string, LineBody> Lines =>
        lines ??= Expand(ModelRecords.Read<LineFamily>("gear/lines").Values.SelectMany(family => family.Strengths.Select((_, step) => new LineBody(family, step))), line => line.Id);

    /// <summary>
    /// The id wins over the name. Case counts, and null means that neither matched.
    /// </summary>
    public static LureBody? FindLure(string name) =>
        Lures.GetValueOrDefault(name) ?? Lures.Values.FirstOrDefault(lure => "Lure" + Letters(lure.Name) == name);

    public static RodBody? FindRod(string name)
    {
        if (Rods.TryGetValue(name, out var known))
            return known;
        // All steps of a family share its name, so the first in ordinal order of ids is returned;
        // there, an ending of "10" comes before "2".
        foreach (var rod in Rods.Values)
            if ("Rod" + Letters(rod.Family.Name) == name)
                return rod;
        return null;
    }

    /// <summary>
    /// Numbers outside 1 to 6 stay digits: 7 gives "7".
    /// </summary>
    public static string Roman(int number) => number switch { 1 => "I", 2 => "II", 3 => "III", 4 => "IV", 5 => "V", 6 => "VI", _ => number.ToString() };

    static string Letters(string name) => string.Concat(name.Where(char.IsLetterOrDigit));

    static SortedDictionary<string, T> Expand<T>(IEnumerable<T> items, Func<T, string> id)
    {
        var all = new SortedDictionary<string, T>(StringComparer.Ordinal);
        // `Add` throws on a second item with the same id, so no record silently replaces another.
        foreach (var item in items)
            all.Add(id(item), item);
        return all;
    }
}
