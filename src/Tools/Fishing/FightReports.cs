/*
 * Compares gear and players by simulating whole fights in a TestWater and counting how they end.
 * Fights and Reels go through Fight, which plays one species and size at one place, while Hands
 * plays a grid of waters, sizes, gear and players through its local FightAt. Both restart their
 * random sources from the same seed on each call, so neighbouring figures come from the same fish
 * and can be compared. Fight fills its list at once; FightAt plays each fight as it is enumerated.
 */
using Vantor.Config;
using Vantor.Engine;

namespace Halvik.Tools;

/// <summary>Plays fights many times over and tells how they ended.</summary>
static class FightReports
{
    public static int Fights(FishingChoices choices)
    {
        // Turned into the flag that each fight receives as "alone"; any other word is a usage
        // error.
        var alone = choices.Text("company", "place") switch
        {
            "place" => false,
            "none" => true,
            _ => throw new UsageException(FishingCommand.Usage),
        };
        var fights = Fight(choices, choices.Item("reel", inventory => inventory.GetDefaultReel()), alone);
        Console.WriteLine(
            string.Join(
                ' ',
                Enum.GetValues<FightEnd>().Select(end => $"{end.ToString().ToLowerInvariant()} {fights.Count(fight => fight.End == end)}")
            )
        );
        // The median covers all fights, lost ones included.
        Console.WriteLine($"median {FishingCommand.Median(fights.Select(fight => fight.Seconds)):0.0} s");
        return 0;
    }

    /// <summary>Plays the same fights with every reel, one family in each row: no step should land fewer than the one before it.</summary>
    public static int Reels(FishingChoices choices)
    {
        // A family is the second tag of the store item. Reels without a store item or a second tag
        // fall together into one row with an empty label.
        foreach (
            var ladder in VeveduZoz
                .Instance.Inventory.GetItems<Reel>()
                .GroupBy(reel => reel.GetStoreItemAtIndex(0)?.Tags.ElementAtOrDefault(1))
        )
        {
            // Each reel calls Fight afresh, which reseeds, so the counts along a row are for the
            // same sequence of fish. The order is that of the inventory.
            var landed = ladder.Select(reel => Fight(choices, reel, alone: true).Count(fight => fight.End == FightEnd.Landed));
            Console.WriteLine($"{ladder.Key, -12}{string.Concat(landed.Select(count => $"{count, 5}"))}");
        }
        return 0;
    }

    /// <summary>
    /// Prints how many of a hundred fish are landed by players who look at more and more: at each lake, or of each of some species where it
    /// is first met. The gear is the first reel and line, the second, and the best that silver buys when the spot opens, or what is
    /// chosen. Every column to the right, in skill and in gear, should land more. The second number is how many hundredths of its
    /// strength the line has left on average, which tells how close the fights were. The third is the median of their seconds.
    /// </summary>
    public static int Hands(FishingChoices choices)
    {
        string[] players = ["blind", "clumsy", "average", "sensible"];
        var (count, size) = (choices.Number("count", 40), choices.Text("size", ""));
        string[] ladder = ["first", "second", "fitting"];
        // Gear named by option gives one column called "chosen", which is deliberately not a step
        // of the ladder; FightAt tells it by the index -1. Otherwise one step may be asked for, or
        // all three are shown.
        var gears =
            choices.HasGear ? ["chosen"]
            : choices.Text("gear", "") is { Length: > 0 } one
                ? [ladder.Contains(one) ? one : throw new UsageException(FishingCommand.Usage)]
            : ladder;
        Console.WriteLine($"{"", -30}{string.Concat(gears.Select(gear => $"  {gear, -48}"))}");
        Console.WriteLine(
            $"{"", -30}{string.Concat(Enumerable.Repeat($"  {string.Concat(players.Select(player => $"{player, 12}"))}", gears.Length))}"
        );
        // One row is printed for each pair of water and size.
        foreach (var (name, spots) in Waters(choices))
        foreach (var level in size == "" ? Enum.GetValues<FishSize.Level>() : [ParseSize(size)])
        {
            Console.Write($"{name, -18}{level.ToString().ToLowerInvariant(), -12}");
            foreach (var gear in gears)
            {
                Console.Write("  ");
                foreach (var player in players)
                {
                    // The fights are shared among the spots by the difference of two rounded
                    // totals, so they add up to the count: 40 fights over three spots are 13, 13
                    // and 14.
                    var fights = spots
                        .SelectMany(
                            (spot, i) =>
                                FightAt(
                                    spot,
                                    Array.IndexOf(ladder, gear),
                                    player,
                                    level,
                                    count * (i + 1) / spots.Length - count * i / spots.Length
                                )
                        )
                        .ToList();
                    // Rounded down to a whole percentage: 29 landed of 40 print as 72.
                    var landed = 100 * fights.Count(fight => fight.End == FightEnd.Landed) / count;
                    Console.Write(
                        $"{$"{landed}/{100 * fights.Average(fight => fight.LineLeft):0}/{FishingCommand.Median(fights.Select(fight => fight.Seconds)):0}", 12}"
                    );
                }
            }
            Console.WriteLine();
        }
        return 0;

        IEnumerable<(FightEnd End, float Seconds, float LineLeft)> FightAt(
            (LakeLocation Place, string? Species) spot,
            int gear,
            string player,
            FishSize.Level level,
            int fights
        )
        {
            // A negative index means gear chosen by option and takes the last, fitting pair. That
            // pair only fills the gaps: with just a rod named, reel and line are still the best
            // for the place.
            var (reel, line) = GearFor(spot.Place)[gear < 0 ? ^1 : gear];
            // Two sources are seeded: this one picks species, size and fight seed, the global one
            // feeds the game. Restarting both here gives each player and each gear the same fish
            // in the same order.
            var chance = new Random(choices.Number("seed", 1));
            GlobalRandom.SeedEverything(choices.Number("seed", 1));
            // As this is an iterator, the water lives until the caller has enumerated the last
            // fight.
            using var water = new TestWater(
                spot.Place,
                VeveduZoz.Instance.Inventory.GetDefaultLure(),
                choices.Item("rod", inventory => inventory.GetDefaultRod()),
                choices.Item("line", _ => line),
                FishingChoices.FindSkill(player)
            );
            for (var i = 0; i < fights; i++)
            {
                // A spot without a species draws one from the population of the place, anew for
                // each fight.
                var species = VeveduZoz.Instance.Fish.Get(spot.Species ?? Draw(spot.Place.GetPopulation(), chance))!;
                yield return water.Fight(
                    new FishEntry(species, new FishSize(level, chance.NextSingle())),
                    choices.Item("reel", _ => reel),
                    chance.Next(),
                    alone: true
                );
            }
        }
    }

    /// <summary>
    /// Picks a fish in proportion to its weight by subtracting weights until nothing is left. With
    /// weights 1 and 3 and a random 0.5, the draw is 2; taking 1 leaves 1, taking 3 leaves -2, so
    /// the second fish is chosen. The last fish is accepted in any case, since rounding may leave a
    /// tiny rest.
    /// </summary>
    static string Draw(IReadOnlyList<PopulationWeight> population, Random chance)
    {
        var draw = chance.NextSingle() * population.Sum(fish => fish.Weight);
        return population.First(fish => (draw -= fish.Weight) <= 0 || fish == population[^1]).FishID;
    }

    /// <summary>The spots of each lake, or where each of the chosen species is first met.</summary>
    static IEnumerable<(string Name, (LakeLocation Place, string? Species)[] Spots)> Waters(FishingChoices choices)
    {
        var open = VeveduZoz.Instance.LakeLocations.Where(location => location.Lake is { Inaccessible: false }).ToArray();
        // Each species in the comma-separated list becomes a row with one spot, the open location
        // of lowest unlock level that holds it. Without species, a row is a lake with all its
        // chosen locations, whose null species asks for a draw.
        return choices.Text("species", "") is { Length: > 0 } species
            ? species
                .Split(',')
                .Select(id =>
                    (
                        id,
                        new (LakeLocation, string?)[]
                        {
                            (
                                open.Where(location => location.ContainsFish(id)).MinBy(location => location.UnlockLevel)
                                    ?? throw new UsageException($"No fish \"{id}\" swims anywhere."),
                                id
                            ),
                        }
                    )
                )
            : (choices.Text("lake", "") == "" ? open : choices.Locations())
                .GroupBy(location => location.Lake!)
                .Select(lake => (lake.Key.ID, lake.Select(place => (place, (string?)null)).ToArray()));
    }

    /// <summary>
    /// Returns the pairs in the order of the ladder in Hands, which indexes into them; changing one
    /// order means changing the other. The first two pairs follow the order of the inventory, so at
    /// least two reels and two lines must be sold for that kind of water.
    /// </summary>
    static (Reel Reel, FishingLine Line)[] GearFor(LakeLocation place)
    {
        var (reels, lines) = (Sold<Reel>(int.MaxValue), Sold<FishingLine>(int.MaxValue));
        return
        [
            (reels[0], lines[0]),
            (reels[1], lines[1]),
            (
                Sold<Reel>(place.UnlockLevel).MaxBy(reel => reel.Force)!,
                Sold<FishingLine>(place.UnlockLevel).MaxBy(line => line.MaxTension)!
            ),
        ];

        // The comparison reads from the left: whether the tag is "saltwater" must equal whether
        // the lake is salt. A freshwater place thus takes everything without that tag, untagged
        // items too. IsSoldAt is tested first, before the store item is used.
        T[] Sold<T>(int level)
            where T : class, IInventoryItem =>
            [
                .. VeveduZoz
                    .Instance.Inventory.GetItems<T>()
                    .Where(item =>
                        ShopRules.IsSoldAt(VeveduZoz.Instance, item, level)
                        && item.GetStoreItemAtIndex(0)!.Tags.ElementAtOrDefault(1) == "saltwater" == place.Lake!.IsSaltwater
                    ),
            ];
    }

    static FishSize.Level ParseSize(string name) =>
        Enum.TryParse<FishSize.Level>(name, ignoreCase: true, out var level) ? level : throw new UsageException(FishingCommand.Usage);

    /// <summary>
    /// Plays the chosen number of fights with one reel at the first chosen location.
    /// </summary>
    static List<(FightEnd End, float Seconds, float LineLeft)> Fight(FishingChoices choices, Reel reel, bool alone)
    {
        var id = choices.Text("species", "largemouthbass");
        var species = VeveduZoz.Instance.Fish.Get(id) ?? throw new UsageException($"The catalogue has no fish \"{id}\".");
        var level = ParseSize(choices.Text("size", "medium"));
        GlobalRandom.SeedEverything(choices.Number("seed", 1));
        var seeds = new Random(choices.Number("seed", 1));
        using var water = choices.Water();
        // Size and seed are drawn from a source of their own, two draws a fight, so fight number 5
        // has the same fish whatever the reel did in the four before. The list is filled before
        // the water is disposed.
        return
        [
            .. Enumerable
                .Range(0, choices.Number("count", 200))
                .Select(_ => water.Fight(new FishEntry(species, new FishSize(level, seeds.NextSingle())), reel, seeds.Next(), alone)),
        ];
    }
}
