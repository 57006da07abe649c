/*
 * Draws glyph outlines into the atlas and remembers where each one went. Get rounds the request
 * into a key, returns the known picture or lets Draw make it, and first empties the cache if the
 * atlas has begun a new generation. Callers must choose the phase by PhasesFor with the same pixel
 * size that they give to Get.
 */
using SkiaSharp;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>A drawn letter and where its lower left corner is, in pixels from the pen.</summary>
readonly record struct GlyphPicture(SpriteSource Source, float Left, float Bottom, bool IsEmpty);

/// <summary>Letters drawn at the very size they are shown, at up to four places within a pixel.</summary>
static class GlyphCache
{
    /// <summary>
    /// Phases is needed beside the size: 33.9 and 34 both round to 136 quarter pixels, but phase 1
    /// shifts the first by .25 and the second by .5.
    /// </summary>
    readonly record struct Key(Font Font, ushort Glyph, int QuarterPixels, int Phase, int Phases, int Outline);

    static readonly Dictionary<Key, GlyphPicture> Known = [];
    static int generation;

    public static int PhasesFor(float pixels) =>
        pixels < 34 ? 4
        : pixels < 60 ? 2
        : 1;

    public static GlyphPicture Get(Font font, ushort glyph, float pixels, int phase, float outline = 0)
    {
        if (generation != Atlas.Generation)
        {
            Known.Clear();
            generation = Atlas.Generation;
        }
        var phases = PhasesFor(pixels);
        var key = new Key(font, glyph, (int)MathF.Round(pixels * 4), phase, phases, (int)MathF.Round(outline * 4));
        if (!Known.TryGetValue(key, out var picture))
            Known[key] = picture = Draw(key);
        return picture;
    }

    /// <summary>The glyphs of a font that are in the cache, with their sizes in pixels.</summary>
    public static IEnumerable<(int Size, ushort Glyph)> Held(Font font) =>
        Known.Keys.Where(key => key.Font == font).Select(static key => (key.QuarterPixels / 4, key.Glyph));

    static GlyphPicture Draw(Key key)
    {
        using var font = new SKFont(FontFile.Get(key.Font).Typeface, key.QuarterPixels / 4f)
        {
            Hinting = SKFontHinting.None,
            Subpixel = true,
        };
        using var path = font.GetGlyphPath(key.Glyph);
        // Blanks such as spaces are cached as empty pictures, so they are not looked up in the
        // font again.
        if (path == null || path.IsEmpty)
            return new GlyphPicture(default, 0, 0, true);
        var outline = key.Outline / 4f;
        var bounds = path.TightBounds;
        // Half of the stroke lies outside the path.
        bounds.Inflate(outline / 2 + 1, outline / 2 + 1);
        var (left, top) = (MathF.Floor(bounds.Left), MathF.Floor(bounds.Top));
        // The extra pixel on the right takes the phase shift, which is below 1: bounds from -0.4
        // to 10.2 give left -1 and width 13.
        var (width, height) = ((int)MathF.Ceiling(bounds.Right + 1 - left), (int)MathF.Ceiling(bounds.Bottom - top));
        if (width > Atlas.LargestSprite || height > Atlas.LargestSprite)
            return new GlyphPicture(default, 0, 0, true);
        var source = Atlas.Draw(
            width,
            height,
            canvas =>
            {
                using var paint = new SKPaint
                {
                    Color = SKColors.White,
                    IsAntialias = true,
                    Style = outline > 0 ? SKPaintStyle.StrokeAndFill : SKPaintStyle.Fill,
                    StrokeWidth = outline,
                    StrokeJoin = SKStrokeJoin.Round,
                };
                canvas.Translate(-left + (float)key.Phase / key.Phases, -top);
                canvas.DrawPath(path, paint);
            }
        );
        // Skia's y runs downwards, so the sign turns: top -15 and height 17 give -2, two pixels
        // below the baseline.
        return new GlyphPicture(source, left, -(top + height), false);
    }
}
