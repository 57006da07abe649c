/*
 * Drives a TeamPlaySession against a server object whose next reply the test writes itself, and
 * checks both the bytes sent and what the session makes of the answer. A test builds a reply with
 * Schedule, Rankings or Profile, and Ask sets it as the next reply, makes the call, steps the
 * world and returns the one response heard. Receive, LogIn and Submit are built on Ask; Submit
 * needs a login and a received tournament 7 first. The last test leaves the canned server out and
 * lets a session meet a server that does not answer.
 */
using System.Security.Cryptography;
using System.Text;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Orvane.TeamPlay;
using Vantor.Orvane.Util;
using Vantor.Util;

namespace Halvik.Tests;

/// <summary>The team-play client with replies made by hand.</summary>
public sealed class TeamPlaySessionTests : CleanTest
{
    /// <summary>
    /// Raw state bytes, not the four states a tournament shows: by the borders checked in
    /// Raw_states_fall_into_four, 0, 128 and 255 become states 0, 1 and 3.
    /// </summary>
    const byte Upcoming = 0,
        Running = 128,
        Ended = 255;

    readonly Canned server = new();
    readonly TeamPlaySession session;

    sealed class Canned : TestServer
    {
        /// <summary>
        /// Stays in place until it is replaced, so several requests in a row get the same reply.
        /// </summary>
        public TestResponse Next { get; set; } = new();

        public override TestResponse PrepareResponse(string url, byte[] postData, IReadOnlyDictionary<string, string> headers)
        {
            base.PrepareResponse(url, postData, headers);
            return Next;
        }
    }

    public TeamPlaySessionTests() => session = new("halvik", server);

    static DateTime Now => TimeUtil.BestGuessCurrentDateTime;

    /// <summary>
    /// The times are made to agree with the state: an upcoming tournament starts in an hour, an
    /// ended one stopped an hour ago, and otherwise it runs from two hours ago until two hours from
    /// now.
    /// </summary>
    static TournamentReply Told(long id, byte state = Running, EntryReply? entry = null) =>
        new(
            id,
            Now.AddHours(state == Upcoming ? 1 : -2),
            Now.AddHours(state == Ended ? -1 : 2),
            9,
            state,
            TournamentScoringType.OverallBest,
            42,
            "{}",
            3,
            entry
        );

    /// <summary>
    /// Puts the tournaments into one schedule with ID 1, the ID under which Receive and the tests
    /// look it up.
    /// </summary>
    static ResponseWriter Schedule(ResponseWriter reply, params TournamentReply[] tournaments) =>
        reply.Add(ReplyType.TournamentSchedules, output => ScheduleReply.WriteAll(output, [new(1, 1, "{}", tournaments)]));

    /// <summary>
    /// Ranks run from 1 to count, so the last row's rank also tells how many rows were read. The
    /// name holds a tag and a line break for the test that checks how names are cleaned.
    /// </summary>
    static ResponseWriter Rankings(ResponseWriter reply, int count) =>
        reply.Add(
            ReplyType.OverallMVPRankings,
            output =>
                PlayerRankReply.WriteAll(
                    output,
                    Enumerable.Range(1, count).Select(rank => new PlayerRankReply((ulong)rank, rank, "<b>Al\n")),
                    0
                )
        );

    /// <summary>
    /// Takes the bytes exactly as the server sends them, so a test can pass damaged ones. The reply
    /// must be set before the call, and Assert.Single fails if the callback is heard twice or not
    /// within the two steps.
    /// </summary>
    Response<T> Ask<T>(byte[] packed, Action<TeamPlayCallback<T>> call)
        where T : class
    {
        var heard = new List<Response<T>?>();
        server.Next = new(packed);
        call((response, _) => heard.Add(response));
        World.Step(2);
        return Assert.Single(heard)!;
    }

    Response<T> Ask<T>(ResponseWriter reply, Action<TeamPlayCallback<T>> call)
        where T : class => Ask(GZipUtil.Compress(reply.ToArray()), call);

    Response<ScoreList[]> AskRankings(byte[] packed) =>
        Ask<ScoreList[]>(packed, done => session.GetRankings(null, 0, 1, Now, 7, 1, LeaderboardType.OverallMVPs, done));

    /// <summary>
    /// No cached copy can be newer than DateTime.MaxValue, so this asks the server even when
    /// schedule 1 is already cached.
    /// </summary>
    TournamentSchedule Receive(params TournamentReply[] tournaments) =>
        Ask<TournamentSchedule>(
            Schedule(new(), tournaments),
            done => session.TournamentScheduleFactory.Get(1, DateTime.MaxValue, null, done)
        ).Value!;

    static ResponseWriter Profile(string text) =>
        new ResponseWriter().Add(ReplyType.ResponsePlayerProfile, new ProfileReply(5, "Al", text, Now).Write);

    void LogIn() => Ask<LocalPlayer>(Profile("{}"), done => session.Login("key", 0, default, done));

    /// <summary>
    /// Returns the request as the server would read it, taken from the last one sent. The empty
    /// reply carries no error, so the submission counts as accepted.
    /// </summary>
    SubmitScoreRequest Submit(int number)
    {
        Ask<Tournament>(new ResponseWriter(), done => session.TournamentFactory.GetCached(7)!.SubmitScore(10, number, done));
        return SubmitScoreRequest.Read(TeamPlayWire.ReadRequest(server.Requests[^1].PostData).Fields);
    }

    /// <summary>
    /// The body is four head bytes, then a 20-byte SHA-1 digest at 4 to 24, then the gzipped
    /// fields. The digest covers the gzipped bytes followed by the salt, so a change to the head
    /// alone does not alter it.
    /// </summary>
    [Fact]
    public void A_request_is_head_digest_and_gzip_and_the_digest_leaves_the_head_out()
    {
        Ask<Player>(new ResponseWriter(), done => session.GetPlayerProfile(9, SocialNetwork.GooglePlus, "A", 3, 4, null, done));
        var (url, body, _) = Assert.Single(server.Requests);
        Assert.EndsWith("/teamPlay/getPlayerProfile", url);
        Assert.Equal(SHA1.HashData([.. body[24..], .. Encoding.UTF8.GetBytes(ServerSettings.Text("teamPlaySalt"))]), body[4..24]);
        // Strings have a two-byte length in front: 0006 and six bytes for "halvik", 0001 and 41
        // for "A". The arguments 3 and 4 end the request as eight-byte numbers.
        Assert.Equal(
            "00 000668616C76696B 0000 0000000000000000 02 000141 0000000000000003 0000000000000004".Replace(" ", ""),
            Convert.ToHexString(GZipUtil.Decompress(body[24..])!)
        );
    }

    /// <summary>
    /// Older games and servers use this format, and a round trip would not notice a change, as both sides share one codec.
    /// </summary>
    [Fact]
    public void Fields_keep_their_order_on_the_wire()
    {
        // Times travel as eight bytes of milliseconds since 1970, so Time(7) is recorded as
        // 0000000000000007.
        static DateTime Time(int milliseconds) => DateTime.UnixEpoch.AddMilliseconds(milliseconds);
        var (ann, since) = (new Credentials(1, "key"), Time(7));
        // The main network stands second here, yet RegisterRequest writes it first: 02 000167
        // comes before 01 000166. ProfileReply instead puts a flag byte after the name.
        SocialID[] networks = [new(SocialNetwork.Facebook, "f"), new(SocialNetwork.GooglePlus, "g", IsMain: true)];
        // The numbers run from 9 to 18 without a repeat, so two swapped fields would show up in
        // the recorded bytes. The optional ScoreData gets a 01 in front of its length.
        var entry = new EntryReply
        {
            ClanID = 9,
            ClanSize = 10,
            Score = 11,
            ClanScore = 12,
            OfClan = new(13, 14),
            InClan = new(15, 16),
            Overall = new(17, 18),
            ScoreData = "s",
            Trophies = [TrophyType.ClanMVP],
        };
        (Action<ExtendedDataOutputStream> Write, string Recorded)[] messages =
        [
            (
                new RegisterRequest("key", "Ann", 1, new(true, networks, "{}", 3), true).Write,
                "00036B6579 0003416E6E 0000000000000001 01 02000167 01000166 00 00027B7D 0000000000000003 01"
            ),
            (new JoinRequest(ann, 2, 3, since).Write, "0000000000000001 00036B6579 0000000000000002 0000000000000003 0000000000000007"),
            (new TournamentsRequest(1, 2, 3, since).Write, "0000000000000001 0000000000000002 0000000000000003 0000000000000007"),
            (
                new SubmitScoreRequest(ann, 2, 3, 4, 5, "s", "{}", since).Write,
                "0000000000000001 00036B6579 0000000000000002 0000000000000003 0000000000000004 00000005 01000173 0100027B7D 0000000000000007"
            ),
            (
                new RankingsRequest(1, 2, 3, 4, 5, (LeaderboardType)6, since).Write,
                "0000000000000001 0000000000000002 0000000000000003 0000000000000004 0000000000000005 00000006 0000000000000007"
            ),
            (
                new ProfileReply(1, "Ann", "{}", Time(3))
                {
                    ClanID = 2,
                    DisplaySocialImage = true,
                    Networks = networks[1..],
                    ClanWinTrophies = 4,
                    OverallMVPTrophies = 5,
                    ClanMVPTrophies = 6,
                    TournamentsParticipated = 7,
                }.Write,
                "0000000000000001 0000000000000002 0000000000000000 0003416E6E 01 0200016701 00 0000000000000000 00027B7D"
                    + "0000000000000003 00000004 00000005 00000006 00000007"
            ),
            (
                output =>
                    ScheduleReply.WriteAll(
                        output,
                        [new(1, 1, "d", [new(2, Time(3), Time(4), 5, 6, TournamentScoringType.OverallBest, 7, "t", 8, entry)])]
                    ),
                "0000000000000001 00000001 000164 0000000000000002 0000000000000003 0000000000000004 00000005 06 01 0000000000000007"
                    + "000174 00000008 01 0000000000000009 000000000000000A 000000000000000B 000000000000000C 0000000D 0000000E"
                    + "0000000F 00000010 00000011 00000012 01000173 03 00 0000000000000000 0000000000000000"
            ),
            (
                output =>
                    PlayerRankReply.WriteAll(
                        output,
                        [
                            new(1, 2, "Ann")
                            {
                                // These numbers differ from each other and from the three
                                // arguments above, so each can be told apart in the recorded
                                // bytes.
                                ClanID = 3,
                                DisplaySocialImage = true,
                                LastOnline = Time(4),
                                Score = 5,
                                RankChange = 6,
                            },
                        ],
                        0
                    ),
                "0000000000000001 00000002 0003416E6E 0000000000000003 01 00 0000000000000004 0000000000000005 00000006 00 0000000000000000"
            ),
        ];
        Assert.Equal(
            messages.Select(static message => message.Recorded.Replace(" ", "")),
            messages.Select(static message => Convert.ToHexString(OrvaneWire.Write(message.Write)))
        );
    }

    /// <summary>
    /// Each reply holds "Tournament closed" first and the given text second, and only the second
    /// sets the type. Matching is case-sensitive, as "player not found" shows, but allows more text
    /// behind, as in "League not found: 3".
    /// </summary>
    [Theory]
    [InlineData("Player not found", ErrorType.PlayerNotFound)]
    [InlineData("player not found", ErrorType.ServerError)]
    [InlineData("League not found: 3", ErrorType.TournamentsNotFound)]
    [InlineData("Score not valid", ErrorType.BadRequest)]
    public void The_last_error_of_a_reply_decides(string text, ErrorType type) =>
        Assert.Equal(
            type,
            AskRankings(GZipUtil.Compress(new ResponseWriter().AddError("Tournament closed").AddError(text).ToArray())).Error!.Type
        );

    [Fact]
    public void A_reply_that_is_cut_or_out_of_order_is_an_error()
    {
        // The first tournament carries an entry with score data and a trophy, so the cuts below
        // also fall inside these optional parts.
        var whole = Rankings(Schedule(new(), Told(7, entry: new() { ScoreData = "x", Trophies = [TrophyType.ClanWin] }), Told(8)), 2)
            .ToArray();
        // Three kinds of damage follow: a reply that was not gzipped, rankings sent before their
        // schedule, and the gzipped reply cut at each length from zero to one byte short.
        var packed = GZipUtil.Compress(whole);
        byte[][] broken =
        [
            whole,
            GZipUtil.Compress(Schedule(Rankings(new(), 1), Told(7)).ToArray()),
            .. Enumerable.Range(0, packed.Length).Select(length => packed[..length]),
        ];
        Assert.All(broken, reply => Assert.Equal(ErrorType.BadResponse, AskRankings(reply).Error?.Type));
        // Cut between two objects it is a shorter reply.
        Assert.All(Enumerable.Range(0, whole.Length - 1), length => Assert.Empty(AskRankings(GZipUtil.Compress(whole[..length])).Value!));
        // The undamaged reply gives one list, which shows that the results above come from the
        // damage and not from the rows themselves.
        Assert.Single(AskRankings(packed).Value!);
    }

    [Fact]
    public void A_hundred_thousand_rows_are_read_and_no_name_is_markup()
    {
        var lists = AskRankings(GZipUtil.Compress(Rankings(Schedule(new(), Told(7)), 100_000).ToArray())).Value!;
        var scores = Assert.IsType<ScoreList<PlayerScore>>(Assert.Single(lists)).Scores;
        // Angle brackets become ‹ and ›, and the line break at the end is dropped.
        Assert.Equal((100_000, "‹b›Al"), (scores[^1].OverallRank, scores[^1].Name));
    }

    [Fact]
    public void Raw_states_fall_into_four()
    {
        // Pairs on both sides of each border: up to 79 is state 0, 80 to 143 is 1, 144 to 170 is
        // 2, and from 171 it is 3. Each byte doubles as the tournament's ID, so the lookup below
        // finds it again.
        byte[] raw = [79, 80, 143, 144, 170, 171];
        Receive([.. raw.Select(state => Told(state, state))]);
        Assert.Equal([0, 1, 1, 2, 2, 3], raw.Select(id => (int)session.TournamentFactory.GetCached(id)!.State));
    }

    [Fact]
    public void A_partial_reply_keeps_the_rest_and_what_changes_lists_stays_cached()
    {
        var schedule = Receive(Told(1, Ended), Told(2), Told(3, Upcoming), Told(4, Upcoming));
        var started = session.TournamentFactory.GetCached(3);
        // Names only tournament 3, now running; 1, 2 and 4 must stay in the schedule although this
        // reply leaves them out.
        Receive(Told(3) with { Start = Now.AddHours(-1) });
        // A hundred unrelated tournaments crowd the cache. Tournament 3 is in a list, so it must
        // survive as the same object and not be created anew.
        for (var id = 100; id < 200; id++)
            session.TournamentFactory.GetCachedOrCreateNew(id);

        var lists = new List<string>();
        schedule.GetRecentTournaments(Note);
        schedule.GetCurrentTournaments(Note);
        schedule.GetUpcomingTournaments(Note);
        // The lists are recent, current and upcoming. In "32" the later start comes first: 3 began
        // one hour ago and 2 began two hours ago. No step is taken before this, so the callbacks
        // must have run during the calls.
        Assert.Equal(["1", "32", "4"], lists);
        Assert.Same(started, session.TournamentFactory.GetCached(3));

        void Note(Response? response, Tournament[]? all) => lists.Add(string.Concat(all!.Select(one => one.TournamentID)));
    }

    [Fact]
    public void A_reply_about_one_tournament_leaves_the_lists_to_be_fetched_once_for_all_who_ask()
    {
        // A rankings reply brings tournament 7 along, which creates schedule 1 but must not pass
        // for its full list.
        AskRankings(GZipUtil.Compress(Schedule(new(), Told(7)).ToArray()));
        var (schedule, lists) = (session.TournamentScheduleFactory.GetCached(1)!, new List<int>());
        server.Next = new(GZipUtil.Compress(Schedule(new(), Told(7), Told(8), Told(9, Upcoming)).ToArray()));
        for (var time = 0; time < 2; time++)
        {
            schedule.GetCurrentTournaments((_, all) => lists.Add(all!.Length));
            schedule.GetUpcomingTournaments((_, all) => lists.Add(all!.Length));
            World.Step(2);
        }
        // Current tournaments are 7 and 8, upcoming is only 9, and both rounds agree.
        Assert.Equal([2, 1, 2, 1], lists);
        // One request was for the rankings and one for the lists: the two callers of the first
        // round share a fetch, and the second round is answered from the cache.
        Assert.Equal(2, server.Requests.Count);
    }

    [Fact]
    public void A_passcode_belongs_to_its_number_and_a_damaged_count_is_refused()
    {
        LogIn();
        Receive(Told(7));
        // The same number gives the same passcode, as the two submissions of 2 show, and 0 gives
        // 0. The values are recorded, so a change to the calculation fails here.
        Assert.Equal([-1170105035, 234785527, 234785527, 0], ((int[])[1, 2, 2, 0]).Select(number => Submit(number).Passcode));
        // Counted after the four submissions, so the comparison below proves that the refused one
        // never reached the server.
        var sent = server.Requests.Count;
        var refused = Ask<Tournament>([], done => session.TournamentFactory.GetCached(7)!.SubmitScore(1, int.MaxValue, done));
        Assert.Equal((ErrorType.BadRequest, sent), (refused.Error!.Type, server.Requests.Count));
    }

    [Fact]
    public void A_profile_that_the_server_has_not_stored_is_kept_and_travels_with_the_next_score()
    {
        LogIn();
        Receive(Told(7));
        session.LocalPlayer.ProfileData = """{"xp":1}""";
        // The server answers with the old "{}", which means it has not stored the new data. The
        // local text must not be overwritten by that reply.
        Ask<LocalPlayer>(Profile("{}"), session.LocalPlayer.UpdateProfile);
        Assert.Equal("""{"xp":1}""", Submit(1).Profile);
        // The first submission delivered the profile, so the second does not send it again.
        Assert.Null(Submit(2).Profile);
    }

    [Fact]
    public void A_stalled_server_ends_in_a_network_error()
    {
        using var stalled = FakeServer.Answering([]);
        (Network.Condition, Network.SlowLatency) = (NetworkCondition.Slow, 1000);
        Error? error = null;
        // Made without the canned server, so the request goes to the stalled one. The 310 steps of
        // 0.1 seconds give it 31 seconds of game time to fail.
        new TeamPlaySession("halvik").Refresh(Now, response => error = response.Error);
        for (var frame = 0; frame < 310; frame++)
            World.Step(.1f);
        Assert.Equal(ErrorType.NetworkError, error?.Type);
    }
}
