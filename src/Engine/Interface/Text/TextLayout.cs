/*
 * Breaks styled characters into lines and places their glyphs and icons, for drawing and for
 * finding the caret. Arrange clears the last result, then lets FindLine choose the range of a line
 * and PlaceLine add its glyphs, and stretches or shifts the lines as the alignment asks. The
 * characters of a line have one glyph apiece, in order; Justify and CaretAt count on that to get
 * from a character to its glyph. CaretAt answers from the last Arrange, so arrange again after the
 * text changes.
 */
using System.Numerics;

namespace Vantor.Engine.Interface;

public enum TextAlign
{
    Left,
    Center,
    Right,
    Justified,
}

/// <summary>A letter in its place: x from the left, y of the baseline from the top, in units, downwards.</summary>
record struct PlacedGlyph(ushort Glyph, Font Font, float Size, float X, float Y, Colour? Colour, Sprite? Icon, float Advance);

/// <summary>A text broken into lines.</summary>
sealed class TextLayout : IPartOfComponent
{
    /// <summary>A line is this much higher than its letters' size, and its capitals stand in the middle of it.</summary>
    public const float LineHeight = 1.26f;
    const float CapitalHeight = .714f,
        IconSize = 1.1f;

    readonly List<PlacedGlyph> glyphs = [];
    /// <summary>
    /// Start and End are indices into the text, End excluded. The space or line break that ends a
    /// line is in no range and has no glyph, so text and glyph indices drift apart.
    /// </summary>
    readonly List<(int Start, int End, int FirstGlyph, float Baseline)> lineStarts = [];

    public List<PlacedGlyph> Glyphs => glyphs;
    public Vector2 Size { get; private set; }
    public int LineCount { get; private set; }

    /// <summary>Breaks at spaces; a word that is too long for a line is broken where the line ends.</summary>
    public void Arrange(
        List<StyledCharacter> text,
        float maxWidth,
        TextAlign align,
        float lineSpacing,
        float letterSpacing,
        float fallbackSize
    )
    {
        glyphs.Clear();
        lineStarts.Clear();
        var y = 0f;
        var widest = 0f;
        var lines = 0;
        var start = 0;
        // With `<=` an empty text still gets one line, and a text that ends in a line break gets
        // an empty last one: for "a\n" the second round starts at 2, the text's length.
        while (start <= text.Count)
        {
            var (end, next, hard) = FindLine(text, start, maxWidth, letterSpacing);
            var size = 0f;
            for (var i = start; i < end; i++)
                size = MathF.Max(size, text[i].Size);
            // An empty line has no letters to measure. It takes the size of its line break, or the
            // fallback at the end of the text.
            if (size == 0)
                size = start < text.Count ? text[start].Size : fallbackSize;
            var height = size * LineHeight * lineSpacing;
            var baseline = y + height / 2 + size * CapitalHeight / 2;
            var first = glyphs.Count;
            lineStarts.Add((start, end, first, baseline));
            var width = PlaceLine(text, start, end, baseline, letterSpacing);
            widest = MathF.Max(widest, width);
            // A line that the text itself ends, as it does the last, is not stretched.
            if (align == TextAlign.Justified && !hard && next <= text.Count && float.IsFinite(maxWidth))
                Justify(first, text, start, end, maxWidth - width);
            lines++;
            y += height;
            if (next > text.Count || (next == text.Count && !hard))
                break;
            start = next;
        }
        Size = new Vector2(align == TextAlign.Justified && lines > 1 ? maxWidth : widest, y);
        LineCount = lines;
        // Lines are aligned within the text's own width, so this has to wait until the widest is
        // known.
        if (align is TextAlign.Center or TextAlign.Right)
            AlignLines(align, Size.X);
    }

    /// <summary>The end of the line, where the next begins, and whether the text itself breaks there.</summary>
    static (int End, int Next, bool Hard) FindLine(List<StyledCharacter> text, int start, float maxWidth, float letterSpacing)
    {
        var (width, space) = (0f, -1);
        for (var i = start; i < text.Count; i++)
        {
            if (text[i].Character == '\n')
                return (i, i + 1, true);
            if (text[i].Character == ' ')
                space = i;
            width += Advance(text, i, start, letterSpacing);
            // A hair more is allowed: a text measured at its own width must fit into it.
            if (width <= maxWidth + .01f || i == start || text[i].Character == ' ')
                continue;
            // With characters 10 wide and a width of 35, "ab cd" runs over at c: the line is 0 to
            // 2 and the next starts at 3, past the space. Breaking at a space that starts the line
            // would leave the line empty.
            if (space > start)
                return (space, space + 1, false);
            // The first character is let through however wide it is, so this line holds at least
            // one and Arrange gets on.
            return (i, i, false);
        }
        return (text.Count, text.Count + 1, true);
    }

    static float Advance(List<StyledCharacter> text, int at, int start, float letterSpacing)
    {
        var character = text[at];
        if (character.Icon != null)
            return character.Size * IconWidth(character.Icon) + letterSpacing;
        var font = FontFile.Get(character.Font);
        // The first letter of a line has no neighbour to kern against, nor has one after an icon.
        var kerning = at > start && text[at - 1].Icon == null ? font.Kerning(text[at - 1].Character, character.Character) : 0;
        return (font.Find(character.Character).Advance + kerning) * character.Size + letterSpacing;
    }

    /// <summary>
    /// Measures a word as if it stood at the start of a line, so without kerning against the space
    /// before it.
    /// </summary>
    public static float WidestWord(List<StyledCharacter> text, float letterSpacing)
    {
        var (widest, width, start) = (0f, 0f, 0);
        for (var i = 0; i < text.Count; i++)
        {
            if (text[i].Character is ' ' or '\n')
                (width, start) = (0, i + 1);
            else
                widest = MathF.Max(widest, width += Advance(text, i, start, letterSpacing));
        }
        return widest;
    }

    /// <summary>
    /// In parts of the font size. An icon twice as wide as high takes 2.2 + .08 = 2.28; IconArea
    /// leaves half of the .08 free on the left.
    /// </summary>
    static float IconWidth(Sprite icon) => IconSize * (icon.Size.Y > 0 ? icon.Size.X / icon.Size.Y : 1) + .08f;

    float PlaceLine(List<StyledCharacter> text, int start, int end, float baseline, float letterSpacing)
    {
        var x = 0f;
        for (var i = start; i < end; i++)
        {
            var character = text[i];
            var advance = Advance(text, i, start, letterSpacing);
            if (character.Icon != null)
            {
                glyphs.Add(new PlacedGlyph(0, character.Font, character.Size, x, baseline, character.Colour, character.Icon, advance));
            }
            else
            {
                // Taking the spacing and the letter's own width off `advance` again leaves just
                // the kerning. At size 40, an own width of .5 and kerning of -.05 put the letter
                // at x - 2.
                var (glyph, own) = FontFile.Get(character.Font).Find(character.Character);
                // Kerning moves the letter itself, not the one after it.
                glyphs.Add(
                    new PlacedGlyph(
                        glyph,
                        character.Font,
                        character.Size,
                        x + advance - letterSpacing - own * character.Size,
                        baseline - character.Rise,
                        character.Colour,
                        null,
                        own * character.Size
                    )
                );
            }
            x += advance;
        }
        // The spacing after the last letter is no part of the width.
        return MathF.Max(0, x - letterSpacing);
    }

    void Justify(int first, List<StyledCharacter> text, int start, int end, float spare)
    {
        var spaces = 0;
        for (var i = start; i < end; i++)
            spaces += text[i].Character == ' ' ? 1 : 0;
        // A piece of one long word has no gap to widen and stays at the left.
        if (spaces == 0)
            return;
        var shift = 0f;
        for (var i = start; i < end; i++)
        {
            // With 30 to spare and two spaces, the first word stays, the second moves by 15 and
            // the third by 30, up to the edge.
            var at = first + i - start;
            glyphs[at] = glyphs[at] with { X = glyphs[at].X + shift };
            if (text[i].Character == ' ')
                shift += spare / spaces;
        }
    }

    void AlignLines(TextAlign align, float width)
    {
        for (var i = 0; i < glyphs.Count; )
        {
            var end = i;
            while (end < glyphs.Count && glyphs[end].Y == glyphs[i].Y)
                end++;
            var spare = width - (glyphs[end - 1].X + glyphs[end - 1].Advance);
            var shift = align == TextAlign.Center ? spare / 2 : spare;
            for (; i < end; i++)
                glyphs[i] = glyphs[i] with { X = glyphs[i].X + shift };
        }
    }

    /// <summary>x from the left and y from the top of the lower end of a caret before that character.</summary>
    public (float X, float Y) CaretAt(int character, float size)
    {
        // Looks for the last line that starts at or before the character. In "ab cd" broken at its
        // space, 2 is the end of the first line and 3 the start of the second.
        var at = lineStarts.Count - 1;
        while (at > 0 && lineStarts[at].Start > character)
            at--;
        if (at < 0)
            return (0, size);
        var (start, end, first, baseline) = lineStarts[at];
        // A place past the line's end is clamped to one beyond its last glyph; the caret then
        // stands at that glyph's right edge.
        var index = first + Math.Clamp(character, start, end) - start;
        var x =
            end == start ? 0
            : character >= end ? glyphs[index - 1].X + glyphs[index - 1].Advance
            : glyphs[index].X;
        return (x, baseline + size * .2f);
    }

    /// <summary>The box of an icon that stands in a line of text.</summary>
    public static Area IconArea(in PlacedGlyph glyph)
    {
        var height = glyph.Size * IconSize;
        var width = height * (glyph.Icon!.Size.Y > 0 ? glyph.Icon.Size.X / glyph.Icon.Size.Y : 1);
        // Centred on the middle of the capitals. Y changes its sign because the area counts
        // upwards and glyphs count downwards.
        return new Area(glyph.X + glyph.Size * .04f, -glyph.Y + glyph.Size * CapitalHeight / 2 - height / 2, width, height);
    }
}
