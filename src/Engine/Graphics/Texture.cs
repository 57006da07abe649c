namespace Vantor.Engine.Graphics;

public enum PixelFormat
{
    Rgba8,
    Grey8,
}

/// <summary>
/// How a texture is sampled: repeated or clamped, with mipmaps or without. `Fades`: what it shows is lost with the distance anyway, so that
/// a software renderer, which is slow with mipmaps, does without them.
/// </summary>
public readonly record struct TextureUse(bool Repeat = false, bool Mipmaps = false, bool Sharp = false, bool Fades = false);

/// <summary>
/// A texture on the GPU. It can be made on any thread and without a window; it is sent over when it is first used.
/// Row 0 is the bottom of the picture when v = 0 means the bottom; picture files are stored top row first.
/// </summary>
public sealed unsafe class Texture : IDisposable
{
    readonly TextureUse use;
    readonly PixelFormat format;
    byte[]? waiting;
    uint id;
    (int BaseLevel, int Anisotropy) filtering = (0, 1);

    public int Width { get; private set; }
    public int Height { get; private set; }

    /// <summary>The OpenGL texture name.</summary>
    internal uint Id
    {
        get
        {
            Prepare();
            if (use.Mipmaps && id != 0)
                FollowQuality(QualitySettings.Current);
            return id;
        }
    }

    void FollowQuality(QualityLevel quality)
    {
        // A software renderer would take half a minute for one picture of a lake.
        var isAnisotropic =
            !Gpu.IsSoftware
            && quality.AnisotropicFiltering >= (use.Repeat ? AnisotropicFiltering.Enable : AnisotropicFiltering.ForceEnable);
        var wanted = (BaseLevel: Math.Clamp(quality.TextureLimit, 0, int.Log2(Math.Max(Width, Height))), Anisotropy: isAnisotropic ? 8 : 1);
        if (wanted == filtering)
            return;
        filtering = wanted;
        Gpu.BindForUpload(id);
        Gl.TextureParameter(Gl.Texture2D, Gl.BaseLevel, wanted.BaseLevel);
        Gl.TextureParameter(Gl.Texture2D, Gl.MaxAnisotropy, wanted.Anisotropy);
    }

    public Texture(int width, int height, ReadOnlySpan<byte> pixels, TextureUse use = default, PixelFormat format = PixelFormat.Rgba8)
    {
        if (pixels.Length != width * height * BytesPerPixel(format))
            throw new ArgumentException($"{pixels.Length} bytes do not fill {width} × {height} pixels.");
        Width = width;
        Height = height;
        this.use = use;
        this.format = format;
        waiting = use.Mipmaps ? WithSmallerSizes(pixels) : pixels.ToArray();
    }

    /// <summary>Wraps a texture that something else made and deletes.</summary>
    internal Texture(uint id, int width, int height) => (this.id, Width, Height) = (id, width, height);

    /// <summary>Sends the picture to the GPU now instead of in the frame that first shows it.</summary>
    public void Prepare()
    {
        if (waiting == null || !Gpu.IsReady)
            return;
        id = GpuMesh.Make(Gl.GenTextures);
        Gpu.BindForUpload(id);
        var (kind, stored) = Describe(format);
        Gl.PixelStore(Gl.UnpackAlignment, 1);
        fixed (byte* first = waiting)
        {
            var (level, width, height) = (0, Width, Height);
            for (var at = 0; at < waiting.Length; at += width * height * BytesPerPixel(format))
            {
                (width, height) = SizeOf(level);
                Gl.TextureImage(Gl.Texture2D, level++, stored, width, height, 0, kind, Gl.Byte, first + at);
            }
        }
        SetUse(use);
        waiting = null;
    }

    /// <summary>The width and height of a mipmap; 0 is the picture itself.</summary>
    (int Width, int Height) SizeOf(int level) => (Math.Max(1, Width >> level), Math.Max(1, Height >> level));

    /// <summary>
    /// The picture followed by its mipmaps. They are made here, on the thread that paints: a software renderer takes a tenth of a second for
    /// its first ones, in the middle of a frame.
    /// </summary>
    byte[] WithSmallerSizes(ReadOnlySpan<byte> pixels)
    {
        var (channels, levels) = (BytesPerPixel(format), int.Log2(Math.Max(Width, Height)) + 1);
        var all = new byte[Enumerable.Range(0, levels).Sum(level => SizeOf(level).Width * SizeOf(level).Height) * channels];
        pixels.CopyTo(all);
        for (int level = 1, from = 0, to = pixels.Length; level < levels; level++)
        {
            var ((wide, high), (width, height)) = (SizeOf(level - 1), SizeOf(level));
            var (right, up) = (wide > 1 ? channels : 0, high > 1 ? wide * channels : 0);
            for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
            {
                var at = from + (2 * y * wide + 2 * x) * channels;
                for (var end = at + channels; at < end; at++)
                    all[to++] = (byte)(all[at] + all[at + right] + all[at + up] + all[at + right + up] + 2 >> 2);
            }
            from += wide * high * channels;
        }
        return all;
    }

    internal static void SetUse(TextureUse use)
    {
        var wrap = use.Repeat ? Gl.Repeat : Gl.ClampToEdge;
        var filter = use.Sharp ? Gl.Nearest : Gl.Linear;
        // A software renderer takes twice as long where two mipmaps are blended.
        var mipmaps =
            !Gpu.IsSoftware ? Gl.LinearMipmap
            : use.Fades ? Gl.Linear
            : Gl.LinearNearestMipmap;
        Gl.TextureParameter(Gl.Texture2D, Gl.WrapS, wrap);
        Gl.TextureParameter(Gl.Texture2D, Gl.WrapT, wrap);
        Gl.TextureParameter(Gl.Texture2D, Gl.MinFilter, use.Mipmaps ? mipmaps : filter);
        Gl.TextureParameter(Gl.Texture2D, Gl.MagFilter, filter);
    }

    static int BytesPerPixel(PixelFormat format) => format == PixelFormat.Grey8 ? 1 : 4;

    static (int Kind, int Stored) Describe(PixelFormat format) => format == PixelFormat.Grey8 ? (Gl.Red, Gl.R8) : (Gl.Rgba, Gl.Rgba8);

    public void Dispose()
    {
        waiting = null;
        if (id == 0 || !Gpu.IsReady)
            return;
        Gpu.ForgetTexture(id);
        GpuMesh.Delete(Gl.DeleteTextures, ref id);
    }
}
