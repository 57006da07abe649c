using System.Globalization;
using Vantor.Engine;
using Vantor.Util;
using AwardType = Halvik.UnclaimedAwardData.UnclaimedAwardType;

namespace Halvik;

/// <summary>
/// Works out what the chest holds from save game, catalogue and clock. The dialog, its badges and `./tool save rewards` all read this.
/// </summary>
public static class RewardChest
{
    /// <summary>
    /// Lists the rewards by their kind, the oldest first. Those that the catalogue does not know stay in the save, but are not
    /// listed.
    /// </summary>
    public static List<PendingReward> List(SaveGame saveGame) =>
        [.. Collect(saveGame).OrderBy(static reward => reward.Kind).ThenBy(static reward => reward.Date)];

    /// <summary>The rewards of the first tab.</summary>
    public static IEnumerable<PendingReward> Rewards(SaveGame saveGame, bool includeTournaments) =>
        List(saveGame).Where(reward => reward.Kind < RewardKind.Tournament || (includeTournaments && reward.Kind == RewardKind.Tournament));

    public static int CountWaiting(SaveGame saveGame, RewardKind? kind = null) =>
        Collect(saveGame).Count(reward => reward.IsWaiting && reward.Kind == (kind ?? reward.Kind));

    static IEnumerable<PendingReward> Collect(SaveGame save)
    {
        if (save.Schedule.IsBonusDay() && !save.Schedule.PayoutsDoubledToday())
            yield return new DoublePayoutOffer(save);
        foreach (var transaction in save.Transactions.UnclaimedTransactions)
            yield return new TransactionReward(save, transaction, ForWithdrawal: false);
        foreach (var transaction in save.Transactions.GetTransactionsWithWithdrawableCurrency(GameTime.Now))
            yield return new TransactionReward(save, transaction, ForWithdrawal: true);
        foreach (var (id, attempt) in save.GameData.Challenges)
            if (save.Challenges.IsInProgress(attempt) && VeveduZoz.Instance.LakeLocations.Get(id) is { } place)
                yield return new ChallengeInProgress(save, place, attempt);
        foreach (var id in save.GameData.TeamPlay.Tournaments)
            if (
                !save.GameData.TeamPlay.IsFarAhead(id, GameTime.Latest)
                && !save.GameData.UnclaimedAwards.Exists(award => award.GetTournamentID() == id && !IsTooEarly(save, award))
            )
                yield return new TournamentReward(save, id, null);
        foreach (var award in save.GameData.UnclaimedAwards)
            if (!IsTooEarly(save, award) && Describe(save, award) is { } reward)
                yield return reward;
        for (var slot = 0; slot < FishCaughtData.MaxRecentFishCount; slot++)
            if (save.Tidehaul.GetFishInSlot(slot) is { } fish)
                yield return new KeptFishReward(save, slot, fish);
    }

    /// <summary>Whether a clock that was ahead has ended a tournament that goes on. Only then is there still an entry.</summary>
    static bool IsTooEarly(SaveGame save, UnclaimedAwardData award) =>
        award.GetTournamentID() is { } id && award.CompletedDate > GameTime.Now && save.GameData.TeamPlay.IsInTournament(id);

    static PendingReward? Describe(SaveGame save, UnclaimedAwardData award)
    {
        if (!award.Validate())
            EngineLog.Write(LogLevel.Warning, $"Unknown unclaimed award type: {award.AwardType}");
        return award.AwardType switch
        {
            AwardType.Challenge when award.GetChallenge() != null => new EarnedReward(save, RewardKind.Challenge, award),
            AwardType.Achievement when VeveduZoz.Instance.AllActions.GetAwardForAchievement(award.ID) != null => new EarnedReward(
                save,
                RewardKind.Achievement,
                award
            ),
            AwardType.Tournament when long.TryParse(award.ID, CultureInfo.InvariantCulture, out var id) => new TournamentReward(
                save,
                id,
                award
            ),
            _ => null,
        };
    }
}
