/*
 * Checks a file's RSA signature over the SHA-512 hash of all bytes except the signature itself,
 * whose place the reader names.
 */
using System.Security.Cryptography;

namespace Vantor.Config.File;

/// <summary>Tells files that our own key signed from all others.</summary>
public sealed class SHA512ConfigurationFileValidator(byte[] publicKey)
{
    public bool Validate(IConfigurationFileReader reader, byte[] data)
    {
        var start = reader.GetSignatureStart(data);
        var end = start + IConfigurationFileReader.SignatureLength;
        // Data shorter than the signature gives a negative start, and a plist names its own
        // offset, so both ends are checked before anything is sliced.
        if (start < 0 || end > data.Length)
            return false;
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA512);
        hash.AppendData(data, 0, start);
        hash.AppendData(data, end, data.Length - end);
        using var key = new RSACryptoServiceProvider();
        key.ImportSubjectPublicKeyInfo(publicKey, out _);
        return key.VerifyHash(
            hash.GetHashAndReset(),
            data.AsSpan(start, IConfigurationFileReader.SignatureLength),
            HashAlgorithmName.SHA512,
            RSASignaturePadding.Pkcs1
        );
    }
}
