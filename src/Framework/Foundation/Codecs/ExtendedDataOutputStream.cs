using System.Buffers.Binary;
using System.Text;

namespace Vantor.Util;

/// <summary>
/// Writes big-endian numbers, texts and timestamps. Flush or close it before the output is used.
/// A segment keeps what is written back, so that its length can be written before it.
/// </summary>
public sealed class ExtendedDataOutputStream(Stream stream, int maxSegmentLength = 0) : IDisposable
{
    readonly BufferedStream target = new(stream);
    readonly MemoryStream segment = new();
    bool segmented;

    /// <summary>Closes this stream and the one beneath.</summary>
    public void Close() => target.Dispose();

    public void Dispose() => Close();

    public void Flush() => target.Flush();

    public void WriteByte(int value) => Write([(byte)value]);

    public void WriteShort(int value)
    {
        Span<byte> bytes = stackalloc byte[2];
        BinaryPrimitives.WriteInt16BigEndian(bytes, (short)value);
        Write(bytes);
    }

    public void WriteInt(int value) => WriteUnsignedInt(value);

    public void WriteUnsignedInt(long value)
    {
        Span<byte> bytes = stackalloc byte[4];
        BinaryPrimitives.WriteUInt32BigEndian(bytes, (uint)value);
        Write(bytes);
    }

    public void WriteLong(long value) => WriteUnsignedLong((ulong)value);

    public void WriteUnsignedLong(ulong value)
    {
        Span<byte> bytes = stackalloc byte[8];
        BinaryPrimitives.WriteUInt64BigEndian(bytes, value);
        Write(bytes);
    }

    /// <summary>Writes a text: a 16-bit count of bytes, then the text in UTF-8. Throws for a text that is too long for the count.</summary>
    public void WriteUTF(string text)
    {
        var bytes = Encoding.UTF8.GetBytes(text);
        if (bytes.Length > ushort.MaxValue)
            throw new ArgumentException($"The text takes {bytes.Length} bytes, more than {ushort.MaxValue}.", nameof(text));
        WriteShort(bytes.Length);
        Write(bytes);
    }

    public void WriteTimestamp(Timestamp timestamp)
    {
        WriteUnsignedInt(timestamp.TimestampMillis / 1000);
        WriteByte((int)timestamp.TimeType);
    }

    public void Write(ReadOnlySpan<byte> bytes)
    {
        if (!segmented)
        {
            target.Write(bytes);
            return;
        }
        if (maxSegmentLength > 0 && segment.Length + bytes.Length > maxSegmentLength)
        {
            segmented = false;
            throw new SegmentException("The max length of the segment has been exceeded.");
        }
        segment.Write(bytes);
    }

    public void BeginSegment()
    {
        if (segmented)
            throw new SegmentException("Already segmented");
        segmented = true;
        segment.SetLength(0);
    }

    public void EndSegment()
    {
        if (!segmented)
            throw new SegmentException("Not segmented during endSegment call.");
        segmented = false;
    }

    public int GetSegmentLength() => (int)segment.Length;

    public void WriteSegment() => target.Write(segment.GetBuffer(), 0, GetSegmentLength());
}
