using Vantor.Engine.Interface;

namespace Vantor;

/// <summary>
/// Where players show their achievements and compare their scores. The program chooses one at start-up.
/// Calls and answers are on the main thread; an answer may come inside the call.
/// </summary>
public interface IGamePlatform
{
    /// <summary>Null while nobody is signed in.</summary>
    IUserProfile? LocalUser { get; }

    void Authenticate(Action<bool> answered);
    void SignOut();

    /// <summary>Those that the platform knows, in any order.</summary>
    void LoadUsers(IReadOnlyList<string> userIDs, Action<IReadOnlyList<IUserProfile>> loaded);

    void LoadAchievementDescriptions(Action<IReadOnlyList<AchievementDescription>> loaded);

    /// <summary>The player's progress in percent, by achievement id.</summary>
    void LoadAchievements(Action<IReadOnlyDictionary<string, float>> loaded);
    void ReportProgress(string achievementID, float percentComplete, Action<bool> finished);

    /// <summary>The tag comes back with the score.</summary>
    void ReportScore(string leaderboardID, long score, string? tag, Action<bool> finished);

    /// <summary>The best scores, best first.</summary>
    void LoadScores(string leaderboardID, LeaderboardScope scope, bool friendsOnly, int max, Action<IReadOnlyList<PlatformScore>> loaded);

    void ShowAchievements();
    void ShowLeaderboards();
}

public interface IUserProfile
{
    string ID { get; }
    string UserName { get; }

    /// <summary>Null until it has arrived, which may be never.</summary>
    Sprite? Image { get; }
}

public sealed record AchievementDescription(string ID, string Title, string UnachievedDescription, string AchievedDescription, int Points);

public enum LeaderboardScope
{
    Daily,
    Weekly,
    Overall,
}

public sealed record PlatformScore(string UserID, long Value, int Rank, string? Tag = null);
