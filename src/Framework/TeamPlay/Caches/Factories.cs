/*
 * Gives the caches of tournaments, schedules, players and score lists their capacities and their
 * ways to make and fetch an object. The base class answers from its cache or calls Fetch here,
 * then stores the value that comes back and tells everyone who waited, so a Fetch must pass its
 * callback on. Score lists need an object from the schedule factory before they can ask for
 * rankings. Players can also be found by a social network id, and the local player is held beside
 * the cache.
 */
using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

public class TournamentFactory(TeamPlaySession session) : CachingObjectFactory<long, Tournament, object?>(session, capacity: 50)
{
    public IEnumerable<Tournament> CachedTournaments => Cached;

    protected override Tournament CreateNew(long objectID) => new(Session, objectID);

    /// <summary>
    /// The session gets the current date instead of timeRequirement, which the base class has
    /// already used to find the cached tournament missing or too old.
    /// </summary>
    protected override void Fetch(long objectID, DateTime timeRequirement, object? fetchHint, TeamPlayCallback<Tournament> callback) =>
        Session.GetTournament(objectID, TimeUtil.CurrentDate, TeamPlaySession.NoActionRequirement, callback);
}

/// <summary>
/// The base class drops entries only when their count exceeds the capacity, so with this one
/// schedules in practice stay for the life of the factory.
/// </summary>
public sealed class TournamentScheduleFactory(TeamPlaySession session)
    : CachingObjectFactory<long, TournamentSchedule, object?>(session, capacity: int.MaxValue - 1)
{
    public IEnumerable<TournamentSchedule> AllTournamentSchedules => Cached;

    protected override TournamentSchedule CreateNew(long objectID) => new(Session, objectID);

    /// <summary>
    /// A cached schedule is asked to refresh itself rather than being replaced by a second object
    /// for the same id. A new one enters the cache only when the callback brings a value.
    /// </summary>
    protected override void Fetch(
        long objectID,
        DateTime timeRequirement,
        object? fetchHint,
        TeamPlayCallback<TournamentSchedule> callback
    ) => (GetCached(objectID) ?? CreateNew(objectID)).Refresh(TeamPlaySession.NoActionRequirement, callback);
}

/// <summary>The tournament for which a player's clan is wanted.</summary>
public readonly record struct PlayerFetchContext(long TournamentScheduleID, long TournamentID);

public sealed class PlayerFactory(TeamPlaySession session) : CachingObjectFactory<ulong, Player, PlayerFetchContext>(session, capacity: 100)
{
    /// <summary>
    /// Held outside the cache, so the capacity of 100 cannot push it out.
    /// </summary>
    LocalPlayer? localPlayer;

    /// <summary>The local player, who is made when there is none. The id counts only then.</summary>
    public LocalPlayer GetCachedOrCreateNewLocalPlayer(ulong localPlayerID) => localPlayer ??= new(Session, localPlayerID);

    public void ResetLocalPlayer() => localPlayer = null;

    /// <summary>
    /// The local player wins over a cached entry with the same id. The base class looks objects up
    /// through this method, so Get and GetCachedOrCreateNew find the local player too. Without one,
    /// the comparison is false even for id 0.
    /// </summary>
    public override Player? GetCached(ulong objectID) => localPlayer?.PlayerID == objectID ? localPlayer : base.GetCached(objectID);

    public void GetBySocialNetworkID(
        SocialNetwork network,
        string? socialNetworkID,
        DateTime timeRequirement,
        PlayerFetchContext context,
        TeamPlayCallback<Player>? callback
    )
    {
        // An empty id fails at once, without a call to the server. A player already cached goes
        // through Get, which checks the age and shares a running call; an unknown one is asked for
        // directly, outside that sharing.
        if (string.IsNullOrEmpty(socialNetworkID))
            callback?.Invoke(new() { ResponseTime = default, Error = new(ErrorType.BadRequest, "The player's id was not supplied") }, null);
        else if (Cached.FirstOrDefault(player => player.GetSocialNetworkID(network) == socialNetworkID) is { } known)
            Get(known.PlayerID, timeRequirement, context, callback);
        else
            Ask(0, network, socialNetworkID, context, callback);
    }

    /// <summary>The player behind a row of a leaderboard.</summary>
    public void GetFromGameServices(string? gameServicesID, TeamPlayCallback<Player>? callback) =>
        GetBySocialNetworkID(SocialNetwork.GooglePlus, gameServicesID, TimeUtil.BestGuessCurrentDateTime.AddHours(-1), default, callback);

    protected override Player CreateNew(ulong objectID) => new(Session, objectID);

    protected override void Fetch(
        ulong objectID,
        DateTime timeRequirement,
        PlayerFetchContext context,
        TeamPlayCallback<Player> callback
    ) => Ask(objectID, null, null, context, callback);

    /// <summary>
    /// Callers give either a player id with a null network, or player id 0 with a network and its
    /// id.
    /// </summary>
    void Ask(ulong playerID, SocialNetwork? network, string? networkID, PlayerFetchContext context, TeamPlayCallback<Player>? callback) =>
        Session.GetPlayerProfile(
            playerID,
            network,
            networkID,
            context.TournamentScheduleID,
            context.TournamentID,
            TeamPlaySession.NoActionRequirement,
            callback
        );
}

public sealed class ScoreListFactory<T>(TeamPlaySession session)
    : CachingObjectFactory<ScoreListIdentifier, ScoreList<T>, object?>(session, capacity: 10)
    where T : Score
{
    protected override ScoreList<T> CreateNew(ScoreListIdentifier objectID) => new(Session);

    /// <summary>Gets the schedule first, which must be as fresh as the list.</summary>
    protected override void Fetch(
        ScoreListIdentifier objectID,
        DateTime timeRequirement,
        object? fetchHint,
        TeamPlayCallback<ScoreList<T>> callback
    )
    {
        // The score type decides first: clan scores ask for ClanRankings with clan 0, whatever
        // ClanID says. For other scores, ClanID 0 means OverallMVPs and ClanID 7 means ClanMVPs of
        // clan 7.
        var (clanID, type) =
            typeof(T) == typeof(ClanScore)
                ? (0, LeaderboardType.ClanRankings)
                : (objectID.ClanID, objectID.ClanID == 0 ? LeaderboardType.OverallMVPs : LeaderboardType.ClanMVPs);
        Session.TournamentScheduleFactory.Get(
            objectID.ScheduleID,
            timeRequirement,
            null,
            (scheduleResponse, schedule) =>
            {
                // A schedule served from the cache comes with a null response, so the response may
                // be used only when the schedule is null.
                if (schedule == null)
                    scheduleResponse!.Answer(callback, null);
                else
                    schedule.GetRankings(
                        objectID.TournamentID,
                        clanID,
                        type,
                        (response, lists) => response!.Answer(callback, lists?.FirstOrDefault() as ScoreList<T>)
                    );
            }
        );
    }
}
