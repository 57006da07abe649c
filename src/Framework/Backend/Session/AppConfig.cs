using System.Security.Cryptography;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>One app configuration as it travels: a property list in gzip, padded with zeros and encrypted.</summary>
public sealed record AppConfig(long AppConfigID, byte[]? AppConfigData)
{
    /// <summary>The file of the built-in configuration, for the time before the first reply.</summary>
    public const string DefaultFileName = "defaultAppConfig.bytes";

    public const string SourceFileName = "app-configuration.json";

    public static string ShippedSource => ContentFolder.File("server", SourceFileName);

    /// <summary>Encrypts a readable configuration with the key of the settings.</summary>
    public static byte[] EncodeFile(string path) => Encode(ServerSettings.ReadFile(path), ServerSettings.ConfigurationKey);

    public static byte[] Encode(ObjectDictionary configuration, string encryptionKey)
    {
        using var plist = new MemoryStream();
        PropertyListWriter.WriteObjectToStream(configuration, plist);
        return EncryptionUtil.EncryptData(GZipUtil.Compress(plist.ToArray()), encryptionKey, PaddingMode.Zeros)!;
    }

    /// <summary>
    /// Decrypts a configuration. Null when its root is no dictionary; throws an `InvalidDataException` when it cannot be read.
    /// </summary>
    public static ObjectDictionary? Decode(byte[] data, string? encryptionKey) =>
        new PropertyList(data, encryptionKey).RootObject as ObjectDictionary;

    /// <summary>The content of the built-in file: one unused byte, a 32-bit length, and the encrypted configuration.</summary>
    public static byte[] WriteDefaultFile(byte[] data) =>
        OrvaneWire.Write(output =>
        {
            output.WriteByte(0);
            output.WriteInt(data.Length);
            output.Write(data);
        });

    public static byte[] ReadDefaultFile(byte[] file)
    {
        var input = new ExtendedDataInputStream(file);
        input.ReadByte();
        var length = input.ReadInt();
        return input.ReadBytes(length) is var data && data.Length == length ? data : throw new EndOfStreamException();
    }
}
