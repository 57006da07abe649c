using Vantor.Engine.Interface;

namespace Vantor;

/// <summary>
/// Where players show their achievements and compare their scores. The program chooses one at start-up.
/// Calls and answers are on the main thread; an answer may come inside the call.
/// </summary>
public interface IGamePlatform
{
    /// <summary>The player; null while nobody is signed in.</summary>
    IUserProfile? LocalUser { get; }

    void Authenticate(Action<bool> answered);
    void SignOut();

    /// <summary>Loads players; the answer has those that the platform knows, in any order.</summary>
    void LoadUsers(IReadOnlyList<string> userIDs, Action<IReadOnlyList<IUserProfile>> loaded);

    void LoadAchievementDescriptions(Action<IReadOnlyList<AchievementDescription>> loaded);

    /// <summary>Loads the player's progress in percent, by achievement id.</summary>
    void LoadAchievements(Action<IReadOnlyDictionary<string, float>> loaded);
    void ReportProgress(string achievementID, float percentComplete, Action<bool> finished);

    /// <summary>Submits a score. The tag comes back with it when a board is loaded.</summary>
    void ReportScore(string leaderboardID, long score, string? tag, Action<bool> finished);

    /// <summary>Loads the best scores, best first.</summary>
    void LoadScores(string leaderboardID, LeaderboardScope scope, bool friendsOnly, int max, Action<IReadOnlyList<PlatformScore>> loaded);

    void ShowAchievements();
    void ShowLeaderboards();
}

public interface IUserProfile
{
    string ID { get; }
    string UserName { get; }

    /// <summary>The player's picture; null until it has arrived, which may be never.</summary>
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
