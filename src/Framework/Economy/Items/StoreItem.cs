using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Config.File;

/// <summary>An entry of the shop, paid in a virtual currency or through the platform's store.</summary>
public abstract class StoreItem : Item, IStoreItem
{
    readonly EvaluatorFunc<double>? priceFunction;
    readonly string? displayPrice;

    public CurrencyType? VirtualCurrency { get; }
    public IInAppPurchase? Product { get; }
    public string[] Tags { get; }

    /// <summary>The name of the configuration value with the item's rule.</summary>
    public string UnlockedVariable => $"StoreItem.{ID}.Unlocked";
    public string HiddenVariable => $"StoreItem.{ID}.Hidden";

    protected StoreItem(IAppConfiguration config, ItemSource source, int sortOrder)
        : base(source, sortOrder)
    {
        Tags = (source.GetList("tags", ',') ?? throw new ArgumentException($"Store item {ID} has no tags"))
            .Select(tag => tag?.ToString() ?? "")
            .ToArray();
        var price = source.GetText("price") is { Length: > 0 } text ? text : null;
        if (source.GetText("iapID") is { Length: > 0 } productID)
        {
            Product =
                config.InAppPurchases.Get(productID)
                ?? throw new ArgumentException($"Store item ID {ID} ({Name}) has an invalid IAP ID: {productID}");
            displayPrice = price;
        }
        else if (price == null)
        {
            throw new ArgumentException(
                $"Store item ID {ID} ({Name}) has no price and no In App Purchase ID. All items must reference an IAP product, or have a price, even if it is ¢0"
            );
        }
        else if (CurrencyConfiguration.ParseCurrency(price, out var currency, out priceFunction, out var isConstant))
        {
            VirtualCurrency = currency;
            source.NoteExpression("price", CurrencyConfiguration.WithoutSymbol(price));
            if (isConstant)
                displayPrice = PriceText;
        }
        else
        {
            displayPrice = price;
        }
    }

    public int Price => priceFunction == null ? -1 : (int)priceFunction();

    public string? DisplayPrice => displayPrice ?? (Product != null ? Product.Price : PriceText);

    string? PriceText => VirtualCurrency?.ToString(Math.Max(0, Price), shortStr: false);

    public virtual string? PrimaryInventoryItem => null;

    public bool IsAvailable(ISaveGameBase? saveGame) => IsUnlockedByRule(saveGame, null) && !GetHidden(saveGame);

    public virtual bool GetUnlocked(ISaveGameBase? saveGame, EvaluatorVariables? context = null) => IsUnlockedByRule(saveGame, context);

    public virtual bool GetHidden(ISaveGameBase? saveGame, EvaluatorVariables? context = null) =>
        ConfigManager.Instance.App?.GetBoolValue(HiddenVariable, CreateSaveGameContext(saveGame, context), false) ?? false;

    /// <summary>What one item costs now, in the virtual currency.</summary>
    public virtual int UnitPrice => Price;

    public bool IsAffordable(ISaveGameBase saveGame) =>
        VirtualCurrency is not { } currency || saveGame.Currency.GetCurrency(currency).DisplayBalance >= UnitPrice;

    public bool CanPurchase(ISaveGameBase saveGame, EvaluatorVariables? context = null) =>
        IsAffordable(saveGame) && !GetHidden(saveGame, context) && IsUnlockedByRule(saveGame, context);

    public virtual IPurchaseResult Purchase(
        ISaveGameBase game,
        string? location,
        int quantity = 1,
        EvaluatorVariables? context = null,
        bool restoring = false
    ) => new StoreItemHandler(this, Goods, () => UnitPrice, IsUnlockedByRule).Purchase(game, location, quantity, context, restoring);

    /// <summary>What one purchase hands over.</summary>
    protected abstract AwardData Goods { get; }

    /// <summary>Whether the catalogue's rule unlocks the item, whatever it contains.</summary>
    protected virtual bool IsUnlockedByRule(ISaveGameBase? saveGame, EvaluatorVariables? context) =>
        ConfigManager.Instance.App?.GetBoolValue(UnlockedVariable, CreateSaveGameContext(saveGame, context), true) ?? true;

    /// <summary>The context with the save game's values in it; a new one when there is none yet.</summary>
    public static EvaluatorVariables? CreateSaveGameContext(ISaveGameBase? saveGame, EvaluatorVariables? existingContext)
    {
        if (saveGame == null)
            return existingContext;
        existingContext ??= [];
        saveGame.AddToContext(existingContext);
        return existingContext;
    }
}

/// <summary>A store item that hands over an award.</summary>
public class StoreItemBundle : StoreItem
{
    public AwardData Contents { get; }

    /// <summary>A caption that tells how much is in it.</summary>
    public string? QuantityDescription { get; }

    public StoreItemBundle(IAppConfiguration config, ItemSource source, int sortOrder)
        : base(config, source, sortOrder)
    {
        QuantityDescription = source.GetText("quantityDescription");
        Contents = AwardDataParser.Instance.ConstructFromDictionary(source.GetAward("contents"), null) ?? [];
        if (Contents.Count == 0)
            EngineLog.Write(LogLevel.Error, $"Store item bundle {ID} has no contents");
    }

    protected override AwardData Goods => Contents;

    public override string? PrimaryInventoryItem => Contents.GetInventory().FirstOrDefault()?.ItemID;

    public bool IncludesExpirable(IExpirableItem item) => Contents.GetExpirable(item.ID) != null;

    /// <summary>Whether the item can be bought. Also false when the player has no use for the contents.</summary>
    public override bool GetUnlocked(ISaveGameBase? saveGame, EvaluatorVariables? context = null) =>
        (saveGame == null || Contents.IsValid(saveGame)) && base.GetUnlocked(saveGame, context);

    /// <summary>The ids of the store items that fit, in the order of the shop.</summary>
    internal static string[] SellersOf(Func<StoreItemBundle, bool> fits) =>
        ConfigManager.Instance.App?.Store.OfType<StoreItemBundle>().Where(fits).Select(bundle => bundle.ID).ToArray() ?? [];
}

public sealed class StoreItemDatabase : ItemDatabase<IStoreItem, StoreItem>, IStoreItemDatabase
{
    readonly IAppConfiguration config;
    readonly Dictionary<string, StoreItem[]> byTag = [];

    /// <summary>The ids of the bundles that hold an inventory item, by its id; null until somebody asks.</summary>
    Dictionary<string, List<string>>? sellers;

    /// <summary>The classes by "type". The game adds its own before a catalogue is loaded.</summary>
    public static Dictionary<string, Func<IAppConfiguration, ItemSource, int, StoreItem>> Kinds { get; } =
        new() { ["bundle"] = (config, source, index) => new StoreItemBundle(config, source, index) };

    public StoreItemDatabase(List<object?>? itemDefinitions, IAppConfiguration config)
    {
        this.config = config;
        Build(itemDefinitions);
    }

    /// <summary>The ids of the bundles that hold an item, in the order of the shop.</summary>
    internal static string[] SellersOf(IInventoryItem item) =>
        (ConfigManager.Instance.App?.Store as StoreItemDatabase)?.Sellers.GetValueOrDefault(item.ID)?.ToArray() ?? [];

    Dictionary<string, List<string>> Sellers
    {
        get
        {
            if (sellers != null)
                return sellers;
            sellers = [];
            foreach (var bundle in this.OfType<StoreItemBundle>())
            foreach (var itemID in bundle.Contents.GetInventory().Select(static entry => entry.ItemID).Distinct())
                if (sellers.TryGetValue(itemID, out var known))
                    known.Add(bundle.ID);
                else
                    sellers[itemID] = [bundle.ID];
            return sellers;
        }
    }

    /// <summary>The store items with a tag, in the order of the file. Every caller gets the same array: never change it.</summary>
    public StoreItem[] GetItems(string tag)
    {
        if (!byTag.TryGetValue(tag, out var items))
            byTag[tag] = items = [.. this.OfType<StoreItem>().Where(item => item.Tags.Contains(tag)).OrderBy(item => item.SortOrder)];
        return items;
    }

    protected override StoreItem? MakeItem(int index, string? type, ItemSource source) =>
        type != null && Kinds.TryGetValue(type, out var make) ? make(config, source, index) : null;
}
