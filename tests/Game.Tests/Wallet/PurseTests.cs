/*
 * Checks the currency purse: its limits, its notifications, its short text form and its use in
 * expressions. A negative Offset stands for coins that belong to the balance but are not yet shown
 * as arrived. Spending looks at DisplayBalance, while rules read the full Balance. Tests start
 * with 100 Silver and 5 Premium, and here just Silver has a limit.
 */
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class PurseTests : SavedGameTest
{
    Currency Silver => Save.Currency.Basic;

    [Fact]
    public void WhatStillFliesToThePurseCannotBeSpent()
    {
        Silver.Offset = -20;
        // 20 of the 100 coins are still on their way, so 80 are shown and 1000 - 80 = 920 are
        // missing to the limit.
        Assert.Equal((100, 80, 920), (Silver.Balance, Silver.DisplayBalance, Silver.BalanceDistanceToMax));
        // 81 exceeds what is shown and a negative amount is refused, while spending 0 succeeds.
        Assert.Equal([false, false, true, true], new[] { 81, -1, 80, 0 }.Select(amount => Silver.Spend(amount, "shop")));
        Silver.Offset = 0;
        Assert.Equal(20, Silver.Balance);
    }

    [Fact]
    public void APurseWithRoomTakesAllAndAFullOneNothing()
    {
        // The check is whether the purse is full already, not whether the amount fits: at 990 it
        // still takes 50 and ends at 1040. From then on it takes nothing.
        Assert.Equal([890, 50, 0, 0], new[] { 890, 50, 50, -5 }.Select(amount => Silver.AwardInGame(amount, "fish")));
        Assert.Equal((1040, true, -40), (Silver.Balance, Silver.MaxedOut, Silver.BalanceDistanceToMax));
        Assert.Equal((false, int.MaxValue), (Save.Currency.Premium.MaxedOut, Save.Currency.Premium.BalanceDistanceToMax));
        // 5 plus the largest int stops at the largest int and does not wrap into a negative
        // balance.
        Save.Currency.Premium.AwardInGame(int.MaxValue, "cheat");
        Assert.Equal(int.MaxValue, Save.Currency.Premium.Balance);
    }

    [Fact]
    public void EveryChangeIsTold()
    {
        var told = new List<string>();
        foreach (
            var name in (string[])
                [Currency.CurrencyGainedNotification, Currency.CurrencySpentNotification, Currency.CurrencyBalanceSetNotification]
        )
            NotificationCenter.DefaultCenter.AddObserver(Listen, name);
        Silver.AwardInGame(30, "fish");
        Silver.Spend(10, "shop");
        // An empty source leaves out the message about the gain, but the new balance is still
        // announced.
        Silver.AwardInGame(5, "");
        Assert.Equal(
            "CurrencyGained 30 fish, CurrencyBalanceSet 130 Basic, CurrencySpent 10 shop, CurrencyBalanceSet 120 Basic, CurrencyBalanceSet 125 Basic",
            string.Join(", ", told)
        );

        // A balance message carries the new balance as its amount and no source, so the text falls
        // back to "Basic".
        void Listen(Notification note) =>
            told.Add($"{note.Name} {note.UserInfo.Get<int>("amount")} {note.UserInfo.Get<string>("source") ?? "Basic"}");
    }

    [Theory]
    [InlineData(9999, "9,999")]
    [InlineData(10_000, "10K")]
    [InlineData(12_500, "12.5K")]
    [InlineData(999_999, "1,000K")]
    [InlineData(1_500_000, "1.5M")]
    [InlineData(2_000_000, "2M")]
    [InlineData(25_000_000, "25M")]
    [InlineData(3_210_000_000, "3.21B")]
    public void LargeAmountsHaveAShortForm(float amount, string text) =>
        Assert.Equal($"{text} Silver", CurrencyType.Basic.ToString(amount, shortStr: true));

    [Fact]
    public void RulesCountCoinsThatStillFly()
    {
        // Expressions read the full balance, 100 + 5 = 105, although just 40 Silver are shown.
        Silver.Offset = -60;
        var context = new EvaluatorVariables();
        Save.AddToContext(context);
        Assert.True(ExpressionParser.TryParseNumber("Currency.Basic + Currency.Premium", logErrors: true, out var sum));
        Assert.Equal(105, sum.GetValue(context));
    }
}
