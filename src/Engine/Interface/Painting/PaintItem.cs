using System.Numerics;
using System.Runtime.InteropServices;

namespace Vantor.Engine.Interface.Painting;

enum ItemKind
{
    Sprite = 0,
    Shape = 1,
    Pattern = 2,
}

/// One quad as the shader in `PaintDevice` reads it: a sprite, or a rounded shape that the shader computes,
/// sharp at any size.
[StructLayout(LayoutKind.Sequential)]
struct PaintItem
{
    /// In window pixels; the axes are one unit long.
    public Vector2 Center,
        AxisX,
        AxisY;

    /// Half the size, in units.
    public Vector2 Half;

    /// Sprite: its part of the texture. Pattern: the tile.
    public Vector4 Source;

    /// In units. Blur is the deviation of a soft edge; a ring of `Stroke` instead of a filled shape when it is above 0.
    public float Radius,
        Blur,
        Stroke,
        Kind;

    /// Of a full turn, clockwise from the top. `Texture` is the texture's slot.
    public float ArcFrom,
        ArcLength,
        MiddleAt,
        Texture;

    /// Left, bottom, right, top in window pixels.
    public Vector4 Clip;

    /// Left, bottom, right, top from the center in units: what lies there need not be drawn.
    public Vector4 Hole;

    public uint Top,
        Middle,
        Bottom;

    /// Edge length of a pattern's tile in units.
    public float Tile;
}
