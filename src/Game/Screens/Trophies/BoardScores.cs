using Vantor;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik;

/// <summary>Loads the best scores of leaderboards for one screen, and drops answers that come too late.</summary>
public sealed class BoardScores(TimeSpan cacheLife)
{
    const int Rows = 25;

    int requestID;

    /// <summary>Drops the answers to all requests so far.</summary>
    public void Forget() => requestID++;

    /// <summary>Loads a board, the best score first; none when that fails. The callback may be called before this returns.</summary>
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

    /// <summary>The boards for weight of a lake, or without one those of the world.</summary>
    public static List<EvaluatedLeaderboard> WeightBoards(Lake? lake) =>
        [.. VeveduZoz.Instance.AllActions.GetLeaderboards(GameLeaderboards.LeaderboardType.FishWeight, lake)];

    /// <summary>Describes a catch. The format gets the angler, the article, the species and the weight.</summary>
    public static string DescribeCatch(string format, LeaderboardScore score, Fish fish) =>
        string.Format(
            format,
            Text.AsWritten(score.DisplayName),
            StringUtil.StartsWithVowel(fish.Name) ? "an" : "a",
            fish.Name,
            Units.GetWeightString(GameLeaderboards.GetScoreAsWeightInPounds(score.Value), 2, 2, includeUnit: true)
        );
}
