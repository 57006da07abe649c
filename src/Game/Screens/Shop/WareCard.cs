/*
 * Draws one ware as a card that can be pressed. The constructor builds the parts once, and Show
 * then sets their texts and visibility, so a card can be given another ware later. Show also
 * leaves isPicked and isLocked for PaintFace, which gets no ware when it paints. The price is
 * filled in by the extension method at the end.
 */
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;
using Vantor.Saving;

/// Something on a shelf. A press picks it up.
public sealed class WareCard : Button
{
    static readonly Colour LevelFill = "#5A7481";

    readonly Picture picture = new() { Size = new(196, 130) };
    readonly Text name = new("", 32)
    {
        ShrinkToFit = true,
        Width = 206,
        Wrap = false,
    };
    readonly Price price = new(Icons.Silver, "", 36);
    readonly Row done = new(10);
    readonly Text doneText = new("", 32) { Colour = Palette.GreenInk };
    readonly Pill level = new("", fill: LevelFill, height: 46),
        count = new("", height: 38) { At = Place.TopRight(14, 14) };
    readonly Picture padlock = new(Icons.Lock, 60) { Colour = Palette.Cream, At = Place.On(.5f, .66f) };
    bool isPicked,
        isLocked;

    public WareCard()
        : base("", Face.Cream)
    {
        Size = new(244, 276);
        done.Children.Add([new Picture(Icons.Check, 32) { Colour = Palette.GreenInk }, doneText]);
        Children.Add([
            new Column(8)
            {
                new Inset(0)
                {
                    Colour = Palette.PictureCell,
                    Size = new(216, 146),
                    Padding = 4,
                    Children = { picture },
                },
                name,
                price,
                done,
                level,
            },
            count,
            padlock,
        ]);
    }

    /// <summary>
    /// One of three parts appears under the name: the price for ForSale, the done row for Owned or
    /// Full, the level pill for Locked. Texts, opacity and visibility are set on every call, so
    /// nothing of the previous ware remains.
    /// </summary>
    public void Show(Ware ware, bool picked, Action pressed)
    {
        (Pressed, isPicked, isLocked, Name) = (pressed, picked, ware.Status == WareStatus.Locked, ware.Sale.Name ?? "");
        name.Value = ware.Sale.Name ?? "";
        ShowPicture(ware, picture);
        picture.Opacity = isLocked ? .35f : 1;
        price.Show(ware.Sale);
        (price.Shown, done.Shown, level.Shown, padlock.Shown) = (
            ware.Status == WareStatus.ForSale,
            ware.Status is WareStatus.Owned or WareStatus.Full,
            isLocked,
            isLocked
        );
        doneText.Value = ware.Status == WareStatus.Full ? "Full" : "Owned";
        level.Text.Value = $"Level {ware.UnlockLevel}";
        count.Text.Value = $"×{ware.Count}";
        count.Shown = ware.Count > 0;
    }

    /// <summary>
    /// Takes the icon of the item itself, or that of the sale when the ware has no item.
    /// </summary>
    public static void ShowPicture(Ware ware, Picture picture) => ((Item?)ware.Item ?? ware.Sale).LoadIcon(picture.Await());

    protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow)
    {
        // Painted before the slab, which covers its middle and leaves a rim. A card of 244 by 276
        // gets 260 by 300: 8 more on the left, right and top, 16 below.
        if (isPicked)
            painter.Fill(new Area(area.Left - 8, area.Bottom - 16, area.Width + 16, area.Height + 24), 34, Face.Orange.Colours);
        painter.Slab(area, 26, isLocked ? LockedFace : face, 8, sunk, glow, largeShadow: false, onPaper: false);
    }

    static readonly Face LockedFace = new(new Gradient("#C3CCCC", "#AEBBBC"), "#7F9298", Palette.Ink, false);
}

static class PriceOfWare
{
    /// <summary>
    /// Any currency other than premium is shown as silver. N0 rounds to whole numbers and groups
    /// the digits, so 1500 reads 1,500 in an English culture.
    /// </summary>
    public static void Show(this Price price, HalvikStoreItemBundle sale)
    {
        var isInPearls = sale.VirtualCurrency == CurrencyType.Premium;
        price.Icon.Sprite = isInPearls ? Icons.Pearls : Icons.Silver;
        price.Amount.Value = sale.UnitPrice.ToString("N0");
        price.Amount.Colour = isInPearls ? Palette.PearlInk : Palette.Ink;
    }
}
