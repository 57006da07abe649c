using System.Globalization;
using Vantor;
using Vantor.Saving;

namespace Halvik;

/// <summary>Something earned that the player has yet to fetch. What it pays is worked out then.</summary>
public sealed class UnclaimedAwardData : ReflectionSerializable
{
    public enum UnclaimedAwardType
    {
        Challenge,
        Achievement,
        Tournament,
    }

    /// <summary>The id of the challenge, the achievement or the tournament.</summary>
    public string ID = "";
    public UnclaimedAwardType AwardType;
    public DateTime CompletedDate;

    /// <summary>What a tournament has brought; null in saves of older games until a server tells it.</summary>
    [Optional, IgnoreDifferences]
    public TournamentResult? Result;

    /// <summary>The id of the place at which a challenge was finished; null in saves of older games.</summary>
    [Optional, IgnoreDifferences]
    public string? LocationID;

    public UnclaimedAwardData() { }

    public UnclaimedAwardData(Challenge challenge, DateTime date)
        : this(challenge.ID, UnclaimedAwardType.Challenge, date) { }

    public UnclaimedAwardData(EvaluatedAchievement achievement, DateTime date)
        : this(achievement.ID, UnclaimedAwardType.Achievement, date) { }

    public UnclaimedAwardData(long tournamentID, DateTime date)
        : this(tournamentID.ToString(CultureInfo.InvariantCulture), UnclaimedAwardType.Tournament, date) { }

    UnclaimedAwardData(string id, UnclaimedAwardType type, DateTime date) => (ID, AwardType, CompletedDate) = (id, type, date);

    public Challenge? GetChallenge() => AwardType == UnclaimedAwardType.Challenge ? Challenge.Find(ID) : null;

    /// <summary>The platform's record of the achievement; null until it has sent it.</summary>
    public AchievementMetadata? GetAchievement() =>
        AchievementsManager.GetMetadata(VeveduZoz.Instance.AllActions.Get<EvaluatedAchievement>(ID)?.AchievementID ?? ID);

    public long? GetTournamentID() =>
        AwardType == UnclaimedAwardType.Tournament && long.TryParse(ID, CultureInfo.InvariantCulture, out var id) ? id : null;

    public override bool Validate() => Enum.IsDefined(AwardType);

    public override string ToString() => $"[UnclaimedAwardData: ID={ID}, Type={AwardType}, Date={CompletedDate}]";
}
