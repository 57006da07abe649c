using System.Numerics;
using System.Runtime.InteropServices;

namespace Vantor.Engine.Graphics;

/// <summary>One vertex of a mesh. In shaders: `vertexPosition`, `vertexNormal`, `vertexUv`, `vertexExtra`, `vertexColour`.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct Vertex(Vector3 Position, Vector3 Normal, Vector2 Uv, Vector2 Extra, Rgba Colour);

/// <summary>A colour in four bytes.</summary>
[StructLayout(LayoutKind.Sequential)]
public readonly record struct Rgba(byte R, byte G, byte B, byte A = 255)
{
    public static readonly Rgba White = new(255, 255, 255);

    public Vector3 Rgb => new(R / 255f, G / 255f, B / 255f);

    public static Rgba From(Vector3 colour, float alpha = 1) => new(ToByte(colour.X), ToByte(colour.Y), ToByte(colour.Z), ToByte(alpha));

    public static Rgba From(Vector4 colour) => new(ToByte(colour.X), ToByte(colour.Y), ToByte(colour.Z), ToByte(colour.W));

    /// <summary>"#RRGGBB" as red, green and blue in 0..1.</summary>
    public static Vector3 Hex(string text)
    {
        var value = Convert.ToInt32(text.TrimStart('#'), 16);
        return new Vector3(value >> 16 & 255, value >> 8 & 255, value & 255) / 255;
    }

    static byte ToByte(float value) => (byte)Math.Clamp(value * 255 + .5f, 0, 255);
}

/// <summary>What one copy of a mesh brings along when many are drawn at once. In shaders: `instanceToWorld` and `instanceData`.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct Instance(Matrix4x4 ToWorld, Vector4 Data = default);

/// <summary>A bounding sphere.</summary>
public readonly record struct Sphere(Vector3 Center, float Radius)
{
    public static Sphere Around(ReadOnlySpan<Vertex> vertices)
    {
        if (vertices.IsEmpty)
            return default;
        var (min, max) = (vertices[0].Position, vertices[0].Position);
        foreach (ref readonly var vertex in vertices)
            (min, max) = (Vector3.Min(min, vertex.Position), Vector3.Max(max, vertex.Position));
        return new Sphere((min + max) / 2, Vector3.Distance(min, max) / 2);
    }

    public Sphere Transformed(in Matrix4x4 m)
    {
        var scale = MathF.Max(
            new Vector3(m.M11, m.M12, m.M13).Length(),
            MathF.Max(new Vector3(m.M21, m.M22, m.M23).Length(), new Vector3(m.M31, m.M32, m.M33).Length())
        );
        return new Sphere(Vector3.Transform(Center, m), Radius * scale);
    }
}
