using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>A source of banners. It stays ready while its banner is on the screen. Sizes are pixels, -1 for no limit.</summary>
public abstract class BannerAdAdapter(ObjectDictionary configuration) : AdAdapter(configuration)
{
    /// <summary>Loads since the last request; the second one is the source's own refresh.</summary>
    int adRefreshes;

    public override AnalyticsAdCategory CurrentAdCategory => AnalyticsAdCategory.Banner;

    protected abstract void LoadAd(int maxBannerWidth, int maxBannerHeight);
    protected abstract void UnloadAd();
    protected abstract void LoadFreshBannerAd(int maxBannerWidth, int maxBannerHeight);
    public abstract void InstallAdToScreen(int adAlignment, int maxBannerWidth, int maxBannerHeight);
    public abstract void UpdateViewOnScreen(bool viewOnScreen);

    private protected sealed override void StartLoading(int maxBannerWidth, int maxBannerHeight) => LoadAd(maxBannerWidth, maxBannerHeight);

    protected override void LoadedAd()
    {
        adRefreshes++;
        base.LoadedAd();
    }

    public void DoLoadFreshBannerAd(int maxBannerWidth, int maxBannerHeight)
    {
        var hasRefreshedItself = adRefreshes >= 2;
        adRefreshes = 0;
        if (!hasRefreshedItself)
        {
            LoadFreshBannerAd(maxBannerWidth, maxBannerHeight);
            return;
        }
        Orvane.LogVerbose($"Skipping reload of ad ({this}) because it has already refreshed itself since the last refresh request");
        LoadedAd();
    }

    public void DoUnloadAd()
    {
        (adRefreshes, AdReady) = (0, false);
        UnloadAd();
    }
}
