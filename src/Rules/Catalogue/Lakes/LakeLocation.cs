/*
 * Reads a fishing spot from its catalogue entry, with its scene, unlock level and fish, and finds
 * the lake it belongs to. The constructor reads the population last and leaves at least one
 * species with a positive weight. The lake is not part of the entry: `Lake` searches the lakes'
 * lists of location ids on first use, so the lakes must be loaded by then. The database builds the
 * spots and filters them by player level.
 */
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>A place on a lake where the boat can lie.</summary>
public sealed class LakeLocation : Item
{
    const string IdStart = "lake";

    /// <summary>
    /// Filled only during construction. Entries of weight 0 may stay in it beside the others.
    /// </summary>
    readonly List<PopulationWeight> population = [];
    /// <summary>
    /// Keeps the lake once found. A failed search is not remembered, so a spot without a lake
    /// searches again at each call.
    /// </summary>
    Lake? lake;

    public string LocationScene { get; }

    /// <summary>The player level that opens it.</summary>
    public int UnlockLevel { get; }

    /// <summary>A store item that opens it for good.</summary>
    public string? PermanentUnlockID { get; }

    /// <summary>The number of the location on its lake, which is the last digit of its id.</summary>
    public int OrderOnLake { get; }

    public LakeLocation(ItemSource source, int sortOrder)
        : base(source, sortOrder)
    {
        LocationScene = source.GetText("scene", "MinnetonkaLocation1") ?? "";
        UnlockLevel = source.Get("unlockLevel", SortOrder + 1);
        // The default drops the "lake" prefix and lowers the next letter only:
        // "lakeMinnetonkaSpot0" gives "minnetonkaSpot0". The length check keeps an id of just
        // "lake" from being indexed past its end.
        PermanentUnlockID = source.GetText(
            "permanentUnlock",
            ID.StartsWith(IdStart, StringComparison.Ordinal) && ID.Length > IdStart.Length
                ? char.ToLowerInvariant(ID[IdStart.Length]) + ID[(IdStart.Length + 1)..]
                : null
        );
        // Takes one digit, so the range is 0 to 9. An id that ends in something else gives 0.
        OrderOnLake = char.IsAsciiDigit(ID[^1]) ? ID[^1] - '0' : 0;
        ReadPopulation(source);
    }

    void ReadPopulation(ItemSource source)
    {
        // This pass only logs entries of the wrong type; the next loop does the reading.
        foreach (var entry in source.GetList("populations") ?? [])
            if (entry is not ObjectDictionary)
                EngineLog.Write(
                    LogLevel.Warning,
                    $"Invalid population entry. Expected dictionary, but got {entry?.GetType().Name ?? "null"}"
                );
        foreach (var entry in source.GetParts("populations"))
        {
            var fish = entry.GetText("fishType");
            if (string.IsNullOrEmpty(fish))
                EngineLog.Write(LogLevel.Warning, "No fish ID for population weight entry");
            // An entry without a fish id still counts, as largemouth bass with its own size and
            // weight.
            population.Add(
                new(string.IsNullOrEmpty(fish) ? "largemouthbass" : fish, entry.Get("sizeMultiplier", 1f), entry.Get("weight", 1f))
            );
        }
        // `PopulationWeight` raises negative weights to 0, so a list of only such entries is
        // replaced as if it were empty.
        if (population.Exists(entry => entry.Weight > 0))
            return;
        EngineLog.Write(LogLevel.Warning, $"Lake location {ID} has no population defined");
        population.Clear();
        population.AddRange([new("largemouthbass"), new("northernpike")]);
    }

    /// <summary>The location's lake; null for one that no lake lists, such as the default one.</summary>
    public Lake? Lake => lake ??= VeveduZoz.Instance.Lakes.FirstOrDefault(candidate => candidate.LocationIDs.Contains(ID));

    public IReadOnlyList<PopulationWeight> GetPopulation() => population;

    /// <summary>
    /// Includes species of weight 0, and repeats one that is listed twice.
    /// </summary>
    public IEnumerable<string> GetFishInLocation() => population.Select(entry => entry.FishID);

    public bool ContainsFish(string fishID) => population.Exists(entry => entry.FishID == fishID);

    /// <summary>
    /// False without a lake, since null equals no number, and for a `SharkLocation` of -1, which no
    /// `OrderOnLake` reaches.
    /// </summary>
    public bool HasSharkEncounter() => Lake?.SharkLocation == OrderOnLake;

    static LakeLocation? defaultLocation;

    /// <summary>
    /// Its empty population list makes the constructor fill in the two fallback species.
    /// </summary>
    public static LakeLocation DefaultLocation =>
        defaultLocation ??= new(
            new ObjectDictionary
            {
                ["id"] = "defaultLocation",
                ["name"] = "Dock",
                ["populations"] = new List<object?>(),
            },
            0
        );
}

public sealed class LakeLocationDatabase : ItemDatabase<LakeLocation, LakeLocation>
{
    public const string FirstLocationID = "lakeMinnetonkaSpot0";
    public const string FirstSaltwaterLocationID = "lakeGulfOfMexicoSpot0";

    public LakeLocationDatabase(List<object?>? itemDefinitions) => Build(itemDefinitions);

    public IEnumerable<LakeLocation> GetAllUnlocked(int currentLevel) => this.Where(location => location.UnlockLevel <= currentLevel);

    /// <summary>The locations that a rise from one player level to another opens.</summary>
    public IEnumerable<LakeLocation> GetUnlockedBetweenLevels(int oldLevel, int level) =>
        this.Where(location => location.UnlockLevel > oldLevel && location.UnlockLevel <= level);

    protected override LakeLocation MakeItem(int index, string? type, ItemSource source) => new(source, index);
}
