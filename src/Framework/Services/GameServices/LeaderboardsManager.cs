namespace Vantor;

/// Signed out, scores go nowhere and nobody is called back.
public static class LeaderboardsManager
{
    public static void SubmitScore(string leaderboardID, long score, string tag, Action<bool>? finishedCallback = null)
    {
        if (GameServices.IsLoggedIn())
            GameServices.Platform!.SubmitScore(leaderboardID, score, tag, finishedCallback ?? (static _ => { }));
    }

    /// Null when nothing could be loaded.
    public static void LoadScores(
        string leaderboardID,
        LeaderboardScope scope,
        bool social,
        int max,
        Action<IReadOnlyList<LeaderboardScore?>?> callback
    )
    {
        if (GameServices.Platform is { } platform)
            platform.LoadScores(leaderboardID, scope, social, max, callback);
        else
            callback(null);
    }
}
