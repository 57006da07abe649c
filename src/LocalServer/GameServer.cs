using Microsoft.Data.Sqlite;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.LocalServer;

/// <summary>
/// The game's own server: takes a request and gives an answer, and knows no sockets. Any thread; calls run one at a time,
/// each in one transaction that is committed before its answer leaves.
/// </summary>
public sealed class GameServer : IDisposable
{
    readonly Lock gate = new();
    readonly Route[] routes;
    bool disposed;

    /// <summary>Makes a server for a data folder; no file is touched before the first call.</summary>
    public GameServer(string dataFolder)
    {
        Folder = Path.Combine(dataFolder, "server");
        var groups = CallGroup.All(this);
        routes = [.. groups.SelectMany(group => group.Routes)];
        Database = new(Path.Combine(Folder, "server.db"), string.Join(";\n", groups.Select(group => group.Tables)));
    }

    /// <summary>The server's data folder; it writes nothing outside of it.</summary>
    public string Folder { get; }

    /// <summary>The database, for calls and for the work of `Transact`.</summary>
    public Database Database { get; }

    /// <summary>The server's clock, in UTC.</summary>
    public Func<DateTime> TimeSource { get; init; } = static () => Clock.DeviceNow;

    /// <summary>
    /// Whether the server runs inside the game, so that nobody else can ask. Then the answers tell no time, as the game has the
    /// same clock, and players need no secret.
    /// </summary>
    public bool IsInsideTheGame { get; init; }
    public int MostPlayers { get; init; } = 100_000;

    /// <summary>The folder of the letters; that of the content, unless another is set.</summary>
    public string LetterFolder { get; set; } = ContentFolder.File(Letter.FolderName);

    /// <summary>The calendar of the tournaments; that of the content, unless another is set.</summary>
    public TournamentCalendar Calendar
    {
        get => field ??= TournamentCalendar.Read();
        set;
    }

    public DateTime Now => TimeSource();

    /// <summary>The server's time in milliseconds since 1970.</summary>
    public long NowMilliseconds => TimeUtil.ToMillisecondsSince1970(Now);

    /// <summary>The largest body that a call takes, in bytes. A host can stop reading one byte beyond that.</summary>
    public int LargestBody(string target) => Find(ServerRequest.PathOf(target))?.LargestBody ?? 0;

    /// <summary>Answers a request. Never throws: whatever is wrong becomes an answer with an error status.</summary>
    public ServerAnswer Answer(ServerRequest request)
    {
        try
        {
            var route = Find(request.Path) ?? throw new RefusedException(404, "There is nothing at this address.");
            if (request.Method != route.Method)
                throw new RefusedException(405, $"This address takes {route.Method}.");
            if (request.Body.Length > route.LargestBody)
                throw new RefusedException(413, $"The body is longer than {route.LargestBody} bytes.");
            return Transact(() => route.Answer(request));
        }
        catch (RefusedException e)
        {
            if (e.Status >= 500)
                Log.TagW("Server", e.Message);
            return ServerAnswer.Text(e.Message, e.Status);
        }
        catch (Exception e) when (e is InvalidDataException or EndOfStreamException or FormatException or OverflowException)
        {
            return ServerAnswer.Text($"The request cannot be read: {e.Message}", 400);
        }
        catch (Exception e)
        {
            Log.TagE("Server", $"A call failed: {e}");
            return ServerAnswer.Text("The server has failed.", 500);
        }
    }

    /// <summary>
    /// Runs work with the database, as a call does. When the database is damaged, it is set aside and the work runs once more.
    /// </summary>
    public T Transact<T>(Func<T> work)
    {
        lock (gate)
        {
            if (disposed)
                throw new RefusedException(503, "The server has ended.");
            try
            {
                return Database.InTransaction(work);
            }
            catch (SqliteException e) when (Database.IsDamage(e))
            {
                Log.TagW(
                    "Server",
                    $"The database is damaged ({e.Message}). It is kept as {Database.SetAside()}, and the server begins anew."
                );
                return Database.InTransaction(work);
            }
        }
    }

    public void Dispose()
    {
        lock (gate)
        {
            disposed = true;
            Database.Close();
        }
    }

    Route? Find(string path) => Array.Find(routes, route => route.Takes(path));
}
