using Vantor.Config;
using Vantor.Engine;
using Vantor.Orvane.TeamPlay;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;
using Error = Vantor.Orvane.TeamPlay.Error;

namespace Halvik;

/// <summary>
/// One save game at the team-play server: logs its player in, keeps their profile in step, notes paid entries and turns
/// ended tournaments into awards.
/// </summary>
public sealed class TeamPlay
{
    const string AppID = "halvik";

    /// <summary>The least seconds between two logins that the player did not ask for.</summary>
    const float LoginPause = 10;
    const float WaitDialogDelay = .5f;

    readonly List<Action<Error?>> runWhenLoginFinishes = [];
    readonly HashSet<long> endedTournaments = [];
    TeamPlaySession? session;
    bool loggingIn;
    double nextLoginUnasked = double.NegativeInfinity;

    public TeamPlay(SaveGame saveGame)
    {
        SaveGame = saveGame;
        Profile = new(this);
        NotificationCenter.DefaultCenter.AddObserver(TournamentEnded, Tournament.EndedNotification);
    }

    public SaveGame SaveGame { get; }
    public TeamPlayProfile Profile { get; }

    /// <summary>The client of the server. Reading it logs in a player whom the server knows.</summary>
    public TeamPlaySession Session
    {
        get
        {
            session ??= CreateSession();
            if (!HasAnswer && (Data.PlayerID != 0 || Data.EarlierPlayers.Count > 0) && Clock.RealTime >= nextLoginUnasked)
                Login(null);
            return session;
        }
    }

    public static int TournamentsUnlockLevel => VeveduZoz.Instance.GetIntValue("Tournaments.UnlockLevel", null, 3);
    public bool TournamentsAvailable => PlayerData.Level >= TournamentsUnlockLevel;

    /// <summary>The secret of the login. It is for the server only and must never be logged. Signing in does not change it.</summary>
    public string PlayerKey => KeyOf(SaveGame.GameData);

    TeamPlayData Data => SaveGame.GameData.TeamPlay;
    PlayerData PlayerData => SaveGame.GameData.Player;
    internal static IdentityProvider? SignInProvider => AbstractSaveManager.AbstractInstance?.IdentityProvider;
    static MessageQueue Messages => MessageQueueManager.Instance.GameMessages;

    /// <summary>Whether the server has told if it knows the player.</summary>
    internal bool HasAnswer => session is { LocalPlayer.RegistrationState: not LocalPlayerRegistrationState.Unknown };

    static TeamPlaySession CreateSession()
    {
        var session = new TeamPlaySession(AppID)
        {
            UseTestDatabase = GameplayConfigurationConstants.Instance.UseTestTeamPlayServer && LocalPlayer.IsOnTestDevice,
        };
        (session.ClanFactory, session.TournamentFactory) = (new HalvikClanFactory(session), new HalvikTournamentFactory(session));
        return session;
    }

    /// <summary>The secret of a save game. One without it gets one that is made of what all its copies have in common.</summary>
    static string KeyOf(GameData game)
    {
        if (string.IsNullOrEmpty(game.TeamPlay.LocalID))
            game.TeamPlay.LocalID = string.IsNullOrEmpty(game.SaveID) ? Guid.NewGuid().ToString() : game.SaveID;
        return Credentials.SecretPrefix + game.TeamPlay.LocalID;
    }

    /// <summary>The credentials of older games, which used the name of their account as the key.</summary>
    static Credentials[] NamedPlayer(IdentityData identity, TeamPlayData data) =>
        string.IsNullOrEmpty(identity.ID) || data.PlayerID == 0 ? [] : [new(data.PlayerID, $"{identity.Provider}:{identity.ID}")];

    /// <summary>
    /// Takes over the tournaments of another game of the same player, which this one replaces, and their prizes, each once.
    /// </summary>
    public static void Join(GameData game, GameData other, IdentityData otherIdentity)
    {
        var (own, guest) = (game.TeamPlay, other.TeamPlay);
        if (game.SaveID == other.SaveID && string.IsNullOrEmpty(own.LocalID))
            own.LocalID = guest.LocalID;
        var isSamePlayer = game.SaveID == other.SaveID || KeyOf(game) == KeyOf(other);
        if (!isSamePlayer)
        {
            foreach (var (id, key) in NamedPlayer(otherIdentity, guest))
                own.EarlierPlayers[key] = id;
            if (guest.PlayerID != 0)
                own.EarlierPlayers[KeyOf(other)] = guest.PlayerID;
            foreach (var (key, id) in guest.EarlierPlayers)
                own.EarlierPlayers[key] = id;
        }
        var awarded = game
            .UnclaimedAwards.Select(static award => award.GetTournamentID())
            .OfType<long>()
            .Concat(own.TakenResults)
            .ToHashSet();
        foreach (var award in other.UnclaimedAwards)
            if (award.GetTournamentID() is { } id && (isSamePlayer || !own.IsInTournament(id)) && awarded.Add(id))
                game.UnclaimedAwards.Add(award);
        own.TakeEntries(guest, awarded.Contains);
        // What the player was paid in the other game is given up with it, so this one pays it too.
        game.UnclaimedAwards.AddRange(own.ReopenResults(guest, awarded.Contains));
    }

    /// <summary>Changes the server's database, which gives the player another id.</summary>
    public void SwitchDatabase(bool useTestDatabase)
    {
        Data.PlayerID = 0;
        Session.UseTestDatabase = useTestDatabase;
    }

    /// <summary>The ended tournament that the award is for; null until the server has sent it.</summary>
    public HalvikTournament? GetTournament(UnclaimedAwardData award) =>
        award.GetTournamentID() is { } id ? Session.TournamentFactory.GetCached(id) as HalvikTournament : null;

    /// <summary>Logs in at the start, if the player has signed in.</summary>
    public void LoginIfSignedIn()
    {
        if (SignInProvider is { Authenticated: true })
            Login(null);
    }

    /// <summary>Logs in. All who ask meanwhile share one call. A player who has never registered counts as logged in.</summary>
    public void Login(Action<Error?>? callback)
    {
        if (HasAnswer)
        {
            callback?.Invoke(null);
            return;
        }
        if (callback != null)
            runWhenLoginFinishes.Add(callback);
        if (loggingIn)
            return;
        (loggingIn, nextLoginUnasked) = (true, Clock.RealTime + LoginPause);
        Session.Login(
            PlayerKey,
            Data.PlayerID,
            Data.NotificationKey,
            LoginAnswered,
            [.. Data.EarlierPlayers.Select(static one => new Credentials(one.Value, one.Key)), .. NamedPlayer(SaveGame.Identity, Data)]
        );
    }

    void LoginAnswered(Response<LocalPlayer>? response, LocalPlayer? player)
    {
        var error = response?.Error is { Type: ErrorType.PlayerNotFound } && Data.PlayerID == 0 ? null : response?.Error;
        if (error == null && !HasAnswer)
            error = new(ErrorType.BadResponse, "The reply names no player");
        if (error == null)
        {
            Data.PlayerID = player!.PlayerID;
            Data.EarlierPlayers.Clear();
            ValidateSavedEntries();
        }
        loggingIn = false;
        var waiting = runWhenLoginFinishes.ToArray();
        runWhenLoginFinishes.Clear();
        foreach (var callback in waiting)
            callback(error);
    }

    /// <summary>
    /// Logs in while the player waits. The callback also runs after a failure, which the player is told, but not when they
    /// cancel.
    /// </summary>
    public void LoginWithWaitDialog(Action callback)
    {
        if (HasAnswer)
        {
            callback();
            return;
        }
        var dismissed = false;
        var wait = Messages.QueueMessage(
            new DelayedDialogMessage("Loading Tournaments...", "Tournaments", null, null, "Cancel", WaitDialogDelay),
            _ => dismissed = true
        );
        Login(error =>
        {
            if (dismissed)
                return;
            Messages.Remove(wait, DialogResult.Dismissed);
            TeamPlayErrors.DisplayFailedLogin(error?.Type ?? ErrorType.NoError);
            callback();
        });
    }

    /// <summary>Notes an entry that the server has accepted. The screen that joins takes the fee.</summary>
    public void JoinTournament(Tournament tournament)
    {
        var id = tournament.TournamentID;
        if (Data.PaidForTournament(id))
            return;
        if (Data.GetNumberOfEntriesInTournament(id) == 0)
            PlayerData.TournamentsEntered++;
        AnalyticsEvents.TournamentEntered(SaveGame, id);
        Data.PayEntryFee(id, tournament.EndDate);
        Data.NotificationKey = Session.TournamentNotificationKey;
        HalvikLocalNotifications.ScheduleTournamentEndNotifications();
    }

    /// <summary>Loads the lakes' schedules, then looks up the saved entries that none of them has, so that the end of theirs is told.</summary>
    void ValidateSavedEntries()
    {
        var (lakes, current) = (VeveduZoz.Instance.Lakes.ToArray(), new HashSet<long>());
        var countdown = Math.Max(1, lakes.Length - 1);
        foreach (var lake in lakes)
            Session.TournamentScheduleFactory.Get(
                lake.TournamentScheduleID,
                TeamPlaySession.NoTimeRequirement,
                null,
                (_, schedule) =>
                {
                    if (schedule == null)
                        Count(null);
                    else
                        schedule.GetCurrentTournaments((_, tournaments) => Count(tournaments));
                }
            );

        void Count(Tournament[]? tournaments)
        {
            Array.ForEach(tournaments ?? [], HandInAgain);
            current.UnionWith(tournaments?.Select(static tournament => tournament.TournamentID) ?? []);
            if (tournaments?.Any(tournament => Data.IsInTournament(tournament.TournamentID)) == true)
                HalvikLocalNotifications.ScheduleTournamentEndNotifications();
            if (--countdown != 0)
                return;
            foreach (var id in Data.Tournaments.ToArray())
                if (current.Contains(id))
                    Log.D($"Tournament {id} is current; no need to look it up.");
                else if (endedTournaments.Contains(id))
                    Log.D($"Tournament {id} already ended; no need to look it up.");
                else
                    LookUpEntry(id);
        }
    }

    /// <summary>
    /// Looks up the tournament of a saved entry. A server that does not know the entry proves nothing, as the player may have entered
    /// at another one or on another device: it stays, and so does the fee that was paid.
    /// </summary>
    void LookUpEntry(long id)
    {
        if (Data.IsFarAhead(id, GameTime.Latest))
        {
            Log.D($"Tournament {id} is far ahead; no need to look it up.");
            return;
        }
        Log.D($"Looking up tournament {id} because we know nothing about it.");
        Session.TournamentFactory.Get(
            id,
            TeamPlaySession.NoTimeRequirement,
            null,
            (response, tournament) =>
            {
                if (tournament is not { Registered: true })
                    Log.D($"This server does not know the player's entry in tournament {id}. The response is {response}");
                else
                    Log.D($"Finished lookup of tournament ID {id}. The tournament is {tournament.State}. The response is {response}");
                if (tournament != null)
                    HandInAgain(tournament);
                HalvikLocalNotifications.ScheduleTournamentEndNotifications();
            }
        );
    }

    /// <summary>
    /// Whether another server has taken a better score than this one knows, which so cannot tell the result. A shared server tells it if it
    /// has any score, since nobody hands in another there.
    /// </summary>
    bool LacksScore(Tournament tournament)
    {
        var known = tournament.PlayerScore?.Value ?? 0;
        return known < Data.GetScore(tournament.TournamentID) && (known == 0 || ServerSettings.IsInsideTheGame);
    }

    /// <summary>Tells the server inside this game the score that the one inside the player's other computer has taken.</summary>
    void HandInAgain(Tournament tournament)
    {
        var id = tournament.TournamentID;
        var isKnown = Session.LocalPlayer.RegistrationState == LocalPlayerRegistrationState.ExistingPlayer;
        if (isKnown && ServerSettings.IsInsideTheGame && LacksScore(tournament))
            tournament.SubmitScore(Data.GetScore(id), Data.GetScoreSubmissions(id), SubmitScoreRequest.TakenElsewhere, null);
    }

    /// <summary>
    /// Turns an ended tournament into an award, which holds the result from then on. Every reply has it again, but the saved entry
    /// makes sure that there is only one award. While the time is not known, the server inside the game may tell the end too early, so the
    /// entry stays, and a later end replaces the result.
    /// </summary>
    void TournamentEnded(Notification notification)
    {
        if (notification.Sender is not HalvikTournament tournament || tournament.Session != session)
            return;
        Log.D($"Received notification of tournament ending: {tournament.TournamentID}");
        NoteResult(tournament);
        Data.NotificationKey = tournament.Session.TournamentNotificationKey;
    }

    void NoteResult(HalvikTournament tournament)
    {
        var (id, awards) = (tournament.TournamentID, SaveGame.GameData.UnclaimedAwards);
        var (award, isEntered) = (awards.Find(one => one.GetTournamentID() == id), Data.IsInTournament(id));
        if (award is { Result: not null } && !isEntered)
            return;
        if (LacksScore(tournament))
            return;
        if (Data.TakenResults.Contains(id))
            Data.FinishTournament(id);
        else if (award != null || isEntered)
        {
            if (award == null)
                awards.Add(award = new(id, tournament.EndDate));
            award.Result = tournament.Result;
            endedTournaments.Add(id);
            if (!KnownTime.IsMissing || !ServerSettings.IsInsideTheGame)
                SaveGame.UnclaimedAwards.Finish(id, tournament.Prize.Award, award.Result.Rank);
            SaveGame.SaveNow();
        }
    }
}
