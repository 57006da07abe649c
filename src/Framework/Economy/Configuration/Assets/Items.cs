/*
 * Defines the goods and promo codes that a catalogue of assets can hold, with a database for each
 * group. Authored values are public fields, which the interfaces read through properties. What
 * must be worked out, such as the sellers of an item or the award of a code, is made at its first
 * use and kept. Sellers come from the store of the current configuration.
 */
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Config.Engine;

public class InventoryItem : Item, IInventoryItem
{
    public string? DisplayName;
    public string CustomData = "";

    /// <summary>The store items that sell it; null for all that include it.</summary>
    public string[]? PreferredStoreItemIDs;

    public string? Name => DisplayName;
    public virtual string? AwardString => DisplayName;
    public virtual bool UnlimitedUse => false;
    /// <summary>
    /// Authored ids are used as they are. Otherwise the store is searched once and the result, even
    /// an empty one, is kept in the field.
    /// </summary>
    public virtual string[] PreferredStoreItems => PreferredStoreItemIDs ??= StoreItem.SellersOf(seller => seller.IncludesItem(this));
    string IInventoryItem.CustomData => CustomData;

    public virtual string? GetFormattedName() => DisplayName;

    public bool OwnAny(ISaveGameBase saveGame) => saveGame.Inventory.OwnAny(ID);
}

public abstract class ExpirableItem : Item, IExpirableItem
{
    public string? DisplayName;
    public bool AccurateTimeRequired;

    public string? Name => DisplayName;
    public string[] PreferredStoreItems => field ??= StoreItem.SellersOf(seller => seller.IncludesExpirable(this));
    bool IExpirableItem.AccurateTimeRequired => AccurateTimeRequired;

    public abstract DateTime CalculateExpirationDate(DateTime startDate);

    /// <summary>
    /// Takes the first seller, in the order of the ids, that is available without a saved game. Ids
    /// that the store does not know give null and are passed over.
    /// </summary>
    public IStoreItem? GetStoreItem() =>
        PreferredStoreItems
            .Select(id => ConfigManager.Instance.App?.Store.Get<StoreItem>(id))
            .FirstOrDefault(static seller => seller?.IsAvailable(null) == true);
}

public sealed class DurationItem : ExpirableItem
{
    /// <summary>How long it lasts, in seconds.</summary>
    public float Duration;

    /// <summary>
    /// Rounding to whole milliseconds removes the error of the float: 0.1 becomes about 100.0000015
    /// and then 100.
    /// </summary>
    public override DateTime CalculateExpirationDate(DateTime startDate) => startDate.AddMilliseconds(Math.Round(Duration * 1000.0));
}

public sealed class PromoCode : Item, IPromoCode
{
    public DateTime ActivationDate,
        ExpirationDate;
    public string Category = "";
    public ObjectDictionary? AwardDictionary;

    /// <summary>
    /// Parsed at the first read, so AwardDictionary must be filled before that. A result of null
    /// becomes an empty award.
    /// </summary>
    public AwardData Award => field ??= AwardDataParser.Instance.ConstructFromDictionary(AwardDictionary, null) ?? [];
    DateTime IPromoCode.ActivationDate => ActivationDate;
    DateTime IPromoCode.ExpirationDate => ExpirationDate;
    string IPromoCode.Category => Category;
}

public sealed class InventoryItemDatabase : ItemDatabase<IInventoryItem, InventoryItem>, IInventoryItemDatabase;

/// <summary>
/// ExpirableItem is abstract, so each entry is of a derived kind such as DurationItem.
/// </summary>
public sealed class ExpirableItemDatabase : ItemDatabase<IExpirableItem, ExpirableItem>, IExpirableItemDatabase;

public sealed class PromoCodeDatabase : ItemDatabase<IPromoCode, PromoCode>, IPromoCodeDatabase;
