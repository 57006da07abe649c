/*
 * Tests the desktop's local game platform: how long best scores count, how they reach the disk,
 * how older preferences are taken over, and how the boards are filled. SignIn installs a new
 * LocalGamePlatform each time, so a second call shows what was kept outside the first one. Board
 * and Own read the boards straight from the platform, without the copies that LeaderboardsManager
 * may hold.
 */
using Halvik.Desktop;
using Vantor;
using Vantor.Engine;

namespace Halvik.Tests;

public sealed class ProfileTests : ServiceTest
{
    const string Bass = "largest_largemouthbass";

    public ProfileTests() => VeveduZoz.Reinitialize();

    static void SignIn()
    {
        GameServices.Platform = new LocalGamePlatform();
        GameServices.Authenticate();
        Frames();
    }

    static IReadOnlyList<PlatformScore> Board(string id, LeaderboardScope scope, bool friendsOnly = false)
    {
        IReadOnlyList<PlatformScore> rows = [];
        // The callback has to run before LoadScores returns; otherwise the empty list is returned.
        GameServices.Platform!.LoadScores(id, scope, friendsOnly, 25, loaded => rows = loaded);
        return rows;
    }

    /// <summary>
    /// Gives the player's own best for the day, the week and overall, as in "5 9 9". A board
    /// without a row counts as 0, and more than one row makes SingleOrDefault throw.
    /// </summary>
    static string Own() =>
        string.Join(
            ' ',
            Enum.GetValues<LeaderboardScope>().Select(scope => Board(Bass, scope, friendsOnly: true).SingleOrDefault()?.Value ?? 0)
        );

    [Fact]
    public void BestScoresLastTheirDayTheirWeekOrForEver()
    {
        SignIn();
        LeaderboardsManager.SubmitScore(Bass, 9, "a");
        LeaderboardsManager.SubmitScore(Bass, 4, "b");
        Frames();
        SignIn();
        // The later 4 doesn't replace the 9, and the new platform finds it again.
        Assert.Equal("9 9 9", Own());
        // From Thursday to Sunday, and on to Monday.
        Now = Noon.AddDays(3);
        LeaderboardsManager.SubmitScore(Bass, 5, "c");
        // Sunday starts a new daily best at 5, while Thursday's 9 still stands for the week.
        Assert.Equal("5 9 9", Own());
        Now = Noon.AddDays(4);
        // Monday begins a new day and a new week, so just the overall best is left.
        Assert.Equal("0 0 9", Own());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void ScoresThatAreWrittenBesideTheFramesAreOnTheDiskWhenTheGameEnds(bool diskRefusesAtFirst)
    {
        SignIn();
        Clock.IsStepped = false;
        // A directory at this path keeps a file from being written there, which is how the disk
        // refuses.
        var beside = ProfileRecord.File.Path + ".new";
        if (diskRefusesAtFirst)
            Directory.CreateDirectory(beside);
        for (var score = 1; score <= 20; score++)
        {
            LeaderboardsManager.SubmitScore(Bass, score, "a");
            Frames();
        }
        if (diskRefusesAtFirst)
        {
            // Pausing while the path is still blocked must not lose the scores; quitting has to
            // write them once the directory is gone.
            App.SetPaused(true);
            Directory.Delete(beside);
        }
        App.RaiseQuitting();
        // Scores rise from 1 to 20, so a best of 20 proves that the last one was written.
        Assert.Equal(20, ProfileRecord.File.Read()[ProfileRecord.Nobody].BestOn(Bass, LeaderboardScope.Overall, default)?.Score);
    }

    [Fact]
    public void WhatThePreferencesKeptIsTakenOverAndSurvivesDamage()
    {
        Preferences.SetFloat("Achievement.bass10", 30);
        Preferences.SetText($"Leaderboard.{Bass}", "77 00~1~1~1");
        SignIn();
        // With the preference gone and the file damaged below, the second sign-in can take the
        // score from neither.
        Preferences.Delete($"Leaderboard.{Bass}");
        File.WriteAllText(ProfileRecord.File.Path, """{"": {"boards": null}}""");
        SignIn();
        // The score taken over counts overall, but for no day or week.
        Assert.Equal(("0 0 77", 30), (Own(), AchievementsManager.GetMetadata("bass10")!.PercentComplete));
        Assert.Single(Logged, line => line.Contains("profiles.json.damaged"));
    }

    [Fact]
    public void EveryBoardIsALadderFromAnOrdinaryFishToALegend()
    {
        SignIn();
        foreach (var board in VeveduZoz.Instance.AllActions.GetItems<EvaluatedLeaderboard>())
        {
            var (day, week, ever) = (
                Board(board.LeaderboardID, LeaderboardScope.Daily),
                Board(board.LeaderboardID, LeaderboardScope.Weekly),
                Board(board.LeaderboardID, LeaderboardScope.Overall)
            );
            // Board allows 25 rows, so 24 is the board's own size and not the limit.
            Assert.Equal(24, ever.Count);
            // Single throws when a player is missing from the longer period, so whoever is on the
            // day's board must be on the week's, with at least the same score.
            Assert.All(day, row => Assert.InRange(row.Value, 1, week.Single(other => other.UserID == row.UserID).Value));
            Assert.All(week, row => Assert.InRange(row.Value, 1, ever.Single(other => other.UserID == row.UserID).Value));
            if (VeveduZoz.Instance.Fish.Get(board.Fish) is not { } fish)
                continue;
            // The last row is the easiest to beat and must lie between a middling and a just large
            // fish; the first, below, must be legendary yet no heavier than the species allows.
            Assert.InRange(
                GameLeaderboards.GetScoreAsWeightInPounds(ever[^1].Value),
                Weight(FishSize.Level.Medium, .4f),
                Weight(FishSize.Level.Large, 0)
            );
            Assert.InRange(GameLeaderboards.GetScoreAsWeightInPounds(ever[0].Value), Weight(FishSize.Level.Legendary, 0), fish.MaxWeight);
            // "Great Catch" is for the first ten of the week, which takes a monster.
            Assert.True(GameLeaderboards.GetScoreAsWeightInPounds(week[9].Value) > Weight(FishSize.Level.Monster, 0), board.ID);

            float Weight(FishSize.Level level, float scale) => fish.Weight[new FishSize(level, scale)];
        }
    }
}
