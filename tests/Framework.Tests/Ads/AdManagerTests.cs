/*
 * Tests when the ad manager shows interstitials and how it answers rewarded requests. Each test
 * sets up points through `Configure`, lets time go by with `Pass` and plays the network's part
 * through the fake adapters. `Request` collects every answer in `results`, so answers that are
 * missing, doubled or sent to the wrong caller become visible.
 */
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Saving;
using static Vantor.Orvane.IncentivizedAdResult;

namespace Halvik.Tests.Ads;

public class AdManagerTests : AdTest
{
    /// <summary>
    /// Both points use type A, so a test can check what one point's ad does to the other.
    /// </summary>
    const string TwoPoints = "{'p': {'configs': {'1': {'type': 'A'}}}, 'q': {'configs': {'1': {'type': 'A'}}}}";
    const string AllIntervals = "{'firstTimeInterval': 100, 'startAppTimeInterval': 30, 'timeInterval': 200}";

    readonly List<(string Caller, IncentivizedAdResult Result)> results = [];

    void Request(string point, string caller = "") =>
        Ads.LoadAndShowIncentivizedInterstitial(CurrencyType.Premium, point, (result, _) => results.Add((caller, result)));

    /// <summary>Asks for an advertisement every second until one is shown, which it closes.</summary>
    int SecondsUntilShown()
    {
        var shows = Adapters['A'].Shows;
        for (var seconds = 1; seconds < 1000; seconds++)
        {
            Pass(1);
            var isDone = false;
            Ads.ShowInterstitial("p", () => isDone = true);
            // The callback comes at once exactly when nothing was shown; otherwise it has to wait
            // for the close.
            Assert.Equal(Adapters['A'].Shows == shows, isDone);
            if (isDone)
                continue;
            Adapters['A'].Close();
            return seconds;
        }
        return -1;
    }

    /// <summary>
    /// An ad appears in the first second past its interval, so 100 gives 101. Someone who has seen
    /// one before gets the start interval, 30. A point's own values go before the global ones: its
    /// -1 switches the first interval off, giving 31, and the text '45' counts as a number. Without
    /// values, 60 applies.
    /// </summary>
    [Theory]
    [InlineData(AllIntervals, "{}", false, 101, 201)]
    [InlineData(AllIntervals, "{}", true, 31, 201)]
    [InlineData(AllIntervals, "{'firstTimeInterval': -1, 'timeInterval': '45'}", false, 31, 46)]
    [InlineData("{'firstTimeInterval': 0}", "{}", false, 61, 61)]
    public void Interstitials_keep_their_distance(string global, string own, bool hasSeenOneBefore, int first, int second)
    {
        Preferences.SetInt("hasReceivedAdBefore", hasSeenOneBefore ? 1 : 0);
        Configure($"{{'p': {{'app': {own}, 'configs': {{'1': {{'type': 'A'}}}}}}}}", global);
        Ads.EnsureInterstitialLoading("p");
        // Operands are evaluated from left to right, so the first call measures the first
        // distance.
        Assert.Equal((first, second), (SecondsUntilShown(), SecondsUntilShown()));
    }

    [Fact]
    public void An_app_action_shows_a_loaded_interstitial_at_once_without_moving_the_spacing()
    {
        Configure(TwoPoints);
        Pass(20);
        AdvertisingEvents.Instance.ActivateAdvertisingAction(null, "ShowInterstitial:p");
        Assert.Equal(0, Adapters['A'].Shows);
        // The first action found nothing loaded and only set the load going; this one can show it.
        AdvertisingEvents.Instance.ActivateAdvertisingAction(null, "ShowInterstitial:p");
        Assert.Equal(1, Adapters['A'].Shows);
        Adapters['A'].Close();
        // 20 s had passed before, and 20 + 41 = 61, the usual first second past 60: the ad shown
        // by the action did not restart the wait.
        Assert.Equal(41, SecondsUntilShown());
    }

    [Theory]
    [InlineData(null)]
    [InlineData("{}")]
    [InlineData(TwoPoints)]
    public void A_rewarded_request_that_nobody_can_fill_hears_so_once_and_later(string? adPoints)
    {
        Failing = "A";
        if (adPoints != null)
            Configure(adPoints);
        Request("p");
        Assert.Empty(results);
        Pass(100);
        // Without a configuration, without the point or with failing networks, the answer comes
        // later and only once, never from within the request.
        Assert.Equal([("", ContentUnavailable)], results);
    }

    [Theory]
    [InlineData(true, Completed)]
    [InlineData(false, NotCompleted)]
    public void A_request_can_be_replaced_until_it_is_shown_and_is_paid_by_the_reward_alone(bool rewarded, IncentivizedAdResult result)
    {
        Configure(TwoPoints);
        Request("p", "first");
        Request("p", "second");
        Assert.Equal([("first", Canceled)], results);
        Pass(1);
        // Too late to have an effect, as the ad is already on show; the close alone decides the
        // result.
        Ads.CancelLoadAndShowIncentivizedInterstitial("p");
        Adapters['A'].Close(rewarded);
        Pass(1);
        Assert.Equal([("first", Canceled), ("second", result)], results);
    }

    [Fact]
    public void A_shared_adapter_pays_only_the_point_that_showed_it()
    {
        Configure(TwoPoints);
        Ads.EnsureIncentivizedInterstitialLoading("q");
        Request("p", "shown");
        Pass(1);
        // Keeps A from answering new loads, so the second request stays open and a payment to the
        // wrong point would show up in `results`.
        Silent = "A";
        Request("q", "waiting");
        Pass(1);
        Adapters['A'].Close(rewarded: true);
        Pass(1);
        Assert.Equal([("shown", Completed)], results);
    }

    [Fact]
    public void The_wrong_kind_of_point_is_refused_and_leaves_no_request_behind()
    {
        Configure(TwoPoints);
        Ads.EnsureInterstitialLoading("p");
        Assert.Throws<InvalidOperationException>(() => Request("p"));
        // A request left behind would now be answered with `Canceled`.
        Ads.CancelLoadAndShowIncentivizedInterstitial("p");
        Assert.Empty(results);
    }
}
