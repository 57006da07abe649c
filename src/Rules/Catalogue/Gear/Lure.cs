using Vantor.Config;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

public enum LureSwipeDirection
{
    Up,
    Down,
    Left,
    Right,
}

public sealed class Lure : InventoryItem
{
    /// <summary>The jig patterns of lures that name none, chosen by their position in the catalogue.</summary>
    static readonly string[] StandardPatterns = ["lrlr", "lllrrr", "udud", "dduu", "uuddlrlr"];

    readonly Lazy<bool> isPremium;

    /// <summary>The name of the lure's model.</summary>
    public string ResourceName { get; }

    /// <summary>How strongly the lure attracts each type of fish.</summary>
    public IReadOnlyDictionary<string, float> FishAttraction { get; }

    /// <summary>The depth in metres at which the lure rests after the cast.</summary>
    public float BuoyantDepth { get; }

    /// <summary>The jig pattern: the swipes that make the lure irresistible.</summary>
    public LureSwipeDirection[] Pattern { get; }

    /// <summary>Whether the lure is bought with the premium currency.</summary>
    public bool IsPremium => isPremium.Value;

    public Lure(ItemSource source, int sortOrder)
        : base(source, sortOrder)
    {
        ResourceName = source.GetText("gameResources") ?? throw new ArgumentException($"Lure {Name} ({ID}) has no resources");
        var attraction = source.Get("fishAttraction", (ObjectDictionary?)null) ?? [];
        FishAttraction = attraction.Keys.ToDictionary(fishType => fishType, fishType => attraction.Get(fishType, 0f));
        BuoyantDepth = source.Get("buoyantDepth", 5f);
        Pattern = ParsePattern(source.GetText("pattern") ?? StandardPatterns[SortOrder % StandardPatterns.Length]);
        isPremium = new(() => this.GetStoreItemAtIndex(0)?.VirtualCurrency == CurrencyType.Premium);
    }

    static LureSwipeDirection[] ParsePattern(string letters) =>
        [
            .. letters.Select(letter =>
                letter switch
                {
                    'd' => LureSwipeDirection.Down,
                    'l' => LureSwipeDirection.Left,
                    'r' => LureSwipeDirection.Right,
                    _ => LureSwipeDirection.Up,
                }
            ),
        ];

    public float AttractionForFish(Fish fish) => FishAttraction.GetValueOrDefault(fish.FishType);

    /// <summary>The types of fish that the lure attracts most, two at the most.</summary>
    public IEnumerable<string> BestFor =>
        FishAttraction
            .Where(type => type.Value > 0 && type.Value > FishAttraction.Values.Max() - .15f)
            .OrderByDescending(static type => type.Value)
            .Take(2)
            .Select(static type => type.Key);

    /// <summary>
    /// How strongly the lure attracts a fish at a lake, with the bonus of the week: its lure gains, lures for the basic
    /// currency lose, premium ones stay the same.
    /// </summary>
    public float AttractionForFishAtLake(Fish fish, Lake lake, DateTime time)
    {
        var attraction = AttractionForFish(fish);
        if (VeveduZoz.Instance.WeeklyLakeBonuses.GetFromLake(lake.ID, time) is not { } bonus || bonus.AffectedFish != fish.ID)
            return attraction;
        if (bonus.LureID == ID)
            return Math.Max(attraction, bonus.IncreaseLureTo);
        return IsPremium ? attraction : Math.Min(attraction, bonus.DecreaseOthersTo);
    }

    /// <summary>Loads the template of the model; null when there is none.</summary>
    public void LoadPrefab(Action<SceneObject?>? callback) => Resources.LoadResource(ResourceName, callback);

    public void UnloadPrefab() => Resources.UnloadResource(ResourceName);

    static Lure? defaultLure;

    /// <summary>The lure that stands in where the catalogue has none.</summary>
    public static Lure DefaultLure =>
        defaultLure ??= new(
            new ObjectDictionary
            {
                ["id"] = "defaultLure",
                ["gameResources"] = "TestLure2",
                ["icon"] = "TestLure2Icon",
                ["name"] = "Super Reed Minnow",
            },
            0
        );
}
