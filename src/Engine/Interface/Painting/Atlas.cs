using System.Numerics;
using Raylib_cs;
using SkiaSharp;

namespace Vantor.Engine.Interface.Painting;

/// Small pictures share a few large textures. When those are full, everything is thrown out and drawn anew as it is needed.
static unsafe class Atlas
{
    public const int PageSize = 2048, Pages = 3, LargestSprite = 2040;
    const int Space = 1;
    static readonly Page[] All = [new(), new(), new()];
    static readonly List<Shelf>[] Shelves = [[], [], []];
    static bool isFull;

    sealed class Page
    {
        public uint Texture;
        public readonly Queue<(int X, int Y, int Width, int Height, byte[] Pixels)> Waiting = [];
    }

    sealed class Shelf
    {
        public int Y, Height, Used;
    }

    /// Changes when all sprites have lost their places.
    public static int Generation { get; private set; } = 1;

    /// Draws a picture of that size and keeps it. The canvas begins clear, its origin in the upper left corner.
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

    /// Art in one colour is drawn white; what is drawn black on it becomes a hole through which the ground shows.
    static void KeepLightAsOpacity(Span<byte> pixels)
    {
        for (var i = 0; i < pixels.Length; i += 4)
            pixels[i + 1] = pixels[i + 2] = pixels[i + 3] = pixels[i];
    }

    static SpriteSource Place(int width, int height, byte[] pixels)
    {
        var (outerWidth, outerHeight) = (width + Space * 2, height + Space * 2);
        for (var page = 0; page < Pages; page++)
            if (FindRoom(Shelves[page], outerWidth, outerHeight) is { } room)
            {
                All[page].Waiting.Enqueue((room.X, room.Y, outerWidth, outerHeight, pixels));
                var (x, y) = (room.X + Space, room.Y + Space);
                // The first row of the texture is the picture's top.
                return new SpriteSource(new Vector4(x, y + height, x + width, y) / PageSize, page, width, height);
            }
        isFull = true;
        return new SpriteSource(default, 0, width, height);
    }

    static (int X, int Y)? FindRoom(List<Shelf> shelves, int width, int height)
    {
        Shelf? best = null;
        foreach (var shelf in shelves)
            if (shelf.Height >= height && shelf.Used + width <= PageSize && shelf.Height <= height * 1.4f + 4 && (best == null || shelf.Height < best.Height))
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

    /// Between two frames.
    public static void MakeRoomIfFull()
    {
        if (isFull)
            Clear();
    }

    public static void Clear()
    {
        isFull = false;
        Generation++;
        foreach (var shelves in Shelves)
            shelves.Clear();
        foreach (var page in All)
            page.Waiting.Clear();
    }

    /// The texture of a page with everything in it that was drawn so far.
    public static uint Upload(int number)
    {
        var page = All[number];
        if (page.Texture == 0)
        {
            if (page.Waiting.Count == 0)
                return 0;
            page.Texture = Rlgl.LoadTexture(null, PageSize, PageSize, PixelFormat.UncompressedR8G8B8A8, 1);
            const int minFilter = 0x2801, magFilter = 0x2800, linear = 0x2601;
            Rlgl.TextureParameters(page.Texture, minFilter, linear);
            Rlgl.TextureParameters(page.Texture, magFilter, linear);
        }
        while (page.Waiting.TryDequeue(out var part))
            fixed (byte* pixels = part.Pixels)
                Rlgl.UpdateTexture(page.Texture, part.X, part.Y, part.Width, part.Height, PixelFormat.UncompressedR8G8B8A8, pixels);
        return page.Texture;
    }

    /// The window is gone, and the textures with it.
    public static void Forget()
    {
        foreach (var page in All)
            page.Texture = 0;
        Clear();
    }
}
