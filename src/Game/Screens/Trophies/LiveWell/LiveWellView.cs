/*
 * Lays out the live well's screen and fills in the facts of the chosen fish. The constructor
 * builds the fixed parts once; afterwards Show only changes texts, the lure's icon and which parts
 * are shown. TankGlass paints the front of the pane, working out its bubbles from the clock alone,
 * without keeping any state between frames. Pane tells which fraction of the window the glass
 * takes, from the same two sizes that place the woodwork.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>The cabinet around the tank: the list of species at its left, and below the glass what is known of the fish on show.</summary>
public sealed class LiveWellView : Widget
{
    /// <summary>
    /// These sizes place the glass, the shelf and the list, and Pane divides them by the window's
    /// size. Changing one here moves all of them together.
    /// </summary>
    const float ListWidth = 430,
        ShelfHeight = 190;
    const string Unknown = "???";

    readonly Plank namePlank = new("", 62) { At = Place.On(.5f, 1, 0, 6) };
    readonly Picture lureIcon = new() { Size = new(96, 60) };
    readonly Row details = new(14) { At = Place.Bottom(26) };

    public LiveWellView()
    {
        At = Place.Fill();
        namePlank.Title.Wrap = false;
        details.Add([
            Detail(new Picture(Icons.Scale, 44), FishWeightText, 160),
            Detail(new Picture(Icons.Ruler, 44), FishLengthText, 120),
            Detail(lureIcon, LureNameText, 170),
            Detail(new Picture(Icons.Pin, 40), LocationCaught, 190),
            Detail(new Picture(Icons.Calendar, 40), DateCaughtText, 270),
        ]);
        var shelf = new Woodwork
        {
            At = Place.FillBottom(new Edges(ListWidth, 0, 0, 0)),
            Height = ShelfHeight,
            Children = { namePlank, details },
        };
        var list = new Woodwork
        {
            At = Place.FillLeft(),
            Width = ListWidth,
            Children =
            {
                new Panel(10)
                {
                    At = Place.Fill(new Edges(14, 84, 14, 18)),
                    Padding = new Edges(12, 52, 4, 14),
                    Radius = 24,
                    Align = Align.Stretch,
                    Children = { Count, ScrollContainer },
                },
                new Plank("Live well", 58) { At = Place.Top(28) },
            },
        };
        Glass.Add(EmptyNote);
        Children.Add([Glass, shelf, list]);
    }

    public TankGlass Glass { get; } = new() { At = Place.Fill(new Edges(ListWidth, 0, 0, ShelfHeight)) };
    public ScrollView ScrollContainer { get; } =
        new(new Column(6) { Align = Align.Stretch, Padding = new Edges(0, 0, 16, 0) }) { Height = 100, Grow = 1 };
    public Note Count { get; } = new("", 28);
    public Pill EmptyNote { get; } = new("Land a fish, and the best of its kind will swim here.", height: 64) { At = Place.Center() };

    /// <summary>The place of the glass in the window: left, bottom, right and top in 0..1.</summary>
    public Vector4 Pane =>
        Box.Area is { Width: > 0, Height: > 0 } all ? new(ListWidth / all.Width, ShelfHeight / all.Height, 1, 1) : new(0, 0, 1, 1);

    public Text FishNameText => namePlank.Title;
    public Text FishWeightText { get; } = new("", 40) { Colour = Palette.Amount };
    public Text FishLengthText { get; } = new("", 40) { Colour = Palette.Amount };
    public Text LureNameText { get; } = new("", 28, Font.Bold);
    public Text LocationCaught { get; } = new("", 28, Font.Bold);
    public Text DateCaughtText { get; } = new("", 28, Font.Bold);

    static Panel Detail(Picture icon, Text text, float width)
    {
        (text.Width, text.Wrap, text.ShrinkToFit) = (width, false, true);
        return new Panel
        {
            Height = 88,
            Radius = 20,
            Padding = (14, 0),
            Children =
            {
                new Row(10) { icon, text },
            },
        };
    }

    /// <summary>Shows a species; null for an empty tank. Without a record only the name is known.</summary>
    public void Show(Fish? species, FishCaughtData.FishCaughtEntry? record)
    {
        (EmptyNote.Shown, namePlank.Shown, details.Shown) = (species == null, species != null, record != null);
        // A catch's own legendary name goes before the species' name. An empty one doesn't match
        // `Length: > 0` and falls through to the species, and an empty tank to "".
        FishNameText.Value = record?.LegendaryName is { Length: > 0 } name ? Text.AsWritten(name) : species?.Name ?? "";
        // Without a record the texts below keep their former values, which stay unseen because the
        // details are hidden.
        if (species == null || record == null)
            return;
        // Weight and length are read from the species, indexed by the level and scale of the
        // caught fish, so they follow any change to the species' data.
        var (size, lure) = (new FishSize(record.Fish.Level, record.Fish.Scale), VeveduZoz.Instance.Inventory.Get<Lure>(record.Lure));
        FishWeightText.Value = Units.GetWeightString(species.Weight[size], 2, 2, includeUnit: true);
        FishLengthText.Value = Units.GetLengthString(species.Length[size], 1, 0, includeUnit: true);
        // A game that has never heard the time from a server counts its days from 1970.
        DateCaughtText.Value = record.DateCaught.Year < 2000 ? Unknown : record.DateCaught.ToLocalTime().ToLongDateString();
        (LureNameText.Value, LocationCaught.Value) = (lure?.Name ?? Unknown, record.GetLake()?.Name ?? Unknown);
        // A lure that isn't found skips LoadIcon, so without this the icon of the fish shown
        // before would stay beside "???".
        lureIcon.Sprite = null;
        lure?.LoadIcon(lureIcon);
    }

    sealed class Woodwork : Graphic
    {
        static readonly Gradient Stained = Face.Wood.Colours.Tinted(new(.78f, .72f, .66f));

        public Woodwork() => TakesPointer = true;

        protected override void Paint(Painter painter, Area area)
        {
            painter.Plank(area, 2, largeShadow: true, Stained);
        }
    }
}

/// <summary>The pane before the tank: its gleam, and the bubbles that rise behind it.</summary>
public sealed class TankGlass : Graphic
{
    const int Bubbles = 44;
    static readonly Sprite Bubble = "shapes/bubble";

    protected override void Paint(Painter painter, Area area)
    {
        var time = Clock.Time;
        for (var i = 0; i < Bubbles; i++)
        {
            // Most bubbles come from two air stones, the small ones from anywhere.
            var size = Noise.Hash(i, 1);
            // Of the 44 bubbles 11 stray, 11 rise at .09 of the width and 22 at .9, so the
            // right-hand stream has twice as many as the left.
            var isStray = i % 4 == 0;
            var across =
                isStray ? Noise.Hash(i, 2)
                : i % 4 == 1 ? .09f
                : .9f;
            // The fraction of the climb done, which starts again at 0 after reaching 1. A stray
            // gains .05 a second and so takes 20 seconds; the hash spreads the starts so that the
            // bubbles don't rise in step.
            var risen = (time * (isStray ? .05f : .13f + .12f * size) + Noise.Hash(i, 3)) % 1;
            var wobble = MathF.Sin(time * 2.6f + i) * 7 + (Noise.Hash(i, 4) - .5f) * 110 * risen;
            // Runs from a tenth of the height to 1.02 of it, so that a bubble's centre has passed
            // the top before it starts again below.
            var at = new Vector2(area.Left + area.Width * across + wobble, area.Bottom + area.Height * (.1f + .92f * risen));
            // Squaring the size keeps big bubbles rare: a size of .5 adds 6.5 to the 12, not 13.
            var width = isStray ? 8 + 6 * size : 12 + 26 * size * size;
            painter.Draw(Bubble, Area.Around(at, new(MathF.Round(width))), Colour.White.WithAlpha(.8f * Maths.SmoothRamp(0, .1f, risen)));
        }
        // Both streaks cut across the top right corner, and their ends lie 20 units outside the
        // area, so the blunt ends fall beyond the glass.
        var corner = new Vector2(area.Right, area.Top);
        painter.Line(corner - new Vector2(250, -20), corner - new Vector2(-20, 330), 70, Colour.White.WithAlpha(.06f));
        painter.Line(corner - new Vector2(350, -20), corner - new Vector2(-20, 460), 18, Colour.White.WithAlpha(.06f));
        painter.Ring(area, 0, 9, Palette.Glass.WithAlpha(.22f));
        painter.Ring(area.Shrunk(9), 6, 2, Colour.White.WithAlpha(.3f));
    }
}
