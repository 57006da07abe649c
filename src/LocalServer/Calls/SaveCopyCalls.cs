/*
 * Stores uploaded saves in the table `save_copies` and hands them out again by key. `Upload`
 * clears expired copies, checks the number of players, inserts the new copy under a random key and
 * then trims that player's older ones. `Download` needs nothing but the key, while `List` gives
 * the server's side every copy that has not expired. `PlayerOf` derives the name that groups
 * copies, and replacing, trimming and counting all depend on it.
 */
using System.Security.Cryptography;
using System.Text;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Saving;

namespace Halvik.LocalServer;

/// <summary>Spare copies of saves. Whoever has a copy's key may fetch it, so keys are long and random.</summary>
public sealed class SaveCopyCalls(GameServer server) : CallGroup(server)
{
    public sealed record Copy(string Player, DateTime Stored, string RecoveryLink, byte[] Save);

    public const int CopiesOfAPlayer = 14;
    /// <summary>
    /// The extra 64 KiB leave room for the pairs sent ahead of the save: 1,048,576 + 65,536 =
    /// 1,114,112 bytes.
    /// </summary>
    const int LargestSave = 1 << 20,
        LargestRequest = LargestSave + (64 << 10);
    const long ShortLife = 7 * TimeSpan.MillisecondsPerDay;

    public override Route[] Routes =>
        [
            Route.Post(GameDataTransfer.UploadPath, Upload, LargestRequest),
            Route.Post(GameDataTransfer.DownloadPath, Download, largestBody: 64 << 10),
        ];

    /// <summary>
    /// A null in `expires` means that the copy does not expire. SQLite assigns `number` in rising
    /// order here, so the highest one of a player is the newest copy.
    /// </summary>
    public override string Tables =>
        """
            CREATE TABLE IF NOT EXISTS save_copies (
                number INTEGER PRIMARY KEY, key TEXT NOT NULL UNIQUE, player TEXT NOT NULL, stored INTEGER NOT NULL, expires INTEGER, data BLOB NOT NULL);
            CREATE INDEX IF NOT EXISTS save_copies_by_player ON save_copies (player)
            """;

    /// <summary>The copies by player, the oldest first.</summary>
    public static List<Copy> List(GameServer server) =>
        server.Transact(() =>
            server.Database.Query(
                $"""
                SELECT player, stored, key, data FROM save_copies
                WHERE expires IS NULL OR expires > {server.NowMilliseconds} ORDER BY player, number
                """,
                static row => new Copy(
                    row.GetString(0),
                    DateTime.UnixEpoch.AddMilliseconds(row.GetInt64(1)),
                    RecoveryManager.RecoveryURLPrefix + row.GetString(2),
                    (byte[])row[3]
                )
            )
        );

    ServerAnswer Upload(ServerRequest request)
    {
        var input = OrvaneWire.ReadRequest(request.Body, LargestRequest);
        var pairs = input.ReadPairs();
        // The stream is read in order: pairs, length, then the save itself. The length is checked
        // before any bytes are read for it.
        var data = input.ReadInt() is > 0 and <= LargestSave and var length
            ? input.ReadBytes(length)
            : throw new InvalidDataException("No save has that length.");
        var (player, now, key) = (PlayerOf(pairs), Server.NowMilliseconds, RandomNumberGenerator.GetHexString(32, lowercase: true));

        // Expired copies go first, or their players would still count towards the limit below.
        Database.Execute($"DELETE FROM save_copies WHERE expires <= {now}");
        // Only other players are counted, so one who already has a copy is not shut out by a full
        // server. With a limit of 10, such a player sees 9 others and passes, while a newcomer
        // sees 10 and is refused.
        if (Database.Number($"SELECT COUNT(DISTINCT player) FROM save_copies WHERE player != {player}") >= Server.MostPlayers)
            return ServerAnswer.Json(new() { ["error"] = "The server takes no more players" });
        // Without the flag, the upload takes the place of the player's newest copy, and older ones
        // stay. This must run before the insert, or it would delete the new copy.
        if (!IsSet(GameDataTransfer.DontReplaceDataKey))
            Database.Execute($"DELETE FROM save_copies WHERE number = (SELECT MAX(number) FROM save_copies WHERE player = {player})");
        Database.Execute($"INSERT INTO save_copies (key, player, stored, data) VALUES ({key}, {player}, {now}, {data})");
        if (IsSet(GameDataTransfer.ShortExpirationDateKey))
            Database.Execute($"UPDATE save_copies SET expires = {now + ShortLife} WHERE key = {key}");
        // In SQLite, `LIMIT -1` sets no limit, so everything after the newest 14 is deleted: with
        // 15 copies, the oldest one goes.
        Database.Execute(
            $"""
            DELETE FROM save_copies WHERE number IN
                (SELECT number FROM save_copies WHERE player = {player} ORDER BY number DESC LIMIT -1 OFFSET {CopiesOfAPlayer})
            """
        );
        // There is one file for each player name, so a later link overwrites the earlier one.
        if (IsSet(GameDataTransfer.SendRecoveryLinkKey))
            SafeFile.Write(
                Path.Combine(Directory.CreateDirectory(Path.Combine(Server.Folder, "recovery-links")).FullName, player + ".txt"),
                $"{RecoveryManager.RecoveryURLPrefix}{key}\n"
            );
        return ServerAnswer.Json(new() { [GameDataTransfer.GameDataKey] = key });

        bool IsSet(string flag) => pairs.GetValueOrDefault(flag) == "true";
    }

    /// <summary>
    /// The name under which a player's copies are stored: digits and letters only. It holds a digest of the owner's secret, so
    /// that nobody can store a copy in another player's name.
    /// </summary>
    static string PlayerOf(OrderedDictionary<string, string> pairs)
    {
        // A user ID takes precedence over a login ID, and a request with neither falls under
        // "unknown".
        var player =
            SessionCalls.ReadID(pairs, "userID") is { } id ? $"{id}"
            : pairs.TryGetValue("loginID", out var login) ? "login-" + Digest(login)
            : "unknown";
        return pairs.TryGetValue(GameDataTransfer.OwnerKey, out var owner) ? $"{player}-{Digest(owner)}" : player;

        // Eight bytes of the hash give 16 hexadecimal digits, which keeps the name fit for the
        // file name that `Upload` builds from it.
        static string Digest(string secret) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(secret)), 0, 8);
    }

    ServerAnswer Download(ServerRequest request)
    {
        var key = OrvaneWire.ReadRequest(request.Body).ReadPairs().GetValueOrDefault(GameDataTransfer.GameDataKey, "");
        var found = Database.Query(
            $"SELECT data FROM save_copies WHERE key = {key} AND (expires IS NULL OR expires > {Server.NowMilliseconds})",
            static row => (byte[])row[0]
        );
        // Keys are unique, so there is one row or none. Expired rows stay in the table until the
        // next upload, which is why the query itself filters them out.
        var reply = found is [var data]
            ? new ResponseWriter().Add(GameDataTransfer.ResponseTypeGameData, output => output.Write(data))
            : new ResponseWriter().AddError("There is no game under this key");
        return new(reply.ToArray());
    }
}
