using Vantor;
using Vantor.Engine.Interface;
using Vantor.Util;

/// <summary>Asks for the top of leaderboards on behalf of one screen, and keeps late answers from it.</summary>
public sealed class BoardScores(TimeSpan cacheLife)
{
    const int Rows = 25;

    int requestID;

    /// <summary>Answers to all that was asked so far are dropped.</summary>
    public void Forget() => requestID++;

    /// <summary>The best first; none when the board could not be loaded. The answer may come inside the call.</summary>
    public void Load(EvaluatedLeaderboard board, LeaderboardScope scope, bool social, Action<List<LeaderboardScore>> loaded)
    {
        var askedAs = requestID;
        LeaderboardsManager.LoadScores(
            board.LeaderboardID,
            scope,
            social,
            cacheLife,
            scores =>
            {
                if (askedAs == requestID)
                    loaded([.. (scores ?? []).OfType<LeaderboardScore>()]);
            },
            Rows
        );
    }

    /// <summary>Those of a lake, or without one those of the world.</summary>
    public static List<EvaluatedLeaderboard> WeightBoards(Lake? lake) =>
        [.. VeveduZoz.Instance.AllActions.GetLeaderboards(GameLeaderboards.LeaderboardType.FishWeight, lake)];

    /// <summary>The format gets the angler, the article, the species and the weight.</summary>
    public static string DescribeCatch(string format, LeaderboardScore score, Fish fish) =>
        string.Format(
            format,
            Text.AsWritten(score.DisplayName),
            StringUtil.StartsWithVowel(fish.Name) ? "an" : "a",
            fish.Name,
            Units.GetWeightString(GameLeaderboards.GetScoreAsWeightInPounds(score.Value), 2, 2, includeUnit: true)
        );
}
