using System.Numerics;
using SkiaSharp;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>
/// The drawn art of the game: SVG files in content/art, by their path there without the ending ("icons/fish").
/// The build turns them into one quick file beside the program; without it the SVG files themselves are read.
/// </summary>
public static class Art
{
    static readonly Dictionary<string, Sprite> Known = [];
    static ArtPack? pack;

    static ArtPack Pack => pack ??= ArtPack.Open();

    public static bool Exists(string name)
    {
        lock (Known)
            return Known.ContainsKey(name) || Pack.Contains(name);
    }

    /// <summary>The art of that name. Art that does not exist is told to the log once and shown as a plain mark.</summary>
    public static Sprite Get(string name)
    {
        lock (Known)
        {
            if (Known.TryGetValue(name, out var known))
                return known;
            if (!Pack.Contains(name))
                EngineLog.Write(LogLevel.Warning, $"There is no art called \"{name}\".");
            return Known[name] = new DrawnSprite(name, Pack);
        }
    }

    /// <summary>The art in pixels, for textures of the world; null when there is none of that name. Any thread.</summary>
    public static Graphics.Bitmap? Paint(string name, int width)
    {
        Drawing? art;
        lock (Known)
            art = Pack.Contains(name) ? Pack.Read(name) : null;
        using var picture = art?.Picture;
        if (art == null || picture == null)
            return null;
        var height = (int)(width * art.Size.Y / art.Size.X);
        using var bitmap = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        using (var canvas = new SKCanvas(bitmap))
        {
            canvas.Clear();
            canvas.Scale(width / art.Size.X);
            canvas.DrawPicture(picture);
        }
        return new Graphics.Bitmap(width, height, bitmap.Bytes);
    }
}

/// <summary>A sprite of vector art.</summary>
sealed class DrawnSprite(string name, ArtPack pack) : RasterSprite
{
    Drawing? drawing;

    public override string Name => name;
    public override Vector2 Size => Read().Size;
    public override bool IsOneColour => Read().IsOneColour;

    Drawing Read() => drawing ??= pack.Read(name);

    private protected override void Draw(SKCanvas canvas, int width, int height)
    {
        var art = Read();
        canvas.Scale(width / art.Size.X, height / art.Size.Y);
        if (art.Picture != null)
        {
            canvas.DrawPicture(art.Picture);
            return;
        }
        using var magenta = new SKPaint { Color = SKColors.Magenta };
        canvas.DrawRect(art.Size.X * .2f, art.Size.Y * .2f, art.Size.X * .6f, art.Size.Y * .6f, magenta);
    }
}
