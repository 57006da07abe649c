/*
 * Plays tournaments with a save game against a real server in the same process. The tests about
 * prizes go much the same way: Enter logs in, registers and joins, Win hands in a high score, then
 * Now is moved, Restart and LogIn let the game learn how things ended, and ClaimAll counts the
 * prizes. UseServer changes the server, and each name has its own folder, so going back to "own"
 * finds what was left there. Answers arrive while frames are stepped, so a request needs Settle
 * before its result is read.
 */
using System.Text.Json.Nodes;
using Halvik.Desktop;
using Halvik.LocalServer;
using Halvik.Tools;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Orvane.TeamPlay;
using Vantor.Orvane.Util;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests.Tournaments;

/// <summary>A save game with the real server.</summary>
public sealed class TeamPlayTests : SavedGameTest
{
    /// <summary>
    /// Holds the names of the calls in the order they were sent. It outlives a change of server,
    /// because each Recorder is given the same list.
    /// </summary>
    readonly List<string> calls = [];

    sealed class Recorder(List<string> calls) : DelegatingHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            calls.Add(request.RequestUri!.Segments[^1]);
            return base.SendAsync(request, cancellationToken);
        }
    }

    public TeamPlayTests() => UseServer("own");

    /// <summary>Goes to another server. What one knows lies in its folder.</summary>
    void UseServer(string name)
    {
        var server = ServerConnection.MakeInsideServer(DataFolder.File(name));
        Network.Connect(() => new Recorder(calls) { InnerHandler = new InsideHandler(server, ServerSettings.InsideAddress) });
    }

    /// <summary>Starts the game with the device's clock, in place of a time that a server has told.</summary>
    void StartUnsure(DateTime clock)
    {
        // The told times are removed first, so that the device's clock is what counts. The clock
        // is set before it is trusted, and the game then starts again under it.
        foreach (var source in TimeManager.Instance.GetAllTimeSources())
            TimeManager.Instance.RemoveTimestamp(source);
        Clock.StartAt(clock);
        TimeManager.Instance.TrustDeviceClock();
        Restart();
        LogIn();
    }

    /// <summary>
    /// Looked up through Save at each use, because tests put another game there. A value kept from
    /// before would belong to the former game.
    /// </summary>
    TeamPlay TeamPlay => Save.TeamPlay;
    TeamPlayData Data => Save.GameData.TeamPlay;

    static void Settle()
    {
        // Twelve frames are enough for a request, its answer and the calls that follow from it.
        for (var frame = 0; frame < 12; frame++)
            World.Step();
    }

    ErrorType? LogIn(SaveGame? game = null)
    {
        var heard = new List<Vantor.Orvane.TeamPlay.Error?>();
        (game ?? Save).TeamPlay.Login(heard.Add);
        Settle();
        return Assert.Single(heard)?.Type;
    }

    void Register(SaveGame? game = null)
    {
        (game ?? Save).TeamPlay.Profile.UpdateProfileIfNecessary(null, registerIfNecessary: true);
        Settle();
    }

    /// <summary>Of the first lake's tournaments, the shortest comes first.</summary>
    HalvikTournament Enter(SaveGame? game = null, int which = 0)
    {
        LogIn(game);
        Register(game);
        var teamPlay = (game ?? Save).TeamPlay;
        HalvikTournament? chosen = null;
        teamPlay.Session.TournamentScheduleFactory.GetCached(1)!.GetCurrentTournaments((_, all) => chosen = (HalvikTournament)all![which]);
        Settle();
        chosen!.Join(null, (_, joined) => teamPlay.JoinTournament(joined!));
        Settle();
        return chosen;
    }

    /// <summary>
    /// Nine times the smallest of the last values in the lake's spreads. It has to win in the
    /// tournaments played here and still be a score that the server accepts.
    /// </summary>
    static long WinningScore => Par.Read().Of(1).Spreads.Values.Min(spread => spread[^1]) * 9;

    static void Win(HalvikTournament tournament, int passcode = 1)
    {
        tournament.SubmitScore(WinningScore, passcode, null);
        Settle();
    }

    int ClaimAll()
    {
        var paid = 0;
        // A copy is gone through, because claiming takes awards out of the list. An award can go
        // without paying, when Claim returns null, and then counts 0.
        foreach (var award in Save.GameData.UnclaimedAwards.ToArray())
            paid += Save.UnclaimedAwards.Claim(award, Save.TeamPlay.GetTournament(award)?.Prize) == null ? 0 : 1;
        Assert.Empty(Save.GameData.UnclaimedAwards);
        return paid;
    }

    [Fact]
    public void Signing_in_takes_no_tournament_away_and_a_name_alone_opens_no_account()
    {
        Win(Enter());
        (Save.Identity.Provider, Save.Identity.ID) = ("Facebook", "ana");
        // The identity was changed after the win, and the login must still find the same player,
        // with the tournament and its prize.
        Restart();
        Now = Noon.AddHours(1);
        Assert.Null(LogIn());
        Assert.Equal(1, ClaimAll());

        // Knows the account's name and even the player's id, but has no key to it. Registering
        // gives this game another player.
        var friend = SaveGame.CreateNew();
        (friend.Identity.Provider, friend.Identity.ID, friend.GameData.TeamPlay.PlayerID) = ("Facebook", "ana", Data.PlayerID);
        Assert.Equal(ErrorType.PlayerNotFound, LogIn(friend));
        Register(friend);
        Assert.NotEqual(Data.PlayerID, friend.GameData.TeamPlay.PlayerID);
    }

    [Fact]
    public void The_player_of_an_older_game_changes_the_name_for_a_secret_once()
    {
        var old = new TeamPlaySession("halvik") { LocalPlayer = { Name = "Ana" } };
        old.LocalPlayer.Register("Facebook:ana", null);
        Settle();
        (Save.Identity.Provider, Save.Identity.ID, Data.PlayerID) = ("Facebook", "ana", old.LocalPlayer.PlayerID);
        // The saved id and the old name are enough this one time. From then on the name is no key
        // any more, so the stranger with the same two is taken for a new player.
        Assert.Null(LogIn());
        Assert.Equal(old.LocalPlayer.PlayerID, TeamPlay.Session.LocalPlayer.PlayerID);

        var stranger = new TeamPlaySession("halvik");
        stranger.Login("Facebook:ana", old.LocalPlayer.PlayerID, default, null);
        Settle();
        Assert.Equal(LocalPlayerRegistrationState.NewPlayer, stranger.LocalPlayer.RegistrationState);
    }

    [Fact]
    public void The_tournaments_of_a_clock_that_was_years_ahead_are_out_of_sight()
    {
        // Enters a tournament ten years ahead. Back at Noon its entry must not be listed, nor may
        // a cached tournament start two days from then or later.
        Now = Noon.AddYears(10);
        Enter();
        Now = Noon;
        Restart();
        Assert.Null(LogIn());
        Assert.Empty(RewardChest.List(Save).OfType<TournamentReward>());
        Assert.All(TeamPlay.Session.TournamentFactory.CachedTournaments, static one => Assert.True(one.StartDate < Noon.AddDays(2)));
    }

    [Fact]
    public void A_guest_joins_the_player_of_the_account_and_no_prize_is_paid_twice()
    {
        var guest = SaveGame.CreateNew();
        // The player and the guest both win the first tournament, and the guest alone wins the
        // second.
        Win(Enter());
        Win(Enter(guest), passcode: 2);
        Win(Enter(guest, which: 1));
        Now = Noon.AddHours(1);
        // The account has had its prize already, and the guest has yet to hear of theirs.
        Restart();
        LogIn();
        Assert.Equal(1, ClaimAll());

        Save.Merge(guest);
        Save.Merge(guest);
        Restart();
        Now = Noon.AddHours(3);
        Assert.Null(LogIn());
        // The guest brought two wins, but the prize of the first tournament had been paid to the
        // account, so one is left.
        Assert.Equal(1, ClaimAll());
        Assert.Equal(0, Data.ActiveTournamentCount);
        Restart();
        // The guest's game still has its old entries, and bringing them in again must not revive a
        // paid prize.
        Save.Merge(guest);
        Assert.Null(LogIn());
        Assert.Equal(0, ClaimAll());
    }

    [Theory]
    [InlineData(1)]
    [InlineData(24 * 30)]
    public void A_tournament_that_ended_meanwhile_becomes_one_award(int hoursLater)
    {
        var sprint = Enter();
        // Enter has joined it already; the second time must not be counted, so TournamentsEntered
        // stays 1.
        TeamPlay.JoinTournament(sprint);
        Win(sprint);

        Restart();
        Now = Noon.AddHours(hoursLater);
        Assert.Null(LogIn());
        var award = Assert.Single(Save.GameData.UnclaimedAwards);
        var ended = Save.TeamPlay.GetTournament(award)!;
        ended.Refresh(null, null);
        Settle();
        Assert.Single(Save.GameData.UnclaimedAwards);
        var player = Save.GameData.Player;
        Assert.Equal(
            (1, 1, 1, 0),
            (player.TournamentsEntered, player.TournamentsPlaced, player.TournamentsWon, Data.ActiveTournamentCount)
        );
        Assert.NotNull(Save.UnclaimedAwards.Claim(award, ended.Prize));
        Assert.True(player.GetLakeTournamentPoints("lakeMinnetonka") > 0);
    }

    [Fact]
    public void The_result_of_an_old_tournament_does_not_hide_those_of_today()
    {
        var sprint = Enter();
        Now = Noon.AddDays(3);
        // Fetches the result of a tournament three days old, which must not stand in for the
        // schedule when the running ones are asked for.
        sprint.Refresh(null, null);
        Settle();

        Tournament[]? running = null;
        TeamPlay.Session.TournamentScheduleFactory.GetCached(1)!.GetCurrentTournaments((_, all) => running = all);
        Settle();
        Assert.NotEmpty(running!);
    }

    [Fact]
    public void Three_logins_are_one_call_and_only_a_saved_id_must_be_found()
    {
        var heard = new List<(int, Vantor.Orvane.TeamPlay.Error?)>();
        // No frame passes between the three, so they wait for one and the same request and are
        // answered in the order they asked.
        foreach (var caller in (int[])[1, 2, 3])
            TeamPlay.Login(error => heard.Add((caller, error)));
        Settle();
        Assert.Equal([(1, null), (2, null), (3, null)], heard);
        Assert.Single(calls, "checkRegistered");

        // No account has the id 77, so the login fails. Registering makes the server's first
        // account, and its id 1 replaces the 77.
        Data.PlayerID = 77;
        Restart();
        Assert.Equal(ErrorType.PlayerNotFound, LogIn());
        Register();
        Assert.Equal(1UL, Data.PlayerID);
    }

    [Fact]
    public void A_key_that_another_device_registered_meanwhile_logs_in_and_sends_this_profile()
    {
        LogIn();
        // Registers the same key without this game's knowledge, after its login found no account.
        var other = new TeamPlaySession("halvik") { LocalPlayer = { Name = "Old" } };
        other.LocalPlayer.Register(TeamPlay.PlayerKey, null);
        Settle();
        calls.Clear();
        Save.GameData.Player.PlayerName = "New";
        Register();
        Register();
        // Registering fails as the key is taken, the check then finds the player, and the new name
        // is sent. The second Register adds no call.
        Assert.Equal(["register", "checkRegistered", "updateProfile"], calls);
        Assert.Equal((other.LocalPlayer.PlayerID, "New"), (Data.PlayerID, TeamPlay.Session.LocalPlayer.Name));
    }

    [Fact]
    public void A_prize_is_paid_once_from_the_save_whatever_server_answers()
    {
        Win(Enter());
        Now = Noon.AddHours(1);
        Restart();
        LogIn();
        // The award carries its own result, so it can be shown and paid while the game is
        // connected to a server that has not heard of the tournament.
        var noted = Assert.Single(Save.GameData.UnclaimedAwards).Result!;
        Assert.Equal(1, noted.Rank);

        UseServer("friend");
        Restart();
        LogIn();
        var reward = Assert.IsType<TournamentReward>(
            Assert.Single(RewardChest.List(Save), static one => one.Kind == RewardKind.Tournament)
        );
        Assert.Equal((noted.Title, noted.Place, true), (reward.Location, reward.Description, reward.Award != null));
        var silver = Save.Currency.Basic.Balance;
        Assert.True(reward.Claim());
        Assert.True(Save.Currency.Basic.Balance > silver && !reward.Claim());

        UseServer("own");
        Restart();
        LogIn();
        Assert.Equal((0, 0, 1), (Save.GameData.UnclaimedAwards.Count, Data.ActiveTournamentCount, Save.GameData.Player.TournamentsWon));
    }

    [Fact]
    public void An_entry_stays_until_its_own_server_tells_the_end()
    {
        Win(Enter());
        Now = Noon.AddDays(1);
        UseServer("new");
        // Registered at the new server, which then knows the player but not the tournament. Not
        // knowing it is no end, so the entry is kept and nothing is awarded.
        Register();
        Restart();
        LogIn();
        Assert.Equal((0, 1), (Save.GameData.UnclaimedAwards.Count, Data.ActiveTournamentCount));
        UseServer("own");
        Restart();
        LogIn();
        Assert.Equal(1, ClaimAll());
    }

    /// <summary>The other server is the one inside the player's other computer, or a shared one that has begun anew.</summary>
    [Theory]
    [InlineData(true, 5, "other")]
    [InlineData(true, 28, "own")]
    [InlineData(false, 5, "other")]
    public void An_outing_is_handed_in_where_nobody_knows_it_and_paid_once_anywhere(bool isOtherComputer, int minutes, string paidAt)
    {
        var sprint = Enter();
        Data.StartTournamentGame(sprint.TournamentID);
        var outing = new TournamentGame(Save, sprint.Lake!, sprint.Lake!.GetLocations()[0], Now, sprint);
        // The score is made before the change of server but not handed in yet, so "own" knows the
        // entry without a result.
        outing.TournamentScoreAvailable(WinningScore);
        Now = Noon.AddMinutes(minutes);
        UseServer("other");
        if (isOtherComputer)
        {
            Restart();
            LogIn();
            outing = TournamentGame.Resume(Save, Find(sprint))!;
        }
        HandIn(outing);
        Assert.Equal((WinningScore, false), (outing.Tournament.PlayerScore!.Value, outing.IsUnderWay));

        Now = Noon.AddHours(1);
        // The server that should pay comes first; after it both are visited once more and must pay
        // nothing.
        foreach (var (server, paid) in new[] { (paidAt, 1), ("own", 0), ("other", 0) })
        {
            UseServer(server);
            Restart();
            LogIn();
            Assert.Equal((paid, 1), (ClaimAll(), Save.GameData.Player.TournamentsWon));
        }
    }

    /// <summary>
    /// The objects of an earlier session do not follow a restart, so the tournament is fetched anew
    /// by its id.
    /// </summary>
    HalvikTournament Find(HalvikTournament of)
    {
        Tournament? found = null;
        TeamPlay.Session.TournamentFactory.Get(of.TournamentID, TeamPlaySession.NoTimeRequirement, null, (_, one) => found = one);
        Settle();
        return (HalvikTournament)found!;
    }

    static void HandIn(TournamentGame outing)
    {
        var answers = new List<Tournament?>();
        outing.SubmitScore((_, taken) => answers.Add(taken));
        Settle();
        Assert.NotNull(Assert.Single(answers));
    }

    /// <summary>`isParted`: both computers were played before a sync, and the other one's game was chosen.</summary>
    [Theory]
    [InlineData(false, "own")]
    [InlineData(true, "own")]
    [InlineData(false, "other")]
    public void The_better_score_of_one_computer_counts_at_the_other_too(bool isParted, string lastAt)
    {
        var sprint = Enter();
        // In the parted case the game goes back to this state, as if the first outing had been
        // made elsewhere.
        var before = new MainData(Save, new Metadata(10700, 10700)).Entries.ToDictionary();
        // The server visited last is given the low score of 1 and the other one the winning score,
        // so the better result must come through the save.
        var (first, second) = lastAt == "own" ? (1L, WinningScore) : (WinningScore, 1L);
        Fish(sprint, first);
        if (isParted)
            (Save = new SaveGame(new MainData(before))).BecomeCurrentGame();
        UseServer("other");
        Restart();
        LogIn();
        Fish(Find(sprint), second);

        UseServer(lastAt);
        Now = Noon.AddHours(1);
        Restart();
        LogIn();
        Assert.Equal(WinningScore, Find(sprint).PlayerScore!.Value);
        Assert.Equal((1, 1), (ClaimAll(), Save.GameData.Player.TournamentsWon));

        void Fish(HalvikTournament tournament, long score)
        {
            Data.PayEntryFee(tournament.TournamentID);
            Data.StartTournamentGame(tournament.TournamentID);
            var outing = new TournamentGame(Save, tournament.Lake!, tournament.Lake!.GetLocations()[0], Now, tournament);
            outing.TournamentScoreAvailable(score);
            HandIn(outing);
        }
    }

    /// <summary>The clock of a friend's server is wrong by years, or the player comes back after years.</summary>
    [Theory]
    [InlineData(0, 400)]
    [InlineData(0, -100)]
    [InlineData(400, 400)]
    public void Years_cost_no_prize(int daysAway, int friendsDays)
    {
        Win(Enter());
        UseServer("friend");
        // The friend's server and the clock are many months off, but a login there must not drop
        // the entry made at "own".
        Now = Noon.AddDays(friendsDays);
        Restart();
        LogIn();
        UseServer("own");
        Now = Noon.AddDays(daysAway).AddHours(1);
        Restart();
        LogIn();
        Assert.Equal(1, ClaimAll());
    }

    /// <summary>Older games kept no date of the end with an entry, and no result with an award.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_no_server_knows_for_now_still_brings_its_prize(bool hasEnded)
    {
        var sprint = Enter();
        Win(sprint);
        Now = Noon.AddHours(1);
        if (hasEnded)
        {
            Data.FinishTournament(sprint.TournamentID);
            // Builds an award as older games left it: the id and the end, without a result.
            Save.GameData.UnclaimedAwards.Add(new(sprint.TournamentID, sprint.EndDate));
        }
        UseServer("new");
        Restart();
        LogIn();
        // The prize is listed but cannot be claimed while the server at hand does not know the
        // result.
        Assert.False(Assert.Single(RewardChest.List(Save), static one => one.Kind == RewardKind.Tournament).CanClaim);
        UseServer("own");
        Restart();
        LogIn();
        Assert.True(Assert.Single(RewardChest.List(Save), static one => one.Kind == RewardKind.Tournament).CanClaim);
    }

    /// <summary>There is no network, or one that lets no time server through. Nobody plays until the day-long tournament is over.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_first_start_after_the_end_pays_although_nobody_tells_the_time(bool wasTimeKnown)
    {
        TimeManager.TimeServers = ["127.0.0.1:9"];
        // Without a told time the game begins with the device's clock. Both cases then end without
        // one, because the next start goes through StartUnsure anyway. It lies two days on, when
        // the tournament with index 2, the day-long one, is over.
        if (!wasTimeKnown)
            StartUnsure(Noon);
        Win(Enter(which: 2));
        StartUnsure(Noon.AddDays(2));
        Assert.Equal(1, ClaimAll());
        Now = Noon.AddDays(3);
        Restart();
        LogIn();
        Assert.Equal((0, 0), (ClaimAll(), Data.ActiveTournamentCount));
    }

    [Theory]
    [InlineData(-2000)]
    [InlineData(-2)]
    [InlineData(6)]
    public void A_tournament_goes_on_after_a_start_with_a_wrong_clock(int daysOff)
    {
        var sprint = Enter();
        // One start with the wrong clock must not end or drop the entry, whether it is years
        // behind, two days behind or six days ahead. The next one is five minutes after Noon,
        // while the sprint still runs.
        StartUnsure(Noon.AddDays(daysOff));
        StartUnsure(Noon.AddMinutes(5));
        Assert.False(RewardChest.List(Save).OfType<TournamentReward>().Single().IsWaiting);
        Win((HalvikTournament)TeamPlay.Session.TournamentFactory.GetCached(sprint.TournamentID)!);
        Now = Noon.AddHours(1);
        Restart();
        LogIn();
        Assert.Equal((1, 1), (ClaimAll(), Save.GameData.Player.TournamentsPlaced));
    }

    [Fact]
    public void Two_versions_of_a_game_keep_the_entries_and_prizes_of_both_and_pay_each_once()
    {
        Save.GameData.SaveID = "game";
        var first = Enter();
        Win(first);
        // Taken after the first win and before the second entry, so the other version knows the
        // first tournament only.
        var other = Copy(Save);
        Win(Enter(which: 1), passcode: 1);
        // The other device has heard of the first one's end, and was paid.
        Now = Noon.AddHours(1);
        LogIn(other);
        var award = Assert.Single(other.GameData.UnclaimedAwards);
        Assert.NotNull(other.UnclaimedAwards.Claim(award));

        // Merging changes Save, so its state is kept for the opposite merge at the end.
        var kept = Copy(Save);
        Save.Merge(other);
        Assert.Equal(2, Data.ActiveTournamentCount);
        Restart();
        Now = Noon.AddHours(3);
        LogIn();
        Assert.Equal(2, ClaimAll());

        // Now the other version is kept, which has the pay already.
        other.Merge(kept);
        // The first prize was paid in this version, so what it gains is the second entry, still
        // open.
        Assert.Equal((1, 0), (other.GameData.TeamPlay.ActiveTournamentCount, other.GameData.UnclaimedAwards.Count));
    }

    /// <summary>
    /// Goes through the entries of a saved game and back, so the copy is built from what a save
    /// keeps.
    /// </summary>
    static SaveGame Copy(SaveGame game) => new(new MainData(new MainData(game, new Metadata(10700, 10700)).Entries.ToDictionary()));

    [Fact]
    public void Whichever_of_two_games_goes_on_pays_each_prize_once_whatever_server_answers()
    {
        // Two games of their own, with different save ids, and not two versions of one: pay that
        // the one has had does not count for the other.
        var other = SaveGame.CreateNew();
        (Save.GameData.SaveID, other.GameData.SaveID) = ("first", "second");
        Win(Enter());
        Win(Enter(other, which: 1), passcode: 2);
        (Save, other) = (Copy(Save), Copy(other));
        Now = Noon.AddHours(3);
        LogIn();
        LogIn(other);
        Assert.Equal((1, 1), (Claim(Save), Claim(other)));

        UseServer("friend's");
        other.Merge(Save);
        // The merge brings the prize of the other game, which this one has not been paid, and the
        // server at hand need not know it. So each game claims twice in all, and the next round of
        // merges adds nothing.
        Assert.Equal(1, Claim(other));
        Save.Merge(other);
        Assert.Equal(1, Claim(Save));
        other.Merge(Save);
        Save.Merge(other);
        Assert.Equal((0, 0), (Claim(Save), Claim(other)));
        Assert.Equal((0, 0), (Data.ActiveTournamentCount, other.GameData.TeamPlay.ActiveTournamentCount));

        static int Claim(SaveGame game) =>
            game.GameData.UnclaimedAwards.ToArray().Count(award => game.UnclaimedAwards.Claim(award) is { Count: > 0 });
    }

    [Fact]
    public void Saved_entries_stay_without_a_network_and_when_the_server_does_not_know_them_also_with_one_lake()
    {
        UseCatalogue("""{"lakes": [{"id": "lakeMinnetonka", "locations": ["lakeMinnetonkaSpot0"]}]}""");
        var entered = Enter().TournamentID;
        Data.PayEntryFee(5);

        Restart();
        // The network fails right after the login, so the entries cannot be looked up. Neither
        // that nor a server that does not know the id 5 may remove them.
        TeamPlay.Login(_ => Network.Condition = NetworkCondition.Down);
        Settle();
        Assert.Equal([entered, 5], Data.Tournaments);

        Restart();
        Network.Condition = NetworkCondition.Ok;
        LogIn();
        Assert.Equal([entered, 5], Data.Tournaments);
    }

    [Fact]
    public void Without_a_server_reading_the_session_tries_once_in_ten_seconds_but_the_player_at_once()
    {
        var failures = 0;
        EngineLog.LineLogged += line => failures += line.Text.Contains("Failed to make \"login\"") ? 1 : 0;
        (Data.PlayerID, Network.Condition) = (1, NetworkCondition.Down);
        for (var frame = 0; frame < 150; frame++)
        {
            // Reading the property is what starts a login. Over 15 s there are two tries, one at
            // the start and one after ten seconds.
            _ = TeamPlay.Session;
            World.Step(.1f);
        }
        Assert.Equal(2, failures);
        // The tuple is worked out from left to right, so failures already counts the login asked
        // for by the player: 2 + 1 = 3.
        Assert.Equal((ErrorType.NetworkError, 3), (LogIn(), failures));
    }

    [Fact]
    public void The_profile_has_its_keys_in_order_and_a_bit_for_each_sponsor()
    {
        UseCatalogue(
            """{"inventory": [{"id": "a", "type": "sponsorship"}, {"id": "b", "type": "sponsorship"}, {"id": "c", "type": "sponsorship"}]}"""
        );
        // The third of three sponsors sets the third bit, 1 << 2, which gives the 4 below.
        Save.Inventory.AwardInGame("c", 1);
        Assert.Equal(
            """{"xp":0,"entered":0,"placed":0,"won":0,"points":0,"sponsors":4,"fish":[],"skin":0,"fishcount":0,"achievements":0,"challenges":0}""",
            TeamPlay.Profile.CreateProfileData()
        );
    }

    [Theory]
    [InlineData("")]
    [InlineData("[1, {")]
    [InlineData(
        """{"tournamentInfo": 3, "locationInfo": {"weather": "7"}, "completion": {"expression": "((", "score": "+"}, "winnings": {"expression": ")"}}"""
    )]
    [InlineData(
        """{"tournamentInfo": {"fee": "much", "outingDuration": 1e300, "title": null}, "completion": [], "winnings": [null, {"prizes": 1}]}"""
    )]
    public void A_tournament_with_unusable_data_has_defaults(string data)
    {
        // Broken JSON, wrong types and numbers out of range must lead to the same defaults: a fee
        // of "much" becomes 100, and an outing of 1e300 becomes 600 s.
        var told = new TournamentReply(7, default, default, 0, 128, 0, 0, data, 0, new() { Overall = new(1) });
        var reply = new ResponseWriter().Add(
            ReplyType.TournamentSchedules,
            output => ScheduleReply.WriteAll(output, [new(1, 1, "", [told])])
        );
        var session = new TeamPlaySession("halvik", new TestServer([new(GZipUtil.Compress(reply.ToArray()))]));
        // Set before Refresh, because the factory decides which type the tournaments of the reply
        // have; the cast below needs HalvikTournament.
        session.TournamentFactory = new HalvikTournamentFactory(session);
        session.Refresh(Now, null);
        Settle();
        var tournament = (HalvikTournament)session.TournamentFactory.GetCached(7)!;
        Assert.Equal(
            ("Fish Extravaganza!", 100, 600, WeatherType.Sunny, false, null),
            (
                tournament.Title,
                tournament.EntryFee,
                tournament.OutingDuration.TotalSeconds,
                tournament.Weather,
                tournament.Completion.Enabled,
                tournament.CurrentPlayerPrize()
            )
        );
    }

    [Fact]
    public void The_check_finds_twins_rules_that_do_not_work_and_prizes_for_no_score()
    {
        var series = TournamentSeries.ReadAll();
        // Six mistakes are put into the series, in memory. This one gives two kinds the same
        // completion, so they are twins.
        series[0].Kinds[1] = series[0].Kinds[1] with { Completion = series[0].Kinds[0].Completion };
        series[0].Kinds[2].Completion["score"] = "7";
        series[0].Kinds[3].Completion["relevancy"] = "Lure.lure_classicdrifter * Fish.Weight";
        (series[0].Kinds[4].Completion["unitType"], series[0].Kinds[4].Completion["customFormat"]) = ("custom", "{1} points");
        // Also true for place 0, which stands for no score.
        series[1].Winnings[0]!["expression"] = "tournamentPlace <= 1";
        series[2].Winnings[0]!["prizes"] = new JsonObject { ["Basic"] = 100_000 };
        // One joined text is searched, so neither the order nor further mistakes matter, but each
        // of the six phrases must be there.
        var mistakes = string.Join('\n', TournamentChecks.Mistakes(SourceCatalogue.Load(), series, Par.Read()));
        Assert.All(
            ["same rule", "not constant", "nobody is warned", "customFormat", "place 0", "do not fit"],
            words => Assert.Contains(words, mistakes)
        );
    }
}
