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
    /// <summary>In window pixels; the axes are one unit long.</summary>
    public Vector2 Center,
        AxisX,
        AxisY;

    /// <summary>Half the size, in units.</summary>
    public Vector2 Half;

    /// <summary>Sprite: its part of the texture. Pattern: the tile.</summary>
    public Vector4 Source;

    /// <summary>In units. Blur is the deviation of a soft edge; a ring of `Stroke` instead of a filled shape when it is above 0.</summary>
    public float Radius,
        Blur,
        Stroke,
        Kind;

    /// <summary>Of a full turn, clockwise from the top. `Texture` is the texture's slot.</summary>
    public float ArcFrom,
        ArcLength,
        MiddleAt,
        Texture;

    /// <summary>Left, bottom, right, top in window pixels.</summary>
    public Vector4 Clip;

    /// <summary>Left, bottom, right, top from the center in units: what lies there need not be drawn.</summary>
    public Vector4 Hole;

    public uint Top,
        Middle,
        Bottom;

    /// <summary>Edge length of a pattern's tile in units.</summary>
    public float Tile;
}
