using Vantor;
using Vantor.Orvane;
using Vantor.Orvane.TeamPlay;

namespace Halvik.LocalServer;

/// <summary>Answers one team-play call, at one moment, into its reply.</summary>
sealed class TeamPlayDesk(TeamPlayStore store, GameServer server, ResponseWriter reply, DateTime now)
{
    const int LongestKey = 256,
        LongestScoreData = 1024,
        MostNetworks = 3,
        MostEarlier = 16,
        RowsOfRankings = 100;

    static readonly TimeSpan ResultsAreToldFor = TimeSpan.FromDays(7),
        FarAhead = TimeSpan.FromDays(30);

    readonly TournamentCalendar calendar = server.Calendar;

    public void CheckRegistered(CheckRegisteredRequest request) =>
        Welcome(Recognize(FindPlayer(new(0, request.PlayerKey)), request.PlayerKey, request.Earlier));

    public void Login(LoginRequest request) => Welcome(Recognize(FindPlayer(request.Player), request.Player.PlayerKey, request.Earlier));

    public void Refresh(RefreshRequest request) => AddOwnSchedules(request.PlayerID);

    public void Register(RegisterRequest request)
    {
        Require(request.PlayerKey.Length is > 0 and <= LongestKey && IsKey(new(0, request.PlayerKey)), ErrorTexts.InvalidPlayerKey);
        var name = Checked(request.Name, request.Details);
        Require(store.FindPlayer(request.PlayerKey) == null, ErrorTexts.PlayerAlreadyExists);
        Require(store.CountPlayers() < server.MostPlayers, ErrorTexts.Unavailable);
        var player = store.AddPlayer(request.PlayerKey);
        store.Describe(player, name, request.Details, now);
        AddProfile(store.ProfileOf(player));
    }

    public void UpdateProfile(UpdateProfileRequest request)
    {
        var player = Identify(request.Player);
        store.Describe(player, Checked(request.Name, request.Details), request.Details, now);
        AddProfile(store.ProfileOf(player));
    }

    public void Join(JoinRequest request)
    {
        var (player, tournament) = (Identify(request.Player), Find(request.TournamentID));
        Require(tournament.TakesEntries(now), ErrorTexts.TournamentClosed);
        Require(store.Enter(player, tournament), ErrorTexts.AlreadyInTournament);
        AddTournaments([tournament], player);
    }

    public void GetTournaments(TournamentsRequest request) =>
        AddTournaments(
            request.TournamentID != 0 ? [Find(request.TournamentID)] : Schedule(request.ScheduleID, OwnTournaments(request.PlayerID)),
            request.PlayerID
        );

    public void SubmitScore(SubmitScoreRequest request)
    {
        var (player, tournament) = (Identify(request.Player), Find(request.TournamentID));
        // The player's other computer may have used the same passcode for another score.
        var isTakenElsewhere = server.IsInsideTheGame && request.ScoreData == SubmitScoreRequest.TakenElsewhere;
        // A score that comes again is from a player whose answer was lost. They get it again, even after the end, and nothing changes.
        if (!isTakenElsewhere && store.SubmittedWith(player, tournament.ID, request.Passcode) is { } submitted)
            Require(submitted == request.Score, ErrorTexts.ScoreNotValid);
        else
        {
            Require(isTakenElsewhere || tournament.IsRunning(now), ErrorTexts.TournamentClosed);
            Require(
                tournament.IsPasscode(request.Passcode)
                    && request.Score >= 0
                    && request.Score <= tournament.Lake.LargestScore(tournament.Kind)
                    && request.ScoreData is null or { Length: <= LongestScoreData },
                ErrorTexts.ScoreNotValid
            );
            // The outing may have begun at another server, such as the one inside the player's other computer.
            store.Enter(player, tournament);
            store.Submit(player, request, now);
            store.Visit(player, now, request.Profile);
        }
        reply.Add(ReplyType.TournamentSchedules, Tell(tournament, player).Write);
    }

    public void GetRankings(RankingsRequest request)
    {
        if (request.TournamentID == RankingsRequest.EndedTournaments)
        {
            AddTournaments(Schedule(request.ScheduleID, OwnTournaments(request.PlayerID)).Where(one => one.End <= now), request.PlayerID);
            return;
        }
        // Without a tournament, the lists are those of the schedule's first one.
        var asked =
            request.TournamentID == 0
                ? Schedule(request.ScheduleID, OwnTournaments(request.PlayerID)).ToArray()
                : [Find(request.TournamentID)];
        Require(asked.Length > 0, ErrorTexts.TournamentsNotFound);
        var tournament = asked[0];
        AddTournaments(asked, request.PlayerID);
        // The game has no clans, so their list is empty.
        if (request.Lists.HasFlag(LeaderboardType.ClanRankings))
            reply.Add(ReplyType.ClanRankings, output => ClanRankReply.WriteAll(output, []));
        if (request.Lists.HasFlag(LeaderboardType.OverallMVPs))
            reply.Add(ReplyType.OverallMVPRankings, output => PlayerRankReply.WriteAll(output, Rankings(tournament), 0));
        if (request.Lists.HasFlag(LeaderboardType.ClanMVPs))
            reply.Add(ReplyType.ClanMVPRankings, output => PlayerRankReply.WriteAll(output, [], request.ClanID));
    }

    public void GetPlayerProfile(ProfileRequest request)
    {
        var house = HouseAngler.All.FirstOrDefault(angler =>
            request.Network == null ? Rivals.IDOf(angler) == request.PlayerID : angler.ID == request.Network.ID
        );
        AddProfile(
            house != null
                ? Rivals.ProfileOf(house, calendar.Par, now)
                : store.ProfileOf(request.Network == null ? request.PlayerID : store.FindPlayer(request.Network) ?? 0)
        );
    }

    static void Require(bool condition, string otherwise)
    {
        if (!condition)
            throw new TeamPlayRefusal(otherwise);
    }

    /// <summary>The name as it is stored. The mark of house anglers is taken out of the names of people.</summary>
    static string Checked(string name, PlayerDetails details)
    {
        Require(name.Length <= Player.LongestName, $"{ErrorTexts.BadAttributes} name");
        Require(details.Networks.Count <= MostNetworks, $"{ErrorTexts.BadAttributes} socialNetworks");
        var plain = Player.PlainName(name).Replace(HouseAngler.Mark, "(guest)", StringComparison.OrdinalIgnoreCase).Trim();
        Require(plain != "", $"{ErrorTexts.BadAttributes} name");
        return plain;
    }

    /// <summary>
    /// Whether the credentials prove who the player is. Older games have only the name of their account, which standings show
    /// to everybody, so it counts only inside the player's own game.
    /// </summary>
    bool IsKey(Credentials credentials) => credentials.IsSecret || server.IsInsideTheGame;

    ulong? FindPlayer(Credentials credentials) => IsKey(credentials) ? store.FindPlayer(credentials) : null;

    ulong Identify(Credentials credentials) =>
        FindPlayer(credentials)
        ?? throw new TeamPlayRefusal(
            store.ProfileOf(credentials.PlayerID) == null ? ErrorTexts.PlayerNotFound : ErrorTexts.InvalidPlayerKey
        );

    /// <summary>
    /// Finds the player of a new key by the credentials that they had before. When those name another player too, the two are
    /// joined. Once there is a secret, the name of an account is no key any more.
    /// </summary>
    ulong? Recognize(ulong? player, string key, IEnumerable<Credentials> earlier)
    {
        if (key.Length > LongestKey)
            return player;
        foreach (var one in earlier.Take(MostEarlier))
            if (FindPlayer(one) is { } known && known != player)
            {
                if (player == null)
                    store.ChangeKey(known, key, keepsOld: one.IsSecret);
                else
                    store.Join(known, player.Value, keepsKey: one.IsSecret);
                player ??= known;
            }
        return player;
    }

    /// <summary>Finds a tournament by its id. One that somebody has entered stays, even when the calendar has changed since.</summary>
    ScheduledTournament Find(long id) =>
        calendar.Decode(id) is { } tournament && ((calendar.Holds(tournament) && !IsFarAhead(tournament)) || store.CountEntries(id) > 0)
            ? tournament
            : throw new TeamPlayRefusal(ErrorTexts.TournamentsNotFound);

    ScheduledTournament[] OwnTournaments(ulong player) =>
        [
            .. store
                .TournamentsOf(player, now - ResultsAreToldFor)
                .Select(calendar.Decode)
                .OfType<ScheduledTournament>()
                .Where(one => !IsFarAhead(one)),
        ];

    /// <summary>Whether a tournament can only have been entered by a clock that was wrong then, or is now.</summary>
    bool IsFarAhead(ScheduledTournament tournament) => tournament.Start - now > FarAhead;

    IEnumerable<ScheduledTournament> Schedule(long scheduleID, ScheduledTournament[] own)
    {
        Require(TournamentCalendar.HasSchedule(scheduleID), ErrorTexts.TournamentsNotFound);
        return calendar.Around(scheduleID, now).UnionBy(own.Where(one => one.ScheduleID == scheduleID), static one => one.ID);
    }

    void Welcome(ulong? known)
    {
        var player = known ?? throw new TeamPlayRefusal(ErrorTexts.PlayerNotFound);
        store.Visit(player, now);
        AddProfile(store.ProfileOf(player));
        AddOwnSchedules(player);
    }

    /// <summary>
    /// Adds all tournaments of every schedule that the player takes part in, because an older game does not ask again for a
    /// schedule that a reply has named.
    /// </summary>
    void AddOwnSchedules(ulong player)
    {
        var own = OwnTournaments(player);
        AddTournaments(own.Select(static one => one.ScheduleID).Distinct().SelectMany(id => Schedule(id, own)), player);
    }

    void AddProfile(ProfileReply? profile) =>
        reply.Add(ReplyType.ResponsePlayerProfile, (profile ?? throw new TeamPlayRefusal(ErrorTexts.PlayerNotFound)).Write);

    void AddTournaments(IEnumerable<ScheduledTournament> tournaments, ulong player) =>
        reply.Add(
            ReplyType.TournamentSchedules,
            output =>
                ScheduleReply.WriteAll(
                    output,
                    tournaments.GroupBy(
                        static one => one.ScheduleID,
                        (id, all) => new ScheduleReply(id, ScheduleReply.KnownType, "{}", [.. all.Select(one => Tell(one, player))])
                    )
                )
        );

    TournamentReply Tell(ScheduledTournament tournament, ulong player)
    {
        var rivals = Rivals.Of(tournament);
        EntryReply? entry = null;
        if (store.EntryOf(player, tournament.ID) is var (own, scoreData))
        {
            var rank = own.Score == 0 ? 0 : 1 + store.CountBetter(tournament.ID, own) + Standings(rivals).Count(rival => rival.Beats(own));
            entry = new()
            {
                Score = own.Score,
                Overall = new(rank),
                ScoreData = scoreData,
            };
        }
        return new(
            tournament.ID,
            tournament.Start,
            tournament.End,
            server.MostPlayers + Rivals.Most,
            tournament.RawState(now),
            TournamentScoringType.OverallBest,
            ScoreSeed: tournament.ID,
            calendar.Describe(tournament),
            store.CountEntries(tournament.ID) + rivals.Count(rival => rival.Entered <= now),
            entry
        );
    }

    IEnumerable<Standing> Standings(Rival[] rivals) => rivals.Select(rival => rival.StandingAt(now)).OfType<Standing>();

    IEnumerable<PlayerRankReply> Rankings(ScheduledTournament tournament) =>
        store
            .Best(tournament.ID, RowsOfRankings)
            .Concat(Standings(Rivals.Of(tournament)))
            .OrderBy(static row => row.Order)
            .Take(RowsOfRankings)
            .Select(
                static (row, index) =>
                    new PlayerRankReply(row.PlayerID, index + 1, row.Name)
                    {
                        Score = row.Score,
                        LastOnline = row.Time,
                        DisplaySocialImage = row.DisplaySocialImage,
                        Networks = row.Network == null ? [] : [row.Network],
                        ScoreData = row.ScoreData,
                    }
            );
}
