/*
 * Writes each 6 bytes as a 48-bit big-endian number in base 116, and reads such text back. Both
 * directions compute the length of the result first and let it drive the loop over the groups. A
 * last group of n bytes takes n + 1 characters; encoding puts zeros for its missing bytes, and
 * decoding puts the highest digit for its missing characters.
 */
namespace Vantor.Util;

/// <summary>Packs 6 bytes into 7 characters of the codes 11 to 126: denser than Base64.</summary>
public static class Base116
{
    const int startChar = 11,
        maxChar = 126;
    /// <summary>
    /// 116^7 is 282621973446656, slightly more than 2^48, so seven valid characters can still form
    /// a number that is too large.
    /// </summary>
    const ulong LargestGroup = (1UL << 48) - 1;

    public static string Encode(byte[] data, int start) => Encode(data, start, data.Length - start);

    public static string Encode(byte[] data, int start, int length)
    {
        char[]? output = null;
        Encode(data, start, length, ref output, 0);
        return new string(output);
    }

    /// <summary>Encodes bytes into a new array with `outputOffset` free characters before the encoding.</summary>
    public static void Encode(
        byte[] data,
        int start,
        int length,
        [System.Diagnostics.CodeAnalysis.NotNull] ref char[]? output,
        int outputOffset
    )
    {
        // An array passed in is replaced, not filled. 8 bytes take 7 + 3 = 10 characters after the
        // offset.
        output = new char[outputOffset + length / 6 * 7 + (length % 6 == 0 ? 0 : length % 6 + 1)];
        var rest = data.AsSpan(start, length);
        for (var at = outputOffset; at < output.Length; at += 7)
        {
            var group = rest[..Math.Min(6, rest.Length)];
            rest = rest[group.Length..];
            ulong value = 0;
            for (var i = 0; i < 6; i++)
                value = value << 8 | (i < group.Length ? group[i] : 0u);
            // The byte 1 alone is 2^40, whose leading digits are 0 and 52; just those two are
            // kept, as the codes 11 and 63.
            for (var i = 6; i >= 0; i--, value /= 116)
                if (i <= group.Length)
                    output[at + i] = (char)(startChar + value % 116);
        }
    }

    public static byte[] Decode(string text, int start) => Decode(text, start, text.Length - start);

    public static byte[] Decode(string text, int start, int length)
    {
        for (var i = start; i < start + length; i++)
            if (text[i] is < (char)startChar or > (char)maxChar)
                throw new FormatException($"Invalid character {(int)text[i]}('{text[i]}') at index {i}");
        if (length % 7 == 1)
            throw new FormatException("The last group has a single character.");

        var bytes = new byte[length / 7 * 6 + (length % 7 == 0 ? 0 : length % 7 - 1)];
        var rest = text.AsSpan(start, length);
        for (var at = 0; at < bytes.Length; at += 6)
        {
            var group = rest[..Math.Min(7, rest.Length)];
            rest = rest[group.Length..];
            ulong value = 0;
            // The highest digit in place of dropped ones preserves the top bytes: the codes 11 and
            // 63 give 1113181078527, and that shifted right by 40 bits is 1 again.
            for (var i = 0; i < 7; i++)
                value = value * 116 + (i < group.Length ? group[i] : (uint)maxChar) - startChar;
            if (value > LargestGroup)
                throw new FormatException(
                    $"String contains invalid sequence: \"{group.ToString().PadRight(7, (char)maxChar)}\""
                        + $", corresponding to {value} which is larger than {LargestGroup}"
                );
            for (var i = 0; i < group.Length - 1; i++)
                bytes[at + i] = (byte)(value >> (40 - 8 * i));
        }
        return bytes;
    }
}
