using System.Globalization;
using Vantor.Config;
using Vantor.Engine;

namespace Halvik.Tools;

/// <summary>Plays parts of the fishing many times over and tells how they went.</summary>
static class FishingCommand
{
    public const string Usage = """
        Usage: ./tool fish cast  [--location ID] [--rod ID]
               ./tool fish bites [--lake ID | --location ID] [--lure ID] [--line ID] [--rod ID] [--plain] [--now 2026-06-01] [--beat SECONDS] [--aim beside|hotspot] [--casts 200] [--seconds 90] [--player sensible|clumsy|eager] [--seed 1]
               ./tool fish places [--casts 200] [--seconds 90] [--player sensible|clumsy|eager] [--seed 1]
               ./tool fish lures [--casts 30] [--seconds 90] [--player sensible|clumsy|eager] [--seed 1]
               ./tool fish fights [--species ID] [--size medium|large|monster|legendary] [--line ID] [--reel ID] [--location ID] [--company place|none] [--count 200] [--player sensible|clumsy|eager|blind] [--seed 1]
               ./tool fish reels [--species ID] [--size …] [--line ID] [--location ID] [--count 200] [--player sensible|clumsy|eager|blind] [--seed 1]
               ./tool fish hands [--species ID,… | --lake ID] [--size …] [--gear first|second|fitting] [--line ID] [--reel ID] [--rod ID] [--count 40] [--seed 1]
               ./tool fish models
        """;

    const string Plain = "--plain";

    public static int Run(string[] args) =>
        args switch
        {
            ["models"] => ModelTimes.Print(),
            ["cast", .. var options] => Cast(new Choices(options)),
            ["bites", .. var options] => Bites(new Choices([.. options.Where(option => option != Plain)]), options.Contains(Plain)),
            ["places", .. var options] => Places(new Choices(options)),
            ["lures", .. var options] => Lures(new Choices(options)),
            ["reels", .. var options] => Reels(new Choices(options)),
            ["fights", .. var options] => Fights(new Choices(options)),
            ["hands", .. var options] => Hands(new Choices(options)),
            _ => throw new UsageException(Usage),
        };

    static AnglerSkill FindSkill(string name) =>
        AnglerSkill.Find(name)
        ?? throw new UsageException($"There is no player \"{name}\": {string.Join(", ", AnglerSkill.All.Select(skill => skill.Name))}.");

    static int Fights(Choices choices)
    {
        var alone = choices.Text("company", "place") switch
        {
            "place" => false,
            "none" => true,
            _ => throw new UsageException(Usage),
        };
        var fights = Fight(choices, choices.Item("reel", inventory => inventory.GetDefaultReel()), alone);
        Console.WriteLine(
            string.Join(
                ' ',
                Enum.GetValues<FightEnd>().Select(end => $"{end.ToString().ToLowerInvariant()} {fights.Count(fight => fight.End == end)}")
            )
        );
        Console.WriteLine($"median {Median(fights.Select(fight => fight.Seconds)):0.0} s");
        return 0;
    }

    /// <summary>Plays the same fights with every reel, one family in each row: no step should land fewer than the one before it.</summary>
    static int Reels(Choices choices)
    {
        foreach (
            var ladder in VeveduZoz
                .Instance.Inventory.GetItems<Reel>()
                .GroupBy(reel => reel.GetStoreItemAtIndex(0)?.Tags.ElementAtOrDefault(1))
        )
        {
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
    static int Hands(Choices choices)
    {
        string[] players = ["blind", "clumsy", "average", "sensible"];
        var (count, size) = (choices.Number("count", 40), choices.Text("size", ""));
        string[] ladder = ["first", "second", "fitting"];
        var gears =
            choices.HasGear ? ["chosen"]
            : choices.Text("gear", "") is { Length: > 0 } one ? [ladder.Contains(one) ? one : throw new UsageException(Usage)]
            : ladder;
        Console.WriteLine($"{"", -30}{string.Concat(gears.Select(gear => $"  {gear, -48}"))}");
        Console.WriteLine(
            $"{"", -30}{string.Concat(Enumerable.Repeat($"  {string.Concat(players.Select(player => $"{player, 12}"))}", gears.Length))}"
        );
        foreach (var (name, spots) in Waters(choices))
        foreach (var level in size == "" ? Enum.GetValues<FishSize.Level>() : [ParseSize(size)])
        {
            Console.Write($"{name, -18}{level.ToString().ToLowerInvariant(), -12}");
            foreach (var gear in gears)
            {
                Console.Write("  ");
                foreach (var player in players)
                {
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
                    var landed = 100 * fights.Count(fight => fight.End == FightEnd.Landed) / count;
                    Console.Write(
                        $"{$"{landed}/{100 * fights.Average(fight => fight.LineLeft):0}/{Median(fights.Select(fight => fight.Seconds)):0}", 12}"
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
            var (reel, line) = GearFor(spot.Place)[gear < 0 ? ^1 : gear];
            var chance = new Random(choices.Number("seed", 1));
            GlobalRandom.SeedEverything(choices.Number("seed", 1));
            using var water = new TestWater(
                spot.Place,
                VeveduZoz.Instance.Inventory.GetDefaultLure(),
                choices.Item("rod", inventory => inventory.GetDefaultRod()),
                choices.Item("line", _ => line),
                FindSkill(player)
            );
            for (var i = 0; i < fights; i++)
            {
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

    static string Draw(IReadOnlyList<PopulationWeight> population, Random chance)
    {
        var draw = chance.NextSingle() * population.Sum(fish => fish.Weight);
        return population.First(fish => (draw -= fish.Weight) <= 0 || fish == population[^1]).FishID;
    }

    /// <summary>The spots of each lake, or where each of the chosen species is first met.</summary>
    static IEnumerable<(string Name, (LakeLocation Place, string? Species)[] Spots)> Waters(Choices choices)
    {
        var open = VeveduZoz.Instance.LakeLocations.Where(location => location.Lake is { Inaccessible: false }).ToArray();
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
        Enum.TryParse<FishSize.Level>(name, ignoreCase: true, out var level) ? level : throw new UsageException(Usage);

    static List<(FightEnd End, float Seconds, float LineLeft)> Fight(Choices choices, Reel reel, bool alone)
    {
        var id = choices.Text("species", "largemouthbass");
        var species = VeveduZoz.Instance.Fish.Get(id) ?? throw new UsageException($"The catalogue has no fish \"{id}\".");
        var level = ParseSize(choices.Text("size", "medium"));
        GlobalRandom.SeedEverything(choices.Number("seed", 1));
        var seeds = new Random(choices.Number("seed", 1));
        using var water = choices.Water();
        return
        [
            .. Enumerable
                .Range(0, choices.Number("count", 200))
                .Select(_ => water.Fight(new FishEntry(species, new FishSize(level, seeds.NextSingle())), reel, seeds.Next(), alone)),
        ];
    }

    static float Median(IEnumerable<float> values)
    {
        var sorted = values.Order().ToList();
        return sorted[sorted.Count / 2];
    }

    /// <summary>Prints how often each lure on sale is bitten at the best of the places whose fish it tempts most.</summary>
    static int Lures(Choices choices)
    {
        const int placesTried = 3;
        var (catalogue, casts) = (VeveduZoz.Instance, choices.Number("casts", 30));
        var places = catalogue.LakeLocations.Where(location => location.Lake is { Inaccessible: false }).ToList();
        foreach (var lure in catalogue.Inventory.GetItems<Lure>().Where(lure => lure.GetStoreItemAtIndex(0) != null))
        {
            var (place, bites) = places
                .OrderByDescending(place => Shopper.Temptation(lure, place))
                .Take(placesTried)
                .Select(place => (place, Bites: FishAt(place, lure, casts, choices).Count(cast => cast.Fish != null)))
                .MaxBy(tried => tried.Bites);
            Console.WriteLine($"{lure.ID, -26}{100 * bites / casts, 4}%  {place.ID}");
        }
        return 0;
    }

    /// <summary>The fish that bite at a place, with the first rod and line for that water.</summary>
    static List<(FishEntry? Fish, float Seconds)> FishAt(LakeLocation location, Lure lure, int casts, Choices choices)
    {
        GlobalRandom.SeedEverything(choices.Number("seed", 1));
        using var water = TestWater.WithFirstGear(location, lure, FindSkill(choices.Text("player", "sensible")));
        return
        [
            .. Enumerable
                .Range(0, casts)
                .Select(_ =>
                {
                    water.AimBesideHotspot();
                    return water.FishFor(choices.Number("seconds", 90));
                }),
        ];
    }

    static int Cast(Choices choices)
    {
        var water = choices.Water();
        Console.WriteLine($"{"degrees", 8}{"power", 8}{"metres", 8}{"accuracy", 10}  result");
        foreach (var angle in new float[] { -40, -20, -8, 0, 8, 20, 40 })
        foreach (var power in new[] { -.4f, -.1f, 0, .1f, .4f })
        {
            var cast = water.Flick(angle, power);
            Console.WriteLine(
                $"{angle, 8:0}{power, 8:+0%;-0%;0%}{cast.Distance, 8:0.0}{cast.Accuracy, 10:0.00}  {cast.SpeedAccuracy}, {cast.AngleAccuracy}, {cast.Hotspot}"
            );
        }
        return 0;
    }

    /// <summary>Prints what bites at each lake. The casts are shared among its locations.</summary>
    static int Bites(Choices choices, bool plain)
    {
        GlobalRandom.SeedEverything(choices.Number("seed", 1));
        var casts = choices.Number("casts", 200);
        var seconds = choices.Number("seconds", 90);
        var locations = choices.Locations();
        Action<TestWater> aim = choices.Text("aim", "beside") switch
        {
            "beside" => static water => water.AimBesideHotspot(),
            "hotspot" => static water => water.AimAtHotspot(),
            _ => throw new UsageException(Usage),
        };
        var tries = new List<(FishEntry? Fish, float Seconds)>();
        var approaches = new List<float>();
        foreach (var (i, location) in locations.Index())
        {
            using var water = choices.Water(location);
            while (tries.Count < casts * (i + 1) / locations.Length)
            {
                aim(water);
                tries.Add(water.FishFor(seconds, plain));
                if (tries[^1].Fish != null)
                    approaches.Add(water.LastApproach);
            }
        }
        var bites = tries.Where(cast => cast.Fish != null).ToList();
        Console.WriteLine($"bitten {bites.Count} of {casts}");
        var times = bites.Select(bite => bite.Seconds).Order().ToList();
        Console.WriteLine(
            times.Count == 0
                ? "median - s"
                : $"median {times[times.Count / 2]:0.0} s, one in four after {times[times.Count * 3 / 4]:0.0} s, one in ten after {times[times.Count * 9 / 10]:0.0} s; seen coming for {Median(approaches):0.0} s"
        );
        Console.WriteLine(
            string.Create(CultureInfo.InvariantCulture, $"{bites.Sum(bite => Worth(bite.Fish!)) / casts:0.0} silver a cast, on ice")
        );
        foreach (var species in bites.GroupBy(bite => bite.Fish!.ReferenceFish!.Name).OrderByDescending(group => group.Count()))
            Console.WriteLine($"  {species.Count(), 4} {species.Key}");
        Console.WriteLine($"  {tries.Count(cast => cast.Fish == null && cast.Seconds < seconds), 4} lures came back to the boat");
        if (VeveduZoz.Instance.WeeklyLakeBonuses.GetFromLake(locations[0].Lake?.ID ?? "", choices.Now) is { } tip)
            Console.WriteLine($"tip of the week: {tip.LureID} for {tip.AffectedFish}");
        return 0;
    }

    static readonly Lazy<SaveGame> Somebody = new(SaveGame.CreateNew);

    static float Worth(FishEntry fish) =>
        (float)(Somebody.Value.Tidehaul.GetAwardAtPercent(fish, 1, withBonus: false).GetBasicCurrency()?.Amount ?? 0);

    /// <summary>
    /// Prints what bites at each location when it opens, on the first lure of the game and on the best one that silver buys by then.
    /// </summary>
    static int Places(Choices choices)
    {
        var (catalogue, casts) = (VeveduZoz.Instance, choices.Number("casts", 200));
        Console.WriteLine($"{"location", -28}{"level", 6}{"first lure", 17}  {"best lure", -24}{"", 11}  species");
        foreach (var location in catalogue.LakeLocations.Where(location => location.Lake is { Inaccessible: false }))
        {
            var best = Shopper.BestLure(location, location.UnlockLevel);
            var (plain, good) = (
                FishAt(location, catalogue.Inventory.GetDefaultLure(), casts, choices),
                FishAt(location, best, casts, choices)
            );
            var species = good.Where(bite => bite.Fish != null)
                .GroupBy(bite => bite.Fish!.ReferenceFish!.ID)
                .OrderByDescending(group => group.Count());
            Console.WriteLine(
                $"{location.ID, -28}{location.UnlockLevel, 6}{Summary(plain), 17}  {best.ID, -24}{Summary(good), 11}  {string.Join(", ", species.Select(group => $"{group.Key} {group.Count()}"))}"
            );
        }
        return 0;

        string Summary(List<(FishEntry? Fish, float Seconds)> tries)
        {
            var times = tries.Where(bite => bite.Fish != null).Select(bite => bite.Seconds).Order().ToList();
            return times.Count == 0 ? "0%" : $"{100 * times.Count / casts}% {times[times.Count / 2]:0.0} s";
        }
    }

    /// <summary>`--name value` pairs, and what they choose from the catalogue.</summary>
    sealed class Choices
    {
        readonly Dictionary<string, string> values = [];

        public Choices(string[] options)
        {
            // The catalogue is read from its sources, so that tuning needs no build between two runs.
            SourceCatalogue.Load();
            foreach (var pair in options.Chunk(2))
                values[pair is [['-', '-', .. var name], var value] ? name : throw new UsageException(Usage)] = pair[1];
        }

        public bool HasGear => values.ContainsKey("line") || values.ContainsKey("reel") || values.ContainsKey("rod");

        public string Text(string name, string fallback) => values.GetValueOrDefault(name, fallback);

        public int Number(string name, int fallback) =>
            !values.TryGetValue(name, out var text) ? fallback
            : int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) && number > 0 ? number
            : throw new UsageException($"--{name} takes a whole number above 0.");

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

        public TestWater Water(LakeLocation? location = null) =>
            new(
                location ?? Locations()[0],
                Item("lure", inventory => inventory.GetDefaultLure()),
                Item("rod", inventory => inventory.GetDefaultRod()),
                Item("line", inventory => inventory.GetDefaultLine()),
                FindSkill(Text("player", "sensible")) is var skill && values.TryGetValue("beat", out var beat)
                    ? skill with
                    {
                        SwipePause = float.Parse(beat, CultureInfo.InvariantCulture),
                    }
                    : skill,
                Now
            );

        public LakeLocation[] Locations()
        {
            if (values.TryGetValue("lake", out var id))
                return [.. (VeveduZoz.Instance.Lakes.Get(id) ?? throw Missing("lake", id)).GetLocations()];
            id = Text("location", LakeLocationDatabase.FirstLocationID);
            return [VeveduZoz.Instance.LakeLocations.Get(id) ?? throw Missing("location", id)];
        }

        public T Item<T>(string name, Func<IInventoryItemDatabase, T> fallback)
            where T : class, IInventoryItem =>
            !values.TryGetValue(name, out var id)
                ? fallback(VeveduZoz.Instance.Inventory)
                : VeveduZoz.Instance.Inventory.Get<T>(id) ?? throw Missing(name, id);

        static UsageException Missing(string kind, string id) => new($"The catalogue has no {kind} \"{id}\".");
    }
}
