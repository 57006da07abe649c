using Vantor.Analytics;
using Vantor.Engine;

namespace Vantor;

/// <summary>
/// In-app purchases: turns what the store answers into two events. It hands over no goods; whoever does so confirms the sale
/// with `ConsumePurchase` once they are saved. Main thread only.
/// </summary>
public static class IAP
{
    static readonly List<ProductDefinition> toFetchAfterInitialized = [];
    static IAPStoreListener? purchaseListener;
    static IStore? purchaseController;
    static Product? reportingCompleteProduct;

    static IAP() =>
        FreshStart.Add(static () =>
        {
            Store = null;
            purchaseListener = null;
            purchaseController = null;
            reportingCompleteProduct = null;
            ProductListReceived = null;
            PurchaseCompleted = null;
            ProductListError = null;
            toFetchAfterInitialized.Clear();
        });

    public static event EventHandler<IAPProductListReceivedEventArgs>? ProductListReceived;

    /// <summary>Called for every success and failure, and at the start for every sale that was never confirmed.</summary>
    public static event EventHandler<IAPCompletionEventArgs>? PurchaseCompleted;

    /// <summary>The store, which the program chooses at start-up. Without one nothing is for sale.</summary>
    public static IStore? Store { get; set; }

    /// <summary>Why the store did not start or did not list its products, as the end of a sentence; null again once it has.</summary>
    public static string? ProductListError { get; private set; }

    /// <summary>
    /// Asks the store for products. The first request starts the store, and so does the first one after a start that failed.
    /// </summary>
    public static void RequestProductData(IEnumerable<ProductDefinition>? products)
    {
        if (products?.ToList() is not [_, ..] wanted)
            return;
        if (purchaseController != null)
        {
            purchaseController.FetchAdditionalProducts(wanted, ReceivedProductList, FailedToReceiveProductList);
            return;
        }
        toFetchAfterInitialized.AddRange(wanted);
        if (purchaseListener != null || Store == null)
            return;
        purchaseListener = new IAPStoreListener(TakeWaitingProducts());
        Store.Initialize(purchaseListener, purchaseListener.Products);
    }

    public static void PurchaseProduct(Product product) => PurchaseProduct(product.Definition.ID);

    public static void PurchaseProduct(string productId)
    {
        LogPurchaseStarted(productId);
        if (purchaseController != null)
            purchaseController.InitiatePurchase(productId);
        else
            Report(new(new Product(new(productId), ProductMetadata.None), PurchaseFailureReason.PurchasingUnavailable));
    }

    public static void LogPurchaseStarted(string productID) => VantorAnalyticsEvents.InAppPurchaseStarted(productID);

    public static void LogPurchaseComplete(Product product, PurchaseReceipt? receipt) =>
        VantorAnalyticsEvents.InAppPurchaseCompleted(product, receipt);

    /// <summary>Confirms a sale to the store, inside `PurchaseCompleted` or at any later time.</summary>
    public static void ConsumePurchase(Product product)
    {
        if (product == reportingCompleteProduct)
            reportingCompleteProduct = null;
        else
            purchaseController?.ConfirmPendingPurchase(product);
    }

    /// <summary>Answers at once: the store reports unconfirmed sales by itself, so there is never anything to restore.</summary>
    public static void RestoreCompletedTransactions(Action<bool>? onComplete) => onComplete?.Invoke(false);

    /// <summary>Does nothing: the store has no page of its own on which products could be promoted.</summary>
    public static void SetPromotedProductOrder(IEnumerable<Product> products) { }

    public static void SetPromotedProductVisibility(Product product, bool visibility) { }

    static ProductDefinition[] TakeWaitingProducts()
    {
        ProductDefinition[] waiting = [.. toFetchAfterInitialized.Distinct()];
        toFetchAfterInitialized.Clear();
        return waiting;
    }

    static void Report(IAPCompletionEventArgs completion) => PurchaseCompleted?.Invoke(typeof(IAP), completion);

    static void ReceivedProductList()
    {
        ProductListError = null;
        ProductListReceived?.Invoke(typeof(IAP), new(purchaseController!.Products));
    }

    static void FailedToReceiveProductList(InitializationFailureReason reason)
    {
        ProductListError = Explain(reason);
        ProductListReceived?.Invoke(typeof(IAP), new(ProductListError));
    }

    static string Explain(InitializationFailureReason reason) =>
        reason switch
        {
            InitializationFailureReason.PurchasingUnavailable => "in-app purchasing is unavailable",
            InitializationFailureReason.NoProductsAvailable => "no Products are available for purchase",
            InitializationFailureReason.AppNotKnown => "could not find purchases in the store",
            _ => IAPCompletionEventArgs.UnknownError,
        };

    sealed class IAPStoreListener(ProductDefinition[] products) : IStoreListener
    {
        public ProductDefinition[] Products => products;

        public void OnInitialized(IStore controller)
        {
            purchaseController = controller;
            if (TakeWaitingProducts() is [_, ..] waiting)
                RequestProductData(waiting);
            else
                ReceivedProductList();
        }

        public void OnInitializeFailed(InitializationFailureReason reason)
        {
            EngineLog.Write(LogLevel.Warning, $"IAP FAILED TO INITIALIZE: {reason}");
            ProductListError = Explain(reason);
            toFetchAfterInitialized.InsertRange(0, products);
            purchaseListener = null;
        }

        public void OnPurchaseFailed(Product product, PurchaseFailureReason reason) => Report(new(product, reason));

        public PurchaseProcessingResult ProcessPurchase(Product product)
        {
            var receipt = product.Receipt?.ProductID == product.Definition.StoreSpecificID ? product.Receipt : null;
            reportingCompleteProduct = product;
            try
            {
                Report(new(product, receipt));
                LogPurchaseComplete(product, receipt);
                return reportingCompleteProduct == null ? PurchaseProcessingResult.Complete : PurchaseProcessingResult.Pending;
            }
            finally
            {
                reportingCompleteProduct = null;
            }
        }
    }
}
