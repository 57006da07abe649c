using System.IO.Compression;
using Vantor.Engine;

namespace Vantor.Util;

public static class GZipUtil
{
    // The gzip form of no data, for which the platform's own class writes nothing at all.
    static readonly byte[] PackedNothing = [0x1F, 0x8B, 8, 0, 0, 0, 0, 0, 0, 0xFF, 3, 0, 0, 0, 0, 0, 0, 0, 0, 0];

    /// <summary>The most bytes to unpack for settings and catalogues, which come from servers.</summary>
    public const int LargestConfiguration = 16 << 20;

    /// <summary>
    /// The most bytes to unpack at all. This is far above everything that the game keeps or receives; a small file that unpacks
    /// to more is an attack.
    /// </summary>
    public const int LargestResult = 256 << 20;

    /// <summary>
    /// Unpacks gzip data; what follows the end of the gzip data is ignored. Null, and a warning in the log, when there is
    /// nothing sound to unpack or when it is larger than `limit`.
    /// </summary>
    public static byte[]? Decompress(byte[]? bytes, int limit = LargestResult)
    {
        try
        {
            return Unpack(bytes, limit);
        }
        catch (Exception e) when (e is InvalidDataException or IOException)
        {
            EngineLog.Write(LogLevel.Warning, "Error while decompressing. " + e);
            return null;
        }
    }

    /// <summary>Unpacks gzip data, and throws an `InvalidDataException` when that cannot be done.</summary>
    public static byte[] Unpack(byte[]? bytes, int limit)
    {
        if (bytes is not { Length: > 0 })
            throw new InvalidDataException("There is no data.");
        using var unpacked = new GZipStream(new MemoryStream(bytes), CompressionMode.Decompress);
        using var result = new MemoryStream();
        var buffer = new byte[4096];
        int count;
        while ((count = unpacked.Read(buffer)) > 0)
        {
            if (result.Length + count > limit)
                throw new InvalidDataException($"The data unpacks to more than {limit} bytes.");
            result.Write(buffer, 0, count);
        }
        return result.ToArray();
    }

    public static byte[] Compress(byte[] bytes)
    {
        if (bytes.Length == 0)
            return [.. PackedNothing];
        using var result = new MemoryStream();
        using (var packed = new GZipStream(result, CompressionLevel.Optimal, leaveOpen: true))
            packed.Write(bytes);
        return result.ToArray();
    }
}
