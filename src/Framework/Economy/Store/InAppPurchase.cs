/*
 * Joins a catalogue entry to the store's record of it, which `InAppPurchaseDatabase` brings
 * through `LoadProduct`; without a record the item is invalid. The purchase under way and the
 * unconfirmed sale live in a `ProductSales` shared by all instances with the same store id, so a
 * rebuilt catalogue finds them again.
 */
using Vantor.Util;

namespace Vantor.Config.File;

/// <summary>A product of the platform's store: what the catalogue says of it, the store's own record, and its sales.</summary>
public sealed class InAppPurchase(ItemSource source, int sortOrder) : Item(source, sortOrder), IInAppPurchase
{
    public const string ProductLoadedNotification = "InAppPurchaseProductLoaded";
    public const string PurchaseRestoredNotification = "InAppPurchaseRestored";
    public const string PurchaseCompletionArgsKey = "args";

    readonly string? fixedPrice = source.GetText("price");
    /// <summary>
    /// The generic id wins over the Android one, and an empty text counts as missing. An entry with
    /// neither throws here and never becomes a product.
    /// </summary>
    readonly ProductSales sales = ProductSales.Of(
        FirstText(source, "productID", "productID-Android")
            ?? throw new ArgumentException("IAP Product has no generic or platform Product ID")
    );
    Product? product;

    public string ProductID => sales.ProductID;

    public bool Consumable { get; } = source.Get("consumable", true);
    public string? UnconsumedTransactionID => sales.UnconsumedTransactionID;
    public InAppPurchaseValidity Validity => product == null ? InAppPurchaseValidity.Invalid : InAppPurchaseValidity.Valid;
    /// <summary>
    /// A price in the catalogue wins over the store's, even once the record is loaded.
    /// </summary>
    public string? Price => string.IsNullOrEmpty(fixedPrice) && product != null ? product.Metadata.LocalizedPriceString : fixedPrice;

    static string? FirstText(ItemSource source, params string[] keys) =>
        keys.Select(key => source.GetText(key)).FirstOrDefault(text => !string.IsNullOrEmpty(text));

    /// <summary>Takes the store's record of the product; null when the store does not sell it.</summary>
    public void LoadProduct(Product? record)
    {
        (product, sales.Seller) = (record, record == null ? null : this);
        // Without a record the item turns invalid but keeps the name and description it had, and
        // no notification goes out.
        if (record == null)
            return;
        (Name, Description) = (record.Metadata.LocalizedTitle, record.Metadata.LocalizedDescription);
        NotificationCenter.DefaultCenter.PostNotification(ProductLoadedNotification, this);
    }

    /// <summary>
    /// On false the callback is dropped, as another purchase of this id is waiting. A consumable
    /// with an unconfirmed sale gets that sale delivered instead of a new purchase.
    /// </summary>
    public bool Purchase(Action<IAPCompletionEventArgs> onComplete) => sales.Purchase(Consumable, onComplete);

    public void ConsumePurchase() => sales.Consume(product);

    internal void AnnounceSale(IAPCompletionEventArgs completion) =>
        NotificationCenter.DefaultCenter.PostNotification(
            PurchaseRestoredNotification,
            this,
            new() { [PurchaseCompletionArgsKey] = completion }
        );
}
