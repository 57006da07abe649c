/*
 * Builds the request to a time server and decodes the answer, reading and writing header fields
 * directly in one byte array. SNTPClient sends the bytes of a client request, wraps the received
 * bytes in a second instance, sets DestinationDateTime on it and passes the request to Answers.
 * The clock offset and the round trip need DestinationDateTime set first, since they combine it
 * with three timestamps of the packet.
 */
using System.Buffers.Binary;
using System.Text;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>One packet of the Simple Network Time Protocol (RFC 4330): a header of 48 bytes and perhaps an authenticator.</summary>
public sealed class SNTPData
{
    const int HeaderSize = 48,
        LongestPacket = 68;
    /// <summary>
    /// The first two are values of Mode. The third is a value of LeapIndicator, for which Answers
    /// turns a packet down.
    /// </summary>
    const int ServerMode = 4,
        ClientMode = 3,
        NotSynchronised = 3;
    const int RootDelayAt = 4,
        RootDispersionAt = 8,
        ReferenceIdentifierAt = 12;
    const int ReferenceAt = 16,
        OriginateAt = 24,
        ReceiveAt = 32,
        TransmitAt = 40;

    static readonly DateTime Epoch = new(1900, 1, 1, 0, 0, 0, DateTimeKind.Utc);

    /// <summary>
    /// Indexed by a two-bit number, so four entries cover whatever a packet holds. ModeTexts needs
    /// eight for its three bits.
    /// </summary>
    static readonly string[] LeapIndicatorTexts =
    [
        "No warning",
        "Last minute has 61 seconds",
        "Last minute has 59 seconds",
        "Alarm condition (clock not synchronized)",
    ];

    static readonly string[] ModeTexts =
    [
        "Reserved",
        "Symmetric active",
        "Symmetric passive",
        "Client",
        "Server",
        "Broadcast",
        "Reserved for NTP control message",
        "Reserved for private use",
    ];

    static readonly Dictionary<string, string> PrimarySources = new()
    {
        ["ACTS"] = "NIST dialup modem service",
        ["CHU"] = "Ottawa (Canada) Radio 3330, 7335, 14670 kHz",
        ["DCF"] = "Mainflingen (Germany) Radio 77.5 kHz",
        ["GEOS"] = "Geostationary Orbit Environment Satellite",
        ["GPS"] = "Global Positioning Service",
        ["LOCL"] = "Uncalibrated local clock used as a primary reference for a subnet without external means of synchronization",
        ["LORC"] = "LORAN-C radionavigation system",
        ["MSF"] = "Rugby (UK) Radio 60 kHz",
        ["OMEG"] = "OMEGA radionavigation system",
        ["PPS"] = "Atomic clock or other pulse-per-second source individually calibrated to national standards",
        ["PTB"] = "PTB (Germany) modem service",
        ["TDF"] = "Allouis (France) Radio 164 kHz",
        ["USNO"] = "U.S. Naval Observatory modem service",
        ["WWV"] = "Ft. Collins (US) Radio 2.5, 5, 10, 15, 20 MHz",
        ["WWVB"] = "Boulder (US) Radio 60 kHz",
        ["WWVH"] = "Kaui Hawaii (US) Radio 2.5, 5, 10, 15 MHz",
    };

    /// <summary>
    /// The caller's own array, whose length the constructor has checked, so the fixed header
    /// offsets lie inside it. Setters change it in place; ToArray hands out a copy.
    /// </summary>
    readonly byte[] bytes;

    public SNTPData(byte[] packet)
    {
        if (packet.Length is < HeaderSize or > LongestPacket)
            throw new ArgumentOutOfRangeException("Byte Array", $"Byte array must have a length between {HeaderSize} and {LongestPacket}.");
        bytes = packet;
    }

    /// <summary>
    /// The server sends the transmit time back as the originate time, by which Answers recognises
    /// the reply. With version 3 the first byte becomes 27: 24 for the version, shifted by three
    /// bits, plus 3 for the mode.
    /// </summary>
    public static SNTPData GetClientRequestPacket(int versionNumber) =>
        new(new byte[HeaderSize])
        {
            Mode = ClientMode,
            VersionNumber = versionNumber,
            TransmitDateTime = Clock.DeviceNow,
        };

    public int Length => bytes.Length;

    public byte[] ToArray() => [.. bytes];

    public int LeapIndicator => bytes[0] >> 6;
    public string LeapIndicatorText => LeapIndicatorTexts[LeapIndicator];

    public int VersionNumber
    {
        get => bytes[0] >> 3 & 7;
        // Keeps the leap indicator and the mode beside it. Only the low three bits of the value
        // count, so 9 is stored as 1.
        set => bytes[0] = (byte)(bytes[0] & 0b11_000_111 | (value & 7) << 3);
    }

    public string VersionNumberText =>
        VersionNumber switch
        {
            3 => "Version 3 (IPv4 only)",
            4 => "Version 4 (IPv4, IPv6 and OSI)",
            _ => "Unknown",
        };

    public int Mode
    {
        get => bytes[0] & 7;
        set => bytes[0] = (byte)(bytes[0] & 0b11_111_000 | value & 7);
    }

    public string ModeText => ModeTexts[Mode];

    /// <summary>How far the server is from a clock: 1 has one, 0 gives no time.</summary>
    public int Stratum => bytes[1];

    public string StratumText =>
        Stratum switch
        {
            0 => "Unspecified or unavailable",
            1 => "1, Primary reference (e.g. radio clock)",
            <= 15 => $"{Stratum}, Secondary reference (via NTP or SNTP)",
            _ => "Reserved",
        };

    /// <summary>The interval between two queries, in seconds.</summary>
    public double PollInterval => Math.Pow(2, (sbyte)bytes[2]);
    public double Precision => Math.Pow(2, (sbyte)bytes[3]);
    public double RootDelay => FixedPoint(RootDelayAt);
    public double RootDispersion => FixedPoint(RootDispersionAt);

    /// <summary>Where the server has its time from: a kind of clock, or the address of another server.</summary>
    public string? ReferenceIdentifier
    {
        get
        {
            var identifier = bytes.AsSpan(ReferenceIdentifierAt, 4);
            if (Stratum <= 1)
            {
                // Latin-1 turns each byte into one character, so no byte is lost. "GPS" and a zero
                // byte is looked up as "GPS"; a code that is not listed comes back untrimmed.
                var code = Encoding.Latin1.GetString(identifier);
                return PrimarySources.GetValueOrDefault(code.TrimEnd('\0'), code);
            }
            // From version 4 on, the four bytes need not be an IPv4 address, so they are not shown
            // as one.
            return Stratum <= 15 && VersionNumber <= 3 ? string.Join('.', identifier.ToArray()) : null;
        }
    }

    public DateTime ReferenceDateTime => ReadDateTime(ReferenceAt);
    public DateTime OriginateDateTime => ReadDateTime(OriginateAt);
    public DateTime ReceiveDateTime => ReadDateTime(ReceiveAt);

    public DateTime TransmitDateTime
    {
        get => ReadDateTime(TransmitAt);
        set
        {
            var (seconds, rest) = Math.DivRem((value - Epoch).Ticks, TimeSpan.TicksPerSecond);
            // From 2036 on the cast keeps just the low 32 bits, and ReadSeconds adds the lost part
            // again.
            BinaryPrimitives.WriteUInt32BigEndian(bytes.AsSpan(TransmitAt), (uint)seconds);
            // The rest is under 10,000,000 ticks, so shifting it by 32 bits still fits a long.
            // Half a second, 5,000,000 ticks, becomes 2^31. The division rounds down, so a date
            // read back can be one tick early.
            BinaryPrimitives.WriteUInt32BigEndian(bytes.AsSpan(TransmitAt + 4), (uint)((rest << 32) / TimeSpan.TicksPerSecond));
        }
    }

    /// <summary>When the answer arrived; not part of the packet.</summary>
    public DateTime DestinationDateTime { get; set; }

    /// <summary>How far this device's clock is behind the server's, in seconds.</summary>
    public double LocalClockOffset =>
        ((ReceiveDateTime - OriginateDateTime).Ticks + (TransmitDateTime - DestinationDateTime).Ticks) * 0.5 / TimeSpan.TicksPerSecond;

    /// <summary>
    /// Each difference is taken on one clock, so an error between the clocks cancels out. Sent at
    /// 10.0 and answered at 10.5 here, received at 100.0 and sent at 100.2 there, gives 0.3
    /// seconds.
    /// </summary>
    public double RoundTripDelay =>
        (double)((DestinationDateTime - OriginateDateTime).Ticks - (TransmitDateTime - ReceiveDateTime).Ticks) / TimeSpan.TicksPerSecond;

    /// <summary>
    /// Whether this is the time of a synchronised server in answer to that request, and not a refusal or somebody else's packet.
    /// </summary>
    public bool Answers(SNTPData request) =>
        Mode == ServerMode
        && Stratum != 0
        && LeapIndicator != NotSynchronised
        && bytes.AsSpan(TransmitAt, 8).ContainsAnyExcept((byte)0)
        && bytes.AsSpan(OriginateAt, 8).SequenceEqual(request.bytes.AsSpan(TransmitAt, 8));

    public DateTime Timestamp32ToDateTime(int startIndex) => Epoch.AddSeconds(ReadSeconds(startIndex));

    DateTime ReadDateTime(int at)
    {
        var fraction = BinaryPrimitives.ReadUInt32BigEndian(bytes.AsSpan(at + 4));
        // Multiplying before the shift keeps the precision: a fraction of 2^31 gives 5,000,000
        // ticks, half a second.
        return Epoch.AddTicks(ReadSeconds(at) * TimeSpan.TicksPerSecond + (fraction * TimeSpan.TicksPerSecond >> 32));
    }

    /// <summary>Reads the seconds of a timestamp. Their 32 bits overflow in 2036; small numbers count from there.</summary>
    long ReadSeconds(int at)
    {
        var seconds = BinaryPrimitives.ReadUInt32BigEndian(bytes.AsSpan(at));
        // Numbers from 2^31 up count from 1900, which reaches back to 1968. Lower ones get 2^32
        // added, so 1 is read as 4,294,967,297. Zero is left alone, so an empty timestamp gives
        // 1900 and not a date in 2036.
        return seconds is > 0 and < 1u << 31 ? seconds + (1L << 32) : seconds;
    }

    double FixedPoint(int at)
    {
        var fraction = BinaryPrimitives.ReadUInt16BigEndian(bytes.AsSpan(at + 2));
        // The upper 16 bits are signed and the lower 16 are a fraction that always adds: bytes 00
        // 01 80 00 give 1.5, and FF FF 80 00 give -0.5.
        return BinaryPrimitives.ReadInt16BigEndian(bytes.AsSpan(at))
            + (double)(fraction * TimeSpan.TicksPerSecond >> 16) / TimeSpan.TicksPerSecond;
    }
}
