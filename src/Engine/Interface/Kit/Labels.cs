/*
 * Four small labels, each a row around a text that paints its own background and tells through
 * ISurface which ink colours go with it. The constructors add the text and, except in the badge,
 * scale the padding with the font size or height. Ribbon and sticker read their face at each use,
 * so a new face changes background and ink together. Paint works from back to front, so the order
 * of its calls decides what stays visible.
 */
using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>A folded ribbon with a few words: for events such as records only.</summary>
public class Ribbon : Row, ISurface
{
    const float Fold = 16,
        Under = 34;

    public Ribbon(string text, Face? face = null, float fontSize = 52)
        : base(0)
    {
        Face = face ?? Face.Gold;
        Padding = (fontSize * 1.3f, fontSize * .12f);
        Children.Add(Text = new Text(text, fontSize));
    }

    public Text Text { get; }
    public Face Face { get; set; }

    Colour ISurface.Ink => Face.Ink;
    Colour ISurface.NoteInk => Face.Ink;
    Colour ISurface.InkShadow => Face.WritesWithShadow ? Face.Lip.WithAlpha(.8f) : Colour.Clear;

    protected override void Paint(Painter painter, Area area)
    {
        // The ends stick out beyond the row's own area by three quarters of its height: a ribbon
        // 100 high gets 75 more on both sides, and its shadow 52.5.
        var reach = area.Height * .75f;
        painter.DropShadow(
            new Area(area.Left - reach * .7f, area.Bottom - Fold, area.Width + reach * 1.4f, area.Height),
            6,
            large: false,
            covered: false
        );
        for (var side = 0; side < 2; side++)
        {
            // Each end hangs 16 lower than the band and runs 34 under it, so no gap shows at the
            // joint. The band has to be painted after this loop to cover that overlap.
            var end = new Area(side == 0 ? area.Left - reach : area.Right - Under, area.Bottom - Fold, reach + Under, area.Height);
            painter.Draw(Shapes.RibbonEnd, end, Face.Colours, side == 1);
            painter.Draw(Shapes.RibbonEnd, end, Face.Lip.WithAlpha(.38f), side == 1);
            // Fills the 16 units between the band's lower edge and the end's, just as wide as the
            // overlap.
            painter.Draw(
                Shapes.RibbonFold,
                new Area(side == 0 ? area.Left : area.Right - Under, area.Bottom - Fold, Under, Fold),
                Face.Lip,
                side == 1
            );
        }
        painter.Fill(area, 6, Face.Colours);
        painter.Fill(new Area(area.Left + 8, area.Top - 7.5f, area.Width - 16, 3), 1.5f, Colour.White.WithAlpha(.5f));
        painter.Fill(new Area(area.Left + 8, area.Bottom + 4.5f, area.Width - 16, 3), 1.5f, Colour.White.WithAlpha(.5f));
    }
}

/// <summary>A small red number at the upper right of what it counts; hidden while it is empty.</summary>
public class Badge : Row, ISurface
{
    readonly Text text;

    Colour ISurface.Ink => Palette.Cream;
    Colour ISurface.NoteInk => Palette.Cream;
    Colour ISurface.InkShadow => Colour.Clear;

    public Badge(int count)
        : this(count > 0 ? count.ToString() : "") { }

    public Badge(string value = "")
        : base(0)
    {
        Children.Add(text = new Text("", 28));
        Padding = (11, 4);
        At = Place.On(.87f, .87f);
        Value = value;
    }

    public string Value
    {
        get => text.Value;
        // Text and visibility change together, so an empty value leaves no bare red dot. A count
        // of 0 or less arrives as an empty string, whereas the string "0" is shown.
        set => (text.Value, Shown) = (value, value != "");
    }

    protected override void Paint(Painter painter, Area area)
    {
        // Narrow text would give an upright shape, so the painted area is widened around its
        // centre: 30 by 41 becomes 41 by 41. The size in the layout stays as it was.
        if (area.Width < area.Height)
            area = Area.Around(area.Center, new Vector2(area.Height));
        painter.DropShadow(area.Shrunk(-4), area.Height, large: false);
        // Shrinking by a negative number enlarges the area, here by 4 on each side, which leaves a
        // cream rim around the red.
        painter.Fill(area.Shrunk(-4), area.Height, Palette.Cream);
        painter.Fill(area, area.Height, Face.Red.Colours);
    }
}

/// <summary>A tilted sticker such as "New" or "30% off": the kit's sale banner.</summary>
public class Sticker : Row, ISurface
{
    public Sticker(string text, Face? face = null, float fontSize = 32)
        : base(0)
    {
        Face = face ?? Face.Red;
        Padding = (fontSize * .55f, fontSize * .12f);
        Children.Add(Text = new Text(text, fontSize) { ShadowDepth = 2 });
        Tilt = -8;
    }

    public Text Text { get; }
    public Face Face { get; set; }

    /// <summary>A colour in place of the face's own.</summary>
    public Colour? Tint { get; set; }

    Colour ISurface.Ink => Face.Ink;
    Colour ISurface.NoteInk => Face.Ink;
    /// <summary>
    /// The shadow uses the face's lip colour, so it is dropped once a tint replaces the face's
    /// fill; the ink still comes from the face.
    /// </summary>
    Colour ISurface.InkShadow => Tint == null && Face.WritesWithShadow ? Face.Lip.WithAlpha(.9f) : Colour.Clear;

    protected override void Paint(Painter painter, Area area)
    {
        painter.DropShadow(area.Shrunk(-4), 12, large: false);
        painter.Fill(area.Shrunk(-4), 12, Palette.Cream);
        painter.Fill(area, 9, Tint is { } colour ? colour : Face.Colours);
    }
}

/// <summary>A short remark with an icon in a rounded strip.</summary>
public class Pill : Row, ISurface
{
    readonly Colour ink;

    public Pill(string text, Sprite? icon = null, Colour? fill = null, Colour? ink = null, float height = 44)
        : base(height * .16f)
    {
        Colour = fill ?? Palette.Inset;
        this.ink = ink ?? Palette.Cream;
        // An icon gets less space before it than text does: at height 44 the left side is 10.56
        // with an icon and 15.4 without.
        Padding = new Edges(height * (icon == null ? .35f : .24f), 0, height * .35f, 0);
        Height = height;
        if (icon != null)
            Children.Add(Icon = new Picture(icon, height * .68f));
        Children.Add(Text = new Text(text, height * .6f, Font.Bold));
    }

    public Text Text { get; }
    public Picture? Icon { get; }
    public override Colour Colour { get; set; }

    Colour ISurface.Ink => ink;
    Colour ISurface.NoteInk => ink.Faded(.8f);
    Colour ISurface.InkShadow => Colour.Clear;

    protected override void Paint(Painter painter, Area area) => painter.Fill(area, area.Height / 2, Colour);
}
