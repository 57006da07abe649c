using System.Buffers;
using System.Numerics;

namespace Halvik;

/// <summary>The picture while it is being painted: colours, how high the surface stands, and how solid it is.</summary>
public sealed class SkinCanvas : IDisposable
{
    public int Width { get; }
    public int Height { get; }
    public Vector3[] Colours { get; }
    public float[] Heights { get; }
    public float[] Solid { get; }

    /// <summary>How much each point shines like metal.</summary>
    public float[] Silver { get; }

    public SkinCanvas(int width, int height, Vector3 ground)
    {
        (Width, Height) = (width, height);
        var size = width * height;
        Colours = ArrayPool<Vector3>.Shared.Rent(size);
        Heights = ArrayPool<float>.Shared.Rent(size);
        Solid = ArrayPool<float>.Shared.Rent(size);
        Silver = ArrayPool<float>.Shared.Rent(size);
        Array.Fill(Colours, ground, 0, size);
        Array.Fill(Heights, .25f, 0, size);
        Array.Fill(Solid, 1, 0, size);
        Array.Clear(Silver, 0, size);
    }

    public void Dispose()
    {
        ArrayPool<Vector3>.Shared.Return(Colours);
        ArrayPool<float>.Shared.Return(Heights);
        ArrayPool<float>.Shared.Return(Solid);
        ArrayPool<float>.Shared.Return(Silver);
    }

    /// <summary>Red, green, blue and how solid.</summary>
    public byte[] TakeColours()
    {
        var pixels = new byte[Width * Height * 4];
        for (int i = 0, at = 0; at < pixels.Length; i++, at += 4)
        {
            var colour = Vector3.Clamp(Colours[i] * 255, Vector3.Zero, new Vector3(255));
            (pixels[at], pixels[at + 1], pixels[at + 2], pixels[at + 3]) = (
                (byte)colour.X,
                (byte)colour.Y,
                (byte)colour.Z,
                (byte)(Solid[i] * 255)
            );
        }
        return pixels;
    }

    /// <summary>Slopes to the right and upwards around 128, then the metal.</summary>
    public byte[] TakeRelief()
    {
        var pixels = new byte[Width * Height * 4];
        // Slopes are scaled by the picture's size, so that scales look equally deep in any.
        var strength = 400 * Width / 2048f;
        for (var y = 0; y < Height; y++)
        {
            int above = Math.Max(y - 1, 0) * Width,
                below = Math.Min(y + 1, Height - 1) * Width,
                row = y * Width;
            for (var x = 0; x < Width; x++)
            {
                float dx = Heights[row + Math.Min(x + 1, Width - 1)] - Heights[row + Math.Max(x - 1, 0)],
                    dy = Heights[below + x] - Heights[above + x];
                var at = (row + x) * 4;
                pixels[at] = (byte)Math.Clamp(128 + dx * strength, 0, 255);
                pixels[at + 1] = (byte)Math.Clamp(128 - dy * strength, 0, 255);
                pixels[at + 2] = (byte)(Math.Clamp(Silver[row + x], 0, 1) * 255);
                pixels[at + 3] = 255;
            }
        }
        return pixels;
    }
}
