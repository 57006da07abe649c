/*
 * Checks compression, hashing and encryption by round trips, known results and damaged input. Each
 * test gathers the log lines from its own start, because these helpers report a failure by
 * returning null and logging, not by throwing.
 */
using System.Security.Cryptography;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public class PackingTests : CleanTest
{
    readonly List<LogLine> logged = [];

    public PackingTests() => EngineLog.LineLoggedOnAnyThread += logged.Add;

    [Fact]
    public void GZipIgnoresWhatFollows()
    {
        var data = Enumerable.Range(0, 100_000).Select(i => (byte)(i / 100)).ToArray();
        var packed = GZipUtil.Compress(data);
        Assert.Equal(data, GZipUtil.Decompress(packed));
        // Bytes after the packed data must not matter, as zero padding from encryption leaves some
        // there.
        Assert.Equal(data, GZipUtil.Decompress([.. packed, 0, 0, 7]));
        Assert.Empty(GZipUtil.Decompress(GZipUtil.Compress([]))!);
        Assert.Empty(logged);
    }

    [Fact]
    public void GZipRefusesWhatIsDamagedOrTooLarge()
    {
        var packed = GZipUtil.Compress(new byte[50_000]);
        byte[] changed = [.. packed];
        // Flips a bit in the checksum: a gzip stream ends with four bytes of CRC and four of
        // length.
        changed[^6] ^= 1;
        Assert.Null(GZipUtil.Decompress(null));
        Assert.Null(GZipUtil.Decompress([]));
        Assert.Null(GZipUtil.Decompress([1, 2, 3]));
        Assert.Null(GZipUtil.Decompress(packed[..^9]));
        Assert.Null(GZipUtil.Decompress(changed));
        // One byte less than the data needs.
        Assert.Null(GZipUtil.Decompress(packed, limit: 49_999));
        // One line for each of the six refusals, null and empty input included.
        Assert.Equal(6, logged.Count);
        Assert.All(logged, line => Assert.StartsWith("Error while decompressing. ", line.Text));
    }

    [Fact]
    public void Hashes()
    {
        Assert.Equal("900150983CD24FB0D6963F7D28E17F72", HashUtil.CalculateMd5Hash("abc"));
        Assert.Equal(
            "97yD9DBThCSxMpjmqm+xQ+9NWaFJRhdZl0edvC0aPNg=",
            HashUtil.MakeHMAC("The quick brown fox jumps over the lazy dog", "key")
        );
    }

    [Fact]
    public void Encryption()
    {
        byte[] data = [1, 2, 3];
        var secret = EncryptionUtil.EncryptData(data, "key", PaddingMode.PKCS7);
        // Three bytes are padded to one full block.
        Assert.Equal(16, secret!.Length);
        Assert.Equal(data, EncryptionUtil.DecryptData(secret, "key", PaddingMode.PKCS7));
        Assert.Null(EncryptionUtil.DecryptData(secret, null, PaddingMode.PKCS7));
        Assert.Equal(
            data,
            EncryptionUtil.DecryptThenDecompressData(EncryptionUtil.EncryptData(GZipUtil.Compress(data), "key", PaddingMode.Zeros), "key")
        );
        // Decryption alone is not enough, since the content was never compressed.
        Assert.Null(EncryptionUtil.DecryptThenDecompressData(secret, "key"));
    }
}
