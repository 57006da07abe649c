using System.Security.Cryptography;
using System.Text;

namespace Vantor.Util;

/// <summary>AES-128 in ECB mode under the MD5 of a key text: the form in which the backend's app configuration is kept.</summary>
public static class EncryptionUtil
{
    public static byte[]? EncryptData(byte[]? data, string? encryptionKey, PaddingMode paddingMode)
    {
        if (data == null || encryptionKey == null)
            return null;
        using var aes = MakeCipher(encryptionKey);
        return aes.EncryptEcb(data, paddingMode);
    }

    public static byte[]? DecryptData(byte[]? data, string? encryptionKey, PaddingMode paddingMode)
    {
        if (data == null || encryptionKey == null)
            return null;
        using var aes = MakeCipher(encryptionKey);
        return aes.DecryptEcb(data, paddingMode);
    }

    /// <summary>Decrypts and unpacks data; null when the decrypted bytes are no gzip data.</summary>
    public static byte[]? DecryptThenDecompressData(byte[]? data, string? encryptionKey) =>
        DecryptData(data, encryptionKey, PaddingMode.None) is { } packed
            ? GZipUtil.Decompress(packed, GZipUtil.LargestConfiguration)
            : null;

    static Aes MakeCipher(string encryptionKey)
    {
        var aes = Aes.Create();
        aes.Key = MD5.HashData(Encoding.UTF8.GetBytes(encryptionKey));
        return aes;
    }
}
