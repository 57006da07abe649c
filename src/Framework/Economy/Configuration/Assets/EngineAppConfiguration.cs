/*
 * Bundles five item databases into one catalogue, which the framework reads through
 * IAppConfiguration. Enabling it enables the databases first, and these then index their items by
 * id. Remote values enter through Apply, which has new items made and placed in their databases
 * before values are laid over the whole. SetAsInstance makes a catalogue the current one.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Config.Engine;

/// <summary>A catalogue made of assets, for a game without a signed file. Values under "New" add items to it.</summary>
public sealed class EngineAppConfiguration : Configuration, IAppConfiguration
{
    public InventoryItemDatabase Inventory = new();
    public ExpirableItemDatabase Expirables = new();
    public StoreItemDatabase Store = new();
    public PromoCodeDatabase UniversalCodes = new();
    public InAppPurchaseDatabase InAppPurchases = new();

    /// <summary>
    /// Clears the static Instance on a fresh start, so that no catalogue stays current from the run
    /// before.
    /// </summary>
    static EngineAppConfiguration() => FreshStart.Add(static () => Instance = null);

    public static EngineAppConfiguration? Instance { get; private set; }

    IInventoryItemDatabase IAppConfiguration.Inventory => Inventory;
    IExpirableItemDatabase IAppConfiguration.Expirables => Expirables;
    IStoreItemDatabase IAppConfiguration.Store => Store;
    IPromoCodeDatabase IAppConfiguration.UniversalCodes => UniversalCodes;
    IInAppPurchaseDatabase IAppConfiguration.InAppPurchases => InAppPurchases;

    public void SetAsInstance() => Instance = this;

    public override void OnEnable()
    {
        foreach (var database in (Asset[])[Inventory, Expirables, Store, UniversalCodes, InAppPurchases])
            database.OnEnable();
        base.OnEnable();
    }

    public override void OnDisable()
    {
        // Of the five databases this one alone overrides OnDisable, because it holds a store
        // handler that must be unloaded.
        InAppPurchases.OnDisable();
        base.OnDisable();
    }

    protected override void Apply(ObjectDictionary values)
    {
        // Must come first: it moves the definitions of new items to where ApplyDictionary looks
        // for values, and ApplyDictionary can only fill items that exist.
        CreateNewItemsFromDictionary(values);
        CreateNewAssetsForDictionary(this, values);
        ApplyDictionary(this, values);
    }

    /// <summary>Makes the new items, and moves their definitions among the other values, which then fill them.</summary>
    public void CreateNewItemsFromDictionary(ObjectDictionary dict)
    {
        var added = dict.GetChildDictionary("New");
        dict.Remove("New");
        foreach (var name in added.Keys)
        {
            // The name must be that of a public field that holds an item database, such as
            // "Store"; others are skipped.
            if (TypeDescription.Of(GetType()).PublicField(name)?.Get(this) is not IEngineItemDatabase database)
                continue;
            foreach (var id in added.GetChildDictionary(name).Keys)
            {
                var definition = added.GetChildDictionary(name, id);
                // Turns New/Store/gem into Store/gem. For an id that exists nothing is added, but
                // its definition still moves; when Add fails the definition is dropped.
                if (database.Contains(id) || Add(database, id, definition))
                    dict.CreateChildDictionary(name)[id] = definition.MergeDictionary(dict.GetChildDictionary(name, id));
            }
        }
    }

    /// <summary>Adds an item. Its class name comes from outside, and can only choose among the database's own kinds.</summary>
    static bool Add(IEngineItemDatabase database, string id, ObjectDictionary definition)
    {
        var type = database.GenericItemType;
        if (definition.Get("_ItemClass", "") is { Length: > 0 } name)
            type = Array.Find(
                type.Assembly.GetTypes(),
                kind => (kind.Name == name || kind.FullName == name) && kind.IsAssignableTo(database.GenericItemType)
            );
        // Null when no kind has the given name. An abstract kind cannot be created, so a new
        // expirable needs a class name such as "DurationItem".
        if (type is not { IsAbstract: false })
            return false;
        var (item, after) = ((Item)TypeDescription.Of(type).Create(), definition.Get<string>("_After"));
        // Set before Insert, which reads the ID; Item keeps the first name that it reads there.
        item.AssetName = id;
        database.Insert(item, after);
        item.RuntimeInitialize(after);
        return true;
    }
}
