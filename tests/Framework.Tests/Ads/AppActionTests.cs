/*
 * Covers app actions, texts such as "ShowInterstitial:p": how they are split into type and info,
 * and when a subscriber or a built-in default handles them.
 */
using Vantor.Orvane;

namespace Halvik.Tests.Ads;

public class AppActionTests : AdTest
{
    static AdvertisingEvents Events => AdvertisingEvents.Instance;

    /// <summary>
    /// Later colons stay in the info, as in the port of the address. After ";" the next character
    /// completes the separator, so with ";#" the value "p;1" stays whole. If no entry fits this
    /// platform, the info is kept unchanged.
    /// </summary>
    [Theory]
    [InlineData(null, null, null)]
    [InlineData("Rate", "Rate", "")]
    [InlineData("OpenURL:https://a.example:8/b", "OpenURL", "https://a.example:8/b")]
    [InlineData("Purchase:;|android=p1;|ios=p2", "Purchase", "p1")]
    [InlineData("Purchase:;#ios=p2;#android=p;1", "Purchase", "p;1")]
    [InlineData("Purchase:;|ios=a", "Purchase", ";|ios=a")]
    [InlineData("Purchase:;", "Purchase", ";")]
    public void The_first_colon_splits_and_this_platform_s_value_counts(string? action, string? type, string? info)
    {
        Events.ParseAdvertisingAction(action, out var foundType, out var foundInfo);
        Assert.Equal((type, info), (foundType, foundInfo));
    }

    [Theory]
    [InlineData("", false)]
    [InlineData("ViewShop:known", true)]
    [InlineData("ViewShop:other", false)]
    [InlineData("rate", false)]
    [InlineData("StartSupportRequest", true)]
    [InlineData("ShowInterstitial:rewarded", true)]
    public void Only_types_without_a_default_can_stay_unhandled(string action, bool handled)
    {
        // Makes the point a rewarded one, so the plain show below meets the wrong kind and must
        // still count as handled.
        Ads.EnsureIncentivizedInterstitialLoading("rewarded");
        Events.AppAction += static (_, e) => e.Handled = e.ActionInfo == "known";
        Assert.Equal(handled, Events.ActivateAdvertisingAction(this, action));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_subscriber_that_handles_an_action_suppresses_its_default(bool handles)
    {
        Events.ShowInterstitialAction += (_, e) => e.Handled = handles;
        Events.ActivateAdvertisingAction(this, "ShowInterstitial:p");
        // The default would have created the point, so a missing status proves that it did not
        // run.
        Assert.Equal(handles, Ads.GetAdPointStatus("p") == null);
    }
}
