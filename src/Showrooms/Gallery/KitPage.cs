/*
 * Composes one page out of small functions, each of which returns a fresh group of sample widgets
 * with fixed values. Build alone decides where the groups go, and they share no state, so one can
 * be moved or changed without touching the others. Some groups get a caption through Gallery.Part,
 * the rest speak for themselves.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The kit's parts side by side.</summary>
static class KitPage
{
    /// <summary>
    /// The money row stands above the two columns rather than in one of them, so its width doesn't
    /// push them apart. The right column starts 24 lower than the left.
    /// </summary>
    public static Widget Build() =>
        new Column(44)
        {
            Align = Align.Start,
            Children =
            {
                Money(),
                new Row(64)
                {
                    Align = Align.Start,
                    Children =
                    {
                        new Column(36) { Align = Align.Start, Children = { Labels(), Meters() } },
                        new Column(70)
                        {
                            Align = Align.Start,
                            Padding = new Edges(0, 24, 0, 0),
                            Children = { Surfaces(), Bubbles(), Jigs() },
                        },
                    },
                },
            },
        };

    /// <summary>
    /// The first four tiles read as one pattern under way: one step done, one due now, two still to
    /// do. The fifth shows the remaining sample state and isn't part of the pattern, so its own At
    /// with a negative offset sets it outside the row's right edge.
    /// </summary>
    static Widget Jigs() =>
        Gallery.Part(
            "Jig pattern",
            new Row(16)
            {
                new JigTile(LureSwipeDirection.Up, JigTileState.Done, 88),
                new JigTile(LureSwipeDirection.Left, JigTileState.Now, 88),
                new JigTile(LureSwipeDirection.Right, JigTileState.ToDo, 88),
                new JigTile(LureSwipeDirection.Down, JigTileState.ToDo, 88),
                new JigTile(LureSwipeDirection.Down, JigTileState.Shown, 88) { At = Place.Right(-140) },
            }
        );

    /// <summary>
    /// Two alignments are at work: Align.Start places the text widget in the bubble, TextAlign.Left
    /// sets the lines within the text.
    /// </summary>
    static Widget Bubbles() =>
        new Bubble("Zaz")
        {
            Width = 720,
            Align = Align.Start,
            Children = { new Text("Pike feed hardest just before sunset.", 38) { Align = TextAlign.Left } },
        };

    /// <summary>
    /// The four pills pass no colour, one or two, so the defaults are on show next to the chosen
    /// colours.
    /// </summary>
    static Widget Labels() =>
        Gallery.Part(
            "Ribbons, plank, stickers, pills",
            new Column(34)
            {
                Align = Align.Start,
                Children =
                {
                    new Row(130)
                    {
                        // Ribbons get more room than the rows below: 50 before the first and 130
                        // between them.
                        Padding = new Edges(50, 0, 0, 0),
                        Children = { new Ribbon("Record", fontSize: 46), new Ribbon("Fish on!", Face.Orange, 46) },
                    },
                    new Row(50) { new Plank("Plank title", 44), new Sticker("New"), new Sticker("-30%", Face.Green) },
                    new Row(12)
                    {
                        new Pill("Trophy", Icons.Achievements, Face.Orange.Lip),
                        new Pill("08:15", Icons.Clock),
                        new Pill("New", Icons.Star, Palette.Gold, Face.Gold.Ink),
                        new Pill("Owned", Icons.Check, Palette.GreenInk),
                    },
                },
            }
        );

    /// <summary>
    /// A meter takes its level as a share of 1, so .25f is a quarter full. The first one names no
    /// face and shows the default.
    /// </summary>
    static Widget Meters() =>
        Gallery.Part(
            "Meters",
            new Row(44)
            {
                new Column(12) { Align = Align.Start, Children = { new Meter(.7f), new Meter(.5f, Face.Gold), new Meter(.25f, Face.Red) } },
                new Stars(4, height: 44),
                new Spinner(110),
            }
        );

    /// <summary>
    /// The plate's text and its bar are given separately and must be kept in step by hand: 2,310 /
    /// 3,400 is about .68. The pearl purse passes an action that does nothing, just to show the
    /// form a purse takes when it has one.
    /// </summary>
    static Widget Money() =>
        new Row(54)
        {
            Padding = new Edges(46, 0, 0, 0),
            Children =
            {
                new PlayerPlate("Mika Berg", "2,310 / 3,400 XP", 17, .68f),
                new Purse(Icons.SilverJar, "24,860", Palette.Cream, width: 250),
                new Purse(Icons.Pearls, "135", Palette.Pearl, more: static () => { }, width: 216, pictureHeight: 78),
                new Price(Icons.Silver, "1,250"),
                new Price(Icons.Pearls, "18", ink: Palette.Pearl),
            },
        };

    /// <summary>
    /// One height of 230 for all four lets the plain, selected and locked cards be compared with
    /// each other and with the panel. In the panel, Grow gives the inset the height that the
    /// heading leaves over.
    /// </summary>
    static Widget Surfaces() =>
        new Row(20)
        {
            Align = Align.Start,
            Children =
            {
                new Card(8)
                {
                    Size = new(172, 230),
                    Radius = 24,
                    Children = { new Heading("Card", 44), new Note("things") },
                },
                new Panel
                {
                    Size = new(200, 230),
                    Children =
                    {
                        new Heading("Panel", 44),
                        new Inset
                        {
                            Grow = 1,
                            Width = 140,
                            Children = { new Text("Inset", 34) },
                        },
                    },
                },
                new Card(8)
                {
                    Size = new(160, 230),
                    Radius = 24,
                    Selected = true,
                    Children = { new Heading("Mine", 44), new Note("selected") },
                },
                new Card(8)
                {
                    Size = new(160, 230),
                    Radius = 24,
                    Locked = true,
                    Children = { new Heading("Later", 44), new Note("locked") },
                },
            },
        };
}
