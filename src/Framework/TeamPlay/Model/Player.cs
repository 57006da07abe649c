/*
 * Holds what the server has told about a player: name, social networks, trophies, profile text and
 * the clan for each tournament. Update fills it from a reply and sets LastUpdate, which the
 * caching factories compare with a caller's time requirement. The profile text is set apart from
 * that and parsed when first read. GetClan answers from the remembered clan ids and asks the
 * server when the tournament has none. LocalPlayer builds on this class and opens some of its
 * setters.
 */
using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

/// <summary>Somebody whom the team-play server knows.</summary>
public class Player(TeamPlaySession session, ulong playerID) : SessionObject(session)
{
    /// <summary>
    /// Counted in runes, not chars, and before PlainName drops control characters: 70 runes with 2
    /// control characters among the first 64 leave 62.
    /// </summary>
    public const int LongestName = 64;

    /// <summary>
    /// Clan ids by tournament id. A missing entry means that the clan is not known yet, which makes
    /// GetClan ask the server.
    /// </summary>
    readonly Dictionary<long, ulong> clanByTournament = [];
    /// <summary>
    /// The parsed form of RawProfileData, made on first read.
    /// </summary>
    ObjectDictionary? profile;

    private protected SocialIDs Networks { get; } = new();

    /// <summary>The player's id; 0 for a local player whom the server does not know yet.</summary>
    public ulong PlayerID { get; internal set; } = playerID;
    public string Name { get; private protected set; } = "";
    public bool DisplaySocialImage { get; set; }
    public DateTime LastOnlineDate { get; private set; }
    public int ClanWinTrophies { get; private set; }
    public int OverallMVPTrophies { get; private set; }
    public int ClanMVPTrophies { get; private set; }
    public int TournamentsParticipated { get; private set; }

    public string? RawProfileData
    {
        get;
        // Clearing the parsed profile together with the text makes the next read of ProfileData
        // parse the new one.
        internal set => (field, profile) = (value, null);
    }

    /// <summary>The profile; null when its text is no JSON object.</summary>
    public ObjectDictionary? ProfileData => profile ??= string.IsNullOrEmpty(RawProfileData) ? null : Json.ParseObject(RawProfileData);

    public SocialNetwork? MainSocialNetwork => Networks.Main;
    public int SocialNetworkIDCount => Networks.All.Length;

    public bool HasSocialNetwork(SocialNetwork network) => Networks.Get(network) != null;

    public string? GetSocialNetworkID(SocialNetwork network) => Networks.Get(network);

    public IReadOnlyList<SocialID> GetSocialNetworkIDs() => Networks.All;

    /// <summary>
    /// Counts up on this object only; the next Update overwrites the number with the server's.
    /// </summary>
    public void IncrementClanWinTrophies() => ClanWinTrophies++;

    public void IncrementOverallMVPTrophies() => OverallMVPTrophies++;

    public void IncrementClanMVPTrophies() => ClanMVPTrophies++;

    /// <summary>A name as a single line of limited length without tags, since strangers choose their own names.</summary>
    public static string PlainName(string name) =>
        string.Concat(name.EnumerateRunes().Take(LongestName).Where(static letter => !System.Text.Rune.IsControl(letter)))
            .Replace('<', '‹')
            .Replace('>', '›');

    internal void SetClanID(long tournamentID, ulong clanID) => clanByTournament[tournamentID] = clanID;

    /// <summary>
    /// Calls back with the player and the clan. The player may be another object than this one,
    /// because after a server call it is the one from the reply.
    /// </summary>
    public void GetClan(Tournament tournament, TeamPlayCallback<Player, Clan>? callback)
    {
        if (!TryFetchClan(this))
            Session.GetPlayerProfile(
                PlayerID,
                null,
                null,
                0,
                tournament.TournamentID,
                TeamPlaySession.NoActionRequirement,
                (response, player) =>
                {
                    // The second try reads the clan id from the player in the reply. If that has
                    // none for the tournament either, the caller gets nulls along with the
                    // response, and no further call is made.
                    if (player == null || !TryFetchClan(player))
                        callback?.Invoke(response!.With<Player, Clan>(null, null), null, null);
                }
            );

        bool TryFetchClan(Player player)
        {
            // False means that the callback has not been used, so the caller of this function must
            // still see to an answer.
            if (Session.ClanFactory is not { } clans || !player.clanByTournament.TryGetValue(tournament.TournamentID, out var clanID))
                return false;
            clans.Get(clanID, TeamPlaySession.NoTimeRequirement, null, (_, clan) => callback?.Invoke(null, player, clan));
            return true;
        }
    }

    /// <summary>Takes everything from a reply but the profile text, which a local player may want to keep.</summary>
    internal void Update(ProfileReply reply, long tournamentID, DateTime time)
    {
        SetClanID(tournamentID, reply.ClanID);
        Networks.Set(reply.Networks);
        // Other players' names are cleaned before they are shown; the local player's own name
        // stays exactly as the server has it.
        Name = this is LocalPlayer ? reply.Name : PlainName(reply.Name);
        (DisplaySocialImage, LastOnlineDate, LastUpdate) = (reply.DisplaySocialImage, reply.LastOnline, time);
        (ClanWinTrophies, OverallMVPTrophies, ClanMVPTrophies) = (reply.ClanWinTrophies, reply.OverallMVPTrophies, reply.ClanMVPTrophies);
        TournamentsParticipated = reply.TournamentsParticipated;
    }
}
