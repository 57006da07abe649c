using Vantor.Analytics;
using Vantor.Config;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>
/// The ledger: everything obtained from outside of play. Two copies of a save are brought together by the identifiers, so that
/// nothing in it is lost or counted twice.
/// </summary>
[SerializationInclusionStrategy(InclusionStrategyLevel.None, InclusionStrategyLevel.None)]
public class MergedTransactionDataBase : ReflectionSerializable
{
    /// <summary>Told when the store has verified a purchase, with its identifier and its date.</summary>
    public const string TransactionVerifiedNotification = "TransactionVerified",
        TransactionIDKey = "id",
        TransactionDateKey = "date";

    public sealed class TapjoyData : OfferWallData;

    public sealed class IronSourceData : OfferWallData;

    [Serialize]
    List<TransactionData> Transactions = [];

    /// <summary>Redeemed codes that the player has not fetched yet. They count for nothing.</summary>
    [Serialize]
    public List<TransactionData> UnclaimedTransactions = [];

    /// <summary>What the offer wall credited, by device.</summary>
    [Serialize]
    Dictionary<string, TapjoyData> TapjoyBalances = [];

    [Serialize, Optional]
    Dictionary<string, IronSourceData> IronSourceBalances = [];

    /// <summary>Totals that were worked out from the list before. Every change clears them.</summary>
    readonly Dictionary<string, SecureValue> knownCounts = [];
    readonly Dictionary<CurrencyType, SecureValue> knownCurrencies = [];
    readonly Dictionary<string, DateTime> knownExpirationDates = [];

    /// <summary>
    /// Verifications that came before their purchase, as happens when the goods of an interrupted sale are handed over some
    /// time after the start.
    /// </summary>
    readonly Dictionary<string, DateTime> verifiedEarly = [];

    public int Count => Transactions.Count;
    public IReadOnlyList<TransactionData> AllTransactions => Transactions;

    public bool TransactionExists(string identifier) =>
        Transactions.Concat(UnclaimedTransactions).Any(known => known.Identifier == identifier);

    /// <summary>Adds a transaction. One whose identifier is known changes nothing.</summary>
    public void AddTransaction(TransactionData transaction)
    {
        if (TransactionExists(transaction.Identifier))
            return;
        Transactions.Add(transaction);
        if (verifiedEarly.Remove(transaction.Identifier, out var verified))
            MarkVerified(transaction, verified);
        ForgetTotals();
        foreach (var type in Enum.GetValues<CurrencyType>())
            if (transaction.Source is { Length: > 0 } source && transaction.GetCurrency(type) is > 0 and var amount)
                transaction.SaveGame?.Currency.GetCurrency(type).CurrencyGained(source, Currency.CurrencySourceType.Purchased, amount);
        if (!transaction.Contents.OfType<AwardEntryTrustFund>().Any(fund => fund.Withdrawable > 0))
            transaction.Source = null;
        if (!transaction.Contents.ContentsExist())
            CrashlyticsReporter.LogSevereFailure($"User did not receive any contents from their purchase! Transaction data: {transaction}");
        TransactionAdded(transaction);
    }

    void TransactionVerified(Notification note)
    {
        if (note.UserInfo.Get<string>(TransactionIDKey) is not { } id)
            return;
        var date = note.UserInfo.Get<DateTime>(TransactionDateKey);
        if (Transactions.Find(known => known.Identifier == id) is { } transaction)
            MarkVerified(transaction, date);
        else
            verifiedEarly[id] = date;
    }

    void MarkVerified(TransactionData transaction, DateTime date)
    {
        transaction.VerifiedDate = PropertyList.NearestPListDateTime(date);
        VantorAnalyticsEvents.SetVerifiedPurchaseCount(Transactions.Count(static known => known.VerifiedDate != null));
    }

    protected virtual void TransactionAdded(TransactionData transaction) { }

    public void AddUnclaimedTransaction(TransactionData transaction)
    {
        if (!TransactionExists(transaction.Identifier))
            UnclaimedTransactions.Add(transaction);
    }

    /// <summary>
    /// Pays a redeemed code, whose timed items run from now on. One that another device has claimed already pays nothing more.
    /// </summary>
    public void ClaimTransaction(TransactionData transaction)
    {
        if (!UnclaimedTransactions.Remove(transaction))
            return;
        var source = transaction.Source ?? "promo code";
        transaction.Source = null;
        transaction.SetDate(GameTime.Latest);
        var before = Enum.GetValues<CurrencyType>().ToDictionary(type => type, GetCurrency);
        AddTransaction(transaction);
        foreach (var (type, amount) in before)
            if (GetCurrency(type) > amount)
                transaction
                    .SaveGame?.Currency.GetCurrency(type)
                    .CurrencyGained(source, Currency.CurrencySourceType.EarnedFromPromoCode, GetCurrency(type) - amount);
        VantorAnalyticsEvents.PromoCodeRedeemed(transaction, source);
    }

    public int GetCurrency(CurrencyType type)
    {
        if (!knownCurrencies.TryGetValue(type, out var sum))
            knownCurrencies[type] = sum = SumUp(type);
        return sum;
    }

    int SumUp(CurrencyType type) => Counter.Sum(Transactions.Select(transaction => transaction.GetCurrency(type)));

    public int GetInventory(string itemID)
    {
        if (!knownCounts.TryGetValue(itemID, out var sum))
            knownCounts[itemID] = sum = Counter.Sum(Transactions.Select(transaction => transaction.GetInventory(itemID)));
        return sum;
    }

    /// <summary>
    /// When an item expires by its purchases, of which one that was made while it ran extends it. The minimum date when there
    /// is none.
    /// </summary>
    public DateTime GetExpirationDate(IExpirableItem item)
    {
        if (!knownExpirationDates.TryGetValue(item.ID, out var expiry))
            knownExpirationDates[item.ID] = expiry = GetExpirationDate(item, GetPurchases(item));
        return expiry;
    }

    /// <summary>The identifiers of all purchases of a timed item.</summary>
    public IEnumerable<string> GetPurchases(IExpirableItem item) =>
        Transactions.Where(transaction => transaction.HasExpirable(item.ID)).Select(static transaction => transaction.Identifier);

    /// <summary>When an item expires by some of its purchases.</summary>
    public DateTime GetExpirationDate(IExpirableItem item, IEnumerable<string> purchases)
    {
        var counted = purchases.ToHashSet();
        DateTime expiry = default;
        foreach (
            var date in Transactions
                .Where(transaction => counted.Contains(transaction.Identifier))
                .Select(transaction => transaction.TransactionDate)
                .Order()
        )
            expiry = item.CalculateExpirationDate(date > expiry ? date : expiry);
        return expiry;
    }

    /// <summary>Corrects the dates of purchases, from which timed items run.</summary>
    public void CorrectDates(KnownTime time)
    {
        foreach (var transaction in Transactions)
            transaction.CorrectDate(time);
        ForgetTotals();
    }

    public int GetTapjoyMergedCurrency() => SumEarned(TapjoyBalances);

    public int GetIronSourceMergedCurrency() => SumEarned(IronSourceBalances);

    static int SumEarned<T>(Dictionary<string, T> devices)
        where T : OfferWallData
    {
        var sum = 0;
        foreach (var (_, device) in devices)
            sum = Counter.Add(sum, device.Earned);
        return sum;
    }

    /// <summary>
    /// Takes the offer wall's total for this device and returns what is new since the last one. The first total is only where
    /// counting begins.
    /// </summary>
    public int SetTapjoyTotal(int total) => SetTotal(TapjoyBalances, total);

    public int SetIronSourceTotal(int total) => SetTotal(IronSourceBalances, total);

    /// <summary>The last total that the second offer wall told here; 0 before the first.</summary>
    public int LastIronSourceTotal => IronSourceBalances.GetValueOrDefault(Metadata.DeviceIDAtLaunch)?.ZeroValue ?? 0;

    static int SetTotal<T>(Dictionary<string, T> devices, int total)
        where T : OfferWallData, new()
    {
        if (!devices.TryGetValue(Metadata.DeviceIDAtLaunch, out var device))
            devices[Metadata.DeviceIDAtLaunch] = device = new() { ZeroValue = total };
        return device.SetTotal(total);
    }

    public int GetWithdrawableCurrency(DateTime now, CurrencyType type) =>
        Counter.Sum(Transactions.Select(transaction => transaction.GetWithdrawableCurrency(now, type)));

    public int GetTotalRemainingTrustFundBalance(CurrencyType type) =>
        Counter.Sum(Transactions.Select(transaction => transaction.GetRemainingTrustFundCurrency(type)));

    public int CountTransactionsWithWithdrawableCurrency(DateTime now, CurrencyType? type = null) =>
        GetTransactionsWithWithdrawableCurrency(now, type).Count;

    public List<TransactionData> GetTransactionsWithWithdrawableCurrency(DateTime now, CurrencyType? type = null) =>
        [.. Transactions.Where(transaction => transaction.GetWithdrawableCurrency(now, type) > 0)];

    public void WithdrawForTransaction(TransactionData transaction, DateTime now) => transaction.WithdrawFromAll(now, ForgetTotals);

    /// <summary>Pays out today's portion of every trust fund.</summary>
    public bool WithdrawAll(DateTime now)
    {
        var changed = false;
        foreach (var transaction in Transactions)
            changed |= transaction.WithdrawFromAll(now, ForgetTotals);
        return changed;
    }

    /// <summary>Adds what the other ledger has and this one lacks. Codes that wait there can be redeemed here again.</summary>
    public virtual void Merge(MergedTransactionDataBase other)
    {
        var identifiers = Transactions.Select(transaction => transaction.Identifier).ToHashSet();
        Transactions.AddRange(other.Transactions.Where(transaction => identifiers.Add(transaction.Identifier)));
        Merge(TapjoyBalances, other.TapjoyBalances);
        Merge(IronSourceBalances, other.IronSourceBalances);
        ForgetTotals();
        // The other device may not have known the time.
        if (KnownTime.Current is { } time)
            CorrectDates(time);
    }

    static void Merge<T>(Dictionary<string, T> mine, Dictionary<string, T> theirs)
        where T : OfferWallData
    {
        foreach (var (device, data) in theirs)
            if (!mine.TryAdd(device, data))
                mine[device].Merge(data);
    }

    public void BecomeCurrentGame(ISaveGameBase saveGame)
    {
        foreach (var transaction in Transactions.Concat(UnclaimedTransactions))
            transaction.SaveGame = saveGame;
        ResignCurrentGame();
        NotificationCenter.DefaultCenter.AddObserver(TransactionVerified, TransactionVerifiedNotification);
    }

    public void ResignCurrentGame() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    /// <summary>Removes all transactions, for developers.</summary>
    public void ClearTransactions(ISaveGameBase saveGame)
    {
        var expirables = Transactions.SelectMany(transaction => transaction.GetExpirables()).Distinct().ToArray();
        Transactions.Clear();
        UnclaimedTransactions.Clear();
        ForgetTotals();
        foreach (var id in expirables)
            ConfigManager.Instance.App?.Expirables.Get(id)?.UpdateExpirationDate(saveGame);
    }

    protected virtual void ForgetTotals()
    {
        knownCounts.Clear();
        knownCurrencies.Clear();
        knownExpirationDates.Clear();
    }

    public override string ToString() =>
        $"[MergedTransactionData: Transactions=\n{Texts(Transactions)}\n, TapjoyBalances={Texts(TapjoyBalances)}, IronSourceBalances={Texts(IronSourceBalances)}, UnclaimedTransactions=\n{Texts(UnclaimedTransactions)}\n]";

    static string Texts<T>(IEnumerable<T> values) => string.Join('\n', values);
}
