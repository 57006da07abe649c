/*
 * Defines the binary format of a session exchange in both directions. A report is the device time,
 * the parameters and a closing zero, written by `WriteReport` and read back by `ReadReport`. A
 * reply is a row of segments, each with a type byte, a length and a body, closed by an end type.
 * The `Add` extensions write segments, and `ParseResponse` walks through them, using `ReadSegment`
 * for each body and collecting values and errors in a dictionary.
 */
using Vantor.Orvane.Reward;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>The game's report and the server's reply, as both sides write and read them.</summary>
public static class SessionControl
{
    public const string Path = "/sessionControl";
    /// <summary>
    /// These numbers travel in the reply, so writer and reader must agree on them, and they must
    /// stay distinct from the types in `ResponseObject`.
    /// </summary>
    const byte UserID = 2,
        AppInstanceID = 3,
        Configuration = 4,
        CurrentTime = 5,
        AnalyticsUnavailable = 6,
        SNSResult = 7,
        Reward = 8;
    /// <summary>
    /// Bounds the loop in `ParseResponse`, so that a reply without an end type cannot keep it
    /// going.
    /// </summary>
    const int MostSegments = 100;

    public static byte[] WriteReport(long deviceTime, IEnumerable<KeyValuePair<string, string>> parameters) =>
        OrvaneWire.WriteRequest(output =>
        {
            output.WriteLong(deviceTime);
            output.WritePairs(parameters);
            output.WriteByte(0);
        });

    public static (long DeviceTime, OrderedDictionary<string, string> Parameters) ReadReport(byte[] body)
    {
        var input = OrvaneWire.ReadRequest(body);
        // Tuple elements are evaluated from left to right, which keeps the reads in the order in
        // which `WriteReport` wrote them.
        var report = (input.ReadLong(), input.ReadPairs());
        return input.ReadByte() == 0 ? report : throw new InvalidDataException("The report does not end with a zero.");
    }

    public static ResponseWriter AddIDs(this ResponseWriter reply, ulong userID, ulong appInstanceID) =>
        reply.Add(UserID, output => output.WriteUnsignedLong(userID)).Add(AppInstanceID, output => output.WriteUnsignedLong(appInstanceID));

    public static ResponseWriter AddConfiguration(this ResponseWriter reply, AppConfig config) =>
        reply.Add(
            Configuration,
            output =>
            {
                // The data has no length of its own: `ReadSegment` takes whatever follows the ID
                // up to the end of the segment, so nothing may be written after it.
                output.WriteUnsignedInt(config.AppConfigID);
                output.Write(config.AppConfigData);
            }
        );

    public static ResponseWriter AddTime(this ResponseWriter reply, long milliseconds) =>
        reply.Add(CurrentTime, output => output.WriteLong(milliseconds));

    /// <summary>
    /// Puts the segments into `result` under the keys of `Orvane`. A segment that cannot be read adds an error and spoils no other;
    /// a reply that cannot be followed throws, and what was read before stays.
    /// </summary>
    public static void ParseResponse(ExtendedDataInputStream input, ObjectDictionary result, Action<long> takeServerTime)
    {
        for (var count = 0; count < MostSegments; count++)
        {
            var type = input.ReadByte();
            if (type == ResponseObject.ResponseTypeEnd)
                return;
            // The length takes four bytes. With three left after the type, the reply is cut short
            // and no later segment could be located.
            if (Remaining() < 4)
                throw new InvalidDataException($"Response not long enough. Length = {input.Length}; Remaining = {Remaining()}");
            var length = input.ReadInt();
            if (length < 0)
                throw new InvalidDataException($"Invalid segment length: {length}");
            // Checked before the body is touched: a length of 50 with 40 bytes remaining ends the
            // parsing here.
            if (length > Remaining())
                throw new InvalidDataException($"Segment longer than remaining response. Length = {length}; Remaining = {Remaining()}");
            try
            {
                input.BeginSegment(length);
                var (key, value) = ReadSegment(type, input, result);
                // The segment is closed before its value is stored, so a `SegmentException` up to
                // this point leaves the value out of `result`.
                input.EndSegment();
                // The time goes straight to the callback, not into `result`, because the caller
                // decides whether it is accurate enough to use.
                if (type == CurrentTime)
                    takeServerTime((long)value!);
                else if (key != null)
                    result.Add(key, value);
            }
            catch (SegmentException e)
            {
                AddError(result, $"Error reading response: {type}");
                Orvane.LogError($"Error reading response: {type} with error: {e.Message}");
            }
        }
        throw new InvalidDataException($"More than {MostSegments} responses");

        long Remaining() => input.Length - input.Position;
    }

    /// <summary>
    /// Errors add up instead of replacing each other: "A" followed by "B" is kept as two lines
    /// under the one key.
    /// </summary>
    public static void AddError(ObjectDictionary result, string text) =>
        result[Orvane.ErrorKey] = result.Get<string>(Orvane.ErrorKey) is { } earlier ? $"{earlier}\r\n{text}" : text;

    /// <summary>
    /// Returns the key and value to store. A null key means that there is nothing to store, because
    /// the segment was handled here, was skipped, or is the time, which the caller passes on.
    /// </summary>
    static (string? Key, object? Value) ReadSegment(byte type, ExtendedDataInputStream input, ObjectDictionary result)
    {
        switch (type)
        {
            case ResponseObject.ResponseTypeError:
                AddError(result, input.ReadUTF());
                return default;
            case UserID:
                return (Orvane.UserIDKey, input.ReadUnsignedLong());
            case AppInstanceID:
                return (Orvane.AppInstanceIDKey, input.ReadUnsignedLong());
            case Configuration:
                // The bytes are kept as they came, still encrypted; `AppConfig.Decode` is what
                // opens them.
                return (Orvane.AppConfigKey, new AppConfig(input.ReadUnsignedInt(), input.ReadBytes(input.GetSegmentLengthRemaining())));
            case CurrentTime:
                return (null, input.ReadLong());
            case AnalyticsUnavailable:
                input.ReadInt();
                Orvane.LogWarning("Received analytics unavailable, but we were not expecting this.");
                return default;
            case SNSResult:
                return (Orvane.SNSResultKey, input.ReadUTF());
            case Reward:
                return (Orvane.RewardsKey, new OrvaneReward(input.ReadUTF(), input.ReadLong()));
            default:
                // An unknown type is passed over by its length, so a server can send new kinds of
                // segments without breaking this reader.
                input.SkipToEndOfSegment();
                return default;
        }
    }
}
