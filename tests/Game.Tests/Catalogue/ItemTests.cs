/*
 * Checks how the catalogue's entries for fish, gear, lakes and levels are read and what is worked
 * out from them. Some tests build a single object straight from JSON with Entry. Others load a
 * small catalogue with Use, which replaces the data behind the shared VeveduZoz.Instance, and then
 * look their objects up by id. Random results are held in place by fixed seeds, or checked as
 * ranges over many draws.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class ItemTests : CleanTest
{
    static ObjectDictionary Entry(string json) => Json.ParseObject(json)!;

    /// <summary>
    /// Call this before making objects that look others up by id, since it changes the shared
    /// instance and not a copy of its own.
    /// </summary>
    static VeveduZoz Use(string json)
    {
        VeveduZoz.Loader.LoadCustomData(Entry(json));
        return VeveduZoz.Instance;
    }

    [Fact]
    public void ASpeciesFollowsItsSize()
    {
        // The length is a broken expression on purpose and the depth is no known one. The fish
        // must still load, with lengths that come from elsewhere and an undefined depth.
        var fish = new Fish(
            Entry("""{"id": "carp", "gameResources": "x", "weight": "FishSize * 10 + FishScale", "length": "3 +* 2", "depth": 5}"""),
            0
        );
        // Level 1 with scale 1 gives 1 * 10 + 1 = 11. Level 7 with scale -1 is out of range on
        // both counts and gives 30, the same as level 3 with scale 0.
        Assert.Equal(
            [0.5f, 11, 30],
            new[] { (0, .5f), (1, 1), (7, -1f) }.Select(size => fish.Weight[new FishSize((FishSize.Level)size.Item1, size.Item2)])
        );
        Assert.Equal(24, fish.Length[new FishSize(FishSize.Level.Medium, 1)]);
        // MaxWeight is the formula at its upper end: 3 * 10 + 1 = 31.
        Assert.Equal(("lure_carp", "carp", FishDepth.Undefined, 31), (fish.LureID, fish.FishType, fish.Depth, fish.MaxWeight));
        Assert.Equal("A Large 10.50 lb, 18.00 in. ", new FishEntry(fish, new(FishSize.Level.Large, .5f)).ToString());
        // The level decides before the scale: a Large fish near the top of its range still sorts
        // below a Monster near the bottom.
        Assert.True(new FishSize(FishSize.Level.Large, .9f).CompareTo(new FishSize(FishSize.Level.Monster, .1f)) < 0);
        // An id alone is refused, while an id with an empty gameResources is enough elsewhere in
        // these tests.
        Assert.Throws<ArgumentException>(() => new Fish(Entry("""{"id": "carp"}"""), 0));
    }

    [Fact]
    public void LegendsShareNoNameWhileThereAreOthers()
    {
        var names = new List<string>();
        // Each name joins the list that the next call must avoid. The first 60 have to differ.
        // Later ones may repeat but must not be blank, so running out of names does no harm.
        for (var i = 0; i < 200; i++)
            names.Add(Fish.RandomLegendaryName(names));
        Assert.Equal(60, names.Take(60).Distinct().Count());
        Assert.DoesNotContain(names, string.IsNullOrWhiteSpace);
    }

    /// <summary>
    /// The bands come from the name alone, as the entry has no multipliers. A name without a number
    /// gets the same bands as the 17 pound line, and the last band ends at int.MaxValue so that no
    /// weight falls outside.
    /// </summary>
    [Theory]
    [InlineData("17 Pound Line", "3 5 2147483647")]
    [InlineData("Strandix 20 Pound", "16 24 2147483647")]
    [InlineData("Line", "3 5 2147483647")]
    public void ALineKnowsItsStrengthByName(string name, string bands) =>
        Assert.Equal(
            bands,
            string.Join(
                ' ',
                new FishingLine(new ObjectDictionary { ["id"] = "line", ["name"] = name }, 0).WeightMultipliers.Select(band =>
                    band.MaxWeight
                )
            )
        );

    [Fact]
    public void HeavierFishWearLinesMore()
    {
        // The bands are listed out of order and with gaps. Sorted by weight they are 100 up to 10,
        // 200 up to 20 and 300 beyond, where 100 stands in for the multiplier left out.
        var line = new FishingLine(
            Entry(
                """
                {"id": "line", "hp": 0, "maxTension": -1, "multipliers": [{"HpDecreaseMultiplier": 300}, {"MaxWeight": 20, "HpDecreaseMultiplier": 200}, {"MaxWeight": 10}]}
                """
            ),
            0
        );
        var fish = new Fish(Entry("""{"id": "f", "gameResources": "", "weight": "FishSize * 10 + FishScale * 10"}"""), 0);
        // The four fish weigh 5, 10, 15 and 20. Up to 10 the multiplier stays 100, and 15 lies
        // halfway between the bands of 10 and 20, which gives 150.
        Assert.Equal(
            [100f, 100, 150, 200],
            new[] { (0, .5f), (0, 1), (1, .5f), (1, 1) }.Select(size =>
                line.GetMultipliersForFish(new FishEntry(fish, new((FishSize.Level)size.Item1, size.Item2))).HPDecreaseMultiplier
            )
        );
        // The entry's hp of 0 and tension of -1 are not taken over; 50 and 10 replace them.
        Assert.Equal((50, 10), (line.HP, line.MaxTension));
    }

    [Fact]
    public void GearReadsItsOddCorners()
    {
        // Without a pattern in its entry the lure still gets one of four swipes.
        var lure = new Lure(Entry("""{"id": "l", "gameResources": "x", "fishAttraction": {"bass": "1.5"}}"""), 7);
        Assert.Equal([LureSwipeDirection.Up, LureSwipeDirection.Down, LureSwipeDirection.Up, LureSwipeDirection.Down], lure.Pattern);
        // Letters are case-sensitive: the small l is Left, but the capital L is not known and
        // becomes Up.
        Assert.Equal(
            [LureSwipeDirection.Left, LureSwipeDirection.Right, LureSwipeDirection.Up],
            new Lure(Entry("""{"id": "l", "gameResources": "x", "pattern": "lrL"}"""), 0).Pattern
        );
        // An accuracy of 0.5 gives 5.5, halfway from 1 to 10, and 2 gives no more than 10.
        Assert.Equal((5.5f, 10), (Rod("0.5").HotspotRadiusMultiplier, Rod("2").HotspotRadiusMultiplier));
        // The level is what follows the dash in the name, and an empty text, not null, when there
        // is no dash.
        Assert.Equal(
            ("III", ""),
            (
                new Reel(Entry("""{"id": "r", "name": "Whirl - III"}"""), 0).Level,
                new Reel(Entry("""{"id": "r", "name": "Whirl"}"""), 0).Level
            )
        );

        // With two dollar signs only double braces insert a value, so the single braces stay JSON.
        // The accuracy goes in without quotes and is read as a number.
        static Rod Rod(string accuracy) => new(Entry($$"""{"id": "r", "gameResources": "x", "accuracyModifier": {{accuracy}}}"""), 0);
    }

    [Fact]
    public void TheBonusOfTheWeekMovesLures()
    {
        var catalogue = Use(
            """
            {"inventory": [{"id": "star", "name": "Star", "type": "lure", "gameResources": "", "fishAttraction": {"bass": 1}}, {"id": "other", "type": "lure", "gameResources": "", "fishAttraction": {"bass": 1}}],
             "fish": [{"id": "largemouth", "gameResources": "", "fishType": "bass", "name": "Largemouth"}, {"id": "smallmouth", "gameResources": "", "fishType": "bass"}],
             "lakes": [{"id": "lakeA"}],
             "halvikReport": [[{"lakeID": "lakeA", "lureID": "star", "fishID": "largemouth", "increaseTo": 2, "decreaseTo": 0.4, "description": "{fishName} love {lureName}."}]]}
            """
        );
        var (lake, day) = (catalogue.Lakes.Get("lakeA")!, new DateTime(2026, 12, 26));
        // The named lure rises from 1 to 2 for the named fish, and another lure falls to 0.4 for
        // it. The smallmouth keeps 1 although it shares the fishType, so the bonus goes by fish id
        // and not by type.
        Assert.Equal(
            [2f, .4f, 1],
            new[] { ("star", "largemouth"), ("other", "largemouth"), ("other", "smallmouth") }.Select(pair =>
                catalogue.Inventory.Get<Lure>(pair.Item1)!.AttractionForFishAtLake(catalogue.Fish.Get(pair.Item2)!, lake, day)
            )
        );
        // The report holds one week, so its index is 0 on any day, and that index starts the
        // bonus's ID.
        var bonus = catalogue.WeeklyLakeBonuses.GetFromLake("lakeA", day)!;
        Assert.Equal(("0-lakeA", lake, "Largemouth love Star."), (bonus.ID, bonus.Lake, bonus.ReportText));
    }

    /// <summary>
    /// The seeds equal year * 52 + week of the year: 2025 * 52 + 1 = 105301 for 1 January, a
    /// Wednesday. The next day is a Thursday and already begins week 2. An index of -1 marks a row
    /// that states no index of its own.
    /// </summary>
    [Theory]
    [InlineData("2024-03-05", 105258, 0)] // The week that began on Thursday, 29 February.
    [InlineData("2025-01-01", 105301, 2)]
    [InlineData("2025-01-02", 105302, -1)]
    [InlineData("2025-12-31", 105353, 3)]
    public void WeeksBeginOnThursdayAndOnNewYear(string day, int seed, int index)
    {
        var weeks = new WeeklyLakeBonusDatabase([new List<object?>(), new List<object?>(), new List<object?>(), new List<object?>()]);
        // Four empty weeks are enough, as only their number matters to the choice.
        Assert.Equal(new Random(seed).Next(4), weeks.GetWeekIndex(DateTime.Parse(day)));
        if (index >= 0)
            Assert.Equal(index, weeks.GetWeekIndex(DateTime.Parse(day)));
    }

    [Fact]
    public void TheWeatherOfADayIsTheSameForAllAndDisturbsNoOne()
    {
        var (lake, neighbour) = (new Lake(Entry("""{"id": "lakeA"}"""), 3), new Lake(Entry("""{"id": "lakeB"}"""), 4));
        // The state is taken before any weather is asked for and compared afterwards, so a draw
        // from the shared generator would be noticed.
        var state = GlobalRandom.State;
        var days = Enumerable.Range(0, 400).Select(offset => new DateTime(2026, 1, 1).AddDays(offset)).ToArray();
        // Midnight and 13:00 must agree, so only the date and the lake may matter, not the time of
        // day.
        Assert.Equal(days.Select(lake.GetWeather), days.Select(day => lake.GetWeather(day.AddHours(13))));
        Assert.NotEqual(days.Select(lake.GetWeather), days.Select(neighbour.GetWeather));
        // The ranges are wide, 60 to 80 percent of 400 days for sun, because only the rough share
        // matters.
        Assert.InRange(days.Count(day => lake.GetWeather(day) == WeatherType.Sunny), 240, 320);
        Assert.InRange(days.Count(day => lake.GetWaterCondition(day) == WaterConditionType.Murky), 60, 180);
        Assert.Equal(state, GlobalRandom.State);

        // With all chances at 0 there is still a weather to return, and it is Sunny.
        var dry = new Lake(Entry("""{"id": "lakeC", "sunnyPercent": 0, "lightRainPercent": 0, "rainPercent": 0}"""), 0);
        Assert.All(days, day => Assert.Equal(WeatherType.Sunny, dry.GetWeather(day)));
        // The limit belongs to the clear side: .2 is still clear and .2001 is murky.
        Assert.Equal(
            ("Partly Cloudy - 73 degrees", WaterConditionType.Clear, WaterConditionType.Murky),
            (
                WeatherType.Sunny.Description(5, true),
                WeatherType.HeavyRain.WaterCondition(.2f),
                WeatherType.HeavyRain.WaterCondition(.2001f)
            )
        );
    }

    [Fact]
    public void APlaceWithoutFishGetsSomeAndWithoutALakeNoShark()
    {
        var catalogue = Use(
            """
            {"lakes": [{"id": "lakeGulfOfMexico", "locations": ["lakeGulfOfMexicoSpot0", "gone"], "sharkLocation": 0}],
             "locations": [{"id": "lakeGulfOfMexicoSpot0", "populations": [{"fishType": "x", "weight": -2}, 5]}, {"id": "strayZ"}]}
            """
        );
        var (lake, spot, stray) = (
            catalogue.Lakes.Get("lakeGulfOfMexico")!,
            catalogue.LakeLocations.Get("lakeGulfOfMexicoSpot0")!,
            catalogue.LakeLocations.Get("strayZ")!
        );
        // Both populations are unusable, one for its negative weight and one for being a plain
        // number, so the place falls back to two default fish.
        Assert.Equal(["largemouthbass", "northernpike"], spot.GetFishInLocation());
        // The leading "lake" is dropped from the ids. The lake's own ids are then all lower case,
        // while the spot only lowers its first letter.
        Assert.Equal(
            ("gulfofmexicoUnlock", "gulfofmexicoUnlockPermanent", "gulfOfMexicoSpot0"),
            (lake.TemporaryUnlockID, lake.PermanentUnlockID, spot.PermanentUnlockID)
        );
        // The unknown location "gone" keeps its place in the list as the default location, so the
        // indexes of the others do not shift.
        Assert.Equal([spot, LakeLocation.DefaultLocation], lake.GetLocations());
        // sharkLocation 0 means the first location of the lake. A spot that belongs to no lake
        // must answer false rather than fail.
        Assert.Equal(
            (true, false, false),
            (spot.HasSharkEncounter(), stray.HasSharkEncounter(), LakeLocation.DefaultLocation.HasSharkEncounter())
        );
    }

    [Fact]
    public void OnlyHotspotsHoldLegends()
    {
        Use("""{"fish": [{"id": "bullshark", "gameResources": ""}]}""");
        float[] none = [0, 0, 0];
        // All draws below share this seeded generator, so adding or reordering calls changes their
        // results.
        var chance = new Random(1);
        // This call and the next differ in the hotspot type only: Secret allows a Legendary fish,
        // SmartZone stops at Monster.
        Assert.Equal(
            FishSize.Level.Legendary,
            new PopulationWeight("x").GenerateRandomEntry(1, HotspotType.Secret, none, 1, chance).Size.FishLevel
        );
        Assert.Equal(
            FishSize.Level.Monster,
            new PopulationWeight("x").GenerateRandomEntry(1, HotspotType.SmartZone, none, 1, chance).Size.FishLevel
        );
        var sharks = Enumerable
            .Range(0, 500)
            .Select(_ => new PopulationWeight("bullshark").GenerateRandomEntry(.5f, HotspotType.None, [1, 1, 1], .5f, chance))
            .ToArray();
        // Even without a hotspot a shark is never below Monster, and its id leads back to the fish
        // loaded above.
        Assert.All(sharks, shark => Assert.True(shark.Size.FishLevel >= FishSize.Level.Monster && shark.ReferenceFish != null));
        Assert.InRange(sharks.Average(shark => shark.Size.FishScale), .37, .44);
    }

    /// <summary>
    /// The rows sit on both sides of a limit: 4 is still level 0, 5 is level 1, 19 is still level 1
    /// and 20 is level 2. A negative total counts as level 0.
    /// </summary>
    [Theory]
    [InlineData(-1, 0)]
    [InlineData(4, 0)]
    [InlineData(5, 1)]
    [InlineData(19, 1)]
    [InlineData(20, 2)]
    [InlineData(2400, 16)]
    [InlineData(101599, 69)]
    [InlineData(101600, 70)]
    [InlineData(108599, 70)]
    [InlineData(108600, 71)]
    [InlineData(115700, 72)]
    public void ReputationMakesLevels(int total, int level)
    {
        Assert.Equal(level, PrestorCalculator.LevelForPrestor(total));
        // The total at which a level begins must already count as that level, so turning it back
        // gives the same number.
        Assert.Equal(level, PrestorCalculator.LevelForPrestor(PrestorCalculator.TotalPrestorForLevel(level)));
    }

    [Fact]
    public void LevelsHaveTitlesAndRanks()
    {
        // Five ranks make one title, so levels 1 to 5 share the first and 6 begins the second.
        // Level 0 has a title but no rank. Past 70 the last title goes on with a number that rises
        // every five levels.
        Assert.Equal(
            [
                "First-Timer ",
                "First-Timer Bronze",
                "First-Timer Diamond",
                "Seasonal Dabbler Bronze",
                "Halvik Pro Diamond",
                "Halvik Pro 1 Bronze",
                "Halvik Pro 2 Bronze",
            ],
            new[] { 0, 1, 5, 6, 70, 71, 76 }.Select(level =>
                $"{PrestorCalculator.TitleForLevel(level)} {PrestorCalculator.RankForLevel(level)}"
            )
        );
        // Level 1 runs from 5 to 20, so 10 is (10 - 5) / 15 = 1/3 of the way.
        Assert.Equal(1 / 3f, PrestorCalculator.CurrentLevelProgressForExperience(10), 1e-5);
        // The largest int must not overflow into a progress outside 0 to 1.
        Assert.InRange(PrestorCalculator.CurrentLevelProgressForExperience(int.MaxValue), 0, 1);
    }
}
