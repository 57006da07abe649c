/*
 * Keeps one tournament's state for the local player and is the starting point for joining it,
 * submitting scores and reading rankings. `Update` copies a reply into the properties, between the
 * hooks `WillUpdate` and `DidUpdate`, and `UpdateEntry` adds what concerns the player's own entry.
 * Calls to the server go through the session, the schedule or the score list caches, whose lists
 * are keyed by schedule, tournament and clan. They need `TournamentSchedule`, so `Update` must
 * have run first.
 */
using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

public enum TournamentState
{
    NotStarted,
    Active,
    Completing,
    Completed,
}

public enum TournamentScoringType
{
    Unknown,
    OverallBest,
    DailyBest,
    SessionBest,
    TotalScore,
}

public enum TrophyType : byte
{
    Unknown,
    ClanWin,
    OveralMVP,
    ClanMVP,
}

/// <summary>
/// Combined into one value to ask for several lists at once: `ClanRankings | ClanMVPs` is 5.
/// </summary>
[Flags]
public enum LeaderboardType
{
    ClanRankings = 1,
    OverallMVPs = 2,
    ClanMVPs = 4,
}

/// <summary>One tournament as the server last told it. Its state changes with replies only, never with the clock.</summary>
public class Tournament(TeamPlaySession session, long tournamentID) : SessionObject(session)
{
    /// <summary>Sent each time that a reply has an ended tournament that the player entered, which is the sender.</summary>
    public const string EndedNotification = "TeamPlayTournamentEndedNotification";

    /// <summary>The most scores that a player can submit; the server takes no more passcodes.</summary>
    public const int MostScores = 1000;

    /// <summary>The age from which rankings are fetched anew.</summary>
    public static readonly TimeSpan RankingsAge = TimeSpan.FromMinutes(5);

    /// <summary>
    /// The parsed and merged data, made at the first read. Setting either raw text clears it, so a
    /// read never shows data of an earlier text. A null result is not kept; the texts are then
    /// parsed again at the next read.
    /// </summary>
    ObjectDictionary? parsedTournamentData;
    long scoreSeed;

    public long TournamentID { get; } = tournamentID;
    public DateTime StartDate { get; protected set; }
    public DateTime EndDate { get; protected set; }
    public int MaxPlayers { get; protected set; }
    public int RegisteredPlayers { get; protected set; }
    public byte RawState { get; private set; }
    public TournamentScoringType ScoreType { get; private set; }

    /// <summary>Whether the local player has entered.</summary>
    public bool Registered { get; private set; }
    /// <summary>
    /// This and the entry's other values below change only with a reply that has an entry. After
    /// one without, they keep their last values and `Registered` is false.
    /// </summary>
    public ulong PlayerClanID { get; private set; }
    public long PlayerClanNumberOfPlayers { get; private set; }
    public PlayerScore? PlayerScore { get; private set; }
    public ClanScore? ClanScore { get; private set; }
    public TrophyType[] Trophies { get; private set; } = [];

    /// <summary>The schedule. The first reply sets it; before that a tournament cannot be used.</summary>
    public TournamentSchedule TournamentSchedule { get; private set; } = null!;

    public string? RawTournamentData
    {
        get;
        private set => (field, parsedTournamentData) = (value, null);
    }

    /// <summary>Data for this player, which replace those of the tournament.</summary>
    public string? RawPlayerTournamentData
    {
        get;
        protected internal set => (field, parsedTournamentData) = (value, null);
    }

    /// <summary>The tournament's data; null when their text is no JSON object.</summary>
    public ObjectDictionary? TournamentData =>
        parsedTournamentData ??= (Parse(RawTournamentData), Parse(RawPlayerTournamentData)) switch
        {
            ({ } common, { } own) => Json.Merge(common, own) ?? common,
            var (common, _) => common,
        };

    /// <summary>
    /// The arms are tried from the top, so each needs only its upper bound: 0 to 79 is not started,
    /// 80 to 143 active, 144 to 170 completing and 171 to 255 completed.
    /// </summary>
    public TournamentState State =>
        RawState switch
        {
            < 80 => TournamentState.NotStarted,
            < 144 => TournamentState.Active,
            < 171 => TournamentState.Completing,
            _ => TournamentState.Completed,
        };

    /// <summary>
    /// Rankings filled before this moment count as too old: at 12:00 a list from 11:54 is fetched
    /// anew, one from 11:56 is not.
    /// </summary>
    static DateTime UsualRequirement => TimeUtil.BestGuessCurrentDateTime - RankingsAge;

    static ObjectDictionary? Parse(string? text) => string.IsNullOrEmpty(text) ? null : Json.ParseObject(text);

    /// <summary>Called before a reply changes the tournament.</summary>
    protected virtual void WillUpdate() { }

    protected virtual void DidUpdate() { }

    internal void Update(TournamentReply reply, TournamentSchedule schedule, DateTime time)
    {
        // Runs while the old values are still in place. After it, `LastUpdate` is set before the
        // entry is read, because `UpdateEntry` stamps the new scores with it.
        WillUpdate();
        (TournamentSchedule, LastUpdate) = (schedule, time);
        (_, StartDate, EndDate, MaxPlayers, RawState, ScoreType, scoreSeed, RawTournamentData, RegisteredPlayers, var entry) = reply;
        Registered = entry != null;
        if (entry != null)
            UpdateEntry(entry, Session.LocalPlayer);
        DidUpdate();
    }

    void UpdateEntry(EntryReply entry, LocalPlayer player)
    {
        (PlayerClanID, PlayerClanNumberOfPlayers, Trophies) = (entry.ClanID, entry.ClanSize, entry.Trophies);
        player.SetClanID(TournamentID, entry.ClanID);
        PlayerScore = new(this, player.PlayerID, player.GetSocialNetworkIDs())
        {
            Name = player.Name,
            Value = entry.Score,
            ClanID = entry.ClanID,
            InClan = entry.InClan,
            Overall = entry.Overall,
            ScoreData = entry.ScoreData,
            LastUpdate = LastUpdate,
        };
        // Clan 0 means that the player entered without a clan; `ClanScore` is then left as it was.
        if (entry.ClanID != 0)
            ClanScore = new(this, entry.ClanID, entry.OfClan) { Value = entry.ClanScore, LastUpdate = LastUpdate };
    }

    public void Join(Clan? clan, TeamPlayCallback<Tournament>? callback) => Session.Join(this, clan, callback);

    public void SubmitScore(long score, int scoreNumber, TeamPlayCallback<Tournament>? callback) =>
        SubmitScore(score, scoreNumber, null, callback);

    /// <summary>
    /// Submits a score. `scoreNumber` counts the player's scores in this tournament from 1. After a lost answer the same number
    /// is sent again.
    /// </summary>
    public void SubmitScore(long score, int scoreNumber, string? scoreDataOrNull, TeamPlayCallback<Tournament>? callback)
    {
        // Refused at once, with an error response and no call to the server: 1000 is the last
        // number with a passcode, 1001 gets `ScoreNotValid`.
        if (scoreNumber > MostScores)
            callback?.Invoke(new() { Error = new(ErrorTexts.ScoreNotValid) }, null);
        else
            Session.SubmitScore(
                this,
                score,
                ScoreKey(scoreNumber),
                Passcodes(scoreSeed).Take(scoreNumber).LastOrDefault(),
                scoreDataOrNull,
                callback
            );
    }

    /// <summary>The passcodes of the first score, the second and so on.</summary>
    public static IEnumerable<int> Passcodes(long seed)
    {
        // A fresh generator for each enumeration, so the same seed and number give the same
        // passcode when a score is sent again. Drawing is lazy: score 3 takes three draws and uses
        // the last.
        var random = new JavaRandom(seed);
        for (var number = 0; number < MostScores; number++)
            yield return random.NextInt();
    }

    /// <summary>
    /// Makes the key that is sent with a score. Overall and session best use 1 for every
    /// submission, daily best one key per day, the other types the score's own number.
    /// </summary>
    ulong ScoreKey(int scoreNumber)
    {
        // The day changes at local midnight. No year has more than 366 days, so two days never
        // share a key: day 366 of 2024 gives 741150 and day 1 of 2025 gives 741151.
        var today = TimeUtil.BestGuessCurrentDateTime.ToLocalTime();
        return ScoreType switch
        {
            TournamentScoringType.OverallBest or TournamentScoringType.SessionBest => 1,
            TournamentScoringType.DailyBest => (ulong)(today.Year * 366 + today.DayOfYear),
            _ => unchecked((ulong)scoreNumber),
        };
    }

    public void Refresh(string? actionRequirement, TeamPlayCallback<Tournament>? callback) =>
        Session.GetTournament(TournamentID, TournamentSchedule.LastUpdate, actionRequirement, callback);

    /// <summary>Gets all these lists when one of them is older than required.</summary>
    public void RefreshScores(DateTime timeRequirement, LeaderboardType leaderboardsToRefresh, TeamPlayCallback<Tournament>? callback)
    {
        // Clan MVPs count only for a player with a clan. When nothing is stale, the callback runs
        // at once with a null response and the cached tournament, or this one if the cache has
        // none.
        if (
            IsStale(LeaderboardType.ClanRankings, Session.ClanScoreListFactory, 0)
            || IsStale(LeaderboardType.OverallMVPs, Session.PlayerScoreListFactory, 0)
            || (PlayerClanID != 0 && IsStale(LeaderboardType.ClanMVPs, Session.PlayerScoreListFactory, PlayerClanID))
        )
            TournamentSchedule.GetRankings(
                TournamentID,
                PlayerClanID,
                leaderboardsToRefresh,
                (response, lists) => response!.Answer(callback, lists?.FirstOrDefault()?.Tournament)
            );
        else
            callback?.Invoke(null, Session.TournamentFactory.GetCached(TournamentID) ?? this);

        // A list that is not cached counts as stale; one filled exactly at the required time does
        // not.
        bool IsStale<T>(LeaderboardType type, ScoreListFactory<T> cache, ulong clanID)
            where T : Score =>
            leaderboardsToRefresh.HasFlag(type) && (cache.GetCached(ListOf(clanID)) is not { } list || list.LastUpdate < timeRequirement);
    }

    public void GetClanScores(TeamPlayCallback<Tournament, ScoreList<ClanScore>>? callback) => GetClanScores(UsualRequirement, callback);

    public void GetClanScores(DateTime timeRequirement, TeamPlayCallback<Tournament, ScoreList<ClanScore>>? callback) =>
        GetScores(Session.ClanScoreListFactory, 0, timeRequirement, callback);

    public void GetTopPlayersScores(TeamPlayCallback<Tournament, ScoreList<PlayerScore>>? callback) =>
        GetTopPlayersScores(UsualRequirement, callback);

    public void GetTopPlayersScores(DateTime timeRequirement, TeamPlayCallback<Tournament, ScoreList<PlayerScore>>? callback) =>
        GetScores(Session.PlayerScoreListFactory, 0, timeRequirement, callback);

    public void GetClanTopPlayerScores(Clan clan, TeamPlayCallback<Tournament, ScoreList<PlayerScore>>? callback) =>
        GetClanTopPlayerScores(clan, UsualRequirement, callback);

    public void GetClanTopPlayerScores(
        Clan clan,
        DateTime timeRequirement,
        TeamPlayCallback<Tournament, ScoreList<PlayerScore>>? callback
    ) => GetScores(Session.PlayerScoreListFactory, clan.ClanID, timeRequirement, callback);

    /// <summary>
    /// The shared way to the rankings: the cache calls back with a list that it has or has fetched.
    /// The tournament handed on is the list's own, which need not be this object, and the response
    /// stays null when the cache gave none.
    /// </summary>
    void GetScores<T>(
        ScoreListFactory<T> cache,
        ulong clanID,
        DateTime timeRequirement,
        TeamPlayCallback<Tournament, ScoreList<T>>? callback
    )
        where T : Score =>
        cache.Get(
            ListOf(clanID),
            timeRequirement,
            null,
            (response, list) => callback?.Invoke(response?.With(list?.Tournament, list), list?.Tournament, list)
        );

    ScoreListIdentifier ListOf(ulong clanID) => new(TournamentSchedule.TournamentScheduleID, TournamentID, clanID);
}
