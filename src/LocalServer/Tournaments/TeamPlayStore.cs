using System.Security.Cryptography;
using System.Text;
using Microsoft.Data.Sqlite;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

namespace Halvik.LocalServer;

/// <summary>
/// Team play's tables, as one of its two databases sees them: the real one or that for tests. Times are milliseconds since 1970.
/// Of keys and of ids on networks, which keys are made of, only digests are kept.
/// </summary>
sealed class TeamPlayStore(Database database, bool test)
{
    public const string Tables = """
        CREATE TABLE IF NOT EXISTS anglers (id INTEGER PRIMARY KEY, test INTEGER NOT NULL, key BLOB NOT NULL, name TEXT NOT NULL,
            shows_image INTEGER NOT NULL, profile TEXT NOT NULL, last_online INTEGER NOT NULL, UNIQUE (key, test));
        CREATE TABLE IF NOT EXISTS earlier_keys (key BLOB NOT NULL, test INTEGER NOT NULL, angler INTEGER NOT NULL, PRIMARY KEY (key, test));
        CREATE TABLE IF NOT EXISTS network_ids (angler INTEGER NOT NULL, digest BLOB NOT NULL, PRIMARY KEY (angler, digest));
        CREATE INDEX IF NOT EXISTS network_ids_by_digest ON network_ids (digest);
        CREATE TABLE IF NOT EXISTS entries (angler INTEGER NOT NULL, tournament INTEGER NOT NULL, test INTEGER NOT NULL, ends INTEGER NOT NULL,
            score INTEGER NOT NULL DEFAULT 0, scored INTEGER NOT NULL DEFAULT 0, score_data TEXT, PRIMARY KEY (angler, tournament));
        CREATE INDEX IF NOT EXISTS entries_by_rank ON entries (tournament, test, score DESC, scored, angler);
        CREATE TABLE IF NOT EXISTS submissions (angler INTEGER NOT NULL, tournament INTEGER NOT NULL, passcode INTEGER NOT NULL,
            score INTEGER NOT NULL, PRIMARY KEY (angler, tournament, passcode))
        """;

    public long CountPlayers() => database.Number($"SELECT COUNT(*) FROM anglers")!.Value;

    public ulong? FindPlayer(string key) =>
        (ulong?)
            database.Number(
                $"""
                SELECT id FROM anglers WHERE key = {Digest(key)} AND test = {test}
                UNION ALL SELECT angler FROM earlier_keys WHERE key = {Digest(key)} AND test = {test}
                """
            );

    /// <summary>
    /// Finds the player of some credentials. A secret is enough; whoever has only the name of an account must know the player's
    /// id too.
    /// </summary>
    public ulong? FindPlayer(Credentials credentials) =>
        FindPlayer(credentials.PlayerKey) is { } player && (credentials.IsSecret || player == credentials.PlayerID) ? player : null;

    /// <summary>Finds the player with an id on a social network; of several who claim it, the first.</summary>
    public ulong? FindPlayer(SocialID id) =>
        (ulong?)
            database.Number($"SELECT MIN(id) FROM network_ids JOIN anglers ON id = angler WHERE digest = {Digest(id)} AND test = {test}");

    public ulong AddPlayer(string key) =>
        (ulong)database.Number($"INSERT INTO anglers VALUES (NULL, {test}, {Digest(key)}, '', 0, '', 0) RETURNING id")!.Value;

    /// <summary>
    /// Gives a player a new key. While the old one is kept, the player's other devices can log in until they have the new one.
    /// </summary>
    public void ChangeKey(ulong player, string key, bool keepsOld)
    {
        if (keepsOld)
            KeepKey(player, player);
        database.Execute($"UPDATE anglers SET key = {Digest(key)} WHERE id = {player}");
    }

    /// <summary>Joins two players who are one person. Where both took part in a tournament, the better score counts.</summary>
    public void Join(ulong guest, ulong player, bool keepsKey)
    {
        if (keepsKey)
            KeepKey(guest, player);
        database.Execute($"UPDATE earlier_keys SET angler = {player} WHERE angler = {guest}");
        database.Execute(
            $"""
            UPDATE entries SET score = guest.score, scored = guest.scored, score_data = guest.score_data FROM entries guest
            WHERE entries.angler = {player} AND guest.angler = {guest} AND guest.tournament = entries.tournament AND guest.score > entries.score
            """
        );
        database.Execute(
            $"""
            UPDATE OR IGNORE entries SET angler = {player} WHERE angler = {guest};
            UPDATE OR IGNORE submissions SET angler = {player} WHERE angler = {guest};
            UPDATE OR IGNORE prize_contacts SET angler = {player} WHERE angler = {guest};
            DELETE FROM entries WHERE angler = {guest};
            DELETE FROM submissions WHERE angler = {guest};
            DELETE FROM prize_contacts WHERE angler = {guest};
            DELETE FROM network_ids WHERE angler = {guest};
            DELETE FROM anglers WHERE id = {guest}
            """
        );
    }

    void KeepKey(ulong of, ulong player) =>
        database.Execute($"INSERT OR REPLACE INTO earlier_keys SELECT key, test, {player} FROM anglers WHERE id = {of}");

    public void Describe(ulong player, string name, PlayerDetails details, DateTime now)
    {
        database.Execute($"UPDATE anglers SET name = {name}, shows_image = {details.DisplaySocialImage} WHERE id = {player}");
        database.Execute($"DELETE FROM network_ids WHERE angler = {player}");
        foreach (var id in details.Networks)
            database.Execute($"INSERT OR IGNORE INTO network_ids VALUES ({player}, {Digest(id)})");
        Visit(player, now, details.Profile);
    }

    public void Visit(ulong player, DateTime now, string? newProfile = null) =>
        database.Execute(
            $"UPDATE anglers SET last_online = {Milliseconds(now)}, profile = COALESCE({newProfile}, profile) WHERE id = {player}"
        );

    public ProfileReply? ProfileOf(ulong player) =>
        database
            .Query(
                $"""
                SELECT name, profile, last_online, shows_image, (SELECT COUNT(*) FROM entries WHERE angler = id)
                FROM anglers WHERE id = {player} AND test = {test}
                """,
                row => new ProfileReply(player, row.GetString(0), row.GetString(1), TimeAt(row, 2))
                {
                    DisplaySocialImage = row.GetBoolean(3),
                    TournamentsParticipated = row.GetInt32(4),
                }
            )
            .SingleOrDefault();

    /// <summary>Enters a player in a tournament. False when the player is in it already.</summary>
    public bool Enter(ulong player, ScheduledTournament tournament) =>
        database.Execute(
            $"""
            INSERT OR IGNORE INTO entries (angler, tournament, test, ends)
            VALUES ({player}, {tournament.ID}, {test}, {Milliseconds(tournament.End)})
            """
        ) > 0;

    public int CountEntries(long tournament) =>
        (int)database.Number($"SELECT COUNT(*) FROM entries WHERE tournament = {tournament} AND test = {test}")!.Value;

    public List<long> TournamentsOf(ulong player, DateTime endingAfter) =>
        database.Query(
            $"SELECT tournament FROM entries WHERE angler = {player} AND test = {test} AND ends > {Milliseconds(endingAfter)} ORDER BY ends",
            static row => row.GetInt64(0)
        );

    /// <summary>The standing of a player in a tournament, or null. The score is 0 until there is one.</summary>
    public (Standing Standing, string? ScoreData)? EntryOf(ulong player, long tournament) =>
        database.Query(
            $"SELECT score, scored, score_data FROM entries WHERE angler = {player} AND tournament = {tournament} AND test = {test}",
            row => (new Standing(player, "", row.GetInt64(0), TimeAt(row, 1)), row.IsDBNull(2) ? null : row.GetString(2))
        )
            is [var entry]
            ? entry
            : null;

    /// <summary>The score that was submitted with a passcode, each of which counts once; null for none.</summary>
    public long? SubmittedWith(ulong player, long tournament, int passcode) =>
        database.Number($"SELECT score FROM submissions WHERE angler = {player} AND tournament = {tournament} AND passcode = {passcode}");

    /// <summary>Submits a score; the entry keeps the best.</summary>
    public void Submit(ulong player, SubmitScoreRequest score, DateTime now)
    {
        var tournament = score.TournamentID;
        database.Execute($"INSERT OR IGNORE INTO submissions VALUES ({player}, {tournament}, {score.Passcode}, {score.Score})");
        database.Execute(
            $"""
            UPDATE entries SET score = {score.Score}, scored = {Milliseconds(now)}, score_data = {score.ScoreData}
            WHERE angler = {player} AND tournament = {tournament} AND score < {score.Score}
            """
        );
    }

    public int CountBetter(long tournament, Standing than) =>
        (int)
            database
                .Number(
                    $"""
                    SELECT COUNT(*) FROM entries WHERE tournament = {tournament} AND test = {test} AND score >= {than.Score}
                        AND (score > {than.Score} OR (scored, angler) < ({Milliseconds(than.Time)}, {than.PlayerID}))
                    """
                )!
                .Value;

    public List<Standing> Best(long tournament, int count) =>
        database.Query(
            $"""
            SELECT angler, name, score, scored, shows_image, score_data FROM entries JOIN anglers ON id = angler
            WHERE tournament = {tournament} AND entries.test = {test} AND score > 0
            ORDER BY score DESC, scored, angler LIMIT {count}
            """,
            static row => new Standing((ulong)row.GetInt64(0), row.GetString(1), row.GetInt64(2), TimeAt(row, 3))
            {
                DisplaySocialImage = row.GetBoolean(4),
                ScoreData = row.IsDBNull(5) ? null : row.GetString(5),
            }
        );

    static long Milliseconds(DateTime time) => TimeUtil.ToMillisecondsSince1970(time);

    static DateTime TimeAt(SqliteDataReader row, int column) => DateTime.UnixEpoch.AddMilliseconds(row.GetInt64(column));

    static byte[] Digest(string secret) => SHA256.HashData(Encoding.UTF8.GetBytes(secret));

    static byte[] Digest(SocialID id) => Digest($"{(int)id.Network}:{id.ID}");
}
