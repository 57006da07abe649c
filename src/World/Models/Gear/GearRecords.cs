/*
 * Reads the tackle records and indexes them by id and, for lures and rods, by template name. Lures
 * are stored one by one, while rods, reels and lines come as families that `Expand` spreads into
 * one entry a step. The template lookups are built from the finished dictionaries. `ReelFor` swaps
 * "rod_" for "reel_" in the rod's id and, if there is no such reel, takes the nearest step of the
 * same style.
 */
using Vantor.Engine;

namespace Halvik;

/// <summary>The records of all tackle by id.</summary>
public static class GearRecords
{
    static readonly FreshLazy<SortedDictionary<string, LureBody>> LureRecords = new(static () => ModelRecords.Read<LureBody>("gear/lures"));
    /// <summary>
    /// Only the index of a step is passed on: a family with three steps gives rods 0, 1 and 2, each
    /// with its own id.
    /// </summary>
    static readonly FreshLazy<SortedDictionary<string, RodBody>> RodRecords = new(static () =>
        Expand(
            ModelRecords
                .Read<RodFamily>("gear/rods")
                .Values.SelectMany(family => family.Steps.Select((_, step) => new RodBody(family, step))),
            rod => rod.Id
        )
    );
    static readonly FreshLazy<SortedDictionary<string, ReelBody>> ReelRecords = new(static () =>
        Expand(
            ModelRecords
                .Read<ReelFamily>("gear/reels")
                .Values.SelectMany(family => family.Steps.Select((_, step) => new ReelBody(family, step))),
            reel => reel.Id
        )
    );
    static readonly FreshLazy<SortedDictionary<string, LineBody>> LineRecords = new(static () =>
        Expand(
            ModelRecords
                .Read<LineFamily>("gear/lines")
                .Values.SelectMany(family => family.Strengths.Select((_, step) => new LineBody(family, step))),
            line => line.Id
        )
    );
    static readonly FreshLazy<ILookup<string, LureBody>> LureTemplates = new(static () => Lures.Values.ToLookup(lure => lure.Template));
    /// <summary>
    /// The nullable element lets `FindRod` answer null for an unknown name, since a lookup gives an
    /// empty sequence for a missing key.
    /// </summary>
    static readonly FreshLazy<ILookup<string, RodBody?>> RodTemplates = new(static () =>
        Rods.Values.ToLookup(rod => rod.Template, rod => (RodBody?)rod)
    );

    public static IReadOnlyDictionary<string, LureBody> Lures => LureRecords.Value;
    public static IReadOnlyDictionary<string, RodBody> Rods => RodRecords.Value;
    public static IReadOnlyDictionary<string, ReelBody> Reels => ReelRecords.Value;
    public static IReadOnlyDictionary<string, LineBody> Lines => LineRecords.Value;

    /// <summary>The lure whose model has that name in the catalogue.</summary>
    public static LureBody? FindLure(string template) => LureTemplates.Value[template].FirstOrDefault();

    public static RodBody? FindRod(string template) => RodTemplates.Value[template].FirstOrDefault();

    /// <summary>The reel that is shown on a rod: one of the same make and step, or at least of its kind.</summary>
    public static ReelBody ReelFor(RodBody rod) =>
        Reels.GetValueOrDefault(rod.Id.Replace("rod_", "reel_")) is { Family: not null } same
            ? same
            : Reels.Values.Where(reel => reel.Family.Style == rod.Family.Style).MinBy(reel => Math.Abs(reel.Step - rod.Step));

    /// <summary>
    /// Numerals go up to six; other numbers stay digits, so 7 gives "7".
    /// </summary>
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

    /// <summary>
    /// `Add` throws when two items share an id, so a clash between families stops the load instead
    /// of hiding a record.
    /// </summary>
    static SortedDictionary<string, T> Expand<T>(IEnumerable<T> items, Func<T, string> id)
    {
        var all = new SortedDictionary<string, T>(StringComparer.Ordinal);
        foreach (var item in items)
            all.Add(id(item), item);
        return all;
    }
}
