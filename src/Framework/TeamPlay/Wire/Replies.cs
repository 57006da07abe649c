/*
 * Lays out the objects of a reply as records that read and write themselves. The fields follow
 * each other without names or tags, so each `Read` must take them in the order and width in which
 * `Write` puts them, and the two have to change together. Arguments and initializers run from left
 * to right in C#, so their order in a `Read` is the order on the wire. Records nest: a schedule
 * holds tournaments, a tournament may hold an entry, and an entry holds placings. List readers
 * hand the leading id of an item to a callback, which reads the rest.
 */
using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

/// <summary>The kinds of object in a reply, beside the end and the error of `ResponseObject`.</summary>
public static class ReplyType
{
    /// <summary>
    /// These numbers travel in the reply, so game and server must agree on them, and they must
    /// differ from the end and error types. `HandleStandardObject` picks up the headers and the
    /// session controller's name for any call; the other objects matter only to the call's own
    /// reader.
    /// </summary>
    public const byte ResponseHeaders = 2,
        ResponsePlayerProfile = 3,
        TournamentSchedules = 4,
        ClanRankings = 5,
        OverallMVPRankings = 6,
        ClanMVPRankings = 7,
        ResponseSessionControllerName = 10;
}

public readonly record struct Headers(bool IncludesRequiredResult, bool IncludesRequestResult, string? ActionID, DateTime Comparison)
{
    public static Headers Read(ExtendedDataInputStream input) =>
        new(input.ReadBoolean(), input.ReadBoolean(), input.ReadUTF(), input.ReadTime());

    public void Write(ExtendedDataOutputStream output)
    {
        output.WriteBoolean(IncludesRequiredResult);
        output.WriteBoolean(IncludesRequestResult);
        // A null id goes out as an empty string, so it does not come back as null.
        output.WriteUTF(ActionID ?? "");
        output.WriteTime(Comparison);
    }

    public override string ToString() =>
        $"[Headers: IncludesRequiredResult={IncludesRequiredResult}, IncludesRequestResult={IncludesRequestResult}, ActionID={ActionID}, Comparison={Comparison}]";
}

public sealed record ProfileReply(ulong PlayerID, string Name, string Profile, DateTime LastOnline)
{
    public ulong ClanID { get; init; }
    public bool DisplaySocialImage { get; init; }
    public IReadOnlyList<SocialID> Networks { get; init; } = [];
    public int ClanWinTrophies { get; init; }
    public int OverallMVPTrophies { get; init; }
    public int ClanMVPTrophies { get; init; }
    public int TournamentsParticipated { get; init; }

    public static ProfileReply Read(ExtendedDataInputStream input)
    {
        var id = input.ReadUnsignedLong();
        var clan = input.ReadUnsignedLong();
        // This number is not used, but it has to be read to reach the name. `Write` puts a 0 in
        // its place, and the same goes for the one after the networks.
        _ = input.ReadLong();
        var name = input.ReadUTF();
        var (showsImage, networks, _) = (input.ReadBoolean(), input.ReadSocialNetworks(inReply: true), input.ReadLong());
        // Constructor arguments run before the initializer, so the profile and the time are read
        // ahead of the four trophy and tournament counts, as `Write` has them. Clan, image flag
        // and networks come earlier on the wire and therefore wait in locals.
        return new(id, name, input.ReadUTF(), input.ReadTime())
        {
            ClanID = clan,
            DisplaySocialImage = showsImage,
            Networks = networks,
            ClanWinTrophies = input.ReadInt(),
            OverallMVPTrophies = input.ReadInt(),
            ClanMVPTrophies = input.ReadInt(),
            TournamentsParticipated = input.ReadInt(),
        };
    }

    public void Write(ExtendedDataOutputStream output)
    {
        output.WriteUnsignedLong(PlayerID);
        output.WriteUnsignedLong(ClanID);
        output.WriteLong(0);
        output.WriteUTF(Name);
        output.WriteBoolean(DisplaySocialImage);
        // `inReply` has to be the same here and in `Read`; requests pass false for it.
        output.WriteSocialNetworks(Networks, inReply: true);
        output.WriteLong(0);
        output.WriteUTF(Profile);
        output.WriteTime(LastOnline);
        output.WriteInt(ClanWinTrophies);
        output.WriteInt(OverallMVPTrophies);
        output.WriteInt(ClanMVPTrophies);
        output.WriteInt(TournamentsParticipated);
    }
}

public sealed record ScheduleReply(long ScheduleID, int Type, string Data, IReadOnlyList<TournamentReply> Tournaments)
{
    /// <summary>
    /// The one type the session takes without a warning. Reading does not depend on it: the
    /// tournaments of any type are read in the same layout.
    /// </summary>
    public const int KnownType = 1;

    /// <summary>
    /// The outer `id` is the schedule's and the inner one the tournament's. Both were already taken
    /// from the stream when the callback runs, so it goes on with the next field.
    /// </summary>
    public static List<ScheduleReply> ReadAll(ExtendedDataInputStream input) =>
        input.ReadList(id => new ScheduleReply(
            id,
            input.ReadInt(),
            input.ReadUTF(),
            input.ReadList(id => TournamentReply.Read(id, input))
        ));

    public static void WriteAll(ExtendedDataOutputStream output, IEnumerable<ScheduleReply> schedules) =>
        output.WriteList(
            schedules,
            schedule =>
            {
                output.WriteLong(schedule.ScheduleID);
                output.WriteInt(schedule.Type);
                output.WriteUTF(schedule.Data);
                output.WriteList(schedule.Tournaments, tournament => tournament.Write(output));
            }
        );
}

/// <summary>A tournament. `Entry` is set when the player who asked has entered.</summary>
public sealed record TournamentReply(
    long TournamentID,
    DateTime Start,
    DateTime End,
    int MaxPlayers,
    byte RawState,
    TournamentScoringType ScoreType,
    long ScoreSeed,
    string Data,
    int RegisteredPlayers,
    EntryReply? Entry
)
{
    /// <summary>
    /// The caller has read the id, either through a list or, in the short form, directly in
    /// `ParseTournamentSchedules`. `Write` puts it out itself, so its output suits both. State and
    /// score type take one byte each, and the score type is cast without a check for unknown
    /// numbers.
    /// </summary>
    public static TournamentReply Read(long id, ExtendedDataInputStream input) =>
        new(
            id,
            input.ReadTime(),
            input.ReadTime(),
            input.ReadInt(),
            input.ReadByte(),
            (TournamentScoringType)input.ReadByte(),
            input.ReadLong(),
            input.ReadUTF(),
            input.ReadInt(),
            input.ReadBoolean() ? EntryReply.Read(input) : null
        );

    public void Write(ExtendedDataOutputStream output)
    {
        output.WriteLong(TournamentID);
        output.WriteTime(Start);
        output.WriteTime(End);
        output.WriteInt(MaxPlayers);
        output.WriteByte(RawState);
        output.WriteByte((int)ScoreType);
        output.WriteLong(ScoreSeed);
        output.WriteUTF(Data);
        output.WriteInt(RegisteredPlayers);
        // The flag tells the reader whether an entry follows; after false the tournament ends
        // here.
        output.WriteBoolean(Entry != null);
        Entry?.Write(output);
    }
}

/// <summary>A rank, and how it has moved.</summary>
public readonly record struct Placing(int Rank, int Change = 0)
{
    /// <summary>
    /// The default value has rank 0, which the session leaves in the ranking that a player list
    /// does not cover.
    /// </summary>
    public static Placing Read(ExtendedDataInputStream input) => new(input.ReadInt(), input.ReadInt());

    public void Write(ExtendedDataOutputStream output)
    {
        output.WriteInt(Rank);
        output.WriteInt(Change);
    }
}

public sealed record EntryReply
{
    public ulong ClanID { get; init; }
    public long ClanSize { get; init; }
    public long Score { get; init; }
    public long ClanScore { get; init; }
    public Placing OfClan { get; init; }
    public Placing InClan { get; init; }
    public Placing Overall { get; init; }
    public string? ScoreData { get; init; }
    public TrophyType[] Trophies { get; init; } = [];

    public static EntryReply Read(ExtendedDataInputStream input) =>
        new()
        {
            ClanID = input.ReadUnsignedLong(),
            ClanSize = input.ReadLong(),
            Score = input.ReadLong(),
            ClanScore = input.ReadLong(),
            OfClan = Placing.Read(input),
            InClan = Placing.Read(input),
            Overall = Placing.Read(input),
            ScoreData = input.ReadOptional(),
            Trophies = [.. ReadTrophies(input)],
        };

    /// <summary>
    /// Trophies come without a count and end at a 0 byte: 3, 5, 0 gives two. The iterator reads
    /// only as it is enumerated, so `Read` spreads it into an array at once; otherwise its bytes
    /// would still be in the stream when the next object field is read.
    /// </summary>
    static IEnumerable<TrophyType> ReadTrophies(ExtendedDataInputStream input)
    {
        while (input.ReadByte() is not 0 and var trophy)
            yield return (TrophyType)trophy;
    }

    public void Write(ExtendedDataOutputStream output)
    {
        output.WriteUnsignedLong(ClanID);
        output.WriteLong(ClanSize);
        output.WriteLong(Score);
        output.WriteLong(ClanScore);
        OfClan.Write(output);
        InClan.Write(output);
        Overall.Write(output);
        output.WriteOptional(ScoreData);
        // The closing 0 is what stops the reader, so no trophy may have the value 0. With 2, 0, 3
        // the reader would stop after the 2 and take the remaining 3 and 0 for the fields that
        // follow.
        output.Write([.. Trophies.Select(static trophy => (byte)trophy), 0]);
    }
}

public sealed record ClanRankReply(ulong ClanID, int Rank, long Score, int RankChange)
{
    /// <summary>
    /// The list reader supplies the id as a signed number. The cast, unchecked by default, turns it
    /// back into the unsigned one, so -1 becomes 18446744073709551615.
    /// </summary>
    public static List<ClanRankReply> ReadAll(ExtendedDataInputStream input) =>
        input.ReadList(id => new ClanRankReply((ulong)id, input.ReadInt(), input.ReadLong(), input.ReadInt()));

    public static void WriteAll(ExtendedDataOutputStream output, IEnumerable<ClanRankReply> rows) =>
        output.WriteList(
            rows,
            row =>
            {
                output.WriteUnsignedLong(row.ClanID);
                output.WriteInt(row.Rank);
                output.WriteLong(row.Score);
                output.WriteInt(row.RankChange);
            }
        );
}

/// <summary>A player's row. Rows of one clan's list leave the clan out; `listClanID` is 0 for the list of all players.</summary>
public sealed record PlayerRankReply(ulong PlayerID, int Rank, string Name)
{
    public ulong ClanID { get; init; }
    public bool DisplaySocialImage { get; init; }
    public IReadOnlyList<SocialID> Networks { get; init; } = [];
    public DateTime LastOnline { get; init; }
    public long Score { get; init; }
    public int RankChange { get; init; }
    public string? ScoreData { get; init; }

    /// <summary>
    /// `listClanID` must equal the value the writer used. With 0 every row brings its clan's id;
    /// with 7 no row does, and each gets 7. If one side has 0 and the other does not, all fields
    /// after the name are read from the wrong place.
    /// </summary>
    public static List<PlayerRankReply> ReadAll(ExtendedDataInputStream input, ulong listClanID) =>
        input.ReadList(id => new PlayerRankReply((ulong)id, input.ReadInt(), input.ReadUTF())
        {
            ClanID = listClanID == 0 ? input.ReadUnsignedLong() : listClanID,
            DisplaySocialImage = input.ReadBoolean(),
            Networks = input.ReadSocialNetworks(inReply: true),
            LastOnline = input.ReadTime(),
            Score = input.ReadLong(),
            RankChange = input.ReadInt(),
            ScoreData = input.ReadOptional(),
        });

    public static void WriteAll(ExtendedDataOutputStream output, IEnumerable<PlayerRankReply> rows, ulong listClanID) =>
        output.WriteList(
            rows,
            row =>
            {
                output.WriteUnsignedLong(row.PlayerID);
                output.WriteInt(row.Rank);
                output.WriteUTF(row.Name);
                // In a clan's list the row's own `ClanID` is dropped, and the reader fills in the
                // list's. Rows of other clans must therefore not be in it.
                if (listClanID == 0)
                    output.WriteUnsignedLong(row.ClanID);
                output.WriteBoolean(row.DisplaySocialImage);
                output.WriteSocialNetworks(row.Networks, inReply: true);
                output.WriteTime(row.LastOnline);
                output.WriteLong(row.Score);
                output.WriteInt(row.RankChange);
                output.WriteOptional(row.ScoreData);
            }
        );
}
