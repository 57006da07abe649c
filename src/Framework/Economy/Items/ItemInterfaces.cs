using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Config;

/// <summary>Anything in the catalogue.</summary>
public interface IItem
{
    string ID { get; }
}

public interface IItemDatabase<out T> : IEnumerable<T>
    where T : class, IItem
{
    /// <summary>The item of an id; null for an unknown id, and for no id.</summary>
    T? Get(string? id);

    /// <summary>The item of an id; null also when it is of another kind.</summary>
    TResult? Get<TResult>(string? id)
        where TResult : class;
}

/// <summary>Goods that are counted, such as lures.</summary>
public interface IInventoryItem : IItem
{
    string? Name { get; }

    /// <summary>The store items that sell it, best first.</summary>
    string[] PreferredStoreItems { get; }

    /// <summary>Whether the item is never used up, so that no count is shown.</summary>
    bool UnlimitedUse { get; }
    string CustomData { get; }

    /// <summary>The item's name in the texts of awards; null keeps it out of them.</summary>
    string? AwardString { get; }
}

public interface IInventoryItemDatabase : IItemDatabase<IInventoryItem>
{
    /// <summary>All items of a kind in the order of the file. Every caller gets the same array: never change it.</summary>
    T[] GetItems<T>()
        where T : class, IInventoryItem;

    /// <summary>All items of a kind that is known only at run time.</summary>
    Array GetItems(Type type);
}

/// <summary>Goods that last until a date which the save keeps.</summary>
public interface IExpirableItem : IItem
{
    string? Name { get; }
    string[] PreferredStoreItems { get; }

    /// <summary>Whether the item counts only while a server has told the time.</summary>
    bool AccurateTimeRequired { get; }
    DateTime CalculateExpirationDate(DateTime startDate);

    /// <summary>The first store item on offer that contains it.</summary>
    IStoreItem? GetStoreItem();
}

/// <summary>An expirable item with a fixed length.</summary>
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

/// <summary>The promo codes; their ids are in lower case.</summary>
public interface IPromoCodeDatabase : IItemDatabase<IPromoCode>;

/// <summary>Something on sale: for a virtual currency, or as a product of the platform's store.</summary>
public interface IStoreItem : IItem
{
    /// <summary>The price in `VirtualCurrency`; -1 without such a price.</summary>
    int Price { get; }
    string? DisplayPrice { get; }
    CurrencyType? VirtualCurrency { get; }
    IInAppPurchase? Product { get; }

    /// <summary>The tags of the item. The first names its page in the shop, the second its family.</summary>
    string[] Tags { get; }
    string? PrimaryInventoryItem { get; }

    bool IsAvailable(ISaveGameBase? saveGame);
    bool GetUnlocked(ISaveGameBase? saveGame, EvaluatorVariables? context = null);
    bool GetHidden(ISaveGameBase? saveGame, EvaluatorVariables? context = null);
    bool IsAffordable(ISaveGameBase saveGame);
    bool CanPurchase(ISaveGameBase saveGame, EvaluatorVariables? context = null);

    /// <summary>Buys the item. The location says where the player does so; `restoring` hands over what is paid already.</summary>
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

    /// <summary>The store has not confirmed that it sells the product.</summary>
    Invalid,
}

/// <summary>A product of the platform's store.</summary>
public interface IInAppPurchase : IItem
{
    InAppPurchaseValidity Validity { get; }
    string ProductID { get; }

    /// <summary>Whether the product can be bought again and again, so that each sale must be confirmed to the store.</summary>
    bool Consumable { get; }
    string? Price { get; }

    /// <summary>The transaction of a sale that is paid and has not been confirmed to the store; null for none.</summary>
    string? UnconsumedTransactionID { get; }

    /// <summary>
    /// Begins a purchase. False while another one of the same product waits for the store. An earlier sale that is still
    /// unconfirmed takes the place of a new one.
    /// </summary>
    bool Purchase(Action<IAPCompletionEventArgs> onComplete);

    /// <summary>Confirms the sale to the store, which then forgets it.</summary>
    void ConsumePurchase();
}

public interface IInAppPurchaseDatabase : IItemDatabase<IInAppPurchase>;
