/*
 * Tests in-app purchases against the desktop's LocalStore, from the product list to the confirmed
 * sale. Listen installs a store with a scripted answer and collects the events; Start also
 * requests the product list, and Buy then returns the one outcome of a purchase. StartAgain
 * imitates a new run of the game, in which sales left in the sales file have to be reported again.
 * A sale stays pending there until ConsumePurchase is called.
 */
using Halvik.Desktop;
using Vantor;
using Vantor.Engine;
using Vantor.Saving;

namespace Halvik.Tests;

public sealed class StoreTests : ServiceTest
{
    const string Pearls = "halvik.pearls20",
        MorePearls = "halvik.pearls55";

    readonly List<IAPCompletionEventArgs> outcomes = [];
    readonly List<IAPProductListReceivedEventArgs> lists = [];

    /// <summary>
    /// Read from the file itself, so it shows what would survive a crash.
    /// </summary>
    static string[] Pending => [.. Sales.File.Read().Pending.Select(sale => sale.TransactionID)];

    void Listen(string answer)
    {
        IAP.Store = new LocalStore(StoreAnswer.Parse(answer));
        IAP.PurchaseCompleted += (_, outcome) => outcomes.Add(outcome);
        IAP.ProductListReceived += (_, list) => lists.Add(list);
    }

    void Start(string answer = "ok")
    {
        Listen(answer);
        IAP.RequestProductData([new(Pearls)]);
        Frames();
    }

    void StartAgain()
    {
        StartAfresh();
        EngineLog.PrintFrom = LogLevel.Exception;
        // The handlers are attached again after StartAfresh. Had the earlier ones stayed, each
        // outcome would be collected twice and the calls to Single would throw.
        EngineLog.LineLogged += line => Logged.Add(line.Text);
        outcomes.Clear();
        Start();
    }

    IAPCompletionEventArgs Buy(string product = Pearls)
    {
        outcomes.Clear();
        IAP.PurchaseProduct(product);
        Frames();
        // Throws unless exactly one outcome arrived within the five frames.
        return outcomes.Single();
    }

    [Theory]
    [InlineData("cancel", Pearls, "the transaction was cancelled")]
    [InlineData("fail", Pearls, "payment was declined")]
    [InlineData("none", Pearls, "purchasing is not supported")]
    [InlineData("ok", "halvik.nothing", "the product is not available")]
    [InlineData("fail:99", Pearls, "an unknown error occured")]
    public void AFailureIsToldAndCostsNothing(string answer, string product, string error)
    {
        Start(answer);
        var outcome = Buy(product);
        Assert.Equal(
            (false, answer == "cancel", error, product),
            (outcome.Success, outcome.Canceled, outcome.Error, outcome.Product!.Definition.StoreSpecificID)
        );
        // A failed purchase leaves no transaction on the product, so nothing can be mistaken for a
        // sale to consume.
        Assert.Null(outcome.Product.TransactionID);
        Assert.Empty(Pending);
    }

    [Fact]
    public void ASaleThatCannotBeWrittenIsRefused()
    {
        Start();
        // The directory takes the path where the new file would be written, so recording the sale
        // fails.
        Directory.CreateDirectory(Sales.File.Path + ".new");
        Assert.False(Buy().Success);
        Assert.Empty(Pending);
    }

    [Fact]
    public void EarlyRequestsAreAnsweredTogetherAndAFailedStartIsTriedAgain()
    {
        Start("none");
        Assert.Empty(lists);
        Assert.Equal("in-app purchasing is unavailable", IAP.ProductListError);
        IAP.Store = new LocalStore(StoreAnswer.Ok);
        IAP.RequestProductData([new(MorePearls)]);
        IAP.RequestProductData([new("halvik.sethome"), new("halvik.nothing")]);
        Frames();
        // One list answers all three requests, including the one that failed at first; the unknown
        // product is left out without spoiling the rest.
        Assert.Equal([Pearls, MorePearls, "halvik.sethome"], lists.Single().Products.Select(product => product.Definition.ID));
        Assert.Null(IAP.ProductListError);
    }

    [Fact]
    public void ASaleIsOnRecordBeforeTheGameHearsOfIt()
    {
        Start();
        string[] onRecord = [];
        // This handler runs after the one from Listen, and reads the file before it consumes the
        // sale.
        IAP.PurchaseCompleted += (_, outcome) =>
        {
            onRecord = Pending;
            IAP.ConsumePurchase(outcome.Product!);
        };
        var sale = Buy();
        Assert.Equal([sale.Receipt!.TransactionID], onRecord);
        Assert.Empty(Pending);
        Assert.Null(sale.Product!.TransactionID);
    }

    [Fact]
    public void AnUnconfirmedSaleComesAgainUntilItIsConfirmed()
    {
        Start();
        var sale = Buy().Receipt!;
        // Buying again before confirmation returns the same receipt, not a second sale.
        Assert.Equal(sale, Buy().Receipt);
        StartAgain();
        Assert.Equal(sale, outcomes.Single().Receipt);

        // Keeping the first 40 characters breaks the JSON, yet the sale must still be found at the
        // next start.
        File.WriteAllText(Sales.File.Path, File.ReadAllText(Sales.File.Path)[..40]);
        StartAgain();
        Assert.Equal(sale, outcomes.Single().Receipt);
        Assert.Single(Logged, line => line.Contains("sales.json.damaged"));

        // The product comes from the latest run, whose store holds the pending sale.
        IAP.ConsumePurchase(outcomes[0].Product!);
        StartAgain();
        Assert.Empty(outcomes);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(30)]
    public void TheLedgerMarksAPurchaseHoweverLateItsGoodsCome(int framesUntilGoods)
    {
        StartAnalytics();
        Start();
        IAP.PurchaseProduct(Pearls);
        // Steps one frame at a time, so that framesUntilGoods counts from the outcome; with 0 the
        // goods are recorded before another frame passes.
        for (var frame = 0; frame < 5 && outcomes.Count == 0; frame++)
            Frames(1);
        Frames(framesUntilGoods);
        // The receipt's transaction ID is what ties the goods to the purchase.
        Save.Transactions.AddTransaction(
            new TransactionData(Save, outcomes[0].Receipt!.TransactionID, Now) { Contents = Award("""{"Premium": 20}""") }
        );
        Frames();
        Restart();
        Assert.Equal(Noon, Save.Transactions.AllTransactions.Single().VerifiedDate!.Value, TimeSpan.FromSeconds(1));
        Assert.Contains("firebase purchase_count {'value':'1'}", Diary());
        // The restart must not report the verified purchase a second time.
        Assert.Single(Diary("Verified_In_App_Purchase"));
    }
}
