/*
 * Checks the way through a tournament: poster, entry and fee, outing, score, standings, prizes and
 * contact form, along with what happens when the network, the clock or the player gets in the way.
 * The constructor connects the client to a server in the same process and fetches one running
 * tournament, which the tests share as sprint. Enter and OpenPanel take a test straight to a paid
 * outing, OpenPoster starts it at the poster, and Play, Press and See then drive the screens by
 * the labels on them. Answers come through callbacks, so code that needs one waits with Until or
 * steps the world before it asserts.
 */
using System.Net;
using Halvik.Desktop;
using Halvik.LocalServer;
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Orvane.TeamPlay;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik.Tests.Tournaments;

/// <summary>
/// The real screens and the real server, played by a hand but not drawn. The half-hour tournament began five minutes ago, at noon.
/// </summary>
public sealed class TournamentRoadTests : DeviceTest
{
    /// <summary>
    /// The purse holds exactly Silver when a test begins, so one paid entry leaves 100 - 20 = 80.
    /// Tests compare against Silver - Fee to prove that the fee was taken once, and against Silver
    /// to prove that it was not taken.
    /// </summary>
    const int Silver = 100,
        Fee = 20;

    /// <summary>
    /// Kept so that tests can reach behind the network: MakeSpecial swaps the calendar, and the
    /// contact test reads the database.
    /// </summary>
    readonly GameServer server;
    readonly HalvikTournament sprint;

    /// <summary>
    /// The order matters. The time is set before the server is made and the tournaments are
    /// fetched, because Fetch picks one that is running. The connection must stand before that
    /// fetch, and level, locations and purse are set before any screen reads them.
    /// </summary>
    public TournamentRoadTests()
    {
        Start();
        Clock.IsStepped = true;
        Now = Noon.AddMinutes(5);
        GlobalRandom.SeedEverything(1);
        PrepareScreens();
        AbstractDialog.InitializeWithDialogPrefab(Dialog.MakeTemplate());
        VeveduZoz.Reinitialize();
        server = ServerConnection.MakeInsideServer(DataFolder.Path);
        Network.Connect(() => new InsideHandler(server, ServerSettings.InsideAddress));
        Game.Tutorials.SkipTutorials();
        Game.Prestor.SetLevel(4);
        Game.Lakes.UnlockLocations(4);
        (Game.GameData.Player.PlayerName, Game.GameData.Player.LastLevelUpDisplayed) = ("<b>Mika", 4);
        // Whatever a new game starts with is spent first, so that the award below brings the
        // balance to exactly Silver.
        Purse.Spend(Purse.Balance, "test");
        new AwardData().AddBasicCurrency(Silver).ApplyWhatFits(Game, "test");
        sprint = Fetch(Game.TeamPlay.Session);
    }

    Currency Purse => Game.Currency.Basic;
    static Lake Lake => VeveduZoz.Instance.Lakes.First();
    static LakeController Water => Scenes.FindAll<LakeController>().Single();

    /// <summary>
    /// Asks the session for the tournaments of a schedule and waits until the callback has filled
    /// found. The first running one is taken, and First throws if none runs at the present time.
    /// The session is a parameter because the standings test also fetches for other players, and
    /// MakeSpecial calls this only to have the client ask again.
    /// </summary>
    static HalvikTournament Fetch(TeamPlaySession session, long schedule = 1)
    {
        HalvikTournament? found = null;
        session.GetTournaments(
            schedule,
            0,
            default,
            null,
            (_, _, all) => found = all!.OfType<HalvikTournament>().First(one => one.IsRunning)
        );
        Until(() => found != null);
        return found!;
    }

    /// <summary>
    /// Adds one more step to each script, which lets errors beginning with "Failed to make" pass.
    /// The steps go to the hand as one script, so a gesture such as down, move and up can be spread
    /// over several strings.
    /// </summary>
    static void Play(params string[] steps) => Hand.Play([.. steps, "allow-error \"Failed to make\""]);

    /// <summary>
    /// Waits for the text, then a little longer, so that a press that follows does not come in the
    /// moment the text first appears. Raise within where the text comes only after a long wait, as
    /// with the 31 for a stalled server.
    /// </summary>
    static void See(string text, int within = 3) => Play($"wait-for \"{text}\" {within}", "wait .4");

    /// <summary>
    /// Turns the position of a label into the form that down and move take: a vector written as
    /// &lt;0.500, 0.250&gt; becomes 0.500 0.250. The invariant culture keeps the decimal point,
    /// since a decimal comma would be removed with the separator.
    /// </summary>
    static string PlaceOf(string label) => FormattableString.Invariant($"{Script.Find(label)!.Value:F3}").Trim('<', '>').Replace(",", "");

    /// <summary>
    /// Presses the labels in the order given, with a pause after each one so that the screen it
    /// opens is there for the next.
    /// </summary>
    static void Press(params string[] labels) => Array.ForEach(labels, label => Play($"press \"{label}\"", "wait .5"));

    void Open(SceneRequest request)
    {
        LoadScene(request);
        Play("wait .5");
    }

    /// <summary>
    /// Without an argument the poster is that of sprint. The request goes through the globe map, so
    /// the map's own checks of level and lake apply, which the test of the locked lake relies on.
    /// </summary>
    void OpenPoster(HalvikTournament? tournament = null) => Open(GlobeMapController.Request(null, tournament ?? sprint, true));

    /// <summary>
    /// Gives the outing a large fish directly, without a cast or a fight. The species is the first
    /// one found at the outing's present location. The fish is returned so that a test can compare
    /// it with what the outing keeps, and a larger scale serves where a higher score is wanted.
    /// </summary>
    static FishEntry Catch(TournamentGame outing, float scale)
    {
        var fish = new FishEntry(
            VeveduZoz.Instance.Fish.Get(outing.Location.GetFishInLocation().First()),
            new(FishSize.Level.Large, scale)
        );
        outing.CaughtFish(fish);
        return fish;
    }

    /// <summary>
    /// Enters without the screens, but through the real registration, so the fee leaves the purse.
    /// The callback must have come before the game is started in the save, because that start uses
    /// the paid entry. The outing returned is at the first location of the first lake and has no
    /// fish yet.
    /// </summary>
    TournamentGame Enter()
    {
        var isEntered = false;
        new TournamentRegistration(Game, sprint, ignoreCost: false, () => isEntered = true).Begin();
        Until(() => isEntered);
        Game.GameData.TeamPlay.StartTournamentGame(sprint.TournamentID);
        return new(Game, Lake, Lake.GetLocations()[0], Now, sprint);
    }

    /// <summary>Begins an outing with a score, and opens its panel on the lake's map.</summary>
    TournamentGame OpenPanel()
    {
        var outing = Enter();
        Catch(outing, .5f);
        Open(LakeMapController.Request(Lake, Now, null, sprint, outing));
        Press("Back");
        return outing;
    }

    /// <summary>
    /// Makes answers take far longer than any wait in these tests, so the client has to give up by
    /// itself. Unlike a network that is down, the request can still reach the server.
    /// </summary>
    static void Stall() => (Network.Condition, Network.SlowLatency) = (NetworkCondition.Slow, 1000);

    /// <summary>
    /// The server describes the half-hour tournaments with these flags of the info set, and with words for the first two prizes.
    /// </summary>
    void MakeSpecial(params string[] flags)
    {
        // Works on a freshly read copy of the series and puts it into a new calendar, so the
        // server describes the tournaments differently from here on. Call it before the poster
        // opens. Without flags it still sets the alert text and the two prize descriptions.
        var series = TournamentSeries.ReadAll();
        foreach (var info in series[0].Kinds.Select(static kind => kind.TournamentInfo))
        {
            Array.ForEach(flags, flag => info[flag] = true);
            info["eligibilityAlertText"] = "Adults only";
        }
        (series[0].Winnings[0]!["prizeDescription"], series[0].Winnings[1]!["prizeDescription"]) = ("A boat", "A hat");
        server.Calendar = new(series, Par.Read());
        // The client still holds the old description until it asks again. The result is not
        // needed, as the tests go on with sprint.
        Fetch(Game.TeamPlay.Session);
    }

    /// <summary>
    /// Whether the save counts the entry as paid. This is separate from sprint.Registered: after a
    /// video that could not be shown, the player is registered but has not paid.
    /// </summary>
    bool IsPaid => Game.GameData.TeamPlay.PaidForTournament(sprint.TournamentID);

    [Fact]
    public void A_tournament_restyles_its_poster()
    {
        // The picture is set in the tournament's data before the poster opens. The poster may take
        // a while to load it, so the test polls until a shown picture of that name has a sprite.
        sprint.TournamentData!.CreateChildDictionary("tournamentInfo", "viewConfiguration", "Image")["ImageURL"] = "res://films/perch";
        OpenPoster();
        Until(static () =>
            Scenes
                .FindAll<TournamentPoster>()
                .Any(static poster =>
                    poster.Object.GetAllBelow<Picture>().Any(static picture => picture is { Name: "Image", Shown: true, Sprite: not null })
                )
        );
    }

    /// <summary>The poster is the first thing that the game shows, as after a reminder, so it is there before the bar.</summary>
    [Fact]
    public void A_poster_hides_the_bottom_bar_also_at_the_start()
    {
        OpenPoster();
        Assert.False(Overlay.ActiveOverlay!.BottomBar.Shown);
        Press("Not now");
        Assert.True(Overlay.ActiveOverlay.BottomBar.Shown);
    }

    /// <summary>
    /// A No must leave no trace, neither a registration nor an assertion of age, so the second
    /// Enter has to ask again. After the Yes the poster offers Continue instead of Enter, and going
    /// that way must not take a second fee: 100 - 20 = 80 stays in the purse.
    /// </summary>
    [Fact]
    public void The_eligibility_notice_stops_an_entry_until_it_is_answered_with_yes()
    {
        MakeSpecial("displayEligibilityAlert");
        OpenPoster();
        Press("Enter");
        See("18 or older");
        Press("No");
        Assert.Equal((false, false), (sprint.Registered, Game.Identity.HasAssertedEighteenPlus));
        Press("Enter", "Yes");
        See("Objective");
        OpenPoster();
        Press("Continue");
        See("Objective");
        Assert.Equal(Silver - Fee, Purse.Balance);
    }

    [Fact]
    public void Who_invites_a_friend_enters_free()
    {
        MakeSpecial("displayEligibilityAlert");
        string[] invited = [""];
        // The lambda captures the variable and not its first value, so the assignment further down
        // changes what the second invitation answers.
        FriendInvitation.Service = (_, answer) => answer?.Invoke(invited);
        OpenPoster();
        Press("Invite");
        See("Adults only");
        Press("Proceed");
        Assert.False(IsPaid);
        invited = ["a friend"];
        Press("Invite", "Proceed");
        See("Objective");
        // The entry counts as paid while the purse is untouched, and agreeing to the notice with
        // Proceed does not count as the assertion of age that a Yes would make.
        Assert.Equal((true, Silver, false), (IsPaid, Purse.Balance, Game.Identity.HasAssertedEighteenPlus));
    }

    /// <summary>
    /// Both cases register the player, and only the video that was shown turns that into a paid
    /// entry. The purse must hold Silver in both, so a missing video does not fall back on the fee.
    /// </summary>
    [Theory]
    [InlineData(AdMode.Ok, true)]
    [InlineData(AdMode.NoFill, false)]
    public void A_video_fee_is_paid_by_the_video_alone(AdMode mode, bool enters)
    {
        MakeSpecial("entryVideo");
        AdDoors.Network = new LocalAds(mode);
        AppAdManager.Initialize();
        OpenPoster();
        Press("Enter");
        Play("wait 5");
        Assert.Equal((true, enters, Silver), (sprint.Registered, IsPaid, Purse.Balance));
    }

    [Fact]
    public void A_prize_with_words_tells_them_and_leads_back_to_the_prizes()
    {
        MakeSpecial();
        OpenPoster();
        Press("All prizes");
        // The rows are pressed by index, since what matters is which prize each one opens. Single
        // also guards the way back: if OK left no list of prizes, or a second one on top, the next
        // round or the last assertion would fail.
        foreach (var (row, title, words) in new[] { (0, "Grand Prize", "A boat"), (1, "Place Prize", "A hat") })
        {
            Scenes.FindAll<TournamentPrizesDialog>().Single().Object.GetAllBelow<TournamentPrizeRow>().ElementAt(row).Pressed!();
            See(title);
            See(words);
            Press("OK");
            Play("wait .5");
        }
        Assert.Single(Scenes.FindAll<TournamentPrizesDialog>());
    }

    /// <summary>
    /// The counter tells the outcomes apart: the failure report adds 1 and the finishing step adds
    /// 10. A result of 1 means one report and no finish. It would be 11 if the later Finish still
    /// ran, and 2 if a second report came during the long wait.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_step_that_throws_ends_the_wait_and_is_told_once(bool isTheLast)
    {
        var told = 0;
        var wait = new ServerWait("Asking", "", _ => told++);
        See("Asking");
        (isTheLast ? (Action<Action>)wait.Finish : wait.Step)(static () => throw new InvalidOperationException("on purpose"));
        wait.Finish(() => told += 10);
        Play("wait 1", "expect-not Asking", "wait 31");
        Assert.Equal(1, told);
    }

    /// <summary>
    /// The costs of 5, 10 and 15 are taken from the time left, and a hooked fish sets the next cost
    /// back to 5. At the end 2 seconds remain, so the recast of 5 takes only those 2. Adding 30
    /// then gives exactly 30, where a clock allowed to run over would give 27.
    /// </summary>
    [Fact]
    public void Recasts_grow_dearer_until_a_fish_is_hooked_and_never_cost_more_than_is_left()
    {
        var outing = Enter();
        var left = outing.TimeRemaining;
        foreach (var cost in (int[])[5, 10, 15])
        {
            outing.Recast();
            Assert.Equal(left -= cost, outing.TimeRemaining);
        }
        outing.FishHooked();
        Assert.Equal(5, outing.RecastDuration());
        outing.TimeElapsed += left - 2;
        outing.Recast();
        outing.AddTime(30);
        Assert.Equal(30, outing.TimeRemaining);
    }

    [Fact]
    public void An_entry_is_paid_once_and_a_change_of_place_keeps_clock_score_and_fish()
    {
        OpenPoster();
        Press("Enter");
        See("Objective");
        // StoredGame is asked here, and not the game in memory, so the payment must already have
        // been saved when the objective shows.
        Assert.True(StoredGame.GameData.TeamPlay.PaidForTournament(sprint.TournamentID));
        Press("Back");
        OpenPoster();
        Press("Continue");
        See("Objective");
        Assert.Equal(Silver - Fee, Purse.Balance);
        Press("Go Fish");
        Assert.Equal(1, StoredGame.GameData.TeamPlay.GetNumberOfEntriesInTournament(sprint.TournamentID));
        See("Go fishing", 20);
        Press("Go fishing");
        // A drag up the screen makes the cast. The text (-0:05) is the price of the first recast,
        // so waiting for it shows that the line is out and a recast is on offer.
        Play("down .8 .2", "move .8 .6 .15", "up", "wait-for (-0:05) 5", "wait .2");
        var outing = (TournamentGame)Water.Game;
        FishEntry[] fish = [Catch(outing, .3f), Catch(outing, .3f)];
        Press("Recast", "Pause", "Leave");
        // Read while the question about leaving is still open, after the recast has taken its 5
        // seconds. These are the values that must survive the change of place.
        var (left, score) = (outing.TimeRemaining, outing.TournamentScore);
        Press("Yes");
        See("Objective");
        Press(Lake.GetLocations()[1].Name!, "Go Fish");
        See("Go fishing", 20);

        // The very same outing has to go on at the second location. Its next recast costs 10
        // because one has been made and no fish hooked since, and the number of entries stays at
        // 1.
        Assert.Same(outing, Water.Game);
        Assert.Equal((left, score, 10), (outing.TimeRemaining, outing.TournamentScore, outing.RecastDuration()));
        Assert.Equal(
            (Lake.GetLocations()[1], 1),
            (outing.Location, Game.GameData.TeamPlay.GetNumberOfEntriesInTournament(sprint.TournamentID))
        );
        Assert.Equal(fish, outing.GetTournamentFish());
    }

    /// <summary>
    /// A fish recorded in either kind of outing must reach the profile that the server shows to
    /// others. The tournament outing sends it with the score, the solo outing when it ends.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Rivals_see_what_was_caught_on_an_outing_or_for_a_score(bool hasScore)
    {
        var entry = Enter();
        Game outing = hasScore ? entry : new SoloGame(Game, Lake, Lake.GetLocations()[0], Now);
        outing.UpdateRecord(Catch(entry, .5f), null);
        if (hasScore)
            entry.SubmitScore(null);
        else
            outing.EndOuting();
        var id = Game.GameData.TeamPlay.PlayerID;
        Vantor.Orvane.TeamPlay.Player? seen = null;
        // Each check sends a new request and looks at the latest answer that has arrived. While
        // there is none, seen is null and the comparison is false, so the polling goes on.
        Until(() =>
        {
            Game.TeamPlay.Session.GetPlayerProfile(id, null, null, 0, 0, null, (_, player) => seen = player);
            return seen?.ProfileData.Get("fishcount", 0) == 1;
        });
    }

    [Theory]
    [InlineData("poor", "Silver")]
    [InlineData("offline", "connected to the Internet")]
    [InlineData("stalled", "connected to the Internet")]
    [InlineData("closed", "Entries closed")]
    [InlineData("closed for a second entry", "Entries closed")]
    [InlineData("paid out too early", "Entries closed")]
    [InlineData("nameless", "Your angler")]
    public void An_entry_that_fails_says_why_and_costs_nothing(string trouble, string told)
    {
        // Must come before the poster opens, because it uses up a whole entry first. The clock is
        // then moved in the last branch below, as for the plain closed case.
        if (trouble == "closed for a second entry")
            Enter().EndOuting();
        OpenPoster();
        if (trouble == "poor")
            Purse.Spend(Silver - Fee + 1, "test");
        else if (trouble == "offline")
            Network.Condition = NetworkCondition.Down;
        else if (trouble == "stalled")
            Stall();
        else if (trouble == "nameless")
            Game.GameData.Player.PlayerName = "";
        else if (trouble == "paid out too early")
            Game.GameData.TeamPlay.TakenResults.Add(sprint.TournamentID);
        else
            Now = sprint.BufferedEndDate;
        // Taken after the trouble has been made, since the poor case spends silver itself. Only
        // what the failed entry would cost can make a difference.
        var before = Purse.Balance;
        Scenes.FindAll<TournamentPoster>().Single().Enter();
        // The long limit is for the stalled case, where the message comes only when the client
        // stops waiting.
        See(told, 31);
        // The network works again before the last check, so an entry that went on quietly in the
        // background would now show in the purse or in the save.
        Network.Condition = NetworkCondition.Ok;
        Play("wait 2", "expect-not Registering");
        Assert.Equal((before, false), (Purse.Balance, Game.GameData.TeamPlay.PaidForTournament(sprint.TournamentID)));
    }

    [Fact]
    public void The_list_follows_level_and_clock_and_shows_each_tournament_once()
    {
        Open(GlobeMapController.Request(Lake, showLakeAsPoster: true));
        var selector = Scenes.FindAll<GameTypeSelector>().Single();
        // One minute after the next two-hour tournament has begun, so the list differs from the
        // one at the start of the test.
        Now = Noon.AddMinutes(16);
        // Shown twice on purpose: the second call must replace the rows and not add to them.
        selector.ShowTournamentList();
        selector.ShowTournamentList();
        See("Remaining");
        var rows = selector.TournamentList.Object.GetAllBelow<TournamentInformationRow>().ToList();
        // The player is at level 4, so the rows for level 6 cannot be pressed. Levels 3 and 4 come
        // twice, and only the first of each can be.
        Assert.Equal(
            [(3, true), (4, true), (3, false), (4, false), (6, false), (6, false)],
            rows.Select(row => (row.Tournament.MinimumLevel, row.Interactable))
        );

        Press(sprint.Title, "All prizes", "OK");
        (Network.Condition, Now) = (NetworkCondition.Down, sprint.BufferedEndDate);
        // With the network down at the buffered end, the poster must find out from the clock alone
        // that the tournament is over. Its row stays open to a press, though the entry is not.
        Play("wait 3", "expect \"PROCESSING RESULTS\"");
        Assert.False(Scenes.FindAll<TournamentPoster>().Single().EnterButton.Interactable);
        Assert.True(rows[0].Interactable);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_list_has_what_runs_and_comes_next_after_hours_and_whatever_was_asked_meanwhile(bool staysOpen)
    {
        Open(GlobeMapController.Request(Lake, showLakeAsPoster: true));
        Press("Tournaments");
        if (!staysOpen)
            Press("Solo outing");
        var list = Scenes.FindAll<GameTypeSelector>().Single().TournamentList.Object.GetAbove<ScrollView>()!;
        // Scrolls the list, so that the last assertion can tell the two cases apart: a list that
        // stays open keeps its offset of 50 through the update, and one opened anew starts at 0.
        list.Offset = new(0, 50);
        Now = Noon.AddHours(8).AddMinutes(16);
        if (!staysOpen)
        {
            // While the list is closed, something else asks the server about a single tournament.
            // That newer answer must not make the list believe that it is up to date as a whole.
            sprint.Refresh(null, null);
            Play("wait 1");
            Press("Tournaments");
        }
        Play("wait 2");
        var rows = Scenes.FindAll<TournamentInformationRow>().Select(static row => row.Tournament).ToArray();
        // False sorts before true and the sort is stable, so the running tournaments come first
        // and the later ones follow, each group in the order of the list: 3, 4, 6 and again 3, 4,
        // 6.
        Assert.Equal([3, 4, 6, 3, 4, 6], rows.OrderBy(static one => one.StartDate > Now).Select(static one => one.MinimumLevel));
        Assert.All(rows, static one => Assert.True(one.EndDate > Now));
        Assert.Equal(staysOpen ? 50 : 0, list.Offset.Y);
    }

    /// <summary>
    /// The hand goes down on a title 5 seconds before that tournament ends and lifts 7 seconds
    /// later, when the row already shows another. The release must not count as a press on the new
    /// one.
    /// </summary>
    [Fact]
    public void A_row_that_changes_under_the_hand_does_not_open_its_new_tournament()
    {
        Now = sprint.EndDate.AddSeconds(-5);
        Open(GlobeMapController.Request(Lake, showLakeAsPoster: true));
        Press("Tournaments");
        var row = Scenes.FindAll<TournamentInformationRow>().First();
        var before = row.Tournament;
        Play($"down {PlaceOf(before.Title)}", "wait 7", "up", "wait 1");
        Assert.NotSame(before, row.Tournament);
        Assert.Empty(Scenes.FindAll<TournamentPoster>());
    }

    /// <summary>
    /// Answers every request with a 502 and notes the last segment of its path, so a test can count
    /// how often a call was tried although none succeeds.
    /// </summary>
    sealed class DeadServer(List<string> calls) : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            calls.Add(request.RequestUri!.Segments[^1]);
            return Task.FromResult(new HttpResponseMessage(HttpStatusCode.BadGateway));
        }
    }

    [Fact]
    public void An_open_list_asks_once_for_each_start_and_end_when_no_answer_comes()
    {
        Open(GlobeMapController.Request(Lake, showLakeAsPoster: true));
        Press("Tournaments");
        // The dead server takes over only after the list has loaded once, so that first request is
        // not among those counted.
        var calls = new List<string>();
        Network.Connect(() => new DeadServer(calls));
        // The half-hour tournaments close at 25 and 55, the next of two hours begins at 15.
        Assert.Equal([1, 1, 2, 2, 3], new[] { 15, 25, 30, 55, 60 }.Select(CallsUntil));

        // Moves the clock on and returns the total so far, not the new calls. The wait leaves time
        // for repeated attempts, which would push the total above the expected 1, 1, 2, 2, 3: it
        // rises at 15, 30 and 60, and stays put at 25 and 55.
        int CallsUntil(int minutes)
        {
            Now = Noon.AddMinutes(minutes);
            Play("wait 10");
            return calls.Count(static call => call == "getTournaments");
        }
    }

    /// <summary>
    /// The last lake is not among the unlocked locations, so its tournament opens no poster. Level
    /// 2 lies below the lowest level in the list, which is 3, so even the poster of sprint stays
    /// away, and the choice of outings is not offered either.
    /// </summary>
    [Fact]
    public void A_locked_lake_and_a_low_level_lead_to_no_poster()
    {
        OpenPoster(Fetch(Game.TeamPlay.Session, VeveduZoz.Instance.Lakes.Last().TournamentScheduleID));
        Assert.False(Scenes.FindAll<GameTypeSelector>().Single().Tournaments.Interactable);
        Assert.Empty(Scenes.FindAll<TournamentPoster>());
        Game.Prestor.SetLevel(2);
        OpenPoster();
        Assert.Empty(Scenes.FindAll<TournamentPoster>());
        Open(GlobeMapController.Request(Lake, showLakeAsPoster: true));
        Play("expect-not \"Solo outing\"");
    }

    /// <summary>
    /// On the slow network the answer is still under way when Cancel is pressed, and the wait of 8
    /// gives it time to arrive. Nothing may open then. The last round cancels one step deeper, from
    /// a line of the open standings, so those must remain with their Done.
    /// </summary>
    [Fact]
    public void A_cancelled_wait_drops_its_answer()
    {
        Open(GlobeMapController.Request(Lake, showLakeAsPoster: true));
        Network.Condition = NetworkCondition.Slow;
        Press("Tournaments");
        See("Loading Tournaments...");
        Press("Cancel");
        Play("wait 8", "expect-not Remaining");
        Press("Tournaments", sprint.Title, "Standings", "Cancel");
        Play("wait 8", "expect-not Done");
        Press("Standings", "1.", "Cancel");
        Play("wait 8", "expect Done");
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_failed_submission_keeps_the_score_and_offers_both_ways(bool stalls)
    {
        var outing = OpenPanel();
        // Forfeit is offered only after a submission has failed, as the check further down
        // expects.
        Play("expect-not Forfeit");
        var texts = ScreenFinder.ReadAll();
        // Reads the text that follows the label on the panel and compares it with the score in the
        // tournament's own format.
        Assert.Equal(sprint.Completion.ScoreFormatter(outing.TournamentScore), texts[texts.IndexOf("Your score") + 1]);
        if (stalls)
            Stall();
        else
            Network.Condition = NetworkCondition.Down;
        Press("Submit");
        See("connected to the Internet", 31);
        Press("OK");
        Play("expect Forfeit");
        Network.Condition = NetworkCondition.Ok;
        // The stalled one has reached the server, and has used up the first passcode for a lower score.
        Catch(outing, .9f);
        // The fish caught since the failure has raised the score, so this submission differs from
        // the first. The server must end up with the new score in both cases.
        Press("Submit");
        See("Go again");
        Play("expect \"‹b›Mika\"");
        Assert.Equal(outing.TournamentScore, sprint.PlayerScore!.Value);
    }

    [Fact]
    public void A_score_that_comes_too_late_leads_to_the_final_standings()
    {
        OpenPanel();
        // The end comes while the panel is already open, so the lateness is discovered by the
        // submission and not when the screen is built. The entry still leaves one award to claim.
        Now = sprint.EndDate;
        Press("Submit");
        See("Too late");
        Press("OK");
        See("The tournament is over!");
        Play("wait 1", "expect-not \"Go again\"");
        Assert.Single(Game.GameData.UnclaimedAwards);
    }

    [Fact]
    public void Somebody_who_is_not_logged_in_is_logged_in_to_submit()
    {
        var outing = Enter();
        Catch(outing, .5f);
        // The entry was made while logged in, and the login is dropped only now. SubmitScore
        // therefore has to log in by itself, and its callback must bring a tournament and not
        // null.
        Game.TeamPlay.Session.PlayerFactory.ResetLocalPlayer();
        Tournament? answered = null;
        outing.SubmitScore((_, tournament) => answered = tournament);
        Until(() => answered != null);
    }

    [Fact]
    public void Time_that_runs_out_in_a_fight_can_be_bought_three_times()
    {
        var outing = Enter();
        Open(LakeController.Request(outing));
        Play("angler sensible 170 hook");
        for (var bought = 0; bought < 3; bought++)
        {
            // Puts the clock one second past the limit, whatever time was left or has been bought
            // before.
            outing.TimeElapsed += outing.TimeRemaining + 1;
            See("Time's up!");
            // The game stands still while the question is open, which is why the fight can go on
            // afterwards from the same phase.
            Assert.Equal(0, Clock.TimeScale);
            Water.TournamentProgress!.AddTime();
            Play("press \"Keep fishing\"", "wait .1");
            Assert.IsType<FightingPhase>(Water.Input.CurrentPhase);
        }
        outing.TimeElapsed += outing.TimeRemaining + 1;
        See("0 Uses Left");
        // A fourth purchase is tried directly, past the disabled button, and must change nothing:
        // the count stays at 3 and the added time at 3 times 30 = 90.
        Water.TournamentProgress!.AddTime();
        Assert.Equal((3, 90f, false), (outing.TimeAddedCount, outing.TimeAdded, Water.TournamentProgress.GetTime.Interactable));
        // No fish was landed, so there is no score to submit and only leaving remains. Escape asks
        // first, and a No must leave the panel able to ask again.
        Play("expect-not Submit", "key Escape");
        See("Leave Tournament?");
        Press("No");
        Play("key Escape");
        See("Leave Tournament?");
        Press("Yes");
        See("Go again");
    }

    /// <summary>
    /// The hand is down when the panel opens and then taps on six more times, as somebody still
    /// fighting would, on the left or on the right. None of these touches may pick a button of the
    /// panel. Submit must still be there, with the warning about the hooked fish.
    /// </summary>
    [Theory]
    [InlineData(.2f)]
    [InlineData(.8f)]
    public void Who_fights_on_when_the_time_has_run_out_gives_neither_score_nor_fish_away(float handX)
    {
        var outing = Enter();
        Catch(outing, .5f);
        Open(LakeController.Request(outing));
        Play("angler sensible 170 hook");
        outing.TimeElapsed += outing.TimeRemaining;
        Play($"down {handX} .15", "wait 2", "up", "wait 1.5", "repeat 6", $"down {handX} .15", "wait .1", "up", "wait .4", "again");
        See("the fish on your hook gets away");
        Play("expect Submit");
    }

    [Fact]
    public void A_hand_that_pulls_across_as_the_time_runs_out_does_not_submit()
    {
        var outing = Enter();
        Catch(outing, .5f);
        Open(LakeController.Request(outing));
        Play("angler sensible 170 hook");
        outing.TimeElapsed += outing.TimeRemaining;
        Play("down .5 .15", "wait-for \"Time's up!\" 3", "wait .3", "up");
        // Both positions are worked out before the script begins, so the hand goes to where Submit
        // stands now. This first touch brings only the warning, and the deliberate press after it
        // submits.
        Play($"move {PlaceOf("Submit")} .2", $"down {PlaceOf("Submit")}", "up", "wait 1");
        See("the fish on your hook gets away");
        Press("Submit");
        See("Go again");
    }

    /// <summary>
    /// The identifier arrives as text, as it would from a letter. The action starts from the main
    /// menu, so it must load the map and open the poster itself, and the entry button there must
    /// work.
    /// </summary>
    [Fact]
    public void Letters_and_remote_values_lead_to_the_tournament_that_they_name()
    {
        Open(MainMenuController.Request());
        Overlay.ActiveOverlay!.HandleAppAction("ViewTournament", $"{sprint.TournamentID}", null);
        See(sprint.Condition, within: 10);
        Press("Enter");
    }

    /// <summary>
    /// Asks to leave twice: Stay must keep the player where they are, and Leave must lead to the
    /// map.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Nothing_leads_away_from_an_outing_without_a_question_and_nothing_is_lost_by_it(bool onWater)
    {
        var outing = Enter();
        Catch(outing, .5f);
        Open(onWater ? LakeController.Request(outing) : LakeMapController.Request(Lake, Now, null, sprint, outing));
        var silver = Purse.Balance;
        Overlay.ActiveOverlay!.HandleAppAction("ViewWorldMap", "", null);
        See("Leave the tournament?");
        Press("Stay");
        Assert.Empty(Scenes.FindAll<GlobeMapController>());
        Overlay.ActiveOverlay.HandleAppAction("ViewWorldMap", "", null);
        See("Leave the tournament?");
        Press("Leave");
        Until(static () => Scenes.FindAll<GlobeMapController>().Any());

        OpenPoster();
        // Continue brings the saved outing back on the lake's map. Its score must match that of
        // the outing left behind, and the purse must show no second fee.
        Press("Continue");
        Until(static () => Scenes.FindAll<LakeMapController>().Any());
        var left = Scenes.FindAll<LakeMapController>().Single().InProgressTournamentGame!;
        Assert.Equal((outing.TournamentScore, silver), (left.TournamentScore, Purse.Balance));
    }

    [Fact]
    public void A_start_after_the_program_was_killed_has_the_fish_but_gives_no_time_back()
    {
        var outing = Enter();
        Catch(outing, .5f);
        Catch(outing, .7f);
        outing.TimeElapsed = 20;
        Game.SaveNow();
        // The save holds 20 seconds, and the clock then runs on to 50.5 without another save. The
        // resumed outing must stand at 50, so the later time has to be stored apart from the save.
        outing.TimeElapsed = 50.5f;
        var after = AfterAStart()!;
        Assert.Equal(
            (50, outing.TournamentScore, outing.FishBucket.AllFish.Count, outing.GetTournamentFish().Count),
            (after.TimeElapsed, after.TournamentScore, after.FishBucket.AllFish.Count, after.GetTournamentFish().Count)
        );

        // A cast that is cut off costs the time of a recast, once, and no second line.
        var line = outing.Player.SelectedLine!.ID;
        var lines = Game.Inventory[line];
        outing.StartFishing(new(default, 1, CastDistance.OnTarget, CastDirection.OnLine, HotspotType.None, 20));
        Game.SaveNow();
        after = AfterAStart()!;
        // The cast was cut off at 50.5, and casting again after the start brings the price of one
        // recast: 50.5 + 5 = 55.5. The next recast costs 10, and only one line has gone from the
        // inventory.
        after.StartFishing(outing.LastCastResult!);
        Assert.Equal((55.5f, 10, lines - 1), (after.TimeElapsed, after.RecastDuration(), after.SaveGame!.Inventory[line]));
        after.EndFishing(GameFishingEndReason.ReeledIn);
        // Reeling in settles the cast, so another start stands at 55. It would be 60 if the
        // interrupted cast were charged again.
        Assert.Equal(55, AfterAStart()!.TimeElapsed);

        // The standings are still on their way when the score counts.
        outing.SubmitScore(null);
        World.Step(10);
        // Once the score counts there is nothing to resume, even with the standings unanswered;
        // otherwise a restart would allow the same entry to be played on.
        Assert.Null(AfterAStart());

        // Somebody else at this computer has a clock of their own.
        var other = SaveGame.CreateNew();
        other.GameData.TeamPlay.PayEntryFee(sprint.TournamentID);
        other.GameData.TeamPlay.StartTournamentGame(sprint.TournamentID);
        Assert.Equal(0, new TournamentGame(other, Lake, Lake.GetLocations()[0], Now, sprint).TimeElapsed);

        // Plays a start of the program: reads the record file from disk and resumes from that
        // alone, so nothing from the game in memory can help. Null means that no outing is under
        // way.
        TournamentGame? AfterAStart()
        {
            SaveRecords.Read(File.ReadAllText(RecordFile), out SaveGame? stored);
            return TournamentGame.Resume(stored!, sprint);
        }
    }

    /// <summary>
    /// The map is opened in time and the clock jumps an hour past the end afterwards, so Go Fish
    /// must check the time anew. With an outing under way its score can still be handed in; without
    /// one the player only learns that it is too late. Both ways end at the final standings.
    /// </summary>
    [Theory]
    [InlineData(false, "Too late")]
    [InlineData(true, "Time's up!")]
    public void A_map_that_stayed_open_past_the_end_tells_so_and_begins_no_outing(bool isUnderWay, string told)
    {
        var outing = Enter();
        Catch(outing, .5f);
        if (!isUnderWay)
            outing.SubmitScore(null);
        World.Step(10);
        Open(LakeMapController.Request(Lake, Now, null, sprint, isUnderWay ? outing : null));
        Now = sprint.EndDate.AddHours(1);
        Press("Go Fish");
        See(told);
        if (isUnderWay)
            Press("Submit");
        Press("OK");
        Until(static () => Scenes.FindAll<GlobeMapController>().Any());
        See("The tournament is over!");
    }

    /// <summary>
    /// The client last heard of the tournament while it was running. Opening the chest must make it
    /// ask again, as Go there may no longer show and one award must be counted, a minute after the
    /// end or ten hours.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(600)]
    public void The_chest_has_the_result_of_a_tournament_that_has_ended_since_the_last_news_of_it(int minutes)
    {
        OpenChest(sprint.EndDate.AddMinutes(minutes));
        Play("expect-not \"Go there\"");
        Assert.Equal("1", ClaimDialog.Current!.AwardCountLabel.Value);
    }

    [Theory]
    [InlineData(NetworkCondition.Ok)]
    [InlineData(NetworkCondition.Slow)]
    [InlineData(NetworkCondition.Down)]
    public void The_result_of_a_tournament_comes_into_the_open_chest(NetworkCondition network)
    {
        // Opens 8 seconds before the end, so that the waits below carry the clock across it while
        // the chest stays open.
        OpenChest(sprint.EndDate.AddSeconds(-8), isNetworkSlow: network == NetworkCondition.Slow);
        Play("expect \"Go there\"");
        if (network == NetworkCondition.Down)
        {
            // The network is gone at the moment of the end, so the first request for the result
            // fails. The chest has to try again after the network returns, without being opened
            // anew.
            Network.Condition = network;
            Play("wait 10");
            Network.Condition = NetworkCondition.Ok;
            Play("wait 20");
        }
        Play("wait 10", "expect-not \"Go there\"");
        Assert.Equal("1", ClaimDialog.Current!.AwardCountLabel.Value);
    }

    /// <summary>Submits a score, and opens the chest at a time after that. On a slow network it opens before there is news.</summary>
    void OpenChest(DateTime time, bool isNetworkSlow = false)
    {
        var outing = Enter();
        Catch(outing, .5f);
        // The score goes in one minute before the end, and the steps after it let the answer
        // arrive. Only then is the clock moved to the wanted time.
        Now = sprint.EndDate.AddMinutes(-1);
        outing.SubmitScore(null);
        World.Step(10);
        if (isNetworkSlow)
        {
            (Network.Condition, Network.SlowLatency) = (NetworkCondition.Slow, 1);
            // Reloading the save drops what the client has learned about the tournament, so on the
            // slow network the chest has to open before an answer is there.
            Manager.ForceReloadSaveData();
        }
        Open(MainMenuController.Request());
        Now = time;
        ClaimDialog.ShowRewards(Scenes.FindAll<MainMenuController>().Single());
        See(sprint.Title);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void Who_comes_back_without_time_left_is_asked_for_the_score_and_not_sent_fishing(float secondsLeft, bool isAsked)
    {
        var outing = Enter();
        Catch(outing, .5f);
        // Leaves exactly secondsLeft on the clock. With 0 the map must show the panel with Submit
        // at once, and with a single second it must not.
        outing.TimeElapsed += outing.TimeRemaining - secondsLeft;
        Open(LakeMapController.Request(Lake, Now, null, sprint, outing));
        Play($"{(isAsked ? "expect" : "expect-not")} Submit");
    }

    [Fact]
    public void The_standings_show_within_five_minutes_who_has_overtaken_and_a_far_place_after_the_first_fifty()
    {
        var outing = Enter();
        Catch(outing, .5f);
        outing.SubmitScore(null);
        World.Step(10);
        // The standings before anybody else enters: places 1 to 50, with prizes for the first
        // five.
        var before = Lines();
        Assert.Equal(Enumerable.Range(1, 50), before.Select(line => line.Place));
        Assert.Equal([1, 2, 3, 4, 5], before.Where(line => line.Prize != null).Select(line => line.Place));
        // Each rival needs a session, a key and a registration of their own, or the server would
        // take them for one player. Their scores are one point above the player's, so all 60 end
        // up ahead.
        for (var other = 0; other < 60; other++)
        {
            var session = new TeamPlaySession("halvik") { LocalPlayer = { Name = $"Other {other}" } };
            session.TournamentFactory = new HalvikTournamentFactory(session);
            session.LocalPlayer.Register($"key {other}", null);
            Fetch(session).Join(null, (_, joined) => joined!.SubmitScore(outing.TournamentScore + 1, 1, null));
        }
        World.Step(10);
        // The rivals' scores have reached the server by now, yet the lines must stay as they were
        // until five minutes have gone by.
        Assert.Equal(before, Lines());

        Now += TimeSpan.FromMinutes(5);
        // Index 50 is the line after the first fifty. It must be the player's own, with the true
        // place: behind 60 rivals that is 61 or later, and without a prize.
        var own = Lines()[50];
        Assert.True(own is { IsLocalPlayer: true, Place: > 60, Prize: null });
        TournamentStandingsDialog.Show(sprint, forGameOver: false, null);
        See($"{own.Place}.");

        // Asks through sprint, as the dialog's player would, and waits for the answer. The lines
        // are built from it by the same method that the screens' standings type offers.
        List<StandingsLine> Lines()
        {
            List<StandingsLine>? lines = null;
            sprint.GetTopPlayersScores((_, _, list) => lines = StandingsLine.List(sprint, list!.Scores));
            Until(() => lines != null);
            return lines!;
        }
    }

    /// <summary>
    /// The form complains about one missing thing at a time: name, then email, then country. The
    /// first address typed is refused with the same words as an empty one.
    /// </summary>
    [Fact]
    public void The_contact_form_asks_for_what_is_missing_is_stored_and_remembered()
    {
        Enter();
        var submitted = 0;
        TournamentSubmissionDialog.Show(Game, sprint, () => submitted++);
        See("If you win");
        Press("Submit");
        See("Name Missing");
        Play("press OK", "wait .5", "type Björn", "wait .1", "press Email", "type b@lake.fishing", "wait .1", "press Submit");
        See("Email Missing");
        // After OK the typing goes straight to the field that was complained about, without a
        // press on it, and replaces what stood there.
        Play("press OK", "wait .5", "type b@lake.no", "wait .1", "press Submit");
        See("Country Missing");
        Press("OK", "Country", "Canada", "Submit");
        See("cannot ship");
        Press("OK");
        // The notice about shipping to the chosen country does not stop the form: once it is
        // answered, the contact has been submitted, and only once.
        Assert.Equal(1, submitted);
        var stored = server.Transact(() => server.Database.Query($"SELECT contact FROM prize_contacts", row => row.GetString(0)).Single());
        Assert.Contains("\"emailAddress\":\"b@lake.no\"", stored);

        // Shown again without a tournament or a callback, the form must fill itself in from what
        // was entered before.
        TournamentSubmissionDialog.Show(Game);
        See("Canada");
        Assert.Equal("Björn", Scenes.FindAll<TournamentSubmissionDialog>().Single().InputName.Value);
    }

    /// <summary>
    /// Each case breaks just one of the two conditions, the signature or the entry, so the 403 in
    /// both shows that neither check stands in for the other.
    /// </summary>
    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void The_server_takes_a_contact_only_signed_and_for_an_entry(bool isSigned, bool hasEntered)
    {
        Enter();
        var player = PrizeRecord.PlayerPrefix + Game.TeamPlay.PlayerKey;
        var record = new ObjectDictionary
        {
            ["eventID"] = PrizeRecord.EventPrefix + (hasEntered ? sprint.TournamentID : 5),
            ["playerID"] = player,
        };
        using var request = new NetworkRequest(
            ServerSettings.Address + PrizeRecord.Path,
            System.Text.Encoding.ASCII.GetBytes(record.ToJson())
        )
        {
            Headers = { [PrizeRecord.AuthHeader] = PrizeRecord.Sign(isSigned ? player : "") },
        }.Send();
        Until(() => request.IsDone);
        Assert.Equal(403, request.Status);
    }
}
