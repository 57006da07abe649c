/*
 * Holds the settings of each currency, reads prices written with a currency symbol, and formats
 * amounts for players. GetConfiguration builds a currency's settings from the static configuration
 * on first use and keeps them in a shared dictionary. Parsing depends on that cache: SymbolsOf
 * goes through the currencies' symbols, and ParseCurrency tries the rest of the text as an
 * expression for each symbol that fits.
 */
using System.Globalization;
using Vantor.Config;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Saving;

public enum CurrencyType
{
    Basic,
    Premium,
}

/// <summary>The fixed settings of one currency.</summary>
public sealed class CurrencyConfiguration
{
    public SecureValue InitialValue { get; }

    /// <summary>Whether credits of the offer walls count in this balance.</summary>
    public bool Tapjoy { get; }
    public bool IronSource { get; }

    /// <summary>The symbols with which a price in this currency begins.</summary>
    public string[] ConfigSymbols { get; }
    public string DisplayName { get; }

    /// <summary>The format of an amount, with {0} for the number.</summary>
    public string FormatString { get; }
    public string SingularFormatString { get; }
    public string Abbreviation { get; }
    public bool IsPrimaryOrvaneCurrency { get; }
    public bool IsSecondaryOrvaneCurrency { get; }
    public int SortOrder { get; }

    /// <summary>Changes of a source are reported together once they reach this amount.</summary>
    public IReadOnlyDictionary<string, int> EventCoalescingLimit { get; }

    internal CurrencyConfiguration(CurrencyType type)
    {
        var settings = StaticConfigurationFile.StaticConfig.GetChildDictionary("Currency", type.ToString());
        InitialValue = settings.Get("InitialValue", 0);
        Tapjoy = settings.Get("Tapjoy", false);
        IronSource = settings.Get("IronSource", false);
        ConfigSymbols = [.. (settings.GetList("ConfigSymbols", ',') ?? []).OfType<string>()];
        DisplayName = settings.Get("DisplayName", "") ?? "";
        FormatString = settings.Get("FormatString", "") ?? "";
        SingularFormatString = settings.Get("SingularFormatString", FormatString) ?? FormatString;
        Abbreviation = settings.Get("Abbreviation", type.ToString()) ?? type.ToString();
        IsPrimaryOrvaneCurrency = settings.Get("PrimaryCurrency", type == CurrencyType.Premium);
        // The primary currency is never secondary as well, even if its settings ask for both.
        IsSecondaryOrvaneCurrency = !IsPrimaryOrvaneCurrency && settings.Get("SecondaryCurrency", type == CurrencyType.Basic);
        SortOrder = settings.Get("SortOrder", type == CurrencyType.Premium ? 1 : 2);
        // Entries that are not dictionaries are dropped. A source without an entry counts as limit
        // 0 in Currency, so its changes are reported at once instead of being collected.
        EventCoalescingLimit = settings
            .GetChildDictionary("EventCoalescingLimits")
            .Where(limit => limit.Value is ObjectDictionary)
            .ToDictionary(limit => limit.Key, limit => ((ObjectDictionary)limit.Value!).Get("minChange", 0));
    }

    /// <summary>Reads a price: the symbol of a currency, then an expression. False for any other text.</summary>
    public static bool ParseCurrency(string input, out CurrencyType type, out EvaluatorFunc<double>? amountFunc, out bool isConstant)
    {
        // A fitting symbol is not enough: if the rest does not parse to a numeric expression, the
        // next fitting symbol gets its turn. When none succeeds, the function is null and the type
        // is merely a filler.
        foreach (var (currency, symbol) in SymbolsOf(input))
        {
            if (
                ExpressionParser.ParseInfixToSecureExpression(input[symbol.Length..], logErrors: false)
                is not IEvaluatorExpression<double> amount
            )
                continue;
            (type, amountFunc, isConstant) = (currency, amount.GetValue, amount.IsConstant);
            return true;
        }
        (type, amountFunc, isConstant) = (CurrencyType.Basic, null, true);
        return false;
    }

    public static bool ParseCurrency(string input, out CurrencyType type, out int amount)
    {
        var parsed = ParseCurrency(input, out type, out var amountFunc, out _);
        // The expression is evaluated at once and without a context. The cast drops the fraction,
        // so 2.9 becomes 2, and a text that is no price gives 0.
        amount = amountFunc == null ? 0 : (int)amountFunc();
        return parsed;
    }

    /// <summary>A price without its symbol, which is an expression.</summary>
    public static string WithoutSymbol(string price) =>
        SymbolsOf(price).Select(found => price[found.Symbol.Length..]).FirstOrDefault() ?? price;

    /// <summary>
    /// Yields matches in the order of the enum, then of the configured symbols. That order decides
    /// which currency wins when several symbols fit.
    /// </summary>
    static IEnumerable<(CurrencyType Currency, string Symbol)> SymbolsOf(string price) =>
        from currency in Enum.GetValues<CurrencyType>()
        from symbol in currency.GetConfiguration().ConfigSymbols
        where price.StartsWith(symbol, StringComparison.Ordinal)
        select (currency, symbol);
}

public static class CurrencyTypeExtensions
{
    static readonly Dictionary<CurrencyType, CurrencyConfiguration> Configurations = [];

    /// <summary>
    /// Clearing the cache on a fresh start makes the next GetConfiguration read the settings again.
    /// </summary>
    static CurrencyTypeExtensions() => FreshStart.Add(Configurations.Clear);

    public static CurrencyConfiguration GetConfiguration(this CurrencyType type)
    {
        if (!Configurations.TryGetValue(type, out var configuration))
            Configurations[type] = configuration = new CurrencyConfiguration(type);
        return configuration;
    }

    /// <summary>The amount as players read it; the short form writes 12500 as 12.5K.</summary>
    public static string ToString(this CurrencyType type, float amount, bool shortStr)
    {
        var text = shortStr ? ShortAmount(amount) : amount.ToString("N0", CultureInfo.CurrentCulture);
        var currency = type.GetConfiguration();
        // The singular form is chosen by the exact amount, not by the text made from it.
        return string.Format(CultureInfo.CurrentCulture, amount == 1 ? currency.SingularFormatString : currency.FormatString, text);
    }

    /// <summary>
    /// Amounts below 10,000 are written in full; above that they are divided by the unit. So 12,500
    /// becomes 12.5 and "12.5K", while 2,500,000 becomes 2.5, is formatted as "2.50" and ends as
    /// "2.5M".
    /// </summary>
    public static string ShortAmount(float amount) =>
        amount switch
        {
            < 10_000 => amount.ToString("N0", CultureInfo.CurrentCulture),
            < 1_000_000 => Short(amount / 1_000, "N1") + "K",
            < 1_000_000_000 => Short(amount / 1_000_000) + "M",
            _ => Short(amount / 1_000_000_000) + "B",
        };

    /// <summary>
    /// Values from 10 get one decimal and smaller ones two, unless a format is given. Zeros go
    /// before the point does, so "15.0" becomes "15"; without the check for a point, "100" would
    /// shrink to "1".
    /// </summary>
    static string Short(float value, string? format = null)
    {
        var text = value.ToString(format ?? (value >= 10 ? "N1" : "N2"), CultureInfo.CurrentCulture);
        return text.Contains('.') ? text.TrimEnd('0').TrimEnd('.') : text;
    }
}
