using System.Buffers.Binary;
using System.Text;

namespace Vantor.Util;

/// <summary>
/// Reads big-endian numbers, texts and timestamps. A segment bounds what is read to a declared length, so that
/// one malformed object does not spoil the next: after any segment error the stream stands behind the segment.
/// Throws an `EndOfStreamException` when the data ends too early.
/// </summary>
public sealed class ExtendedDataInputStream(Stream stream) : IDisposable
{
    readonly Stream source = stream is MemoryStream ? stream : new BufferedStream(stream);
    bool segmented;
    int remaining = -1;

    public ExtendedDataInputStream(byte[] data)
        : this(new MemoryStream(data)) { }

    /// <summary>The place in the stream, which must be able to seek.</summary>
    public long Position => source.Position;
    public long Length => source.Length;

    /// <summary>Does nothing: the stream beneath belongs to the caller and stays open.</summary>
    public void Close() { }

    void IDisposable.Dispose() { }

    public byte ReadByte() => Take(stackalloc byte[1])[0];

    public int ReadUnsignedByte() => ReadByte();

    public bool ReadBoolean() => ReadByte() != 0;

    public short ReadShort() => BinaryPrimitives.ReadInt16BigEndian(Take(stackalloc byte[2]));

    public int ReadUnsignedShort() => BinaryPrimitives.ReadUInt16BigEndian(Take(stackalloc byte[2]));

    public int ReadInt() => BinaryPrimitives.ReadInt32BigEndian(Take(stackalloc byte[4]));

    public long ReadUnsignedInt() => BinaryPrimitives.ReadUInt32BigEndian(Take(stackalloc byte[4]));

    public long ReadLong() => BinaryPrimitives.ReadInt64BigEndian(Take(stackalloc byte[8]));

    public ulong ReadUnsignedLong() => BinaryPrimitives.ReadUInt64BigEndian(Take(stackalloc byte[8]));

    /// <summary>Reads a text: a 16-bit count of bytes, then the text in UTF-8.</summary>
    public string ReadUTF()
    {
        var bytes = new byte[ReadUnsignedShort()];
        ReadFully(bytes);
        return Encoding.UTF8.GetString(bytes);
    }

    /// <summary>Reads a timestamp: whole seconds and the kind. An unknown kind gives the empty stamp.</summary>
    public Timestamp ReadTimestamp()
    {
        var millis = ReadUnsignedInt() * 1000;
        var kind = (Timestamp.TimestampType)ReadByte();
        return Enum.IsDefined(kind) ? new Timestamp(millis, kind) : default;
    }

    public void ReadFully(byte[] buffer) => ReadFully(buffer, 0, buffer.Length);

    public void ReadFully(byte[] buffer, int index, int count) => Take(buffer.AsSpan(index, count));

    /// <summary>Reads up to `count` bytes, fewer when the data ends first.</summary>
    public byte[] ReadBytes(int count)
    {
        Claim(count);
        using var result = new MemoryStream();
        Copy(count, result);
        return result.ToArray();
    }

    public void BeginSegment(int bytes)
    {
        if (segmented)
            throw new SegmentException("A segment has already been set.");
        segmented = true;
        remaining = bytes;
    }

    public void EndSegment()
    {
        if (LeaveSegment())
            throw new SegmentException("End of segment had not been reached. Skipped to end.");
    }

    public void SkipToEndOfSegment()
    {
        if (!segmented)
            throw new SegmentException("No segment has been set.");
        Copy(remaining, Stream.Null);
        remaining = 0;
    }

    /// <summary>How many bytes are left in the segment; -1 without one.</summary>
    public int GetSegmentLengthRemaining() => remaining;

    /// <summary>Leaves the segment. True when something had to be skipped.</summary>
    bool LeaveSegment()
    {
        var unread = remaining > 0;
        SkipToEndOfSegment();
        segmented = false;
        remaining = -1;
        return unread;
    }

    Span<byte> Take(Span<byte> target)
    {
        Claim(target.Length);
        source.ReadExactly(target);
        if (segmented)
            remaining -= target.Length;
        return target;
    }

    void Claim(int count)
    {
        if (!segmented || count <= remaining)
            return;
        LeaveSegment();
        throw new SegmentException("The end of the segment has been overflowed.");
    }

    // The bytes are copied in pieces, because the count comes from outside and may be far larger than the data.
    void Copy(int count, Stream target)
    {
        Span<byte> piece = stackalloc byte[4096];
        while (count > 0 && source.Read(piece[..Math.Min(count, piece.Length)]) is var read and > 0)
        {
            target.Write(piece[..read]);
            count -= read;
            if (segmented)
                remaining -= read;
        }
    }
}
