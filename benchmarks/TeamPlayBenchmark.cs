/*
 * Times three sides of team play: a server ranking a thousand players, a client reading fifty
 * tournaments, and a lookup of one of them. SetUp registers the players, enters them in a running
 * tournament and submits a score for each. It then gives the client session a server that repeats
 * one prepared reply, and refreshes once so that the lookup has something to find.
 */
using BenchmarkDotNet.Attributes;
using Halvik.LocalServer;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Orvane.TeamPlay;
using Vantor.Orvane.Util;
using Vantor.Util;

namespace Halvik.Benchmarks;

/// <summary>
/// The server with 1,000 players in one tournament, the client with a long reply, and a cache that has what is asked for.
/// </summary>
[MemoryDiagnoser]
public class TeamPlayBenchmark
{
    const int Players = 1000;
    static readonly DateTime Now = new(2026, 6, 1, 12, 20, 0, DateTimeKind.Utc);

    readonly DirectoryInfo folder = Directory.CreateTempSubdirectory("halvik");
    GameServer server = null!;
    TeamPlaySession session = null!;
    ServerRequest rankings = null!;
    long tournamentID;

    /// <summary>
    /// Gives the same bytes whatever is asked, so the client's benchmark includes no real server
    /// work.
    /// </summary>
    sealed class Repeating(byte[] reply) : TestServer
    {
        public override TestResponse PrepareResponse(string url, byte[] postData, IReadOnlyDictionary<string, string> headers) =>
            new(reply);
    }

    [GlobalSetup]
    public void SetUp()
    {
        FreshStart.Now();
        DataFolder.Path = folder.FullName;
        // The server's clock stands still at Now, so the tournament chosen below is still running
        // however long the benchmark takes.
        server = new(folder.FullName) { TimeSource = static () => Now };
        var calendar = TournamentCalendar.Read();
        // First throws if the calendar has no tournament running at Now.
        var tournament = calendar.Around(1, Now).First(static one => one.IsRunning(Now));
        tournamentID = tournament.ID;
        // The order matters: a player is registered, then joins, then submits. The ID is also
        // passed as the score, so the thousand submissions differ.
        for (var id = 1UL; id <= Players; id++)
        {
            var player = new Credentials(id, $"{Credentials.SecretPrefix}{id}");
            server.Answer(Request(new RegisterRequest(player.PlayerKey, $"Angler {id}", 1, new(false, [], "{}", 0), false)));
            server.Answer(Request(new JoinRequest(player, tournamentID, 0, Now)));
            server.Answer(
                Request(
                    new SubmitScoreRequest(player, tournamentID, 1, (long)id, Tournament.Passcodes(tournamentID).First(), null, null, Now)
                )
            );
        }
        // Built once here, so that the benchmark times the answer and not the writing of the
        // request.
        rankings = Request(new RankingsRequest(1, 0, 1, tournamentID, 1, LeaderboardType.OverallMVPs, Now));

        // Fifty IDs in a row, starting with the real one, which CacheHit asks for; all share one
        // description.
        TournamentReply[] fifty =
        [
            .. Enumerable
                .Range(0, 50)
                .Select(i => new TournamentReply(tournamentID + i, Now, Now, 9, 128, 0, 0, calendar.Describe(tournament), 9, new())),
        ];
        var reply = new ResponseWriter().Add(
            ReplyType.TournamentSchedules,
            output => ScheduleReply.WriteAll(output, [new(1, 1, "{}", fifty)])
        );
        session = new("halvik", new Repeating(GZipUtil.Compress(reply.ToArray())));
        ClientReadsFiftyTournaments();
    }

    [GlobalCleanup]
    public void CleanUp()
    {
        // The server goes first, because its data lies in the folder deleted below.
        server.Dispose();
        FreshStart.Now();
        folder.Delete(recursive: true);
    }

    /// <summary>
    /// The call's name comes from the request type itself, so the type alone decides the path.
    /// </summary>
    static ServerRequest Request<T>(T fields)
        where T : ITeamPlayRequest<T> =>
        new(
            "POST",
            TeamPlayWire.Path + T.Call,
            new Dictionary<string, string>(),
            TeamPlayWire.WriteRequest(new(false, "halvik", ""), fields.Write),
            ""
        );

    [Benchmark]
    public ServerAnswer ServerAnswersRankings() => server.Answer(rankings);

    /// <summary>With the request, and the frames until the callback.</summary>
    [Benchmark]
    public void ClientReadsFiftyTournaments()
    {
        Response? answer = null;
        session.Refresh(Now, response => answer = response);
        // Steps the world until the callback has set the answer.
        while (answer == null)
            World.Step();
    }

    [Benchmark]
    public void CacheHit() => session.TournamentFactory.Get(tournamentID, DateTime.MinValue, null, static (_, _) => { });
}
