using System.Globalization;
using Vantor.Engine;
using Vantor.Saving;

namespace Halvik;

/// <summary>What the player has won in a tournament that ended; without an award there is no prize for that place.</summary>
public sealed record TournamentPrize(long TournamentID, Lake? Lake, AwardData? Award);

/// <summary>
/// Works out what pending awards pay, and pays them. The amounts are those of the day: a double payout, a new sponsor or another
/// catalogue changes them.
/// </summary>
public sealed class UnclaimedAwardsManager(SaveGame saveGame)
{
    /// <summary>What each sponsor adds to a tournament's prize money.</summary>
    public const float SponsorShare = .05f;

    public SaveGame SaveGame { get; } = saveGame;

    /// <summary>
    /// What an award pays now; null when that is nothing, or when its tournament is not known yet. The result that the save holds
    /// goes before the given prize.
    /// </summary>
    public AwardData? GetAward(UnclaimedAwardData award, TournamentPrize? prize = null)
    {
        prize = NotedPrize(award) ?? prize;
        var stated = award.AwardType switch
        {
            UnclaimedAwardData.UnclaimedAwardType.Challenge => award.GetChallenge()?.Awards,
            UnclaimedAwardData.UnclaimedAwardType.Achievement => VeveduZoz.Instance.AllActions.GetAwardForAchievement(award.ID),
            _ => IsFor(prize, award) ? prize!.Award : null,
        };
        if (stated == null)
            return null;
        // The award is copied, since the catalogue's own is shared with everybody.
        var paid = AwardDataParser.Instance.ConstructFromDictionary(stated.ToDictionary(), null)!;
        if (award.AwardType == UnclaimedAwardData.UnclaimedAwardType.Challenge)
            AddReputationBonus(paid);
        if (award.AwardType == UnclaimedAwardData.UnclaimedAwardType.Tournament)
            AddSponsors(paid, prize!.Lake);
        if (SaveGame.Schedule.PayoutsDoubledToday())
            AddShare(paid, 1);
        return paid;
    }

    static TournamentPrize? NotedPrize(UnclaimedAwardData award) => award.GetTournamentID() is { } id ? award.Result?.ToPrize(id) : null;

    static bool IsFor(TournamentPrize? prize, UnclaimedAwardData award) =>
        prize?.TournamentID.ToString(CultureInfo.InvariantCulture) == award.ID;

    static void AddReputationBonus(AwardData award)
    {
        var bonus = VeveduZoz.Instance.GetValue("Challenge.PrsBonus", null, 1);
        if (award.GetPrestor() is not { } reputation || Maths.Approximately((float)bonus, 1))
            return;
        award.Remove(reputation);
        award.AddPrestor((int)Math.Round(bonus * reputation.Amount));
    }

    void AddSponsors(AwardData award, Lake? lake)
    {
        award.GetTournamentPoints()?.SetLake(lake);
        AddShare(award, SaveGame.Inventory.GetSponsorships() * SponsorShare);
    }

    /// <summary>Adds a share to the money in an award, and to nothing else.</summary>
    static void AddShare(AwardData award, float share)
    {
        foreach (var money in award.OfType<AwardEntryCurrency>().Where(entry => entry is not AwardEntryBasicCurrencyPercent).ToArray())
            award.AddCurrency(money.Type, (int)MathF.Round(share * money.Amount));
    }

    /// <summary>
    /// Pays the award, which then waits no longer. One that the save game cannot take now, or whose tournament is not known yet,
    /// stays; null then.
    /// </summary>
    public AwardData? Claim(UnclaimedAwardData award, TournamentPrize? prize = null)
    {
        var pending = SaveGame.GameData.UnclaimedAwards;
        prize = NotedPrize(award) ?? prize;
        if (!pending.Contains(award) || (award.AwardType == UnclaimedAwardData.UnclaimedAwardType.Tournament && !IsFor(prize, award)))
            return null;
        var paid = GetAward(award, prize);
        if (paid?.ApplyAwards(SaveGame, $"claim{award.AwardType}") == false)
            return null;
        pending.Remove(award);
        if (award.GetTournamentID() is { } tournament)
        {
            Finish(tournament, prize!.Award, award.Result?.Rank);
            SaveGame.GameData.TeamPlay.ResultTaken(tournament, award);
        }
        SaveGame.SaveNow();
        return paid;
    }

    /// <summary>Ends the player's part in a tournament whose result is final, and counts it.</summary>
    public void Finish(long tournament, AwardData? won, int? rank)
    {
        if (!SaveGame.GameData.TeamPlay.FinishTournament(tournament))
            return;
        if (won?.GetTournamentPoints() != null)
            SaveGame.GameData.Player.TournamentsPlaced++;
        if (rank == 1)
            SaveGame.GameData.Player.TournamentsWon++;
    }
}
