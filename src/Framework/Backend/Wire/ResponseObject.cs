using System.Buffers.Binary;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>One object of a binary reply: a type byte, a big-endian 32-bit length and the payload.</summary>
public sealed class ResponseObject
{
    public const byte ResponseTypeEnd = 0,
        ResponseTypeError = 1;
    const int HeadLength = 5;

    ResponseObject(byte[] originalData, int start)
    {
        (OriginalData, Start) = (originalData, start);
        var room = originalData.Length - start - HeadLength;
        if (room < 0 || Length < 0 || Length > room)
            throw new InvalidDataException($"The object of type {Type} reaches past the end of the reply.");
    }

    /// <summary>The bytes of the whole reply.</summary>
    public byte[] OriginalData { get; }
    public int Start { get; }

    public byte Type => OriginalData[Start];
    public int Length => BinaryPrimitives.ReadInt32BigEndian(OriginalData.AsSpan(Start + 1));
    public byte[] Payload => field ??= OriginalData.AsSpan(Start + HeadLength, Length).ToArray();
    public string PayloadAsString => OpenStream().ReadUTF();

    public ExtendedDataInputStream OpenStream() => new(new MemoryStream(OriginalData, Start + HeadLength, Length, writable: false));

    /// <summary>
    /// Reads the objects up to the end byte or the end of the data. Throws an `InvalidDataException` for one that is cut off.
    /// </summary>
    public static IEnumerable<ResponseObject> ReadResponseObjects(byte[]? bytes)
    {
        for (var at = 0; at < bytes?.Length && bytes[at] != ResponseTypeEnd; )
        {
            var found = new ResponseObject(bytes, at);
            yield return found;
            at += HeadLength + found.Length;
        }
    }
}

/// <summary>Writes what `ResponseObject` reads.</summary>
public sealed class ResponseWriter
{
    readonly List<byte> written = [];

    public ResponseWriter Add(byte type, Action<ExtendedDataOutputStream> writePayload)
    {
        var payload = OrvaneWire.Write(writePayload);
        Span<byte> length = stackalloc byte[4];
        BinaryPrimitives.WriteInt32BigEndian(length, payload.Length);
        written.AddRange([type, .. length, .. payload]);
        return this;
    }

    public ResponseWriter AddError(string text) => Add(ResponseObject.ResponseTypeError, output => output.WriteUTF(text));

    /// <summary>The finished reply, with the end byte.</summary>
    public byte[] ToArray() => [.. written, ResponseObject.ResponseTypeEnd];
}
