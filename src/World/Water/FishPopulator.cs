/*
 * Turns a cast into fish in the water. The constructor reads the lake, the location and its
 * populations once; PopulateLake then places the area, has CreatePopulation draw the entries,
 * makes an object for each through MakeFish and puts it in with Place. Draws here share one random
 * generator, so adding, removing or reordering a draw changes what follows from the same seed.
 * Fish get their lure and lake only after they have been placed.
 */
using System.Numerics;
using Vantor.Config;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>A fish to be put into the water, and the lure that the player wins with it.</summary>
public sealed record FishSpawnProperties(FishEntry Fish, Lure? AwardedLure);

/// <summary>Draws the fish that a cast finds.</summary>
public sealed class FishPopulator
{
    /// <summary>The most fish that a cast finds, whatever the catalogue says.</summary>
    const int MostFish = 100;

    /// <summary>
    /// Spawned directly when the shark is here, so this entry adds nothing to the weights of the
    /// draw.
    /// </summary>
    static readonly PopulationWeight SharkPopulation = new(FishDatabase.SharkID, 1, 0);

    /// <summary>Shares of medium, large and monster fish when the catalogue names none.</summary>
    static readonly Dictionary<HotspotType, (string Key, float Medium, float Large, float Monster)> Defaults = new()
    {
        [HotspotType.None] = ("Population.Default", 1, 0, 0),
        [HotspotType.Normal] = ("Population.Hotspot", .5f, .4f, .1f),
        [HotspotType.Secret] = ("Population.Secret", 0, .6f, .4f),
        [HotspotType.SmartZone] = ("Population.SmartZone", .67f, .33f, 0),
    };

    readonly Game game;

    /// <summary>Decides which fish a cast finds, where they are, and what each of them does.</summary>
    readonly Random chance = new(GlobalRandom.NewSeed("fish"));
    readonly IReadOnlyList<PopulationWeight> populations;

    public LakeLocation Location { get; }
    public string PopulationModifier { get; }
    /// <summary>
    /// Starts as the lake's value; a tutorial cast sets it to 0, and it stays so for this
    /// populator.
    /// </summary>
    public float LegendaryPercent { get; private set; }
    public bool Tutorial { get; }
    public bool SharkHere { get; }

    /// <summary>Gives the object of a fish of that species, with its behaviour.</summary>
    public Func<Fish, SceneObject?> MakeFish { get; init; } = CopyOfTemplate;

    public FishPopulator(Game game)
    {
        this.game = game;
        (Location, PopulationModifier) = (game.Location, game.PopulationModifier);
        LegendaryPercent = game.Lake.LegendaryPercent;
        Tutorial = !game.HasGreatFish;
        var shark = game.Lake.SharkLocation;
        // At -1 the lake fixes no place, so at sea the schedule decides; without a saved game it
        // stays -1.
        if (shark == -1 && game.Lake.IsSaltwater)
            shark = game.SaveGame?.Schedule.GetCurrentSharkLocation(game.ReferenceTime) ?? -1;
        SharkHere = shark == Location.OrderOnLake;
        populations = Location.GetPopulation();
        // An unknown ID is only logged here; the populations stay as they are.
        foreach (var id in Location.GetFishInLocation())
            if (VeveduZoz.Instance.Fish.Get(id) == null)
                EngineLog.Write(LogLevel.Assertion, $"Invalid fish ID {id}");
    }

    public static string ValueDictPopulationKey(HotspotType hotspot) => Defaults[hotspot].Key;

    public List<FishSpawnProperties> CreatePopulation(CastResult castResult)
    {
        var (key, medium, large, monster) = Defaults[castResult.Hotspot];
        // One roll of luck serves every catalogue value of this cast.
        var context = new EvaluatorVariables { ["luck"] = chance.NextSingle(), ["accuracy"] = castResult.Accuracy };
        var lureChance = Value(".LureChance", 1 / 30f);
        (medium, large, monster) = (Value(".Medium", medium), Value(".Large", large), Value(".Monster", monster));
        // Done before the shares are normalised, so the others fill the gap: a secret hotspot's 0,
        // .6, .4 becomes 0, 1, 0.
        if (Tutorial)
            (monster, lureChance, LegendaryPercent) = (0, 0, 0);
        var sum = medium + large + monster;
        (medium, large, monster) = sum > 0 ? (medium / sum, large / sum, monster / sum) : (1, 1, 1);
        // Running sums, with the legendary share cut from the top: .5, .4, .1 and a legendary
        // share of .01 give .5, .9, .99.
        float[] sizeCutoffs = [medium, medium + large, medium + large + monster - LegendaryPercent];

        var fish = new List<FishSpawnProperties>();
        // Each population gets one fish before the weighted draw, even if that alone exceeds the
        // total.
        foreach (var population in populations)
            Spawn(population);

        var (fewest, most) = (Maths.Lerp(3, 5, castResult.Accuracy), Maths.Lerp(6, 8, castResult.Accuracy));
        var crowd = castResult.Hotspot == HotspotType.None ? 1 : 2;
        // Without a catalogue value, accuracy 0 gives 3 to 6 fish and accuracy 1 gives 5 to 8,
        // doubled at a hotspot. The limit holds for the draw below; the shark comes on top.
        var total = Math.Min(MostFish, Math.Round(Value(".Total", chance.Between(fewest * crowd, most * crowd)), MidpointRounding.ToEven));
        var weights = populations.Sum(population => population.Weight);
        // The weight check keeps an empty list from looping for ever, as Draw would then find
        // nothing each time.
        while (weights > 0 && fish.Count < total)
            if (Draw(weights * chance.NextSingle()) is { } population)
                Spawn(population);

        if (SharkHere)
            Spawn(SharkPopulation);
        return fish;

        float Value(string suffix, float defaultValue) => (float)VeveduZoz.Instance.GetValue(key + suffix, context, defaultValue);
        void Spawn(PopulationWeight population) =>
            fish.Add(CreateFishSpawnProperties(population, castResult, sizeCutoffs, ref lureChance, chance.NextSingle()));
    }

    PopulationWeight? Draw(float share)
    {
        // Walks the weights, taking each off the share: with weights 2 and 3, a share of 2.5
        // leaves .5 and picks the second. Rounding can carry the share past the last one; the
        // caller then draws again.
        foreach (var population in populations)
        {
            if (share <= population.Weight)
                return population;
            share -= population.Weight;
        }
        return null;
    }

    /// <summary>One fish at most of a whole population carries a lure.</summary>
    FishSpawnProperties CreateFishSpawnProperties(
        PopulationWeight population,
        CastResult castResult,
        float[] sizeCutoffs,
        ref float awardLureChance,
        float luck
    )
    {
        var fish = population.GenerateRandomEntry(castResult.Accuracy, castResult.Hotspot, sizeCutoffs, luck, chance);
        if (fish.IsLegendary || chance.NextSingle() >= awardLureChance)
            return new(fish, null);
        // The caller's chance is passed by reference, so zero here rules out a lure for the rest
        // of this cast.
        awardLureChance = 0;
        return new(
            fish,
            VeveduZoz
                .Instance.Inventory.OfType<Lure>()
                .Where(lure => lure.GetStoreItemAtIndex(0)?.VirtualCurrency == CurrencyType.Basic)
                .ToList()
                .RandomElement(chance)
        );
    }

    /// <summary>Moves the area behind the place where the lure lands, fills it, and shows its fish the lure.</summary>
    public void PopulateLake(LakeCastArea castArea, Vector3 boat, LureBehavior lure)
    {
        var (area, cast) = (castArea.PopulationArea!, lure.CastResult!);
        var beyond = (cast.Location - boat) with { Y = 0 };
        // Half the box's depth past the lure, so a box 10 deep is centred 5 beyond it. Height is
        // left out of the direction and kept from the area.
        var middle = cast.Location + Vector3.Normalize(beyond) * (area.Size.Z / 2);
        area.Transform.Position = middle with { Y = area.Transform.Position.Y };
        // For a lure that runs above the box, the box is raised, or no fish would live at the lure's depth.
        area.Center = area.Transform.Position.Y + area.Size.Y / 2 < -lure.OriginalLure.BuoyantDepth ? Vector3.UnitY : Vector3.Zero;
        area.SetCastResult(cast);
        foreach (var entry in CreatePopulation(cast))
            if (entry.Fish.ReferenceFish is not { } species)
                EngineLog.Write(LogLevel.Assertion, $"Reference fish is null for {entry.Fish}");
            else if (MakeFish(species) is not { } fish)
                EngineLog.Write(LogLevel.Assertion, $"Fish model is null for {species.Name}");
            else
                Place(area, entry, fish);
        // Must follow SetFishEntry, which assigns the scale that SetLake multiplies for saltwater.
        foreach (var fish in area.Object.GetAllBelow<FishSwimBehavior>())
        {
            fish.SetActiveLure(lure);
            fish.SetLake(castArea, game);
        }
    }

    void Place(FishPopulationArea area, FishSpawnProperties entry, SceneObject fish)
    {
        var swimming = fish.Require<FishSwimBehavior>();
        swimming.SetFishEntry(entry.Fish);
        // Set before the fish starts, since OnStart reads the seed once to build its rules.
        swimming.Seed = chance.Next();
        swimming.Enabled = true;
        if (entry.AwardedLure != null)
            swimming.SetAwardedLure(entry.AwardedLure);
        // Converted to the area's own space, as the fish becomes its child on the next line.
        fish.Transform.LocalPosition = area.Transform.InverseTransformPoint(area.RandomPositionInside(chance));
        area.Object.Add(fish);
    }

    static SceneObject? CopyOfTemplate(Fish species)
    {
        SceneObject? fish = null;
        // Loaded synchronously, so the callback has filled the variable before it is returned; a
        // missing template gives null, which PopulateLake logs.
        species.LoadPrefab(template => fish = template?.Clone(), asynchronous: false);
        return fish;
    }
}
