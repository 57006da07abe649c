using Vantor.Util;

namespace Vantor.Saving;

/// <summary>
/// Something obtained from outside of play. Its identifier is the same on every device, so it counts once wherever the save goes.
/// </summary>
public sealed class TransactionData : ReflectionSerializable
{
    public string Identifier = "";

    /// <summary>The source that the gains are reported with, as long as there are some to come.</summary>
    [Optional]
    public string? Source;
    TransactionAwardData contents;
    public DateTime TransactionDate;

    /// <summary>`KnownTime.GuessedAt` of the date.</summary>
    [Optional, IgnoreDifferences]
    public string? GuessedAt;

    /// <summary>When a purchase was verified; null for everything else.</summary>
    [Optional]
    public DateTime? VerifiedDate;

    [DoNotSerialize]
    public ISaveGameBase? SaveGame;

    public TransactionData() => contents = [];

    public TransactionData(ISaveGameBase saveGame, string identifier, DateTime date)
    {
        (SaveGame, Identifier, contents) = (saveGame, identifier, new(saveGame));
        SetDate(date);
    }

    /// <summary>Dates the transaction by the present clock. Its timed items run from then on.</summary>
    public void SetDate(DateTime date) => (TransactionDate, GuessedAt) = (PropertyList.NearestPListDateTime(date), KnownTime.GuessedAt);

    public void CorrectDate(KnownTime time)
    {
        // Older games did not keep it, and a clock that was never set would have ended what was bought.
        if (GuessedAt != null || TransactionDate < TimeManager.EarliestDate)
            TransactionDate = PropertyList.NearestPListDateTime(time.Correct(TransactionDate, GuessedAt));
        GuessedAt = null;
    }

    /// <summary>What was obtained. Setting it takes a copy in the ledger's form.</summary>
    public AwardData Contents
    {
        get => contents;
        set => contents = new TransactionAwardData(SaveGame, value);
    }

    /// <summary>The awards of a transaction. What an entry is worth is settled when it is added.</summary>
    public sealed class TransactionAwardData : AwardData
    {
        [DoNotSerialize]
        readonly ISaveGameBase? saveGame;

        public TransactionAwardData() { }

        public TransactionAwardData(ISaveGameBase? saveGame) => this.saveGame = saveGame;

        public TransactionAwardData(ISaveGameBase? saveGame, IEnumerable<AwardEntry> contents)
            : this(saveGame)
        {
            foreach (var entry in contents)
                Add(entry);
        }

        public override void Add(AwardEntry? entry) => base.Add(saveGame == null ? entry : entry?.GetEntryForTransaction(saveGame));
    }

    IEnumerable<AwardEntryTrustFund> TrustFunds(CurrencyType? type) =>
        contents.OfType<AwardEntryTrustFund>().Where(fund => type == null || fund.Currency == type);

    /// <summary>The amount of a currency. Of a trust fund only what it has paid counts.</summary>
    public int GetCurrency(CurrencyType type) =>
        Counter.Sum([
            .. contents.OfType<AwardEntryCurrency>().Where(entry => entry.Type == type).Select(entry => (int)entry.Amount),
            .. TrustFunds(type).Select(fund => (int)fund.Withdrawn),
        ]);

    public int GetInventory(string itemID) =>
        Counter.Sum(contents.GetInventory().Where(entry => entry.ItemID == itemID).Select(entry => (int)entry.Amount));

    public Dictionary<string, int> GetInventoryEntries() =>
        contents.GetInventory().Select(entry => entry.ItemID).Distinct().ToDictionary(id => id, GetInventory);

    public IEnumerable<string> GetExpirables() => contents.OfType<AwardEntryExpirable>().Select(entry => entry.ExpirableItemID);

    public bool HasExpirable(string itemID) => contents.GetExpirable(itemID) != null;

    public bool HasTrustFund(CurrencyType? type = null) => TrustFunds(type).Any();

    /// <summary>The trust funds that have not paid today.</summary>
    public IEnumerable<AwardEntryTrustFund> GetWithdrawableTrustFundEntries(DateTime now, CurrencyType? type = null) =>
        TrustFunds(type).Where(fund => !fund.HasPaid(now));

    public int GetWithdrawableCurrency(DateTime now, CurrencyType? type = null) =>
        Counter.Sum(GetWithdrawableTrustFundEntries(now, type).Select(fund => fund.Withdrawable));

    public int GetRemainingTrustFundCurrency(CurrencyType type) =>
        Counter.Sum(TrustFunds(type).Select(fund => fund.Amount - fund.Withdrawn));

    /// <summary>Pays what is due today. Only the ledger calls this, as it has to clear its totals before anyone reads them.</summary>
    internal bool WithdrawFromAll(DateTime now, Action forgetTotals)
    {
        var changed = false;
        foreach (var fund in GetWithdrawableTrustFundEntries(now).ToArray())
        {
            var before = (int)fund.Withdrawn;
            if (!fund.Withdraw(now))
                continue;
            changed = true;
            forgetTotals();
            SaveGame
                ?.Currency.GetCurrency(fund.Currency)
                .CurrencyGained(Source ?? "trust fund", Currency.CurrencySourceType.Withdrawn, fund.Withdrawn - before);
        }
        return changed;
    }

    public bool Equals(TransactionData? other) =>
        other != null
        && Identifier == other.Identifier
        && TransactionDate == other.TransactionDate
        && !contents.DiffersFrom(other.contents);

    public override bool Equals(object? obj) => Equals(obj as TransactionData);

    public override int GetHashCode() => Identifier.GetHashCode();

    public override string ToString() =>
        $"[TransactionData: Identifier={Identifier}, Source={Source}, TransactionDate={TransactionDate}, Contents={Contents}]";
}
