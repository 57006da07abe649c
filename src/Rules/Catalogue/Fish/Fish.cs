/*
 * Turns catalogue entries into fish species and holds the database that builds them. The
 * constructor of `Fish` reads plain values once and wraps the formulas for speed, fight, weight
 * and rewards in `FishExpression` objects, each with a default. A formula is evaluated when it is
 * indexed with a `FishSize`, so one `Fish` serves individuals of any size. Two built-in species
 * are made from small dictionaries on first use instead of coming from the catalogue. Models are
 * loaded and unloaded by `ResourceName`, apart from the species data.
 */
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// The constructor of `Fish` casts the catalogue's `depth` number to this type, so the order of the
/// members is part of the data format and the range check there must follow any change.
/// </summary>
public enum FishDepth
{
    Undefined,
    High,
    Medium,
    Low,
}

/// <summary>A species.</summary>
public sealed class Fish : Item
{
    /// <summary>
    /// Compared with the whole ID, case included. No catalogue value sets `IsPanfish`, so a further
    /// panfish has to be added here.
    /// </summary>
    static readonly string[] PanfishIDs = ["bluegillsunfish", "yellowperch", "whitecrappie"];

    /// <summary>The name of the species' model.</summary>
    public string ResourceName { get; }

    /// <summary>The type of fish, by which lures name what they attract.</summary>
    public string FishType { get; }

    /// <summary>The name of the type, such as "Trout".</summary>
    public string KindName { get; }
    public FishDepth Depth { get; }

    /// <summary>The most jumps in a fight.</summary>
    public float JumpCount { get; set; }
    public FishExpression BasePerceptionRadius { get; }
    public FishExpression TurnDamping { get; }
    public FishExpression ScaleFactor { get; }
    public FishExpression InterestedSpeed { get; }
    public FishExpression AttackSpeed { get; }
    public FishExpression IdleSpeed { get; }
    public FishExpression StoppedSpeed { get; }
    public FishExpression FightSpeed { get; }
    public FishExpression FightForce { get; }
    public FishExpression ExhaustionTime { get; }
    public FishExpression PanickyExhaustionTime { get; }
    public FishExpression RestTime { get; }

    /// <summary>The weight in pounds.</summary>
    public FishExpression Weight { get; }

    /// <summary>The length in inches.</summary>
    public FishExpression Length { get; }
    public FishExpression BiteDuration { get; }
    public FishExpression WaitAtLureTime { get; }
    public FishExpression FightStartDistance { get; }
    public FishExpression RewardMultiplierTime { get; }
    public FishExpression RewardMultiplierReputation { get; }
    public FishExpression RewardMultiplierBasic { get; }
    public FishExpression RewardMultiplierPremium { get; }

    /// <summary>The lure that it becomes when a larger fish takes it.</summary>
    public string LureID { get; }
    public bool IsPanfish { get; }

    public Fish(ItemSource source, int sortOrder)
        : base(source, sortOrder)
    {
        ResourceName = source.GetText("gameResources") ?? throw new ArgumentException($"Fish {Name} ({ID}) has no resources");
        // A species without a type is its own type: a lure attracts it only if its
        // `fishAttraction` names the ID.
        FishType = source.GetText("fishType", ID) ?? ID;
        KindName = source.GetText("kindName", Name) ?? "";
        // A missing depth counts as 2, `Medium`; a number outside 0 to 3, such as 7, becomes
        // `Undefined`.
        Depth = source.Get("depth", 2) is var depth and >= 0 and <= 3 ? (FishDepth)depth : FishDepth.Undefined;
        JumpCount = source.Get("jumpCount", 0f);
        BasePerceptionRadius = Expression("basePerceptionRadius", ".15");
        TurnDamping = Expression("turnDamping", "180");
        // The variable `FishScaleFactor` in the formulas below is `FishScale` + 1, so 1 to 2. It
        // is not the result of this expression.
        ScaleFactor = Expression("scaleFactor", "@lerp(.75, 2, FishScale)");
        InterestedSpeed = Expression("interestedSpeed", "1.2 * FishScaleFactor");
        AttackSpeed = Expression("attackSpeed", "1.7 * FishScaleFactor");
        IdleSpeed = Expression("idleSpeed", "1.15");
        StoppedSpeed = Expression("stoppedSpeed", ".25");
        FightSpeed = Expression("fightSpeed", "9 * FishScaleFactor");
        FightForce = Expression("fightForce", "3 * FishScaleFactor");
        ExhaustionTime = Expression("exhaustionTime", "5 * FishScaleFactor");
        // The random part is drawn at each evaluation, so two reads for the same fish can differ;
        // code that needs one value must keep it.
        PanickyExhaustionTime = Expression("panickyExhaustionTime", "3 + @rand() * 3");
        // Falls with size by default: 2 / 1 = 2 at scale 0, but 2 / 2 = 1 at scale 1.
        RestTime = Expression("restTime", "2 / FishScaleFactor");
        Weight = Expression("weight", "3 * FishScaleFactor");
        Length = Expression("length", "12 * FishScaleFactor");
        BiteDuration = Expression("biteDuration", "0.25");
        WaitAtLureTime = Expression("waitAtLureTime", "0.25");
        FightStartDistance = Expression("fightStart", "1.0");
        RewardMultiplierTime = Expression("rewardMultiplierTime", "1.0");
        RewardMultiplierReputation = Expression("rewardMultiplierReputation", "1.0");
        RewardMultiplierBasic = Expression("rewardMultiplierBasic", "1.0");
        RewardMultiplierPremium = Expression("rewardMultiplierPremium", "1.0");
        LureID = source.GetText("lureID", "lure_" + ID) ?? "lure_" + ID;
        IsPanfish = PanfishIDs.Contains(ID);

        // A null text leaves the default in force silently; one that does not parse does so too,
        // but is logged.
        FishExpression Expression(string key, string defaultInfix) => new(source.GetExpression(key), defaultInfix);
    }

    /// <summary>The template of the model when it has been loaded.</summary>
    public SceneObject? Prefab => Resources.GetResource<SceneObject>(ResourceName);

    /// <summary>Loads the template of the model; null when there is none.</summary>
    public void LoadPrefab(Action<SceneObject?>? callback, bool asynchronous = true) =>
        Resources.LoadResource(ResourceName, callback, asynchronous);

    public void UnloadPrefab() => Resources.UnloadResource(ResourceName);

    /// <summary>
    /// The upper end of both level and scale that `FishSize` allows.
    /// </summary>
    static readonly FishSize Greatest = new(FishSize.Level.Legendary, 1);

    /// <summary>
    /// Evaluated at each read. With the default formula it is 12 * (1 + 1) = 24 inches.
    /// </summary>
    public float MaxLength => Length[Greatest];
    public float MaxWeight => Weight[Greatest];

    public static string RandomLegendaryName(IReadOnlyCollection<string> existingNames) => LegendaryNames.Random(existingNames);

    /// <summary>
    /// The constructor does not check that `LureID` names an existing lure, so callers have to
    /// handle null.
    /// </summary>
    public Lure? GetLure() => VeveduZoz.Instance.Inventory.Get<Lure>(LureID);

    /// <summary>The fish that stands in where the catalogue has none.</summary>
    public static Fish DefaultFish =>
        defaultFish ??= new(
            new ObjectDictionary
            {
                ["gameResources"] = "FishLargemouthBass",
                ["id"] = "defaultFish",
                ["name"] = "Fishus Defaultus",
            },
            0
        );

    /// <summary>
    /// Keeps one speed of .5 whether idle, interested or stopped, whatever the size; all other
    /// formulas are the defaults.
    /// </summary>
    public static Fish SchoolOfFish =>
        schoolOfFish ??= new(
            new ObjectDictionary
            {
                ["gameResources"] = "",
                ["id"] = "school",
                ["name"] = "School Of Fish",
                ["idleSpeed"] = "0.5",
                ["interestedSpeed"] = "0.5",
                ["stoppedSpeed"] = "0.5",
            },
            0
        );

    /// <summary>
    /// Filled on first access and shared from then on, so setting `JumpCount` on one affects all
    /// its users.
    /// </summary>
    static Fish? defaultFish,
        schoolOfFish;
}

public sealed class FishDatabase : ItemDatabase<Fish, Fish>
{
    /// <summary>The id of the shark, whose size is drawn by rules of its own.</summary>
    public const string SharkID = "bullshark";

    public FishDatabase(List<object?>? itemDefinitions) => Build(itemDefinitions);

    /// <summary>
    /// The type is ignored, as each entry becomes a `Fish`; the index becomes its sort order.
    /// </summary>
    protected override Fish MakeItem(int index, string? type, ItemSource source) => new(source, index);
}
