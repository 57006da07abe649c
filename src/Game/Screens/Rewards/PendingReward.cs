using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>The kinds of rewards, in the order in which the chest lists them.</summary>
public enum RewardKind
{
    Offer,
    Transaction,
    Challenge,
    Tournament,
    Fish,
    Achievement,
}

/// <summary>One thing in the chest. Texts and award are worked out each time they are asked for.</summary>
public abstract record PendingReward(SaveGame SaveGame, RewardKind Kind, DateTime Date)
{
    public abstract string Title { get; }
    public virtual string Location => "";
    public virtual string Description => "";

    /// <summary>What the reward would pay now; null when that is nothing, or not known yet.</summary>
    public abstract AwardData? Award { get; }

    /// <summary>Whether the reward can be claimed, and so counts on a badge.</summary>
    public virtual bool IsWaiting => true;

    public bool CanClaim => IsWaiting && Award?.IsValid(SaveGame) == true;

    protected static string NameOf(LakeLocation place) => $"{place.Name}, {place.Lake?.Name}";

    /// <summary>Pays the reward into the save game. False when nothing was paid.</summary>
    public virtual bool Claim() => false;
}

/// <summary>The offer of a bonus day to double what is claimed by watching a video.</summary>
public sealed record DoublePayoutOffer(SaveGame SaveGame) : PendingReward(SaveGame, RewardKind.Offer, GameTime.Now.Date)
{
    public override string Title => "Bonus day!";
    public override string Description => "Watch a video to double today's payouts.";
    public override AwardData? Award => null;
}

/// <summary>The award of a redeemed code, or with `ForWithdrawal` today's portion of a money tree.</summary>
public sealed record TransactionReward(SaveGame SaveGame, TransactionData Transaction, bool ForWithdrawal)
    : PendingReward(SaveGame, RewardKind.Transaction, ForWithdrawal ? GameTime.Now.Date : Transaction.TransactionDate)
{
    public override string Title => ForWithdrawal ? "Money Tree Payout" : "Promo Code Item";
    public override string Description => Transaction.Contents.GetList(" ", includeNothing: false);

    public override AwardData Award =>
        ForWithdrawal
            ? new AwardData()
                .AddBasicCurrency(Transaction.GetWithdrawableCurrency(GameTime.Now, CurrencyType.Basic))
                .AddPremiumCurrency(Transaction.GetWithdrawableCurrency(GameTime.Now, CurrencyType.Premium))
            : new AwardData().AddRange(Transaction.Contents.Where(Counts));

    /// <summary>
    /// Whether an entry counts when a code is checked. Only a full purse can hold a code up; things that the player owns
    /// already are skipped.
    /// </summary>
    bool Counts(AwardEntry entry) => entry is AwardEntryCurrency || entry.GetValidity(SaveGame) == AwardEntry.Validity.Valid;

    public override bool Claim()
    {
        if (ForWithdrawal)
            SaveGame.Transactions.WithdrawForTransaction(Transaction, GameTime.Now);
        else
            SaveGame.Transactions.ClaimTransaction(Transaction);
        return true;
    }
}

public sealed record ChallengeInProgress(SaveGame SaveGame, LakeLocation Place, ChallengeData Attempt)
    : PendingReward(SaveGame, RewardKind.Challenge, Attempt.StartDate)
{
    /// <summary>The greatest goal that is written as a number; progress to larger ones is told in percent.</summary>
    const int MostCounted = 999;

    Challenge Challenge => Attempt.Challenge!;
    float Value => Challenge.GetCurrentDisplayValue(Attempt, SaveGame);

    public override string Title => "Challenge";
    public override string Location => NameOf(Place);
    public override string Description => Challenge.GetGoalText(null, SaveGame);
    public override AwardData Award => Challenge.Awards;
    public override bool IsWaiting => false;

    public float Fraction => Value / Math.Max(1, Challenge.DisplayTotal);

    public string Progress =>
        Value > MostCounted || Challenge.DisplayTotal > MostCounted
            ? Units.PercentDone(Fraction)
            : Challenge.GetProgressText(Attempt, SaveGame);
}

/// <summary>A finished challenge or an unlocked achievement.</summary>
public sealed record EarnedReward(SaveGame SaveGame, RewardKind Kind, UnclaimedAwardData Unclaimed)
    : PendingReward(SaveGame, Kind, Unclaimed.CompletedDate)
{
    public override string Title => Kind.ToString();

    public override string Location => VeveduZoz.Instance.LakeLocations.Get(Unclaimed.LocationID) is { } place ? NameOf(place) : "";

    public override string Description =>
        Unclaimed.GetChallenge()?.GetGoalText(null, SaveGame) ?? Unclaimed.GetAchievement()?.Name ?? Unclaimed.ID;

    public override AwardData? Award => SaveGame.UnclaimedAwards.GetAward(Unclaimed);

    public override bool Claim() => SaveGame.UnclaimedAwards.Claim(Unclaimed) != null;
}

/// <summary>A tournament that the player is in, or with `Unclaimed` one that has ended.</summary>
public sealed record TournamentReward(SaveGame SaveGame, long TournamentID, UnclaimedAwardData? Unclaimed)
    : PendingReward(
        SaveGame,
        RewardKind.Tournament,
        Unclaimed?.CompletedDate ?? new DateTime(Math.Clamp(TournamentID, 0, DateTime.MaxValue.Ticks))
    )
{
    /// <summary>The tournament; null until the server has sent it.</summary>
    public HalvikTournament? Tournament => SaveGame.TeamPlay.Session.TournamentFactory.GetCached(TournamentID) as HalvikTournament;

    public override string Title => "Tournament";

    /// <summary>The result that lies in the save; null while the tournament runs, and in older saves until a server tells it.</summary>
    public TournamentResult? Result => Unclaimed?.Result;

    public override string Location => Result?.Title ?? Tournament?.Title ?? "";
    public override bool IsWaiting => Unclaimed != null;
    public override AwardData? Award => Unclaimed == null ? null : SaveGame.UnclaimedAwards.GetAward(Unclaimed);

    /// <summary>The player's place as a text; empty without a score.</summary>
    public override string Description => Result?.Place ?? Tournament?.Place ?? "";

    /// <summary>Pays the prize, or removes a lost tournament, and runs the catalogue's rules for its result.</summary>
    public override bool Claim()
    {
        var pending = SaveGame.GameData.UnclaimedAwards;
        if (Unclaimed == null || Result is not { } result || !pending.Contains(Unclaimed))
            return false;
        var paid = SaveGame.UnclaimedAwards.Claim(Unclaimed);
        if (pending.Contains(Unclaimed))
            return false;
        var context = new EvaluatorVariables();
        SaveGame.AddToContext(context);
        result.AddToContext(context, TournamentID);
        paid?.AddToContext(context);
        VeveduZoz.Instance.AfterTournamentActions.Evaluate(SaveGame, context);
        return true;
    }
}

/// <summary>A fish in its slot, which a `FishRedemption` pays.</summary>
public sealed record KeptFishReward(SaveGame SaveGame, int Slot, FishCaughtData.FishCaughtEntry Fish)
    : PendingReward(SaveGame, RewardKind.Fish, Fish.DateCaught)
{
    public override string Title => $"Slot {Slot + 1}";
    public override string Description => $"{Fish.Fish.Level} {Fish.Fish.ToFishEntry().ReferenceFish?.Name ?? Fish.Fish.FishID}";
    public override AwardData Award => SaveGame.Tidehaul.GetCurrentAward(Fish, withBonus: false);
    public override bool IsWaiting => TidehaulManager.GetCurrentRedemptionPercent(Fish) >= 1;
}
