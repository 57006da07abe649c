/*
 * Tests buying from the shop, from the press on an item to the goods in the saved game, for
 * purchases with real money and with the game's currencies. A small catalogue and a hand-operated
 * store, Till, replace the real ones: Buy starts a purchase, store.Sell or OnPurchaseFailed
 * answers it, and Answer dismisses the dialog that follows. The list told records how each
 * purchase ended, so a test can check that it ended once and in which order. Sums start from 100
 * Silver and 5 Pearls.
 */
using Halvik.Tests.Saving;
using Vantor;
using Vantor.Config;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik.Tests.Shop;

public class PurchaseTests : DeviceTest
{
    /// <summary>
    /// Prices are set around the opening balances. ¢400 lies above the currency's Max of 300 and
    /// ¢200 below it, but both exceed 100 Silver. P5 can just be paid with 5 Pearls, while P6 and
    /// P9 can't. The "odd" entries hold mistakes on purpose: a Min above its Max, an unknown
    /// colour, a sale price above the price and broken placeholders.
    /// </summary>
    const string Catalogue = """
        {"values": {"Currency": {"Basic": {"Max": 300}}, "StoreItem": {"late": {"Hidden": 1}}, "Odd": {"Premium": {"Min": 4, "Max": 2}}},
         "iap": [{"id": "a", "productID": "a"}, {"id": "b", "productID": "b"}, {"id": "c", "productID": "c"}],
         "store": [
          {"id": "small", "type": "bundle", "tags": "premium", "iapID": "a", "contents": {"Premium": 20}},
          {"id": "large", "type": "bundle", "tags": "premium", "iapID": "b", "contents": {"Premium": 50}},
          {"id": "late", "type": "bundle", "tags": "set", "iapID": "c", "confirmationMessage": "Sure?", "contents": {"inv": "lure_a"}},
          {"id": "dear", "type": "bundle", "tags": "lure", "price": "¢400", "contents": {"inv": "lure_a"}},
          {"id": "fair", "type": "bundle", "tags": "lure", "price": "¢200", "contents": {"inv": "lure_a"}},
          {"id": "rare", "type": "bundle", "tags": "lure", "price": "P9", "contents": {"inv": "lure_a"}},
          {"id": "jarful", "type": "bundle", "tags": "basic", "price": "P1", "contents": {"bpc": 90}},
          {"id": "coin", "type": "bundle", "tags": "basic", "price": "P5", "contents": {"Basic": 1}},
          {"id": "sack", "type": "bundle", "tags": "basic", "price": "P6", "contents": {"Basic": 100}},
          {"id": "odd", "type": "bundle", "tags": "lure", "price": "¢5", "banner": {"color": "mud"}, "salePrice": "¢9", "contents": {"inv": "lure_a"},
           "confirmationMessage": "{0} :-{ <priceof:fair> <priceof:gone> <priceof:fair>"}]}
        """;

    readonly Till store = new();
    readonly List<string> told = [];

    /// <summary>A store that answers when the test tells it to.</summary>
    sealed class Till : IStore
    {
        public IStoreListener Listener = null!;
        public readonly List<Product> Listed = [];
        public readonly List<string> Asked = [],
            Confirmed = [];

        public IReadOnlyCollection<Product> Products => Listed;

        public void Initialize(IStoreListener listener, IReadOnlyList<ProductDefinition> products)
        {
            Listener = listener;
            Listed.AddRange(products.Select(static product => new Product(product, ProductMetadata.None)));
            // The listener is called inside Initialize, so Listener and Listed have to be filled
            // before this.
            listener.OnInitialized(this);
        }

        /// <summary>
        /// Reports success without adding anything to Listed, so a product that a test has removed
        /// stays missing.
        /// </summary>
        public void FetchAdditionalProducts(
            IReadOnlyList<ProductDefinition> products,
            Action received,
            Action<InitializationFailureReason> failed
        ) => received();

        /// <summary>
        /// Just notes the request; no sale happens until a test calls Sell.
        /// </summary>
        public void InitiatePurchase(string productID) => Asked.Add(productID);

        public void ConfirmPendingPurchase(Product product) => Confirmed.Add(product.Definition.ID);

        public void Sell(Product product)
        {
            // The transaction ID follows from the product, so product a is always sold as "sale of
            // a".
            product.Receipt = new(product.Definition.ID, $"sale of {product.Definition.ID}", Noon);
            // Complete means that the goods are dealt with and the sale can be closed at once.
            // With another result the sale stays open until the game calls ConfirmPendingPurchase
            // itself.
            if (Listener.ProcessPurchase(product) == PurchaseProcessingResult.Complete)
                ConfirmPendingPurchase(product);
        }
    }

    public PurchaseTests()
    {
        Start();
        // The store is in place before the catalogue is used, so the products are listed by Till.
        // The tests count on Listed holding a, b and c at indexes 0 to 2.
        IAP.Store = store;
        StoreItemUtil.PurchaseResultFactory = new HalvikPurchaseResultFactory();
        UseCatalogue(Catalogue);
        Play("Mika");
    }

    /// <summary>
    /// With mayCancel false there is no handler for cancelling, and a cancelled purchase then has
    /// to end as "failed".
    /// </summary>
    void Buy(string id, bool mayCancel = true) =>
        VeveduZoz
            .Instance.Store.Get(id)!
            .Purchase(Game, "test")
            .HandlePurchaseResult(Game, () => told.Add("sold"), () => told.Add("failed"), mayCancel ? () => told.Add("cancelled") : null);

    /// <summary>Answers the message that is next, and tells its text or its template.</summary>
    static string Answer(DialogResult result)
    {
        // Wait dialogs are passed over, since they go away without an answer from the player.
        Until(() =>
            MessageQueueManager.Instance.CurrentMessage?.Message.ID is { } id
            && !id.StartsWith(WaitDialog.Template, StringComparison.Ordinal)
        );
        var message = MessageQueueManager.Instance.CurrentMessage!.Message;
        message.Queue!.MessageDismissed(message, result);
        // Dialogs without a text of their own are known by their ID, such as
        // "NotEnoughBasicDialog".
        return (message as DialogMessage)?.Message ?? message.ID;
    }

    [Fact]
    public void A_sale_is_confirmed_only_after_its_goods_are_saved_and_a_second_purchase_meanwhile_is_cancelled()
    {
        Buy("small");
        Buy("small");
        store.Sell(store.Listed[0]);
        // The second purchase ends first: it is cancelled at once, while the first still waits for
        // the store.
        Assert.Equal(["cancelled", "sold"], told);
        Assert.Equal(["a"], store.Confirmed);
        Start();
        // 5 Pearls at the start and 20 from the pack, read after the game has started again.
        Assert.Equal(25, Game.Currency.Premium.Balance);
    }

    [Fact]
    public void A_sale_that_cannot_be_saved_stays_with_the_store()
    {
        // A directory in place of the record file makes the save fail.
        Directory.CreateDirectory(RecordFile);
        Buy("small");
        store.Sell(store.Listed[0]);
        Assert.Empty(store.Confirmed);
        // The sale remains open, so it can be offered to the player later.
        Assert.True(LostIAPConsumer.HasUnconsumedInAppPurchases());
    }

    [Fact]
    public void A_product_that_the_store_has_dropped_is_not_sold_but_a_sale_under_way_arrives()
    {
        Buy("small");
        var dropped = store.Listed[0];
        store.Listed.Remove(dropped);
        // Asking for the list again lets the game notice that the product is gone.
        IAP.RequestProductData([dropped.Definition]);
        store.Sell(dropped);
        Buy("small");
        Assert.Equal(["sold", "failed"], told);
        // The second attempt failed before it reached the store, which was therefore asked once.
        Assert.Equal((25, 1, 1), (Game.Currency.Premium.Balance, store.Asked.Count, store.Confirmed.Count));
    }

    [Fact]
    public void Sales_outlive_the_catalogue_that_they_were_made_from()
    {
        // Taken before the catalogue is replaced, so this item belongs to the old one.
        var old = VeveduZoz.Instance.Store.Get("large")!;
        // Product c is sold with no purchase under way, which makes it a lost sale.
        store.Sell(store.Listed[2]);
        Buy("small");
        UseCatalogue(Catalogue);
        store.Sell(store.Listed[0]);
        Assert.Equal(["sold"], told);
        // Somebody still shows the old goods.
        old.Purchase(Game, "test").HandlePurchaseResult(Game, () => told.Add("sold too"), null, null);
        store.Sell(store.Listed[1]);
        Assert.Equal(["sold", "sold too"], told);
        // Answering No leaves the sale pending, so the second report must ask again; Yes then
        // delivers it.
        foreach (var answer in (DialogResult[])[DialogResult.No, DialogResult.Yes])
        {
            LostIAPConsumer.ReportUnconsumedInAppPurchases(Game);
            Assert.StartsWith("There is a pending purchase.", Answer(answer));
        }
        Until(() => store.Confirmed.Count == 3);
        // The two packs bring 20 and 50 Pearls on top of 5, and the lost sale brings the lure.
        Assert.Equal((75, 1), (Game.Currency.Premium.Balance, Game.Inventory["lure_a"]));
    }

    [Fact]
    public void Lost_sales_arrive_once_even_when_their_item_is_hidden_by_now()
    {
        // The ID is the one that Sell will give product a, so that sale is already known to the
        // game when it arrives.
        Buy("sale of a", 20);
        store.Listed.ForEach(store.Sell);
        LostIAPConsumer.ReportUnconsumedInAppPurchases(Game);
        LostIAPConsumer.ReportUnconsumedInAppPurchases(Game);
        // Three products were sold, but a is already on record, which leaves two to be offered.
        Assert.StartsWith("There are 2 pending purchases.", Answer(DialogResult.Yes));
        Until(() => !LostIAPConsumer.HasUnconsumedInAppPurchases());
        Answer(DialogResult.Yes);
        Assert.Equal(["a", "b", "c"], store.Confirmed.Order());
        // 5 + 20 + 50 makes 75: the goods of a count once although its sale came again, and the
        // second report adds nothing. Nothing was bought anew from the store.
        Assert.Equal((75, 1, 0), (Game.Currency.Premium.Balance, Game.Inventory["lure_a"], store.Asked.Count));
    }

    [Fact]
    public void The_player_hears_of_a_store_error_but_not_of_their_own_cancelling()
    {
        Buy("small", mayCancel: false);
        // Without a cancel handler this ends as "failed", but no message may appear.
        store.Listener.OnPurchaseFailed(store.Listed[0], PurchaseFailureReason.UserCancelled);
        Assert.Null(MessageQueueManager.Instance.CurrentMessage);
        Buy("small");
        store.Listener.OnPurchaseFailed(store.Listed[0], PurchaseFailureReason.PaymentDeclined);
        Assert.Equal("Payment was declined.", Answer(DialogResult.Yes));
        Assert.Equal(["failed", "failed"], told);
    }

    [Theory]
    [InlineData("dear", true, DialogResult.Yes, "Need more Silver.", "failed")]
    [InlineData("jarful", true, DialogResult.Yes, "You've reached your current Silver limit!", "failed")]
    [InlineData("fair", true, DialogResult.Yes, "NotEnoughBasicDialog", "failed")]
    [InlineData("fair", true, DialogResult.No, "NotEnoughBasicDialog", "cancelled")]
    [InlineData("fair", false, DialogResult.Yes, "NotEnoughBasicDialog", "failed")]
    [InlineData("rare", true, DialogResult.Cancel, "NotEnoughPremiumDialog", "cancelled")]
    public void A_purchase_that_cannot_be_made_says_why_and_ends_once(
        string item,
        bool mayCancel,
        DialogResult answer,
        string message,
        string end
    )
    {
        Buy(item, mayCancel);
        // Both dear and fair cost more than the 100 Silver at hand. The dear one, above the limit
        // of 300, gets a plain message, while the fair one gets the dialog that offers more.
        Assert.StartsWith(message, Answer(answer));
        // Comparing the whole list also catches a purchase that ends twice.
        Assert.Equal([end], told);
        Assert.Equal((100, 5), (Game.Currency.Basic.Balance, Game.Currency.Premium.Balance));
    }

    [Theory]
    [InlineData(true, "cancelled")]
    [InlineData(false, "failed")]
    public void The_road_over_a_video_that_does_not_come_ends_once(bool mayCancel, string end)
    {
        ((Halvik.Desktop.LocalAds)Vantor.Orvane.AdDoors.Network!).Behavior = Halvik.Desktop.AdMode.NoFill;
        Buy("rare", mayCancel);
        // Refusing to buy Pearls for the P9 lure leads on to the offer of a video.
        Answer(DialogResult.No);
        Assert.StartsWith("A video couldn't be loaded at this time. Would you", Answer(DialogResult.No));
        Assert.Equal([end], told);
    }

    [Fact]
    public void The_road_over_a_video_brings_pearls()
    {
        ((Halvik.Desktop.LocalAds)Vantor.Orvane.AdDoors.Network!).Behavior = Halvik.Desktop.AdMode.Ok;
        // Unlike the test before, this one needs a video that really plays, so the ads are
        // initialised first.
        AppAdManager.Initialize();
        Buy("rare");
        Answer(DialogResult.No);
        Assert.StartsWith("Would you like to see other offers", Answer(DialogResult.No));
        Assert.Equal("You've received 1 Pearl!", Answer(DialogResult.Yes));
        // The single Pearl is looked up in the stored game, so it must have been saved and not
        // just shown.
        Assert.Equal(6, StoredGame.Currency.Premium.Balance);
    }

    /// <summary>
    /// With nothing missing the small pack is enough; 21 is more than its 20, so the large one is
    /// chosen. No pack covers 500, and the largest is suggested. For 50 Silver the sack would do,
    /// but it costs P6 with 5 Pearls at hand, so the coin is suggested although it brings 1.
    /// </summary>
    [Theory]
    [InlineData(CurrencyType.Premium, 0, "small")]
    [InlineData(CurrencyType.Premium, 21, "large")]
    [InlineData(CurrencyType.Premium, 500, "large")]
    [InlineData(CurrencyType.Basic, 50, "coin")]
    public void The_smallest_pack_that_covers_the_shortage_is_suggested_if_it_can_be_paid(CurrencyType type, int missing, string pack) =>
        Assert.Equal(pack, CurrencyPacks.Choose(Game, type, missing)?.ID);

    [Fact]
    public void Mistakes_in_the_catalogue_do_no_harm()
    {
        var odd = VeveduZoz.Instance.Store.Get<HalvikStoreItemBundle>("odd")!;
        // {0} becomes the item's own price, and the loose brace does no damage. Replacement ends
        // at the first unknown item, so the last placeholder stays as it is even though "fair"
        // exists.
        Assert.Equal("5 Silver :-{ 200 Silver <priceof:gone> <priceof:fair>", odd.ConfirmationText);
        // A sale price of 9 above the price of 5 is ignored, and an unknown colour gives null.
        Assert.Equal((false, 5, null), (odd.IsOnSale, odd.UnitPrice, odd.BannerColor));
        VideoPearls.Give(Game, "Odd");
        // Min is 4 and Max is 2 here; the gift, after the opening 5 are taken off, must still lie
        // between them.
        Assert.InRange(Game.Currency.Premium.Balance - 5, 2, 4);
    }
}
