/*
 * Holds a colour as four floats with the opacity kept separate, and converts it from text and to
 * packed bytes. Text becomes a number with red in the highest byte, which FromBytes splits up.
 * Premultiplied packs the other way round, with red in the lowest byte, so the two layouts must
 * not be mixed.
 */
using System.Globalization;
using System.Numerics;

namespace Vantor.Engine;

/// <summary>Red, green, blue and opacity in 0..1. A text such as "#FFAA42" or "orange" can stand for one.</summary>
public readonly record struct Colour(float R, float G, float B, float A = 1)
{
    public static readonly Colour White = new(1, 1, 1),
        Black = new(0, 0, 0),
        Clear = new(0, 0, 0, 0);

    /// <summary>
    /// Names and values alternate, divided by any white space, so a pair may run over a line end. A
    /// repeated name makes ToDictionary throw when the type is initialised.
    /// </summary>
    static readonly Dictionary<string, uint> Names = """
        aqua 00FFFF black 000000 blue 0000FF brown A52A2A cyan 00FFFF darkblue 0000A0 fuchsia FF00FF green 008000 grey 808080
        gray 808080 lightblue ADD8E6 lime 00FF00 magenta FF00FF maroon 800000 navy 000080 olive 808000 orange FFA500 purple
        800080 red FF0000 silver C0C0C0 teal 008080 white FFFFFF yellow FFFF00
        """.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).Chunk(2).ToDictionary(
        pair => pair[0],
        pair => Convert.ToUInt32(pair[1], 16),
        StringComparer.OrdinalIgnoreCase
    );

    /// <summary>
    /// A misspelt literal compiles and throws only when the conversion runs; TryParse suits text
    /// that may be wrong.
    /// </summary>
    public static implicit operator Colour(string html) =>
        TryParse(html, out var colour) ? colour : throw new FormatException($"\"{html}\" is not a colour.");

    /// <summary>A name, #RGB, #RGBA, #RRGGBB or #RRGGBBAA.</summary>
    public static bool TryParse(string? text, out Colour colour)
    {
        // Every failure leaves white in the result, null text included.
        colour = White;
        text = text?.Trim() ?? "";
        if (Names.TryGetValue(text, out var named))
        {
            // The table has no opacity, so the value moves up a byte and 255 fills the lowest.
            colour = FromBytes(named << 8 | 255);
            return true;
        }
        if (!text.StartsWith('#') || text.Length - 1 is not (3 or 4 or 6 or 8))
            return false;
        Span<char> digits = stackalloc char[8];
        var times = text.Length - 1 <= 4 ? 2 : 1;
        for (var i = 0; i < digits.Length; i++)
            digits[i] = 1 + i / times < text.Length ? text[1 + i / times] : 'F';
        if (!uint.TryParse(digits, NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var bytes))
            return false;
        colour = FromBytes(bytes);
        return true;
    }

    public static Colour Lerp(Colour from, Colour to, float t) =>
        new(Maths.Lerp(from.R, to.R, t), Maths.Lerp(from.G, to.G, t), Maths.Lerp(from.B, to.B, t), Maths.Lerp(from.A, to.A, t));

    public Colour WithAlpha(float alpha) => this with { A = alpha };

    public Colour Faded(float opacity) => this with { A = A * opacity };

    public static Colour operator *(Colour a, Colour b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public Vector4 ToVector() => new(R, G, B, A);

    static Colour FromBytes(uint rgba) =>
        new((rgba >> 24) / 255f, (rgba >> 16 & 255) / 255f, (rgba >> 8 & 255) / 255f, (rgba & 255) / 255f);

    /// <summary>Four bytes as the GPU reads them, the colours already multiplied by the opacity.</summary>
    internal uint Premultiplied(float opacity)
    {
        var a = A * opacity;
        // Red at an opacity of .5 gives 128 for both red and opacity, packed as 0x80000080.
        return ToByte(R * a) | ToByte(G * a) << 8 | ToByte(B * a) << 16 | ToByte(a) << 24;
    }

    /// <summary>
    /// Clamping stops a value above 1 from spilling into the next byte; adding .5 rounds to the
    /// nearest instead of down.
    /// </summary>
    static uint ToByte(float value) => (uint)(Math.Clamp(value, 0, 1) * 255 + .5f);
}
