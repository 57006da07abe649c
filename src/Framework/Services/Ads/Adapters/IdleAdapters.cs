using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>A network that a configuration may name but that is not part of the game.</summary>
class UnavailableAdapter(ObjectDictionary configuration, string type, string reason) : AdAdapter(configuration)
{
    public override string Type => type;
    public override AnalyticsAdCategory CurrentAdCategory => AnalyticsAdCategory.Interstitial;

    private protected override void StartLoading(int maxBannerWidth, int maxBannerHeight) =>
        FailedToLoadAd(reason, true, AdLoadFailureType.AdditionalFail);
}

/// <summary>Connects a network that no configuration can name.</summary>
sealed class AmazonBannerAdapter(ObjectDictionary configuration)
    : UnavailableAdapter(configuration, "Amazon", "Amazon class was not found.")
{
    public override AnalyticsAdCategory CurrentAdCategory => AnalyticsAdCategory.Banner;
}

/// <summary>
/// An adapter that never answers, to try the time limits of the ad points. The factory knows such a type only once somebody has
/// registered it.
/// </summary>
public abstract class TestInterstitialAdapter(ObjectDictionary configuration) : InterstitialAdAdapter(configuration)
{
    protected override void LoadAd() { }

    protected override void ShowInterstitial() { }
}

public sealed class TestInterstitialOnePerAdPointAdapter(ObjectDictionary configuration) : TestInterstitialAdapter(configuration)
{
    public override string Type => "TestInterstitialOnePerAdPoint";
}

public sealed class TestInterstitialOnlyOneAdapter(ObjectDictionary configuration) : TestInterstitialAdapter(configuration)
{
    public override string Type => "TestInterstitialOnlyOne";
}
