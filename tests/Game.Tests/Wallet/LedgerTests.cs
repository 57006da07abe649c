/*
 * Checks the ledger of transactions: what it adds to the balances, how it survives a restart, and
 * how the ledgers of two devices are merged. A transaction is recognised by its identifier, so a
 * repeated one must not count again. Unclaimed transactions wait apart and add nothing until
 * ClaimTransaction moves them over. Trust funds and offer walls are special, as they pay out over
 * time or report running totals. Expected balances include the 100 Silver and 5 Premium of a fresh
 * save.
 */
using Vantor.Saving;

namespace Halvik.Tests;

public sealed class LedgerTests : SavedGameTest
{
    /// <summary>
    /// Builds a transaction dated Now unless told otherwise, without adding it to a ledger.
    /// </summary>
    TransactionData Transaction(string id, string award, DateTime? date = null, string? source = null) =>
        new(Save, id, date ?? Now) { Contents = Award(award), Source = source };

    [Fact]
    public void EverythingInTheLedgerOutlivesARestart()
    {
        Save.Transactions.AddTransaction(
            Transaction(
                "1",
                """
                {"Basic": 10, "Premium": 3, "inv": [{"id": "lure_a", "amt": 2}], "exp": "license", "tf": {"typ": "Basic", "amt": 100, "pay": 30},
                 "real": {"id": "cup", "name": "Cup", "verificationCode": "v"}, "prs": 5, "pts": 6, "loc": ["lakePowellSpot0"]}
                """,
                source: "box"
            )
        );
        // This one stays unclaimed, so its 7 Premium are missing from the balance below: 5 + 3 =
        // 8.
        Save.Transactions.AddUnclaimedTransaction(Transaction("code", """{"Premium": 7}""", source: "fair"));
        var before = Save.Transactions.ToString();
        Restart();
        Assert.Equal(before, Save.Transactions.ToString());
        // The trust fund adds nothing to the 110 Silver, since nothing has been withdrawn from it.
        Assert.Equal(
            (110, 8, 2, Noon.AddDays(1)),
            (
                Save.Currency.Basic.Balance,
                Save.Currency.Premium.Balance,
                Save.Inventory["lure_a"],
                Save.Expirables.GetExpirationDate(VeveduZoz.Instance.Expirables.Get("license")!)
            )
        );
        // The award names just a spot, yet the lake counts as unlocked: the contents gain an entry
        // for the lake behind that of the spot.
        Assert.True(Save.Transactions.IsLocationUnlocked("lakePowell"));
        Assert.Equal(
            "lakePowellSpot0, lakePowell",
            string.Join(
                ", ",
                Save.Transactions.AllTransactions[0].Contents.OfType<AwardEntryLakeLocation>().Select(entry => entry.LocationID)
            )
        );
    }

    [Fact]
    public void NothingCountsTwice()
    {
        Save.Transactions.AddTransaction(Transaction("1", """{"Premium": 3}"""));
        // The identifier decides, not the contents: the 100 Premium are ignored, both here and as
        // an unclaimed transaction.
        Save.Transactions.AddTransaction(Transaction("1", """{"Premium": 100}"""));
        Save.Transactions.AddUnclaimedTransaction(Transaction("1", """{"Premium": 100}"""));
        var code = Transaction("code", """{"Premium": 7}""");
        Save.Transactions.AddUnclaimedTransaction(code);
        // A waiting transaction blocks a direct one with the same identifier, so the 7 Premium are
        // not paid before the claim.
        Save.Transactions.AddTransaction(Transaction("code", """{"Premium": 7}"""));
        Assert.Equal((8, 1, 1), (Save.Currency.Premium.Balance, Save.Transactions.Count, Save.Transactions.UnclaimedTransactions.Count));
        Save.Transactions.ClaimTransaction(code);
        // The second claim finds nothing waiting and changes nothing: 8 + 7 = 15 is paid once.
        Save.Transactions.ClaimTransaction(code);
        Assert.Equal((15, 2, 0), (Save.Currency.Premium.Balance, Save.Transactions.Count, Save.Transactions.UnclaimedTransactions.Count));
    }

    [Fact]
    public void ATimedItemOfACodeRunsFromTheClaimAndOnceForTwoDevices()
    {
        var other = SaveGame.CreateNew();
        var codes = new[] { Save, other }.Select(save => (save.Transactions, Transaction("code", """{"exp": ["license"]}"""))).ToArray();
        foreach (var (ledger, code) in codes)
            ledger.AddUnclaimedTransaction(code);
        // The time starts at the claim, not when the code arrived: day 2 plus one day is day 3.
        // Both devices claim the same code, and merging them must not make it day 4.
        Now = Noon.AddDays(2);
        foreach (var (ledger, code) in codes)
            ledger.ClaimTransaction(code);
        Save.Merge(other);
        Assert.Equal(Noon.AddDays(3), Save.Expirables.GetExpirationDate(VeveduZoz.Instance.Expirables.Get("license")!));
    }

    [Fact]
    public void TwoDevicesBringTheirPurchasesTogether()
    {
        var other = SaveGame.CreateNew();
        other.Transactions.AddTransaction(Transaction("both", """{"Premium": 10}"""));
        other.Transactions.AddTransaction(Transaction("there", """{"Premium": 20, "loc": ["lakePowellSpot0"]}"""));
        other.Transactions.AddUnclaimedTransaction(Transaction("waiting", """{"Premium": 1000}"""));
        var claimed = Transaction("code", """{"Premium": 40}""");
        other.Transactions.AddTransaction(Transaction("code", """{"Premium": 40}"""));
        // The same code waits here but is already claimed on the other device, so the merge and
        // the later claim must together count it once.
        Save.Transactions.AddUnclaimedTransaction(claimed);
        Save.Transactions.AddTransaction(Transaction("both", """{"Premium": 10}"""));
        Save.Transactions.AddTransaction(Transaction("here", """{"Premium": 5}"""));
        Assert.False(Save.Transactions.IsLocationUnlocked("lakePowell"));
        Save.Merge(other);
        // Merging the same save again must not change anything.
        Save.Merge(other);
        Save.Transactions.ClaimTransaction(claimed);
        Assert.Equal(
            "both here there code",
            string.Join(' ', Save.Transactions.AllTransactions.Select(transaction => transaction.Identifier))
        );
        // 5 + 10 + 20 + 5 + 40 = 80. The shared purchase and the code count once, and the 1000
        // that wait on the other device do not count.
        Assert.Equal((80, true), (Save.Currency.Premium.Balance, Save.Transactions.IsLocationUnlocked("lakePowell")));
    }

    [Fact]
    public void ATrustFundPaysOncePerDay()
    {
        Save.Transactions.AddTransaction(Transaction("1", """{"tf": {"typ": "Basic", "amt": 100, "pay": 30}}""", source: "bank"));
        var balances = new List<int>();
        for (var day = 0; day < 5; day++)
        {
            Save.Transactions.WithdrawAll(Noon.AddDays(day));
            // An hour later the day's payment has been made, so there is nothing to withdraw.
            Assert.False(Save.Transactions.WithdrawAll(Noon.AddDays(day).AddHours(1)));
            balances.Add(Save.Currency.Basic.Balance - 100);
        }
        // The fund of 100 pays 30 a day, then the remaining 10 on the fourth day and nothing on
        // the fifth.
        Assert.Equal([30, 60, 90, 100, 100], balances);
        Restart();
        Assert.Equal(200, Save.Currency.Basic.Balance);
    }

    [Fact]
    public void OfferWallsTellRunningTotals()
    {
        Metadata.DeviceIDAtLaunch = "phone";
        var ledger = Save.Transactions;
        // The call returns the growth since the last report. The first total is just the starting
        // point, and a total that falls from 520 to 510 pays nothing.
        Assert.Equal([0, 20, 0], new[] { 500, 520, 510 }.Select(ledger.SetTapjoyTotal));
        var copy = new MergedTransactionData();
        Assert.Equal([0, 10], new[] { 520, 530 }.Select(copy.SetTapjoyTotal));
        // Both ledgers count for the same device, so their gains of 20 and 10 overlap and the
        // merge keeps 20, not 30.
        ledger.Merge(copy);
        Assert.Equal((20, 25), (ledger.GetTapjoyMergedCurrency(), Save.Currency.Premium.Balance));
        // The highest total seen in either ledger, 530, is the new starting point: 535 - 530 = 5.
        Assert.Equal(5, ledger.SetTapjoyTotal(535));
        // Offers pay in Premium, so the Silver purse rejects such a total.
        Assert.Throws<InvalidOperationException>(() => Save.Currency.Basic.UpdateTotalAwardedFromTapjoyOffers(5));
    }
}
