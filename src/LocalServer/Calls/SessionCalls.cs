using System.Buffers.Binary;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.LocalServer;

/// <summary>
/// The game's report: who plays, answered with the ids, the app configuration and the time.
/// Other calls may read the table "players"; its times are milliseconds since 1970.
/// </summary>
sealed class SessionCalls(GameServer server) : CallGroup(server)
{
    static readonly string[] InstallationKeys = ["version", "deviceType", "osVersion", "screenWidth", "screenHeight"];

    (string Path, DateTime Written, long Length) configurationSource;
    byte[]? configuration;

    public override Route[] Routes => [Route.Post(SessionControl.Path, Report, largestBody: 64 << 10)];

    public override string Tables =>
        """
            CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY, first_seen INTEGER NOT NULL, last_seen INTEGER NOT NULL);
            CREATE TABLE IF NOT EXISTS configurations (id INTEGER PRIMARY KEY, digest BLOB NOT NULL UNIQUE)
            """;

    ServerAnswer Report(ServerRequest request)
    {
        var (_, parameters) = SessionControl.ReadReport(request.Body);
        var reply = new ResponseWriter();
        var user = ReadID(parameters, "userID") ?? NewUserID(parameters.GetValueOrDefault(PlatformUtil.GetDeviceIDName()));
        var instance =
            ReadID(parameters, "appInstanceID")
            ?? DeriveID($"{user} {string.Join(' ', InstallationKeys.Select(parameters.GetValueOrDefault))}");
        if (Admit(user))
            reply.AddIDs(user, instance);
        else
            reply.AddError("The server takes no more players");
        reply.AddConfiguration(CurrentConfiguration());
        if (!Server.IsInsideTheGame)
            reply.AddTime(Server.NowMilliseconds);
        return new(reply.ToArray());
    }

    internal static ulong? ReadID(OrderedDictionary<string, string> parameters, string key) =>
        parameters.TryGetValue(key, out var text) && ulong.Parse(text, NumberStyles.None, CultureInfo.InvariantCulture) is not 0 and var id
            ? id
            : null;

    /// <summary>
    /// A new player's id. It is not counted up, because players who got ids from the servers inside their games must not
    /// collide on a shared server.
    /// </summary>
    ulong NewUserID(string? deviceID)
    {
        var id = DeriveID(deviceID ?? Guid.NewGuid().ToString());
        return Database.Number($"SELECT 1 FROM players WHERE id = {id}") == null ? id : NewUserID(null);
    }

    /// <summary>An id of 48 bits, so that it stays exact in expressions and in JSON.</summary>
    static ulong DeriveID(string seed) =>
        Math.Max(1, BinaryPrimitives.ReadUInt64BigEndian(SHA256.HashData(Encoding.UTF8.GetBytes(seed))) >> 16);

    /// <summary>Registers a player who comes with an id, which may be from another server.</summary>
    bool Admit(ulong user)
    {
        var now = Server.NowMilliseconds;
        return Database.Execute($"UPDATE players SET last_seen = {now} WHERE id = {user}") > 0
            || Database.Execute(
                $"INSERT INTO players SELECT {user}, {now}, {now} WHERE (SELECT COUNT(*) FROM players) < {Server.MostPlayers}"
            ) > 0;
    }

    AppConfig CurrentConfiguration()
    {
        var data = ReadConfiguration();
        var digest = SHA256.HashData(data);
        Database.Execute($"INSERT OR IGNORE INTO configurations (digest) VALUES ({digest})");
        return new(Database.Number($"SELECT id FROM configurations WHERE digest = {digest}")!.Value, data);
    }

    /// <summary>
    /// Reads the app configuration. A file in the server's folder replaces the shipped one; one with a mistake leaves the
    /// configuration as it was.
    /// </summary>
    byte[] ReadConfiguration()
    {
        var shipped = AppConfig.ShippedSource;
        var file = new FileInfo(Path.Combine(Server.Folder, AppConfig.SourceFileName)) is { Exists: true } own
            ? own
            : new FileInfo(shipped);
        var source = (file.FullName, file.LastWriteTimeUtc, file.Length);
        if (configuration != null && source == configurationSource)
            return configuration;
        configurationSource = source;
        try
        {
            return configuration = AppConfig.EncodeFile(file.FullName);
        }
        catch (Exception e) when (e is InvalidDataException or IOException or ArgumentException)
        {
            Log.TagE("Server", $"The app configuration is not used: {e.Message}");
            return configuration ??= AppConfig.EncodeFile(shipped);
        }
    }
}
