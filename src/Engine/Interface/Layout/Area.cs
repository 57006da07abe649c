using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>A rectangle; y grows upwards.</summary>
public readonly record struct Area(float Left, float Bottom, float Width, float Height)
{
    public float Right => Left + Width;
    public float Top => Bottom + Height;
    public Vector2 Size => new(Width, Height);
    public Vector2 Center => new(Left + Width / 2, Bottom + Height / 2);

    public static Area Around(Vector2 center, Vector2 size) => new(center.X - size.X / 2, center.Y - size.Y / 2, size.X, size.Y);

    public bool Contains(Vector2 point) => point.X >= Left && point.X <= Right && point.Y >= Bottom && point.Y <= Top;

    public Area Moved(float x, float y) => new(Left + x, Bottom + y, Width, Height);

    public Area Shrunk(float by) => new(Left + by, Bottom + by, Width - by * 2, Height - by * 2);

    public Area Shrunk(Edges by) => new(Left + by.Left, Bottom + by.Bottom, Width - by.Left - by.Right, Height - by.Top - by.Bottom);
}

/// <summary>
/// Four distances from the sides of a rectangle. One number stands for all four, two for the sides and for top and bottom.
/// </summary>
public readonly record struct Edges(float Left, float Top, float Right, float Bottom)
{
    public float Across => Left + Right;
    public float Along => Top + Bottom;
    public Vector2 Size => new(Across, Along);

    public static implicit operator Edges(float all) => new(all, all, all, all);

    public static implicit operator Edges((float Sides, float TopAndBottom) both) =>
        new(both.Sides, both.TopAndBottom, both.Sides, both.TopAndBottom);
}
