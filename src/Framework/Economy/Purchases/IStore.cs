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

/// <summary>A pending sale stays with the store, which reports it at every start until it is confirmed.</summary>
public enum PurchaseProcessingResult
{
    Complete,
    Pending,
}

/// <summary>Whoever sells the game's products. All calls and answers are on the main thread.</summary>
public interface IStore
{
    /// <summary>Those of the requested products that the store knows.</summary>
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
