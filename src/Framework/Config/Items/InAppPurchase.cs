/*
 * Turns catalogue definitions into store products and watches for product IDs used twice. The
 * database's constructor starts the build, and MakeItem makes each product with its list index as
 * sort order.
 */
using Vantor.Engine;

namespace Vantor.Config.File;

public sealed class InAppPurchase(ItemSource source, int sortOrder) : Item(source, sortOrder), IInAppPurchase
{
    /// <summary>
    /// The first non-empty text wins, so "productID" goes before "productID-Android". Initialisers
    /// run before the base constructor, so this throws before a missing id would.
    /// </summary>
    public string ProductID { get; } =
        FirstText(source, "productID", "productID-Android")
        ?? throw new ArgumentException("IAP Product has no generic or platform Product ID");

    public const string ProductLoadedNotification = "InAppPurchaseProductLoaded";

    public InAppPurchaseValidity Validity => Util.Unbuilt.Value("IAP.ProductListReceived", InAppPurchaseValidity.Invalid);

    public bool Consumable { get; } = source.Get("consumable", true);

    /// A fixed price text.
    public string? Price { get; } = source.GetText("price");

    static string? FirstText(ItemSource source, params string[] keys) =>
        keys.Select(key => source.GetText(key)).FirstOrDefault(text => !string.IsNullOrEmpty(text));
}

public sealed class InAppPurchaseDatabase : ItemDatabase<IInAppPurchase, InAppPurchase>, IInAppPurchaseDatabase
{
    /// <summary>
    /// Filled by MakeItem; as an initialiser it is ready before Build runs.
    /// </summary>
    readonly HashSet<string> productIDs = [];

    public InAppPurchaseDatabase(List<object?>? itemDefinitions) => Build(itemDefinitions);

    protected override InAppPurchase MakeItem(int index, string? type, ItemSource source)
    {
        var product = new InAppPurchase(source, index);
        // A duplicate is only reported; the product is still returned.
        if (!productIDs.Add(product.ProductID))
            Complain(LogLevel.Error, $"Multiple in-app purchases have the same product ID {product.ProductID}");
        return product;
    }
}
