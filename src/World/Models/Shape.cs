using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Small tools that the modelled plants and things share.</summary>
public static class Shape
{
    public static Vector3 Hex(string colour) => Rgba.Hex(colour);

    public static Vector3 Mix(Vector3 a, Vector3 b, float t) => Maths.Lerp(a, b, t);

    /// <summary>A level direction at an angle in radians.</summary>
    public static Vector3 Around(float angle) => new(MathF.Cos(angle), 0, MathF.Sin(angle));

    public static Vector3 Up(float height) => new(0, height, 0);

    /// <summary>How a corner takes light and wind: see scenery.glsl.</summary>
    public static Vertex With(
        this Vertex corner,
        Vector3? normal = null,
        float? bend = null,
        float? thin = null,
        Vector3? colour = null,
        float? open = null
    )
    {
        var was = corner.Colour;
        return corner with
        {
            Normal = normal is { } n ? Vector3.Normalize(n) : corner.Normal,
            Extra = new Vector2(bend ?? corner.Extra.X, thin ?? corner.Extra.Y),
            Colour = Rgba.From(colour ?? was.Rgb, open ?? was.A / 255f),
        };
    }
}
