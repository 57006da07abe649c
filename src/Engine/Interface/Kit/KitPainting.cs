/*
 * Builds each surface from the back to the front out of plain painter shapes: shadow, lip or edge,
 * face, then grain and highlights. Later shapes lie over earlier ones, so the order of calls makes
 * the look. Y grows upwards, and the `area` or `center` passed in is the face at rest, with lips
 * and edges reaching below it. `HideUnder` is called before an opaque face is painted, to spare
 * what the face will cover. Only the two grain sprites are kept between calls.
 */
using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>The constructions that the parts of the kit share. Light comes from above.</summary>
public static class KitPainting
{
    static readonly Colour PaperHollow = "#E6D3A8",
        PaperHollowEdge = "#CDB07A",
        DarkHollow = new(.024f, .114f, .169f, .8f);
    /// <summary>
    /// Made on first use and then shared by all later sheets and planks.
    /// </summary>
    static Sprite? paperGrain,
        woodGrain;

    static readonly Colour GrainColour = "#3A2008",
        NailHead = "#D9C7A5";

    static Sprite PaperGrain => paperGrain ??= new Noise("paper grain", .03f, .03f, 5);
    static Sprite WoodGrain => woodGrain ??= new Noise("wood grain", .006f, .16f, 3);

    /// <summary>
    /// The shadow of something that lies high above the screen, or close to it. It is not drawn where an opaque thing covers it.
    /// </summary>
    public static void DropShadow(this Painter painter, Area area, float radius, bool large, bool covered = true)
    {
        painter.Shadow(
            area.Moved(0, large ? -12 : -5),
            radius + (large ? 4 : 2),
            large ? 12 : 5,
            Palette.Shade.WithAlpha(large ? .45f : .4f)
        );
        // Pass `covered: false` when the shape painted next lets things show through, or the
        // shadow will be missing beneath it.
        if (covered)
            painter.HideUnder(area, radius);
    }

    /// <summary>What every pressable thing is made of: a lip with a shadow and a face on it, which sinks when it is pressed.</summary>
    public static void Slab(
        this Painter painter,
        Area area,
        float radius,
        Face face,
        float lip,
        float sunk = 0,
        float glow = 0,
        bool largeShadow = true,
        bool onPaper = false
    )
    {
        // The lower edge stays put while the top sinks. With bottom 100, height 60, lip 8 and sunk
        // 5, this spans 92..155 and the face 95..155, so 3 of the lip remain visible. Keep `sunk`
        // no larger than `lip`, or the face slides out below it.
        var whole = new Area(area.Left, area.Bottom - lip, area.Width, area.Height + lip - sunk);
        painter.DropShadow(whole, radius, largeShadow);
        painter.Fill(whole, radius, face.Lip);
        painter.HideUnder(area.Moved(0, -sunk), radius);
        // The ring surrounds the face at rest together with its lip, 7.5 out on each side, and
        // leaves `sunk` out, so it holds still while the face moves.
        if (glow > 0)
            painter.Ring(
                new Area(area.Left - 7.5f, area.Bottom - lip - 7.5f, area.Width + 15, area.Height + lip + 15),
                radius + 7.5f,
                5,
                Halo(face, onPaper).Faded(glow)
            );
        var top = area.Moved(0, -sunk);
        painter.Fill(top, radius, glow > 0 ? face.Colours.Lighter(.12f * glow) : face.Colours);
        painter.Ring(top.Shrunk(1.5f), radius - 1.5f, 3, Colour.White.WithAlpha(.32f));
        // A strip of light from 6.5 to 11.5 below the top edge. It starts .8 of the radius in from
        // each side to stay clear of the corners: width 200 and radius 30 leave 152.
        painter.Fill(new Area(top.Left + radius * .8f, top.Top - 11.5f, top.Width - radius * 1.6f, 5), 2.5f, Colour.White.WithAlpha(.35f));
    }

    /// <summary>The colour of the ring around the control that the pointer is on. The usual cream would not be seen on paper.</summary>
    static Colour Halo(Face face, bool onPaper) => onPaper ? face.Lip.WithAlpha(.6f) : Palette.Cream;

    /// <summary>
    /// The round counterpart of `Slab`. The lip is a second full circle set `lip` lower, not a
    /// stretched shape, and the shadow turns large above radius 30.
    /// </summary>
    public static void Disc(
        this Painter painter,
        Vector2 center,
        float radius,
        Face face,
        float lip,
        float sunk = 0,
        float glow = 0,
        bool onPaper = false
    )
    {
        painter.DropShadow(Area.Around(center - new Vector2(0, lip), new Vector2(radius * 2)), radius, radius > 30);
        painter.Circle(center - new Vector2(0, lip), radius, face.Lip);
        painter.HideUnder(Area.Around(center - new Vector2(0, sunk), new Vector2(radius * 2)), radius);
        if (glow > 0)
            painter.Ring(
                new Area(center.X - radius - 8.5f, center.Y - radius - 8.5f - lip, radius * 2 + 17, radius * 2 + 17 + lip),
                radius + 8.5f,
                5,
                Halo(face, onPaper).Faded(glow)
            );
        // Only the face and its highlights sink; shadow, lip and ring are already placed from the
        // resting centre. The parameter is a copy, so the caller's centre is unchanged.
        center.Y -= sunk;
        painter.Circle(center, radius, glow > 0 ? face.Colours.Lighter(.12f * glow) : face.Colours);
        painter.Ring(Area.Around(center, new Vector2(radius * 2 - 3)), radius, 3, Colour.White.WithAlpha(.32f));
        // Angles are fractions of a full turn: from -48 degrees over 96, so the arc lies evenly
        // about the zero direction.
        painter.Arc(center, radius - 7.5f, 5, -48 / 360f, 96 / 360f, Colour.White.WithAlpha(.35f), roundEnds: true);
    }

    public static void Paper(this Painter painter, Area area, float radius, bool grain = true, bool largeShadow = true)
    {
        // The sheet's edge shows as a strip of 6 below `area`. `Bubble` drops the edge of its tail
        // by the same amount, so change both together.
        var whole = new Area(area.Left, area.Bottom - 6, area.Width, area.Height + 6);
        painter.DropShadow(whole, radius, largeShadow);
        painter.Fill(whole, radius, Palette.CreamEdge);
        painter.HideUnder(area, radius);
        painter.Fill(area, radius, Palette.Paper);
        if (grain)
            painter.Pattern(area, radius, PaperGrain, 512, GrainColour.WithAlpha(.05f));
        painter.Ring(area.Shrunk(1), radius - 1, 3, Colour.White.WithAlpha(.8f));
    }

    public static void DarkPanel(this Painter painter, Area area, float radius)
    {
        painter.DropShadow(area, radius, large: true);
        painter.Fill(area, radius, Palette.DarkPanel);
        painter.Ring(area.Shrunk(.5f), radius - .5f, 3, Palette.Glass.WithAlpha(.38f));
    }

    /// <summary>What is sunk into a surface: tracks, fields, boxes to check.</summary>
    public static void Hollow(this Painter painter, Area area, float radius, bool onPaper, bool outline = true)
    {
        // Neither shadow nor `HideUnder` here: the dark fill has an opacity of .8, and what lies
        // beneath it must still be painted.
        painter.Fill(area, radius, onPaper ? PaperHollow : DarkHollow);
        if (outline)
            painter.Ring(area, radius, 3, onPaper ? PaperHollowEdge : Palette.Glass.WithAlpha(.4f));
    }

    /// <summary>The dark strips of the top bar.</summary>
    public static void Bar(this Painter painter, Area area)
    {
        // The fill is only .92 opaque, so the shadow has to stay whole beneath it.
        painter.DropShadow(area, area.Height / 2, large: false, covered: false);
        painter.Fill(area, area.Height / 2, new Colour(.043f, .173f, .251f, .92f));
        painter.Ring(area.Shrunk(.5f), area.Height / 2, 3, Palette.Glass.WithAlpha(.3f));
    }

    /// <summary>
    /// Layered like `Paper`, with an edge of 7 and much stronger grain. `wood` replaces the colours
    /// of the face alone; the edge keeps those of `Face.Wood`.
    /// </summary>
    public static void Plank(this Painter painter, Area area, float radius, bool largeShadow = false, Gradient? wood = null)
    {
        var whole = new Area(area.Left, area.Bottom - 7, area.Width, area.Height + 7);
        painter.DropShadow(whole, radius, largeShadow);
        painter.Fill(whole, radius, Face.Wood.Lip);
        painter.HideUnder(area, radius);
        painter.Fill(area, radius, wood ?? Face.Wood.Colours);
        painter.Pattern(area, radius, WoodGrain, 512, GrainColour.WithAlpha(.42f));
        painter.Ring(area.Shrunk(1), radius - 1, 3, new Colour(1, .863f, .659f, .45f));
    }

    public static void Nail(this Painter painter, Vector2 at)
    {
        // Set 2 lower and half a unit wider than the head, the dark circle shows 2.5 below it and
        // nothing at the top, as light from above demands.
        painter.Circle(at - new Vector2(0, 2), 7, new Colour(.23f, .13f, .05f, .6f));
        painter.Circle(at, 6.5f, NailHead);
        painter.Circle(at + new Vector2(-1.5f, 1.5f), 3, Palette.Cream);
    }
}
