/*
 * Follows a rewarded video from AppIncentivizedVideoLoader through the local ad network to its
 * answer. Watch starts an attempt whose answer lands in `results`; a script then waits, presses
 * buttons or closes the film, and the list must hold the right answers in order. The ad mode
 * chosen at Launch, or changed later through Advertisers.Behavior, decides whether a film comes,
 * fails or is slow.
 */
using Halvik.Desktop;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Ui;
using static Vantor.Orvane.IncentivizedAdResult;

namespace Halvik.Tests.Ads;

public class RewardedVideoTests : AdsTest
{
    const string WatchToTheEnd = "wait-for 'Reward ready' 15 · press Close · wait 1";

    readonly List<IncentivizedAdResult> results = [];

    AppIncentivizedVideoLoader Watch()
    {
        var loader = new AppIncentivizedVideoLoader("freeGift", results.Add);
        loader.LoadVideo();
        return loader;
    }

    [Theory]
    [InlineData(AdMode.Film, "wait 7 · key Escape", NotCompleted)]
    [InlineData(AdMode.Film, "wait 8.1 · key Escape", Completed)]
    [InlineData(AdMode.Film, "wait 30 · expect-not 'Loading Video' · press Close", Completed)]
    [InlineData(AdMode.Ok, "wait .1", Completed)]
    [InlineData(AdMode.NoFill, "wait .1", ContentUnavailable)]
    [InlineData(AdMode.Error, "wait .1", ContentUnavailable)]
    [InlineData(AdMode.Cancel, "wait 20 · press Cancel", Canceled)]
    [InlineData(AdMode.Slow, "wait 3 · expect 'Loading Video' · " + WatchToTheEnd, Completed)]
    [InlineData(AdMode.Slow, "wait 3 · key Escape", Canceled)]
    public void Every_road_ends_in_one_answer_and_the_game_goes_on(AdMode mode, string steps, IncentivizedAdResult result)
    {
        Launch(mode);
        // Watch has already called LoadVideo, so this is a second call on the same loader, and it
        // must not lead to a second answer.
        Watch().LoadVideo();
        Assert.Empty(results);
        // The 20 seconds more would bring to light a late second answer or a film that opens
        // afterwards.
        Do(steps + " · wait 20");
        Assert.Equal([result], results);
        Assert.Null(Film);
        Assert.Null(MessageQueueManager.Instance.ActiveQueue);
        Assert.True(Clock.DeltaTime > 0);
    }

    [Fact]
    public void The_film_is_there_at_once_holds_the_game_and_pays_only_when_it_is_closed()
    {
        Launch();
        PointerRouter.IsEnabled = false;
        var time = Clock.TimePrecise;
        Watch();
        Assert.NotNull(Film);
        Do("wait 12");
        App.SetPaused(true);
        App.SetPaused(false);
        Do("wait 1");
        // Thirteen seconds of film have passed, with a pause and a resume between them, and the
        // game's own time has not moved.
        Assert.Equal(time, Clock.TimePrecise);
        Assert.Empty(results);
        Do(WatchToTheEnd);
        Assert.Equal([Completed], results);
    }

    [Fact]
    public void What_a_film_has_paid_for_outlasts_a_kill()
    {
        Launch();
        new AppIncentivizedVideoLoader("lakeLicense", () => Game.Inventory.AwardInGame("lure_SlateFin", 1)).LoadVideo();
        Do(WatchToTheEnd);
        // Looks into StoredGame and not into Game, so the lure must have been saved without any
        // further step of the test.
        Assert.Equal(1, StoredGame.Inventory["lure_SlateFin"]);
    }

    [Fact]
    public void One_film_pays_once_and_only_the_attempt_that_it_played_for()
    {
        Launch();
        var loader = Watch();
        // Two attempts overlap here and there is one film, so one of them is answered Canceled and
        // the other Completed.
        Watch();
        Do(WatchToTheEnd);
        loader.LoadVideo();
        Do("wait 1 · key Escape · wait 1");
        loader.LoadVideo();
        Do("wait 1");
        // The film plays on after its attempt was cancelled. Watching it to the end adds no
        // Completed to the list.
        loader.CancelLoad();
        Do(WatchToTheEnd);
        Assert.Equal([Canceled, Completed, NotCompleted, Canceled], results);
    }

    [Theory]
    [InlineData(7, "press 'Give up'", false, 7)]
    [InlineData(7, "key Escape", false, 7)]
    [InlineData(7, "press Pay", true, 2)]
    [InlineData(4, "press Pay · wait-for 'Sorry! Insufficient funds.' 1", false, 4)]
    [InlineData(7, "press 'Try again' · " + WatchToTheEnd, true, 7)]
    public void Without_a_video_the_player_may_try_again_pay_or_give_up(int pearls, string steps, bool isDue, int left)
    {
        Launch(AdMode.NoFill);
        // Empties the purse first, so that the balance is exactly the row's number. Paying costs
        // 5: 7 leaves 2, while 4 is too little and stays.
        Game.Currency.Premium.Spend(Pearls, "test");
        new AwardData().AddPremiumCurrency(pearls).ApplyAwards(Game, "test");
        var answers = new List<bool>();
        new AppIncentivizedVideoLoader("lakeLicense", answers.Add, Game).LoadVideo();
        Do("wait 1 · press 'Try again' · wait 1 · expect 'No video right now'");
        // Films are to be had only from here on, after two failures, so the last row gets its film
        // by trying again.
        Advertisers.Behavior = AdMode.Film;
        Do(steps + " · wait 1");
        Assert.Equal([isDue], answers);
        Assert.Equal(left, Pearls);
    }

    [Fact]
    public void A_licence_can_still_be_watched_for_after_a_film_that_was_closed_early()
    {
        Launch();
        Game.Tutorials.SkipTutorials();
        var lake = VeveduZoz.Instance.Lakes.Get("lakeMinnetonka")!;
        // Two seconds past the expiry, so the licence has to be earned anew.
        Now = Game.Lakes.ExpirationDateForLakeLicense(lake).AddSeconds(2);
        LoadScene(GlobeMapController.Request(lake, showLakeAsPoster: true));
        Do("wait 5 · press Watch · wait 3 · key Escape · wait 2 · press Watch · " + WatchToTheEnd);
        Assert.True(Game.Lakes.HasLicenseForLake(lake));
    }

    [Fact]
    public void A_film_that_comes_after_the_answer_does_not_open_by_itself()
    {
        Launch(AdMode.NoFill);
        Watch();
        Do("wait 1");
        Assert.Equal([ContentUnavailable], results);
        Advertisers.Behavior = AdMode.Film;
        Do("wait 60");
        // A film has been loaded in the meantime, but the attempt was already answered, so it
        // stays ready and unopened.
        Assert.True(AdMobVideoLoader.Instance!.Ready);
        Assert.Null(Film);
    }

    [Fact]
    public void Failed_loads_are_retried_more_and_more_slowly_and_at_once_after_a_resume()
    {
        Launch(AdMode.Error);
        // The 0 stands for the load begun during Launch, before anyone listened.
        var starts = new List<float> { 0 };
        AdMobVideoLoader.DidStartLoadAd += () => starts.Add(Clock.UnscaledTime);
        Do("wait 470");
        // The wait grows by 5 seconds up to 60. The gaps add up to 450 seconds and the next would
        // end at 510, so 470 seconds hold just these.
        Assert.Equal([5, 10, 15, 20, 25, 30, 35, 40, 45, 50, 55, 60, 60], starts.Zip(starts.Skip(1), static (a, b) => (int)(b - a)));
        App.SetPaused(true);
        App.SetPaused(false);
        // By the timetable the next load would be some 40 seconds away; the resume starts it at
        // once.
        Assert.True(AdMobVideoLoader.Instance!.Loading);
    }

    [Fact]
    public void After_six_different_films_there_is_none_until_the_hour_is_over()
    {
        Launch();
        var unseen = HouseFilm.All.ToList();
        for (var i = 0; i < HouseFilm.All.Count; i++)
        {
            Watch();
            Do("wait .1");
            // Exactly one unseen title must be on the screen. A film shown again would already be
            // gone from the list and give 0.
            Assert.Equal(1, unseen.RemoveAll(static film => Script.Find(film.Title) != null));
            Do(WatchToTheEnd);
        }
        Watch();
        Do("wait 1");
        Assert.Equal(ContentUnavailable, results[^1]);
        // Steps of a quarter second, 14,400 of them, make one hour.
        for (var i = 0; i < 3600 * 4; i++)
            World.Step(.25f);
        Watch();
        Assert.NotNull(Film);
    }

    [Fact]
    public void The_films_advertise_things_that_the_shop_has()
    {
        Launch();
        // The part of AppAction behind the colon is the id looked up in the store.
        Assert.All(HouseFilm.All, static film => Assert.NotNull(VeveduZoz.Instance.Store.Get(film.AppAction.Split(':')[1])));
    }

    [Fact]
    public void A_static_ad_runs_app_actions_and_cannot_be_closed_for_two_seconds()
    {
        Launch();
        var (actions, ends) = (new List<string>(), new List<DialogResult>());
        AdvertisingEvents.Instance.AppAction += (_, e) => actions.Add(e.ActionType);
        for (var i = 0; i < 2; i++)
            MessageQueueManager.Instance.SystemMessages.QueueMessage(
                new PrefabDialogMessage(StaticAdDialog.Template),
                end => ends.Add(end.Result)
            );
        // The button at .1 and Escape at 1.6 seconds both come too early. The next half second
        // passes the two-second mark, and Escape then ends the first ad and lets the second one
        // up.
        Do("wait .1 · press 'Thanks, Zaz' · wait 1.5 · key Escape");
        Assert.Empty(ends);
        Do("wait .5 · key Escape · wait .1 · press 'Visit the shop' · wait 2");
        Assert.Equal([DialogResult.Escape, DialogResult.Yes], ends);
        Assert.Equal(["ViewShop"], actions);
    }
}
