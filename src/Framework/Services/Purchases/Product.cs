namespace Vantor;

public enum ProductType
{
    Consumable,
    NonConsumable,
    Subscription,
}

/// What the game asks the store about.
public sealed record ProductDefinition(string ID, ProductType Type = ProductType.Consumable)
{
    public string StoreSpecificID { get; init; } = ID;
}

/// What the store says about a product, in the buyer's language and money.
public sealed record ProductMetadata(
    string LocalizedTitle,
    string LocalizedDescription,
    decimal LocalizedPrice,
    string LocalizedPriceString,
    string IsoCurrencyCode
)
{
    public static readonly ProductMetadata None = new("", "", 0, "", "");
}

/// The store's proof of one sale.
public sealed record PurchaseReceipt(string ProductID, string TransactionID, DateTime PurchaseDate);

/// The store's record of a product. There is one object for each, for the life of the program.
public sealed class Product(ProductDefinition definition, ProductMetadata metadata)
{
    public ProductDefinition Definition => definition;
    public ProductMetadata Metadata => metadata;

    /// Of the sale that has not been confirmed yet; null when there is none.
    public PurchaseReceipt? Receipt { get; set; }
    public string? TransactionID => Receipt?.TransactionID;
}
