/*
 * Lets products that are assets be sold through the same store code as those of a signed file. The
 * database builds one shared handler from its products and gives each product its part of it. The
 * product passes purchases and questions on to that part, and without one it answers with null,
 * Invalid or false.
 */
using Vantor.Util;

namespace Vantor.Config.Engine;

/// <summary>A product of the platform's store. It can be bought once its database is enabled.</summary>
public sealed class InAppPurchase : Item, IInAppPurchase
{
    public string OverridePrice = "";
    public string ProductID = "";
    public bool Consumable = true;

    /// <summary>The part that deals with the store; it is the same as for a product of a signed file.</summary>
    internal File.InAppPurchase? Handler { get; set; }

    public string? Name => Handler?.Name;
    public string? Description => Handler?.Description;
    public InAppPurchaseValidity Validity => Handler?.Validity ?? InAppPurchaseValidity.Invalid;
    /// <summary>
    /// An authored price wins over the store's; with neither it is empty, not null.
    /// </summary>
    public string? Price => OverridePrice != "" ? OverridePrice : Handler?.Price ?? "";
    public string? UnconsumedTransactionID => Handler?.UnconsumedTransactionID;
    string IInAppPurchase.ProductID => ProductID;
    bool IInAppPurchase.Consumable => Consumable;

    /// <summary>
    /// Without a handler it returns false and onComplete is not called.
    /// </summary>
    public bool Purchase(Action<IAPCompletionEventArgs> onComplete) => Handler?.Purchase(onComplete) ?? false;

    public void ConsumePurchase() => Handler?.ConsumePurchase();
}

public sealed class InAppPurchaseDatabase : ItemDatabase<IInAppPurchase, InAppPurchase>, IInAppPurchaseDatabase
{
    /// <summary>
    /// Null until OnEnable finds a product with a ProductID, and again after OnDisable.
    /// </summary>
    File.InAppPurchaseDatabase? handler;

    public override void OnEnable()
    {
        // Goes first because it empties the slots of duplicate ids, so each id below stands for
        // one product.
        base.OnEnable();
        var products = Items.OfType<InAppPurchase>().Where(static product => product.ProductID != "").ToList();
        // Insert runs OnEnable too, so a handler that exists is kept and not loaded a second time.
        if (handler != null || products.Count == 0)
            return;
        handler = new(
            products.ConvertAll(
                static object? (product) =>
                    new ObjectDictionary
                    {
                        ["id"] = product.ID,
                        ["productID"] = product.ProductID,
                        ["consumable"] = product.Consumable,
                    }
            )
        );
        // Links the products before Load, so that none is without its part when the store answers.
        foreach (var product in products)
            product.Handler = handler.Get<File.InAppPurchase>(product.ID);
        handler.Load();
    }

    public override void OnDisable()
    {
        handler?.Unload();
        handler = null;
    }
}
