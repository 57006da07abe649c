/*
 * Follows challenges from being offered to being paid, and checks the texts that show their goals.
 * An outing takes the active challenge of its spot or selects one, counts catches toward it, and
 * on completion leaves an unclaimed award and moves on to the next. Some tests feed an attempt
 * directly, past the outing, to get one that is done but not yet paid. Claims then turn the award
 * into currency, with bonuses added. All of it goes through the save, so a restart must keep it.
 */
using Vantor;
using Vantor.Saving;

namespace Halvik.Tests;

public sealed class ChallengeTests : SavedGameTest
{
    public ChallengeTests()
    {
        // Each challenge is there to be offered or held back: "bass" needs fish that the spots
        // lack, "veteran" and "inches" need a level, and "ladder" depends on the progress of
        // "anglers". A count challenge without a value asks for 3 fish, which several tests rely
        // on.
        UseCatalogue(
            """
            {"values": {"Currency": {"Basic": {"Max": 1000}}, "Challenge": {"PrsBonus": 1.5}},
             "fish": [{"id": "pike", "gameResources": "", "weight": "10", "length": "30"}],
             "locations": [{"id": "lakeMinnetonkaSpot0", "populations": [{"fishType": "pike"}]}, {"id": "lakeMinnetonkaSpot1", "populations": [{"fishType": "pike"}]}, {"id": "lakePowellSpot0", "populations": [{"fishType": "pike"}]}],
             "actions": {"catch": [{"id": "anglers", "type": "achievement", "achievementID": "anglers", "uniqueIndex": 0, "expression": "Fish.Weight > 0", "increment": "1", "total": "@TrackValue(\"catches\")", "maxSteps": 20, "award": {"Basic": 5}}]},
             "challenges": [
              {"id": "Basic_Any", "type": "count", "description": "Catch {0} fish.", "basicCurrencyAward": 100},
              {"id": "bass", "type": "count", "fishTypes": ["bass", "pike"], "needAllFish": true},
              {"id": "pounds", "type": "poundage", "value": 2000, "timeAllowed": 125, "description": "Land {0} {1} in {2}", "remainingText": "{0} {1}"},
              {"id": "veteran", "type": "count", "minLevel": 5},
              {"id": "ladder", "type": "achievement", "achievementID": "anglers", "description": "{0} to go"},
              {"id": "inches", "type": "length", "value": 80, "minLevel": 9, "description": "Catch {0} inches of fish."},
              {"id": "tutorialChallenge", "type": "count"}]}
            """
        );
    }

    static LakeLocation Spot => VeveduZoz.Instance.LakeLocations.Get("lakeMinnetonkaSpot0")!;

    SoloGame NewOuting() => new(Save, Spot.Lake!, Spot, Now);

    static FishEntry Pike => new(VeveduZoz.Instance.Fish.Get("pike"), default);

    /// <summary>
    /// Gives the IDs in catalogue order. The challenge named by ignore is left out of the choice,
    /// as when a player moves on from it.
    /// </summary>
    string Valid(string? ignore = null) =>
        string.Join(
            ' ',
            VeveduZoz.Instance.Challenges.GetValidChallenges(Spot, Save, Challenge.Find(ignore)).Select(challenge => challenge.ID)
        );

    [Fact]
    public void TheNextChallengeBeginsWhenOneIsDone()
    {
        var outing = NewOuting();
        var first = outing.CurrentChallenge!;
        Assert.Equal(
            ("Basic_Any", "Catch 3 fish.", false),
            (first.ChallengeID, first.GetGoalText(Save), Save.Challenges.IsInProgress(first))
        );
        // The challenge is not in progress when it is merely selected; the test marks it as seen
        // before the first catch counts.
        outing.ChallengeSeen = true;
        outing.CaughtFish(Pike);
        Assert.Equal(
            (true, true, "2 to go"),
            (outing.LastFishCaughtCountsTowardChallenge, Save.Challenges.IsInProgress(first), first.GetRemainingText(Save))
        );
        Restart();
        // The outing is made again after the restart so that it works on the loaded save. The one
        // catch from before must still count, leaving 2 of 3.
        outing = NewOuting();
        Assert.Equal("2 to go", outing.CurrentChallenge!.GetRemainingText(Save));
        outing.CaughtFish(Pike);
        Assert.Empty(Save.GameData.UnclaimedAwards);
        outing.CaughtFish(Pike);
        Assert.Equal(
            ("Basic_Any", "pounds", 1),
            (outing.FinishedChallenge!.ChallengeID, outing.CurrentChallenge.ChallengeID, Save.GameData.Player.ChallengesCompleted)
        );
        // The award must keep the spot where it was won, even after loading.
        Restart();
        Assert.Equal(Spot.ID, Save.GameData.UnclaimedAwards.Single().LocationID);
    }

    [Fact]
    public void AnAttemptIsPaidWhenItsGoalWasLoweredBeforeTheNextOuting()
    {
        var attempt = Save.Challenges.SetActiveChallenge(Spot, Challenge.Find("Basic_Any")!);
        // The fish go straight to the attempt, so no outing notices that the goal is reached, and
        // nothing is paid yet.
        for (var i = 0; i < 3; i++)
            attempt.CaughtFish(Pike, new());
        // The first new outing pays the finished attempt and picks "pounds". The second must keep
        // that choice and add no second award, which Single checks.
        var next = NewOuting().CurrentChallenge!.ChallengeID;
        Assert.Equal(next, NewOuting().CurrentChallenge!.ChallengeID);
        Assert.Equal(("pounds", "Basic_Any"), (next, Save.GameData.UnclaimedAwards.Single().ID));
    }

    [Fact]
    public void SkippingAnAttemptThatIsDonePaysIt()
    {
        var attempt = Save.Challenges.SetActiveChallenge(Spot, Challenge.Find("Basic_Any")!);
        for (var i = 0; i < 3; i++)
            attempt.CaughtFish(Pike, new());
        var sheet = new ChallengeDisplayer();
        sheet.SetChallengeLocation(Spot, attempt, Save);
        // Moving on from the finished attempt pays it. The second call leaves "pounds", which is
        // not done, so it adds no award and returns to "Basic_Any", the other valid choice.
        sheet.SelectNewChallenge();
        Assert.Equal("pounds", Save.Challenges.GetActiveChallenge(Spot)!.ChallengeID);
        sheet.SelectNewChallenge();
        Assert.Equal(
            ("Basic_Any", "Basic_Any"),
            (Save.Challenges.GetActiveChallenge(Spot)!.ChallengeID, Save.GameData.UnclaimedAwards.Single().ID)
        );
    }

    [Fact]
    public void AnAwardIsPaidOnceAndOnlyWhenThereIsRoom()
    {
        Save.GameData.UnclaimedAwards.Add(new(Challenge.Find("Basic_Any")!, Now));
        var award = Save.GameData.UnclaimedAwards[0];
        Save.Schedule.Schedule.DoublePayoutDate = Now.Date;
        // The double payout turns 100 into 200, and the bonus of 1.5 turns 20 into 30.
        Assert.Equal("""{"bas":200,"prs":30}""", Save.UnclaimedAwards.GetAward(award)!.ToString());
        Save.Currency.Basic.AwardInGame(900, "fish");
        // The purse is at its maximum of 1000, so the claim is refused and the award stays. After
        // 500 are spent there is room, and 500 + 200 = 700.
        Assert.Null(Save.UnclaimedAwards.Claim(award));
        Save.Currency.Basic.Spend(500, "shop");
        Assert.Equal("""{"bas":200,"prs":30}""", Save.UnclaimedAwards.Claim(award)!.ToString());
        Assert.Null(Save.UnclaimedAwards.Claim(award));
        // The challenge's own award must still read 20 and 100: the bonuses may not be written
        // back into the catalogue entry, or later payouts would grow.
        Assert.Equal(
            (700, 30, """{"prs":20,"bas":100}"""),
            (Save.Currency.Basic.Balance, (int)Save.GameData.Player.Prestor, Challenge.Find("Basic_Any")!.Awards.ToString())
        );
    }

    [Fact]
    public void SponsorsAddToThePrizeMoney()
    {
        UseCatalogue(
            """{"inventory": [{"id": "a", "type": "sponsorship"}, {"id": "b", "type": "sponsorship"}, {"id": "c", "type": "sponsorship"}, {"id": "d", "type": "sponsorship"}]}"""
        );
        // Three of the four sponsors are owned, and each adds 5 percent: 500 becomes 575, and 10
        // becomes 11.5, paid as 12. The points stay at 4.
        foreach (var sponsor in (string[])["a", "b", "c"])
            Save.Inventory.AwardInGame(sponsor, 1);
        Save.GameData.UnclaimedAwards.AddRange([new(7, Now), new(8, Now)]);
        var (won, lost) = (Save.GameData.UnclaimedAwards[0], Save.GameData.UnclaimedAwards[1]);
        var prize = new TournamentPrize(7, Spot.Lake, Award("""{"Basic": 500, "Premium": 10, "pts": 4}"""));
        // A tournament award needs the prize with its own number. Without one, or with that of
        // tournament 7 for award 8, nothing is paid and the award keeps waiting.
        Assert.Null(Save.UnclaimedAwards.Claim(won));
        Assert.Null(Save.UnclaimedAwards.Claim(lost, prize));
        Assert.Equal("""{"bas":575,"prem":12,"pts":4}""", Save.UnclaimedAwards.Claim(won, prize)!.ToString());
        Assert.Equal((4, 1), (Save.GameData.Player.GetLakeTournamentPoints("lakeMinnetonka"), Save.GameData.UnclaimedAwards.Count));
        // A matching prize with nothing in it also gives null, but this time the award is removed,
        // since its result is known.
        Assert.Null(Save.UnclaimedAwards.Claim(lost, new(8, Spot.Lake, null)));
        Assert.Empty(Save.GameData.UnclaimedAwards);
    }

    [Fact]
    public void ChallengesSuitThePlaceAndThePlayer()
    {
        // Ignoring "ladder" changes nothing here, as it is not on offer yet.
        Assert.Equal(("Basic_Any pounds", "pounds", "Basic_Any pounds"), (Valid(), Valid("Basic_Any"), Valid("ladder")));
        Save.Prestor.SetLevel(5);
        Assert.Equal("Basic_Any pounds veteran", Valid());
        GameServices.Platform = Halvik.Desktop.LocalGamePlatform.WithGuest();
        Save.GameData.Achievements.SetTrackedData("catches", 17);
        Assert.Equal("Basic_Any pounds veteran", Valid());
        Save.GameData.Achievements.SetTrackedData("catches", 18);
        Assert.Equal(
            ("ladder", "Basic_Any pounds veteran", 18),
            (Valid(), Valid("ladder"), Save.GameData.Achievements.GetTrackedData("catches"))
        );
    }

    /// <summary>
    /// The challenge has no count of its own and reads the achievement's, so 18 of 20 leaves "2 to
    /// go". The outing has to see the achievement's new progress within the same catch to finish
    /// the challenge on the twentieth.
    /// </summary>
    [Fact]
    public void TheCatchThatCompletesAnAchievementEndsItsChallenge()
    {
        GameServices.Platform = Halvik.Desktop.LocalGamePlatform.WithGuest();
        Save.GameData.Achievements.SetTrackedData("catches", 18);
        Save.Challenges.SetActiveChallenge(Spot, Challenge.Find("ladder")!);
        var outing = NewOuting();
        Assert.Equal("2 to go", outing.CurrentChallenge!.GetGoalText(Save));
        outing.CaughtFish(Pike);
        Assert.Equal(("1 to go", null), (outing.CurrentChallenge.GetGoalText(Save), outing.FinishedChallenge));
        outing.CaughtFish(Pike);
        Assert.True(outing.FinishedChallenge is { ChallengeID: "ladder" } finished && finished.IsCompletedSuccessfully(Save));
        Assert.NotEqual("ladder", outing.CurrentChallenge.ChallengeID);
    }

    /// <summary>
    /// The one challenge needs level 9, so a built-in "defaultChallenge" takes its place. It is not
    /// in the catalogue, yet the save must find it again after a restart.
    /// </summary>
    [Fact]
    public void WhereNothingFitsThereIsStillAChallenge()
    {
        UseCatalogue("""{"challenges": [{"id": "Basic_Any", "type": "count", "minLevel": 9}]}""");
        var challenge = Save.Challenges.SelectActiveChallenge(Spot, ignoreActive: false);
        Restart();
        Assert.Equal("Catch 3 fish.", challenge.GetGoalText(Save));
        Assert.Equal("defaultChallenge", Save.Challenges.GetActiveChallenge(Spot)!.ChallengeID);
    }

    /// <summary>
    /// Each pike weighs 10, so 35 of them leave 1650 of 2000. At 125.5 seconds the limit of 125 is
    /// passed by less than a second: a reached goal still counts, though IsFailed is true as well,
    /// so the two are not opposites. At 126 the same catch comes too late.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "Land 1.3 tons in 2 min 5 sec.", false, false)]
    [InlineData(35, 5, "Land 1 ton in 2 minutes", false, false)]
    [InlineData(45, 65, "Land 1550 pounds in 1 minute", false, false)]
    [InlineData(199, 66, "Land 10 pounds in 59 seconds", false, false)]
    [InlineData(200, 125.5f, "Land 0 pounds in 0 seconds", true, true)]
    [InlineData(200, 126, "Land 0 pounds in -1 seconds", false, true)]
    public void AGoalSaysWhatIsLeft(int fish, float seconds, string text, bool completed, bool failed)
    {
        // Game time does not start at zero, so both calls below pass 10 plus the seconds. Each
        // must add just the time since the last call; counting from the start twice would give one
        // and a half times as much.
        var attempt = new ChallengeData(Challenge.Find("pounds")) { LastGameTime = 10 };
        for (var i = 0; i < fish; i++)
            attempt.CaughtFish(Pike, []);
        // The time is counted after each cast.
        attempt.ContinueOrEndChallengeAttempt(10 + seconds / 2);
        attempt.ContinueOrEndChallengeAttempt(10 + seconds);
        Assert.Equal((text, completed, failed), (attempt.GetGoalText(Save), attempt.IsCompletedSuccessfully(Save), attempt.IsFailed()));
    }

    /// <summary>
    /// Three fish weigh 3.9 of 4 pounds, or 1.77 of 1.81 kg. Rounding both sides to the nearest
    /// would read 4/4 or 2/2 with the goal still open, so the progress is rounded down.
    /// </summary>
    [Theory]
    [InlineData(true, "3/4")]
    [InlineData(false, "1/2")]
    public void AnOpenGoalDoesNotReadAsReached(bool imperial, string text)
    {
        UseCatalogue(
            """
            {"fish": [{"id": "pike", "gameResources": "", "weight": "1.3", "length": "9"}],
             "challenges": [{"id": "pounds", "type": "poundage", "value": 4}]}
            """
        );
        Save.PreferencesData.ImperialUnits = imperial;
        SaveGameExtensions.CurrentSaveGame = Save;
        var attempt = new ChallengeData(Challenge.Find("pounds"));
        for (var i = 0; i < 3; i++)
            attempt.CaughtFish(Pike, []);
        Assert.Equal((text, false), (attempt.Challenge!.GetProgressText(attempt, Save), attempt.IsCompletedSuccessfully(Save)));
    }

    [Fact]
    public void MetricPlayersReadKilograms()
    {
        Save.PreferencesData.ImperialUnits = false;
        SaveGameExtensions.CurrentSaveGame = Save;
        var attempt = new ChallengeData(Challenge.Find("pounds"));
        for (var i = 0; i < 80; i++)
            attempt.CaughtFish(Pike, []);
        // What is left is rounded up: 1200 pounds are 544.3 kg, shown as 545. The goal below does
        // the same, with 80 inches or 203.2 cm shown as 204.
        Assert.Equal("545 kg", attempt.GetRemainingText(Save));
        var length = Challenge.Find("inches")!;
        Assert.Equal(("Catch 204 cm of fish.", 204), (length.GetGoalText(null, Save), length.DisplayTotal));
        // A percentage is cut, so 99.67 stays at 99 until all is done. The .29 guards against a
        // float product just under 29 being cut to 28.
        Assert.Equal(("29%", "99%", "100%"), (Units.PercentDone(.29), Units.PercentDone(299 / 300f), Units.PercentDone(1)));
        // Plain sizes are rounded to the nearest instead: 4.54 kg reads 4.5 and 50.8 cm reads 51.
        Assert.Equal(("4.5 kg", "51 cm"), (Units.GetWeightString(10, 0, 1, true), Units.GetLengthString(20, 1, 0, true)));
    }
}
