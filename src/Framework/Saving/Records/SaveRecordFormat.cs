/*
 * Turns the named byte members of a save into one line of text and back. Write packs them with
 * SaveContainer and gzip, appends a hash of the packed bytes and encodes the whole behind a short
 * header. Read goes the other way: Decode checks the header and undoes the text encoding, then the
 * hash is compared, and only then is the container unpacked and parsed. A failed read returns an
 * Error and leaves the members null.
 */
using System.IO.Compression;
using System.Security.Cryptography;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>
/// Write puts a letter for the encoding in the header ('a', 'b' or '6'), so Read needs no hint from
/// its caller.
/// </summary>
public enum SaveEncoding
{
    Ascii85,
    Base116,
    Base64,
}

/// <summary>
/// A whole save as one line of text: "Mk", a version, a letter for the encoding, then the packed container with its check value.
/// </summary>
public static class SaveRecordFormat
{
    /// <summary>
    /// The header is "Mk", two digits of version and one letter, which makes 5 characters; an MD5
    /// hash has 16 bytes.
    /// </summary>
    const int HeaderLength = 5,
        HashLength = 16;

    /// <summary>
    /// The largest container in bytes. It is far above any real save, so that a small file cannot fill the memory when it is
    /// unpacked.
    /// </summary>
    const int LargestContainer = 64 << 20;

    // These secrets only prove that this program wrote the record and that nothing changed since.
    static readonly byte[] Secret1 = [0x3d, 0xa1, 0x76, 0x0c, 0xe8, 0x59, 0x92, 0x4b, 0xf4, 0x17, 0x8e, 0x63, 0xb0, 0x2a, 0xd5, 0x7f];
    /// <summary>
    /// Both secrets go into the hash, so changing either makes existing records fail with
    /// BadChecksum.
    /// </summary>
    static readonly byte[] Secret2 = [0x91, 0x4e, 0x28, 0xc7, 0x05, 0xbb, 0x6a, 0xf3, 0x1d, 0x80, 0x5c, 0xe6, 0x37, 0xca, 0x49, 0xa2];

    static SaveRecordFormat() => FreshStart.Add(static () => ForbiddenHashes = null);

    /// <summary>Check values of records that are refused although they are undamaged, such as one that cheaters share.</summary>
    public static IReadOnlyList<byte[]>? ForbiddenHashes { get; set; }

    public static string Write(
        string className,
        IReadOnlyCollection<KeyValuePair<string, byte[]>> members,
        SaveEncoding encoding = SaveEncoding.Ascii85
    )
    {
        using var packed = new MemoryStream();
        // Both inner streams must be closed before the hash is taken, because closing them flushes
        // the last bytes and the gzip trailer. leaveOpen keeps the memory stream usable for
        // appending the hash.
        using (var gzip = new GZipStream(packed, CompressionLevel.Fastest, leaveOpen: true))
        using (var buffered = new BufferedStream(gzip, 1 << 16))
            SaveContainer.Write(buffered, className, members);
        // GetBuffer returns the whole capacity, so the span is cut to the bytes really written.
        packed.Write(HashData(packed.GetBuffer().AsSpan(0, (int)packed.Length)));
        var bytes = packed.ToArray();
        SaveBacking.DebugLog($"Saving {bytes.Length} bytes");
        return encoding switch
        {
            SaveEncoding.Base116 => "Mk01b" + Base116.Encode(bytes, 0),
            SaveEncoding.Base64 => "Mk016" + Convert.ToBase64String(bytes),
            _ => WriteAscii85(bytes),
        };
    }

    static string WriteAscii85(byte[] bytes)
    {
        // Room for the header, five characters per full group of four bytes, and five more for a
        // partial group. Ten bytes give 5 + 2 * 5 + 5 = 20 characters.
        var text = new char[HeaderLength + bytes.Length / 4 * 5 + 5];
        "Mk01a".CopyTo(text);
        // The result of Encode serves as the end of the text, header included, and the unused rest
        // of the array is dropped.
        return new string(text, 0, Ascii85.Encode(bytes, 0, bytes.Length, ref text!, HeaderLength));
    }

    /// <summary>Reads a record. Never throws: whatever is wrong comes back as an error.</summary>
    public static Error Read(string? record, string className, out Dictionary<string, byte[]>? members)
    {
        members = null;
        if (record == null)
            return new(ErrorCode.NoData);
        var error = Decode(record, out var bytes);
        if (error.Code != ErrorCode.NoError)
            return error;
        SaveBacking.DebugLog($"Loaded {bytes.Length} bytes");
        // Anything shorter than the hash cannot be split into data and hash.
        if (bytes.Length < HashLength)
            return Refuse(ErrorCode.IncomprehensibleData, "Decoded data too short");
        var packed = bytes.AsSpan(..^HashLength);
        var hash = HashData(packed);
        // Compared before unpacking, so damaged bytes do not get as far as gzip or the container
        // parser.
        if (!hash.AsSpan().SequenceEqual(bytes.AsSpan(packed.Length)))
            return Refuse(ErrorCode.BadChecksum, "Data is invalid (modified externally?)");
        if (ForbiddenHashes?.Any(forbidden => forbidden.AsSpan().SequenceEqual(hash)) == true)
            return Refuse(ErrorCode.ForbiddenData, "Data is forbidden");
        try
        {
            var container = GZipUtil.Unpack(bytes[..^HashLength], LargestContainer);
            var (rootName, found) = SaveContainer.Read(new MemoryStream(container));
            // A record of another class is refused even though its hash is right.
            if (rootName != className)
                return Refuse(ErrorCode.DeserializationError, $"Expected {className} but got {rootName}");
            members = found;
            return Error.None;
        }
        catch (Exception e)
        {
            EngineLog.Write(LogLevel.Exception, e.ToString());
            return new(ErrorCode.DeserializationError, e);
        }
    }

    static Error Decode(string record, out byte[] bytes)
    {
        bytes = [];
        if (record.Length < 4)
            return Refuse(ErrorCode.IncomprehensibleData, "Data format unrecognized; too short to be a valid record.");
        // The check for four characters above makes this pattern and the slice in the message
        // possible.
        if (record is not ['M', 'k', >= '0' and <= '9', >= '0' and <= '9', ..])
            return Refuse(ErrorCode.IncomprehensibleData, $"Data format unrecognized; starts with {record[..4]}");
        var version = record[2..4];
        // A well-formed but unknown version, such as "Mk02", gets its own error code and carries
        // the version along for the caller.
        if (version is not ("00" or "01"))
            return Refuse(
                ErrorCode.IncompatibleData,
                $"Record version {version} cannot be loaded.",
                new() { [Error.RecordVersionKey] = version }
            );
        if (version == "01" && record.Length < HeaderLength)
            return Refuse(ErrorCode.IncomprehensibleData, $"Data format unrecognized; too short to be a valid record. value: {record}");
        try
        {
            // Version 00 has no encoding letter: its data is Base116 from index 4 on. The '\0'
            // covers a record of just four characters, which only version 00 can still be here.
            switch (version, record.Length > 4 ? record[4] : '\0')
            {
                case ("00", _):
                    bytes = Base116.Decode(record, 4);
                    break;
                case (_, 'a'):
                    bytes = Ascii85.Decode(record, HeaderLength);
                    break;
                case (_, 'b'):
                    bytes = Base116.Decode(record, HeaderLength);
                    break;
                case (_, '6'):
                    bytes = Convert.FromBase64String(record[HeaderLength..]);
                    break;
                default:
                    return Refuse(ErrorCode.IncomprehensibleData, "Data format unrecognized; format byte is neither 'a' nor 'b' nor '6'.");
            }
            return Error.None;
        }
        catch (FormatException e)
        {
            EngineLog.Write(LogLevel.Exception, e.ToString());
            return new(ErrorCode.IncomprehensibleData, e);
        }
    }

    /// <summary>
    /// Hashes the first secret, the data and the second secret, in this order. Write and Read both
    /// rely on it, so a change here invalidates existing records.
    /// </summary>
    static byte[] HashData(ReadOnlySpan<byte> data)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.MD5);
        hash.AppendData(Secret1);
        hash.AppendData(data);
        hash.AppendData(Secret2);
        return hash.GetHashAndReset();
    }

    static Error Refuse(ErrorCode code, string reason, ObjectDictionary? userInfo = null)
    {
        EngineLog.Write(LogLevel.Error, reason);
        return new(code, userInfo);
    }
}
