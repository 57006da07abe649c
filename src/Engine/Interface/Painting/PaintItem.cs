using System.Numerics;
using System.Runtime.InteropServices;

namespace Vantor.Engine.Interface.Painting;

enum ItemKind
{
    Sprite = 0,
    Shape = 1,
    Pattern = 2,
}

/// <summary>
/// One quad as the shader in `PaintDevice` reads it: a sprite, or a rounded shape that the shader computes,
/// sharp at any size.
/// </summary>
[StructLayout(LayoutKind.Sequential)]
struct PaintItem
{
    /// <summary>The quad's middle in window pixels, and its two axes, each one unit long.</summary>
    public Vector2 Center,
        AxisX,
        AxisY;

    /// <summary>Half the quad's width and height, in units.</summary>
    public Vector2 Half;

    /// <summary>The part of the texture that is shown: all of a sprite, or the tile of a pattern.</summary>
    public Vector4 Source;

    /// <summary>
    /// Corner radius, blur and stroke in units. Blur is the standard deviation of a soft edge; a stroke above 0 makes a ring in
    /// place of a filled shape.
    /// </summary>
    public float Radius,
        Blur,
        Stroke,
        Kind;

    /// <summary>
    /// Where an arc begins and how long it is, in parts of a full turn, clockwise from the top; then the slot of the texture.
    /// </summary>
    public float ArcFrom,
        ArcLength,
        MiddleAt,
        Texture;

    /// <summary>The rectangle outside of which everything is cut off: left, bottom, right and top in window pixels.</summary>
    public Vector4 Clip;

    /// <summary>
    /// A part that need not be drawn, since something opaque covers it: left, bottom, right, top from the center in units.
    /// </summary>
    public Vector4 Hole;

    public uint Top,
        Middle,
        Bottom;

    /// <summary>Edge length of a pattern's tile in units.</summary>
    public float Tile;

    public readonly bool IsFromOutside => Texture == SpriteSource.OutsideSlot;

    /// <summary>The rectangle in which something may be drawn: left, bottom, right and top in window pixels.</summary>
    public readonly Vector4 Edges
    {
        get
        {
            var reach = Half + new Vector2(1 / MathF.Max(1e-4f, MathF.Min(AxisX.Length(), AxisY.Length())) + Blur * 2.5f);
            var size = Vector2.Abs(AxisX) * reach.X + Vector2.Abs(AxisY) * reach.Y;
            return new(
                MathF.Max(Clip.X, Center.X - size.X),
                MathF.Max(Clip.Y, Center.Y - size.Y),
                MathF.Min(Clip.Z, Center.X + size.X),
                MathF.Min(Clip.W, Center.Y + size.Y)
            );
        }
    }

    /// <summary>The rectangle of window pixels that this covers, with nothing to be seen through it; empty for most.</summary>
    public readonly Vector4 Covered
    {
        get
        {
            const float corner = .3f;
            var isOpaque = (Top & Middle & Bottom) >> 24 == byte.MaxValue;
            if (!isOpaque || Kind != (int)ItemKind.Shape || Blur > 0 || Stroke > 0 || ArcLength < 1 || Hole != default)
                return default;
            if (AxisX.Y != 0 || AxisY.X != 0 || AxisX.X <= 0 || AxisY.Y <= 0)
                return default;
            // A rectangle within the rounded one, without its soft edge.
            var reach = (Half - new Vector2(Radius * corner)) * new Vector2(AxisX.X, AxisY.Y) - Vector2.One;
            return new(
                MathF.Ceiling(MathF.Max(Clip.X, Center.X - reach.X)),
                MathF.Ceiling(MathF.Max(Clip.Y, Center.Y - reach.Y)),
                MathF.Floor(MathF.Min(Clip.Z, Center.X + reach.X)),
                MathF.Floor(MathF.Min(Clip.W, Center.Y + reach.Y))
            );
        }
    }

    /// <summary>A rectangle of window pixels: left, bottom, right, top.</summary>
    public static PaintItem Window(Vector4 edges) =>
        new()
        {
            Center = new Vector2(edges.X + edges.Z, edges.Y + edges.W) / 2,
            AxisX = Vector2.UnitX,
            AxisY = Vector2.UnitY,
            Half = new Vector2(edges.Z - edges.X, edges.W - edges.Y) / 2,
            Clip = edges,
        };
}
