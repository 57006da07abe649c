using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Config;

/// Anything in the catalogue.
public interface IItem
{
    string ID { get; }
}

public interface IItemDatabase<out T> : IEnumerable<T>
    where T : class, IItem
{
    /// Null for an unknown id, and for no id.
    T? Get(string? id);

    /// Null also when the item is of another kind.
    TResult? Get<TResult>(string? id)
        where TResult : class;
}

/// Countable goods.
public interface IInventoryItem : IItem
{
    string? Name { get; }

    /// The store items that sell it, best first.
    string[] PreferredStoreItems { get; }

    /// It is never used up, so no count is shown.
    bool UnlimitedUse { get; }
    string CustomData { get; }

    /// How awards call it; null keeps it out of their texts.
    string? AwardString { get; }
}

public interface IInventoryItemDatabase : IItemDatabase<IInventoryItem>
{
    /// All items of a kind in file order. Everyone gets the same array: never change it.
    T[] GetItems<T>()
        where T : class, IInventoryItem;

    /// The same for a kind that is known only at run time.
    Array GetItems(Type type);
}

/// Goods that last until a date which the save keeps.
public interface IExpirableItem : IItem
{
    string? Name { get; }
    string[] PreferredStoreItems { get; }

    /// It counts only while a server-corrected time is known.
    bool AccurateTimeRequired { get; }
    DateTime CalculateExpirationDate(DateTime startDate);

    /// The first bundle on offer that contains it.
    IStoreItem? GetStoreItem();
}

/// An expirable item with a fixed length.
public interface IDurationItem
{
    TimeSpan Duration { get; }
}

public interface IExpirableItemDatabase : IItemDatabase<IExpirableItem>;

public interface IPromoCode : IItem
{
    DateTime ActivationDate { get; }
    DateTime ExpirationDate { get; }
    string Category { get; }
    AwardData Award { get; }
}

/// Ids are lower case.
public interface IPromoCodeDatabase : IItemDatabase<IPromoCode>;

/// Something on sale: for a virtual currency, or as a product of the platform's store.
public interface IStoreItem : IItem
{
    /// In `VirtualCurrency`; -1 without such a price.
    int Price { get; }
    string? DisplayPrice { get; }
    CurrencyType? VirtualCurrency { get; }
    IInAppPurchase? Product { get; }

    /// The first names the shop page, the second the family.
    string[] Tags { get; }
    string? PrimaryInventoryItem { get; }

    bool IsAvailable(ISaveGameBase? saveGame);
    bool GetUnlocked(ISaveGameBase? saveGame, EvaluatorVariables? context = null);
    bool GetHidden(ISaveGameBase? saveGame, EvaluatorVariables? context = null);
    bool IsAffordable(ISaveGameBase saveGame);
    bool CanPurchase(ISaveGameBase saveGame, EvaluatorVariables? context = null);

    /// The location says where the player buys. `restoring` hands over what is paid already.
    IPurchaseResult Purchase(
        ISaveGameBase game,
        string? location,
        int quantity = 1,
        EvaluatorVariables? context = null,
        bool restoring = false
    );
}

public interface IStoreItemDatabase : IItemDatabase<IStoreItem>;

public enum InAppPurchaseValidity
{
    Valid,

    /// The store has not confirmed that it sells the product.
    Invalid,
}

/// A product of the platform's store.
public interface IInAppPurchase : IItem
{
    InAppPurchaseValidity Validity { get; }
    string ProductID { get; }

    /// Each sale is used up and must be confirmed to the store.
    bool Consumable { get; }
    string? Price { get; }

    /// Of a sale that is paid and has not been confirmed to the store.
    string? UnconsumedTransactionID { get; }

    /// False while another purchase of it waits for the store. An earlier sale that is still unconfirmed takes the place of a new one.
    bool Purchase(Action<IAPCompletionEventArgs> onComplete);

    /// Confirms the sale to the store, which then forgets it.
    void ConsumePurchase();
}

public interface IInAppPurchaseDatabase : IItemDatabase<IInAppPurchase>;
