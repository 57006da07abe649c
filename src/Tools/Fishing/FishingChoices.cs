/*
 * Holds the options of a fishing command and turns them into catalogue items, locations, a player
 * and a TestWater. The constructor loads the catalogue before anything is looked up, then stores
 * the pairs unchecked by name; a value is parsed only when a report asks for it, and each getter
 * has a fallback for a missing option. Bad values mostly end in a UsageException that names the
 * option or the ID.
 */
using System.Globalization;
using Vantor.Config;

namespace Halvik.Tools;

/// <summary>`--name value` pairs, and what they choose from the catalogue.</summary>
sealed class FishingChoices
{
    readonly Dictionary<string, string> values = [];

    public FishingChoices(string[] options)
    {
        // The catalogue is read from its sources, so that tuning needs no build between two runs.
        SourceCatalogue.Load();
        // Each chunk must be a name with two dashes and a value, so "--casts 50" is stored as
        // "casts" and "50". An odd word at the end makes a chunk of one, which fails the pattern
        // before pair[1] is read. A repeated name keeps its last value.
        foreach (var pair in options.Chunk(2))
            values[pair is [['-', '-', .. var name], var value] ? name : throw new UsageException(FishingCommand.Usage)] = pair[1];
    }

    public bool HasGear => values.ContainsKey("line") || values.ContainsKey("reel") || values.ContainsKey("rod");

    public AnglerSkill Skill => FindSkill(Text("player", "sensible"));

    public static AnglerSkill FindSkill(string name) =>
        AnglerSkill.Find(name)
        ?? throw new UsageException($"There is no player \"{name}\": {string.Join(", ", AnglerSkill.All.Select(skill => skill.Name))}.");

    public string Text(string name, string fallback) => values.GetValueOrDefault(name, fallback);

    /// <summary>
    /// NumberStyles.None admits digits only, so "-5", "+5" and "1,000" are refused, and the test
    /// above 0 refuses "0". Reports can therefore divide by the result.
    /// </summary>
    public int Number(string name, int fallback) =>
        !values.TryGetValue(name, out var text) ? fallback
        : int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number > 0 ? number
        : throw new UsageException($"--{name} takes a whole number above 0.");

    /// <summary>
    /// A date without a zone is read as UTC, so the result does not depend on where the tool runs.
    /// </summary>
    public DateTime Now =>
        !values.TryGetValue("now", out var text) ? TestWater.UsualDate
        : DateTime.TryParse(
            text,
            CultureInfo.InvariantCulture,
            DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal,
            out var now
        )
            ? now
        : throw new UsageException("--now takes a date such as 2026-06-04.");

    /// <summary>
    /// Builds the water from the options, at the first chosen location unless one is given. A
    /// "beat" replaces only the swipe pause, in a copy, so the shared skill stays as it is. The
    /// caller disposes the water.
    /// </summary>
    public TestWater Water(LakeLocation? location = null) =>
        new(
            location ?? Locations()[0],
            Item("lure", inventory => inventory.GetDefaultLure()),
            Item("rod", inventory => inventory.GetDefaultRod()),
            Item("line", inventory => inventory.GetDefaultLine()),
            Skill is var skill && values.TryGetValue("beat", out var beat)
                ? skill with
                {
                    SwipePause = float.Parse(beat, CultureInfo.InvariantCulture),
                }
                : skill,
            Now
        );

    /// <summary>
    /// A lake takes precedence over a location and yields all of its locations; a location yields
    /// just itself.
    /// </summary>
    public LakeLocation[] Locations()
    {
        if (values.TryGetValue("lake", out var id))
            return [.. (VeveduZoz.Instance.Lakes.Get(id) ?? throw Missing("lake", id)).GetLocations()];
        id = Text("location", LakeLocationDatabase.FirstLocationID);
        return [VeveduZoz.Instance.LakeLocations.Get(id) ?? throw Missing("location", id)];
    }

    /// <summary>
    /// The fallback runs only when the option is absent. An ID that is given but not found as a T
    /// is an error and never falls back.
    /// </summary>
    public T Item<T>(string name, Func<IInventoryItemDatabase, T> fallback)
        where T : class, IInventoryItem =>
        !values.TryGetValue(name, out var id)
            ? fallback(VeveduZoz.Instance.Inventory)
            : VeveduZoz.Instance.Inventory.Get<T>(id) ?? throw Missing(name, id);

    static UsageException Missing(string kind, string id) => new($"The catalogue has no {kind} \"{id}\".");
}
