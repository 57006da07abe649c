/*
 * Tests how an ad point works through its configurations: the order in which it asks the networks,
 * its retries, late answers and the refreshing of banners. The fake adapters fail, stay silent or
 * load as told and record each load with its second, so most tests compare `Tried` or `Loads` with
 * an expected course.
 */
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Tests.Ads;

public class WaterfallTests : AdTest
{
    /// <summary>
    /// With `weightsAreOrder` the highest frequency is asked first, which makes the order
    /// predictable; otherwise the weights only set the odds.
    /// </summary>
    void InOrder(string configs) => Configure($"{{'p': {{'settings': {{'weightsAreOrder': true}}, 'configs': {configs}}}}}");

    /// <summary>
    /// A missing or unreadable frequency gets a default between 50 and 300: A without one comes
    /// after B with 300, and B with 'often' comes before A with '50'. Zero and negative values drop
    /// the entry, as do unknown types and entries that are no objects. A list in place of the
    /// object yields nothing.
    /// </summary>
    [Theory]
    [InlineData("{'1': {'type': 'A'}, '2': {'type': 'B', 'frequency': 300}, '3': {'type': 'C', 'frequency': 0}}", "BA")]
    [InlineData(
        "{'1': {'type': 'A', 'frequency': '50'}, '2': {'type': 'B', 'frequency': 'often'}, '3': {'type': 'C', 'frequency': -1}}",
        "BA"
    )]
    [InlineData("{'1': {'type': 'Unknown', 'frequency': 900}, '2': 7, '3': {}, '4': null, '5': {'type': 'C'}}", "C")]
    [InlineData("['A']", "")]
    public void A_pass_tries_every_usable_configuration_once(string configs, string tried)
    {
        Failing = "ABC";
        InOrder(configs);
        Ads.EnsureInterstitialLoading("p");
        Pass(5);
        Assert.Equal(tried, Tried);
    }

    [Fact]
    public void Weights_decide_who_is_asked_first()
    {
        Failing = "AB";
        // The weights add up to 2.8 billion, more than an `int` holds, so the sum must not be kept
        // in one.
        Configure("{'p': {'configs': {'1': {'type': 'A', 'frequency': 2100000000}, '2': {'type': 'B', 'frequency': 700000000}}}}");
        for (var pass = 0; pass < 400; pass++)
        {
            Ads.EnsureInterstitialLoading("p");
            World.Step();
        }
        // Both fail, so each pass makes two loads and a chunk of two is one pass. A should lead in
        // 2100/2800 = 3/4 of 400 passes, about 300; the range leaves some three standard
        // deviations for chance.
        Assert.InRange(Tried.Chunk(2).Count(static pass => pass is ['A', 'B']), 270, 330);
    }

    [Fact]
    public void Networks_that_can_never_work_are_dropped_for_good()
    {
        Failing = "A";
        InOrder("{'1': {'type': 'A'}, '2': {'type': 'AmazonInterstitial'}, '3': {'type': 'AdMob'}, '4': {'type': 'AdMobInterstitial'}}");
        Ads.EnsureInterstitialLoading("p");
        // A stays in the list although its load failed: a failed load is no reason to drop a
        // configuration.
        Assert.Equal(["A"], Ads.GetAdPointStatus("p")!.Configurations);
    }

    [Fact]
    public void Retries_wait_longer_and_longer_in_real_time_and_begin_anew_after_a_resume()
    {
        (Failing, Clock.TimeScale) = ("A", 0);
        InOrder("{'1': {'type': 'A'}}");
        Ads.EnsureInterstitialLoading("p");
        Pass(3100);
        // The wait doubles from 10 s to 640 s and is then held at 900 instead of 1280. Time scale
        // 0 stops game time, so these waits can only be in real time.
        Assert.Equal([10, 20, 40, 80, 160, 320, 640, 900, 900], Loads.Zip(Loads.Skip(1), static (a, b) => b.Second - a.Second));
        App.SetPaused(true);
        Pass(1000);
        App.SetPaused(false);
        Pass(11);
        // The waits add up to 3070, and the next load would be due at 3970. That falls in the
        // pause, from 3100 to 4100, and is left out. The resume starts again with the shortest
        // wait: 4100 + 10 = 4110.
        Assert.Equal([3070, 4110], Loads.TakeLast(2).Select(static load => load.Second));
    }

    [Fact]
    public void An_ad_that_comes_after_its_time_limit_is_kept_for_the_next_pass()
    {
        (Silent, Failing) = ("A", "B");
        InOrder("{'1': {'type': 'A', 'frequency': 200, 'disconnectedTimeout': 5}, '2': {'type': 'B'}}");
        Ads.EnsureInterstitialLoading("p");
        Pass(6);
        Adapters['A'].Deliver();
        // A ran out of time at second 5 and B failed, so that pass is over and the late ad does
        // not count yet. The retry 10 s later finds it loaded, which is why `Loads` gains no third
        // entry.
        Assert.False(Ads.IsInterstitialReady("p"));
        Pass(10);
        Assert.True(Ads.IsInterstitialReady("p"));
        Assert.Equal([('A', 0), ('B', 5)], Loads);
    }

    [Fact]
    public void A_point_takes_a_late_configuration_and_keeps_it()
    {
        Ads.EnsureInterstitialLoading("p");
        Pass(1);
        InOrder("{'1': {'type': 'A'}}");
        Assert.True(Ads.IsInterstitialReady("p"));
        InOrder("{'1': {'type': 'B'}}");
        // The point settled on its configuration when it first got one, so the later change to B
        // does not reach it.
        Assert.Equal(["A"], Ads.GetAdPointStatus("p")!.Configurations);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_load_that_is_asked_for_during_a_show_follows_the_close_even_a_lost_one(bool reportsClose)
    {
        InOrder("{'1': {'type': 'A'}}");
        Ads.ShowInterstitial("p", skipTimer: true);
        Ads.EnsureInterstitialLoading("p");
        Pass(2);
        Assert.Equal("A", Tried);
        if (reportsClose)
            Adapters['A'].Close();
        // Returning to the app stands in for a close that was never reported. It also happens
        // after a reported close, where it must not cause a third load.
        App.SetPaused(true);
        App.SetPaused(false);
        Pass(1);
        Assert.Equal("AA", Tried);
    }

    [Theory]
    [InlineData("No FILL today", AdLoadFailureType.NotFilled)]
    [InlineData("Internal error", AdLoadFailureType.MiscFail)]
    public void The_word_fill_means_that_there_was_nothing_to_show(string message, AdLoadFailureType type) =>
        Assert.Equal(type, AdAdapter.ClassifyFailure(message));

    [Fact]
    public void A_banner_makes_way_for_interstitials_and_is_renewed_only_while_it_is_seen()
    {
        Banner banner = null!;
        Ads.Adapters.Register("Banner", (config, _) => banner = new(config));
        // A has the higher frequency but is no banner adapter, so the banner point has to pass it
        // over.
        Configure(
            """
            {'p': {'configs': {'1': {'type': 'A'}}},
             'b': {'settings': {'refreshInterval': 30}, 'configs': {'1': {'type': 'A', 'frequency': 900}, '2': {'type': 'Banner'}}}}
            """
        );
        var point = Ads.GetBannerAdPoint("b", -1, -1);
        Assert.Equal((false, 1), banner.State);
        point.SetViewOnScreen(true);
        Pass(35);
        // The interval of 30 s accounts for only one further load in 35 s; the other comes from
        // the banner being put on screen.
        Assert.Equal((true, 3), banner.State);
        Ads.ShowInterstitial("p", skipTimer: true);
        Pass(100);
        // The 100 s under the interstitial would have room for three refreshes, yet the count
        // stays at 3 while the banner is hidden.
        Assert.Equal((false, 3), banner.State);
        Adapters['A'].Close();
        Pass(1);
        Assert.Equal((true, 4), banner.State);
    }

    sealed class Banner(ObjectDictionary config) : BannerAdAdapter(config)
    {
        public (bool IsSeen, int Loads) State;

        public override string Type => "Banner";

        protected override void LoadAd(int width, int height)
        {
            State.Loads++;
            LoadedAd();
        }

        /// <summary>
        /// Goes through `LoadAd` so that first loads and refreshes share one count.
        /// </summary>
        protected override void LoadFreshBannerAd(int width, int height) => LoadAd(width, height);

        protected override void UnloadAd() => State.IsSeen = false;

        public override void InstallAdToScreen(int alignment, int width, int height) => State.IsSeen = true;

        public override void UpdateViewOnScreen(bool onScreen) => State.IsSeen = onScreen;
    }
}
