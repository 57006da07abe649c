using System.Buffers.Binary;
using System.Text;
using Vantor.Util;

namespace Vantor.Config.File;

/// <summary>Takes a signed configuration file apart.</summary>
public interface IConfigurationFileReader
{
    const int SignatureLength = 256;

    /// <summary>The ending of the file's name, without a dot.</summary>
    string FileExtension { get; }

    /// <summary>The bytes of a file that are verified and parsed; null when there are none.</summary>
    byte[]? GetData(byte[]? input);

    /// <summary>The place of the signature in the data. Every other byte is signed.</summary>
    int GetSignatureStart(byte[] data);

    /// <summary>Reads the data; null when the root is no dictionary.</summary>
    ObjectDictionary? ReadDictionary(byte[] data);
}

/// <summary>Reads a JSON object with the signature behind it.</summary>
public sealed class JSONConfigurationFileReader : IConfigurationFileReader
{
    public string FileExtension => "json";

    public byte[]? GetData(byte[]? input) => input;

    public int GetSignatureStart(byte[] data) => data.Length - IConfigurationFileReader.SignatureLength;

    public ObjectDictionary? ReadDictionary(byte[] data) => Json.ParseObject(Encoding.UTF8.GetString(data));
}

/// <summary>Reads a binary property list with the signature before its offset table.</summary>
public sealed class PListConfigurationFileReader : IConfigurationFileReader
{
    public string FileExtension => "plist";

    public byte[]? GetData(byte[]? input) => input;

    public int GetSignatureStart(byte[] data) => GetSignatureEnd(data) - IConfigurationFileReader.SignatureLength;

    /// <summary>The start of the offset table, which the last four bytes name.</summary>
    public static int GetSignatureEnd(byte[] data) =>
        data.Length < 4 ? 0 : (int)Math.Min(BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(^4)), int.MaxValue);

    public ObjectDictionary? ReadDictionary(byte[] data) => new PropertyList(data, 0, data.Length).RootObject as ObjectDictionary;
}

/// <summary>Reads a file of another form that is compressed as a whole with gzip.</summary>
public sealed class GZippedConfigurationFileReader(IConfigurationFileReader wrapped) : IConfigurationFileReader
{
    public string FileExtension => wrapped.FileExtension + ".gz";

    public byte[]? GetData(byte[]? input) => wrapped.GetData(GZipUtil.Decompress(input, GZipUtil.LargestConfiguration));

    public int GetSignatureStart(byte[] data) => wrapped.GetSignatureStart(data);

    public ObjectDictionary? ReadDictionary(byte[] data) => wrapped.ReadDictionary(data);
}
