/*
 * Sells the products of a content file to the game through the listener given to Initialize, which
 * must come first. A purchase passes from InitiatePurchase through a question, or straight on when
 * an answer was set, to Sell, which writes the sale to disk, and then to Report. The game either
 * completes it at once or calls ConfirmPendingPurchase later. Until then the sale stays in the
 * record of sales, from which Initialize and InitiatePurchase report it again.
 */
using System.Diagnostics;
using Vantor;
using Vantor.Engine;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>
/// Stands in for the platform's store. It asks no money, so each product can be had once a day. A sale is on the disk before the
/// game hears of it, and is reported at every start until the game confirms it.
/// </summary>
public sealed class LocalStore(StoreAnswer? answer) : IStore
{
    /// <summary>
    /// Null, when the option is absent, means that the player is asked and the daily limit holds.
    /// </summary>
    public static readonly Option<StoreAnswer?> Answer = new(
        "--store",
        StoreAnswer.Choices,
        "the store answers so, unasked and without its daily limit; also fail:REASON",
        StoreAnswer.Parse
    );

    public static readonly StandIn StandIn = new(
        static options =>
        {
            IAP.Store = new LocalStore(options.Get(Answer));
            StoreQuestion.Register();
        },
        Answer
    );

    /// <summary>The price on every button, so that nobody takes this for a shop that wants money.</summary>
    const string PriceText = "Free, once a day";

    /// <summary>
    /// Keyed by the game's own product ID, whereas offers and sales go by the store-specific ID.
    /// </summary>
    readonly Dictionary<string, Product> products = [];
    IStoreListener listener = null!;
    Offer[] offers = [];
    /// <summary>
    /// Replaced as a whole by each sale or confirmation, through With and Without.
    /// </summary>
    Sales sales = new();
    /// <summary>
    /// True while the question is open; another purchase is refused meanwhile.
    /// </summary>
    bool isSelling;

    public sealed record Offer(string ID, decimal Price, string Title, string Description)
    {
        public static Offer[] ReadAll() => ContentJson.Read<Offer[]>("platform", "products.json");

        public ProductMetadata Metadata => new(Title, Description, Price, PriceText, "USD");
    }

    public IReadOnlyCollection<Product> Products => products.Values;

    /// <summary>
    /// The day in local time, so the limit ends at the player's midnight.
    /// </summary>
    static DateOnly Today => DateOnly.FromDateTime(GameTime.Now.ToLocalTime());

    public void Initialize(IStoreListener listener, IReadOnlyList<ProductDefinition> wanted) =>
        ThreadingUtil.Instance.RunLater(() =>
        {
            this.listener = listener;
            // An answer that fails the start takes precedence, and Open is then not run, so
            // neither products nor sales are read.
            if ((answer?.FailsToStart ?? Open(wanted)) is { } failure)
            {
                listener.OnInitializeFailed(failure);
                return;
            }
            listener.OnInitialized(this);
            // Sales left unconfirmed are reported only after the game knows that the store is
            // ready. The loop walks a copy, since the game may add products while it handles a
            // sale.
            foreach (var product in products.Values.ToArray())
                if (sales.PendingOf(product.Definition.StoreSpecificID) is { } sale)
                    Report(product, sale);
        });

    /// <summary>
    /// Null means success. Unreadable files and an empty stock are both failures, each with its own
    /// reason.
    /// </summary>
    InitializationFailureReason? Open(IReadOnlyList<ProductDefinition> wanted)
    {
        try
        {
            (offers, sales) = (Offer.ReadAll(), Sales.File.Read());
        }
        catch (Exception e) when (e is IOException or InvalidDataException)
        {
            EngineLog.Write(LogLevel.Warning, $"The store cannot open: {e.Message}");
            return InitializationFailureReason.PurchasingUnavailable;
        }
        Stock(wanted);
        return products.Count == 0 ? InitializationFailureReason.NoProductsAvailable : null;
    }

    /// <summary>
    /// A wanted product without an offer is left out silently. One already in stock keeps its
    /// Product object, and with it any unconfirmed receipt.
    /// </summary>
    void Stock(IReadOnlyList<ProductDefinition> wanted)
    {
        foreach (var definition in wanted)
            if (Array.Find(offers, offer => offer.ID == definition.StoreSpecificID) is { } offer)
                products.TryAdd(definition.ID, new(definition, offer.Metadata));
    }

    public void FetchAdditionalProducts(
        IReadOnlyList<ProductDefinition> wanted,
        Action received,
        Action<InitializationFailureReason> failed
    )
    {
        if (answer?.FailsToList is { } failure)
        {
            failed(failure);
            return;
        }
        // Success is reported even if some of the wanted products have no offer; they are then
        // missing from Products.
        Stock(wanted);
        received();
    }

    /// <summary>
    /// The order of the checks matters. An unconfirmed sale is reported again before anything is
    /// asked or sold, so the same product is not sold twice over it. An unknown ID gets a makeshift
    /// product, because the listener needs one to report on.
    /// </summary>
    public void InitiatePurchase(string productID) =>
        ThreadingUtil.Instance.RunLater(() =>
        {
            if (!products.TryGetValue(productID, out var product))
                listener.OnPurchaseFailed(new(new(productID), ProductMetadata.None), PurchaseFailureReason.ProductUnavailable);
            else if (isSelling)
                listener.OnPurchaseFailed(product, PurchaseFailureReason.ExistingPurchasePending);
            else if (sales.PendingOf(product.Definition.StoreSpecificID) is { } unconfirmed)
                Report(product, unconfirmed);
            else if (answer == null)
                Ask(product);
            else if (answer.Refuses is { } reason)
                listener.OnPurchaseFailed(product, reason);
            else
                Sell(product, day: null);
        });

    void Ask(Product product)
    {
        isSelling = true;
        // Settled before the question and kept for the reply: if the product was taken today, even
        // a Yes counts as cancelled.
        var wasTaken = sales.WasTaken(product.Definition.StoreSpecificID, Today);
        MessageQueueManager.Instance.SystemMessages.QueueMessage(
            StoreQuestion.About(product, wasTaken),
            reply =>
            {
                // Cleared before the outcome is reported, so that a purchase started from the
                // listener's callback is not refused as pending.
                isSelling = false;
                if (reply.Result == DialogResult.Yes && !wasTaken)
                    Sell(product, Today);
                else
                    listener.OnPurchaseFailed(product, PurchaseFailureReason.UserCancelled);
            }
        );
    }

    /// <summary>
    /// The day is the one the sale counts for, or null when a set answer sells without the daily
    /// limit.
    /// </summary>
    void Sell(Product product, DateOnly? day)
    {
        var sale = new PurchaseReceipt(product.Definition.StoreSpecificID, $"sale-{Guid.NewGuid():N}", GameTime.Now);
        var afterSale = sales.With(sale, day);
        // The new record replaces the one in memory only once it is written, so after a failure
        // both still lack the sale.
        if (!Sales.File.TryWrite(afterSale))
        {
            listener.OnPurchaseFailed(product, PurchaseFailureReason.Unknown);
            return;
        }
        sales = afterSale;
        // Ends the process between the write and the report, so the next start finds the sale
        // unconfirmed. Kill may return before the process is gone; the sleep keeps the report from
        // running in that time.
        if (answer is { Dies: true })
        {
            Process.GetCurrentProcess().Kill();
            Thread.Sleep(Timeout.Infinite);
        }
        Report(product, sale);
    }

    /// <summary>
    /// The receipt is set before the listener is called, because confirming needs it. If the game
    /// does not answer Complete, the receipt stays until the game confirms the sale itself.
    /// </summary>
    void Report(Product product, PurchaseReceipt sale)
    {
        product.Receipt = sale;
        if (listener.ProcessPurchase(product) == PurchaseProcessingResult.Complete)
            ConfirmPendingPurchase(product);
    }

    /// <summary>
    /// Notes that the game has booked a sale. When this cannot be written, the sale is reported again at the next start, and
    /// the game's ledger recognises it.
    /// </summary>
    public void ConfirmPendingPurchase(Product product)
    {
        // Without a receipt there is nothing to confirm, so a second call does nothing.
        if (product.Receipt is not { } sale)
            return;
        product.Receipt = null;
        // Unlike in Sell, memory changes even if the write fails, so the sale is not reported
        // again during this run.
        Sales.File.TryWrite(sales = sales.Without(sale));
    }
}
