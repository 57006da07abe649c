using System.Buffers.Binary;
using System.Text;
using Vantor.Util;

namespace Vantor.Config.File;

/// Takes a signed configuration file apart.
public interface IConfigurationFileReader
{
    const int SignatureLength = 256;

    /// Without a leading dot.
    string FileExtension { get; }

    /// The bytes that are verified and parsed; null when there are none.
    byte[]? GetData(byte[]? input);

    /// Where the signature stands. Every other byte is signed.
    int GetSignatureStart(byte[] data);

    /// Null when the root is no dictionary.
    ObjectDictionary? ReadDictionary(byte[] data);
}

/// A JSON object, then the signature.
public sealed class JSONConfigurationFileReader : IConfigurationFileReader
{
    public string FileExtension => "json";

    public byte[]? GetData(byte[]? input) => input;

    public int GetSignatureStart(byte[] data) => data.Length - IConfigurationFileReader.SignatureLength;

    public ObjectDictionary? ReadDictionary(byte[] data) => Json.ParseObject(Encoding.UTF8.GetString(data));
}

/// A binary property list with the signature before its offset table.
public sealed class PListConfigurationFileReader : IConfigurationFileReader
{
    public string FileExtension => "plist";

    public byte[]? GetData(byte[]? input) => input;

    public int GetSignatureStart(byte[] data) => GetSignatureEnd(data) - IConfigurationFileReader.SignatureLength;

    /// The start of the offset table, which the last four bytes name.
    public static int GetSignatureEnd(byte[] data) =>
        data.Length < 4 ? 0 : (int)Math.Min(BinaryPrimitives.ReadUInt32BigEndian(data.AsSpan(^4)), int.MaxValue);

    public ObjectDictionary? ReadDictionary(byte[] data) => new PropertyList(data, 0, data.Length).RootObject as ObjectDictionary;
}

/// Another form, gzipped as a whole.
public sealed class GZippedConfigurationFileReader(IConfigurationFileReader wrapped) : IConfigurationFileReader
{
    public string FileExtension => wrapped.FileExtension + ".gz";

    public byte[]? GetData(byte[]? input) => wrapped.GetData(GZipUtil.Decompress(input, GZipUtil.LargestConfiguration));

    public int GetSignatureStart(byte[] data) => wrapped.GetSignatureStart(data);

    public ObjectDictionary? ReadDictionary(byte[] data) => wrapped.ReadDictionary(data);
}
