using Vantor.Config;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>A page of the shop that sells something, to the right of the tabs.</summary>
public abstract class ShopPage : Widget
{
    protected const float PageWidth = 1550;

    protected ShopPage() => (At, Shown) = (Place.Fill(new Edges(330, 140, 40, 0)), false);

    protected ShopVisit Visit { get; set; } = null!;

    /// <summary>The items in the order of the catalogue, without the hidden ones.</summary>
    protected HalvikStoreItemBundle[] Items { get; private set; } = [];

    public void Initialize(ShopVisit visit, HalvikStoreItemBundle[] items, IStoreItem? selectedItem)
    {
        (Visit, Items) = (visit, items);
        Open(selectedItem);
    }

    /// <summary>Shows the items of another catalogue, and keeps the player's place among them.</summary>
    public virtual void Restock(HalvikStoreItemBundle[] items)
    {
        Items = items;
        Refresh();
    }

    /// <summary>Shows the items as they stand now, and keeps the player's place among them.</summary>
    public abstract void Refresh();

    /// <summary>Shows the items and brings the selected one into view.</summary>
    protected abstract void Open(IStoreItem? selectedItem);

    /// <summary>Scrolls to a cell, or without one back to the beginning.</summary>
    protected static void ScrollTo(ScrollView scroll, Widget? cell, float margin = 14)
    {
        scroll.Offset = default;
        if (cell != null)
            scroll.ScrollTo(cell.Object, margin);
    }
}
