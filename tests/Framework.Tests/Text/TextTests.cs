/*
 * Checks the text, version and byte helpers with fixed inputs, most of them at the edges: empty
 * text, missing delimiters, offsets out of range and null arrays. The tests share no state and
 * call static methods directly. Only Texts changes something outside itself, the current culture,
 * which it sets twice.
 */
using System.Globalization;
using Vantor.Util;

namespace Halvik.Tests;

public class TextTests : CleanTest
{
    [Fact]
    public void Texts()
    {
        Assert.Equal("null", StringUtil.SafeToString(null));
        // German writes a decimal comma, so a conversion that followed the current culture would
        // give "1,5" below.
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("de-DE");
        Assert.Equal("1.5", 1.5.ToStringInvariant());
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("en-US");
        Assert.True(StringUtil.StartsWithVowel("Umbrella"));
        Assert.False(StringUtil.StartsWithVowel("yak") || StringUtil.StartsWithVowel(""));
        Assert.Equal(("abc", "abcdef"), (StringUtil.MaxSubstring("abcdef", 3), StringUtil.MaxSubstring("abcdef", 10)));
        Assert.Equal(
            ("Done.", "Done.", ""),
            (StringUtil.EndWithPeriod("Done"), StringUtil.EndWithPeriod("Done."), StringUtil.EndWithPeriod(""))
        );
        Assert.Equal(
            ("Bass", "5", ""),
            (StringUtil.CapitalizeFirstLetter("bass"), StringUtil.CapitalizeFirstLetter("5"), StringUtil.CapitalizeFirstLetter(""))
        );
        Assert.Equal("ab", StringUtil.RemoveInvalidCharacters("a\u263ab", char.IsAscii));
        Assert.Equal(
            (@"\t", @"\u001B", "A"),
            (StringUtil.ToPrintableString('\t'), StringUtil.ToPrintableString('\u001b'), StringUtil.ToPrintableString('A'))
        );
    }

    /// <summary>
    /// The delimiters stand at 3 and 9 in "key=value;rest". Offsets 1 and -1 give positions 4 to 8,
    /// both included, which is "value". A missing delimiter or a position outside the text gives an
    /// empty string.
    /// </summary>
    [Theory]
    [InlineData("key=value;rest", 1, -1, "value")]
    [InlineData("key=value;rest", 0, 0, "=value;")]
    [InlineData("key=value;rest", 0, 5, "")]
    [InlineData("key=value;rest", -9, 0, "")]
    [InlineData("key=value", 1, -1, "")]
    [InlineData("value;", 1, -1, "")]
    public void PartsBetweenDelimiters(string text, int startOffset, int endOffset, string expected) =>
        Assert.Equal(expected, StringUtil.Substring(text, 0, "=", ";", startOffset, endOffset));

    [Fact]
    public void PartsAfterADelimiter()
    {
        Assert.Equal("b", StringUtil.Substring("a:b", 0, ":", 1));
        Assert.Equal("", StringUtil.Substring("a:", 0, ":", 1));
        // The search starts at index 2, behind the colon, so it finds none.
        Assert.Equal("", StringUtil.Substring("a:b", 2, ":", 1));
    }

    /// <summary>
    /// The value is major * 10000 + minor * 100 + patch, so a minor part of 100 carries over and
    /// "1.100.0" equals "2". A part that is no number counts as 0, and a fourth part is ignored.
    /// </summary>
    [Theory]
    [InlineData("1.7.0", 10700)]
    [InlineData("2", 20000)]
    [InlineData("1.x.3", 10003)]
    [InlineData("1.2.3.4", 10203)]
    [InlineData("1.100.0", 20000)]
    [InlineData("", 0)]
    public void Versions(string text, int expected) => Assert.Equal(expected, VersionUtil.ConvertToInt(text));

    [Fact]
    public void VersionTexts() =>
        Assert.Equal(("1.7.0", "1.2.3"), (VersionUtil.ConvertToString(10700), VersionUtil.ConvertToString(10203)));

    [Fact]
    public void Objects()
    {
        Assert.Equal([0x41, 0, 0x3A, 0x26], ObjectUtil.GetBytes("A\u263a"));
        // A lone surrogate must survive the round trip too. It does in plain UTF-16 code units,
        // but an encoder such as UTF-8 would replace it.
        foreach (var text in new[] { "", "\U0001F41F", "\ud800 alone" })
            Assert.Equal(text, ObjectUtil.GetString(ObjectUtil.GetBytes(text)));
        Assert.True(ObjectUtil.ByteArraysAreEqual(null, null) && ObjectUtil.ByteArraysAreEqual([1], [1]));
        Assert.False(ObjectUtil.ByteArraysAreEqual(null, []) || ObjectUtil.ByteArraysAreEqual([1], [1, 2]));
        ObjectUtil.PreWarmMethods(typeof(List<>));
        ObjectUtil.PreWarmMethods(typeof(VersionUtil));
    }
}
