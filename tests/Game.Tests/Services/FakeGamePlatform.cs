/*
 * Plays the online game service in memory, so that tests can script what it returns and read back
 * what it was asked. Most loads call back before they return; a sign-in waits in SignIns, and
 * boards wait in Unanswered while that list exists. SignIn is the usual way in: it installs the
 * platform, starts the sign-in, answers it and steps the frames that follow.
 */
using Vantor;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik.Tests;

/// <summary>A platform that answers at once, but for the sign-in, and keeps what it was told. It knows every player but "gone".</summary>
sealed class FakeGamePlatform : IGamePlatform
{
    sealed record User(string ID, FakeGamePlatform Platform) : IUserProfile
    {
        public string UserName => ID.ToUpperInvariant();
        public Sprite? Image => Platform.Pictures.GetValueOrDefault(ID);
    }

    /// <summary>
    /// Set by ReportScore and handed to Rows, so a board can depend on the score sent last.
    /// </summary>
    string? lastTag;

    public string[] Known { get; set; } = [];

    /// <summary>The rows of every board; the function gets the tag of the last score.</summary>
    public Func<string?, PlatformScore[]> Rows { get; set; } = _ => [];

    /// <summary>While there is a list, boards wait in it until the test answers them.</summary>
    public List<(string Board, LeaderboardScope Scope, Action Answer)>? Unanswered { get; set; }
    public Dictionary<string, float> Progress { get; } = [];
    public Dictionary<string, Sprite> Pictures { get; } = [];
    public List<string> Scores { get; } = [];
    public List<string> Requests { get; } = [];
    public List<Action<bool>> SignIns { get; } = [];
    public IUserProfile? LocalUser { get; private set; }

    /// <summary>Takes the frames in which the achievements are loaded.</summary>
    public void SignIn(bool succeeds = true)
    {
        GameServices.Platform = this;
        GameServices.Authenticate();
        // Answers the newest request. Authenticate need not add one while an earlier sign-in is
        // open, and with an empty list the index throws.
        SignIns[^1](succeeds);
        for (var frame = 0; frame < 4; frame++)
            World.Step();
    }

    public void Authenticate(Action<bool> answered) =>
        SignIns.Add(succeeds =>
        {
            // LocalUser changes before the callback, so code that runs in it already sees the new
            // player, or null after a failure.
            LocalUser = succeeds ? new User("me", this) : null;
            answered(succeeds);
        });

    public void SignOut() => LocalUser = null;

    public void LoadUsers(IReadOnlyList<string> userIDs, Action<IReadOnlyList<IUserProfile>> loaded)
    {
        Requests.Add($"users {string.Join(' ', userIDs)}");
        // Profiles come back in reverse and without "gone": "bo ann" yields ann, then bo. Callers
        // therefore have to match by ID, not by position.
        loaded([.. userIDs.Where(id => id != "gone").Reverse().Select(id => new User(id, this))]);
    }

    public void LoadAchievementDescriptions(Action<IReadOnlyList<AchievementDescription>> loaded)
    {
        // The time is rounded to whole seconds, which lets a test read the pauses between retries.
        Requests.Add($"achievements {Clock.UnscaledTime:F0}");
        loaded([.. Known.Select(id => new AchievementDescription(id, id, "", "", 0))]);
    }

    public void LoadAchievements(Action<IReadOnlyDictionary<string, float>> loaded) => loaded(Progress);

    public void ReportProgress(string achievementID, float percentComplete, Action<bool> finished)
    {
        Progress[achievementID] = percentComplete;
        finished(true);
    }

    public void ReportScore(string leaderboardID, long score, string? tag, Action<bool> finished)
    {
        // The tag is stored in the same expression that logs it; a null tag leaves a trailing
        // space.
        Scores.Add($"{leaderboardID} {score} {lastTag = tag}");
        finished(true);
    }

    public void LoadScores(
        string leaderboardID,
        LeaderboardScope scope,
        bool friendsOnly,
        int max,
        Action<IReadOnlyList<PlatformScore>> loaded
    )
    {
        Requests.Add($"scores {max}");
        // Rows are fixed when the board is asked for, so a delayed answer delivers what was true
        // then.
        PlatformScore[] rows = [.. Rows(lastTag).Take(max)];
        if (Unanswered == null)
            loaded(rows);
        else
            Unanswered.Add((leaderboardID, scope, () => loaded(rows)));
    }

    public void ShowAchievements() { }

    public void ShowLeaderboards() { }
}
