namespace Vantor;

/// Where players show their achievements and compare their scores. The program chooses one at start-up.
public interface IGamePlatform
{
    /// Null while nobody is signed in.
    string? PlayerID { get; }

    /// Null for an achievement that the platform does not know.
    AchievementMetadata? GetAchievement(string id);
    void ReportProgress(string achievementID, float percentComplete);

    /// The tag comes back with the score.
    void SubmitScore(string leaderboardID, long score, string tag, Action<bool> finished);

    /// The best scores, best first; null when there are none to be had.
    void LoadScores(
        string leaderboardID,
        LeaderboardScope scope,
        bool friendsOnly,
        int max,
        Action<IReadOnlyList<LeaderboardScore?>?> callback
    );
}

/// An achievement as the platform shows it.
public sealed record AchievementMetadata(
    string AchievementID,
    string Name,
    string Description,
    string UnachievedDescription,
    int Points,
    float PercentComplete
)
{
    public bool Completed => PercentComplete >= 100;
}

public enum LeaderboardScope
{
    Daily,
    Weekly,
    Overall,
}

public sealed record LeaderboardScore(long Value, string DisplayName, int Rank, string PlayerID, string? Tag);
