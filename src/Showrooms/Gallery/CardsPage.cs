/*
 * Shows a shop shelf of lures beside a larger card about one of them. The Wares table is the only
 * source: Build fills the grid with one WareCard for each entry and gives the first entry to the
 * DetailCard. Both cards build their parts empty in the constructor and take a ware's values in
 * Show, so Show must run before a card means anything.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>A shelf of a shop, filled from a list, and what is known of the ware that is chosen.</summary>
static class CardsPage
{
    /// <summary>
    /// Lure is the key for the picture, and Pattern has one letter for each jig: l, r, u or d.
    /// Price counts pearls if InPearls is set, otherwise silver. A Level of 0 means that the ware
    /// is not locked.
    /// </summary>
    sealed record Ware(
        string Lure,
        string Name,
        string Kind,
        int Price,
        string Pattern,
        bool InPearls = false,
        bool IsNew = false,
        bool IsOwned = false,
        int Level = 0
    );

    static readonly Ware[] Wares =
    [
        new("lure_perchpretender", "Perch Pretender", "Crankbait, dives to 3 m", 480, "lrlr"),
        new("lure_neontiger", "Neon Tiger", "Crankbait, dives to 4 m", 620, "udud", IsNew: true),
        new("lure_pinwheel", "Pinwheel", "Spinner, runs at 1 m", 310, "lllrrr"),
        new("lure_classicdrifter", "Classic Drifter", "Spoon, sinks to 6 m", 220, "dduu", IsOwned: true),
        new("lure_glowworm", "Glowworm", "Soft bait, sinks to 5 m", 18, "udud", InPearls: true),
        new("lure_leapoffaith", "Leap of Faith", "Frog, stays on top", 540, "lrlr"),
        new("lure_paddlepal", "Paddle Pal", "Soft bait, sinks to 4 m", 350, "lrud"),
        new("lure_shrimpcocktail", "Shrimp Cocktail", "Soft bait, sinks to 3 m", 410, "udlr", IsOwned: true),
        new("lure_tinsoldier", "Tin Soldier", "Spoon, sinks to 8 m", 24, "dduu", InPearls: true),
        new("lure_kitchenblender", "Kitchen Blender", "Spinnerbait, runs at 2 m", 680, "llrr"),
        new("lure_midnightsnack", "Midnight Snack", "Popper, stays on top", 760, "uudd", Level: 21),
        new("lure_deepthought", "Deep Thought", "Jig, sinks to 12 m", 900, "dudu", Level: 24),
    ];

    /// <summary>The card of an article on the shelf.</summary>
    sealed class WareCard : Card
    {
        readonly Picture picture = new(null, 134);
        readonly Text name = new("", 33)
        {
            ShrinkToFit = true,
            Width = 214,
            Wrap = false,
        };
        readonly Price price = new(Icons.Silver, "", 36);
        /// <summary>
        /// Both this and the price are always on the card; Show makes at most one of them visible.
        /// </summary>
        readonly Row owned = new(10)
        {
            new Picture(Icons.Check, 34) { Colour = Palette.GreenInk },
            new Text("Owned", 34) { Colour = Palette.GreenInk },
        };
        readonly Sticker isNew = new("New") { At = Place.On(.8f, .94f) };
        /// <summary>
        /// This row and the padlock join the card only when Show meets a locked ware.
        /// </summary>
        readonly Row level = new(0) { At = Place.Bottom(16) };
        readonly Picture padlock = new(Icons.Lock, 64) { At = Place.On(.5f, .68f), Colour = Palette.Cream };

        /// <summary>
        /// The parts are added in the order in which they stand from top to bottom; the sticker is
        /// placed by its own At instead.
        /// </summary>
        public WareCard()
            : base(10)
        {
            Radius = 24;
            Padding = 12;
            Grain = false;
            IsFlat = true;
            Width = 248;
            Height = 286;
            Pack = Align.Start;
            Object.Name = "Ware";
            Children.Add(
                new Inset
                {
                    Colour = Palette.PictureCell,
                    Width = 224,
                    Padding = 3,
                    Children = { picture },
                }
            );
            Children.Add(name);
            Children.Add(price);
            Children.Add(owned);
            Children.Add(isNew);
        }

        /// <summary>
        /// Call this once for a locked ware, since that branch adds children to the card rather
        /// than only changing values.
        /// </summary>
        public void Show(Ware ware)
        {
            picture.Sprite = ItemPictures.Find(ware.Lure);
            name.Value = ware.Name;
            price.Icon.Sprite = ware.InPearls ? Icons.Pearls : Icons.Silver;
            price.Amount.Value = ware.Price.ToString("N0");
            price.Amount.Colour = ware.InPearls ? Palette.PearlInk : Palette.Ink;
            (price.Shown, owned.Shown, isNew.Shown) = (!ware.IsOwned && ware.Level == 0, ware.IsOwned, ware.IsNew);
            // A ware with a level shows neither price nor "Owned" unless it is owned too: Midnight
            // Snack, at level 21, gets the padlock and a pill with "Level 21" in place of its 760
            // silver.
            Locked = ware.Level > 0;
            if (!Locked)
                return;
            Children.Add(padlock);
            level.Add(new Pill($"Level {ware.Level}", fill: "#5A7481", height: 48));
            Children.Add(level);
        }
    }

    /// <summary>The card with everything about one article.</summary>
    sealed class DetailCard : Card
    {
        readonly Picture picture = new(null, 250);
        readonly Heading name = new("", 56);
        readonly Note kind = new("", 30);
        readonly Row pattern = new(10);
        /// <summary>
        /// As wide as the picture's inset, 414, so that their edges line up.
        /// </summary>
        readonly Button buy = new("Buy", Face.Orange, Icons.Silver) { Size = new(414, 92) };

        public DetailCard()
            : base(14)
        {
            Width = 474;
            Align = Align.Start;
            Children.Add(
                new Inset
                {
                    Colour = Palette.Teal.WithAlpha(.55f),
                    Width = 414,
                    Padding = 0,
                    Children = { picture },
                }
            );
            Children.Add(new Column(-4) { Align = Align.Start, Children = { name, kind } });
            Children.Add(new Text("Jig pattern", 32));
            Children.Add(pattern);
            Children.Add(buy);
        }

        /// <summary>
        /// Replaces the values of parts that are already on the card and refills the pattern, one
        /// tile for each letter.
        /// </summary>
        public void Show(Ware ware)
        {
            picture.Sprite = ItemPictures.Find(ware.Lure);
            (name.Value, kind.Value) = (ware.Name, ware.Kind);
            // "lllrrr" gives three tiles to the left and three to the right. Up is the fallback,
            // so 'u' and any unknown letter both end there.
            pattern.Fill(
                ware.Pattern,
                static letter => new JigTile(
                    letter switch
                    {
                        'l' => LureSwipeDirection.Left,
                        'r' => LureSwipeDirection.Right,
                        'd' => LureSwipeDirection.Down,
                        _ => LureSwipeDirection.Up,
                    },
                    size: 60
                )
            );
            buy.Icon = ware.InPearls ? Icons.Pearls : Icons.Silver;
            // The price takes the place of the label "Buy", with the icon naming the currency.
            buy.Label = ware.Price.ToString("N0");
        }
    }

    public static Widget Build()
    {
        var shelf = new Grid(4, 18);
        var detail = new DetailCard();
        // The first function makes an empty card and the second fills it from its ware, in the
        // order of the table.
        shelf.Fill(Wares, static () => new WareCard(), static (card, ware) => card.Show(ware));
        detail.Show(Wares[0]);
        // The card marked here must be that of the ware shown in detail, so both use the first. It
        // can be found only after Fill has made the cards.
        shelf.Children.First().Require<Card>().Selected = true;
        return new Row(34)
        {
            Align = Align.Start,
            Pack = Align.Start,
            Children = { shelf, detail },
        };
    }
}
