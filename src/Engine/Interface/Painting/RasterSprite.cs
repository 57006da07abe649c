/*
 * Keeps a small cache of atlas pictures for a sprite, one for each pixel size. A request is
 * rounded, limited to what the atlas takes, then looked up; on a miss the subclass's `Draw` paints
 * a new picture through `Atlas.Draw`. The cache holds for one atlas generation and is emptied when
 * that changes.
 */
using SkiaSharp;

namespace Vantor.Engine.Interface.Painting;

/// <summary>A sprite that is rasterised once for each size that is asked for.</summary>
abstract class RasterSprite : Sprite
{
    const int MostSizes = 12;
    readonly List<SpriteSource> sources = [];
    int generation;

    private protected abstract void Draw(SKCanvas canvas, int width, int height);

    internal override bool TryResolve(float pixelWidth, float pixelHeight, out SpriteSource source)
    {
        source = default;
        // A side of half a pixel or less rounds to 0, and the caller is told that there is nothing
        // to draw.
        var (width, height) = ((int)MathF.Round(pixelWidth), (int)MathF.Round(pixelHeight));
        if (width < 1 || height < 1)
            return false;
        // One factor shrinks both sides, so proportions stay: twice the limit by 10 becomes the
        // limit by 5. A very thin side still keeps one pixel.
        var fit = MathF.Min(1, Atlas.LargestSprite / (float)Math.Max(width, height));
        (width, height) = (Math.Max(1, (int)(width * fit)), Math.Max(1, (int)(height * fit)));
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
        // The sprite is shown at ever new sizes, as while it grows slowly: the nearest one will do.
        if (sources.Count >= MostSizes)
        {
            // Only widths are compared, so the picture's height may differ from the one asked for;
            // on a tie the older entry wins.
            source = FindNearest(width);
            return true;
        }
        sources.Add(source = Make(width, height));
        return true;
    }

    /// <summary>The same sprite with its colours sent through a matrix of 4 × 5 numbers.</summary>
    internal Sprite Filtered(float[] colourMatrix) => new FilteredSprite(this, colourMatrix);

    sealed class FilteredSprite(RasterSprite original, float[] colourMatrix) : RasterSprite
    {
        public override string Name => original.Name;
        public override System.Numerics.Vector2 Size => original.Size;

        private protected override void Draw(SKCanvas canvas, int width, int height)
        {
            using var filter = SKColorFilter.CreateColorMatrix(colourMatrix);
            using var paint = new SKPaint { ColorFilter = filter };
            // The filter acts when `Restore` lays the finished layer onto the canvas, so it
            // reaches whatever the original draws.
            canvas.SaveLayer(paint);
            original.Draw(canvas, width, height);
            canvas.Restore();
        }
    }

    SpriteSource Make(int width, int height) => Atlas.Draw(width, height, canvas => Draw(canvas, width, height), IsOneColour);

    SpriteSource FindNearest(int width)
    {
        var best = sources[0];
        for (var i = 1; i < sources.Count; i++)
            if (Math.Abs(sources[i].Width - width) < Math.Abs(best.Width - width))
                best = sources[i];
        return best;
    }
}
