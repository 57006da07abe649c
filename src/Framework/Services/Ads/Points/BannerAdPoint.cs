/*
 * Combines two conditions, the owner's wish and the permission that a full-screen advertisement
 * withdraws, into one applied state, `viewOnScreen`. Only when that state flips does
 * `UpdateViewOnScreen` tell the current adapter, ask for a fresh ad and reset the timer. The
 * refresh cycle runs from the timer to `RequestFreshAd`, and from there through `AdReady`, which
 * swaps adapters and starts the next wait.
 */
using Vantor.Analytics;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>A banner that stays while its owner wants it, makes way for full-screen advertisements and is renewed now and then.</summary>
public sealed class BannerAdPoint : AdPoint
{
    const int AdAlignment = 0;

    readonly int maxBannerWidth,
        maxBannerHeight;
    readonly AdTimer refreshTimer = new();

    /// <summary>The seconds after which a banner is renewed; 0 for never.</summary>
    float refreshInterval = 60;
    /// <summary>
    /// `visible` is the owner's wish, `allowViewOnScreen` the permission, and `viewOnScreen` what
    /// was last applied from both.
    /// </summary>
    bool visible,
        allowViewOnScreen = true,
        viewOnScreen;

    internal BannerAdPoint(AdManager manager, string adPointName, int maxWidth, int maxHeight)
        : base(manager, adPointName, defaultWeightsAreOrder: false)
    {
        (maxBannerWidth, maxBannerHeight) = (maxWidth, maxHeight);
        // `AdMobVideoLoader` posts these two notifications as well, so a rewarded video also hides
        // the banner.
        NotificationCenter.DefaultCenter.AddObserver(ModalChanged, AdAdapter.AdapterWillShowModalNotification);
        NotificationCenter.DefaultCenter.AddObserver(ModalChanged, AdAdapter.AdapterDidHideModalNotification);
    }

    BannerAdAdapter? Banner => (BannerAdAdapter?)CurrentAdapter;

    /// <summary>
    /// Returns the wish, so it stays true while a modal advertisement hides the banner.
    /// </summary>
    public bool GetViewOnScreen() => visible;

    public void SetViewOnScreen(bool onScreen)
    {
        visible = onScreen;
        UpdateViewOnScreen();
    }

    public void SetViewAllowedOnScreen(bool allow)
    {
        allowViewOnScreen = allow;
        UpdateViewOnScreen();
    }

    void ModalChanged(Notification note) => SetViewAllowedOnScreen(note.Name == AdAdapter.AdapterDidHideModalNotification);

    void UpdateViewOnScreen()
    {
        // With `visible` true, a modal turns the permission false: true differs from false, so the
        // state flips. If `visible` is false, the same modal changes nothing here.
        if (viewOnScreen == (visible && allowViewOnScreen))
            return;
        viewOnScreen = !viewOnScreen;
        Banner?.UpdateViewOnScreen(viewOnScreen);
        if (viewOnScreen && Banner != null)
            RequestFreshAd();
        RescheduleRefreshTimer();
    }

    void RescheduleRefreshTimer()
    {
        // The old wait is stopped first, so a hidden banner or an interval of 0 leaves no timer
        // running.
        refreshTimer.Stop();
        if (!(refreshInterval > 0 && viewOnScreen))
            return;
        Orvane.LogVerbose($"Scheduling autorefresh in {refreshInterval} seconds");
        refreshTimer.Start(
            refreshInterval,
            () =>
            {
                Orvane.LogVerbose("Refresh timer fired");
                RequestFreshAd();
            }
        );
    }

    private protected override bool CanShowAdsOf(AdAdapter adapter) => adapter is not InterstitialAdAdapter;

    private protected override void TellAdapterToLoad(AdAdapter adapter) => adapter.EnsureAdLoading(maxBannerWidth, maxBannerHeight);

    private protected override void TakeHeldAd(AdAdapter adapter) =>
        ((BannerAdAdapter)adapter).DoLoadFreshBannerAd(maxBannerWidth, maxBannerHeight);

    private protected override void FinishInitWithData(ObjectDictionary adPointInfo)
    {
        // The present value, 60 unless changed, is passed as the fallback.
        refreshInterval = adPointInfo.GetChildDictionary("settings").Get("refreshInterval", refreshInterval);
        base.FinishInitWithData(adPointInfo);
    }

    private protected override void AdReady(AdAdapter adapter)
    {
        Orvane.LogVerbose($"Adapter reports banner ad ready: {adapter}");
        // An adapter that is already current keeps its place on screen; only another one is
        // installed.
        if (adapter != CurrentAdapter)
        {
            var banner = (BannerAdAdapter)adapter;
            Banner?.DoUnloadAd();
            banner.InstallAdToScreen(AdAlignment, maxBannerWidth, maxBannerHeight);
            // Installing a banner shows it, so it must be hidden when nobody wants to see it yet.
            if (!viewOnScreen)
                banner.UpdateViewOnScreen(false);
        }
        base.AdReady(adapter);
        VantorAnalyticsEvents.AdDisplayed(this, CurrentAdCategory);
        // The wait counts anew from this moment, whatever was left of the last one.
        RescheduleRefreshTimer();
    }

    internal override void HandleOnApplicationPauseEvent(bool paused)
    {
        if (!paused)
        {
            // After a pause the full interval starts again, and only if the banner is on screen.
            RescheduleRefreshTimer();
        }
        else if (refreshTimer.IsRunning)
        {
            Orvane.LogVerbose("Canceling refresh timer.");
            refreshTimer.Stop();
        }
        base.HandleOnApplicationPauseEvent(paused);
    }
}
