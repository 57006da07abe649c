/*
 * Builds two facing pages that sell the tip sheet: the column itself holds the promises and the
 * buy button, while `Cover` is a second tree. The constructor fixes the layout once and passes
 * clicks on to the `buy` action. `Offer` then sets what depends on the item for sale: whether the
 * button is shown, its caption, its price and its banner.
 */
using Vantor.Config;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The order form of the tip sheet, on the right page. Its `Cover` goes on the left one.</summary>
public sealed class TipSheetBuyPage : Column
{
    readonly SaleBanner saleBanner = new() { At = Place.On(1, 1, -30, 0) };

    public TipSheetBuyPage(Action buy)
        : base(34)
    {
        (At, Pack, Padding) = (Place.Fill(), Align.Start, new Edges(0, 76, 0, 0));
        BuyButton = new PriceButton("Buy", Face.Orange, buy, 108)
        {
            Name = "BuyButton",
            At = Place.Bottom(76),
            Width = 440,
        };
        // The banner hangs on the button and not in the column, so it takes no row of its own.
        BuyButton.Add(saleBanner);
        Children.Add([
            new Heading("In this issue", 60) { Colour = Palette.Rust },
            Promise(Icons.Lure, "The one lure that works best this week, for every lake"),
            Promise(Icons.Fish, "The fish that cannot resist it, and where to look"),
            Promise(Icons.Trophy, "Who caught what, and how heavy it really was"),
            new PencilNote("Good until Thursday.", -2),
            BuyButton,
        ]);

        var photo = new Snapshot(new(560, 315), -3) { Picture = { Sprite = PlacePictures.Find(MenuBackground.SceneName) } };
        var stamp = new PostageStamp { At = Place.TopRight(52, 366), Picture = { Sprite = Icons.Hook, Colour = Palette.Cream } };
        Cover = new Column(22)
        {
            At = Place.Fill(),
            Children =
            {
                photo,
                new Row { Height = 40 },
                new Heading("Know where they bite.", 68),
                new Sentence("Gathered on docks and in bait shops by people who should have been working.", 34) { Width = 580 },
                stamp,
            },
        };
    }

    /// <summary>
    /// Made in the constructor but not added to `Children`, so whoever shows this page must place
    /// it too.
    /// </summary>
    public Widget Cover { get; }
    public PriceButton BuyButton { get; }

    static Row Promise(Sprite icon, string words) =>
        new(28)
        {
            new Picture(icon, 72) { Colour = Palette.Blue },
            new Sentence(words, 36) { Width = 480, Align = TextAlign.Left },
        };

    /// <summary>Offers the tip sheet; without an item nothing is offered.</summary>
    public void Offer(IStoreItem? item, bool isFree)
    {
        (BuyButton.Shown, BuyButton.Label, BuyButton.Price.Shown) = (item != null, isFree ? "FREE" : "Buy", !isFree);
        // The banner is told about a null item as well, the price is not. A free item reads "FREE"
        // with its price hidden, though the price is still filled in.
        saleBanner.Initialize(item);
        if (item != null)
            BuyButton.Price.Show(item);
    }
}
