using Vantor.Engine;
using Vantor.Util;

namespace Vantor;

/// <summary>Submits scores and loads boards with the players' names. Main thread only.</summary>
public static class LeaderboardsManager
{
    static readonly Dictionary<ScopedBoard, CachedScopedLeaderboard> cachedScores = [];

    /// <summary>
    /// A board as the key of a dictionary. It is a class and not a tuple, because code for value types is compiled at its first
    /// use, which would make the frame of the first catch late.
    /// </summary>
    sealed record ScopedBoard(string Board, LeaderboardScope Scope, bool Social);

    sealed record CachedScopedLeaderboard(DateTime Fetched, IReadOnlyList<LeaderboardScore?> Scores, int RequestedCount)
    {
        /// <summary>Whether the cached rows answer a request. A board that had fewer rows than were asked for has no more.</summary>
        public bool Answers(int max, TimeSpan life) =>
            Clock.DeviceNow - Fetched < life && (RequestedCount >= max || Scores.Count < RequestedCount);
    }

    static LeaderboardsManager() => FreshStart.Add(cachedScores.Clear);

    internal static void Forget() => cachedScores.Clear();

    /// <summary>Submits a score, and drops the board's cached rows. While signed out nothing happens, and there is no callback.</summary>
    public static void SubmitScore(string leaderboardID, long score, string? metadata, Action<bool>? finishedCallback = null) =>
        GameServices.SignedIn?.ReportScore(
            leaderboardID,
            score,
            metadata,
            success =>
            {
                if (success)
                    foreach (var key in cachedScores.Keys)
                        if (key.Board == leaderboardID)
                            cachedScores.Remove(key);
                finishedCallback?.Invoke(success);
            }
        );

    public static void ShowLeaderboards() => GameServices.SignedIn?.ShowLeaderboards();

    /// <summary>
    /// Loads the best scores, from a copy no older than `cachedLife` when there is one. Null when nothing could be loaded; a row is null
    /// when the platform does not know its player.
    /// </summary>
    public static void LoadScores(
        string id,
        LeaderboardScope scope,
        bool social,
        TimeSpan cachedLife,
        Action<IReadOnlyList<LeaderboardScore?>?> callback,
        int max
    )
    {
        var key = new ScopedBoard(id, scope, social);
        if (cachedScores.TryGetValue(key, out var cached) && cached.Answers(max, cachedLife))
        {
            callback(cached.Scores);
            return;
        }
        cachedScores.Remove(key);
        if (GameServices.SignedIn is not { } platform)
        {
            callback(null);
            return;
        }
        platform.LoadScores(
            id,
            scope,
            social,
            max,
            scores =>
            {
                if (scores.Count == 0)
                {
                    EngineLog.Write(LogLevel.Info, "No scores loaded");
                    callback(null);
                    return;
                }
                platform.LoadUsers(
                    [.. scores.Select(static score => score.UserID)],
                    users =>
                    {
                        var rows = WithNames(scores, users);
                        cachedScores[key] = new(Clock.DeviceNow, rows, max);
                        callback(rows);
                    }
                );
            }
        );
    }

    static LeaderboardScore?[] WithNames(IReadOnlyList<PlatformScore> scores, IReadOnlyList<IUserProfile> users)
    {
        if (users.Count != scores.Count)
            Log.CrashlyticsLog($"Different number of scores and users! Scores: {scores.Count}, Users: {users.Count}");
        return
        [
            .. scores.Select(score =>
                users.FirstOrDefault(user => user.ID == score.UserID) is { } user
                    ? new LeaderboardScore(score.Value, user.UserName, score.Rank, user.ID, score.Tag)
                    : null
            ),
        ];
    }
}
