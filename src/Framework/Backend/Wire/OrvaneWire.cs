using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// The frame of a binary request, written by the game and read by the server: the 4-byte head, then big-endian fields in gzip.
/// Reading throws an `InvalidDataException` or an `EndOfStreamException` for anything else.
/// </summary>
public static class OrvaneWire
{
    public const int HeadLength = 4;
    const int MostPairs = 256;

    public static byte[] WriteRequest(Action<ExtendedDataOutputStream> writeFields)
    {
        using var body = new MemoryStream();
        Orvane.WriteOrvaneHeader(body);
        body.Write(GZipUtil.Compress(Write(writeFields)));
        return body.ToArray();
    }

    /// <summary>Reads the fields behind the head.</summary>
    public static ExtendedDataInputStream ReadRequest(byte[] body, int largestUnpacked = 256 << 10)
    {
        if (body is not [Orvane.DataVersion, _, _, _, ..])
            throw new InvalidDataException("The request does not begin with the head.");
        return new(GZipUtil.Unpack(body[HeadLength..], largestUnpacked));
    }

    /// <summary>Writes fields as plain bytes.</summary>
    public static byte[] Write(Action<ExtendedDataOutputStream> writeFields)
    {
        using var bytes = new MemoryStream();
        using (var output = new ExtendedDataOutputStream(bytes))
            writeFields(output);
        return bytes.ToArray();
    }

    /// <summary>Writes keys and values, closed by an empty key.</summary>
    public static void WritePairs(this ExtendedDataOutputStream output, IEnumerable<KeyValuePair<string, string>> pairs)
    {
        foreach (var (key, value) in pairs)
        {
            output.WriteUTF(key);
            output.WriteUTF(value);
        }
        output.WriteUTF("");
    }

    public static OrderedDictionary<string, string> ReadPairs(this ExtendedDataInputStream input)
    {
        var pairs = new OrderedDictionary<string, string>();
        for (var count = 0; input.ReadUTF() is { Length: > 0 } key; count++)
            pairs[key] =
                count < MostPairs ? input.ReadUTF() : throw new InvalidDataException($"There are more than {MostPairs} parameters.");
        return pairs;
    }
}
