using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

/// <summary>
/// The tournaments that run under one id, sorted into those that ended, run and are to come. It keeps them in their cache.
/// A list is null until a reply has set it.
/// </summary>
public sealed class TournamentSchedule(TeamPlaySession session, long scheduleID) : SessionObject(session)
{
    Tournament[]? recent,
        current,
        upcoming;
    DateTime lastPreviousTournamentCheck = TeamPlaySession.NoTimeRequirement;
    ObjectDictionary? parsedData;

    /// <summary>
    /// When the first tournament of the last refresh starts or ends. From then on others are missing, which replies about single ones do
    /// not bring.
    /// </summary>
    DateTime completeUntil;

    public long TournamentScheduleID { get; } = scheduleID;

    public string? RawTournamentScheduleData
    {
        get;
        internal set => (field, parsedData) = (value, null);
    }

    public ObjectDictionary? TournamentScheduleData =>
        parsedData ??= string.IsNullOrEmpty(RawTournamentScheduleData) ? null : Json.ParseObject(RawTournamentScheduleData);

    static DateTime Now => TimeUtil.BestGuessCurrentDateTime;

    IEnumerable<Tournament> Listed => [.. recent ?? [], .. current ?? [], .. upcoming ?? []];

    DateTime NextChange =>
        (current ?? [])
            .Select(static tournament => tournament.EndDate)
            .Concat((upcoming ?? []).Select(static tournament => tournament.StartDate))
            .Append(DateTime.MaxValue)
            .Min();

    /// <summary>
    /// Takes the tournaments of a reply, which may have only a few. Those that it leaves out stay until their time is over.
    /// </summary>
    internal void UpdateTournaments(IEnumerable<Tournament> tournaments)
    {
        var (before, told, now) = (Listed, tournaments.ToLookup(static tournament => tournament.State), Now);
        if (told.Contains(TournamentState.Completed))
            recent = [.. told[TournamentState.Completed]];
        current = [.. told[TournamentState.Active].Union((current ?? []).Where(tournament => tournament.EndDate > now))];
        upcoming = [.. told[TournamentState.NotStarted].Union((upcoming ?? []).Where(tournament => tournament.StartDate > now))];
        // The three lists are compared as one, so that a tournament that moves from one to another stays in the cache.
        foreach (var tournament in before.Except(Listed))
            Session.TournamentFactory.Release(tournament.TournamentID);
        foreach (var tournament in Listed.Except(before))
            Session.TournamentFactory.Retain(tournament.TournamentID, tournament);
    }

    public void GetCurrentTournaments(TeamPlayCallback<Tournament[]>? callback) => GetCurrentTournaments(Now.AddHours(-1), callback);

    public void GetCurrentTournaments(DateTime timeRequirement, TeamPlayCallback<Tournament[]>? callback) =>
        Answer(() => current, timeRequirement, callback);

    public void GetUpcomingTournaments(TeamPlayCallback<Tournament[]>? callback) => GetUpcomingTournaments(Now.AddHours(-4), callback);

    public void GetUpcomingTournaments(DateTime timeRequirement, TeamPlayCallback<Tournament[]>? callback) =>
        Answer(() => upcoming, timeRequirement, callback);

    void Answer(Func<Tournament[]?> list, DateTime timeRequirement, TeamPlayCallback<Tournament[]>? callback)
    {
        if (completeUntil < Now || (list() is null or [] && LastUpdate < timeRequirement))
            // Through the cache, so that all who ask meanwhile share one call.
            Session.TournamentScheduleFactory.Get(
                TournamentScheduleID,
                DateTime.MaxValue,
                null,
                (response, _) => response!.Answer(callback, list())
            );
        else
            callback?.Invoke(null, list());
    }

    public void GetRecentTournaments(TeamPlayCallback<Tournament[]>? callback) =>
        GetRecentTournaments(AnyEnded(current) || AnyEnded(upcoming) ? Now : Now.AddDays(-7), callback);

    public void GetRecentTournaments(DateTime timeRequirement, TeamPlayCallback<Tournament[]>? callback)
    {
        var leastRecentUpdate = recent?.Min(static tournament => tournament.LastUpdate) ?? TeamPlaySession.NoTimeRequirement;
        if (leastRecentUpdate >= timeRequirement || lastPreviousTournamentCheck >= timeRequirement)
        {
            callback?.Invoke(null, recent);
            return;
        }
        GetRankings(
            RankingsRequest.EndedTournaments,
            0,
            LeaderboardType.ClanRankings,
            (response, _) =>
            {
                if (response!.Error is null or { Type: ErrorType.TournamentsNotFound })
                    lastPreviousTournamentCheck = response.ResponseTime;
                response.Answer(callback, recent);
            }
        );
    }

    public void Refresh(string? actionRequirement, TeamPlayCallback<TournamentSchedule>? callback) =>
        Session.GetTournaments(
            TournamentScheduleID,
            0,
            LastUpdate,
            actionRequirement,
            (response, schedule, _) =>
            {
                schedule?.completeUntil = schedule.NextChange;
                response!.Answer(callback, schedule);
            }
        );

    internal void GetRankings(long tournamentID, ulong clanID, LeaderboardType lists, TeamPlayCallback<ScoreList[]> callback) =>
        Session.GetRankings(
            TeamPlaySession.NoActionRequirement,
            clanID,
            TournamentScheduleID,
            LastUpdate,
            tournamentID,
            TeamPlaySession.LeagueID,
            lists,
            callback
        );

    static bool AnyEnded(Tournament[]? tournaments) => tournaments?.Any(static tournament => tournament.EndDate < Now) == true;
}
