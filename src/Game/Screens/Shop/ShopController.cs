using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

/// The tackle shop: shelves of gear, and all about the piece that was picked up.
public sealed class ShopController : OverlaySceneController
{
    public const string SceneName = "ShopHome";
    public const string LoadedNotification = "ShopSceneLoaded";
    public const string ItemPurchasedNotification = "ShopItemPurchased";
    public const string SourceKey = "source";
    public const string ItemKey = "item";
    public const string DefaultPageKey = "default";
    const string FundsPage = "funds";

    static readonly (ShopPage Page, string Name, Sprite Icon)[] Pages =
    [
        (ShopPage.Lures, "Lures", Icons.Lure),
        (ShopPage.Rods, "Rods", Icons.Rod),
        (ShopPage.Reels, "Reels", Icons.Reel),
        (ShopPage.Lines, "Lines", Icons.Line),
        (ShopPage.Silver, "Silver", Icons.Money),
    ];

    readonly ToggleGroup choice = new();
    readonly Column tabs = new(14)
    {
        At = Place.TopLeft(48, 156),
        Width = 240,
        Align = Align.Stretch,
    };
    readonly Grid shelf = new(4, 18) { Padding = (8, 14) };
    readonly ScrollView scroll;
    readonly WareDetails details;
    GearShop shop = null!;
    string source = "";
    ShopPage page;
    string? picked;

    public ShopController()
    {
        scroll = new ScrollView(shelf) { At = Place.FillLeft(new Edges(314, 136, 0, 0)), Width = 1062 };
        details = new WareDetails(Buy);
    }

    public override string NotificationName => LoadedNotification;
    public override bool CanOpenShop => true;

    public static void Build(Scene scene) => scene.Add(new SceneObject("Controller", new ShopController()));

    public static SceneRequest Request(string source, IStoreItem? item, bool showFunds) =>
        new(SceneName, LoadedNotification, Settings(source, item, showFunds));

    public static ObjectDictionary Settings(string source, IStoreItem? item, bool showFunds) =>
        new()
        {
            [SourceKey] = source,
            [ItemKey] = item,
            [DefaultPageKey] = showFunds ? FundsPage : null,
        };

    public override void LoadScene(SaveGame? saveGame, ObjectDictionary? userInfo)
    {
        base.LoadScene(saveGame, userInfo);
        source = userInfo.Get(SourceKey, "")!;
        shop = new(SaveGame);
        Choose(userInfo.Get<IStoreItem>(ItemKey), userInfo.Get<string>(DefaultPageKey) == FundsPage);
    }

    void Choose(IStoreItem? item, bool funds) =>
        (page, picked) = (
            funds ? ShopPage.Silver
            : item != null ? GearShop.PageOf(item) ?? ShopPage.Lures
            : ShopPage.Lures,
            item?.ID
        );

    protected override void OnCreate()
    {
        base.OnCreate();
        shop ??= new(SaveGame);
        foreach (var (one, name, icon) in Pages)
            tabs.Add(new Tab(name, icon, choice, () => Open(one)) { Name = name });
        Object.Scene!.Add(
            new Canvas(SceneName)
            {
                Children =
                {
                    new Backdrop(),
                    BottomBar.MakeTitle("Tackle Shop"),
                    new Page(isLong: true) { Children = { tabs, scroll, details } },
                },
            }
        );
        Object.Scene.Add(new SceneObject("Overlay", new Overlay { Owner = this, HasBack = true }));
        Open(page);
    }

    /// For somebody who wants something else while the shop is open.
    public void Show(IStoreItem? item, bool funds)
    {
        Choose(item, funds);
        Open(page);
    }

    void Open(ShopPage next)
    {
        if (page != next)
            picked = null;
        page = next;
        tabs.Children.ElementAt(Array.FindIndex(Pages, entry => entry.Page == next)).Require<Tab>().IsOn = true;
        scroll.Offset = default;
        Refresh();
    }

    void Refresh()
    {
        var wares = shop.GetWares(page);
        var chosen =
            wares.FirstOrDefault(ware => ware.Sale.ID == picked)
            ?? wares.FirstOrDefault(static ware => ware.Status == WareStatus.ForSale)
            ?? wares.FirstOrDefault();
        picked = chosen?.Sale.ID;
        shelf.Fill(wares, static () => new WareCard(), (card, ware) => card.Show(ware, ware == chosen, () => Pick(ware)));
        details.Shown = chosen != null;
        if (chosen != null)
            details.Show(chosen, SaveGame, shop.GetShortage(chosen));
    }

    void Pick(Ware ware)
    {
        picked = ware.Sale.ID;
        Refresh();
    }

    void Buy(Ware ware) =>
        ware
            .Sale.Purchase(SaveGame, source)
            .HandlePurchaseResult(
                SaveGame,
                () =>
                {
                    NotificationCenter.DefaultCenter.PostNotification(ItemPurchasedNotification, this, new() { [ItemKey] = ware.Sale });
                    Refresh();
                    details.Praise();
                },
                Refresh,
                Refresh
            );

    public override void SetSceneContentVisible(bool visible)
    {
        if (visible)
            Refresh();
    }
}
