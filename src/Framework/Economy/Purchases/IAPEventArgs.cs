/*
 * Carries the answers of `IAP` to the handlers of its two events: how one purchase ended, and
 * which products a request brought. The constructor decides the outcome: the one with a receipt
 * and the one with a product list set `Success`, the others leave it false and keep a reason or a
 * text.
 */
namespace Vantor;

/// <summary>How a purchase ended.</summary>
public sealed class IAPCompletionEventArgs : EventArgs
{
    internal const string UnknownError = "an unknown error occured";

    /// <summary>
    /// The receipt can be null even here: `IAP` drops one whose product id is not that of the
    /// product sold.
    /// </summary>
    public IAPCompletionEventArgs(Product product, PurchaseReceipt? receipt) => (Success, Product, Receipt) = (true, product, receipt);

    public IAPCompletionEventArgs(Product? product, PurchaseFailureReason reason) => (Product, Reason) = (product, reason);

    /// <summary>
    /// Whatever the exception, the buyer reads "purchase validation failed"; the details stay in
    /// `Exception`.
    /// </summary>
    public IAPCompletionEventArgs(Product? product, Exception exception)
        : this(product, PurchaseFailureReason.SignatureInvalid) => Exception = exception;

    public bool Success { get; }
    public bool Canceled => !Success && Reason == PurchaseFailureReason.UserCancelled;

    /// <summary>What went wrong, as the end of a sentence for the buyer; null after a success.</summary>
    public string? Error =>
        Success
            ? null
            : Reason switch
            {
                PurchaseFailureReason.PurchasingUnavailable => "purchasing is not supported",
                PurchaseFailureReason.ExistingPurchasePending => "a purchase is already in progress",
                PurchaseFailureReason.ProductUnavailable => "the product is not available",
                PurchaseFailureReason.SignatureInvalid => "purchase validation failed",
                PurchaseFailureReason.UserCancelled => "the transaction was cancelled",
                PurchaseFailureReason.PaymentDeclined => "payment was declined",
                PurchaseFailureReason.DuplicateTransaction => "a duplicate transaction was processed with an already successful one",
                _ => UnknownError,
            };

    /// <summary>
    /// `ProductSales` finds its own completions by this product's store id and ignores one without
    /// a product.
    /// </summary>
    public Product? Product { get; }
    public PurchaseReceipt? Receipt { get; }
    /// <summary>
    /// Means something only after a failure: a success leaves the enum's first value,
    /// `PurchasingUnavailable`, here.
    /// </summary>
    public PurchaseFailureReason Reason { get; }
    public Exception? Exception { get; }

    public override string ToString() =>
        $"[IAPCompletionEventArgs: Success={Success}, Canceled={Canceled}, Error={Error}, Product={Product?.Definition.ID}, Receipt={Receipt?.TransactionID}]";
}

/// <summary>The store's answer to a request for products.</summary>
public sealed class IAPProductListReceivedEventArgs : EventArgs
{
    public IAPProductListReceivedEventArgs(IReadOnlyCollection<Product> products) => (Success, Products) = (true, products);

    public IAPProductListReceivedEventArgs(string error) => Error = error;

    public bool Success { get; }
    /// <summary>
    /// Empty, not null, after a failure, so only `Success` tells a failed request from a store with
    /// nothing to list.
    /// </summary>
    public IReadOnlyCollection<Product> Products { get; } = [];
    public string? Error { get; }
}
