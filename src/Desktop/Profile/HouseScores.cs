using System.Globalization;
using Vantor;

namespace Halvik.Desktop;

/// <summary>The scores of the house anglers on the boards: a function of angler, board and day, the same on every machine.</summary>
public static class HouseScores
{
    /// <summary>
    /// How many neighbours in skill form a group. One of each group stays away from a board, so that every board has its own
    /// field from weak to strong.
    /// </summary>
    const int Neighbours = 3;
    const float ShareFishingOnADay = .6f;
    const int MostFishOfAnOuting = 40,
        MostTournamentPoints = 1500;

    public static IEnumerable<(HouseAngler Angler, long Score)> On(EvaluatedLeaderboard board, LeaderboardScope scope, DateOnly day) =>
        Field(board)
            .Where(angler => scope != LeaderboardScope.Daily || angler.Draw($"out/{day.DayNumber}/{board.ID}") < ShareFishingOnADay)
            .Select(angler => (angler, Score(board, angler.BestSize * Knack(angler, board) * Form(angler, board, scope, day))));

    /// <summary>The number of a day's week. Weeks begin on Monday, as day number 0 was one.</summary>
    public static int WeekOf(DateOnly day) => day.DayNumber / 7;

    static IEnumerable<HouseAngler> Field(EvaluatedLeaderboard board) =>
        HouseAngler
            .All.Chunk(Neighbours)
            .SelectMany(alike =>
                alike
                    .OrderBy(angler =>
                        (angler.BestFish == board.Fish, angler.FavouriteLake == board.Location, angler.Draw($"enters/{board.ID}"))
                    )
                    .Skip(1)
            );

    /// <summary>The share of their best that an angler has on a board. No lake's board shows more than the world's.</summary>
    static float Knack(HouseAngler angler, EvaluatedLeaderboard board)
    {
        var withSpecies = angler.BestFish == board.Fish ? 1 : Between(.88f, angler.Draw($"knack/{board.Type}/{board.Fish}"));
        return withSpecies
            * (board.Global || board.Location == angler.FavouriteLake ? 1 : Between(.92f, angler.Draw($"visits/{board.ID}")));
    }

    /// <summary>The share of their all-time score that an angler reaches in a day or week. No day is better than its week.</summary>
    static float Form(HouseAngler angler, EvaluatedLeaderboard board, LeaderboardScope scope, DateOnly day) =>
        scope switch
        {
            LeaderboardScope.Overall => 1,
            LeaderboardScope.Weekly => Between(
                .88f,
                angler.Draw(string.Create(CultureInfo.InvariantCulture, $"week/{WeekOf(day)}/{board.Type}/{board.Fish}"))
            ),
            _ => Form(angler, board, LeaderboardScope.Weekly, day)
                * Between(.6f, angler.Draw($"day/{day.DayNumber}/{board.Type}/{board.Fish}")),
        };

    static float Between(float least, float draw) => float.Lerp(least, 1, draw);

    static long Score(EvaluatedLeaderboard board, float size)
    {
        var skill = size / HouseAngler.GreatestSize;
        return board.Type switch
        {
            GameLeaderboards.LeaderboardType.FishWeight => GameLeaderboards.GetWeightAsScore(
                VeveduZoz.Instance.Fish.Get(board.Fish)?.Weight[new FishSize((FishSize.Level)(int)size, size % 1)] ?? 0
            ),
            GameLeaderboards.LeaderboardType.FishCount => 2 + (long)(MostFishOfAnOuting * skill * skill),
            _ => 1 + (long)(MostTournamentPoints * skill * skill * skill / (board.Global ? 1 : 3)),
        };
    }
}
