/*
 * Estimates bite rates by simulating casts in a TestWater and counting those that return a fish.
 * Lures and Places share FishAt, which seeds the random source anew for each pairing of place and
 * lure, while Bites seeds once and spreads its casts over the chosen locations. A cast without a
 * bite has a null Fish but still has its seconds.
 */
using System.Globalization;
using Vantor.Config;
using Vantor.Engine;

namespace Halvik.Tools;

/// <summary>Casts many times over and tells what bites.</summary>
static class BiteReports
{
    /// <summary>Prints how often each lure on sale is bitten at the best of the places whose fish it tempts most.</summary>
    public static int Lures(FishingChoices choices)
    {
        const int placesTried = 3;
        var (catalogue, casts) = (VeveduZoz.Instance, choices.Number("casts", 30));
        var places = catalogue.LakeLocations.Where(location => location.Lake is { Inaccessible: false }).ToList();
        // Lures without a store item are left out, as they are not on sale.
        foreach (var lure in catalogue.Inventory.GetItems<Lure>().Where(lure => lure.GetStoreItemAtIndex(0) != null))
        {
            // Casting everywhere would be slow, so the places are first ranked by temptation and
            // only the top three are fished. On equal bites MaxBy keeps the earlier, more tempting
            // place.
            var (place, bites) = places
                .OrderByDescending(place => Shopper.Temptation(lure, place))
                .Take(placesTried)
                .Select(place => (place, Bites: FishAt(place, lure, casts, choices).Count(cast => cast.Fish != null)))
                .MaxBy(tried => tried.Bites);
            // Whole-number division rounds down: 7 bites in 30 casts print as 23%.
            Console.WriteLine($"{lure.ID, -26}{100 * bites / casts, 4}%  {place.ID}");
        }
        return 0;
    }

    /// <summary>The fish that bite at a place, with the first rod and line for that water.</summary>
    static List<(FishEntry? Fish, float Seconds)> FishAt(LakeLocation location, Lure lure, int casts, FishingChoices choices)
    {
        // The same seed for each call means that two lures or places start from the same random
        // sequence, so a difference comes from them rather than from luck.
        GlobalRandom.SeedEverything(choices.Number("seed", 1));
        using var water = TestWater.WithFirstGear(location, lure, choices.Skill);
        // The spread fills the list at once. Returning the lazy query instead would cast into
        // water that is already disposed.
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

    /// <summary>Prints what bites at each lake. The casts are shared among its locations.</summary>
    public static int Bites(FishingChoices choices, bool plain)
    {
        GlobalRandom.SeedEverything(choices.Number("seed", 1));
        var casts = choices.Number("casts", 200);
        var seconds = choices.Number("seconds", 90);
        var locations = choices.Locations();
        Action<TestWater> aim = choices.Text("aim", "beside") switch
        {
            "beside" => static water => water.AimBesideHotspot(),
            "hotspot" => static water => water.AimAtHotspot(),
            _ => throw new UsageException(FishingCommand.Usage),
        };
        var tries = new List<(FishEntry? Fish, float Seconds)>();
        var approaches = new List<float>();
        foreach (var (i, location) in locations.Index())
        {
            using var water = choices.Water(location);
            // The target is a running total, so rounding loses no cast: 200 casts over three
            // locations stop at 66, 133 and 200, which gives them 66, 67 and 67.
            while (tries.Count < casts * (i + 1) / locations.Length)
            {
                aim(water);
                tries.Add(water.FishFor(seconds, plain));
                // Only casts that end in a bite have their approach kept, so the median below is
                // not mixed with fish that never took the lure.
                if (tries[^1].Fish != null)
                    approaches.Add(water.LastApproach);
            }
        }
        var bites = tries.Where(cast => cast.Fish != null).ToList();
        Console.WriteLine($"bitten {bites.Count} of {casts}");
        var times = bites.Select(bite => bite.Seconds).Order().ToList();
        // The times are sorted, so an index is a share of the bites: with 10 bites the figures are
        // entries 5, 7 and 9. The index stays below the count for any list that is not empty.
        Console.WriteLine(
            times.Count == 0
                ? "median - s"
                : $"median {times[times.Count / 2]:0.0} s, one in four after {times[times.Count * 3 / 4]:0.0} s, one in ten after {times[times.Count * 9 / 10]:0.0} s; seen coming for {FishingCommand.Median(approaches):0.0} s"
        );
        // The sum is divided by all casts and not by the bites, so empty casts pull the figure
        // down.
        Console.WriteLine(
            string.Create(CultureInfo.InvariantCulture, $"{bites.Sum(bite => Worth(bite.Fish!)) / casts:0.0} silver a cast, on ice")
        );
        foreach (var species in bites.GroupBy(bite => bite.Fish!.ReferenceFish!.Name).OrderByDescending(group => group.Count()))
            Console.WriteLine($"  {species.Count(), 4} {species.Key}");
        // A cast without a fish that ended before the time limit is counted here; one that used up
        // its seconds is not.
        Console.WriteLine($"  {tries.Count(cast => cast.Fish == null && cast.Seconds < seconds), 4} lures came back to the boat");
        // Only the lake of the first location is asked for its tip.
        if (VeveduZoz.Instance.WeeklyLakeBonuses.GetFromLake(locations[0].Lake?.ID ?? "", choices.Now) is { } tip)
            Console.WriteLine($"tip of the week: {tip.LureID} for {tip.AffectedFish}");
        return 0;
    }

    /// <summary>
    /// Created on the first fish that needs a price, then shared by the rest, so reports without
    /// prices never pay for a new game.
    /// </summary>
    static readonly Lazy<SaveGame> Somebody = new(SaveGame.CreateNew);

    /// <summary>
    /// A fish whose award holds no basic currency is worth 0.
    /// </summary>
    static float Worth(FishEntry fish) =>
        (float)(Somebody.Value.Tidehaul.GetAwardAtPercent(fish, 1, withBonus: false).GetBasicCurrency()?.Amount ?? 0);

    /// <summary>
    /// Prints what bites at each location when it opens, on the first lure of the game and on the best one that silver buys by then.
    /// </summary>
    public static int Places(FishingChoices choices)
    {
        var (catalogue, casts) = (VeveduZoz.Instance, choices.Number("casts", 200));
        Console.WriteLine($"{"location", -28}{"level", 6}{"first lure", 17}  {"best lure", -24}{"", 11}  species");
        foreach (var location in catalogue.LakeLocations.Where(location => location.Lake is { Inaccessible: false }))
        {
            var best = Shopper.BestLure(location, location.UnlockLevel);
            // Both runs start from the same seed, so the two columns differ by the lure alone.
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

        // The share is of all casts but the median is of the bites: 50 bites in 200 casts give 25%
        // and the time at entry 50 / 2 = 25 of the sorted list.
        string Summary(List<(FishEntry? Fish, float Seconds)> tries)
        {
            var times = tries.Where(bite => bite.Fish != null).Select(bite => bite.Seconds).Order().ToList();
            return times.Count == 0 ? "0%" : $"{100 * times.Count / casts}% {times[times.Count / 2]:0.0} s";
        }
    }
}
