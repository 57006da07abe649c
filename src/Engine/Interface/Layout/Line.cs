/*
 * Lines up an object's active children that are not free, along x for Row and along y for Column,
 * with one algorithm for both. IContent.Measure adds up the size that the line asks for;
 * IArranger.Arrange then works with the size its box really got. It goes over the children twice:
 * first to total their lengths, gaps and growth, then to place them with the space that is left
 * over or lacking. An Even above 0 hands the work to ArrangeEvenly instead.
 */
using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>Where things stand across the way that they are lined up, or along it when there is space left.</summary>
public enum Align
{
    Start,
    Center,
    End,
    Stretch,
}

/// <summary>Children one after another.</summary>
public abstract class Line : Graphic, IContent, IArranger
{
    /// <summary>
    /// 0 runs along x and 1 along y, so 1 - axis is the direction across.
    /// </summary>
    readonly int axis;

    /// <summary>
    /// Assigned from left to right: axis is set before the setter of Gap calls Relayout.
    /// </summary>
    private protected Line(int axis, float gap) => (this.axis, Gap) = (axis, gap);

    public float Gap
    {
        get;
        set
        {
            field = value;
            Relayout();
        }
    }
    public Edges Padding
    {
        get;
        set
        {
            field = value;
            Relayout();
        }
    }

    /// <summary>
    /// How children stand across the line. Stretched children fill the line's width unless they have a size of their own.
    /// </summary>
    public Align Align
    {
        get;
        set
        {
            field = value;
            Relayout();
        }
    } = Align.Center;

    /// <summary>Where children stand along the line when there is more space than the children need and none of them grows.</summary>
    public Align Pack
    {
        get;
        set
        {
            field = value;
            Relayout();
        }
    } = Align.Center;

    /// <summary>Spreads the children over the whole length with equal gaps.</summary>
    public bool Spread
    {
        get;
        set
        {
            field = value;
            Relayout();
        }
    }

    /// <summary>
    /// The greatest length of children that are all equally long, such as buttons side by side; 0 leaves each its own length.
    /// </summary>
    public float Even
    {
        // Above 0, arranging ignores Align, Spread and the children's Grow; Pack still counts.
        get;
        set
        {
            field = value;
            Relayout();
        }
    }

    protected override void Paint(Painting.Painter painter, Area area) { }

    static float Along(Vector2 size, int axis) => axis == 0 ? size.X : size.Y;

    Vector2 IContent.Measure(float maxWidth)
    {
        var inner = maxWidth - Padding.Across;
        var (along, across, count) = (0f, 0f, 0);
        var left = inner;
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
        {
            if (children[i] is not { Active: true, BoxOrNull: { IsFree: false } child })
                continue;
            // In a row each child is offered only the width that earlier ones left, never less
            // than 0; in a column each may use the full inner width.
            var size = child.Measure(axis == 0 ? MathF.Max(0, left) : inner);
            left -= size.X + Gap;
            along += Along(size, axis);
            across = MathF.Max(across, Along(size, 1 - axis));
            count++;
        }
        if (Even > 0)
            along = Even * count;
        along += Gap * Math.Max(0, count - 1);
        return (axis == 0 ? new Vector2(along, across) : new Vector2(across, along)) + Padding.Size;
    }

    void IArranger.Arrange(Box box)
    {
        var inner = new Area(0, 0, box.SizeNow.X, box.SizeNow.Y).Shrunk(Padding);
        if (Even > 0)
        {
            ArrangeEvenly(box, inner);
            return;
        }
        var (length, breadth) = axis == 0 ? (inner.Width, inner.Height) : (inner.Height, inner.Width);
        var used = 0f;
        var grow = 0f;
        var shrinkable = 0f;
        var count = 0;
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
        {
            if (children[i] is not { Active: true, BoxOrNull: { IsFree: false } child })
                continue;
            count++;
            grow += child.Grow;
            // A growing child in a row adds nothing here, as its width comes wholly from the spare
            // space. In a column it keeps its measured height and gets its share on top.
            if (child.Grow <= 0 || axis == 1)
            {
                var liked = Along(child.Measure(axis == 0 ? MathF.Max(0, length - used) : inner.Width), axis);
                used += liked;
                shrinkable += axis == 0 && child.CanShrink ? liked : 0;
            }
            used += count > 1 ? Gap : 0;
        }
        var spare = length - used;
        // Two shrinkable children of 160 with a gap of 20 need 340. In a length of 300, spare is
        // -40 and the factor 1 - 40 / 320 = .875, which makes each 140 long. The factor stops at
        // .1, beyond which the line overflows. The small tolerance keeps rounding errors from
        // shrinking anything.
        var shrink = spare < -.01f && shrinkable > 0 && grow <= 0 ? MathF.Max(.1f, 1 + spare / shrinkable) : 1;
        spare = shrink < 1 ? 0 : spare;
        var gap = Gap + (Spread && count > 1 && grow <= 0 ? MathF.Max(0, spare) / (count - 1) : 0);
        // Growing or spread children use up the spare space, so they begin at the edge. Otherwise
        // a negative spare is possible: centred children then stick out equally at both ends.
        var at =
            grow > 0 || Spread
                ? 0
                : Pack switch
                {
                    Align.Start => 0,
                    Align.End => spare,
                    _ => spare / 2,
                };
        for (var i = 0; i < children.Count; i++)
        {
            if (children[i] is not { Active: true, BoxOrNull: { IsFree: false } child })
                continue;
            // Spare space is divided by weight: 120 between children with Grow 1 and 2 gives 40
            // and 80.
            var share = grow > 0 ? MathF.Max(0, spare) * child.Grow / grow : 0;
            var liked = child.Measure(
                axis == 0
                    ? child.Grow > 0
                        ? share
                        : length
                    : inner.Width
            );
            var longSide =
                axis == 0
                    ? child.Grow > 0
                        ? share
                        : shrink < 1 && child.CanShrink
                            ? liked.X * shrink
                            : liked.X
                    : liked.Y + share;
            // A size of the child's own across the line wins over stretching.
            var stretch = Align == Align.Stretch && !(axis == 0 ? child.HasOwnHeight : child.HasOwnWidth);
            // Width is limited to the column's, but a child taller than its row keeps its height
            // and sticks out, as rest turns negative.
            var shortSide = stretch ? breadth : MathF.Min(Along(liked, 1 - axis), axis == 0 ? float.MaxValue : breadth);
            var rest = breadth - shortSide;
            var aside = Align switch
            {
                Align.Center => rest / 2,
                Align.End => rest,
                _ => 0,
            };
            child.PlaceCorner(
                box,
                axis == 0
                    ? new Vector2(inner.Left + at, inner.Top - aside - shortSide)
                    : new Vector2(inner.Left + aside, inner.Top - at - longSide),
                axis == 0 ? new Vector2(longSide, shortSide) : new Vector2(shortSide, longSide)
            );
            at += longSide + gap;
        }
    }

    void ArrangeEvenly(Box box, Area inner)
    {
        var count = 0;
        var children = Object.Children;
        for (var i = 0; i < children.Count; i++)
            count += children[i] is { Active: true, BoxOrNull.IsFree: false } ? 1 : 0;
        var (length, breadth) = axis == 0 ? (inner.Width, inner.Height) : (inner.Height, inner.Width);
        // Even is only an upper limit: 3 children with gaps of 20 in a length of 500 get at most
        // (500 - 40) / 3, about 153. Without children, the divisor of 1 avoids a division by zero.
        var each = MathF.Min(Even, (length - Gap * (count - 1)) / Math.Max(1, count));
        // Pack is the part of the leftover length that goes before the first child. With 3
        // children of 100 and gaps of 20 in 500, 160 is left and centring starts at 80.
        var at =
            (length - each * count - Gap * (count - 1))
            * Pack switch
            {
                Align.Start => 0,
                Align.End => 1,
                _ => .5f,
            };
        for (var i = 0; i < children.Count; i++)
        {
            if (children[i] is not { Active: true, BoxOrNull: { IsFree: false } child })
                continue;
            // Measured at its final length, since the width that a child gets can change its
            // height.
            var across = MathF.Min(breadth, Along(child.Measure(axis == 0 ? each : breadth), 1 - axis));
            var aside = (breadth - across) / 2;
            child.PlaceCorner(
                box,
                axis == 0 ? new Vector2(inner.Left + at, inner.Bottom + aside) : new Vector2(inner.Left + aside, inner.Top - at - each),
                axis == 0 ? new Vector2(each, across) : new Vector2(across, each)
            );
            at += each + Gap;
        }
    }
}

/// <summary>Children from left to right.</summary>
public class Row(float gap = 24) : Line(0, gap);

/// <summary>Children from top to bottom.</summary>
public class Column(float gap = 24) : Line(1, gap);
