using Vantor.Orvane.TeamPlay;
using Vantor.Util;

namespace Halvik;

/// <summary>One line of a tournament's standings. Without a score it is a place that nobody holds yet.</summary>
public sealed record StandingsLine(int Place, PlayerScore? Score, TeamPlayPrizeGroup? Prize)
{
    public const int NumberOfRows = 50;

    public bool IsLocalPlayer => Score?.IsLocalPlayerScore == true;

    /// <summary>The first fifty places, and after them the player's own when it is further down.</summary>
    public static List<StandingsLine> List(HalvikTournament tournament, IReadOnlyList<PlayerScore> scores)
    {
        var context = new EvaluatorVariables();
        var lines = Enumerable
            .Range(0, NumberOfRows)
            .Select(index =>
                scores.ElementAtOrDefault(index) is { Value: > 0 } score ? Line(score.OverallRank, score) : Line(index + 1, null)
            )
            .ToList();
        if (!lines.Exists(static line => line.IsLocalPlayer) && tournament.PlayerScore is { Value: > 0 } own)
            lines.Add(Line(own.OverallRank, own));
        return lines;

        StandingsLine Line(int place, PlayerScore? score)
        {
            TournamentResult.AddPlaceToContext(context, place, tournament.RegisteredPlayers);
            return new(place, score, tournament.GetPrize(context) is { } group && group.Prizes.Any() ? group : null);
        }
    }
}
