/*
 * Builds a gallery page of sample widgets in two columns, with fixed values and without game data.
 * Each group has its own method, and most groups get their title from Gallery.Part. To show
 * another widget or state, add it to the group's method; a new group must also be listed in Build.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

/// The kit's parts side by side.
static class KitPage
{
    /// <summary>
    /// Both columns are aligned to the start, so groups of unequal width share a left edge. Each
    /// call makes new widgets.
    /// </summary>
    public static Widget Build() => new Row(56)
    {
        Align = Align.Start,
        Pack = Align.Start,
        Children =
        {
            new Column(30) { Align = Align.Start, Children = { Buttons(), Rounds(), Ribbons() } },
            new Column(30) { Align = Align.Start, Children = { Meters(), Money(), Surfaces() } },
        },
    };

    static Widget Buttons()
    {
        // The loop covers the six faces with a plain label; the two buttons after it show what the
        // loop does not, the disabled state and an icon. Together they make eight, two rows of
        // four.
        var grid = new Grid(4, 20) { CellSize = new(180, 72) };
        foreach (var (label, face) in new[] { ("Main", Face.Orange), ("Second", Face.Blue), ("Claim", Face.Green), ("Sell all", Face.Red), ("Reward", Face.Gold), ("Plain", Face.Cream) })
            grid.Add(new Button(label, face) { LabelSize = 36 });
        grid.Add(new Button("Disabled", Face.Orange) { LabelSize = 36, Interactable = false });
        grid.Add(new Button("Fish", Face.Blue, Icons.Fish) { LabelSize = 36 });
        return Gallery.Part("Buttons", grid);
    }

    /// <summary>
    /// The padding leaves room for the captions, which the first two buttons have. The smaller ones
    /// set their radius to 42, and the last shows the disabled state.
    /// </summary>
    static Widget Rounds() => Gallery.Part("Round buttons", new Row(32)
    {
        Align = Align.Start,
        Padding = new Edges(0, 0, 0, 60),
        Children =
        {
            new RoundButton(Icons.Gift, Face.Gold, caption: "Rewards") { Children = { new Badge(3) } },
            new RoundButton(Icons.Shop, Face.Blue, caption: "Shop"),
            new RoundButton(Icons.Plus, Face.Green, radius: 42),
            new RoundButton(Icons.Cross, Face.Red, radius: 42),
            new RoundButton(Icons.Back, Face.Cream, radius: 42),
            new RoundButton(Icons.Lock, Face.Blue, radius: 42) { Interactable = false },
        },
    });

    /// <summary>
    /// A row that also sets a property lists its parts under Children, because a C# initializer
    /// takes either property settings or bare elements, not both. Rows without settings use the
    /// shorter form.
    /// </summary>
    static Widget Ribbons() => Gallery.Part("Ribbons, plank, stickers, pills", new Column(34)
    {
        Align = Align.Start,
        Children =
        {
            new Row(130) { Padding = new Edges(50, 0, 0, 0), Children = { new Ribbon("Record", fontSize: 46), new Ribbon("Fish on!", Face.Orange, 46) } },
            new Row(50) { new Plank("Plank title", 44), new Sticker("New"), new Sticker("-30%", Face.Green) },
            new Row(12)
            {
                new Pill("Trophy", Icons.Achievements, Face.Orange.Lip),
                new Pill("08:15", Icons.Clock),
                new Pill("New", Icons.Star, Palette.Gold, Face.Gold.Ink),
                new Pill("Owned", Icons.Check, Palette.GreenInk),
                new KeyCap("Space"),
            },
        },
    });

    /// <summary>
    /// The meters are given shares of a whole, so .25 is a quarter full, while pips and stars are
    /// given counts.
    /// </summary>
    static Widget Meters() => Gallery.Part("Meters", new Row(36)
    {
        new Column(12) { new Meter(.7f), new Meter(.5f, Face.Gold), new Meter(.25f, Face.Red), new Pips(3) },
        new Column(20) { new Stars(4, height: 44), new Slider(.6f) { Width = 240 } },
        new Spinner(110),
    });

    /// <summary>
    /// The amounts are finished texts, so the separator in "24,860" is typed here. The pearl purse
    /// gets a callback that does nothing, and the silver one gets none, so both variants can be
    /// compared.
    /// </summary>
    static Widget Money() => Gallery.Part("Level and money", new Row(54)
    {
        Padding = new Edges(0, 10, 0, 10),
        Children =
        {
            new LevelRing(17, .68f),
            new Purse(Icons.SilverJar, "24,860", Palette.Cream, width: 230),
            new Purse(Icons.Pearls, "135", Palette.Pearl, more: static () => { }, width: 190, pictureHeight: 78),
        },
    });

    /// <summary>
    /// Has no title from Part, as the headings and texts inside name the surfaces. All three are
    /// 260 high; with widths of 200, 230 and 170 and two gaps of 28 the row takes 656.
    /// </summary>
    static Widget Surfaces() => new Row(28)
    {
        Align = Align.Start,
        Children =
        {
            new Card(8) { Size = new(200, 260), Radius = 24, Children = { new Heading("Card", 44), new Note("for things") } },
            new Panel { Size = new(230, 260), Children = { new Heading("Panel", 44), new Inset { Grow = 1, Width = 170, Children = { new Text("Inset", 34) } } } },
            new Card(8) { Size = new(170, 260), Radius = 24, Selected = true, Children = { new Heading("Mine", 44), new Note("selected") } },
        },
    };
}
