using System.Buffers.Binary;
using Microsoft.Win32.SafeHandles;

namespace Vantor.Util;

/// <summary>The form of a ring file: a tag, the place where the next byte goes, and the data that goes round.</summary>
static class CircularFile
{
    public const int HeaderSize = 12;
    const int PositionAt = 8;
    static ReadOnlySpan<byte> Tag => [0, 0, 0, 0, (byte)'C', 0, (byte)'F', 0];

    /// <summary>The stored position, or nothing when the file is no ring or is damaged.</summary>
    public static int? ReadPosition(SafeFileHandle file)
    {
        Span<byte> header = stackalloc byte[HeaderSize];
        if (RandomAccess.Read(file, header, 0) < HeaderSize || !header.StartsWith(Tag))
            return null;
        var position = BinaryPrimitives.ReadInt32LittleEndian(header[PositionAt..]);
        return position >= HeaderSize && position <= RandomAccess.GetLength(file) ? position : null;
    }

    public static void WriteHeader(SafeFileHandle file)
    {
        RandomAccess.Write(file, Tag, 0);
        WritePosition(file, HeaderSize);
    }

    public static void WritePosition(SafeFileHandle file, int position)
    {
        Span<byte> bytes = stackalloc byte[sizeof(int)];
        BinaryPrimitives.WriteInt32LittleEndian(bytes, position);
        RandomAccess.Write(file, bytes, PositionAt);
    }
}

/// <summary>
/// Writes a file that keeps only the last `maxSize` bytes. Nothing is buffered, and the position is written after the data:
/// when the program is killed, the file ends with the last whole write.
/// </summary>
public sealed class CircularFileOutputStream : IDisposable
{
    readonly SafeFileHandle file;
    readonly int end;
    int position;

    public CircularFileOutputStream(string filePath, int maxSize)
    {
        if (maxSize < 0)
            throw new IOException("Invalid max file size");
        end = CircularFile.HeaderSize + maxSize;
        file = File.OpenHandle(filePath, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.ReadWrite | FileShare.Delete);
        if (RandomAccess.GetLength(file) > end)
            RandomAccess.SetLength(file, end);
        if (CircularFile.ReadPosition(file) is { } stored)
        {
            position = stored;
            // Only a full ring goes on behind its position; anything there in a shorter file is an unfinished write.
            if (RandomAccess.GetLength(file) < end)
                RandomAccess.SetLength(file, position);
        }
        else
        {
            RandomAccess.SetLength(file, 0);
            CircularFile.WriteHeader(file);
            position = CircularFile.HeaderSize;
        }
    }

    public bool CanWrite => !file.IsClosed;

    public void Write(byte value) => Write([value]);

    public void Write(ReadOnlySpan<byte> bytes)
    {
        var capacity = end - CircularFile.HeaderSize;
        if (bytes.Length > capacity)
            bytes = bytes[^capacity..];
        var atEnd = Math.Min(bytes.Length, end - position);
        RandomAccess.Write(file, bytes[..atEnd], position);
        position += atEnd;
        if (atEnd < bytes.Length)
        {
            RandomAccess.Write(file, bytes[atEnd..], CircularFile.HeaderSize);
            position = CircularFile.HeaderSize + bytes.Length - atEnd;
        }
        CircularFile.WritePosition(file, position);
    }

    public void Close() => file.Dispose();

    public void Dispose() => Close();
}

/// <summary>Reads a ring file from its oldest byte to its newest.</summary>
public sealed class CircularFileInputStream : IDisposable
{
    readonly SafeFileHandle file;
    readonly long length;
    long position;

    public CircularFileInputStream(string filePath)
    {
        file = File.OpenHandle(filePath, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete);
        if (CircularFile.ReadPosition(file) is not { } stored)
        {
            file.Dispose();
            throw new IOException("File was not parsable as circular.");
        }
        position = stored;
        length = RandomAccess.GetLength(file);
        Size = Remaining = length - CircularFile.HeaderSize;
    }

    public long Size { get; }
    public long Remaining { get; private set; }

    /// <summary>Reads the next byte; -1 at the end.</summary>
    public int Read()
    {
        Span<byte> next = stackalloc byte[1];
        return Read(next) == 1 ? next[0] : -1;
    }

    /// <summary>Skips bytes and returns how many.</summary>
    public int Skip(int count) => Read(new byte[Math.Clamp(count, 0, Remaining)]);

    /// <summary>Reads bytes and returns how many; 0 at the end.</summary>
    public int Read(Span<byte> buffer)
    {
        var total = 0;
        while (total < buffer.Length && Remaining > 0)
        {
            if (position >= length)
                position = CircularFile.HeaderSize;
            var wanted = (int)Math.Min(buffer.Length - total, Math.Min(Remaining, length - position));
            var count = RandomAccess.Read(file, buffer.Slice(total, wanted), position);
            if (count == 0)
                throw new EndOfStreamException();
            total += count;
            position += count;
            Remaining -= count;
        }
        return total;
    }

    public void Dispose() => file.Dispose();
}
