/*
 * Draws gear as two sorts of button: a wide slot that names a kind and what is chosen of it, and a
 * square cell for one item that can be picked. Both are built without an item and get it from
 * Show, which can be called again to give the same button another item or colour. Neither keeps
 * the item, so a change to it is seen only after the next Show.
 */
using Vantor.Config.File;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

/// One kind of gear and what is chosen of it; opens the choice.
public sealed class GearSlot : Button
{
    readonly Picture picture = new(null, 92);
    readonly Text name = new("", 30)
    {
        ShrinkToFit = true,
        Wrap = false,
        Width = 206,
        Align = TextAlign.Left,
    };
    readonly Note kindName;

    public GearSlot(string kind, Action opened)
        : base("", Face.Cream, pressed: opened)
    {
        Name = kind;
        Size = new(352, 132);
        kindName = new Note(kind, 26);
        Children.Add(
            new Row(16)
            {
                Width = 316,
                Pack = Align.Start,
                Children =
                {
                    new Inset(0)
                    {
                        Size = new(104, 104),
                        Padding = 4,
                        Colour = Palette.PictureCell,
                        Children = { picture },
                    },
                    new Column(0) { Align = Align.Start, Children = { kindName, name } },
                },
            }
        );
    }

    public void Show(InventoryItem? item, bool isOpen)
    {
        Face = isOpen ? Face.Orange : Face.Cream;
        kindName.Colour = isOpen ? Palette.Ink : Palette.InkNote;
        name.Value = item?.Name ?? "None";
        // The null check skips the argument too, so picture.Await() runs only when there is an
        // item to load an icon from.
        item?.LoadIcon(picture.Await());
    }
}

/// Something to choose.
public sealed class GearCell : Button
{
    readonly Picture picture = new(null, 130);
    readonly Text name = new("", 28)
    {
        ShrinkToFit = true,
        Wrap = false,
        Width = 206,
    };
    readonly Pill count = new("", height: 40) { At = Place.TopRight(8, 8) };

    public GearCell()
        : base("", Face.Cream)
    {
        Size = new(238, 238);
        Children.Add(
            new Column(8)
            {
                new Inset(0)
                {
                    Size = new(206, 156),
                    Padding = 4,
                    Colour = Palette.PictureCell,
                    Children = { picture },
                },
                name,
            }
        );
        Children.Add(count);
    }

    /// <summary>
    /// The action comes with the item, not with the constructor, so a cell shown again for another
    /// item picks that one and not the one before.
    /// </summary>
    public void Show(InventoryItem item, bool isChosen, int? left, Action chosen)
    {
        (Pressed, Face) = (chosen, isChosen ? Face.Orange : Face.Cream);
        name.Value = item.Name ?? "";
        // Null hides the pill, and the bare "×" set below is then not seen. A count of 3 reads
        // "×3", and 0 still shows as "×0".
        count.Shown = left != null;
        count.Text.Value = $"×{left}";
        item.LoadIcon(picture.Await());
    }

    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow) =>
        painter.Slab(area, 26, face, 8, sunk, glow, largeShadow: false);
}
