/*
 * Describes failed team-play calls and turns a server's refusal text into an ErrorType. An Error
 * is built from a known type, with a detail or an exception, or from the server's text alone, in
 * which case ErrorTexts.TypeOf chooses the type and the text is kept as Detail. The lookup goes by
 * exact wording, so the texts here must stay equal to what the server sends.
 */
namespace Vantor.Orvane.TeamPlay;

/// <summary>
/// NoError comes first and is therefore the default value of the type.
/// </summary>
public enum ErrorType
{
    NoError,
    NetworkError,
    ServerError,
    DatabaseUnavailable,
    TeamPlayUnavailable,
    BadRequest,
    TournamentsNotFound,
    TournamentClosed,
    TournamentFull,
    PlayerAlreadyInTournament,
    PlayerNotFound,
    PlayerAlreadyExists,
    BadResponse,
    Disabled,
    DuplicateSocialNetworkID,
}

/// <summary>Why a team-play call failed.</summary>
public sealed class Error(ErrorType type, string? detail = null)
{
    /// <summary>
    /// Detail stays null here; the cause is found in Exception.
    /// </summary>
    public Error(ErrorType type, Exception exception)
        : this(type) => Exception = exception;

    /// <summary>Makes an error from the words of a server.</summary>
    public Error(string detail)
        : this(ErrorTexts.TypeOf(detail), detail) { }

    public ErrorType Type => type;
    public string? Detail => detail;
    public Exception? Exception { get; }

    public override string ToString() => $"[Error: Type={Type}, Exception={Exception}, Detail={Detail}]";
}

/// <summary>The words in which a server refuses a call.</summary>
public static class ErrorTexts
{
    /// <summary>
    /// Those of these texts that appear in Meanings decide the type of an error, so a changed word
    /// also changes what is recognised.
    /// </summary>
    public const string Malformed = "Data was truncated or malformed during processing",
        NotParsed = "Error parsing request:",
        BadAttributes = "Missing/error attributes:",
        TournamentsNotFound = "Tournaments not found",
        TournamentNotFound = "Tournament not found",
        InvalidPlayerKey = "Invalid playerKey",
        PlayerNotFound = "Player not found",
        PlayerAlreadyExists = "Player already exists",
        Unavailable = "Team Play unavailable",
        TournamentClosed = "Tournament closed",
        AlreadyInTournament = "Player already in tournament",
        TournamentFull = "Tournament is full",
        ScoreNotValid = "Score not valid";

    /// <summary>
    /// Whole texts must match completely, while Beginnings are for messages that go on with
    /// details. NetworkError, BadResponse and Disabled have no row, so a server's text never leads
    /// to them.
    /// </summary>
    static readonly (ErrorType Type, string[] Whole, string[] Beginnings)[] Meanings =
    [
        (ErrorType.DatabaseUnavailable, ["Database unavailable"], []),
        (ErrorType.TeamPlayUnavailable, [Unavailable], []),
        (
            ErrorType.BadRequest,
            [Malformed, "No response set", InvalidPlayerKey, ScoreNotValid, "Multiple active tournaments", "No clanID could be found"],
            [NotParsed, BadAttributes, "Missing attributes:", "Unexpected error processing request:", "Missing player attributes:"]
        ),
        (
            ErrorType.TournamentsNotFound,
            [TournamentsNotFound, TournamentNotFound, "Tournament not found during lookup", "No leagues in tournament"],
            ["League not found:"]
        ),
        (ErrorType.TournamentClosed, [TournamentClosed], []),
        (ErrorType.TournamentFull, [TournamentFull], []),
        (ErrorType.PlayerAlreadyInTournament, [AlreadyInTournament], []),
        (ErrorType.PlayerNotFound, [PlayerNotFound], []),
        (ErrorType.PlayerAlreadyExists, [PlayerAlreadyExists], []),
        (ErrorType.DuplicateSocialNetworkID, [], ["Duplicate social network ID"]),
    ];

    /// <summary>
    /// The first matching row wins, and case counts. "League not found: 12" gives
    /// TournamentsNotFound by its beginning; "Tournament closed now" matches nothing, since that
    /// text must be whole, and gives ServerError.
    /// </summary>
    internal static ErrorType TypeOf(string text)
    {
        foreach (var (type, whole, beginnings) in Meanings)
            if (whole.Contains(text) || beginnings.Any(beginning => text.StartsWith(beginning, StringComparison.Ordinal)))
                return type;
        return ErrorType.ServerError;
    }
}
