using System.Numerics;
using SkiaSharp;
using Vantor.Engine.Graphics;

namespace Vantor.Engine.Interface.Painting;

/// <summary>The texture atlas of sprites and glyphs. When its pages are full it is cleared, and what is shown is rasterised anew.</summary>
static unsafe class Atlas
{
    public const int PageSize = 2048,
        MostPages = 6,
        LargestSprite = 2040;
    const int Space = 1,
        UsualPages = 3;
    static readonly Page[] Pages = [.. Enumerable.Range(0, MostPages).Select(static _ => new Page())];
    static int pagesInUse = UsualPages,
        pagesMade;
    static uint texture;
    static bool isFull;

    sealed class Page
    {
        public readonly List<Shelf> Shelves = [];
        public readonly Queue<(int X, int Y, int Width, int Height, byte[] Pixels)> Waiting = [];
    }

    sealed class Shelf
    {
        public int Y,
            Height,
            Used;
    }

    /// <summary>Changes whenever the atlas is cleared.</summary>
    public static int Generation { get; private set; } = 1;

    /// <summary>Draws a picture of that size and keeps it. The canvas begins clear, its origin in the upper left corner.</summary>
    public static SpriteSource Draw(int width, int height, Action<SKCanvas> paint, bool oneColour = false)
    {
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear();
            paint(canvas);
        }
        var pixels = new byte[(width + Space * 2) * (height + Space * 2) * 4];
        var from = bitmap.GetPixelSpan();
        for (var y = 0; y < height; y++)
            from.Slice(y * bitmap.RowBytes, width * 4).CopyTo(pixels.AsSpan(((y + Space) * (width + Space * 2) + Space) * 4));
        if (oneColour)
            KeepLightAsOpacity(pixels);
        return Place(width, height, pixels);
    }

    /// <summary>Art in one colour is drawn white; what is drawn black on it becomes a hole through which the ground shows.</summary>
    static void KeepLightAsOpacity(Span<byte> pixels)
    {
        for (var i = 0; i < pixels.Length; i += 4)
            pixels[i + 1] = pixels[i + 2] = pixels[i + 3] = pixels[i];
    }

    static SpriteSource Place(int width, int height, byte[] pixels)
    {
        var (outerWidth, outerHeight) = (width + Space * 2, height + Space * 2);
        for (var page = 0; page < pagesInUse; page++)
            if (FindRoom(Pages[page].Shelves, outerWidth, outerHeight) is { } room)
            {
                Pages[page].Waiting.Enqueue((room.X, room.Y, outerWidth, outerHeight, pixels));
                var (x, y) = (room.X + Space, room.Y + Space);
                // Top and bottom are swapped, since the first row of the texture is the picture's top.
                return new SpriteSource(new Vector4(x, y + height, x + width, y) / PageSize, page, width, height);
            }
        isFull = true;
        return new SpriteSource(default, 0, width, height);
    }

    static (int X, int Y)? FindRoom(List<Shelf> shelves, int width, int height)
    {
        Shelf? best = null;
        foreach (var shelf in shelves)
            if (
                shelf.Height >= height
                && shelf.Used + width <= PageSize
                && shelf.Height <= height * 1.4f + 4
                && (best == null || shelf.Height < best.Height)
            )
                best = shelf;
        if (best == null)
        {
            var y = shelves.Count == 0 ? 0 : shelves[^1].Y + shelves[^1].Height;
            if (y + height > PageSize || width > PageSize)
                return null;
            shelves.Add(best = new Shelf { Y = y, Height = height });
        }
        best.Used += width;
        return (best.Used - width, best.Y);
    }

    /// <summary>
    /// Makes room when something found no place. True when it did, as the frame must then be gathered anew. A frame that fills
    /// all pages alone gets one more.
    /// </summary>
    public static bool MakeRoomIfFull(bool again)
    {
        if (!isFull || (again && pagesInUse == MostPages))
            return false;
        pagesInUse += again ? 1 : 0;
        Clear();
        return true;
    }

    static void Clear()
    {
        isFull = false;
        Generation++;
        foreach (var page in Pages)
        {
            page.Shelves.Clear();
            page.Waiting.Clear();
        }
    }

    /// <summary>Binds the atlas to that texture unit and uploads what was rasterised since the last call.</summary>
    public static void Bind(int unit)
    {
        Gl.ActiveTexture(Gl.Texture0 + unit);
        if (texture == 0)
            texture = GpuMesh.Make(Gl.GenTextures);
        Gl.BindTexture(Gl.Texture2DArray, texture);
        if (pagesMade != pagesInUse)
            MakePages();
        for (var number = 0; number < pagesInUse; number++)
            while (Pages[number].Waiting.TryDequeue(out var part))
                fixed (byte* pixels = part.Pixels)
                    Gl.TextureArraySubImage(
                        Gl.Texture2DArray,
                        0,
                        part.X,
                        part.Y,
                        number,
                        part.Width,
                        part.Height,
                        1,
                        Gl.Rgba,
                        Gl.Byte,
                        pixels
                    );
    }

    static void MakePages()
    {
        pagesMade = pagesInUse;
        Gl.TextureArrayImage(Gl.Texture2DArray, 0, Gl.Rgba8, PageSize, PageSize, pagesMade, 0, Gl.Rgba, Gl.Byte, null);
        Gl.TextureParameter(Gl.Texture2DArray, Gl.MinFilter, Gl.Linear);
        Gl.TextureParameter(Gl.Texture2DArray, Gl.MagFilter, Gl.Linear);
        Gl.TextureParameter(Gl.Texture2DArray, Gl.WrapS, Gl.ClampToEdge);
        Gl.TextureParameter(Gl.Texture2DArray, Gl.WrapT, Gl.ClampToEdge);
    }
}
