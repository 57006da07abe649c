/*
 * Speaks to the server in the same process: Ask writes a request in its wire form, Post hands it
 * to the server, unpacks the reply and splits it into parts, and ErrorOf picks out an error. The
 * constructor opens a server on the data folder, finds a running tournament and enters Ann in it.
 * The field now is the server's clock as well as the time in the requests, so setting it moves
 * both. Two tests leave the server aside and check the calendar and the rivals.
 */
using System.Text;
using Halvik.LocalServer;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

namespace Halvik.Tests.Tournaments;

/// <summary>The server's team-play calls, spoken to as a stranger would.</summary>
public sealed class TeamPlayServerTests : CleanTest
{
    /// <summary>
    /// The word "secret" stands here and in each key made by Enter, so that Post can notice either
    /// of them in a reply.
    /// </summary>
    static readonly PlayerDetails Details = new(true, [new(SocialNetwork.Facebook, "secret")], "{}", 0);
    static readonly TeamPlayWire.Envelope Envelope = new(false, "halvik", "");

    readonly TournamentCalendar calendar = TournamentCalendar.Read();
    readonly ScheduledTournament sprint;
    readonly Credentials ann;
    DateTime now = new(2026, 6, 1, 12, 1, 0, DateTimeKind.Utc);
    GameServer server;

    public TeamPlayServerTests()
    {
        server = Open();
        sprint = calendar.Around(1, now).First(one => one.IsRunning(now));
        ann = Enter("Ann");
    }

    public override void Dispose()
    {
        // Closed before the base class cleans up, since the server works in the data folder.
        server.Dispose();
        base.Dispose();
    }

    GameServer Open(bool insideTheGame = false) => new(DataFolder.Path) { TimeSource = () => now, IsInsideTheGame = insideTheGame };

    List<ResponseObject> Post(string call, byte[] body)
    {
        // A refused request has status 200 too; the refusal is a part of the reply.
        var answer = server.Answer(new("POST", TeamPlayWire.Path + call, new Dictionary<string, string>(), body, ""));
        Assert.Equal(200, answer.Status);
        var plain = GZipUtil.Decompress(answer.Body)!;
        Assert.DoesNotContain("secret", Encoding.Latin1.GetString(plain));
        return [.. ResponseObject.ReadResponseObjects(plain)];
    }

    List<ResponseObject> Ask<T>(T request)
        where T : ITeamPlayRequest<T> => Post(T.Call, TeamPlayWire.WriteRequest(Envelope, request.Write));

    static string? ErrorOf(List<ResponseObject> reply) =>
        reply.Find(part => part.Type == ResponseObject.ResponseTypeError)?.PayloadAsString;

    Credentials Enter(string name)
    {
        var key = $"{Credentials.SecretPrefix}secret {name}";
        var player = new Credentials(
            ProfileReply.Read(Ask(new RegisterRequest(key, name, 1, Details, false))[1].OpenStream()).PlayerID,
            key
        );
        Assert.Null(ErrorOf(Ask(new JoinRequest(player, sprint.ID, 0, now))));
        return player;
    }

    /// <summary>
    /// Each passcode stands for one outing, counted from 1. The same passcode sent again means the
    /// same result, so a further score needs another number.
    /// </summary>
    SubmitScoreRequest Score(Credentials player, long score, int number = 1) =>
        new(player, sprint.ID, 1, score, Tournament.Passcodes(sprint.ID).ElementAt(number - 1), null, null, now);

    (EntryReply? Own, List<PlayerRankReply> Rows) Standings(Credentials player)
    {
        var reply = Ask(new RankingsRequest(player.PlayerID, 0, 1, sprint.ID, 1, LeaderboardType.OverallMVPs, now));
        return (ScheduleReply.ReadAll(reply[1].OpenStream())[0].Tournaments[0].Entry, PlayerRankReply.ReadAll(reply[2].OpenStream(), 0));
    }

    /// <summary>Its name is no secret, and the standings show the id.</summary>
    [Fact]
    public void No_stranger_gets_into_an_older_account_by_its_name()
    {
        const string name = "Facebook:bob";
        Reopen(insideTheGame: true);
        var bob = new Credentials(
            ProfileReply.Read(Ask(new RegisterRequest(name, "Bob", 1, Details, false))[1].OpenStream()).PlayerID,
            name
        );
        Assert.Equal(ErrorTexts.PlayerNotFound, ErrorOf(Ask(new CheckRegisteredRequest(name, []))));

        Reopen(insideTheGame: false);
        // Brings a new key and shows Bob's old credentials along with it. The same request is
        // refused here and accepted below, when the server is opened as the one inside the game.
        var stranger = new LoginRequest(new(bob.PlayerID, "guid:stranger"), now, [bob]);
        Assert.Equal(
            (ErrorTexts.PlayerNotFound, ErrorTexts.PlayerNotFound, ErrorTexts.InvalidPlayerKey, ErrorTexts.InvalidPlayerKey),
            (
                ErrorOf(Ask(new LoginRequest(bob, now, []))),
                ErrorOf(Ask(stranger)),
                ErrorOf(Ask(new UpdateProfileRequest(bob, "Eve", Details))),
                ErrorOf(Ask(new RegisterRequest("Facebook:eve", "Eve", 1, Details, false)))
            )
        );

        Reopen(insideTheGame: true);
        Assert.Equal(bob.PlayerID, ProfileReply.Read(Ask(stranger)[1].OpenStream()).PlayerID);

        void Reopen(bool insideTheGame)
        {
            // Both servers use one folder, so the first is closed before the next opens.
            server.Dispose();
            server = Open(insideTheGame);
        }
    }

    [Fact]
    public void A_score_counts_once_the_best_is_kept_and_a_restart_loses_nothing()
    {
        Assert.Equal(0, Standings(ann).Own!.Overall.Rank);
        var first = Score(ann, 50);
        // The same request twice at once must bring no error either time; another score under its
        // passcode is refused.
        Parallel.For(0, 2, _ => Assert.Null(ErrorOf(Ask(first))));
        Assert.Equal(ErrorTexts.ScoreNotValid, ErrorOf(Ask(first with { Score = 60 })));
        // A lower score is taken without complaint but must not replace the 50, as the rows at the
        // end show.
        Assert.Null(ErrorOf(Ask(Score(ann, 40, number: 5))));
        // House anglers are known by this mark at the end of a name. Bob has to pass the filter
        // below, so the server must not leave the mark on a player's name.
        var bob = Enter("Bob " + Vantor.HouseAngler.Mark);
        now = now.AddMinutes(1);
        Ask(Score(bob, 50));

        server.Dispose();
        (server, now) = (Open(), sprint.End);
        // A result that is already stored is confirmed even after the end, so a client may repeat
        // it. New ones are refused, also those marked as taken elsewhere.
        Assert.Null(ErrorOf(Ask(first)));
        var late = Score(ann, 70, number: 6);
        Assert.Equal(ErrorTexts.TournamentClosed, ErrorOf(Ask(late)));
        Assert.Equal(ErrorTexts.TournamentClosed, ErrorOf(Ask(late with { ScoreData = SubmitScoreRequest.TakenElsewhere })));
        var people = Standings(ann).Rows.FindAll(row => !row.Name.EndsWith(Vantor.HouseAngler.Mark));
        // Both have 50 and Ann had it a minute earlier, so she comes first. House anglers may
        // stand between them, hence the ranks are compared with the players' own entries and not
        // with 1 and 2.
        Assert.Equal([(ann.PlayerID, 50), (bob.PlayerID, 50)], people.Select(row => (row.PlayerID, row.Score)));
        Assert.Equal(people.Select(row => row.Rank), ((Credentials[])[ann, bob]).Select(player => Standings(player).Own!.Overall.Rank));
    }

    [Fact]
    public void Without_a_tournament_the_rankings_are_those_of_the_first_and_their_rows_are_whole()
    {
        now = sprint.End;
        // The id 0 asks for no particular tournament and is answered with the first of the
        // schedule. The first row must have a GooglePlus identity, so it cannot be Ann's, who
        // registered with Facebook.
        var reply = Ask(new RankingsRequest(ann.PlayerID, 0, 1, 0, 1, LeaderboardType.OverallMVPs, now));
        var first = ScheduleReply.ReadAll(reply[1].OpenStream())[0].Tournaments[0];
        var rows = PlayerRankReply.ReadAll(reply[2].OpenStream(), 0);
        Assert.Equal((sprint.ID, SocialNetwork.GooglePlus), (first.TournamentID, rows[0].Networks.Single().Network));

        now = sprint.Start;
        Ask(Score(ann, 50) with { ScoreData = "bass" });
        var own = Standings(ann).Rows.Single(row => row.PlayerID == ann.PlayerID);
        Assert.Equal((true, "bass"), (own.DisplaySocialImage, own.ScoreData));
    }

    [Fact]
    public void What_is_wrong_is_refused_in_known_words_and_nothing_is_stored()
    {
        var file = Path.Combine(server.Folder, "server.db");
        var stored = File.ReadAllBytes(file);
        var good = TeamPlayWire.WriteRequest(Envelope, Score(ann, 5).Write);
        // Rightly signed but not compressed: four bytes of a good request, the SHA-1 of the body
        // and the salt, and the single byte 1 as the body. It gets past the signature and must
        // fail at unpacking. The first case below instead flips byte 10, which lies inside the
        // 20-byte hash.
        byte[] notPacked =
        [
            .. good[..4],
            .. System.Security.Cryptography.SHA1.HashData([1, .. Encoding.UTF8.GetBytes(ServerSettings.Text("teamPlaySalt"))]),
            1,
        ];
        // The one of the same series at the moment the sprint ends: it exists, but is closed for
        // now.
        var next = calendar.At(1, sprint.Series, sprint.End)!;
        (ErrorType Type, List<ResponseObject> Reply)[] cases =
        [
            (ErrorType.BadRequest, Post(SubmitScoreRequest.Call, [.. good[..10], (byte)~good[10], .. good[11..]])),
            (ErrorType.BadRequest, Post(SubmitScoreRequest.Call, notPacked)),
            (ErrorType.BadRequest, Post(SubmitScoreRequest.Call, [])),
            (ErrorType.BadRequest, Post(SubmitScoreRequest.Call, TeamPlayWire.WriteRequest(Envelope, ann.Write))),
            (ErrorType.BadRequest, Ask(Score(ann, -1))),
            (ErrorType.BadRequest, Ask(Score(ann, long.MaxValue))),
            (ErrorType.BadRequest, Ask(Score(ann, 100 * sprint.Lake.SpreadOf(sprint.Kind)[^1]))),
            (ErrorType.BadRequest, Ask(Score(ann, 5) with { Passcode = 7 })),
            (ErrorType.BadRequest, Ask(Score(ann with { PlayerKey = "guid:guessed" }, 5))),
            (ErrorType.BadRequest, Ask(new RegisterRequest("guid:new", new('x', 60_000), 1, Details, false))),
            (ErrorType.PlayerAlreadyExists, Ask(new RegisterRequest(ann.PlayerKey, "Eve", 1, Details, false))),
            (ErrorType.PlayerNotFound, Ask(new LoginRequest(ann with { PlayerKey = "guid:guessed" }, now, []))),
            (ErrorType.PlayerNotFound, Ask(new ProfileRequest(ulong.MaxValue, null, 0, 0))),
            (
                ErrorType.PlayerNotFound,
                Post(
                    LoginRequest.Call,
                    TeamPlayWire.WriteRequest(Envelope with { UseTestDatabase = true }, new LoginRequest(ann, now, []).Write)
                )
            ),
            (ErrorType.PlayerAlreadyInTournament, Ask(new JoinRequest(ann, sprint.ID, 0, now))),
            (ErrorType.TournamentClosed, Ask(new JoinRequest(ann, next.ID, 0, now))),
            .. ((long[])[-5, long.MinValue, long.MaxValue, sprint.ID + 1]).Select(id =>
                (ErrorType.TournamentsNotFound, Ask(new JoinRequest(ann, id, 0, now)))
            ),
            .. ((long[])[0, -1, long.MaxValue]).Select(id => (ErrorType.TournamentsNotFound, Ask(new TournamentsRequest(0, id, 0, now)))),
        ];
        Assert.Equal(cases.Select(one => one.Type), cases.Select(one => new Error(ErrorOf(one.Reply) ?? "").Type));
        // Comparing the whole database file shows that no refused call has written anything.
        Assert.Equal(stored, File.ReadAllBytes(file));
        Assert.DoesNotContain("secret", Encoding.Latin1.GetString(stored));

        // Five minutes before the end nobody can join any more, but a player who has joined can
        // still hand in a score.
        now = sprint.End.AddMinutes(-5);
        Assert.Equal(ErrorTexts.TournamentClosed, ErrorOf(Ask(new JoinRequest(ann, sprint.ID, 0, now))));
        Assert.Null(ErrorOf(Ask(Score(ann, 5))));
    }

    [Fact]
    public void At_every_lake_something_can_always_be_entered_and_ids_read_back()
    {
        foreach (var lake in calendar.Par.Lakes)
            for (var time = now; time < now.AddDays(1); time = time.AddMinutes(5))
            {
                // Around the given time there are nine tournaments, three in each of three states.
                // A day in steps of five minutes gives 288 checks for each lake.
                var all = calendar.Around(lake.Schedule, time).ToList();
                Assert.Equal([3, 3, 3], all.CountBy(one => one.RawState(time)).Select(count => count.Value));
                Assert.Contains(all, one => one.TakesEntries(time));
                Assert.All(all, one => Assert.True(calendar.Holds(calendar.Decode(one.ID)!)));
            }
    }

    [Fact]
    public void Rivals_come_improve_and_fail_and_a_sensible_player_has_fair_chances()
    {
        // A fixed seed makes each run draw the same scores, so the shares at the end do not waver.
        var (chance, places, all) = (new Random(1), new List<int>(), new List<Rival>());
        foreach (var lake in calendar.Par.Lakes)
        foreach (var tournament in Enumerable.Range(0, 20).SelectMany(turn => calendar.Around(lake.Schedule, now.AddDays(3 * turn))))
        {
            var rivals = Rivals.Of(tournament);
            Assert.InRange(rivals.DistinctBy(rival => Rivals.IDOf(rival.Angler)).Count(), 12, 30);
            // Asked again for the same tournament, the rivals must have the same results, or the
            // standings would change with each look.
            Assert.Equal(rivals.SelectMany(rival => rival.Results), Rivals.Of(tournament).SelectMany(rival => rival.Results));
            Assert.True(rivals.All(rival => rival.Results.All(result => result.Time > rival.Entered && result.Time < tournament.End)));
            // A result counts from its own time on, so standings move while a tournament runs.
            foreach (var (rival, result) in rivals.SelectMany(static rival => rival.Results.Select(result => (rival, result))))
            {
                Assert.Equal(result, rival.StandingAt(result.Time));
                Assert.NotEqual(result, rival.StandingAt(result.Time.AddTicks(-1)));
            }
            all.AddRange(rivals);
            var score = chance.GetItems(lake.SpreadOf(tournament.Kind), 1)[0];
            // A rival with the same score is placed ahead, and one without a result does not
            // count: with rivals at 90, 80 and nothing, a score of 80 takes place 3.
            places.Add(1 + rivals.Count(rival => rival.StandingAt(tournament.End)?.Score >= score));
        }
        Assert.Contains(all, rival => rival.Results is []);
        Assert.Contains(all, rival => rival.Results is [var first, .., var last] && last.Score > first.Score);
        // The player's scores are drawn at random from the lake's own spread. Of 100 tournaments
        // 13 to 22 must be won, and 55 to 70 must end among the first five; a change to the rivals
        // or spreads can shift these shares.
        Assert.InRange(places.Average(place => place == 1 ? 1 : 0), .13, .22);
        Assert.InRange(places.Average(place => place <= 5 ? 1 : 0), .55, .7);
    }
}
