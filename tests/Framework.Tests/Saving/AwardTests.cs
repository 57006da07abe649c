/*
 * Checks how awards are parsed from compact JSON, written, displayed and paid out, and how
 * currency amounts and prices are read and shown. The constructor supplies the configuration these
 * depend on: currencies go into a property list file in the data folder, inventory and expirables
 * into ConfigManager. Parse turns JSON text into AwardData, with optional variables for amounts
 * given as expressions.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class AwardTests : CleanTest
{
    public AwardTests()
    {
        BuiltInFiles.Folder = DataFolder.Path;
        // The using block closes the file before anything reads it. "bas" and "P" defined here are
        // the short names the cases below rely on.
        using (var file = File.Create(DataFolder.File(StaticConfigurationFile.FileName)))
            PropertyListWriter.WriteObjectToStream(
                Json.ParseObject(
                    """
                    {"Currency": {"Basic": {"Abbreviation": "bas", "DisplayName": "Silver", "FormatString": "{0} Silver"},
                      "Premium": {"ConfigSymbols": "P", "FormatString": "{0} Pearls", "SortOrder": 1}}}
                    """
                )!,
                file
            );
        ConfigManager.Instance.App = new PlainConfiguration(
            Json.ParseObject(
                """
                {"inventory": [{"id": "lure_a", "type": "generic", "name": "Lure A"}, {"id": "lure_b", "type": "generic", "name": "Lure B"}],
                 "expirables": [{"id": "license", "type": "duration", "name": "License"}]}
                """
            )
        );
    }

    static AwardData Parse(string json, EvaluatorVariables? context = null) =>
        AwardDataParser.Instance.ConstructFromDictionary(Json.ParseObject(json), context)!;

    /// <summary>
    /// A zero "Basic" gives way to its abbreviation "bas", and so does 3000000000, which exceeds an
    /// int; -5 suppresses both. Repeated inventory adds up, repeated expirables do not. An array is
    /// no amount: a currency is dropped, an inventory item counts as 1. Numbers round half to even
    /// (2.5 to 2, 3.5 to 4), but the text "2.9" is cut to 2. With luck at 0.5, "10 * luck" gives 5.
    /// A broken expression, an unknown trust fund type and a prize without a name are skipped,
    /// while a fund without a type becomes Basic.
    /// </summary>
    [Theory]
    [InlineData(
        """{"Basic": 100, "inv": ["lure_a", {"id": "lure_b", "amt": 3}], "exp": "license,other"}""",
        "Currency.Basic 100, Inventory.lure_a 1, Inventory.lure_b 3, Expirable.license 1, Expirable.other 1"
    )]
    [InlineData("""{"Basic": 0, "bas": 7}""", "Currency.Basic 7")]
    [InlineData("""{"Basic": -5, "bas": 7}""", "")]
    [InlineData("""{"inv": ["a", "a"], "exp": ["x", "x"]}""", "Inventory.a 2, Expirable.x 1")]
    [InlineData("""{"Basic": [3], "Premium": {"amt": 3}, "inv": [{"id": "lure_a", "amt": [3]}]}""", "Inventory.lure_a 1")]
    [InlineData("""{"Basic": "10*2"}""", "Currency.Basic 20")]
    [InlineData("""{"Basic": "2.9"}""", "Currency.Basic 2")]
    [InlineData("""{"Basic": 2.5, "Premium": 3.5}""", "Currency.Basic 2, Currency.Premium 4")]
    [InlineData("""{"Basic": "10 * luck"}""", "Currency.Basic 5")]
    [InlineData("""{"Basic": 3000000000, "bas": 7, "Premium": "3000000000"}""", "Currency.Basic 7")]
    [InlineData(
        """{"Basic": "((", "tf": [{"amt": 9, "typ": "nothing"}, {"amt": 9}], "real": {"id": "a", "name": ""}}""",
        "TrustFund.Basic.1 9"
    )]
    public void TheCompactFormIsRead(string json, string entries) =>
        Assert.Equal(
            entries,
            string.Join(
                ", ",
                Parse(json, new EvaluatorVariables { ["luck"] = 0.5 }).Select(entry => $"{entry.Key["Award.".Length..]} {entry.Amount}")
            )
        );

    [Fact]
    public void WhatIsWrittenReadsBackTheSame()
    {
        var award = new AwardData()
            .AddCurrency(CurrencyType.Premium, 2)
            .AddInventory("lure_a", 1)
            .AddInventory("lure_b", 4)
            .AddExpirable("license")
            .AddTrustFund(CurrencyType.Basic, 100, 30)
            .AddTrustFund(CurrencyType.Premium, 10, 1)
            .AddTrustFund(CurrencyType.Basic, 50, 5)
            .AddRealItem("cup", "Cup", "code");
        Assert.Equal(award.ToString(), Parse(award.ToString()).ToString());
        // The count catches entries merged before writing, which equal texts would not show. The
        // two Basic funds differ in their portions, 30 and 5, and must stay apart.
        Assert.Equal(8, Parse(award.ToString()).Count);
    }

    [Fact]
    public void PlayersReadAwardsInTheirOrder()
    {
        var award = new AwardData()
            .AddInventory("lure_b", 2)
            .AddInventory("unknown", 1)
            .AddCurrency(CurrencyType.Basic, 1200)
            .AddRealItem("cup", "Cup", "code");
        // The prize comes first although it was added last, then currency, then inventory.
        // "unknown" is not configured, so it is left out of the text.
        Assert.Equal("Cup, 1,200 Silver, and Lure B x2", award.GetDisplayString(includeNothing: true));
        Assert.False(award.ContentsExist());
        Assert.Equal(
            ("Nothing", "", false),
            (new AwardData().GetDisplayString(true), new AwardData().GetDisplayString(false), new AwardData().ContentsExist())
        );
    }

    [Fact]
    public void TwoPrizesOfOneNameBothStay()
    {
        // Only the ids and codes differ, so entries must not be merged by display name.
        var award = new AwardData().AddRealItem("1", "Cup", "a").AddRealItem("2", "Cup", "b");
        Assert.Equal(2, award.Count);
    }

    [Fact]
    public void ATrustFundPaysOnceADayUntilItIsEmpty()
    {
        var fund = new AwardEntryTrustFund(CurrencyType.Basic, 100, 30);
        // Starting at 14:00 keeps the second try, five hours later, on the same day, where it must
        // be refused.
        var day = new DateTime(2026, 12, 26, 14, 0, 0);
        var paid = new List<(int, int)>();
        for (; fund.Withdrawable > 0; day = day.AddDays(1))
        {
            // Read before the withdrawal, since afterwards the property tells the next portion. A
            // fund of 100 pays 30 three times and then the remaining 10.
            var portion = fund.Withdrawable;
            Assert.True(fund.Withdraw(day));
            Assert.False(fund.Withdraw(day.AddHours(5)));
            paid.Add((portion, fund.Withdrawn));
        }
        Assert.Equal([(30, 30), (30, 60), (30, 90), (10, 100)], paid);
        // A fund with a portion but no amount is an error, not an entry to skip.
        Assert.Throws<ArgumentException>(() => Parse("""{"tf": {"pay": 3}}"""));
    }

    /// <summary>
    /// Amounts below 10000 are written in full. The unit is chosen before rounding, so 999999
    /// becomes 999.999K and shows as "1,000K", not "1M".
    /// </summary>
    [Theory]
    [InlineData(9999, "9,999")]
    [InlineData(10000, "10K")]
    [InlineData(12500, "12.5K")]
    [InlineData(999999, "1,000K")]
    [InlineData(1500000, "1.5M")]
    [InlineData(25000000, "25M")]
    [InlineData(3210000000, "3.21B")]
    public void LargeAmountsHaveAShortForm(float amount, string text) =>
        Assert.Equal($"{text} Silver", CurrencyType.Basic.ToString(amount, shortStr: true));

    /// <summary>
    /// The leading symbol picks the currency and the rest is evaluated: "P10*2" is 20 Premium. A
    /// missing symbol or a broken expression fails and leaves Basic and 0 in the out parameters.
    /// </summary>
    [Theory]
    [InlineData("P10*2", true, CurrencyType.Premium, 20)]
    [InlineData("12", false, CurrencyType.Basic, 0)]
    [InlineData("P((", false, CurrencyType.Basic, 0)]
    public void APriceBeginsWithItsCurrency(string price, bool parsed, CurrencyType type, int amount) =>
        Assert.Equal(
            (parsed, type, amount),
            (CurrencyConfiguration.ParseCurrency(price, out var currency, out int value), currency, value)
        );
}
