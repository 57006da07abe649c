/*
 * Keeps two running totals for each currency, earned and spent, and derives the balance by
 * subtracting them; Currency then adds the share of the transactions.
 */
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>What was earned and spent in play. A balance is this and the ledger's share: it is never stored.</summary>
public sealed class CurrencyData : ReflectionSerializable
{
    /// <summary>
    /// Each currency starts with its initial value as if it had been earned, so a new game's
    /// balance equals that value.
    /// </summary>
    [IgnoreNonTrivialValue]
    Dictionary<CurrencyType, SecureValue> Earned = Enum.GetValues<CurrencyType>()
        .ToDictionary(type => type, type => type.GetConfiguration().InitialValue);
    Dictionary<CurrencyType, SecureValue> Spent = [];

    public int GetEarned(CurrencyType type) => Earned.TryGetValue(type, out var amount) ? amount : 0;

    public int GetSpent(CurrencyType type) => Spent.TryGetValue(type, out var amount) ? amount : 0;

    public int GetBalance(CurrencyType type) => GetEarned(type) - GetSpent(type);

    public void SetEarned(CurrencyType type, int amount) => Earned[type] = amount;

    public void SetSpent(CurrencyType type, int amount) => Spent[type] = amount;

    /// <summary>
    /// Counter.Add stops at int.MaxValue, so a huge total cannot wrap around to a negative one.
    /// </summary>
    public void Earn(CurrencyType type, int amount) => SetEarned(type, Counter.Add(GetEarned(type), amount));

    public void Spend(CurrencyType type, int amount) => SetSpent(type, Counter.Add(GetSpent(type), amount));
}
