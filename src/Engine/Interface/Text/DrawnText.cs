/*
 * Turns a laid-out text into atlas quads and hands them to the painter until something they depend
 * on changes. Paint compares the layout, pixel size, outline width and atlas generation with those
 * of the last build, and calls Draw when one differs. Draw fetches the pictures from GlyphCache
 * and keeps them in pixels from the text's corner. Icons are left out of the lists and painted
 * straight from the layout.
 */
using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>Caches the glyph quads of a text, so that a frame only copies them.</summary>
sealed class DrawnText : IPartOfComponent
{
    /// <summary>
    /// Glyph is the index in the layout's Glyphs, since skipped icons and blanks make the two lists
    /// differ in length.
    /// </summary>
    readonly record struct Letter(SpriteSource Source, float X, float Y, int Glyph);

    readonly List<Letter> letters = [],
        outline = [];
    TextLayout? layout;
    float pixels,
        outlineWidth;
    int generation;

    public void Forget() => generation = 0;

    /// <summary>`corner` is the upper left corner of the text.</summary>
    public void Paint(Painter painter, TextLayout text, Vector2 corner, float scale, Colour colour, float outlined = 0, bool plain = false)
    {
        var wanted = painter.RasterScale * scale;
        // A paint without outline ignores the width and passes the old one on, so painting outline
        // and letters in turn does not rebuild both lists each time.
        if (layout != text || pixels != wanted || generation != Atlas.Generation || (outlined > 0 && outlineWidth != outlined))
            Draw(text, wanted, outlined > 0 ? outlined : outlineWidth);

        var origin = Vector2.Transform(corner, painter.Place);
        // Letters are already in raster pixels, so the axes drop that factor: with M11 and
        // RasterScale both 2, the step is 1.
        var (axisX, axisY) = (
            new Vector2(painter.Place.M11, painter.Place.M12) / painter.RasterScale,
            new Vector2(painter.Place.M21, painter.Place.M22) / painter.RasterScale
        );
        // Quads map one to one to pixels here, so a fraction left in the origin would blur them:
        // 10.4 becomes 10.
        if (painter.IsUpright && painter.Scale == painter.RasterScale)
        {
            origin = new Vector2(MathF.Round(origin.X), MathF.Round(origin.Y));
            (axisX, axisY) = (Vector2.UnitX, Vector2.UnitY);
        }
        var tint = colour.Premultiplied(painter.Opacity);
        var (lastColour, lastTint) = ((Colour?)null, tint);
        foreach (var letter in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(outlined > 0 ? outline : letters))
        {
            var own = plain || outlined > 0 ? null : text.Glyphs[letter.Glyph].Colour;
            // Null stands for the text's own colour, so a run without tags keeps the first tint.
            if (own != lastColour)
            {
                lastColour = own;
                lastTint = own is { } set ? set.Faded(colour.A).Premultiplied(painter.Opacity) : tint;
            }
            painter.DrawPixels(letter.Source, origin, axisX, axisY, new Vector2(letter.X, letter.Y), lastTint);
        }
        if (!plain && outlined == 0)
            PaintIcons(painter, text, corner, scale, colour);
    }

    static void PaintIcons(Painter painter, TextLayout text, Vector2 corner, float scale, Colour colour)
    {
        for (var i = 0; i < text.Glyphs.Count; i++)
        {
            if (text.Glyphs[i].Icon is not { } icon)
                continue;
            var area = TextLayout.IconArea(text.Glyphs[i]);
            area = new Area(corner.X + area.Left * scale, corner.Y + area.Bottom * scale, area.Width * scale, area.Height * scale);
            // White around a sign means "untinted"; on paper it would not be seen.
            var ink = text.Glyphs[i].Colour is { } tagged && tagged != Colour.White ? tagged : colour;
            painter.Draw(icon, area, icon.IsOneColour ? ink : Colour.White.WithAlpha(colour.A));
        }
    }

    void Draw(TextLayout text, float wanted, float outlined)
    {
        // Drawing may fill the atlas and so begin a new generation.
        layout = text;
        pixels = wanted;
        outlineWidth = outlined;
        // Taken before Fill: if a letter begins a new generation, this stamp is outdated and the
        // next Paint builds again.
        generation = Atlas.Generation;
        Fill(letters, 0);
        outline.Clear();
        if (outlined > 0)
            Fill(outline, outlined * wanted);

        void Fill(List<Letter> into, float stroke)
        {
            into.Clear();
            for (var i = 0; i < text.Glyphs.Count; i++)
            {
                var glyph = text.Glyphs[i];
                if (glyph.Icon != null)
                    continue;
                var size = glyph.Size * wanted;
                var phases = GlyphCache.PhasesFor(size);
                // Rounding before the split keeps the phase below phases: with 4 phases, 10.3
                // gives whole 10 and phase 1, and 10.9 gives whole 11 and phase 0.
                var x = MathF.Round(glyph.X * wanted * phases) / phases;
                var whole = MathF.Floor(x);
                var picture = GlyphCache.Get(glyph.Font, glyph.Glyph, size, (int)MathF.Round((x - whole) * phases), stroke);
                if (!picture.IsEmpty)
                    into.Add(new Letter(picture.Source, whole + picture.Left, MathF.Round(-glyph.Y * wanted) + picture.Bottom, i));
            }
        }
    }
}
