/*
 * Decides which lures are listed, which one is selected and by which fish they are filtered. Open
 * and Restock build a LureShelf and the sorted allLures; Refresh derives the grid, the summary and
 * the details card from these, ActiveFilter and SelectedLure. ShowSelection adds closing the
 * dropdown and scrolling to that, while a press on a cell takes the shorter way through
 * NewLureSelected. A change in what is owned needs allLures sorted again, because Refresh only
 * filters it.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The lures page: a grid with a filter by fish, and beside it the selected lure.</summary>
public sealed class InventorySelectionController : ShopPage
{
    const float GridWidth = 1046,
        FilterHeight = 76;

    readonly Grid grid = new(4, 18) { Padding = new Edges(8, 18, 8, 36) };
    readonly Grid filterRows = new(3, 12) { Padding = (0, 8) };
    readonly Note summary = new("", 30) { At = Place.TopLeft(470, 34), Wrap = false };
    readonly ScrollView scrollingArea;
    readonly LureDetails details;
    /// <summary>
    /// Null until Open or Restock has run. Both replace it together with allLures, so that the two
    /// describe the same stock.
    /// </summary>
    LureShelf shelf = null!;
    Lure[] allLures = [];

    public InventorySelectionController()
    {
        ActiveFilterRow = new InventoryFilterRow(Face.Blue, Icons.ArrowDown)
        {
            Name = "Filter",
            At = Place.TopLeft(8, 14),
            Size = new(440, FilterHeight),
            Pressed = ToggleDropdown,
        };
        scrollingArea = new ScrollView(grid) { At = Place.FillLeft(new Edges(0, FilterHeight + 30, 0, 0)), Width = GridWidth };
        Dropdown = new Panel
        {
            At = Place.FillLeft(new Edges(0, FilterHeight + 34, 0, 30)),
            Width = GridWidth,
            Padding = (24, 14),
            Opacity = 1,
            Shown = false,
        };
        Dropdown.Add(new ScrollView(filterRows) { At = Place.Fill(new Edges(24, 14, 24, 14)) });
        Children.Add([ActiveFilterRow, summary, scrollingArea, details = new LureDetails(BuyPresed, Use), Dropdown]);
    }

    public InventoryFilterRow ActiveFilterRow { get; }
    public Panel Dropdown { get; }
    public Button BuyButton => details.BuyButton;
    public Button UseButton => details.UseButton;

    /// <summary>The fish by which the lures are filtered; null for all lures.</summary>
    public Fish? ActiveFilter { get; private set; }
    public Lure? SelectedLure { get; private set; }

    public IEnumerable<InventorySelectionInstance> Cells => grid.Object.GetAllBelow<InventorySelectionInstance>(includeInactive: false);

    SaveGame SaveGame => Visit.SaveGame;

    /// <summary>The fish to filter by: those of this lake, or on land all.</summary>
    IEnumerable<Fish> FishToChooseFrom =>
        Visit.CurrentGame?.Location.GetFishInLocation().Select(id => VeveduZoz.Instance.Fish.Get(id)).OfType<Fish>()
        ?? VeveduZoz.Instance.Fish;

    /// <summary>Fills a hidden page while a place is loading, because the first one takes three times as long as all others.</summary>
    public static void Rehearse(ShopVisit visit, HalvikStoreItemBundle[] items) =>
        new InventorySelectionController { Visit = visit }.Restock(items);

    /// <summary>
    /// An item that was asked for wins over the saved filter: if it does not tempt that fish, the
    /// filter is dropped on this page but stays saved. Without such an item the first lure that
    /// suits the filter is selected.
    /// </summary>
    protected override void Open(IStoreItem? selectedItem)
    {
        shelf = new LureShelf(SaveGame, Items);
        allLures = shelf.Sorted();
        SelectedLure = VeveduZoz.Instance.Inventory.Get<Lure>(selectedItem?.PrimaryInventoryItem);
        // Null, and so all lures, when the saved fish is not among those to choose from here.
        ActiveFilter = FishToChooseFrom.FirstOrDefault(fish => fish.ID == SaveGame.PreferencesData.LastSelectedFish);
        if (SelectedLure == null)
            SelectedLure = shelf.Lures.FirstOrDefault(lure => LureShelf.Tempts(lure, ActiveFilter));
        else if (!LureShelf.Tempts(SelectedLure, ActiveFilter))
            ActiveFilter = null;
        ShowSelection();
    }

    public override void Restock(HalvikStoreItemBundle[] items)
    {
        shelf = new LureShelf(SaveGame, items);
        allLures = shelf.Sorted();
        // Looked up again by ID, as a replaced catalogue may hold new objects and the grid
        // compares lures with ==.
        SelectedLure = VeveduZoz.Instance.Inventory.Get<Lure>(SelectedLure?.ID);
        ActiveFilter = VeveduZoz.Instance.Fish.Get(ActiveFilter?.ID);
        base.Restock(items);
    }

    void ShowSelection()
    {
        (Dropdown.Shown, scrollingArea.Shown) = (false, true);
        // Comes before the scrolling and the report, because it may change SelectedLure.
        Refresh();
        ScrollTo(scrollingArea, Cells.FirstOrDefault(cell => cell.DisplayedItem == SelectedLure), margin: 18);
        if (SelectedLure != null)
            AnalyticsEvents.LureSelected(SelectedLure.ID);
    }

    public override void Refresh()
    {
        Lure[] lures = [.. allLures.Where(lure => LureShelf.Tempts(lure, ActiveFilter))];
        // A filter can hide the selected lure. The first one listed then takes its place, or null
        // when none is listed, which empties the card.
        if (!lures.Contains(SelectedLure))
            SelectedLure = lures.FirstOrDefault();
        grid.Fill(
            lures,
            () => new InventorySelectionInstance(NewLureSelected),
            (cell, lure) => cell.SetItem(Visit, shelf, lure, lure == SelectedLure)
        );
        ActiveFilterRow.Initialize(ActiveFilter);
        summary.Value = (ActiveFilter, lures.Length) switch
        {
            (null, _) => "Choose a fish to see what it bites on",
            (_, 0) => "Nothing on the shelf tempts it",
            (_, 1) => "One lure tempts it",
            (_, var count) => $"{count} lures tempt it",
        };
        details.Show(Visit, shelf, SelectedLure, FishToChooseFrom, ActiveFilter);
    }

    /// <summary>
    /// Moves the mark and updates the card only. The list stays the same, so the grid is not filled
    /// again.
    /// </summary>
    public void NewLureSelected(Lure lure)
    {
        SelectedLure = lure;
        foreach (var cell in Cells)
            cell.SetSelected(cell.DisplayedItem == lure);
        details.Show(Visit, shelf, lure, FishToChooseFrom, ActiveFilter);
        AnalyticsEvents.LureSelected(lure.ID);
        SaveGame.Tutorials.Step(TutorialStep.ChooseLure, lure);
    }

    /// <summary>
    /// Swaps the two, so that the dropdown takes the place of the grid and gives it back. The rows
    /// are filled on each call, so that the orange one matches ActiveFilter.
    /// </summary>
    public void ToggleDropdown()
    {
        (Dropdown.Shown, scrollingArea.Shown) = (scrollingArea.Shown, Dropdown.Shown);
        filterRows.Fill(
            FishToChooseFrom.Prepend(null),
            static () => new InventoryFilterRow(Face.Cream) { Height = 84 },
            (row, fish) =>
            {
                row.Initialize(fish);
                (row.Face, row.Pressed) = (fish == ActiveFilter ? Face.Orange : Face.Cream, () => ApplyFilter(fish));
            }
        );
        SaveGame.Tutorials.Step(TutorialStep.OpenLureFilter);
    }

    /// <summary>
    /// Saves the fish by its ID, by which Open looks for it on a later visit.
    /// </summary>
    public void ApplyFilter(Fish? filter)
    {
        (ActiveFilter, SaveGame.PreferencesData.LastSelectedFish) = (filter, filter?.ID ?? "");
        ShowSelection();
        SaveGame.Tutorials.Step(TutorialStep.ChooseLureFilter);
    }

    /// <summary>Buys the selected lure. One that is new to the player moves up among the owned ones.</summary>
    public void BuyPresed()
    {
        if (SelectedLure is not { } lure || shelf.SellerOf(lure) is not { } seller)
            return;
        // During the purchase lesson no lure but the lesson's own can be bought.
        if (SaveGame.Tutorials.IsActiveTutorial(TutorialName.ShopPurchase) && seller.ID != TutorialManager.LessonLureID)
        {
            EngineLog.Write(LogLevel.Assertion, "Trying to buy a lure during the tutorial that isn't the Slate Fin");
            return;
        }
        // Read before buying, as the callback has to tell a first purchase from a refill.
        var wasOwned = shelf.Owns(lure);
        Visit.Buy(
            seller,
            this,
            () =>
            {
                // The page may be gone by the time the purchase ends.
                if (!this.Exists())
                    return;
                ShopDisplayItem.Praise(details.SelectedPreview);
                if (wasOwned)
                    return;
                // Owns now holds for this lure, so the old order is out of date. ShowSelection
                // then scrolls to its new place.
                allLures = shelf.Sorted();
                ShowSelection();
            }
        );
    }

    public void Use()
    {
        // Without a tackle box there is nothing to put the lure into, so the shop stays open.
        if (SelectedLure is not { } lure || Visit.TackleBox is not { } box)
            return;
        box.Choose(lure);
        SaveGame.Tutorials.Step(TutorialStep.UseLure, lure);
        ShopVisit.Leave();
    }
}
