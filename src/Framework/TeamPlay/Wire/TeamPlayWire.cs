using System.Security.Cryptography;
using System.Text;
using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

/// <summary>
/// The frame of a team-play request: the head, a SHA-1 digest of the rest and the salt, then the fields in gzip.
/// Reading throws an `InvalidDataException` or an `EndOfStreamException` for anything else.
/// </summary>
public static class TeamPlayWire
{
    public const string Path = "/teamPlay/";
    const int FieldsStart = OrvaneWire.HeadLength + SHA1.HashSizeInBytes;

    /// <summary>The fields with which every request begins.</summary>
    public sealed record Envelope(bool UseTestDatabase, string AppID, string RequiredAction);

    public static byte[] WriteRequest(Envelope envelope, Action<ExtendedDataOutputStream> writeFields)
    {
        var unsigned = OrvaneWire.WriteRequest(output =>
        {
            output.WriteBoolean(envelope.UseTestDatabase);
            output.WriteUTF(envelope.AppID);
            output.WriteUTF(envelope.RequiredAction);
            writeFields(output);
        });
        var packed = unsigned.AsSpan(OrvaneWire.HeadLength);
        return [.. unsigned.AsSpan(0, OrvaneWire.HeadLength), .. Digest(packed), .. packed];
    }

    /// <summary>Reads the beginning of a request; the stream is then at the call's own fields.</summary>
    public static (Envelope Envelope, ExtendedDataInputStream Fields) ReadRequest(byte[] body)
    {
        if (
            body.Length < FieldsStart
            || !CryptographicOperations.FixedTimeEquals(body.AsSpan(OrvaneWire.HeadLength..FieldsStart), Digest(body.AsSpan(FieldsStart)))
        )
            throw new InvalidDataException("The digest is wrong.");
        var input = OrvaneWire.ReadRequest([.. body.AsSpan(0, OrvaneWire.HeadLength), .. body.AsSpan(FieldsStart)]);
        return (new(input.ReadBoolean(), input.ReadUTF(), input.ReadUTF()), input);
    }

    static byte[] Digest(ReadOnlySpan<byte> packed) => SHA1.HashData([.. packed, .. Encoding.UTF8.GetBytes(TeamPlaySession.SecretSalt)]);

    public static void WriteBoolean(this ExtendedDataOutputStream output, bool value) => output.WriteByte(value ? 1 : 0);

    /// <summary>Writes a time in milliseconds since 1970.</summary>
    public static void WriteTime(this ExtendedDataOutputStream output, DateTime time) =>
        output.WriteLong(TimeUtil.ToMillisecondsSince1970(time.ToUniversalTime()));

    /// <summary>Reads a time. One beyond the calendar becomes its first or last moment.</summary>
    public static DateTime ReadTime(this ExtendedDataInputStream input)
    {
        var ticks = (Int128)input.ReadLong() * TimeSpan.TicksPerMillisecond + DateTime.UnixEpoch.Ticks;
        return new((long)Int128.Clamp(ticks, 0, DateTime.MaxValue.Ticks), DateTimeKind.Utc);
    }

    public static void WriteOptional(this ExtendedDataOutputStream output, string? text)
    {
        output.WriteBoolean(text != null);
        if (text != null)
            output.WriteUTF(text);
    }

    public static string? ReadOptional(this ExtendedDataInputStream input) => input.ReadByte() == 1 ? input.ReadUTF() : null;

    /// <summary>Writes entries that begin with a 64-bit id, closed by the id 0.</summary>
    public static void WriteList<T>(this ExtendedDataOutputStream output, IEnumerable<T> entries, Action<T> writeEntry)
    {
        foreach (var entry in entries)
            writeEntry(entry);
        output.WriteLong(0);
    }

    public static List<T> ReadList<T>(this ExtendedDataInputStream input, Func<long, T> readAfterID)
    {
        var entries = new List<T>();
        while (input.ReadLong() is not 0 and var id)
            entries.Add(readAfterID(id));
        return entries;
    }

    /// <summary>Writes the networks. A request names the main one first; a reply marks it.</summary>
    public static void WriteSocialNetworks(this ExtendedDataOutputStream output, IEnumerable<SocialID> ids, bool inReply)
    {
        foreach (var id in inReply ? ids : ids.OrderByDescending(static id => id.IsMain))
        {
            output.WriteByte((int)id.Network);
            output.WriteUTF(id.ID);
            if (inReply)
                output.WriteBoolean(id.IsMain);
        }
        output.WriteByte(0);
    }

    public static List<SocialID> ReadSocialNetworks(this ExtendedDataInputStream input, bool inReply)
    {
        var ids = new List<SocialID>();
        while (input.ReadByte() is not 0 and var network)
            ids.Add(new((SocialNetwork)network, input.ReadUTF(), inReply && input.ReadBoolean()));
        return ids;
    }
}
