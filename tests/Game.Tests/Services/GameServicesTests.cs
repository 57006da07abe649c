/*
 * Tests sign-in, achievements, leaderboards and avatars of the game services against a
 * FakeGamePlatform. The constructor installs the platform, and most tests then call its SignIn
 * before they use a manager. What the services did is read from the platform's Requests, Progress
 * and SignIns, so a test can tell a cached answer from a new request.
 */
using Vantor;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik.Tests;

public sealed class GameServicesTests : ServiceTest
{
    readonly FakeGamePlatform platform = new() { Known = ["bass"] };

    public GameServicesTests() => GameServices.Platform = platform;

    [Fact]
    public void AFailedSignInDropsOnlyTheWorkThatAskedForIt()
    {
        var done = new List<string>();
        GameServices.Authenticated += (_, _) => done.Add("told");
        GameServices.RunWhenLoggedIn(() => done.Add("dropped"), cancelOnFailure: true);
        // This work throws when the sign-in succeeds, and the one queued after it must still run.
        GameServices.RunWhenLoggedIn(() => throw new InvalidOperationException());
        GameServices.RunWhenLoggedIn(() => done.Add("kept"));
        GameServices.Authenticate();
        platform.SignIn(succeeds: false);
        // The call to Authenticate above and the one inside SignIn led to a single request on the
        // platform.
        Assert.Equal((1, true), (platform.SignIns.Count, GameServices.ExplicitlyDontLogIn));
        platform.SignIn();
        // Waiting work runs before the Authenticated event, which was not raised for the failed
        // attempt.
        Assert.Equal(("kept told", false), (string.Join(' ', done), GameServices.ExplicitlyDontLogIn));
    }

    [Fact]
    public void ProgressIsAPercentageAndTheLastStepUnlocks()
    {
        var unlocked = new List<string>();
        AchievementsManager.AchievementUnlocked += unlocked.Add;
        platform.SignIn();
        AchievementsManager.SetOrIncrementAchievementProgress("bass", 3, 10);
        Assert.Equal((30, 0), (platform.Progress["bass"], unlocked.Count));
        // 12 of 10 steps is held at 100 percent and unlocks; 3 of 10 gave 30 and did not.
        AchievementsManager.SetOrIncrementAchievementProgress("bass", 12, 10);
        Assert.False(AchievementsManager.UnlockAchievementOnce("bass"));
        Assert.Equal((100, "bass"), (platform.Progress["bass"], unlocked.Single()));
    }

    [Fact]
    public void APlatformWithoutAchievementsIsAskedSixTimes()
    {
        var reloads = 0;
        AchievementsManager.AchievementsReloaded += () => reloads++;
        platform.Known = [];
        platform.SignIn();
        Frames(140 * 60);
        // The pauses double: 2, 4, 8, 16 and 32 seconds. A seventh request would be due at 126,
        // inside the 140 seconds that were run, so its absence shows that the retries end.
        Assert.Equal(("0 2 6 14 30 62", 1), (string.Join(' ', platform.Requests.Select(request => request.Split(' ')[1])), reloads));
    }

    [Theory]
    [InlineData(50, 25, 30, 1)]
    [InlineData(50, 100, 30, 2)]
    [InlineData(12, 100, 30, 1)]
    [InlineData(50, 25, 61, 2)]
    [InlineData(0, 25, 30, 2)]
    public void ACopyOfABoardAnswersWhatItCan(int rows, int askedLater, int secondsLater, int requests)
    {
        // The first request asks for 50 rows. If 12 come back, the board is known to be complete
        // and the copy can answer a request for 100; if 50 come back, it can't. An empty copy, or
        // one older than the minute allowed, is not used.
        platform.Rows = _ => [.. Enumerable.Range(1, rows).Select(rank => new PlatformScore($"p{rank}", 100 - rank, rank))];
        platform.SignIn();
        LeaderboardsManager.LoadScores("b", LeaderboardScope.Weekly, false, TimeSpan.FromMinutes(1), _ => { }, 50);
        Clock.StartAt(Clock.DeviceNow.AddSeconds(secondsLater));
        LeaderboardsManager.LoadScores("b", LeaderboardScope.Weekly, false, TimeSpan.FromMinutes(1), _ => { }, askedLater);
        Assert.Equal(requests, platform.Requests.Count(request => request.StartsWith("scores")));
    }

    [Fact]
    public void ScoresKeepTheirNamesWhenAProfileIsMissing()
    {
        platform.Rows = _ => [new("ann", 9, 1), new("gone", 8, 2), new("bo", 7, 3)];
        platform.SignIn();
        IReadOnlyList<LeaderboardScore?>? rows = null;
        LeaderboardsManager.LoadScores("b", LeaderboardScope.Overall, false, TimeSpan.Zero, loaded => rows = loaded, 25);
        // A null row prints as a lone space, so the missing player keeps second place and the
        // others keep their own names.
        Assert.Equal(["ANN 9", " ", "BO 7"], rows!.Select(row => $"{row?.DisplayName} {row?.Value}"));
    }

    [Fact]
    public void AnAvatarThatNeverComesIsNullAndIsAskedForAgain()
    {
        platform.Pictures["ann"] = Icons.Person;
        var answers = new List<IReadOnlyList<Sprite?>>();
        GameServices.LoadAvatars(["bo", "ann"], answers.Add);
        // Sixty steps of a quarter second make 15 seconds, enough for the wait for bo's picture to
        // be given up.
        Frames(60, .25f);
        platform.Pictures["bo"] = Icons.Smile;
        GameServices.LoadAvatars(["bo", "ann"], answers.Add);
        Frames();
        Assert.Equal(
            [
                [null, Icons.Person],
                [Icons.Smile, Icons.Person],
            ],
            answers
        );
        // Ann's picture is kept from the first call, so the second asks for bo alone.
        Assert.Equal(["users bo ann", "users bo"], platform.Requests);
    }
}
