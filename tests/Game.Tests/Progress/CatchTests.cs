/*
 * Plays catches through a solo outing and checks what follows from them: achievements, records,
 * scores, bucket sums and tournament scores. The constructor loads a catalogue of two fish and a
 * handful of rules, signs in to a fake platform and opens one outing. Most tests then call Catch,
 * which reports the fish to the outing before it updates the record, and read the results from the
 * save or from the platform. Tests that need other rules replace the catalogue first.
 */
using Vantor;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class CatchTests : SavedGameTest
{
    readonly FakeGamePlatform platform = new();
    readonly SoloGame outing;

    public CatchTests()
    {
        // The rules lean on their order: "counts" raises the tracked value "bass", and "late"
        // after it reads that value as its total. In the weight formulas FishSize is 0 for Medium
        // and 1 for Large, so a Medium largemouth of scale 1 weighs 1 + 0 + 1 = 2 and a Large one
        // of scale 0 weighs 1 + 5 + 0 = 6. A pike weighs 20 plus its scale at any size.
        UseCatalogue(
            """
            {"values": {"Currency": {"Basic": {"Max": 1000}}, "Awards": {"GreatCatch": {"Basic": 7}}},
             "fish": [
              {"id": "largemouth", "name": "Largemouth", "fishType": "bass", "gameResources": "", "weight": "1 + FishSize * 5 + FishScale", "length": "10"},
              {"id": "pike", "name": "Pike", "gameResources": "", "weight": "20 + FishScale", "length": "30"}],
             "actions": {
              "catch": [
                {"id": "counts", "type": "achievement", "achievementID": "counts", "uniqueIndex": 1, "expression": "Fish.largemouth && @TrackValue(\"bass\") >= 3 && @TrackValue(\"bass\") >= 3"},
                {"id": "late", "type": "achievement", "achievementID": "late", "uniqueIndex": 0, "expression": "luck", "increment": "1", "total": "@GetValue(\"bass\")", "maxSteps": 2, "award": {"Basic": 5}},
                {"id": "record", "type": "achievement", "achievementID": "record", "uniqueIndex": 2, "expression": "Fish.Weight > Fish.Record.Weight && Fish.Record.Weight", "award": {"prs": 5}},
                {"id": "broken", "type": "quest", "eventID": "broken", "expression": "1", "amount": "@lerp(Fish.Weight, 1, 2)"},
                {"id": "weight", "type": "leaderboard", "leaderboardID": "weight", "expression": "Fish.pike", "score": "Fish.Weight * 10000"},
                {"id": "daily", "type": "achievement", "achievementID": "daily", "uniqueIndex": 3, "expression": "@TrackDaily(\"day\", 3) >= 2", "award": {"Premium": 1}}],
              "outing": [
                {"id": "bucket", "type": "achievement", "achievementID": "bucket", "uniqueIndex": 4, "expression": "Bucket.Count >= 3", "award": {"Premium": 1}}]}}
            """
        );
        platform.Known = ["counts", "late", "record", "daily", "bucket", "ll1", "ll4"];
        platform.Rows = tag => [new("gone", 10, 1), new("ann", 9, 2, tag), new("me", 1, 12, "00~-1~-1~99"), new("me", 5, 10, tag)];
        platform.SignIn();
        // The time must be set before the outing is made, as NewOuting hands Now to it.
        Now = Noon;
        outing = NewOuting();
    }

    SoloGame NewOuting() =>
        new(Save, VeveduZoz.Instance.Lakes.Get("lakeMinnetonka")!, VeveduZoz.Instance.LakeLocations.Get("lakeMinnetonkaSpot0")!, Now);

    /// <summary>
    /// CaughtFish must come before UpdateRecord. The other way round, a rule would compare the fish
    /// with a record that already includes it, and "record" could not hold. The name is passed for
    /// every fish, but the records keep it just for a legendary one.
    /// </summary>
    void Catch(string id, float scale = .5f, FishSize.Level size = FishSize.Level.Medium, SoloGame? game = null)
    {
        var fish = new FishEntry(VeveduZoz.Instance.Fish.Get(id), new(size, scale));
        (game ?? outing).CaughtFish(fish);
        (game ?? outing).UpdateRecord(fish, "Old Tom");
    }

    /// <summary>
    /// Awards that belong to a challenge are left out, so what remains comes from the rules, in the
    /// order in which it was earned.
    /// </summary>
    string Waiting =>
        string.Join(' ', Save.GameData.UnclaimedAwards.Where(award => award.GetChallenge() == null).Select(award => award.ID));

    /// <summary>
    /// "late" needs two steps of "bass", so the first largemouth brings it to 50 percent and the
    /// second to 100. The pike between them leaves it at 50, as "counts" asks for a largemouth
    /// before it tracks. The third largemouth completes "counts" at 3 and must not add "late"
    /// again.
    /// </summary>
    [Fact]
    public void ARuleMovesOnWhenAnotherRaisesItsTotal()
    {
        Catch("largemouth");
        Assert.Equal((50, ""), (platform.Progress["late"], Waiting));
        Catch("pike");
        Assert.Equal(50, platform.Progress["late"]);
        Catch("largemouth");
        Assert.Equal((100, "late"), (platform.Progress["late"], Waiting));
        Catch("largemouth");
        Assert.Equal("late", Waiting);
        Assert.True(Save.Achievements.IsAchievementUnlocked(VeveduZoz.Instance.AllActions.Get<EvaluatedAchievement>("counts")!));
    }

    [Fact]
    public void SignedOutNothingIsUnlocked()
    {
        // The constructor has signed in, so the test starts afresh to be signed out. The
        // expression "1" holds for any catch, which leaves the missing login as the reason for no
        // award.
        StartAfresh();
        Assert.False(GameServices.IsLoggedIn());
        UseCatalogue(
            """{"actions": {"catch": [{"id": "a", "type": "achievement", "achievementID": "a", "uniqueIndex": 0, "expression": "1", "award": {"Basic": 5}}]}}"""
        );
        var save = SaveGame.CreateNew();
        VeveduZoz.Instance.AfterCatchActions.Evaluate(save, []);
        Assert.Empty(save.GameData.UnclaimedAwards);
    }

    /// <summary>
    /// "record" also asks for Fish.Record.Weight itself, which is zero at the first catch, so a
    /// first fish breaks no record. The second weighs the same 1.5 and does not beat it; the third,
    /// at 1.6, does.
    /// </summary>
    [Fact]
    public void RulesSeeTheRecordFromBeforeTheCatch()
    {
        Catch("largemouth", .5f);
        Assert.Equal("", Waiting);
        Catch("largemouth", .5f);
        Assert.Equal("late", Waiting);
        Catch("largemouth", .6f);
        Assert.Equal("late record", Waiting);
    }

    [Fact]
    public void TheRecordsKeepTheBestOfEachKind()
    {
        var records = Save.GameData.Fish;
        Catch("largemouth", .5f, FishSize.Level.Large);
        Now = Noon.AddHours(1);
        Catch("largemouth", .5f, FishSize.Level.Large);
        Catch("pike", 1);
        // The level outranks the weight: this legendary pike of 20 replaces the Medium one of 21.
        // The second largemouth equals the first, so the earlier date stays.
        Catch("pike", 0, FishSize.Level.Legendary);
        Assert.Equal(
            [("largemouth", Noon, null), ("pike", Noon.AddHours(1), "Old Tom")],
            records.InterestingFish.Select(entry => (entry.Fish.FishID, entry.DateCaught, entry.LegendaryName))
        );
        // The counts take in every catch, not just the records kept, and an empty lake ID asks for
        // all lakes together.
        Assert.Equal(
            (4, 4, 0),
            (records.GetFishCountAtLake(""), records.GetFishCountAtLake("lakeMinnetonka"), records.GetFishCountAtLake("lakePowell"))
        );
        Restart();
        Assert.Equal(2, Save.GameData.Fish.InterestingFish.Count);
        Assert.Equal(FishSize.Level.Legendary, Save.GameData.Fish.GetLargestFishAcrossAllLakes("pike")!.Fish.Level);
    }

    [Fact]
    public void TheRecordsHaveRoomForEverySpeciesOfEveryLake()
    {
        UseRealCatalogue();
        var records = new FishCaughtData();
        foreach (var spot in VeveduZoz.Instance.LakeLocations)
        foreach (var id in spot.GetFishInLocation())
            records.InterestingFish.Add(
                new(new(VeveduZoz.Instance.Fish.Get(id), new(FishSize.Level.Medium, .5f)), null, Noon) { Location = spot.ID }
            );
        // One record for each fish at each spot must survive the trim as a valid list. One entry
        // more, a repeat of the first, has to be reported.
        records.TrimInterestingFish();
        Assert.Equal("NoError", records.InterestingFishErrorStatus());
        records.InterestingFish.Add(records.InterestingFish[0]);
        Assert.NotEqual("NoError", records.InterestingFishErrorStatus());
    }

    /// <summary>
    /// The list is mended to six slots. Four entries keep their order and are filled up with nulls;
    /// of eight, the last six stay, latest first, so scales 0 and 1 are dropped. Validate also
    /// turns the empty LastFishCaught into null.
    /// </summary>
    [Theory]
    [InlineData(4, 4, "0 1 2 3 - -")]
    [InlineData(8, 6, "7 6 5 4 3 2")]
    public void OddNumbersOfSlotsAreMended(int stored, int kept, string scales)
    {
        var records = Save.GameData.Fish;
        records.RecentCatches =
        [
            .. Enumerable
                .Range(0, stored)
                .Select(i => new FishCaughtData.FishCaughtEntry
                {
                    Fish = new() { FishID = "pike", Scale = i },
                    DateCaught = Noon,
                }),
        ];
        records.LastFishCaught = new();
        Assert.True(records.Validate());
        Assert.Equal(
            (scales, null, kept),
            (
                string.Join(' ', records.RecentCatches.Select(entry => entry?.Fish.Scale.ToString() ?? "-")),
                records.LastFishCaught,
                records.RecentCatches.Count(entry => entry != null)
            )
        );
    }

    /// <summary>
    /// Three pikes reach the day's goal, and two such days in a row unlock the rule. Days 0 and 1
    /// make a streak, the gap at day 2 breaks it, and days 3 and 4 make another. The fourth pike
    /// must add nothing: if it counted as a further day, day 0 would already unlock.
    /// </summary>
    [Fact]
    public void ADailyGoalMakesAStreak()
    {
        var unlocked = new List<int>();
        foreach (var day in (int[])[0, 1, 3, 4])
        {
            Now = Noon.AddDays(day);
            for (var i = 0; i < 4; i++)
                Catch("pike");
            unlocked.Add(Save.GameData.Achievements[3] ? 1 : 0);
            // The flag at uniqueIndex 3 is lowered again so that the next day shows whether the
            // rule unlocks anew.
            Save.GameData.Achievements[3] = false;
        }
        Assert.Equal([0, 1, 0, 1], unlocked);
    }

    [Fact]
    public void LegendsFromBeforeTheirCounterCount()
    {
        UseCatalogue(
            """
            {"actions": {"catch": [
              {"id": "ll1", "type": "achievement", "achievementID": "ll1", "tierID": "ll", "uniqueIndex": 7, "expression": "luck", "increment": "1", "total": "@GetValue(\"ll\")", "maxSteps": 1, "award": {"Basic": 5}},
              {"id": "ll4", "type": "achievement", "achievementID": "ll4", "tierID": "ll", "uniqueIndex": 8, "expression": "luck", "increment": "1", "total": "@GetValue(\"ll\")", "maxSteps": 4, "award": {"Basic": 5}}]}}
            """
        );
        // Four legends give a count of 2: two of the places share a lake, the third is at another,
        // and "gone" is not a place in the catalogue.
        foreach (var place in (string[])["lakeMinnetonkaSpot0", "lakeMinnetonkaSpot1", "lakePowellSpot0", "gone"])
            Save.GameData.Fish.InterestingFish.Add(
                new()
                {
                    Fish = new() { FishID = "pike", Level = FishSize.Level.Legendary },
                    Location = place,
                    DateCaught = Noon,
                }
            );
        Restart();
        // The second restart shows that the old legends are not added again, which would raise the
        // count above 2.
        Restart();
        Assert.Equal(("ll1", 2, 50), (Waiting, Save.GameData.Achievements.GetTrackedData("ll"), platform.Progress["ll4"]));
        var tier = Save.Achievements.GetTieredAchievements().Single();
        // With a count of 2, the first step of the tier can be claimed and the second stands at 2
        // of 4, which the platform sees as 50 percent.
        Assert.Equal(
            ("ll", 0, 1, 2),
            (tier.TierID, tier.ClaimableIndex, tier.InProgressIndex, Save.Achievements.GetProgress(tier.Actions[1]))
        );
    }

    [Fact]
    public void AGoodScoreIsTold()
    {
        // This outing shares the save, the place and the time but catches nothing, so the great
        // catch must not show up on it.
        var neverPlayed = new SoloGame(Save, outing.Lake, outing.Location, outing.ReferenceTime);
        Catch("pike", 1);
        // The score is (20 + 1) * 10000 = 210000, followed by the tag.
        Assert.Equal(["weight 210000 00~-1~-1~1"], platform.Scores);
        Assert.False(outing.LastFishWasGreatCatch);
        Save.Tutorials.SetHasSeenTutorial(Tutorial.ClaimDialog, true);
        // The board is asked anew after a minute.
        Clock.StartAt(Clock.DeviceNow.AddSeconds(61));
        // The balance is read before the catch because the award for a great catch is paid at
        // once, without a claim.
        var silver = Save.Currency.Basic.Balance;
        Catch("pike", 1);
        Assert.True(outing.LastFishWasGreatCatch);
        Assert.Equal(silver + outing.GreatCatchAward!.Sum(static entry => (int)entry.Amount), Save.Currency.Basic.Balance);
        Assert.False(neverPlayed.LastFishWasGreatCatch);
    }

    /// <summary>
    /// The "bucket" rule is checked at EndOuting. Two pikes are too few for it; the three of the
    /// next outing reach its limit.
    /// </summary>
    [Fact]
    public void AnOutingHasItsOwnRules()
    {
        Catch("pike");
        Catch("pike");
        outing.EndOuting();
        Assert.Equal("", Waiting);
        var next = NewOuting();
        for (var i = 0; i < 3; i++)
            Catch("pike", game: next);
        next.EndOuting();
        Assert.Contains("bucket", Waiting);
    }

    /// <summary>
    /// A filter matches a fish's type or its ID, and an empty one matches all. The three fish weigh
    /// 2, 6 and 20. A count of 2.9 is cut to 2, giving 20 + 6 = 26, and -1 takes all, giving 28.
    /// </summary>
    [Fact]
    public void RulesAskAboutTheBucket()
    {
        Catch("largemouth", 1);
        Catch("largemouth", 0, FishSize.Level.Large);
        Catch("pike", 0);
        var context = outing.GenerateContext();
        foreach (
            var (rule, value) in new (string, double)[]
            {
                ("@FishCount(\"\")", 3),
                ("@FishCount(\"bass\")", 2),
                ("@FishCount(\"largemouth\")", 2),
                ("@FishCount(\"carp\")", 0),
                ("@FishWeight(\"\")", 28),
                ("@FishLength(\"bass\")", 20),
                ("@TopFishWeight(\"bass\", 1)", 6),
                ("@TopFishWeight(\"\", 2.9)", 26),
                ("@TopFishWeight(\"\", -1)", 28),
                ("Fish.pike + Fish.Weight", 21),
                ("Fish.First.Weight", 2),
                ("Fish.Last.Size", 1),
                ("Bucket.Count", 3),
                ("Bucket.Weight", 28),
                ("@Fish.CaughtAtLake(\"lakeMinnetonka\")", 3),
                ("@Location.Status(\"lakeMinnetonkaSpot1\") == Status.Locked", 1),
                ("Game.Mode", 1),
            }
        )
        {
            Assert.True(ExpressionParser.TryParseNumber(rule, logErrors: true, out var expression), rule);
            Assert.Equal((rule, value), (rule, expression.GetValue(context)));
            // With no variables at all, each rule must still give a small number rather than
            // throw.
            Assert.InRange(expression.GetValue([]), 0, 2);
        }
    }

    /// <summary>
    /// Each fish is rounded to a tenth before the sum: 20.0 + 20.1 + 20.2 + 20.3 = 80.6, where the
    /// unrounded weights would give 80.616. A count of 0 takes all fish, and 3 takes the heaviest
    /// three.
    /// </summary>
    [Fact]
    public void ABucketWeighsWhatItsFishAreShownWith()
    {
        foreach (var scale in (float[])[.004f, .104f, .204f, .304f])
            Catch("pike", scale);
        Assert.Equal(80.6, outing.FishBucket.GetWeightOfFishInBucket("", 0), 3);
        Assert.Equal(60.6, outing.FishBucket.GetWeightOfFishInBucket("pike", 3), 3);
    }

    /// <summary>
    /// "integer" moves the decimals into the number, so 12.34565 with three of them reads 12,346. A
    /// weight shows at most four decimals, a negative count shows none, and "custom" ignores the
    /// count.
    /// </summary>
    [Theory]
    [InlineData("number", 3, "12.346")]
    [InlineData("integer", 3, "12,346")]
    [InlineData("weight", 7, "12.3456 lbs")]
    [InlineData("length", -1, "12 in")]
    [InlineData("custom", 3, "12 points")]
    public void TournamentsScoreInTheirOwnWay(string unit, int decimals, string text)
    {
        var rule = new EvaluatedTournament(
            new ObjectDictionary
            {
                ["expression"] = "Fish.pike",
                ["score"] = "Fish.Weight",
                ["unitType"] = unit,
                ["decimals"] = decimals,
                ["sort"] = "Fish.Length",
            }
        );
        var context = new EvaluatorVariables { ["Fish.Weight"] = 12.34565, ["Fish.Length"] = 7 };
        // Until Fish.pike is set the rule is relevant but has no score, while the order can
        // already be read.
        Assert.Equal((true, null, 7), (rule.IsRelevant(context), rule.GetScore(context), rule.GetFishOrder(context)));
        context["Fish.pike"] = 1;
        Assert.Equal(text, rule.ScoreFormatter(rule.GetScore(context)!.Value));
    }
}
