/*
 * Checks the game's own ads from the request to the closing: which ad comes next, what is left
 * without a network, and how banners and interstitials behave on screen. ShowNext runs one ad
 * through its whole course and gives back its name or error, so the tests can compare sequences.
 * The adapters are driven as their callers would drive them, and the result is read from the
 * scene.
 */
using System.Numerics;
using Halvik.Tests.Mail;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Tests.News;

public sealed class HouseAdTests : MailTest
{
    public HouseAdTests() => Begin();

    /// <summary>
    /// Serves as a restart within a test too. The bucket is set after each SwitchOn, so that the
    /// ads' bundles are looked for in the right place.
    /// </summary>
    void Begin()
    {
        SwitchOn();
        RemoteBundleManager.Instance.DefaultBucket = "halvik";
    }

    /// <summary>Shows the next ad and returns its name, or the error.</summary>
    static string? ShowNext(string list = "house")
    {
        var ad = new MortvaleAd(list, refreshAutomatically: true);
        MortvaleAd.AdLoadEventArgs? result = null;
        ad.AdLoadSucceeded += loaded => result = loaded;
        ad.AdLoadFailed += failed => result = failed;
        ad.RequestAd();
        Until(() => result != null);
        // Both events land in result, so the end of the wait does not tell success from failure.
        // An ad without a current name has failed, and the event then holds the reason.
        if (ad.CurrentAd is not { } name)
            return result!.Error;
        ad.Show(Vector2.Zero, 0, null, null);
        ad.CloseAd();
        return name;
    }

    [Fact]
    public void Ads_take_turns_by_their_conditions_and_offline_only_kept_ones_show()
    {
        Network.Condition = NetworkCondition.Down;
        Assert.StartsWith("Failed to request content list", ShowNext());
        Network.Condition = NetworkCondition.Ok;
        // At the first level only one ad meets its conditions, so it follows itself. The two calls
        // run from left to right, which makes the array the order of showing.
        Assert.Equal(["ad_crankbait", "ad_crankbait"], new[] { ShowNext(), ShowNext() }.AsEnumerable());

        Begin();
        Game.Prestor.SetLevel(2);
        Network.Condition = NetworkCondition.Down;
        // At level 2 the pike may show as well, but it has not been shown yet and is not kept.
        // Offline the turn therefore falls to the crankbait.
        Assert.Equal("ad_crankbait", ShowNext());
        Network.Condition = NetworkCondition.Ok;
        Assert.Equal(["ad_pike", "ad_crankbait"], new[] { ShowNext(), ShowNext() }.AsEnumerable());
    }

    [Fact]
    public void A_list_name_stays_in_its_folder()
    {
        Assert.Equal(MortvaleAd.NoInventory, ShowNext("../../up"));
        // Each of the six characters in "../../" becomes an underscore, so the list is stored
        // inside the folder and not above it.
        Assert.Equal("______up.json", Path.GetFileName(Assert.Single(Directory.GetFiles(DataFolder.File("MortvaleAds")))));
    }

    [Fact]
    public void A_banner_comes_back_after_it_was_hidden_and_goes_when_it_is_unloaded()
    {
        var adapter = new MortvaleBannerAdapter(new() { ["adPoint"] = "house" }, null);
        adapter.Ad.RequestAd();
        Until(() => adapter.AdReady);
        adapter.InstallAdToScreen(0, -1, -1);
        var banner = Scenes.FindAll<MortvaleAdDisplayer>().Single();
        adapter.UpdateViewOnScreen(false);
        Assert.False(banner.IsRunning);
        adapter.UpdateViewOnScreen(true);
        Assert.True(banner.IsRunning);
        adapter.DoUnloadAd();
        Pass(1);
        Assert.False(banner.Exists());
    }

    [Fact]
    public void An_interstitial_holds_its_caller_until_it_is_closed()
    {
        var adapter = new MortvaleInterstitialAdapter(new() { ["adPoint"] = "house" }, null);
        adapter.Ad.RequestAd();
        Until(() => adapter.AdReady);
        var done = 0;
        // Counting the calls, rather than noting that one came, also catches a caller that is
        // released twice.
        adapter.DoShowInterstitial(() => done++);
        Pass(1);
        Assert.Equal(0, done);
        Scenes.FindAll<MortvaleAdDisplayer>().Single().Close();
        Pass(1);
        Assert.Equal(1, done);
        // The hold on the game's time has to go with the ad, or play would stay stopped.
        Assert.Empty(Scenes.FindAll<GameTimeHold>());
    }
}
