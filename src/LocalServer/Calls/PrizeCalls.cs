/*
 * Accepts the contact form of a tournament entrant and stores it. `Store` checks in order the
 * signature over the player ID, the tournament number, the player and the entry, and writes only
 * when all of them hold.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

namespace Halvik.LocalServer;

/// <summary>
/// The contact forms of tournaments with real prizes: the latest one of each entry. The player key in them is not stored.
/// </summary>
sealed class PrizeCalls(GameServer server) : CallGroup(server)
{
    const int LargestRecord = 4096;

    public override string Tables =>
        """
            CREATE TABLE IF NOT EXISTS prize_contacts (angler INTEGER NOT NULL, tournament INTEGER NOT NULL, contact TEXT NOT NULL,
                PRIMARY KEY (angler, tournament))
            """;

    public override Route[] Routes => [Route.Post(PrizeRecord.Path, Store, LargestRecord)];

    ServerAnswer Store(ServerRequest request)
    {
        var record = request.ReadJson();
        // The signature covers the player ID alone, not the rest of the record. The comparison
        // takes the same time wherever the first difference lies.
        var signature = PrizeRecord.Sign(record.Get("playerID", "") ?? "");
        if (
            !CryptographicOperations.FixedTimeEquals(
                Encoding.UTF8.GetBytes(signature),
                Encoding.UTF8.GetBytes(request.Header(PrizeRecord.AuthHeader))
            )
        )
            throw new RefusedException(403, "The signature is wrong.");
        var store = new TeamPlayStore(Database, test: false);
        if (
            !long.TryParse(After(PrizeRecord.EventPrefix, "eventID"), CultureInfo.InvariantCulture, out var tournament)
            || store.FindPlayer(new Credentials(0, After(PrizeRecord.PlayerPrefix, "playerID"))) is not { } player
            || store.EntryOf(player, tournament) == null
        )
            throw new RefusedException(403, "There is no such entry.");
        // The primary key is angler and tournament, so a second form replaces the first. Only the
        // "player" part of the record is written.
        Database.Execute(
            $"INSERT OR REPLACE INTO prize_contacts VALUES ({player}, {tournament}, {record.GetChildDictionary("player").ToJson()})"
        );
        return ServerAnswer.Text("Recorded");

        // A missing key or a wrong prefix gives an empty text, which `TryParse` rejects for the
        // tournament.
        string After(string prefix, string key) =>
            record.Get(key, "") is { } text && text.StartsWith(prefix, StringComparison.Ordinal) ? text[prefix.Length..] : "";
    }
}
