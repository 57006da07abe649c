/*
 * Models the standings: single rows for players and clans, and the lists that hold them.
 * `Tournament.UpdateEntry` makes the local player's own rows and sets their values in
 * initializers, so a newer reply leads to another row rather than a change in one already handed
 * out. A list, by contrast, is filled through internal setters and looked up in its cache under a
 * `ScoreListIdentifier`, where clan 0 stands for no particular clan.
 */
namespace Vantor.Orvane.TeamPlay;

/// <summary>One row of a tournament's standings. Every reply makes new ones.</summary>
public abstract class Score(Tournament tournament) : SessionObject(tournament.Session)
{
    public Tournament Tournament { get; } = tournament;
    public long Value { get; internal init; }
    public string Name { get; internal init; } = "";
    public abstract bool IsLocalPlayerScore { get; }
}

public sealed class PlayerScore(Tournament tournament, ulong playerID, IEnumerable<SocialID> socialIDs) : Score(tournament)
{
    /// <summary>
    /// Built once from the ids passed in, so ids that the player adds later do not show up in this
    /// row.
    /// </summary>
    readonly SocialIDs networks = new SocialIDs().Set(socialIDs);

    public ulong PlayerID => playerID;
    public ulong ClanID { get; internal init; }
    public bool DisplaySocialImage { get; internal init; }
    public DateTime LastOnlineDate { get; internal init; }
    internal string? ScoreData { get; init; }
    internal Placing Overall { get; init; }
    internal Placing InClan { get; init; }

    /// <summary>The rank among all players; 0 without a score.</summary>
    public int OverallRank => Overall.Rank;
    public int OverallRankChange => Overall.Change;
    public int ClanRank => InClan.Rank;
    public int ClanRankChange => InClan.Change;
    public SocialNetwork? MainSocialNetwork => networks.Main;
    /// <summary>
    /// Compared at each read with the session's present local player, so the answer can change
    /// after a login.
    /// </summary>
    public override bool IsLocalPlayerScore => PlayerID == Session.LocalPlayer.PlayerID;

    public bool HasSocialNetwork(SocialNetwork network) => networks.Get(network) != null;

    public string? GetSocialNetworkID(SocialNetwork network) => networks.Get(network);

    public IReadOnlyList<SocialID> GetSocialNetworkIDs() => networks.All;

    public void GetPlayer(TeamPlayCallback<Player>? callback) =>
        Session.PlayerFactory.Get(
            PlayerID,
            TeamPlaySession.NoTimeRequirement,
            new(Tournament.TournamentSchedule.TournamentScheduleID, Tournament.TournamentID),
            callback
        );

    /// <summary>
    /// Needs a session that has a clan factory; without one this throws.
    /// </summary>
    public void GetClan(TeamPlayCallback<Clan>? callback) =>
        Session.ClanFactory!.Get(ClanID, TeamPlaySession.NoTimeRequirement, null, callback);
}

public sealed class ClanScore(Tournament tournament, ulong clanID, Placing placing) : Score(tournament)
{
    public ulong ClanID => clanID;
    public int Rank => placing.Rank;
    public int RankChange => placing.Change;
    public override bool IsLocalPlayerScore => ClanID == Tournament.PlayerClanID;
}

public abstract class ScoreList(TeamPlaySession session) : SessionObject(session)
{
    /// <summary>The tournament; the reply that fills the list sets it.</summary>
    public Tournament Tournament { get; internal set; } = null!;

    /// <summary>The clan whose players are ranked; 0 for all players.</summary>
    public ulong ClanID { get; internal set; }
}

public sealed class ScoreList<T>(TeamPlaySession session) : ScoreList(session)
    where T : Score
{
    /// <summary>The score of the local player or their clan, also when it is not among `Scores`.</summary>
    public T? PlayerScore { get; internal set; }
    public T[] Scores { get; internal set; } = [];
}

public readonly record struct ScoreListIdentifier(long ScheduleID, long TournamentID, ulong ClanID)
{
    /// <summary>
    /// The sum wraps on overflow instead of throwing. Identifiers that share a hash stay apart,
    /// since the record's equality compares all three fields. Schedule 1, tournament 0 and clan 5
    /// give 2738901052, which is then folded to an `int`.
    /// </summary>
    public override int GetHashCode() => unchecked(ScheduleID * 2_738_901_047 + TournamentID * 3_105_397_248 + (long)ClanID).GetHashCode();
}
