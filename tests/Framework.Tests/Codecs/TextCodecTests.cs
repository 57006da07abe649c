using Vantor.Util;

namespace Halvik.Tests;

public class TextCodecTests : CleanTest
{
    [Fact]
    public void EveryLengthSurvivesTheRoundTrip()
    {
        foreach (var fill in new byte?[] { 0, 255, null })
            for (var length = 0; length <= 13; length++)
            {
                var data = Enumerable.Range(0, length).Select(i => fill ?? (byte)(i * 37 + 200)).ToArray();
                Assert.Equal(data, Ascii85.Decode(Ascii85.Encode(data, 0), 0));
                Assert.Equal(data, Base116.Decode(Base116.Encode(data, 0), 0));
            }
    }

    [Theory]
    [InlineData("", "")]
    [InlineData("00000000", "z")]
    [InlineData("000000", "!!!!")]
    [InlineData("00000001", "!!!!\"")]
    [InlineData("4D616E2069732064697374696E67756973686564", "9jqo^BlbD-BleB1DJ+*+F(f,q")]
    [InlineData("0000000000000000FF", "zzrr")]
    [InlineData("0102030400000000", "!<N?+z")]
    public void Ascii85AsPublished(string bytes, string text)
    {
        Assert.Equal(text, Ascii85.Encode(Convert.FromHexString(bytes), 0));
        Assert.Equal(bytes, Convert.ToHexString(Ascii85.Decode(text, 0)));
    }

    [Theory]
    [InlineData("!!z", "Invalid character 'z' in Ascii85 block at index 2.")]
    [InlineData("!!!!! !", "Invalid character ' ' in Ascii85 block at index 5.")]
    [InlineData("\t", @"Invalid character '\t' in Ascii85 block at index 0.")]
    [InlineData("!", "The final Ascii85 block must contain more than one character.")]
    [InlineData("uuuuu", "The current group of characters decodes to a value greater than UInt32.MaxValue.")]
    [InlineData("zuu", "The current group of characters decodes to a value greater than UInt32.MaxValue.")]
    public void Ascii85RefusesWrongText(string text, string message) =>
        Assert.Equal(message, Assert.Throws<FormatException>(() => Ascii85.Decode(text, 0)).Message);

    [Fact]
    public void Ascii85WritesIntoAnArray()
    {
        var output = new char[8];
        Assert.Equal(4, Ascii85.Encode([9, 0, 0, 0, 0, 9], 1, 4, ref output!, 3));
        Assert.Equal("\0\0\0z\0\0\0\0", new string(output));
        Assert.Equal(
            "output length insufficient (was: 8, but needed 9)",
            Assert.Throws<ArgumentException>(() => Ascii85.Encode(new byte[4], 0, 4, ref output!, 4)).Message
        );
        Assert.Equal("bytes", Assert.Throws<ArgumentNullException>(() => Ascii85.Encode(null!, 0)).ParamName);
        Assert.Equal("encoded", Assert.Throws<ArgumentNullException>(() => Ascii85.Decode(null!, 0)).ParamName);
    }

    [Fact]
    public void Base116Groups()
    {
        Assert.Equal(new string('\v', 7), Base116.Encode(new byte[6], 0));
        Assert.Equal("\v\v", Base116.Encode(new byte[1], 0));
        char[]? output = null;
        Base116.Encode(new byte[6], 0, 6, ref output, 5);
        Assert.Equal("\0\0\0\0\0" + new string('\v', 7), new string(output));
    }

    [Theory]
    [InlineData(
        "~~~~~~~",
        "String contains invalid sequence: \"~~~~~~~\", corresponding to 282621973446655 which is larger than 281474976710655"
    )]
    [InlineData(
        "~~",
        "String contains invalid sequence: \"~~~~~~~\", corresponding to 282621973446655 which is larger than 281474976710655"
    )]
    [InlineData("A\n", "Invalid character 10('\n') at index 1")]
    [InlineData("\u007f", "Invalid character 127('\u007f') at index 0")]
    [InlineData("AAAAAAAA", "The last group has a single character.")]
    public void Base116RefusesWrongText(string text, string message) =>
        Assert.Equal(message, Assert.Throws<FormatException>(() => Base116.Decode(text, 0)).Message);
}
