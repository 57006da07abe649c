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
}
