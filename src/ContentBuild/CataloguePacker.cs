using System.Security.Cryptography;
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Nodes;
using Vantor.Util;

namespace Halvik.Content;

/// <summary>The file that the game accepts: gzip of the JSON text and our signature of it.</summary>
public static class CataloguePacker
{
    static readonly JsonSerializerOptions Compact = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    public static byte[] Pack(JsonObject root, RSA key)
    {
        var text = JsonSerializer.SerializeToUtf8Bytes(root, Compact);
        return GZipUtil.Compress([.. text, .. key.SignData(text, HashAlgorithmName.SHA512, RSASignaturePadding.Pkcs1)]);
    }
}
