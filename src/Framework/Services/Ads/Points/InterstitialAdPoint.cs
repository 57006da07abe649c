using Vantor.Analytics;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// An interstitial ad point at one moment. The lists hold the types of its configurations, and of those left in this pass.
/// </summary>
public sealed record InterstitialAdPointStatus(
    string AdPointName,
    bool Incentivized,
    string? CurrentAdAdapter,
    string? LoadingAdAdapter,
    bool HasAd,
    IReadOnlyList<string>? Configurations,
    IReadOnlyList<string>? ValidConfigurations
);

/// <summary>
/// A place for a full-screen advertisement. A plain one picks networks by weight and retries by itself;
/// a rewarded one takes them in order and gives up after a pass, since a player is waiting.
/// </summary>
public sealed class InterstitialAdPoint : AdPoint
{
    bool isShowingInterstitial,
        loadNewInterstitialWhenDone;

    internal InterstitialAdPoint(AdManager manager, string adPointName, bool incentivized)
        : base(manager, adPointName, defaultWeightsAreOrder: incentivized) =>
        (Incentivized, RetryAdsAutomatically) = (incentivized, !incentivized);

    public bool Incentivized { get; }

    private protected override AnalyticsAdCategory CurrentAdCategory =>
        Incentivized ? AnalyticsAdCategory.Incentivized : base.CurrentAdCategory;

    public bool IsInterstitialAdReady() => CurrentAdapter is { AdReady: true } && !isShowingInterstitial;

    public InterstitialAdPointStatus GetStatus() =>
        new(AdPointName, Incentivized, AdType, LoadingAdapter?.Type, IsInterstitialAdReady(), ConfigurationTypes, ValidConfigurationTypes);

    /// <summary>Loads an advertisement, unless the point holds one. While one is shown, this waits for its end.</summary>
    public void RequestInterstitialAd()
    {
        loadNewInterstitialWhenDone = isShowingInterstitial;
        if (!isShowingInterstitial && !IsInterstitialAdReady())
            RequestFreshAd();
    }

    /// <summary>
    /// Shows the advertisement; false when there is none. `runWhenDone` runs after the close or, when there is none, in the
    /// next frame.
    /// </summary>
    public bool ShowInterstitialAd(Action? runWhenDone)
    {
        if (!IsInterstitialAdReady())
        {
            VantorAnalyticsEvents.AdNotDisplayed(this, Incentivized ? AnalyticsAdCategory.Incentivized : AnalyticsAdCategory.Interstitial);
            if (runWhenDone != null)
                ThreadingUtil.Instance.RunOnEngineMainThread(runWhenDone);
            return false;
        }
        isShowingInterstitial = true;
        VantorAnalyticsEvents.AdDisplayed(this, CurrentAdCategory);
        Orvane.LogVerbose($"Displaying interstitial ad of type {AdType}");
        ((InterstitialAdAdapter)CurrentAdapter!).DoShowInterstitial(runWhenDone);
        return true;
    }

    private protected override bool CanShowAdsOf(AdAdapter adapter) => adapter is not BannerAdAdapter;

    private protected override void TellAdapterToLoad(AdAdapter adapter) => adapter.EnsureAdLoading(-1, -1);

    private protected override void AdapterAdClicked(Notification note)
    {
        if (isShowingInterstitial)
            base.AdapterAdClicked(note);
    }

    private protected override void AdapterDidHideModal(Notification note)
    {
        base.AdapterDidHideModal(note);
        isShowingInterstitial = false;
        if (loadNewInterstitialWhenDone)
            RequestInterstitialAd();
    }
}
