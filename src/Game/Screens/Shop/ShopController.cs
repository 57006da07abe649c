using Vantor.Config;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>The tackle shop: a stack of pages. Back goes one page down, and from the last one out of the shop.</summary>
public sealed class ShopController : OverlaySceneController
{
    public const string SceneName = "ShopHome";
    public const string LoadedNotification = "ShopSceneLoaded";
    public const string CurrentGameKey = "game",
        SourceKey = "source",
        DisplayedItemKey = "item",
        DefaultShowKey = "default";
    public const string DefaultShowFunds = "funds",
        DefaultShowOffers = "offers";
    public const string OfferwallAdPointName = "offerwall",
        ArbitraryVideoAdPointName = "arbitrary";

    /// <summary>Source of the shop that the guide opens for a player in need of tackle.</summary>
    public const string HelpSource = "remindertutorial";
    const string NewUserBundleID = "newUserBundle";

    /// <summary>A page that sells the store items of a tag, with its tab and the step that it reports to the tutorials.</summary>
    sealed record Department(string Tag, ShopPage Page, Tab Tab, TutorialStep Step);

    readonly Group counter = new() { At = Place.Fill() };
    readonly Column tabs = new(14)
    {
        At = Place.TopLeft(48, 156),
        Width = 240,
        Align = Align.Stretch,
        Shown = false,
    };
    readonly List<Department> departments = [];
    readonly List<Widget> displayedPages = [];
    ShopVisit visit = null!;
    IStoreItem? itemToDisplayOnStart;
    string defaultPageToShow = "";

    public string Source { get; private set; } = "Shop";

    /// <summary>The outing; null on land, where nothing can be put into use.</summary>
    public Game? CurrentGame { get; private set; }

    public Widget Home { get; private set; } = null!;
    public Widget FundsMenu { get; private set; } = null!;
    public InventorySelectionController Lures { get; } = new();
    public ShopPage Rods { get; } = new ShopPageRods();
    public ShopPage Line { get; } = new ShopPageFishingLine();
    public ShopPage BasicFunds { get; } = ShopPageFunds.For(CurrencyPacks.BasicTag);
    public ShopPage PremiumFunds { get; } = ShopPageFunds.For(CurrencyPacks.PremiumTag);

    /// <summary>
    /// The page for items of no department. It stays hidden, because licences, unlocks and the like are sold where they are
    /// needed.
    /// </summary>
    public ShopPage Other { get; } = new ShopPageTwoRows();
    public Widget ActivePage { get; private set; } = null!;

    public override string NotificationName => LoadedNotification;

    public static void Build(Scene scene) => scene.Add(new SceneObject("Controller", new ShopController()));

    /// <summary>The request for the shop. The default page is `DefaultShowFunds`, `DefaultShowOffers` or none.</summary>
    public static SceneRequest Request(Game? game, string source, IStoreItem? item = null, string? defaultPage = null) =>
        new(
            SceneName,
            LoadedNotification,
            new()
            {
                [CurrentGameKey] = game,
                [SourceKey] = source,
                [DisplayedItemKey] = item,
                [DefaultShowKey] = defaultPage,
            }
        );

    public override void LoadScene(SaveGame? saveGame, ObjectDictionary? userInfo)
    {
        base.LoadScene(saveGame, userInfo);
        CurrentGame = userInfo.Get<Game>(CurrentGameKey) ?? CurrentGame;
        Source = userInfo.Get<string>(SourceKey) ?? Source;
        itemToDisplayOnStart = userInfo.Get<IStoreItem>(DisplayedItemKey);
        defaultPageToShow = userInfo.Get<string>(DefaultShowKey) ?? "";
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        visit = new ShopVisit(SaveGame, CurrentGame, Source, counter);
        BuildPages();
        AdManager.Instance.EnsureIncentivizedInterstitialLoading(OfferwallAdPointName);
        var notifications = NotificationCenter.DefaultCenter;
        notifications.AddObserver(OfferwallDismissed, IronSourceManager.OfferWallClosedNotification);
        notifications.AddObserver(OfferwallFailed, IronSourceManager.OfferWallFailedNotification);
        notifications.AddObserver(StockChanged, ShopDisplayItem.ShopItemPurchasedNotification);
        notifications.AddObserver(StockChanged, InAppPurchase.ProductLoadedNotification);
        notifications.AddObserver(CatalogueChanged, ConfigurationFileLoader<VeveduZoz>.LoadedNotification);
    }

    /// <summary>Fills the pages, a frame after they were built, as both together would take too long.</summary>
    protected override void OnStart()
    {
        SaveGame.Tutorials.Step(TutorialStep.ShopDisplayed, itemToDisplayOnStart);
        Show(itemToDisplayOnStart, defaultPageToShow);
        if (displayedPages.Count == 0)
            displayedPages.Add(ActivePage);
        OfferNewUserBundle();
        if (!SaveGame.Tutorials.HasSeenTutorial(Tutorial.HowToShop))
            ShowLures();
    }

    protected override void OnDestroy() => NotificationCenter.DefaultCenter.RemoveObserver(this);

    void BuildPages()
    {
        Add("lure", Lures, "Lures", Icons.Lure, TutorialStep.LuresDisplayed);
        Add("rod", Rods, "Rods", Icons.Rod, TutorialStep.RodsDisplayed);
        Add("line", Line, "Lines", Icons.Line, TutorialStep.LinesDisplayed);
        Add(CurrencyPacks.BasicTag, BasicFunds, "Silver", Icons.Silver, TutorialStep.FundsDisplayed);
        Add(CurrencyPacks.PremiumTag, PremiumFunds, "Pearls", Icons.Pearls, TutorialStep.FundsDisplayed);
        (Home, FundsMenu) = (ShopMenus.Home(this), ShopMenus.Funds(this));
        (ActivePage, FundsMenu.Shown) = (Home, false);
        counter.Children.Add([tabs, Home, FundsMenu, Other]);
        Object.Scene!.Add(
            new Canvas(SceneName)
            {
                Children =
                {
                    new Backdrop(),
                    BottomBar.MakeTitle("Tackle Shop"),
                    new Page(isLong: true) { counter },
                },
            }
        );
        Object.Scene.Add(new SceneObject("Overlay", new Overlay { Owner = this, HasBack = true }));

        void Add(string tag, ShopPage page, string name, Sprite icon, TutorialStep step)
        {
            var tab = new Tab(name, icon) { Name = name, Changed = _ => TurnTo(page) };
            departments.Add(new(tag, page, tab, step));
            tabs.Add(tab);
            counter.Add(page);
        }
    }

    /// <summary>Shows an item or a page, when the shop opens or while it is open.</summary>
    public void Show(IStoreItem? item, string? defaultPage)
    {
        if (defaultPage == DefaultShowFunds)
            ShowFunds();
        else if (defaultPage == DefaultShowOffers)
            ShowOffers();
        else
            ShowItem(item);
    }

    /// <summary>Shows the page of an item. One that is only tagged "currency" is shown when the player opens a currency page.</summary>
    public void ShowItem(IStoreItem? toDisplay)
    {
        itemToDisplayOnStart = toDisplay;
        if (toDisplay == null)
            return;
        foreach (var tag in toDisplay.Tags)
            AnalyticsEvents.StoreCategorySelected(tag);
        (string Tag, Action Show)[] ways =
        [
            (CurrencyPacks.BasicTag, ShowBasicFunds),
            (CurrencyPacks.PremiumTag, ShowPremiumFunds),
            ("currency", ShowFunds),
            ("lure", ShowLures),
            ("rod", ShowRods),
            ("reel", ShowRods),
            ("line", ShowLines),
        ];
        (Array.Find(ways, way => toDisplay.HasTag(way.Tag)).Show ?? ShowOther).Invoke();
    }

    /// <summary>Does nothing, since the page `Other` stays hidden.</summary>
    public void ShowOther() { }

    public void ShowLures() => ShowDepartment(Lures);

    public void ShowRods() => ShowDepartment(Rods);

    public void ShowLines() => ShowDepartment(Line);

    public void ShowBasicFunds() => ShowDepartment(BasicFunds);

    public void ShowPremiumFunds() => ShowDepartment(PremiumFunds);

    public void ShowFunds()
    {
        SwitchToPage(FundsMenu);
        SaveGame.Tutorials.Step(TutorialStep.FundsDisplayed);
    }

    public void ShowOffers() => IronSourceManager.ShowOfferWall();

    public void ShowArbitraryIncentivizedVideo() =>
        new AppIncentivizedVideoLoader(ArbitraryVideoAdPointName, () => VideoPearls.Give(SaveGame, "ArbitraryAd")).LoadVideo();

    /// <summary>
    /// Shows the page of a tab. It takes the place of a page on which the shop opened, so that one step back leads out of the shop
    /// again.
    /// </summary>
    void TurnTo(ShopPage page)
    {
        ShowDepartment(page);
        if (displayedPages[0] is ShopPage)
            displayedPages.RemoveRange(0, displayedPages.Count - 1);
    }

    void ShowDepartment(ShopPage page)
    {
        var department = departments.Single(one => one.Page == page);
        var hasSwitched = SwitchToPage(page);
        if (hasSwitched)
        {
            page.Initialize(visit, WaresOf(department), itemToDisplayOnStart);
            itemToDisplayOnStart = null;
        }
        if (hasSwitched || page != Lures)
            SaveGame.Tutorials.Step(department.Step);
    }

    HalvikStoreItemBundle[] WaresOf(Department department) => WaresOf(department.Tag, SaveGame);

    static HalvikStoreItemBundle[] WaresOf(string tag, SaveGame saveGame) =>
        [.. VeveduZoz.Instance.Store.GetItems(tag).OfType<HalvikStoreItemBundle>().Where(item => !item.GetHidden(saveGame))];

    /// <summary>Builds the lures page once while a place is loading, so that opening it later makes no frame late.</summary>
    public static void Rehearse(SaveGame saveGame, Game game) =>
        InventorySelectionController.Rehearse(new ShopVisit(saveGame, game, "", new Group()), WaresOf("lure", saveGame));

    /// <summary>Shows a page; one that is on the stack already is gone back to. False when it is shown already.</summary>
    bool SwitchToPage(Widget page)
    {
        tabs.Shown = page is ShopPage;
        foreach (var department in departments)
            department.Tab.SetSilently(department.Page == page);
        if (page == ActivePage)
            return false;
        ActivePage.Shown = false;
        (ActivePage, page.Shown) = (page, true);
        if (displayedPages.IndexOf(page) is >= 0 and var at)
            displayedPages.RemoveRange(at, displayedPages.Count - at);
        displayedPages.Add(page);
        return true;
    }

    /// <summary>Closes the shop from whichever page, unless a lesson needs it.</summary>
    public void Leave()
    {
        displayedPages.RemoveRange(0, displayedPages.Count - 1);
        EscapePressed();
    }

    public override void EscapePressed()
    {
        if (SaveGame.Tutorials.ActiveTutorial.Exists())
            return;
        if (displayedPages is [.., var below, _])
        {
            SwitchToPage(below);
            RefreshPage();
        }
        else
        {
            base.EscapePressed();
        }
    }

    /// <summary>
    /// Offers the bundle for new players once, or again when its purchase failed or was cancelled. It waits for another visit when the
    /// guide has just asked the player to buy something else.
    /// </summary>
    void OfferNewUserBundle()
    {
        var tutorials = SaveGame.Tutorials;
        if (Source == HelpSource || tutorials.ActiveTutorial.Exists() || tutorials.HasSeenTutorial(Tutorial.NewUserBundle))
            return;
        if (
            VeveduZoz.Instance.Store.Get<StoreItem>(NewUserBundleID)
                is not { DisplayPrice: { } price, Product: not { Validity: InAppPurchaseValidity.Invalid } } bundle
            || !bundle.CanPurchase(SaveGame)
        )
            return;
        AnalyticsEvents.OfferPresented(bundle.ID, bundle.Name, NewUserBundleID);
        var offer = new PrefabDialogMessage(
            "StoreOfferDialog",
            made =>
            {
                var dialog = made.Require<Dialog>();
                (dialog.TitleText, dialog.Buttons[0].Label) = (bundle.Name ?? "", price);
            }
        );
        MessageQueueManager.Instance.GameMessages.QueueMessage(offer, Decide);

        void Decide(MessageQueue.MessageResult answer)
        {
            ZAZDialog.MakeZAZSay(null);
            if (answer.Result == DialogResult.Yes)
                bundle.Purchase(SaveGame, Source).HandlePurchaseResult(SaveGame, MarkSeen, null, null);
            else
                MarkSeen();
        }

        void MarkSeen()
        {
            tutorials.SetHasSeenTutorial(Tutorial.NewUserBundle, true);
            RefreshPage();
        }
    }

    void OfferwallDismissed(Notification notification) => SaveGame.Tutorials.Step(TutorialStep.DismissedOfferwall);

    void OfferwallFailed(Notification notification) =>
        MessageQueueManager.Instance.GameMessages.QueueAlert("Sorry! Offers not available offline.", "Alert");

    void StockChanged(Notification notification) => RefreshPage();

    /// <summary>Fills all pages anew when the catalogue was replaced, also those that Back leads to.</summary>
    void CatalogueChanged(Notification notification)
    {
        foreach (var department in departments.Where(department => displayedPages.Contains(department.Page)))
            department.Page.Restock(WaresOf(department));
    }

    /// <summary>Refreshes the page when an overlay scene has closed, as a new level may have opened more items.</summary>
    public override void SetSceneContentVisible(bool visible)
    {
        if (visible)
            RefreshPage();
    }

    void RefreshPage()
    {
        if (ActivePage is ShopPage page && page.Exists())
            page.Refresh();
    }
}
