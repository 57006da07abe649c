using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Config.File;

/// <summary>
/// The purchase under way of one product of the store, and its sale that was not confirmed yet. They outlive the catalogue, which can
/// be replaced at any moment: every product with the same store id finds them here.
/// </summary>
sealed class ProductSales
{
    const float EarlierSaleDelay = .1f;
    static readonly Dictionary<string, ProductSales> ByProductID = [];

    /// <summary>The record that the unconfirmed sale came with: a later product list may have left it out.</summary>
    Product? sold;
    Action<IAPCompletionEventArgs>? purchasedCallback;

    static ProductSales() => FreshStart.Add(ByProductID.Clear);

    ProductSales(string productID)
    {
        ProductID = productID;
        IAP.PurchaseCompleted += (_, completion) => PurchaseComplete(completion);
    }

    public static ProductSales Of(string productID) =>
        ByProductID.TryGetValue(productID, out var known) ? known : ByProductID[productID] = new(productID);

    public string ProductID { get; }

    /// <summary>The product that announces a sale for which nobody waits: the latest one that the store has confirmed.</summary>
    public InAppPurchase? Seller { get; set; }

    public string? UnconsumedTransactionID { get; private set; }

    /// <summary>Begins a purchase. False when one is waiting already.</summary>
    public bool Purchase(bool consumable, Action<IAPCompletionEventArgs> onComplete)
    {
        if (purchasedCallback != null)
            return false;
        purchasedCallback = onComplete;
        if (consumable && UnconsumedTransactionID != null && sold is { } paid)
            ThreadingUtil.Instance.RunLater(() => DeliverEarlierSale(paid), EarlierSaleDelay);
        else
            IAP.PurchaseProduct(ProductID);
        return true;
    }

    /// <summary>Delivers an earlier sale in place of a new one, unless somebody has confirmed it meanwhile.</summary>
    void DeliverEarlierSale(Product paid) =>
        Complete(UnconsumedTransactionID != null ? new(paid, paid.Receipt) : new(paid, PurchaseFailureReason.UserCancelled));

    public void Consume(Product? product)
    {
        var confirmed = sold ?? product;
        (UnconsumedTransactionID, sold) = (null, null);
        if (confirmed != null)
            IAP.ConsumePurchase(confirmed);
    }

    /// <summary>Takes the end of a purchase; those of other products are ignored. Any thread.</summary>
    void PurchaseComplete(IAPCompletionEventArgs completion)
    {
        if (completion.Product?.Definition.StoreSpecificID != ProductID)
            return;
        if (ThreadingUtil.Instance.IsMainThread)
            Complete(completion);
        else
            ThreadingUtil.Instance.RunOnEngineMainThread(() => Complete(completion));
    }

    void Complete(IAPCompletionEventArgs completion)
    {
        if (completion.Product is { TransactionID: { } id })
            (UnconsumedTransactionID, sold) = (id, completion.Product);
        if (purchasedCallback is not { } callback)
        {
            if (completion.Success)
                Seller?.AnnounceSale(completion);
            return;
        }
        purchasedCallback = null;
        try
        {
            callback(completion);
        }
        catch (Exception e)
        {
            EngineLog.Write(LogLevel.Error, $"Error completing purchase of {ProductID}. {e}");
        }
    }
}
