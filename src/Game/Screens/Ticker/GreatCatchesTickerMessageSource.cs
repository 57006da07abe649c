using Vantor;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Tells of the week's heaviest fish: the first place of every board, then the second, and so on. One score is loaded ahead.
/// </summary>
public class GreatCatchesTickerMessageSource : ITickerMessageSource
{
    const int LastPlace = 10;

    readonly BoardScores boardScores = new(cacheLife: TimeSpan.FromHours(1));
    readonly bool social;

    /// <summary>The boards without a score at the current place.</summary>
    readonly List<EvaluatedLeaderboard> finishedLeaderboards = [];
    List<EvaluatedLeaderboard> leaderboards,
        usedLeaderboards = [];
    (Fish Fish, LeaderboardScore Score, EvaluatedLeaderboard Board)? next;
    int currentPlace,
        skipNextRequests;
    bool loading;

    /// <summary>Makes the source. `social` asks for the player's friends only.</summary>
    public GreatCatchesTickerMessageSource(IEnumerable<EvaluatedLeaderboard> boards, bool social)
    {
        (leaderboards, this.social) = (boards.ToShuffledList(), social);
        LoadNextLeaderboard();
    }

    public virtual ITickerMessage? NextMessage(SaveGame saveGame)
    {
        if (skipNextRequests > 0)
        {
            skipNextRequests--;
            return null;
        }
        if (next is not var (fish, score, board))
            return null;
        next = null;
        LoadNextLeaderboard();
        return CreateMessageFromScore(fish, score, board);
    }

    protected virtual ITickerMessage CreateMessageFromScore(Fish fish, LeaderboardScore score, EvaluatedLeaderboard board) =>
        new SimpleTickerMessage(BoardScores.DescribeCatch("{0} caught {1} {2} weighing {3}.", score, fish));

    void LoadNextLeaderboard()
    {
        if (loading || (leaderboards.Count == 0 && !GoToNextPlace()))
            return;
        loading = true;
        boardScores.Load(leaderboards[^1], LeaderboardScope.Weekly, social, ScoresLoaded);
    }

    /// <summary>Goes to the next place of the boards. False when no board has any score, after which the source stays silent.</summary>
    bool GoToNextPlace()
    {
        (leaderboards, usedLeaderboards) = (usedLeaderboards, leaderboards);
        currentPlace++;
        if (leaderboards.Count == 0 && currentPlace == 1)
        {
            skipNextRequests = int.MaxValue;
            return false;
        }
        if (leaderboards.Count == 0 || currentPlace > LastPlace)
        {
            currentPlace = 0;
            leaderboards = leaderboards.Concat(finishedLeaderboards).ToShuffledList();
            finishedLeaderboards.Clear();
            skipNextRequests++;
        }
        return true;
    }

    void ScoresLoaded(List<LeaderboardScore> scores)
    {
        loading = false;
        var board = leaderboards[^1];
        leaderboards.RemoveAt(leaderboards.Count - 1);
        if (scores.ElementAtOrDefault(currentPlace) is { } score && VeveduZoz.Instance.Fish.Get(board.Fish) is { } fish)
        {
            usedLeaderboards.Add(board);
            next = (fish, score, board);
            return;
        }
        finishedLeaderboards.Add(board);
        LoadNextLeaderboard();
    }
}

public sealed class LakeGreatCatchesTickerMessageSource(Lake lake, bool social)
    : GreatCatchesTickerMessageSource(BoardScores.WeightBoards(lake), social);

public sealed class WorldWideGreatCatchesTickerMessageSource(bool social)
    : GreatCatchesTickerMessageSource(BoardScores.WeightBoards(null), social);
