/*
 * Signs and packs configuration text with a key pair made once per test run, so that the public
 * key matches what Sign returns.
 */
using System.Security.Cryptography;
using System.Text;
using Vantor.Config.File;
using Vantor.Util;

namespace Halvik.Tests;

/// <summary>Makes configuration files that are signed with a key of the tests.</summary>
static class SignedFile
{
    static readonly RSA Key = RSA.Create(2048);

    public static byte[] PublicKey { get; } = Key.ExportSubjectPublicKeyInfo();

    public static byte[] Sign(byte[] data) => Key.SignData(data, HashAlgorithmName.SHA512, RSASignaturePadding.Pkcs1);

    public static byte[] Pack(string json)
    {
        var text = Encoding.UTF8.GetBytes(json);
        // The signature covers the uncompressed text and follows it directly; both are then
        // compressed together, so a reader must unpack before it can split them.
        return GZipUtil.Compress([.. text, .. Sign(text)]);
    }
}

sealed class PlainConfiguration(ObjectDictionary? root) : FileAppConfiguration(root)
{
    public override void HandleSuccessfulConfigOverride(ObjectDictionary otherConfig) { }

    public override void HandleFailedConfigOverride() { }
}
