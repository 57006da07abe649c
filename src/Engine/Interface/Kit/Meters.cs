using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>A bar that is filled up to a value. Green is good, gold middling, red urgent.</summary>
public class Meter : Graphic
{
    float shown = float.NaN;

    public Meter(float value = 0, Face? face = null, float height = 24)
    {
        (Value, Face) = (value, face ?? Face.Green);
        Size = new Vector2(300, height);
    }

    /// <summary>How full the bar is, 0..1.</summary>
    public float Value
    {
        get;
        set => field = Maths.Clamp01(value);
    }
    public Face Face { get; set; }

    /// <summary>Whether the bar runs to a new value within half a second instead of jumping.</summary>
    public bool IsSmooth { get; set; } = true;

    /// <summary>Fills from the right.</summary>
    public bool FromRight { get; set; }

    protected override void Paint(Painter painter, Area area)
    {
        shown = float.IsNaN(shown) || !IsSmooth ? Value : shown + (Value - shown) * Maths.Clamp01(painter.Seconds * 9);
        // Translucent on paper, so that the track also shows on the darker cells.
        if (IsOnPaper)
            painter.Fill(area, area.Height / 2, Face.Wood.Lip.WithAlpha(.17f));
        else
            painter.Hollow(area, area.Height / 2, onPaper: false, outline: false);
        if (shown < .002f)
            return;
        var inset = area.Height > 14 ? 3 : 2;
        var inner = area.Shrunk(inset);
        var length = MathF.Max(inner.Height, inner.Width * shown);
        var fill = new Area(FromRight ? inner.Right - length : inner.Left, inner.Bottom, length, inner.Height);
        painter.Fill(fill, inner.Height / 2, Face.Colours.Tinted(Colour));
        var glint = fill.Width - inner.Height;
        if (glint > 2 && area.Height > 12)
            painter.Fill(
                new Area(fill.Left + inner.Height / 2, area.Top - area.Height * .39f, glint, area.Height * .14f),
                area.Height * .07f,
                Colour.White.WithAlpha(.45f)
            );
    }
}

/// <summary>A row of stars, some of them lit.</summary>
public class Stars(int value, int most = 5, float height = 54) : Graphic, IContent
{
    static readonly Colour OffOnPaper = "#E3CFA4",
        OffOnDark = "#2B647D";

    public int Value { get; set; } = value;
    public int Most { get; set; } = most;
    public override Colour Colour { get; set; } = "#F7A81E";

    Vector2 IContent.Measure(float maxWidth) => new(Most * height * 1.15f - height * .15f, height);

    protected override void Paint(Painter painter, Area area)
    {
        var off = IsOnPaper ? OffOnPaper : OffOnDark;
        for (var i = 0; i < Most; i++)
            painter.Draw(
                Shapes.Star,
                new Area(area.Left + i * height * 1.15f, area.Center.Y - height / 2, height, height),
                i < Value ? Colour : off
            );
    }
}

/// <summary>The player's level with a ring that fills up to the next one.</summary>
public class LevelRing : Row, ISurface
{
    static readonly Colour Track = "#2B647D";

    readonly Text number;

    public LevelRing(int level = 1, float progress = 0, float radius = 54)
        : base(0)
    {
        Size = new Vector2(radius * 2);
        Children.Add(number = new Text("", radius * .78f));
        (Level, Progress) = (level, progress);
    }

    public int Level
    {
        get;
        set
        {
            field = value;
            number.Value = value.ToString();
        }
    }
    public float Progress { get; set; }

    Colour ISurface.Ink => Palette.Cream;
    Colour ISurface.NoteInk => Palette.Cream;
    Colour ISurface.InkShadow => Face.Blue.Lip.WithAlpha(.9f);

    protected override void Paint(Painter painter, Area area)
    {
        var (center, radius) = (area.Center, area.Width / 2);
        painter.DropShadow(area, radius, large: false);
        painter.Circle(center, radius, Palette.Night);
        painter.Ring(area.Shrunk(2), radius - 2, 10, Track);
        painter.Arc(center, radius - 2, 10, 0, Progress, Face.Gold.Colours, roundEnds: true);
        painter.Circle(center, radius - 16, Face.Blue.Colours);
    }
}

/// <summary>Says that something takes a moment: a fish on its round.</summary>
public class Spinner : Graphic
{
    public Spinner(float size = 120)
    {
        Size = new Vector2(size);
        Colour = Palette.Gold;
    }

    protected override void Paint(Painter painter, Area area)
    {
        // All go round in step, so that the next scene's takes over where the last one's was.
        var turn = (float)(Clock.UnscaledTimePrecise * .7 % 1);
        var (radius, width) = (area.Width / 2, area.Width * .085f);
        painter.Ring(area, radius, width, Colour.WithAlpha(.16f));
        // The wake: ever fainter behind the fish.
        const int parts = 14;
        for (var i = 0; i < parts; i++)
            painter.Arc(area.Center, radius, width, turn - .09f - i * .036f, .0365f, Colour.WithAlpha(.95f * (1 - i / (float)parts)));
        var (sin, cos) = MathF.SinCos(turn * MathF.Tau);
        var fish = Area.Around(area.Center + new Vector2(sin, cos) * (radius - width / 2), new Vector2(area.Width * .34f));
        // The fish of the icon looks to the left.
        painter.DrawTurned(Shapes.Fish, fish, Colour, turn * 360 + 180);
    }
}
