using System.Globalization;
using Vantor;
using Vantor.Engine;

namespace Halvik.Desktop;

/// Stands in for the platform of achievements and leaderboards: always signed in, and the player is alone on every board.
/// It knows what the catalogue knows, and keeps progress and best scores among the preferences.
public sealed class LocalGamePlatform : IGamePlatform
{
    public static readonly StandIn StandIn = new(static _ => GameServices.Connect(new LocalGamePlatform()));

    public string PlayerID => "player";

    public AchievementMetadata? GetAchievement(string id) =>
        VeveduZoz.Instance.AllActions.GetItems<EvaluatedAchievement>().FirstOrDefault(achievement => achievement.AchievementID == id)
            is { } known
            ? new(id, known.Name ?? id, known.Description, known.Description, 0, Preferences.GetFloat(ProgressKey(id)))
            : null;

    public void ReportProgress(string achievementID, float percentComplete) =>
        Preferences.SetFloat(ProgressKey(achievementID), Math.Max(percentComplete, Preferences.GetFloat(ProgressKey(achievementID))));

    /// Only the best score stays, with its tag behind it.
    public void SubmitScore(string leaderboardID, long score, string tag, Action<bool> finished)
    {
        var key = $"Leaderboard.{leaderboardID}";
        if (!Preferences.Has(key) || score > long.Parse(Preferences.GetText(key).Split(' ')[0], CultureInfo.InvariantCulture))
            Preferences.SetText(key, string.Create(CultureInfo.InvariantCulture, $"{score} {tag}"));
        finished(true);
    }

    /// There is nobody to be compared with.
    public void LoadScores(
        string leaderboardID,
        LeaderboardScope scope,
        bool friendsOnly,
        int max,
        Action<IReadOnlyList<LeaderboardScore?>?> callback
    ) => callback(null);

    static string ProgressKey(string achievementID) => $"Achievement.{achievementID}";
}
