using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class LedgerTests : SavedGameTest
{
    TransactionData Transaction(string id, string award, DateTime? date = null, string? source = null) =>
        new(Save, id, date ?? Now) { Contents = Award(award), Source = source };

    [Fact]
    public void EverythingInTheLedgerOutlivesARestart()
    {
        Save.Transactions.AddTransaction(Transaction("1", """
            {"Basic": 10, "Premium": 3, "inv": [{"id": "lure_a", "amt": 2}], "exp": "license", "tf": {"typ": "Basic", "amt": 100, "pay": 30},
             "real": {"id": "cup", "name": "Cup", "verificationCode": "v"}, "prs": 5, "pts": 6, "loc": ["lakePowellSpot0"]}
            """, source: "box"));
        Save.Transactions.AddUnclaimedTransaction(Transaction("code", """{"Premium": 7}""", source: "fair"));
        var before = Save.Transactions.ToString();
        Restart();
        Assert.Equal(before, Save.Transactions.ToString());
        Assert.Equal((110, 8, 2, Noon.AddDays(1)),
            (Save.Currency.Basic.Balance, Save.Currency.Premium.Balance, Save.Inventory["lure_a"], Save.Expirables.GetExpirationDate(VeveduZoz.Instance.Expirables.Get("license")!)));
        Assert.True(Save.Transactions.IsLocationUnlocked("lakePowell"));
        Assert.Equal("lakePowellSpot0, lakePowell", string.Join(", ", Save.Transactions.AllTransactions[0].Contents.OfType<AwardEntryLakeLocation>().Select(entry => entry.LocationID)));
    }
}
