using Vantor.Config;
using Vantor.Engine.Interface;

/// A page of the shop that sells something, to the right of the tabs.
public abstract class ShopPage : Widget
{
    protected const float PageWidth = 1550;

    protected ShopPage() => (At, Shown) = (Place.Fill(new Edges(330, 140, 40, 0)), false);

    protected ShopVisit Visit { get; set; } = null!;

    /// In the catalogue's order, without the hidden ones.
    protected HalvikStoreItemBundle[] Items { get; private set; } = [];

    public void Initialize(ShopVisit visit, HalvikStoreItemBundle[] items, IStoreItem? selectedItem)
    {
        (Visit, Items) = (visit, items);
        Open(selectedItem);
    }

    /// Shows the items of another catalogue, and keeps the player's place among them.
    public virtual void Restock(HalvikStoreItemBundle[] items)
    {
        Items = items;
        Refresh();
    }

    /// Shows the items as they stand now, and keeps the player's place among them.
    public abstract void Refresh();

    /// Shows the items and brings the selected one into view.
    protected abstract void Open(IStoreItem? selectedItem);

    /// Back to the beginning without a cell.
    protected static void ScrollTo(ScrollView scroll, Widget? cell, float margin = 14)
    {
        scroll.Offset = default;
        if (cell != null)
            scroll.ScrollTo(cell.Object, margin);
    }
}
