using Vantor.Orvane.Util;
using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

/// <summary>
/// A canned answer to "checkRegistered": no player, and one schedule of the summer of 2015. Its objects have an earlier layout
/// than the session reads, so it is a fixture and no server.
/// </summary>
public sealed class TestTeamPlayServer : TestServer
{
    const int ShortestRequest = 24;
    const byte NotStarted = 0,
        Started = 136,
        Ended = 255;

    /// <summary>Each tournament runs from one of these days, counted from 15 June, to the next.</summary>
    static readonly DateTime[] Bounds =
    [
        .. ((int[])[0, 7, 14, 20, 27, 34, 41]).Select(static days => new DateTime(2015, 6, 15, 0, 0, 0, DateTimeKind.Utc).AddDays(days)),
    ];

    readonly DateTime madeAt = Engine.Clock.DeviceNow;

    public override TestResponse PrepareResponse(string url, byte[] postData, IReadOnlyDictionary<string, string> headers)
    {
        if (!url.EndsWith("/" + CheckRegisteredRequest.Call, StringComparison.Ordinal))
            return new(error: "Error");
        if (postData.Length < ShortestRequest)
            throw new InvalidDataException("request too short");
        var reply = new ResponseWriter()
            .Add(ReplyType.ResponseHeaders, WriteTimes)
            .Add(ReplyType.TournamentSchedules, WriteTournaments)
            .Add(ResponseObject.ResponseTypeEnd, static _ => { });
        // In this older layout the end is an empty object, not a byte.
        return new(GZipUtil.Compress(reply.ToArray()[..^1]));
    }

    static void WriteTimes(ExtendedDataOutputStream output)
    {
        foreach (var time in Enumerable.Repeat(TimeUtil.BestGuessCurrentDateTime, 3))
            output.WriteTime(time);
    }

    /// <summary>Writes the tournaments: none that has ended, and of those to come only the first.</summary>
    void WriteTournaments(ExtendedDataOutputStream output)
    {
        for (var id = 1; id < Bounds.Length; id++)
        {
            var (start, end) = (Bounds[id - 1], Bounds[id]);
            var state =
                madeAt >= end ? Ended
                : madeAt >= start ? Started
                : NotStarted;
            if (state == Ended)
                continue;
            output.WriteLong(1);
            output.WriteInt(ScheduleReply.KnownType);
            output.WriteUTF("");
            output.WriteLong(id);
            output.WriteTime(start);
            output.WriteTime(end);
            output.Write([state, (byte)TournamentScoringType.TotalScore]);
            output.WriteLong(0);
            output.WriteUTF("");
            output.WriteBoolean(false);
            if (state == NotStarted)
                break;
        }
        output.WriteLong(0);
    }
}
