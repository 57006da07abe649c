using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Vantor.Engine;

namespace Vantor.Util;

public static class StringUtil
{
    public static string? SafeToString(object? obj) => obj == null ? "null" : obj.ToString();

    /// <summary>The value as a text that is the same on every device.</summary>
    public static string? ToStringInvariant(this object? self) =>
        self switch
        {
            null => "null",
            double number => number.ToString("G15", CultureInfo.InvariantCulture),
            float number => number.ToString("G7", CultureInfo.InvariantCulture),
            IFormattable value => value.ToString("G", CultureInfo.InvariantCulture),
            _ => self.ToString(),
        };

    /// <summary>Fills in a format that comes from content or from outside. One with a stray brace is returned as it is written.</summary>
    public static string SafeFormat(string format, params ReadOnlySpan<object?> args)
    {
        try
        {
            return string.Format(CultureInfo.CurrentCulture, format, args);
        }
        catch (FormatException)
        {
            return format;
        }
    }

    /// <summary>Whether a word takes "an" and not "a"; y is no vowel.</summary>
    public static bool StartsWithVowel(string? value) =>
        value is [var first, ..] && char.ToLowerInvariant(first) is 'a' or 'e' or 'i' or 'o' or 'u';

    /// <summary>The rest of the text from the first delimiter on, moved by `offset`; empty when that lies outside.</summary>
    public static string Substring(string value, int startIndex, string delimiter, int offset)
    {
        var found = value.IndexOf(delimiter, startIndex, StringComparison.InvariantCulture);
        var start = found + offset;
        return found < 0 || start < 0 || start >= value.Length ? "" : value[start..];
    }

    /// <summary>The text from one delimiter through the next, both included; the offsets move its ends.</summary>
    public static string Substring(string value, int startIndex, string startDelimiter, string endDelimiter, int startOffset, int endOffset)
    {
        var found = value.IndexOf(startDelimiter, startIndex, StringComparison.InvariantCulture);
        var start = found + startOffset;
        if (found < 0 || start < 0 || start >= value.Length)
            return "";
        found = value.IndexOf(endDelimiter, start + 1, StringComparison.InvariantCulture);
        var end = found + endDelimiter.Length + endOffset;
        return found < 0 || end < start || end > value.Length ? "" : value[start..end];
    }

    [return: NotNullIfNotNull(nameof(value))]
    public static string? MaxSubstring(string? value, int maxLength) =>
        value == null || value.Length <= maxLength ? value : value[..maxLength];

    /// <summary>Takes out what a font cannot draw.</summary>
    public static string RemoveInvalidCharacters(string value, Func<char, bool> hasGlyph) =>
        value.All(hasGlyph) ? value : string.Concat(value.Where(hasGlyph));

    public static void CopyToClipboard(string? value) => Clipboard.Text = value ?? "";

    [return: NotNullIfNotNull(nameof(value))]
    public static string? CapitalizeFirstLetter(string? value) =>
        value is [var first, ..] && char.IsLower(first) ? char.ToUpper(first, CultureInfo.CurrentCulture) + value[1..] : value;

    [return: NotNullIfNotNull(nameof(value))]
    public static string? EndWithPeriod(string? value) => value is null or "" or [.., '.'] ? value : value + ".";

    /// <summary>The character in a visible form, with control characters as escapes.</summary>
    public static string ToPrintableString(char character) =>
        character switch
        {
            '\0' => @"\0",
            '\a' => @"\a",
            '\b' => @"\b",
            '\t' => @"\t",
            '\n' => @"\n",
            '\v' => @"\v",
            '\f' => @"\f",
            '\r' => @"\r",
            _ when char.IsControl(character) => $@"\u{(int)character:X4}",
            _ => character.ToString(),
        };
}
