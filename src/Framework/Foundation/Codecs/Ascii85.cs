/*
 * Turns bytes into Ascii85 text and back, taking each group of 4 bytes or 5 characters as one
 * big-endian number in base 85. The shorter overloads fill in a length or an array and lead to a
 * single encoding loop and a single decoding loop. A last group of n bytes becomes n + 1
 * characters. Decoding walks the text twice: first to check the characters and size the result,
 * then to convert the groups.
 */
using System.Buffers.Binary;
using System.Diagnostics.CodeAnalysis;

namespace Vantor.Util;

/// <summary>Packs 4 bytes into 5 characters from "!" to "u", and four zero bytes into "z". No delimiters, no white space.</summary>
public static class Ascii85
{
    const char C_FirstCharacter = '!',
        C_LastCharacter = 'u',
        ZeroGroup = 'z';

    /// <summary>
    /// A null array counts as length 0 here, so that it reaches the ArgumentNullException of the
    /// full overload.
    /// </summary>
    public static string Encode(byte[] bytes, int start) => Encode(bytes, start, (bytes?.Length ?? 0) - start);

    public static string Encode(byte[] bytes, int start, int length)
    {
        char[]? output = null;
        var end = Encode(bytes, start, length, ref output, 0);
        // The array is sized as if no group became "z", so a text with zero groups ends before the
        // array does.
        return new string(output, 0, end);
    }

    /// <summary>
    /// Encodes bytes from `outputOffset` on and returns the index after the last character. An array that is given must have
    /// room for the longest text of that length.
    /// </summary>
    public static int Encode(byte[] bytes, int start, int length, [NotNull] ref char[]? output, int outputOffset)
    {
        ArgumentNullException.ThrowIfNull(bytes);
        var needed = outputOffset + length / 4 * 5 + (length % 4 == 0 ? 0 : length % 4 + 1);
        output ??= new char[needed];
        if (output.Length < needed)
            throw new ArgumentException($"output length insufficient (was: {output.Length}, but needed {needed})");

        Span<byte> group = stackalloc byte[4];
        var rest = bytes.AsSpan(start, length);
        while (rest.Length > 0)
        {
            var count = Math.Min(4, rest.Length);
            // A short last group must be filled up with zeros, not with bytes left over from the
            // group before.
            group.Clear();
            rest[..count].CopyTo(group);
            rest = rest[count..];
            var value = BinaryPrimitives.ReadUInt32BigEndian(group);
            // Fewer than four zero bytes at the end are spelled out, since "z" would decode to
            // four.
            if (value == 0 && count == 4)
            {
                output[outputOffset++] = ZeroGroup;
                continue;
            }
            // Digits come out lowest first, and a short group keeps only its leading count + 1.
            // The single byte 1 is 16777216, whose digits begin 0, 27, which gives "!<".
            for (var i = 4; i >= 0; i--, value /= 85)
                if (i <= count)
                    output[outputOffset + i] = (char)(C_FirstCharacter + value % 85);
            outputOffset += count + 1;
        }
        return outputOffset;
    }

    public static byte[] Decode(string encoded, int start) => Decode(encoded, start, (encoded?.Length ?? 0) - start);

    public static byte[] Decode(string encoded, int start, int length)
    {
        ArgumentNullException.ThrowIfNull(encoded);
        var bytes = new byte[CountBytes(encoded, start, length)];
        var rest = encoded.AsSpan(start, length);
        Span<byte> group = stackalloc byte[4];
        for (var at = 0; rest.Length > 0; at += 4)
        {
            if (rest[0] == ZeroGroup)
            {
                rest = rest[1..];
                // The new array already holds zeros here, and `continue` still moves `at` on by 4.
                continue;
            }
            var count = Math.Min(5, rest.Length);
            if (count == 1)
                throw new FormatException("The final Ascii85 block must contain more than one character.");
            BinaryPrimitives.WriteUInt32BigEndian(group, ValueOf(rest[..count]));
            group[..(count - 1)].CopyTo(bytes.AsSpan(at));
            rest = rest[count..];
        }
        return bytes;
    }

    static int CountBytes(string encoded, int start, int length)
    {
        var (count, digits) = (0, 0);
        for (var i = start; i < start + length; i++)
        {
            // A "z" inside a group is above "u", so the next test rejects it.
            if (encoded[i] == ZeroGroup && digits == 0)
                count += 4;
            else if (encoded[i] is < C_FirstCharacter or > C_LastCharacter)
                throw new FormatException($"Invalid character '{StringUtil.ToPrintableString(encoded[i])}' in Ascii85 block at index {i}.");
            else if (++digits == 5)
                (count, digits) = (count + 4, 0);
        }
        return count + Math.Max(0, digits - 1);
    }

    /// <summary>The value of five digits; missing ones count as the highest.</summary>
    static uint ValueOf(ReadOnlySpan<char> group)
    {
        try
        {
            // Filling up with 84 makes up for the digits that encoding dropped: "!<" gives
            // 17195499, whose top byte is still 1. Five "u" would be 4437053124, which does not
            // fit in 32 bits and ends in the catch.
            uint value = 0;
            for (var i = 0; i < 5; i++)
                value = checked(value * 85 + (uint)((i < group.Length ? group[i] : C_LastCharacter) - C_FirstCharacter));
            return value;
        }
        catch (OverflowException e)
        {
            throw new FormatException("The current group of characters decodes to a value greater than UInt32.MaxValue.", e);
        }
    }
}
