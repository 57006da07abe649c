namespace Vantor;

public enum ProductType
{
    Consumable,
    NonConsumable,
    Subscription,
}

/// <summary>A product as the game names it when it asks the store.</summary>
public sealed record ProductDefinition(string ID, ProductType Type = ProductType.Consumable)
{
    public string StoreSpecificID { get; init; } = ID;
}

/// <summary>What the store says about a product, in the buyer's language and money.</summary>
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

/// <summary>The store's proof of one sale.</summary>
public sealed record PurchaseReceipt(string ProductID, string TransactionID, DateTime PurchaseDate);

/// <summary>The store's record of a product. There is one object for each, for the life of the program.</summary>
public sealed class Product(ProductDefinition definition, ProductMetadata metadata)
{
    public ProductDefinition Definition => definition;
    public ProductMetadata Metadata => metadata;

    /// <summary>The receipt of the sale that has not been confirmed yet; null when there is none.</summary>
    public PurchaseReceipt? Receipt { get; set; }
    public string? TransactionID => Receipt?.TransactionID;
}
