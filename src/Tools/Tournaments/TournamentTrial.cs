using Halvik.LocalServer;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>How an outing ended in the final standings.</summary>
readonly record struct Placing(bool First, bool Prize);

/// <summary>A kind of tournament at a lake, held as often as one likes against the usual rivals.</summary>
sealed class TournamentTrial
{
    static readonly DateTime FirstDay = new(2026, 6, 1, 0, 0, 0, DateTimeKind.Utc);

    readonly (TournamentSeries Series, TournamentKind Kind, LakePar Par) held;
    readonly float seconds;
    readonly Random chance;

    public TournamentTrial(TournamentSeries series, TournamentKind kind, LakePar par)
    {
        held = (series, kind, par);
        var data = Json.ParseObject(series.Describe(kind, par))!;
        Rule = new(data.GetChildDictionary("completion"));
        seconds = data.GetChildDictionary("tournamentInfo").Get("outingDuration", 0f);
        chance = new(kind.Number);
    }

    public EvaluatedTournament Rule { get; }

    /// <summary>The scores of so many outings.</summary>
    public long[] Play(CastPool casts, int outings) =>
        [.. Enumerable.Range(0, outings).Select(_ => casts.PlayOuting(Rule, seconds, chance))];

    /// <summary>Hands in each score in another tournament. A tie goes to the rival.</summary>
    public Placing[] Place(long[] scores)
    {
        var (series, kind, par) = held;
        var groups = TournamentChecks.PrizeGroups(series, kind, par);
        return
        [
            .. scores.Select(
                (score, turn) =>
                {
                    var id = (par.Schedule * TournamentCalendar.MostKinds + kind.Number) * scores.Length + turn;
                    var rivals = Rivals.Of(new(id, par.Schedule, series, kind, par, FirstDay));
                    var place = score == 0 ? 0 : 1 + rivals.Count(rival => rival.Results is [.., var last] && last.Score >= score);
                    return new Placing(place == 1, TournamentChecks.GroupOf(groups, place, rivals.Length + 1) >= 0);
                }
            ),
        ];
    }
}
