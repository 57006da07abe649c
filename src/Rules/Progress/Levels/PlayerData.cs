/*
 * Holds the saved record of a player: reputation, tournament results, name, looks and flags for
 * what was already reported. PrestorManager changes the reputation and notes the levels it has
 * paid, while Level is worked out from the total at each read. DiffersInProgressFrom compares two
 * records without the members listed in Bookkeeping.
 */
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Who the player is and how far they came.</summary>
public sealed class PlayerData : ReflectionSerializable
{
    public enum PlayerCharacterType
    {
        Undefined,
        HumanMale,
        HumanFemale,
    }

    public enum PlayerSkinColor
    {
        Undefined = -1,
        White,
        Purple,
        Green,
        Orange,
    }

    public const string DefaultPlayerName = "";

    /// <summary>The player's reputation points.</summary>
    public SecureValue Prestor = 0;
    /// <summary>
    /// The highest level whose awards were paid. PrestorManager raises it before it applies them,
    /// so reputation among the awards cannot pay the same level twice.
    /// </summary>
    public SecureValue LastLevelUpAwarded = 0;
    public SecureValue LastLevelUpDisplayed = 0;
    public SecureValue RenameCount = 0;
    public bool UserFunnelFinished;

    [Optional]
    public bool ReportedLevelTen;

    [Optional]
    public bool ReportedFirstMonth;

    [Optional]
    public bool ReportedSecondPurchase;

    [Optional]
    public int LastReportedTournamentPoints;
    /// <summary>
    /// Points by lake ID; a lake without an entry has 0.
    /// </summary>
    public Dictionary<string, SecureValue> LakeTournamentPoints = [];
    public int TournamentsEntered;
    public int TournamentsPlaced;
    public int TournamentsWon;

    /// <summary>The name to which a prize is sent.</summary>
    [Optional]
    public string? TournamentName;

    [Optional]
    public string? TournamentEmail;

    [Optional]
    public string? TournamentCountry;

    /// <summary>
    /// ChallengeManager.FinishChallenge raises this for a completed challenge, but not for an
    /// AchievementChallenge.
    /// </summary>
    [Optional]
    public int ChallengesCompleted;

    [TrivialValue("")]
    public string PlayerName = DefaultPlayerName;
    public PlayerCharacterType Character;
    /// <summary>
    /// Starts as White, the member with value 0, whereas Character starts as Undefined; here
    /// Undefined is -1 and must be set explicitly.
    /// </summary>
    public PlayerSkinColor SkinColor;
    public int TotalLeaderboardScoresSubmitted;

    /// <summary>
    /// Follows each write to Prestor at once, so SetPrestor reads it before and after the write to
    /// notice a change of level.
    /// </summary>
    public int Level => PrestorCalculator.LevelForPrestor(Prestor);

    /// <summary>The tournament points at a lake, or at all lakes when none is named.</summary>
    public int GetLakeTournamentPoints(string? lakeID) =>
        string.IsNullOrEmpty(lakeID) ? LakeTournamentPoints.Values.Sum(points => points)
        : LakeTournamentPoints.TryGetValue(lakeID, out var points) ? points
        : 0;

    /// <summary>
    /// A lake's first points start from 0; later ones add up, so 120 and 30 make 150.
    /// </summary>
    public void AddLakeTournamentPoints(string lakeID, int points) =>
        LakeTournamentPoints[lakeID] = GetLakeTournamentPoints(lakeID) + points;

    /// <summary>Members that the game sets by itself, without any play.</summary>
    static readonly string[] Bookkeeping =
    [
        nameof(LastLevelUpDisplayed),
        nameof(UserFunnelFinished),
        nameof(ReportedLevelTen),
        nameof(ReportedFirstMonth),
        nameof(ReportedSecondPurchase),
        nameof(LastReportedTournamentPoints),
        nameof(Character),
        nameof(TournamentsPlaced),
        nameof(TournamentsWon),
    ];

    /// <summary>
    /// Records that differ only in LastLevelUpDisplayed count as equal here; a difference in
    /// Prestor or LastLevelUpAwarded still counts.
    /// </summary>
    public bool DiffersInProgressFrom(PlayerData other) => DiffersFrom(other, ignoring: Bookkeeping);
}
