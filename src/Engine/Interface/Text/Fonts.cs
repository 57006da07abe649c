using System.Text;
using HarfBuzzSharp;
using SkiaSharp;

namespace Vantor.Engine.Interface;

/// <summary>The widths and weights of Open Sans that the game writes in.</summary>
public enum Font
{
    /// <summary>The font for titles, labels and numbers.</summary>
    Heavy,

    /// <summary>The font for small labels.</summary>
    Bold,

    /// <summary>The font for sentences.</summary>
    Body,
    BodyBold,
    HeavyItalic,
    BoldItalic,
    BodyItalic,
}

public static class FontExtensions
{
    /// <summary>The characters of the font that have been drawn into the atlas, by their size in pixels, smallest first.</summary>
    public static IEnumerable<(int Size, string Characters)> CharactersInAtlas(this Font font) =>
        from held in GlyphCache.Held(font)
        group held.Glyph by held.Size into size
        orderby size.Key
        select (size.Key, FontFile.Get(font).CharactersOf([.. size]));
}

/// <summary>Measures of one font, as parts of the font size.</summary>
sealed class FontFile
{
    static readonly Dictionary<Font, FontFile> Loaded = [];
    static readonly Feature[] NoLigatures = [new(new Tag('l', 'i', 'g', 'a'), 0)];

    readonly Dictionary<int, (ushort Glyph, float Advance)> characters = [];
    readonly Dictionary<(int, int), float> pairs = [];
    readonly SKData data;
    readonly Blob blob;
    readonly HarfBuzzSharp.Face face;
    readonly HarfBuzzSharp.Font shaper;
    readonly HarfBuzzSharp.Buffer buffer = new();
    readonly SKFont measure;
    readonly int unitsPerEm;

    public SKTypeface Typeface { get; }

    FontFile(Font font)
    {
        data = SKData.CreateCopy(ReadFile(font));
        Typeface = SKTypeface.FromData(data);
        unitsPerEm = Typeface.UnitsPerEm;
        measure = new SKFont(Typeface, unitsPerEm)
        {
            Hinting = SKFontHinting.None,
            Subpixel = true,
            LinearMetrics = true,
        };
        // The shaper reads from these as long as it lives.
        blob = new Blob(data.Data, (int)data.Size, MemoryMode.ReadOnly);
        face = new HarfBuzzSharp.Face(blob, 0);
        shaper = new HarfBuzzSharp.Font(face);
        shaper.SetScale(unitsPerEm, unitsPerEm);
        shaper.SetFunctionsOpenType();
        // Shaping allocates, and a running clock would bring a new pair every second.
        for (var pair = 0; pair < 100; pair++)
            Kerning('0' + pair / 10, '0' + pair % 10);
    }

    public static FontFile Get(Font font)
    {
        lock (Loaded)
            return Loaded.TryGetValue(font, out var known) ? known : Loaded[font] = new FontFile(font);
    }

    static byte[] ReadFile(Font font)
    {
        using var stream =
            typeof(FontFile).Assembly.GetManifestResourceStream($"OpenSans.{font}.ttf")
            ?? throw new FileNotFoundException($"The font {font} is not built in.");
        var file = new byte[stream.Length];
        stream.ReadExactly(file);
        return file;
    }

    /// <summary>Finds the glyph of a character; it is 0 for those that the font does not have.</summary>
    public (ushort Glyph, float Advance) Find(int character)
    {
        if (characters.TryGetValue(character, out var known))
            return known;
        var glyph = measure.GetGlyph(character);
        Span<float> widths = stackalloc float[1];
        measure.GetGlyphWidths([glyph], widths, []);
        return characters[character] = (glyph, widths[0] / unitsPerEm);
    }

    public string CharactersOf(HashSet<ushort> glyphs) =>
        string.Concat(
            characters
                .Keys.Where(character => Rune.IsValid(character) && glyphs.Contains(Find(character).Glyph))
                .Order()
                .Select(char.ConvertFromUtf32)
        );

    /// <summary>Kerning of a pair of characters, usually 0 or less.</summary>
    public float Kerning(int first, int second)
    {
        if (first > 0xFFFF || second > 0xFFFF || first == ' ' || second == ' ')
            return 0;
        if (pairs.TryGetValue((first, second), out var known))
            return known;
        App.RequireMainThread("Text");
        buffer.ClearContents();
        buffer.AddUtf16([(char)first, (char)second]);
        buffer.GuessSegmentProperties();
        shaper.Shape(buffer, NoLigatures);
        var width = 0;
        foreach (var position in buffer.GetGlyphPositionSpan())
            width += position.XAdvance;
        return pairs[(first, second)] = (float)width / unitsPerEm - Find(first).Advance - Find(second).Advance;
    }
}
