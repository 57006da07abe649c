/*
 * Carries out one team-play command for the player of a save game. Run chooses the action, opens
 * the save, logs in, runs the action and prints what it returns as JSON; the save is written and
 * closed even if that fails. The client answers through callbacks, which Await and LogIn turn into
 * plain calls by waiting in SaveSession.Until. Actions that change something ask the server first
 * and record the result in the save only once it has agreed, apart from a new player name, which
 * is set before the request.
 */
using System.Globalization;
using Halvik.Desktop;
using Vantor.Engine;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>Acts for the player of a save game through the game's own team-play client, and prints the answer as JSON.</summary>
sealed class TeamPlayCommand(SaveSession save)
{
    public const string Usage = """
        ./tool teamplay COMMAND ... [--data-dir DIR] [--server URL] [--now DATE]

          register [NAME]       makes the player known to the server
          login                 who the player is there; ended tournaments become awards
          tournaments [LAKE]    those that have just ended, run and are to come: at one lake, or at all
          join [ID]             enters, without taking the fee from the purse
          submit [ID] SCORE     a whole number that carries the rule's decimals: 1250 is 12.50 pounds
          rankings [ID]         the standings
          profile [PLAYER]      the card of the player with that id, or one's own

        Without an id, join takes the first lake's shortest tournament that is open; the others take the one that was entered last.
        """;

    /// <summary>
    /// Looked up on each use, so that making the command, which happens before save.Open, reads
    /// nothing from the game.
    /// </summary>
    TeamPlay TeamPlay => save.Game.TeamPlay;
    TeamPlayData Data => save.Game.GameData.TeamPlay;
    TeamPlaySession Session => TeamPlay.Session;

    public static int Run(string[] args)
    {
        var save = new SaveSession(args, ServerConnection.Server);
        var command = new TeamPlayCommand(save);
        // Only chooses the action; it runs after the login. An unknown command throws here, before
        // the save is opened, but a malformed number throws later, inside the action. The optional
        // id is a slice of at most one word: "submit 7 1250" gives id 7, and "submit 1250" leaves
        // it empty.
        Func<object> act = save.Arguments.ToArray() switch
        {
            ["register", .. { Length: <= 1 } name] => () => command.Register(name.FirstOrDefault()),
            ["login"] => command.DescribeLogin,
            ["tournaments", .. { Length: <= 1 } lake] => () => command.List(lake.FirstOrDefault()),
            ["join", .. { Length: <= 1 } id] => () => command.Join(command.Find(id, [])),
            ["submit", .. { Length: <= 1 } id, var score] => () => command.Submit(command.Find(id, command.Entered), Number(score)),
            ["rankings", .. { Length: <= 1 } id] => () =>
                Rankings(command.Find(id, command.Entered.Concat(command.Results.Reverse().Select(static one => one.TournamentID)))),
            ["profile", .. { Length: <= 1 } id] => () => command.Profile(id.FirstOrDefault()),
            _ => throw new UsageException(Usage),
        };
        // In a stepped run the wait for an answer takes no game time.
        Clock.IsStepped = true;
        if (save.Get(Options.Now) is { } now)
            Clock.StartAt(now);
        save.Open();
        try
        {
            command.LogIn();
            Console.WriteLine(Json.Write(act(), prettyPrint: true, exactNumbers: true));
        }
        finally
        {
            // Reached after a failure too, so whatever the game data holds by then is kept. Saving
            // comes before closing.
            save.Save();
            save.Close();
            Network.Disconnect();
        }
        return 0;
    }

    /// <summary>
    /// Takes digits with an optional sign. A decimal point is refused, so 12.50 must be given as
    /// 1250.
    /// </summary>
    static long Number(string text) =>
        long.TryParse(text, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new UsageException($"\"{text}\" is no whole number.");

    /// <summary>
    /// Sends a request and waits for its callback. An error of the tolerated type yields `instead`,
    /// so a caller that names one must supply that value too. Any other error throws, and so does
    /// an answer with neither error nor value.
    /// </summary>
    static T Await<T>(Action<TeamPlayCallback<T>> ask, ErrorType tolerated = ErrorType.NoError, T? instead = null)
        where T : class
    {
        (Error? Error, T? Value)? answer = null;
        // The outer null means that no answer has come yet, which differs from an answer whose
        // parts are null.
        ask((response, value) => answer = (response?.Error, value));
        SaveSession.Until(() => answer != null);
        return answer!.Value switch
        {
            (null, { } value) => value,
            ({ } error, _) when error.Type == tolerated => instead!,
            var (error, _) => throw Refusal(error),
        };
    }

    static IOException Refusal(Error? error) =>
        new($"{error?.Type}: {error?.Detail ?? error?.Exception?.Message ?? "There is no answer."}");

    void LogIn()
    {
        // A flag of its own is needed because a null error means success and could not be told
        // from still waiting.
        var (isAnswered, failure) = (false, (Error?)null);
        TeamPlay.Login(error => (isAnswered, failure) = (true, error));
        SaveSession.Until(() => isAnswered);
        // An unknown player is no failure: the saved id may be that of another server.
        if (failure is { Type: not ErrorType.PlayerNotFound })
            throw Refusal(failure);
        // After the login the game looks up the saved entries.
        SaveSession.Settle();
    }

    /// <summary>
    /// Sets the name, if one is given, before the request, so that the update can carry it. Join
    /// passes null to make sure that the player is registered without renaming anyone.
    /// </summary>
    ObjectDictionary Register(string? name)
    {
        if (name != null)
            save.Game.GameData.Player.PlayerName = name;
        Await<LocalPlayer>(done => TeamPlay.Profile.UpdateProfileIfNecessary(done, registerIfNecessary: true));
        return DescribeLogin();
    }

    ObjectDictionary DescribeLogin() =>
        new()
        {
            ["id"] = Session.LocalPlayer.PlayerID,
            ["name"] = Session.LocalPlayer.Name,
            ["state"] = $"{Session.LocalPlayer.RegistrationState}",
            ["entries"] = Data.Tournaments.ToList(),
            ["results"] = Results.Select(Describe).ToList(),
        };

    /// <summary>
    /// Without an id, lakes marked inaccessible are left out; a lake that is named is listed either
    /// way. Each lake costs one request, and they run one after another.
    /// </summary>
    List<ObjectDictionary> List(string? lakeID)
    {
        var lakes = VeveduZoz.Instance.Lakes;
        var chosen =
            lakeID == null
                ? lakes.Where(static lake => !lake.Inaccessible)
                : [lakes.Get(lakeID) ?? throw new UsageException($"The catalogue has no lake \"{lakeID}\".")];
        return [.. chosen.SelectMany(At).Select(Describe)];
    }

    /// <summary>
    /// The lambda fits a callback with three arguments to the two that Await expects. The request
    /// runs as soon as At is called, while the casts happen when the result is enumerated.
    /// </summary>
    IEnumerable<HalvikTournament> At(Lake lake) =>
        Await<Tournament[]>(done =>
                Session.GetTournaments(
                    lake.TournamentScheduleID,
                    0,
                    default,
                    null,
                    (response, _, all) => done(new() { Error = response!.Error }, all)
                )
            )
            .Cast<HalvikTournament>();

    /// <summary>
    /// OfType also drops nulls, so an award without a matching tournament is left out.
    /// </summary>
    IEnumerable<HalvikTournament> Results =>
        save.Game.GameData.UnclaimedAwards.Select(save.Game.TeamPlay.GetTournament).OfType<HalvikTournament>();

    /// <summary>
    /// Reversed so that Find, which takes the first id, gets the last of the list.
    /// </summary>
    IEnumerable<long> Entered => Data.Tournaments.Reverse();

    /// <summary>
    /// A given id wins, then the first known one: with nothing given and 9, 4 known, it fetches 9.
    /// With neither, it falls back to the first active tournament, in the server's order, at the
    /// catalogue's first lake. Join passes no known ids, so without an id it goes straight there.
    /// </summary>
    HalvikTournament Find(string[] given, IEnumerable<long> known) =>
        given.Select(Number).Concat(known).Take(1).ToArray() is [var id]
            ? (HalvikTournament)Await<Tournament>(done => Session.TournamentFactory.Get(id, TeamPlaySession.NoTimeRequirement, null, done))
            : At(VeveduZoz.Instance.Lakes.First())
                .FirstOrDefault(static one => one.DisplayState(GameTime.Now) == HalvikTournament.UIState.Active)
                ?? throw new IOException("No tournament takes entries.");

    ObjectDictionary Join(HalvikTournament tournament)
    {
        Register(null);
        // Having joined already counts as success, so repeating the command still reaches the
        // local entry below. Any other refusal throws before the save records an entry.
        Await(done => tournament.Join(null, done), tolerated: ErrorType.PlayerAlreadyInTournament, instead: (Tournament)tournament);
        TeamPlay.JoinTournament(tournament);
        return Describe(tournament);
    }

    ObjectDictionary Submit(HalvikTournament tournament, long score)
    {
        var id = tournament.TournamentID;
        // Both sides must agree: the save has to list the tournament, and the session must know
        // the player as registered. This also stops a tournament that Find chose by its fallback
        // but that the player never entered.
        if (!Data.IsInTournament(id) || Session.LocalPlayer.RegistrationState != LocalPlayerRegistrationState.ExistingPlayer)
            throw new UsageException($"The player is not in tournament {id}, or it has ended.");
        // Submissions are numbered from 1: after two recorded scores this sends 3. A refusal
        // throws here, so the lines below record only scores that the server accepted.
        Await<Tournament>(done => tournament.SubmitScore(score, Data.GetScoreSubmissions(id) + 1, done));
        Data.StartTournamentGame(id);
        Data.ScoreSubmitted(id, score);
        return Describe(tournament);
    }

    /// <summary>
    /// A response without an error but also without a list ends as a refusal, not as empty
    /// standings.
    /// </summary>
    static List<ObjectDictionary> Rankings(HalvikTournament tournament) =>
        [
            .. Await<ScoreList<PlayerScore>>(done =>
                tournament.GetTopPlayersScores((response, _, list) => done(new() { Error = response?.Error }, list))
            )
                .Scores.Select(static row => new ObjectDictionary
                {
                    ["rank"] = row.OverallRank,
                    ["name"] = row.Name,
                    ["score"] = row.Value,
                    ["you"] = row.IsLocalPlayerScore,
                    ["id"] = row.PlayerID,
                }),
        ];

    ObjectDictionary Profile(string? given)
    {
        // One's own id comes from the session, so it relies on the login that Run has done.
        var id = given == null ? Session.LocalPlayer.PlayerID : (ulong)Number(given);
        var player = Await<Vantor.Orvane.TeamPlay.Player>(done => Session.GetPlayerProfile(id, null, null, 0, 0, null, done));
        return new()
        {
            ["id"] = player.PlayerID,
            ["name"] = player.Name,
            ["tournaments"] = player.TournamentsParticipated,
            ["profile"] = player.ProfileData,
        };
    }

    /// <summary>
    /// The common shape for tournaments in the output. Lake, score, rank and prize are null where
    /// the tournament has none. Dates use the "u" pattern, as in 2026-06-01 00:00:00Z, which is the
    /// same in every culture.
    /// </summary>
    static ObjectDictionary Describe(HalvikTournament tournament) =>
        new()
        {
            ["id"] = tournament.TournamentID,
            ["lake"] = tournament.Lake?.ID,
            ["title"] = tournament.Title,
            ["condition"] = tournament.Condition,
            ["state"] = $"{tournament.State}",
            ["start"] = $"{tournament.StartDate:u}",
            ["end"] = $"{tournament.EndDate:u}",
            ["fee"] = tournament.EntryFee,
            ["players"] = tournament.RegisteredPlayers,
            ["entered"] = tournament.Registered,
            ["score"] = tournament.PlayerScore?.Value,
            ["rank"] = tournament.PlayerScore?.OverallRank,
            ["prize"] = tournament.CurrentPlayerPrize()?.Display,
        };
}
