/*
 * Builds the two menu pages of the shop, whose tiles just call a method of the ShopController when
 * pressed. Home and Funds lay out large tiles with pictures and small ones with an icon; a gear
 * tile chooses its pictures from the store and then hands over to LargeTile. Stock and player
 * level are read while a tile is built and nothing here refreshes them, so a page has to be built
 * again to show a change.
 */
using System.Numerics;
using Vantor.Config.File;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>The two pages that only lead to others.</summary>
static class ShopMenus
{
    static readonly Vector2 Large = new(560, 560),
        Small = new(560, 230);

    public static Widget Home(ShopController shop) =>
        new Column(40)
        {
            Name = "Home",
            At = Place.Center(0, -44),
            Children =
            {
                new Row(40)
                {
                    GearTile("Lures", shop, shop.ShowLures, "lure", "lure", "lure"),
                    GearTile("Rods & Reels", shop, shop.ShowRods, "rod", "reel"),
                    GearTile("Lines", shop, shop.ShowLines, "line", "line"),
                },
                new Row(40)
                {
                    SmallTile("Silver & Pearls", "Top up your purse", Icons.SilverJar, shop.ShowFunds),
                    SmallTile("Offers", "Odd jobs that pay in pearls", Icons.Tag, shop.ShowOffers),
                    SmallTile("Watch & earn", "Pearls for a short video", Icons.Video, shop.ShowArbitraryIncentivizedVideo),
                },
            },
        };

    public static Widget Funds(ShopController shop) =>
        new Row(40)
        {
            Name = "FundsMenu",
            At = Place.Center(0, -30),
            Children =
            {
                LargeTile("Silver", "For tackle and licenses", shop.ShowBasicFunds, new Picture(Icons.SilverJar, 290)),
                LargeTile("Pearls", "For rare lures and new waters", shop.ShowPremiumFunds, new Picture(Icons.Pearls, 270)),
                LargeTile("Offers", "Odd jobs that pay in pearls", shop.ShowOffers, new Picture(Icons.Tag, 240) { Colour = Palette.Rust }),
            },
        };

    /// <summary>A tile that shows the newest items that the player may buy, one for each tag, and names what comes next.</summary>
    static Tile GearTile(string title, ShopController shop, Action pressed, params string[] tags)
    {
        // Collects up to one item for each tag. Except skips those already taken, so a tag given
        // three times yields its three best-ranked items; a tag that has run out adds none, and
        // the list ends shorter than the tags.
        var (level, shown) = (shop.SaveGame.GameData.Player.Level, new List<Item>());
        foreach (var tag in tags)
            if (Stock(tag).Except(shown).OrderBy(item => Rank(((HalvikStoreItemBundle)item).UnlockLevel)).FirstOrDefault() is { } item)
                shown.Add(item);
        // Looks at the first tag alone, so the tile for rods and reels announces the next rod and
        // not the next reel. MinBy gives null when nothing lies above the player's level.
        var next = Stock(tags[0]).Where(item => item.UnlockLevel > level).MinBy(static item => item.UnlockLevel);
        var note = next == null ? "The whole range is open" : $"Level {next.UnlockLevel} brings {next.Name}";
        return LargeTile(title, note, pressed, [.. shown.Select((item, at) => Exhibit(item, at, shown.Count))]);

        // Sorts open items before locked ones: the highest open level comes first, and the lowest
        // locked one follows the open ones. At level 10, items of levels 3, 8 and 12 rank -3, -8
        // and 12, so 8 is picked first, then 3, then 12.
        int Rank(int unlockLevel) => unlockLevel <= level ? -unlockLevel : unlockLevel;

        IEnumerable<HalvikStoreItemBundle> Stock(string tag) =>
            VeveduZoz.Instance.Store.GetItems(tag).OfType<HalvikStoreItemBundle>().Where(item => !item.GetHidden(shop.SaveGame));
    }

    static Picture Exhibit(Item item, int at, int count)
    {
        // Fewer than three pictures use the layout with two places, which also serves a lone one.
        // An index past the layout would throw, so a tile can exhibit at most three items.
        Place[] places =
            count < 3 ? [Place.On(.33f, .54f), Place.On(.72f, .42f)] : [Place.On(.28f, .72f), Place.On(.73f, .66f), Place.On(.5f, .28f)];
        var picture = new Picture { At = places[at], Size = count < 3 ? new(at == 0 ? 300 : 220) : new(250, 160) };
        item.LoadIcon(picture);
        return picture;
    }

    static Tile LargeTile(string title, string note, Action pressed, params Widget[] pictures) =>
        new(title, Large, pressed)
        {
            new Column(6)
            {
                new Inset(0)
                {
                    Colour = Palette.PictureCell,
                    Size = new(516, 376),
                    Radius = 24,
                    Children = { pictures },
                },
                new Heading(title, 64),
                new Note(note, 30)
                {
                    Width = 516,
                    Wrap = false,
                    ShrinkToFit = true,
                },
            },
        };

    static Tile SmallTile(string title, string note, Sprite icon, Action pressed)
    {
        var picture = new Picture(icon, icon.IsOneColour ? 108 : 140);
        if (icon.IsOneColour)
            picture.Colour = Palette.Rust;
        return new(title, Small, pressed)
        {
            new Row(24)
            {
                // The cell of 186, the gap of 24 and the text of 306 add up to 516, the inner
                // width of the large tiles.
                new Inset(0)
                {
                    Colour = Palette.PictureCell,
                    Size = new(186),
                    Radius = 24,
                    Children = { picture },
                },
                new Column(4)
                {
                    Width = 306,
                    Align = Align.Start,
                    Children =
                    {
                        new Heading(title, 48) { Wrap = false },
                        new Note(note, 30) { Align = TextAlign.Left },
                    },
                },
            },
        };
    }

    sealed class Tile : Button
    {
        public Tile(string name, Vector2 size, Action pressed)
            : base("", Face.Cream, pressed: pressed) => (Name, Size, LabelSize) = (name, size, 20);

        /// <summary>
        /// Leaves the given lip unused and caps sunk at 8, below the fixed 10 passed to Slab: a
        /// sunk of 12 is painted as 8, one of 5 stays 5.
        /// </summary>
        protected override void PaintFace(Painter painter, Area area, Face face, float lip, float sunk, float glow) =>
            painter.Slab(area, 36, face, 10, MathF.Min(sunk, 8), glow);
    }
}
