/*
 * Lays out the fields of each call to the team-play server as a record. `APICall` appends `Call`
 * to the address and passes `Write` to `TeamPlayWire.WriteRequest`, which builds the body; `Read`
 * rebuilds the record from the same fields. Nothing in the stream names a field, so `Read` and
 * `Write` must keep the same order, which in `Read` is the order of the constructor's arguments.
 * Credentials from earlier are the exception that may be missing, and therefore stand last.
 */
using Vantor.Util;

namespace Vantor.Orvane.TeamPlay;

/// <summary>
/// The fields of one call: the game writes them, the server reads them.
/// No text form shows a player key, so that none gets into a log.
/// </summary>
public interface ITeamPlayRequest<TSelf>
    where TSelf : ITeamPlayRequest<TSelf>
{
    /// <summary>
    /// Being static, the name can be had from the type alone, as `APICall` does with
    /// `TRequest.Call`. It is part of the address, so a new name is a new call to the server.
    /// </summary>
    static abstract string Call { get; }
    static abstract TSelf Read(ExtendedDataInputStream input);
    void Write(ExtendedDataOutputStream output);
}

/// <summary>The player who sends a request, and the key that proves it.</summary>
public readonly record struct Credentials(ulong PlayerID, string PlayerKey)
{
    /// <summary>The beginning of keys that nobody can guess. Older games use the name of an account as the key.</summary>
    public const string SecretPrefix = "guid:";

    /// <summary>
    /// The comparison is exact: `guid:1` counts as secret and `GUID:1` does not. The key must not
    /// be null, as it is in a default value of this struct.
    /// </summary>
    public bool IsSecret => PlayerKey.StartsWith(SecretPrefix, StringComparison.Ordinal);

    public static Credentials Read(ExtendedDataInputStream input) => new(input.ReadUnsignedLong(), input.ReadUTF());

    public void Write(ExtendedDataOutputStream output)
    {
        output.WriteUnsignedLong(PlayerID);
        output.WriteUTF(PlayerKey);
    }

    /// <summary>Reads the credentials that the player had before, at the end of a request. Older games do not write them.</summary>
    public static List<Credentials> ReadEarlier(ExtendedDataInputStream input) =>
        input.Position < input.Length ? input.ReadList(id => new Credentials((ulong)id, input.ReadUTF())) : [];

    /// <summary>
    /// With no earlier credentials nothing at all is written, not even an empty list, and the
    /// reader sees the end of the stream. This works only as the last step of a request: a field
    /// written after it would make `ReadEarlier` find bytes left and take them for a list.
    /// </summary>
    public static void WriteEarlier(ExtendedDataOutputStream output, IReadOnlyList<Credentials> earlier)
    {
        if (earlier.Count > 0)
            output.WriteList(earlier, one => one.Write(output));
    }

    /// <summary>
    /// Replaces the record's generated text, which would show the key. Records that hold
    /// `Credentials` print them through this method, so they need no text of their own.
    /// </summary>
    public override string ToString() => $"[Player {PlayerID}]";
}

/// <summary>What a player tells about themselves, beside the name.</summary>
public sealed record PlayerDetails(bool DisplaySocialImage, IReadOnlyList<SocialID> Networks, string Profile, ulong UserID)
{
    /// <summary>
    /// `RegisterRequest` writes one more field after these details, so a field added at their end
    /// still shifts what follows. Networks are read with `inReply` false, as `Write` does, unlike
    /// in the records of a reply.
    /// </summary>
    public static PlayerDetails Read(ExtendedDataInputStream input) =>
        new(input.ReadBoolean(), input.ReadSocialNetworks(inReply: false), input.ReadUTF(), input.ReadUnsignedLong());

    public void Write(ExtendedDataOutputStream output)
    {
        output.WriteBoolean(DisplaySocialImage);
        output.WriteSocialNetworks(Networks, inReply: false);
        output.WriteUTF(Profile);
        output.WriteUnsignedLong(UserID);
    }
}

public sealed record CheckRegisteredRequest(string PlayerKey, IReadOnlyList<Credentials> Earlier) : ITeamPlayRequest<CheckRegisteredRequest>
{
    public static string Call => "checkRegistered";

    /// <summary>
    /// The earlier credentials must be read last, since their absence shows only by the stream
    /// having ended.
    /// </summary>
    public static CheckRegisteredRequest Read(ExtendedDataInputStream input) => new(input.ReadUTF(), Credentials.ReadEarlier(input));

    public void Write(ExtendedDataOutputStream output)
    {
        output.WriteUTF(PlayerKey);
        Credentials.WriteEarlier(output, Earlier);
    }

    /// <summary>
    /// The key is a plain string here and not inside `Credentials`, so the generated text would
    /// show it.
    /// </summary>
    public override string ToString() => Call;
}

public sealed record LoginRequest(Credentials Player, DateTime Since, IReadOnlyList<Credentials> Earlier) : ITeamPlayRequest<LoginRequest>
{
    public static string Call => "login";

    /// <summary>
    /// The time has to be read before the earlier credentials, which take whatever is left of the
    /// stream.
    /// </summary>
    public static LoginRequest Read(ExtendedDataInputStream input) =>
        new(Credentials.Read(input), input.ReadTime(), Credentials.ReadEarlier(input));

    public void Write(ExtendedDataOutputStream output)
    {
        Player.Write(output);
        output.WriteTime(Since);
        Credentials.WriteEarlier(output, Earlier);
    }
}

public sealed record RefreshRequest(ulong PlayerID, DateTime Since) : ITeamPlayRequest<RefreshRequest>
{
    public static string Call => "refresh";

    public static RefreshRequest Read(ExtendedDataInputStream input) => new(input.ReadUnsignedLong(), input.ReadTime());

    public void Write(ExtendedDataOutputStream output)
    {
        output.WriteUnsignedLong(PlayerID);
        output.WriteTime(Since);
    }
}

public sealed record RegisterRequest(string PlayerKey, string Name, long LeagueID, PlayerDetails Details, bool TestPlayer)
    : ITeamPlayRequest<RegisterRequest>
{
    public static string Call => "register";

    /// <summary>
    /// Key and name are neighbours of the same type, so a swap would compile and read without an
    /// error, and the key would end up as the name. `TestPlayer` comes after the details, not with
    /// them.
    /// </summary>
    public static RegisterRequest Read(ExtendedDataInputStream input) =>
        new(input.ReadUTF(), input.ReadUTF(), input.ReadLong(), PlayerDetails.Read(input), input.ReadBoolean());

    public void Write(ExtendedDataOutputStream output)
    {
        output.WriteUTF(PlayerKey);
        output.WriteUTF(Name);
        output.WriteLong(LeagueID);
        Details.Write(output);
        output.WriteBoolean(TestPlayer);
    }

    /// <summary>
    /// Hides the bare key, as in `CheckRegisteredRequest`.
    /// </summary>
    public override string ToString() => Call;
}

public sealed record UpdateProfileRequest(Credentials Player, string Name, PlayerDetails Details) : ITeamPlayRequest<UpdateProfileRequest>
{
    public static string Call => "updateProfile";

    /// <summary>
    /// The name travels by itself because `PlayerDetails` does not contain it; it comes before the
    /// details here as in `RegisterRequest`.
    /// </summary>
    public static UpdateProfileRequest Read(ExtendedDataInputStream input) =>
        new(Credentials.Read(input), input.ReadUTF(), PlayerDetails.Read(input));

    public void Write(ExtendedDataOutputStream output)
    {
        Player.Write(output);
        output.WriteUTF(Name);
        Details.Write(output);
    }
}

public sealed record JoinRequest(Credentials Player, long TournamentID, ulong ClanID, DateTime Since) : ITeamPlayRequest<JoinRequest>
{
    public static string Call => "joinTournament";

    /// <summary>
    /// The tournament's id is signed and the clan's is not, so each needs its own read method.
    /// </summary>
    public static JoinRequest Read(ExtendedDataInputStream input) =>
        new(Credentials.Read(input), input.ReadLong(), input.ReadUnsignedLong(), input.ReadTime());

    public void Write(ExtendedDataOutputStream output)
    {
        Player.Write(output);
        output.WriteLong(TournamentID);
        output.WriteUnsignedLong(ClanID);
        output.WriteTime(Since);
    }
}

/// <summary>Asks for the tournaments of a schedule, or for a single one; the other id is 0.</summary>
public sealed record TournamentsRequest(ulong PlayerID, long ScheduleID, long TournamentID, DateTime Since)
    : ITeamPlayRequest<TournamentsRequest>
{
    public static string Call => "getTournaments";

    /// <summary>
    /// The schedule's id comes before the tournament's. Both are of one type, so neither the
    /// compiler nor the reader would notice a swap, and a tournament would be looked for as a
    /// schedule.
    /// </summary>
    public static TournamentsRequest Read(ExtendedDataInputStream input) =>
        new(input.ReadUnsignedLong(), input.ReadLong(), input.ReadLong(), input.ReadTime());

    public void Write(ExtendedDataOutputStream output)
    {
        output.WriteUnsignedLong(PlayerID);
        output.WriteLong(ScheduleID);
        output.WriteLong(TournamentID);
        output.WriteTime(Since);
    }
}

/// <summary>
/// `ScoreData` and `Profile` may be null and so go through the optional read and write methods.
/// `TakenElsewhere` shares the field with real score data, so real data must never be that exact
/// text.
/// </summary>
public sealed record SubmitScoreRequest(
    Credentials Player,
    long TournamentID,
    ulong ScoreKey,
    long Score,
    int Passcode,
    string? ScoreData,
    string? Profile,
    DateTime Since
) : ITeamPlayRequest<SubmitScoreRequest>
{
    /// <summary>As the score's data it tells that another server has taken the score in time.</summary>
    public const string TakenElsewhere = "taken elsewhere";

    public static string Call => "submitScore";

    public static SubmitScoreRequest Read(ExtendedDataInputStream input) =>
        new(
            Credentials.Read(input),
            input.ReadLong(),
            input.ReadUnsignedLong(),
            input.ReadLong(),
            input.ReadInt(),
            input.ReadOptional(),
            input.ReadOptional(),
            input.ReadTime()
        );

    public void Write(ExtendedDataOutputStream output)
    {
        Player.Write(output);
        output.WriteLong(TournamentID);
        output.WriteUnsignedLong(ScoreKey);
        output.WriteLong(Score);
        output.WriteInt(Passcode);
        output.WriteOptional(ScoreData);
        output.WriteOptional(Profile);
        output.WriteTime(Since);
    }
}

public sealed record RankingsRequest(
    ulong PlayerID,
    ulong ClanID,
    long ScheduleID,
    long TournamentID,
    long LeagueID,
    LeaderboardType Lists,
    DateTime Since
) : ITeamPlayRequest<RankingsRequest>
{
    /// <summary>Stands in place of a tournament's id for all of the schedule that have ended.</summary>
    public const long EndedTournaments = -1;

    public static string Call => "getRankings";

    /// <summary>
    /// Player and clan come first as unsigned ids, then schedule, tournament and league as three
    /// signed ones. The tournament's must stay signed, because `EndedTournaments` is -1. `Lists` is
    /// cast from its number without a check.
    /// </summary>
    public static RankingsRequest Read(ExtendedDataInputStream input) =>
        new(
            input.ReadUnsignedLong(),
            input.ReadUnsignedLong(),
            input.ReadLong(),
            input.ReadLong(),
            input.ReadLong(),
            (LeaderboardType)input.ReadInt(),
            input.ReadTime()
        );

    public void Write(ExtendedDataOutputStream output)
    {
        output.WriteUnsignedLong(PlayerID);
        output.WriteUnsignedLong(ClanID);
        output.WriteLong(ScheduleID);
        output.WriteLong(TournamentID);
        output.WriteLong(LeagueID);
        output.WriteInt((int)Lists);
        output.WriteTime(Since);
    }
}

/// <summary>Asks for a profile by the player's id, or by their id on a network.</summary>
public sealed record ProfileRequest(ulong PlayerID, SocialID? Network, long ScheduleID, long TournamentID)
    : ITeamPlayRequest<ProfileRequest>
{
    public static string Call => "getPlayerProfile";

    /// <summary>
    /// The byte after the player's id tells what follows: 0 means no network, and the schedule's id
    /// comes next; any other number is the network, with the id on it as a string.
    /// </summary>
    public static ProfileRequest Read(ExtendedDataInputStream input) =>
        new(
            input.ReadUnsignedLong(),
            input.ReadByte() is not 0 and var network ? new((SocialNetwork)network, input.ReadUTF()) : null,
            input.ReadLong(),
            input.ReadLong()
        );

    public void Write(ExtendedDataOutputStream output)
    {
        // With a network the player's id is sent as 0, so a request with `PlayerID` 42 and a
        // network is read back with 0. Without one, 42 is sent, followed by a 0 byte.
        output.WriteUnsignedLong(Network == null ? PlayerID : 0);
        // A `Network` whose number is 0 must not be sent: the reader would take the byte for none
        // and read the string after it as the schedule's id.
        output.WriteByte((int)(Network?.Network ?? 0));
        if (Network != null)
            output.WriteUTF(Network.ID);
        output.WriteLong(ScheduleID);
        output.WriteLong(TournamentID);
    }
}
