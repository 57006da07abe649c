using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Config.File;

/// A product of the platform's store: what the catalogue says of it, the store's own record, and the purchase under way.
public sealed class InAppPurchase(ItemSource source, int sortOrder) : Item(source, sortOrder), IInAppPurchase
{
    public const string ProductLoadedNotification = "InAppPurchaseProductLoaded";
    public const string PurchaseRestoredNotification = "InAppPurchaseRestored";
    public const string PurchaseCompletionArgsKey = "args";
    const float EarlierSaleDelay = .1f;

    readonly string? fixedPrice = source.GetText("price");
    Product? product;

    /// The record that the unconfirmed sale came with: a later product list may have left it out.
    Product? sold;
    Action<IAPCompletionEventArgs>? purchasedCallback;

    public string ProductID { get; } =
        FirstText(source, "productID", "productID-Android")
        ?? throw new ArgumentException("IAP Product has no generic or platform Product ID");

    public bool Consumable { get; } = source.Get("consumable", true);
    public string? UnconsumedTransactionID { get; private set; }
    public InAppPurchaseValidity Validity => product == null ? InAppPurchaseValidity.Invalid : InAppPurchaseValidity.Valid;
    public string? Price => string.IsNullOrEmpty(fixedPrice) && product != null ? product.Metadata.LocalizedPriceString : fixedPrice;

    static string? FirstText(ItemSource source, params string[] keys) =>
        keys.Select(key => source.GetText(key)).FirstOrDefault(text => !string.IsNullOrEmpty(text));

    /// Null when the store does not sell it.
    public void LoadProduct(Product? record)
    {
        product = record;
        if (record == null)
            return;
        (Name, Description) = (record.Metadata.LocalizedTitle, record.Metadata.LocalizedDescription);
        NotificationCenter.DefaultCenter.PostNotification(ProductLoadedNotification, this);
    }

    public bool Purchase(Action<IAPCompletionEventArgs> onComplete)
    {
        if (purchasedCallback != null)
            return false;
        purchasedCallback = onComplete;
        if (Consumable && UnconsumedTransactionID != null && sold is { } paid)
            ThreadingUtil.Instance.RunLater(() => DeliverEarlierSale(paid), EarlierSaleDelay);
        else
            IAP.PurchaseProduct(ProductID);
        return true;
    }

    /// Whoever else heard of the sale may have confirmed it meanwhile.
    void DeliverEarlierSale(Product paid) =>
        Complete(UnconsumedTransactionID != null ? new(paid, paid.Receipt) : new(paid, PurchaseFailureReason.UserCancelled));

    /// Completions of other products are ignored. Any thread.
    public void ProductPurchaseComplete(IAPCompletionEventArgs completion)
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
            if (completion.Success && product != null)
                NotificationCenter.DefaultCenter.PostNotification(
                    PurchaseRestoredNotification,
                    this,
                    new() { [PurchaseCompletionArgsKey] = completion }
                );
            return;
        }
        purchasedCallback = null;
        try
        {
            callback(completion);
        }
        catch (Exception e)
        {
            EngineLog.Write(LogLevel.Error, $"Error completing purchase of {Name}. {e}");
        }
    }

    public void ConsumePurchase()
    {
        var confirmed = sold ?? product;
        (UnconsumedTransactionID, sold) = (null, null);
        if (confirmed != null)
            IAP.ConsumePurchase(confirmed);
    }

    /// The catalogue is being replaced: nobody must wait for ever. A sale that still comes reaches the new catalogue as an unconfirmed one.
    internal void AbandonPurchase()
    {
        if (purchasedCallback != null)
            Complete(new(null, PurchaseFailureReason.UserCancelled));
    }
}
