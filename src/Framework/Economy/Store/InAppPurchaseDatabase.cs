/*
 * Builds the catalogue's products and, from `Load` to `Unload`, asks `IAP` for the store's records
 * at once and at every resume. The answer comes back as an event and is dealt out by product id.
 * Each `Load` needs its `Unload`, or the subscriptions keep a replaced database alive and
 * updating.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Config.File;

/// <summary>The catalogue's products. While it is loaded it keeps them in step with the platform's store.</summary>
public sealed class InAppPurchaseDatabase : ItemDatabase<IInAppPurchase, InAppPurchase>, IInAppPurchaseDatabase
{
    /// <summary>The products by their id in the store. Of two with the same id only the first is sold.</summary>
    readonly Dictionary<string, InAppPurchase> productIDMap = [];

    /// <summary>
    /// Kept so that `Unload` unsubscribes from the very object that `Load` subscribed to.
    /// </summary>
    Zereze? lifecycle;

    public InAppPurchaseDatabase(List<object?>? itemDefinitions) => Build(itemDefinitions);

    protected override InAppPurchase MakeItem(int index, string? type, ItemSource source)
    {
        var product = new InAppPurchase(source, index);
        // A duplicate is still returned to the catalogue, but outside the map it gets no record
        // from here and stays invalid.
        if (!productIDMap.TryAdd(product.ProductID, product))
            Complain(LogLevel.Error, $"Multiple in-app purchases have the same product ID {product.ProductID}");
        return product;
    }

    public void Load()
    {
        // Subscribed before the request, so that an answer given during the call is heard too.
        IAP.ProductListReceived += ProductListReceived;
        (lifecycle = Zereze.Instance).OnResume += RefreshProducts;
        RefreshProducts();
    }

    public void Unload()
    {
        IAP.ProductListReceived -= ProductListReceived;
        lifecycle?.OnResume -= RefreshProducts;
    }

    void RefreshProducts()
    {
        if (productIDMap.Count == 0)
            EngineLog.Write(
                LogLevel.Warning,
                "InAppPurchaseDatabaseInternal.RefreshProducts() called with no new product definitions. This results in no change in IAPs."
            );
        // Repeating the whole list also starts the store again if its last start failed. An empty
        // list is ignored by `IAP`.
        IAP.RequestProductData(
            productIDMap.Values.Select(static product => new ProductDefinition(
                product.ProductID,
                product.Consumable ? ProductType.Consumable : ProductType.NonConsumable
            ))
        );
    }

    void ProductListReceived(object? sender, IAPProductListReceivedEventArgs list)
    {
        if (!list.Success)
        {
            EngineLog.Write(LogLevel.Error, $"Unable to retrieve in-app-purchase product list. {list.Error}");
            // Records from an earlier answer stay, so a failed refresh does not make products
            // invalid.
            return;
        }
        // A product that the list leaves out gets null and so loses its earlier record.
        foreach (var (id, product) in productIDMap)
            product.LoadProduct(list.Products.FirstOrDefault(record => record.Definition.ID == id));
    }
}
