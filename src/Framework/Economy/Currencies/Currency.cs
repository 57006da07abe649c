using Vantor.Analytics;
using Vantor.Config;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>One purse of a save game: it spends, earns, and tells everyone.</summary>
public sealed class Currency(CurrencyType type, ISaveGameBase saveGame)
{
    public enum CurrencySourceType
    {
        Purchased,
        Withdrawn,
        EarnedFromTapjoy,
        EarnedFromIronSource,
        EarnedFromPromoCode,
        EarnedInGame,
    }

    public const string CurrencyBalanceSetNotification = "CurrencyBalanceSet";
    public const string CurrencySpentNotification = "CurrencySpent";
    public const string CurrencyGainedNotification = "CurrencyGained";
    public const string AmountKey = "amount";
    public const string SourceKey = "source";
    public const string TypeKey = "type";

    readonly Dictionary<string, int> pendingCurrencyGainedAmounts = [],
        pendingCurrencySpentAmounts = [];

    static Currency() => FreshStart.Add(() => LevelChanged = null);

    /// <summary>Called with the purse and the change of its balance; the backend client reports it with its requests.</summary>
    public static event Action<Currency, int>? LevelChanged;

    public CurrencyType CurrencyType => type;

    /// <summary>
    /// What is on its way to the purse on the screen, as a number below zero. It can neither be spent yet, nor does it fill the purse.
    /// </summary>
    public int Offset { get; set; }

    MergedTransactionDataBase Transactions => saveGame.TransactionsBase;
    CurrencyData Counters => saveGame.GameDataBase.Currency;
    internal CurrencyConfiguration Configuration => type.GetConfiguration();

    public int Balance =>
        Counter.Sum([
            Transactions.GetCurrency(type),
            Counters.GetBalance(type),
            Configuration.Tapjoy ? Transactions.GetTapjoyMergedCurrency() : 0,
            Configuration.IronSource ? Transactions.GetIronSourceMergedCurrency() : 0,
        ]);

    public int DisplayBalance => Counter.Add(Balance, Offset);

    /// <summary>The most that the purse holds. It is worked out at every read, since it may grow with the player.</summary>
    public int MaxBalance
    {
        get
        {
            var context = new EvaluatorVariables();
            saveGame.AddToContext(context);
            return ConfigManager.Instance.App?.GetIntValue($"Currency.{type}.Max", context, int.MaxValue) ?? int.MaxValue;
        }
    }

    public bool MaxedOut => DisplayBalance >= MaxBalance;

    /// <summary>How much more the purse can take; below zero when a purchase overfilled it.</summary>
    public int BalanceDistanceToMax => MaxBalance is < int.MaxValue and var max ? max - DisplayBalance : int.MaxValue;

    /// <summary>Spends an amount. False when that much is not there.</summary>
    public bool Spend(int amount, string? source)
    {
        if (amount < 0 || Balance < amount || DisplayBalance < amount)
            return false;
        Counters.Spend(type, amount);
        CurrencySpent(source, amount);
        return true;
    }

    /// <summary>Adds what was earned in play. A full purse takes nothing; one with any room takes all. Returns what it took.</summary>
    public int AwardInGame(int amount, string? source) => amount > 0 && !MaxedOut ? Receive(amount, source) : 0;

    /// <summary>Adds what was promised or paid, whether the purse is full or not.</summary>
    internal int Receive(int amount, string? source)
    {
        Counters.Earn(type, amount);
        CurrencyGained(source, CurrencySourceType.EarnedInGame, amount);
        return amount;
    }

    /// <summary>Notifies of a gain that has happened.</summary>
    public void CurrencyGained(string? source, CurrencySourceType sourceType, int amount)
    {
        if (!string.IsNullOrEmpty(source) && sourceType != CurrencySourceType.EarnedInGame)
            VantorAnalyticsEvents.CurrencyGained(type, source, sourceType, amount);
        else if (!string.IsNullOrEmpty(source))
            Tell(CurrencyGainedNotification, source, amount, pendingCurrencyGainedAmounts, ReportGain);
        TellBalance(amount);
    }

    /// <summary>Notifies of a payment that has happened.</summary>
    public void CurrencySpent(string? source, int amount)
    {
        if (!string.IsNullOrEmpty(source))
            Tell(CurrencySpentNotification, source, amount, pendingCurrencySpentAmounts, ReportSpending);
        TellBalance(-amount);
    }

    /// <summary>Reports a change. Small ones from one source are reported together.</summary>
    void Tell(string notification, string source, int amount, Dictionary<string, int> pending, Action<string, int> report)
    {
        NotificationCenter.DefaultCenter.PostNotification(notification, this, new() { [AmountKey] = amount, [SourceKey] = source });
        var sum = pending[source] = Counter.Add(pending.GetValueOrDefault(source), amount);
        if (sum < Configuration.EventCoalescingLimit.GetValueOrDefault(source))
            return;
        pending.Remove(source);
        report(source, sum);
    }

    void TellBalance(int delta)
    {
        UpdateOrvaneCurrencyLevel(delta);
        NotificationCenter.DefaultCenter.PostNotification(
            CurrencyBalanceSetNotification,
            this,
            new() { [AmountKey] = Balance, [TypeKey] = type }
        );
        VantorAnalyticsEvents.SetCurrency(type, Balance);
    }

    void ReportGain(string source, int amount) =>
        VantorAnalyticsEvents.CurrencyGained(type, source, CurrencySourceType.EarnedInGame, amount);

    void ReportSpending(string source, int amount) => VantorAnalyticsEvents.CurrencySpent(type, source, amount);

    public void UpdateOrvaneCurrencyLevel(int delta)
    {
        if (Configuration.IsPrimaryOrvaneCurrency || Configuration.IsSecondaryOrvaneCurrency)
            LevelChanged?.Invoke(this, delta);
    }

    /// <summary>Takes the total that the offer wall ever credited on this device.</summary>
    public void UpdateTotalAwardedFromTapjoyOffers(int total)
    {
        if (Credit(Configuration.Tapjoy, Transactions.SetTapjoyTotal, total) is > 0 and var credited)
            VantorAnalyticsEvents.CurrencyFromAds(type, credited);
    }

    public void UpdateTotalAwardedFromIronSourceOffers(int total)
    {
        if (Credit(Configuration.IronSource, Transactions.SetIronSourceTotal, total) is > 0 and var credited)
            VantorAnalyticsEvents.CurrencyGained(type, "IronSource offer wall", CurrencySourceType.EarnedFromIronSource, credited);
    }

    int Credit(bool obtainable, Func<int, int> setTotal, int total)
    {
        if (!obtainable)
            throw new InvalidOperationException($"{type} cannot be obtained by completing offers.");
        var credited = setTotal(total);
        if (credited > 0)
            UpdateOrvaneCurrencyLevel(credited);
        return credited;
    }

    public void BecomeCurrentGame()
    {
        UpdateOrvaneCurrencyLevel(0);
        VantorAnalyticsEvents.SetCurrency(type, Balance);
        Zereze.Instance.OnPause += SendPendingCurrencyChangeEventsNow;
    }

    public void ResignCurrentGame()
    {
        Zereze.Instance.OnPause -= SendPendingCurrencyChangeEventsNow;
        SendPendingCurrencyChangeEventsNow();
    }

    public void SendPendingCurrencyChangeEventsNow()
    {
        foreach (var (source, amount) in pendingCurrencyGainedAmounts)
            ReportGain(source, amount);
        foreach (var (source, amount) in pendingCurrencySpentAmounts)
            ReportSpending(source, amount);
        pendingCurrencyGainedAmounts.Clear();
        pendingCurrencySpentAmounts.Clear();
    }
}
