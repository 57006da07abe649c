using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>
/// An open booklet in a cloth cover, whose pages turn about the spine. A turn has two halves: one leaf rises until it stands
/// upright, then the other sinks with its new content. What each of them uncovers or covers lies on a spare leaf below.
/// </summary>
public sealed class Booklet : Graphic
{
    static readonly Vector2 PageSize = new(760, 850);

    /// <summary>Degrees by which the booklet is seen from below, so that the edge of a rising page moves up.</summary>
    const float Slant = 9;

    readonly Column below = new() { At = Place.Fill(), Components = { new Group { TakesPointer = false } } };
    bool isForwards,
        isPastUpright;

    public Booklet()
    {
        (At, Size, TakesPointer) = (Place.Center(0, -42), PageSize * new Vector2(2, 1), true);
        Children.Add([below, Left, Right]);
    }

    public Leaf Left { get; } = new(isRight: false);
    public Leaf Right { get; } = new(isRight: true);

    Leaf Rising => isForwards ? Right : Left;
    Leaf Sinking => isForwards ? Left : Right;

    /// <summary>Begins to turn a page. `uncovered` is what appears under the rising leaf.</summary>
    public void BeginTurn(bool forwards, Widget uncovered)
    {
        (isForwards, isPastUpright) = (forwards, false);
        LayBelow(new Leaf(isRight: forwards) { uncovered });
    }

    /// <summary>Notes that the turning page stands upright; to be called just before the leaves get their new content.</summary>
    public void PassUpright()
    {
        LayBelow(Sinking.Object.Clone().Require<Leaf>());
        isPastUpright = true;
        Turn(.5f);
    }

    /// <summary>Sets how far the page is turned, 0 to 1.</summary>
    public void Turn(float share)
    {
        var degrees = 180 * (isPastUpright ? 1 - Math.Max(share, .5f) : Math.Min(share, .5f));
        Rising.Lift(isPastUpright ? 0 : degrees);
        Sinking.Lift(isPastUpright ? degrees : 0);
        below.Shown = degrees > 0;
        if (below.Object.Children is [var spare])
            spare.Require<Leaf>().Shade = .3f * MathF.Cos(degrees * Maths.ToRadians);
    }

    void LayBelow(Leaf spare) => below.Fill([spare], static leaf => leaf);

    protected override void Paint(Painter painter, Area area)
    {
        var cover = area.Shrunk(new Edges(-30, -20, -30, -28));
        painter.DropShadow(cover, 26, large: true);
        painter.Fill(cover, 26, Face.Green.Lip);
        painter.Fill(cover, 26, Palette.Deep.WithAlpha(.55f));
        painter.Ring(cover.Shrunk(7), 20, 2, Palette.Amount.WithAlpha(.45f));
        // The edges of the pages underneath.
        for (var sheet = 3; sheet > 0; sheet--)
        {
            var edge = area.Shrunk(new Edges(-4 * sheet, 2 * sheet, -4 * sheet, -3 * sheet));
            painter.Fill(edge, 12, Palette.CreamEdge);
            painter.Fill(edge.Shrunk(1.5f), 11, Palette.Paper.Bottom);
        }
    }

    /// <summary>One page, with its pivot on the spine.</summary>
    public sealed class Leaf : Card
    {
        readonly bool isRight;
        readonly Shading shading;

        public Leaf(bool isRight)
        {
            (this.isRight, At, Size) = (isRight, Place.Center() with { Pivot = new(isRight ? 0 : 1, .5f) }, PageSize);
            Children.Add(shading = new Shading(isRight));
        }

        /// <summary>How dark the shadow on the page is, 0 to 1.</summary>
        public float Shade
        {
            set => shading.Shade = value;
        }

        public void Lift(float degrees)
        {
            var isFlat = degrees <= 0;
            Transform.LocalRotation = isFlat ? Quaternion.Identity : Maths.Euler(Slant, 0, 0) * Maths.Yaw(isRight ? degrees : -degrees);
            Transform.LocalScale = new(1, isFlat ? 1 : 1 / MathF.Cos(Slant * Maths.ToRadians), 1);
            Shade = .28f * (1 - MathF.Cos(degrees * Maths.ToRadians));
        }

        protected override void OnCreate() => shading.Object.MoveToFront();

        protected override void Paint(Painter painter, Area area) => painter.Paper(area, 8, largeShadow: false);
    }

    /// <summary>The shading of a page that curves down into the fold.</summary>
    sealed class Shading : Graphic
    {
        readonly bool isRight;

        public Shading(bool isRight) => (this.isRight, At) = (isRight, Place.Fill());

        public float Shade { get; set; }

        protected override void Paint(Painter painter, Area area)
        {
            for (var band = 1; band <= 14; band++)
            {
                var width = band * band * .4f + 1;
                painter.Fill(
                    new Area(isRight ? area.Left : area.Right - width, area.Bottom, width, area.Height),
                    0,
                    Face.Wood.Lip.WithAlpha(.024f)
                );
            }
            if (Shade > 0)
                painter.Fill(area, 8, Face.Wood.Lip.WithAlpha(Shade));
        }
    }
}
