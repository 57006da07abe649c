/*
 * Shows currency packs as cards in a row that scrolls sideways. For counts the items of a tag and
 * picks the page: four give one row of large cards, five give ShopPageTwoRows with small ones. The
 * inherited Initialize stores visit and items before it calls Open, which refreshes and scrolls;
 * Restock refreshes too. A refresh runs through FillContent, the step that the page with two rows
 * overrides, and sets up each card through ShopDisplayItemPack.Initialize.
 */
using System.Globalization;
using Vantor;
using Vantor.Config;
using Vantor.Engine.Interface;
using Vantor.Saving;

namespace Halvik;

/// <summary>Packs of silver or of pearls, side by side.</summary>
public class ShopPageFunds : ShopPage
{
    /// <summary>The most packs that fit into a row.</summary>
    const int MostInOneRow = 4;

    readonly Row content = new(24) { Padding = (10, 30) };
    readonly ScrollView scroll;
    readonly Pill storeError = new("", Icons.Warning, Palette.Cream, Palette.Ink, 56) { At = Place.Top(836) };
    /// <summary>
    /// Kept after Open so that a later Refresh marks the same pack. Cards compare IDs, so the mark
    /// survives a Restock with other item objects.
    /// </summary>
    IStoreItem? selected;

    public ShopPageFunds() =>
        Children.Add([scroll = new ScrollView(content, sideways: true) { At = Place.Top(0), Size = new(PageWidth, 860) }, storeError]);

    /// <summary>The page for a tag, with small cards when there are many items.</summary>
    public static ShopPageFunds For(string tag) =>
        VeveduZoz.Instance.Store.GetItems(tag).Length > MostInOneRow ? new ShopPageTwoRows() : new ShopPageFunds();

    protected override void Open(IStoreItem? selectedItem)
    {
        // The order matters: the cards read the selection while they are filled, and the scroll
        // then looks for the card that was marked. If none is, ScrollTo gets null and goes back to
        // the beginning.
        selected = selectedItem;
        Refresh();
        ScrollTo(scroll, content.Object.GetAllBelow<Card>(includeInactive: false).FirstOrDefault(static card => card.Selected));
    }

    public override void Refresh()
    {
        storeError.Text.Value = $"The store is closed: {IAP.ProductListError}.";
        // Needs both a list error and an invalid product on this page. Items without a product
        // give null here and don't count, so a page of nothing else stays without the warning.
        storeError.Shown =
            IAP.ProductListError != null && Items.Any(static item => item.Product?.Validity == InAppPurchaseValidity.Invalid);
        FillContent(content);
    }

    protected virtual void FillContent(Row row) => FillWithCards(row, Items, isSmall: false);

    protected void FillWithCards(Widget parent, IEnumerable<HalvikStoreItemBundle> items, bool isSmall) =>
        parent.Fill(
            items,
            () => new PackCard(isSmall),
            (card, item) =>
            {
                card.Selected = item.ID == selected?.ID;
                card.Item.Initialize(Visit, item);
            }
        );

    sealed class PackCard : Card
    {
        public PackCard(bool isSmall)
        {
            (Padding, Radius) = (0, 32);
            Children.Add(Item = new(isSmall));
        }

        public ShopDisplayItemPack Item { get; }
    }
}

/// <summary>Small cards in columns of two, for more packs than one row has room for.</summary>
public sealed class ShopPageTwoRows : ShopPageFunds
{
    protected override void FillContent(Row row)
    {
        row.Align = Align.Start;
        // Five packs make columns of 2, 2 and 1, so the order runs down each column first.
        row.Fill(Items.Chunk(2), static () => new Column(28), (column, pair) => FillWithCards(column, pair, isSmall: true));
    }
}

/// <summary>A pack of currency, or any other bundle that needs no more than a card.</summary>
public sealed class ShopDisplayItemPack : ShopDisplayItem
{
    const float Inner = 320;

    readonly Price amount;
    readonly Text quantity = new("", 32, Font.Bold)
    {
        Width = Inner,
        Wrap = false,
        ShrinkToFit = true,
    };
    readonly Note description = new("", 30) { Width = Inner };
    /// <summary>
    /// Sits in the same place as Banner, so Initialize shows it only for an item without a banner.
    /// </summary>
    readonly Sticker popularSticker = new("Popular", Face.Gold, 26) { At = Place.On(.5f, 1, 0, -6) };

    public ShopDisplayItemPack(bool isSmall)
        : base(isSmall ? 2 : 10, isSmall ? 36 : 42, isSmall ? 72 : 96)
    {
        // Two small cards and the gap between them take 384 + 28 + 384 = 796, which fits the
        // scroll view's height of 860.
        var pictureHeight = isSmall ? 112 : 290;
        (Padding, Height) = (new Edges(22, 22, 22, isSmall ? 26 : 34), isSmall ? 384 : 776);
        (Title.Width, BuyButton.Width, Image.Size) = (Inner, Inner, new(pictureHeight * .83f));
        (amount, description.Shown) = (new(Icons.Silver, "", isSmall ? 44 : 72), !isSmall);
        Children.Add([
            new Inset(0)
            {
                Colour = Palette.PictureCell,
                Size = new(Inner, pictureHeight),
                Padding = 0,
                Children = { Image },
            },
            Title,
            amount,
            quantity,
            description,
            new Row(0) { Grow = 1 },
            BuyButton,
            Banner,
            popularSticker,
        ]);
    }

    public override void Initialize(ShopVisit visit, HalvikStoreItemBundle item)
    {
        base.Initialize(visit, item);
        // A bundle without premium currency counts as basic, even one that holds no currency at
        // all; the amount is then hidden if the gain is 0.
        var type = item.Contents.GetPremiumCurrency() != null ? CurrencyType.Premium : CurrencyType.Basic;
        var gain = CurrencyPacks.AmountOf(item, visit.SaveGame, type);
        amount.Shown = gain > 0;
        (amount.Icon.Sprite, amount.Amount.Colour) =
            type == CurrencyType.Premium ? (Icons.Pearls, Palette.PearlInk) : (Icons.Silver, Palette.CoinInk);
        amount.Amount.Value = gain.ToString("N0", CultureInfo.CurrentCulture);
        quantity.Value = item.Contents.IsValid(visit.SaveGame) ? item.QuantityDescription ?? "" : "No room for it in your jar";
        // Compares with the formatted amount, so a quantity of "500" beside a gain of 500 is left
        // out, while "500 pearls" is shown.
        quantity.Shown = quantity.Value != "" && quantity.Value != amount.Amount.Value;
        description.Value = item.Description.Trim();
        popularSticker.Shown = item.Popular && !item.ShowBanner;
    }
}
