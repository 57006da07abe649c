/*
 * Describes what a shop entry gives and what it costs. A Product means that the platform's store
 * takes the payment; without one the price is an amount of Currency, worked out from PriceString.
 * Purchase gathers the goods into one award and leaves the transaction to StoreItemHandler, which
 * gets the price and the unlock check as functions. Other items find their sellers through
 * SellersOf, and the database also finds entries by tag.
 */
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Config.Engine;

/// <summary>An entry of the shop whose goods are other assets. It is never hidden.</summary>
public sealed class StoreItem : Item, IStoreItem
{
    public sealed class CurrencyAmount
    {
        public CurrencyType Currency;
        public SecureValue Amount = 0;
    }

    public InAppPurchase? Product;

    /// <summary>The price as it is shown: an expression, in which "item" is this one, or any other text as it stands.</summary>
    public string PriceString = "";
    public CurrencyType Currency;
    public string[] Tags = [];
    public SerializableExpression Available = new();
    public List<InventoryItem?> Inventory = [];
    public List<ExpirableItem?> Expirables = [];
    public List<CurrencyAmount> Currencies = [];
    public string? QuantityDescription;

    (string Text, IEvaluatorExpression<double>? Expression) compiled = ("", null);

    /// <summary>
    /// Parses PriceString again only when its text has changed, for instance by remote values. Text
    /// that does not parse is remembered with null, so it is not tried at each read. The empty text
    /// matches the initial state and is never parsed.
    /// </summary>
    IEvaluatorExpression<double>? PriceExpression
    {
        get
        {
            if (Product == null && compiled.Text != PriceString)
                compiled = (
                    PriceString,
                    ExpressionParser.ParseInfixToExpression(PriceString, logErrors: false) as IEvaluatorExpression<double>
                );
            return compiled.Expression;
        }
    }

    public int Price
    {
        get
        {
            var context = new EvaluatorVariables();
            context.SetContextValue("item", this);
            // Evaluated at each read, since the variables may change. The cast cuts off fractions,
            // so 9.9 gives 9; without an expression the price is -1.
            return (int)(PriceExpression?.GetValue(context) ?? -1);
        }
    }

    /// <summary>
    /// The store's price comes first, then text that is no expression, as it stands, and last the
    /// amount in Currency. An empty PriceString has the price -1, which is shown as 0.
    /// </summary>
    public string? DisplayPrice =>
        Product != null ? Product.Price
        : PriceExpression == null && PriceString != "" ? PriceString
        : Currency.ToString(Math.Max(0, Price), shortStr: false);

    public CurrencyType? VirtualCurrency => Product == null ? Currency : null;
    /// <summary>
    /// Looks at the first slot only: null when the list is empty or that slot is.
    /// </summary>
    public string? PrimaryInventoryItem => Inventory.FirstOrDefault()?.ID;
    IInAppPurchase? IStoreItem.Product => Product;
    string[] IStoreItem.Tags => Tags;

    public bool IncludesItem(IInventoryItem item) => Inventory.Contains(item);

    public bool IncludesExpirable(IExpirableItem item) => Expirables.Contains(item);

    public bool IsAvailable(ISaveGameBase? saveGame) => GetUnlocked(saveGame);

    /// <summary>
    /// An entry without a condition is unlocked; otherwise any result but 0 unlocks it.
    /// </summary>
    public bool GetUnlocked(ISaveGameBase? saveGame, EvaluatorVariables? context = null) =>
        Available.IsEmpty || Available.GetValue<int>(File.StoreItem.CreateSaveGameContext(saveGame, context)) != 0;

    public bool GetHidden(ISaveGameBase? saveGame, EvaluatorVariables? context = null) => false;

    /// <summary>
    /// The balance says nothing about a Product, which is paid for outside the game.
    /// </summary>
    public bool IsAffordable(ISaveGameBase saveGame) => Product != null || saveGame.Currency.GetCurrency(Currency).DisplayBalance >= Price;

    public bool CanPurchase(ISaveGameBase saveGame, EvaluatorVariables? context = null) =>
        IsAffordable(saveGame) && GetUnlocked(saveGame, context);

    public IPurchaseResult Purchase(
        ISaveGameBase game,
        string? location,
        int quantity = 1,
        EvaluatorVariables? context = null,
        bool restoring = false
    )
    {
        // OfType drops empty slots. Each slot gives one piece, so an item that is listed twice is
        // given twice.
        var goods = new AwardData()
            .AddRange(Inventory.OfType<IItem>().Select(static item => new AwardEntryInventory(item.ID, 1)))
            .AddRange(Expirables.OfType<IItem>().Select(static item => new AwardEntryExpirable(item.ID)))
            .AddRange(Currencies.Select(static money => new AwardEntryCurrency(money.Currency, money.Amount)));
        // Price is passed as a function, so it is evaluated when the handler asks for it.
        return new StoreItemHandler(this, goods, () => Price, GetUnlocked).Purchase(game, location, quantity, context, restoring);
    }

    /// <summary>
    /// Gives ids in the order of the store, and an empty array while there is no configuration.
    /// </summary>
    internal static string[] SellersOf(Func<StoreItem, bool> fits) =>
        [.. ConfigManager.Instance.App?.Store.OfType<StoreItem>().Where(fits).Select(static seller => seller.ID) ?? []];
}

public sealed class StoreItemDatabase : ItemDatabase<IStoreItem, StoreItem>, IStoreItemDatabase
{
    /// <summary>
    /// Filled by GetItems at the first request for a tag; a tag without items is kept too, as an
    /// empty array.
    /// </summary>
    readonly Dictionary<string, StoreItem[]> byTag = [];

    /// <summary>The store items with a tag. Every caller gets the same array: never change it.</summary>
    public StoreItem[] GetItems(string tag) =>
        byTag[tag] = byTag.GetValueOrDefault(tag) ?? [.. Items.OfType<StoreItem>().Where(item => item.HasTag(tag))];
}
