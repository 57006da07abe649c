/*
 * Shows one lure as a cell of the grid and hands it to the given action when pressed. SetItem
 * works out the cell's look from the shelf, the player's stock and the tackle box, and may be
 * called again with another lure. The selection is just a flag that SetItem and SetSelected write
 * and PaintFace reads.
 */
using Vantor.Config;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>A lure on the shelf. A press selects it.</summary>
public sealed class InventorySelectionInstance : Button
{
    static readonly Face LockedFace = new(new Gradient("#C3CCCC", "#AEBBBC"), "#7F9298", Palette.Ink, false);

    readonly Picture itemImage = new() { Size = new(196, 130) };
    readonly Inset pictureCell;
    readonly Text itemName = new("", 32)
    {
        ShrinkToFit = true,
        Width = 210,
        Wrap = false,
    };
    readonly PriceView price = new(36);
    readonly Pill unlockLevel = new("", Icons.Lock, Palette.InkNote, height: 46);
    readonly Pill count = new("", height: 42) { At = Place.TopLeft(20, 20) };
    readonly SaleBanner banner = new(26) { At = Place.TopRight(2, 4) };
    bool isSelected;

    /// <summary>
    /// The press reads DisplayedItem when it happens, so a refilled cell reports its present lure.
    /// </summary>
    public InventorySelectionInstance(Action<Lure> selected)
        : base("", Face.Cream)
    {
        (Size, LabelSize, Pressed) = (new(244, 276), 14, () => selected(DisplayedItem));
        pictureCell = new Inset(0)
        {
            Size = new(216, 146),
            Padding = 4,
            Children = { itemImage },
        };
        Children.Add([
            new Column(6)
            {
                pictureCell,
                itemName,
                new Row(0) { Height = 48, Children = { price, unlockLevel } },
            },
            count,
            banner,
        ]);
    }

    public Lure DisplayedItem { get; private set; } = null!;

    public void SetItem(ShopVisit visit, LureShelf shelf, Lure lure, bool selected)
    {
        // Compared before DisplayedItem is set, so that a refill with the same lure does not load
        // the icon again.
        if (lure != DisplayedItem)
            lure.LoadIcon(itemImage.Await());
        DisplayedItem = lure;
        isSelected = selected;
        Name = lure.Name ?? "";
        itemName.Value = lure.Name ?? "";
        var (seller, level, left) = (shelf.SellerOf(lure), shelf.UnlockLevelOf(lure), visit.SaveGame.Inventory[lure.ID]);
        // A lure that opens at level 8 looks locked to a player at level 5 who has none left. If
        // it was owned before, its count and price show in place of the level.
        var isLocked = level != null && left < 1;
        (Face, itemImage.Opacity) = isLocked ? (LockedFace, .45f) : (Face.Cream, 1);
        pictureCell.Colour = seller?.HasTag(TackleBox.Saltwater) == true ? ShopPageRods.SaltwaterColor : Palette.PictureCell;
        (count.Shown, count.Text.Value) = (shelf.EverOwned(lure), CountText(lure, left));
        (unlockLevel.Shown, unlockLevel.Text.Value) = (level != null && !count.Shown, $"LVL {level}");
        price.Shown = seller != null && !unlockLevel.Shown;
        if (seller != null)
            price.Show(seller);
        banner.Initialize(seller);
        // What Initialize shows for the seller comes first, then the use, then NEW for a lure that
        // was never owned and is not locked.
        if (!banner.Shown && visit.TackleBox?.IsInUse(lure) == true && left > 0)
            banner.Show("In use", Face.Green);
        else if (!banner.Shown && !count.Shown && !isLocked)
            banner.Show("NEW", Face.Red);
    }

    /// <summary>
    /// 999 gives "×999" and 1000 gives "999+".
    /// </summary>
    public static string CountText(IInventoryItem item, int count) =>
        item.UnlimitedUse ? "∞"
        : count < 1000 ? $"×{count}"
        : "999+";

    public void SetSelected(bool selected) => isSelected = selected;

    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow)
    {
        // Painted before the slab, which covers its middle. A rim of 8 stays visible at the sides
        // and the top, and 16 at the bottom.
        if (isSelected)
            painter.Fill(new Area(area.Left - 8, area.Bottom - 16, area.Width + 16, area.Height + 24), 34, Face.Orange.Colours);
        painter.Slab(area, 26, face, 8, MathF.Min(sunk, 6), isSelected ? 0 : glow, largeShadow: false);
    }
}
