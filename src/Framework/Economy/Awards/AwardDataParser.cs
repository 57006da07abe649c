using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>Reads the compact form in which the catalogue, the server and promo codes state awards.</summary>
public class AwardDataParser
{
    static AwardDataParser() => FreshStart.Add(() => Instance = new());

    /// <summary>The parser in use. The game sets its own at start-up, before any award is read.</summary>
    public static AwardDataParser Instance { get; set; } = new();

    /// <summary>Reads awards, in which amounts may be expressions over the context. Null for no dictionary.</summary>
    public virtual AwardData? ConstructFromDictionary(ObjectDictionary? awardsObj, EvaluatorVariables? context)
    {
        if (awardsObj == null)
            return null;
        var award = new AwardData();
        foreach (var type in Enum.GetValues<CurrencyType>())
        {
            var amount = ParseAmount(awardsObj, type.ToString(), context, 0);
            if (amount == 0)
                amount = ParseAmount(awardsObj, type.GetConfiguration().Abbreviation, context, 0);
            award.AddCurrency(type, amount);
        }
        foreach (var (id, amount) in ReadItems(awardsObj.GetList("inv", ','), context))
            award.AddInventory(id, amount);
        foreach (var id in (awardsObj.GetList("exp", ',') ?? []).OfType<string>())
            award.AddExpirable(id);
        foreach (var fund in (awardsObj.GetList("tf") ?? []).OfType<ObjectDictionary>())
            if (GetCurrencyTypeFromString(fund.Get("typ", "bas")) is { } currency)
                award.AddTrustFund(currency, ParseAmount(fund, "amt", context, 0), ParseAmount(fund, "pay", context, 1));
        if (awardsObj.ContainsKey("real"))
        {
            var prize = awardsObj.GetChildDictionary("real");
            award.AddRealItem(prize.Get("id", "") ?? "", prize.Get("name", "") ?? "", prize.Get("verificationCode", "") ?? "");
        }
        return award;
    }

    /// <summary>Reads items, written as ids, which stand for one, or as {"id", "amt"}.</summary>
    protected static IEnumerable<(string ID, int Amount)> ReadItems(List<object?>? items, EvaluatorVariables? context)
    {
        foreach (var item in items ?? [])
        {
            if (item is string id)
                yield return (id, 1);
            else if (item is ObjectDictionary counted)
                yield return (counted.Get("id", "") ?? "", ParseAmount(counted, "amt", context, 1));
        }
    }

    /// <summary>
    /// Reads an amount. A number is rounded, halves to the even neighbour; the fraction of an expression is cut off. What cannot be
    /// read, or is too large for an amount, counts as if it were not there.
    /// </summary>
    public static int ParseAmount(ObjectDictionary dictionary, string key, EvaluatorVariables? context, int defaultValue)
    {
        if (!dictionary.TryGetValue(key, out var value))
            return defaultValue;
        double amount;
        if (Convert.GetTypeCode(value) is >= TypeCode.SByte and <= TypeCode.Decimal)
            amount = Math.Round(Convert.ToDouble(value), MidpointRounding.ToEven);
        else if (value is string or bool && ExpressionParser.TryParseNumber(value.ToString(), logErrors: false, out var expression))
            amount = expression.GetValue(context);
        else
            return defaultValue;
        return Math.Abs(amount) > int.MaxValue ? defaultValue : (int)amount;
    }

    /// <summary>Finds a currency by its name or abbreviation.</summary>
    public static CurrencyType? GetCurrencyTypeFromString(string? name)
    {
        foreach (var type in Enum.GetValues<CurrencyType>())
            if (name == type.ToString() || name == type.GetConfiguration().Abbreviation)
                return type;
        return null;
    }
}
