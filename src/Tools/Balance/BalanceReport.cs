using System.Globalization;
using Halvik.Desktop;
using Vantor;
using Vantor.Engine;

namespace Halvik.Tools;

/// <summary>How sample anglers get on, and where one gets stuck.</summary>
static class BalanceReport
{
    const int CheckedHours = 20,
        DaysBetweenAnglers = 41;

    static readonly DateTime FirstDay = new(2026, 6, 1, 18, 0, 0, DateTimeKind.Utc);

    static readonly int[] Marks = [1, 2, 5, 10, 20, 30, 40];

    /// <summary>A sample angler, always the same for a seed. Each seed begins on another day.</summary>
    static SampleAngler NewAngler(int seed, bool usesStore)
    {
        SourceCatalogue.Load();
        GlobalRandom.SeedEverything(seed);
        Clock.IsStepped = true;
        // Achievements are only won by those who are signed in.
        GameServices.Platform = LocalGamePlatform.WithGuest();
        return new(FirstDay.AddDays(DaysBetweenAnglers * (seed - 1))) { UsesStore = usesStore };
    }

    public static int Run(int seed)
    {
        EngineLog.PrintFrom = LogLevel.Error;
        var getsOn = Follow(NewAngler(seed, usesStore: false));
        Console.WriteLine("\nWith the store's free pearls, and silver for pearls:");
        return Follow(NewAngler(seed, usesStore: true)) && getsOn ? 0 : 1;
    }

    /// <summary>Prints how an angler gets on, and tells whether nothing was in the way.</summary>
    static bool Follow(SampleAngler angler)
    {
        Console.WriteLine("hours  level  silver      pearls  places  rods+reels  outings/new  outings/purchase  fish  legends  spent on");
        foreach (var mark in Marks)
        {
            var (outings, novelties, bought) = (angler.Outings, Novelties(angler), angler.Shopper.Upgrades);
            while (angler.Hours < mark)
                angler.PlayAnHour();
            outings = angler.Outings - outings;
            Console.WriteLine(
                Row(angler, outings / MathF.Max(1, Novelties(angler) - novelties), outings / MathF.Max(1, angler.Shopper.Upgrades - bought))
            );
        }
        var deadEnds = DeadEnds(angler).ToArray();
        foreach (var deadEnd in deadEnds)
            Console.WriteLine($"DEAD END  {deadEnd}");
        return deadEnds.Length == 0;
    }

    /// <summary>What a player looks forward to: a rod or a reel bought, and a new lake.</summary>
    static int Novelties(SampleAngler angler) =>
        angler.Shopper.Upgrades
        + Places()
            .Where(place => angler.Save.Lakes.GetPermanentLocationStatus(place) != LakeData.LocationStatus.Locked)
            .DistinctBy(place => place.Lake)
            .Count();

    /// <summary>A line of the report. Something new should come every two to five outings.</summary>
    static string Row(SampleAngler angler, float outingsPerNovelty, float outingsPerPurchase)
    {
        var (save, places) = (angler.Save, Places().ToArray());
        var open = places.Count(place => save.Lakes.GetPermanentLocationStatus(place) != LakeData.LocationStatus.Locked);
        return string.Create(
            CultureInfo.InvariantCulture,
            $"{angler.Hours, 5}{angler.Level, 7}  {$"{save.Currency.Basic.Balance}/{save.Currency.Basic.MaxBalance}", -12}{save.Currency.Premium.Balance, 6}{open, 5}/{places.Length}{angler.Shopper.GearOwned, 9}/{angler.Shopper.GearSold}{outingsPerNovelty, 13:0.0}{outingsPerPurchase, 18:0.0}{angler.Landed, 6}{angler.Legends, 9}  {string.Join(", ", angler.Shopper.Spent.Where(part => part.Value > 0).Select(part => $"{part.Key} {part.Value}"))}"
        );
    }

    static IEnumerable<LakeLocation> Places() =>
        VeveduZoz.Instance.LakeLocations.Where(location => location.Lake is { Inaccessible: false });

    /// <summary>Finds where a player would get stuck in the first weeks.</summary>
    public static IEnumerable<string> DeadEnds()
    {
        var printed = EngineLog.PrintFrom;
        EngineLog.PrintFrom = LogLevel.Exception;
        var deadEnds = new[] { false, true }.SelectMany(usesStore => DeadEnds(Play(NewAngler(seed: 1, usesStore)))).ToArray();
        EngineLog.PrintFrom = printed;
        return deadEnds;

        static SampleAngler Play(SampleAngler angler)
        {
            while (angler.Hours < CheckedHours)
                angler.PlayAnHour();
            return angler;
        }
    }

    static IEnumerable<string> DeadEnds(SampleAngler angler)
    {
        if (angler.StrandedOutings > 0)
            yield return $"No license could be paid for {angler.StrandedOutings} outings.";
        if (angler.HoursOfFullJar > angler.Hours / 4)
            yield return $"The jar was full, and nothing to buy, after {angler.HoursOfFullJar} of {angler.Hours} hours.";
        if (
            angler.Shopper.GearOwned == angler.Shopper.GearSold
            && Places().All(place => angler.Save.Lakes.GetPermanentLocationStatus(place) != LakeData.LocationStatus.Locked)
        )
            yield return "All places are open and all gear is bought.";
    }
}
