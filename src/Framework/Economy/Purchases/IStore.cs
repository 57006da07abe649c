namespace Vantor;

public enum PurchaseFailureReason
{
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    Unknown,
}

public enum InitializationFailureReason
{
    PurchasingUnavailable,
    NoProductsAvailable,
    AppNotKnown,
}

/// <summary>
/// What the game does with a sale. A pending one stays with the store, which reports it at every start until it is confirmed.
/// </summary>
public enum PurchaseProcessingResult
{
    Complete,
    Pending,
}

/// <summary>The store that sells the game's products. All calls and answers are on the main thread.</summary>
public interface IStore
{
    /// <summary>The requested products, as far as the store knows them.</summary>
    IReadOnlyCollection<Product> Products { get; }

    void Initialize(IStoreListener listener, IReadOnlyList<ProductDefinition> products);
    void FetchAdditionalProducts(IReadOnlyList<ProductDefinition> products, Action received, Action<InitializationFailureReason> failed);
    void InitiatePurchase(string productID);
    void ConfirmPendingPurchase(Product product);
}

public interface IStoreListener
{
    void OnInitialized(IStore controller);
    void OnInitializeFailed(InitializationFailureReason reason);
    void OnPurchaseFailed(Product product, PurchaseFailureReason reason);
    PurchaseProcessingResult ProcessPurchase(Product product);
}
