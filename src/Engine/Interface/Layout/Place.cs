using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>
/// Where a box sits in its parent, whatever the parent's size. Distances are counted inwards from the edge that is named.
/// </summary>
public readonly record struct Place(Vector2 AnchorMin, Vector2 AnchorMax, Vector2 Pivot, Vector2 Offset, Vector2 Stretch = default)
{
    public static Place Center(float right = 0, float up = 0) => At(.5f, .5f, right, up);

    public static Place Top(float inwards = 0, float right = 0) => At(.5f, 1, right, -inwards);

    public static Place Bottom(float inwards = 0, float right = 0) => At(.5f, 0, right, inwards);

    public static Place Left(float inwards = 0, float up = 0) => At(0, .5f, inwards, up);

    public static Place Right(float inwards = 0, float up = 0) => At(1, .5f, -inwards, up);

    public static Place TopLeft(float x = 0, float y = 0) => At(0, 1, x, -y);

    public static Place TopRight(float x = 0, float y = 0) => At(1, 1, -x, -y);

    public static Place BottomLeft(float x = 0, float y = 0) => At(0, 0, x, y);

    public static Place BottomRight(float x = 0, float y = 0) => At(1, 0, -x, y);

    /// <summary>A place as large as the parent, less the margins.</summary>
    public static Place Fill(Edges margins = default) => Span(0, 0, 1, 1, margins);

    public static Place FillTop(Edges margins = default) =>
        Span(0, 1, 1, 1, margins) with
        {
            Pivot = new(.5f, 1),
            Offset = new((margins.Left - margins.Right) / 2, -margins.Top),
        };

    public static Place FillBottom(Edges margins = default) =>
        Span(0, 0, 1, 0, margins) with
        {
            Pivot = new(.5f, 0),
            Offset = new((margins.Left - margins.Right) / 2, margins.Bottom),
        };

    public static Place FillLeft(Edges margins = default) =>
        Span(0, 0, 0, 1, margins) with
        {
            Pivot = new(0, .5f),
            Offset = new(margins.Left, (margins.Bottom - margins.Top) / 2),
        };

    /// <summary>A part of the parent, each edge in 0..1 from its bottom left.</summary>
    public static Place Part(float left, float bottom, float right, float top) => Span(left, bottom, right, top, default);

    /// <summary>Centered on a corner or any other point of the parent, in 0..1 from its bottom left.</summary>
    public static Place On(float x, float y, float right = 0, float up = 0) => At(x, y, right, up) with { Pivot = new(.5f) };

    static Place At(float x, float y, float right, float up) => new(new(x, y), new(x, y), new(x, y), new(right, up));

    static Place Span(float left, float bottom, float right, float top, Edges margins) =>
        new(
            new(left, bottom),
            new(right, top),
            new(.5f),
            new((margins.Left - margins.Right) / 2, (margins.Bottom - margins.Top) / 2),
            -margins.Size
        );
}
