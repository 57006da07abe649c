using System.Numerics;
using SkiaSharp;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// The drawn art of the game: SVG files in content/art, by their path there without the ending ("icons/fish").
/// The build turns them into one quick file beside the program; without it the SVG files themselves are read.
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

    /// Never null: art that does not exist is told to the log once and shown as a plain mark.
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
}

/// A sprite of vector art. Each size that is asked for is drawn once.
sealed class DrawnSprite(string name, ArtPack pack) : Sprite
{
    const int MostSizes = 6;
    readonly List<SpriteSource> sources = [];
    Drawing? drawing;
    int generation;

    public override string Name => name;
    public override Vector2 Size => Read().Size;
    public override bool IsOneColour => Read().IsOneColour;

    Drawing Read() => drawing ??= pack.Read(name);

    internal override bool TryResolve(float pixelWidth, float pixelHeight, out SpriteSource source)
    {
        var (width, height) = ((int)MathF.Round(pixelWidth), (int)MathF.Round(pixelHeight));
        if (generation != Atlas.Generation)
        {
            sources.Clear();
            generation = Atlas.Generation;
        }
        for (var i = 0; i < sources.Count; i++)
            if (sources[i].Width == width && sources[i].Height == height)
            {
                source = sources[i];
                return true;
            }
        source = default;
        if (width < 1 || height < 1)
            return false;
        // Something grows or shrinks slowly: the nearest size will do.
        if (sources.Count >= MostSizes)
        {
            source = FindNearest(width);
            return true;
        }
        source = Draw(width, height);
        sources.Add(source);
        return true;
    }

    SpriteSource FindNearest(int width) => sources.MinBy(known => MathF.Abs(known.Width - width));

    SpriteSource Draw(int width, int height)
    {
        var fit = MathF.Min(1, Atlas.LargestSprite / (float)Math.Max(width, height));
        (width, height) = (Math.Max(1, (int)(width * fit)), Math.Max(1, (int)(height * fit)));
        var art = Read();
        return Atlas.Draw(width, height, canvas =>
        {
            canvas.Scale(width / art.Size.X, height / art.Size.Y);
            if (art.Picture != null)
                canvas.DrawPicture(art.Picture);
            else
                canvas.DrawRect(art.Size.X * .2f, art.Size.Y * .2f, art.Size.X * .6f, art.Size.Y * .6f, new SKPaint { Color = SKColors.Magenta });
        }, art.IsOneColour);
    }
}
