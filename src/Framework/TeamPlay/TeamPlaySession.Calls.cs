/*
 * Turns the session's operations into `APICall`s: a request object, a handler that is given the
 * reply part by part, and for some calls a last step that settles the value or the login state.
 * The handlers pick parts by `ReplyType` and pass them to the parse methods, where
 * `ParseTournamentSchedules` gives null for a part without tournaments. `LocalPlayer` is the state
 * that they share: logging in and registering change it, and calls that act for the player check
 * it through `RequireLogin` before anything is sent.
 */
using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

// This part has the ten calls: what each sends, and what it takes from the reply.
public sealed partial class TeamPlaySession
{
    /// <summary>
    /// Read anew for each request, so a changed key is used at once; a missing key is sent as empty
    /// text.
    /// </summary>
    Credentials LocalCredentials => new(LocalPlayer.PlayerID, LocalPlayer.PlayerKey ?? "");

    PlayerDetails LocalDetails =>
        new(
            LocalPlayer.DisplaySocialImage,
            LocalPlayer.GetSocialNetworkIDs(),
            LocalPlayer.ProfileData ?? "",
            RequestParameters.Instance.UserID
        );

    /// <summary>
    /// Asks by key alone. The smallest date means that the player has been told of no ended
    /// tournament yet.
    /// </summary>
    public void CheckRegistered(string playerKey, TeamPlayCallback<LocalPlayer>? callback, IReadOnlyList<Credentials>? earlier = null) =>
        LogIn(new CheckRegisteredRequest(playerKey, earlier ?? []), playerKey, DateTime.MinValue, callback);

    /// <summary>
    /// Logs the player in. Without an id it asks whether the server knows the key. The players of `earlier` logins are joined
    /// with this one.
    /// </summary>
    public void Login(
        string? playerKey,
        ulong playerID,
        TournamentNotificationKey notificationKey,
        TeamPlayCallback<LocalPlayer>? callback,
        IReadOnlyList<Credentials>? earlier = null
    )
    {
        playerKey ??= "";
        // An id of 0 means that none is known. `notificationKey` plays no part on this path.
        if (playerID == 0)
        {
            CheckRegistered(playerKey, callback, earlier);
            return;
        }
        PlayerFactory.GetCachedOrCreateNewLocalPlayer(playerID).PlayerKey = playerKey;
        LogIn(
            new LoginRequest(new(playerID, playerKey), notificationKey.Timestamp, earlier ?? []),
            playerKey,
            notificationKey.Timestamp,
            callback
        );
    }

    /// <summary>
    /// Shared by both ways to log in, which differ in their request and in the time up to which the
    /// player knows of ended tournaments.
    /// </summary>
    void LogIn<TRequest>(TRequest request, string playerKey, DateTime knownUntil, TeamPlayCallback<LocalPlayer>? callback)
        where TRequest : ITeamPlayRequest<TRequest> =>
        APICall(
            request,
            NoActionRequirement,
            CallbackAdapter(callback),
            (response, part) =>
            {
                if (part.Type == ReplyType.ResponsePlayerProfile)
                {
                    // Must come before the key and the time are set, since it initializes the
                    // local player that they belong to.
                    ParsePlayerProfile(part, response, 0, initializeLocalPlayer: true);
                    LocalPlayer.PlayerKey = playerKey;
                    ResetTournamentUpdateTime(knownUntil);
                }
                ParseTournamentSchedules(part, response);
            },
            response =>
            {
                // Set after an error too, so the caller still gets the player and can read
                // `RegistrationState` to see how it went.
                response.Value = LocalPlayer;
                // A player that the server does not know becomes a new one with id 0. `Register`
                // can follow, as it asks for no login.
                if (response.Error?.Type == ErrorType.PlayerNotFound)
                    (LocalPlayer.RegistrationState, LocalPlayer.PlayerID) = (LocalPlayerRegistrationState.NewPlayer, 0);
            }
        );

    public void Refresh(DateTime timestamp, TeamPlayCallback? callback) =>
        APICall<RefreshRequest, Response>(
            new(LocalPlayer.PlayerID, timestamp),
            NoActionRequirement,
            response => callback?.Invoke(response),
            (response, part) => ParseTournamentSchedules(part, response)
        );

    internal void Register(string playerKey, TeamPlayCallback<LocalPlayer>? callback) =>
        APICall(
            new RegisterRequest(playerKey, LocalPlayer.Name, LeagueID, LocalDetails, LocalPlayer.TestPlayer),
            NoActionRequirement,
            CallbackAdapter(callback),
            (response, part) =>
            {
                if (part.Type != ReplyType.ResponsePlayerProfile)
                    return;
                // Only the id at the start of the part is read; the name and details are already
                // here, as they were just sent.
                LocalPlayer.PlayerID = part.OpenStream().ReadUnsignedLong();
                (LocalPlayer.PlayerKey, LocalPlayer.RegistrationState) = (playerKey, LocalPlayerRegistrationState.ExistingPlayer);
                response.Value = LocalPlayer;
            }
        );

    internal void UpdateProfile(TeamPlayCallback<LocalPlayer>? callback) =>
        APICall(
            new UpdateProfileRequest(RequireLogin("update their profile"), LocalPlayer.Name, LocalDetails),
            NoActionRequirement,
            CallbackAdapter(callback),
            (response, part) =>
            {
                if (part.Type != ReplyType.ResponsePlayerProfile)
                    return;
                ParsePlayerProfile(part, response, 0, initializeLocalPlayer: false);
                response.Value = LocalPlayer;
            },
            ForgetLoginIfUnknown
        );

    internal void Join(Tournament tournament, Clan? clan, TeamPlayCallback<Tournament>? callback) =>
        APICall(
            new JoinRequest(
                RequireLogin("join tournaments"),
                tournament.TournamentID,
                clan?.ClanID ?? 0,
                tournament.TournamentSchedule.LastUpdate
            ),
            NoActionRequirement,
            CallbackAdapter(callback),
            (response, part) =>
            {
                // The value is the tournament that the caller passed in, and only when the reply
                // brought tournaments; otherwise it stays null.
                if (ParseTournamentSchedules(part, response) != null)
                    response.Value = tournament;
            },
            ForgetLoginIfUnknown
        );

    /// <summary>Gets the tournaments of a schedule, or a single one; the other id is 0.</summary>
    public void GetTournaments(
        long tournamentScheduleID,
        long tournamentID,
        DateTime lastTournamentScheduleRefresh,
        string? actionRequirement,
        TeamPlayCallback<TournamentSchedule, Tournament[]>? callback
    ) =>
        APICall(
            new TournamentsRequest(LocalPlayer.PlayerID, tournamentScheduleID, tournamentID, lastTournamentScheduleRefresh),
            actionRequirement,
            CallbackAdapter(callback),
            (response, part) => response.Value2 = ParseTournamentSchedules(part, response) ?? response.Value2,
            response => response.Value = response.Error == null ? TournamentScheduleFactory.GetCached(tournamentScheduleID) : null
        );

    /// <summary>
    /// Asks by the tournament's id alone, with schedule 0. The callback gets a null tournament when
    /// the reply does not have that one, even without an error.
    /// </summary>
    internal void GetTournament(long tournamentID, DateTime since, string? actionRequirement, TeamPlayCallback<Tournament>? callback) =>
        GetTournaments(
            0,
            tournamentID,
            since,
            actionRequirement,
            (response, _, all) => response!.Answer(callback, Find(all, tournamentID))
        );

    internal void SubmitScore(
        Tournament tournament,
        long score,
        ulong scoreKey,
        int scorePasscode,
        string? scoreDataOrNull,
        TeamPlayCallback<Tournament>? callback
    )
    {
        var (player, schedule, profile) = (RequireLogin("submit scores"), tournament.TournamentSchedule, LocalPlayer.ProfileData);
        // The profile goes along only when it is marked as changed; null means that there is
        // nothing new to store.
        var changedProfile = LocalPlayer.ProfileDataDirty ? profile : null;
        APICall(
            new SubmitScoreRequest(
                player,
                tournament.TournamentID,
                scoreKey,
                score,
                scorePasscode,
                scoreDataOrNull,
                changedProfile,
                schedule.LastUpdate
            ),
            NoActionRequirement,
            CallbackAdapter(callback),
            (response, part) =>
                response.Value =
                    Find(ParseTournamentSchedules(part, response, schedule.TournamentScheduleID), tournament.TournamentID)
                    ?? response.Value,
            response =>
            {
                // Cleared only if the data are still those that were sent. When they change from A
                // to B while the call runs, the flag stays and the next score takes B along.
                if (response.Error == null && profile == LocalPlayer.ProfileData)
                    LocalPlayer.ProfileDataDirty = false;
                ForgetLoginIfUnknown(response);
            }
        );
    }

    public void GetRankings(
        string? actionRequirement,
        ulong clanID,
        long scheduleID,
        DateTime scheduleUpdatedDate,
        long tournamentID,
        long leagueID,
        LeaderboardType leaderboardTypes,
        TeamPlayCallback<ScoreList[]>? callback
    )
    {
        // Rankings can be read without a login; the player is then sent as 0.
        var playerID = LocalPlayer.RegistrationState == LocalPlayerRegistrationState.ExistingPlayer ? LocalPlayer.PlayerID : 0;
        Log.D(
            $"getRankings(playerID = {playerID}; clanID = {clanID}; scheduleID = {scheduleID}; tournamentID = {tournamentID}; leagueID = {leagueID}; "
                + $"leaderboardTypes = {(int)leaderboardTypes}; lastUpdateTimestamp = {(long)(TimeUtil.ToSecondsSince1970(scheduleUpdatedDate) * 1000)})"
        );
        Tournament? current = null;
        var lists = new List<ScoreList>();
        APICall(
            new RankingsRequest(playerID, clanID, scheduleID, tournamentID, leagueID, leaderboardTypes, scheduleUpdatedDate),
            actionRequirement,
            CallbackAdapter(callback),
            (response, part) =>
            {
                // The order of the parts carries meaning. Without a tournament id, the parts
                // tournament A, list, tournament B, list give A the first list and B the second.
                // With an id, a part that lacks the wanted tournament leaves `current` as it is.
                if (ParseTournamentSchedules(part, response) is { } tournaments)
                    current = (tournamentID > 0 ? Find(tournaments, tournamentID) : tournaments.FirstOrDefault()) ?? current;
                else if (part.Type == ReplyType.ClanRankings)
                    lists.Add(ParseClanRankings(part, response, scheduleID, Current()));
                else if (part.Type is ReplyType.OverallMVPRankings or ReplyType.ClanMVPRankings)
                    lists.Add(ParseMVPRankings(part, response, scheduleID, Current(), part.Type == ReplyType.ClanMVPRankings ? clanID : 0));
            },
            response =>
            {
                Log.D($"get rankings response:{response}");
                // After `BadResponse` the lists read so far are dropped; with other errors they
                // are still handed out beside the error.
                response.Value = response.Error?.Type == ErrorType.BadResponse ? [] : [.. lists];
            }
        );

        // Guards that order: a ranking part before any tournament throws instead of making a list
        // without one.
        Tournament Current() => current ?? throw new InvalidDataException("The rankings come before their tournament.");
    }

    /// <summary>
    /// The social identity is sent only when both network and id are given; half of it counts as
    /// none. The value stays null if no profile part comes.
    /// </summary>
    public void GetPlayerProfile(
        ulong playerID,
        SocialNetwork? socialNetwork,
        string? socialNetworkID,
        long scheduleID,
        long tournamentID,
        string? actionRequirement,
        TeamPlayCallback<Player>? callback
    ) =>
        APICall(
            new ProfileRequest(
                playerID,
                socialNetwork is { } network && !string.IsNullOrEmpty(socialNetworkID) ? new(network, socialNetworkID) : null,
                scheduleID,
                tournamentID
            ),
            actionRequirement,
            CallbackAdapter(callback),
            (response, part) =>
            {
                if (part.Type == ReplyType.ResponsePlayerProfile)
                    response.Value = ParsePlayerProfile(part, response, tournamentID, initializeLocalPlayer: false);
            }
        );

    /// <summary>
    /// Its callers use it while building the request, so without a login the exception reaches
    /// their own caller directly, nothing is sent and no callback runs.
    /// </summary>
    Credentials RequireLogin(string purpose) =>
        LocalPlayer.RegistrationState == LocalPlayerRegistrationState.ExistingPlayer
            ? LocalCredentials
            : throw new InvalidOperationException($"Local player must be logged in before you can {purpose}.");

    /// <summary>A server that has begun anew does not know the player any more, so the next one to ask logs in again.</summary>
    void ForgetLoginIfUnknown(Response response)
    {
        // Looks at the detail text, not the error type. `Unknown` makes `RequireLogin` refuse from
        // now on, while the id and key stay in place for the login to come.
        if (response.Error?.Detail is ErrorTexts.PlayerNotFound or ErrorTexts.InvalidPlayerKey)
            LocalPlayer.RegistrationState = LocalPlayerRegistrationState.Unknown;
    }

    /// <summary>
    /// Null both for no tournaments at all and for none with this id, so callers can fall back with
    /// `??`.
    /// </summary>
    static Tournament? Find(Tournament[]? tournaments, long id) => tournaments?.FirstOrDefault(tournament => tournament.TournamentID == id);
}
