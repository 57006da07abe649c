/*
 * Loads and shows a full-screen advertisement and translates its events into the reports of the
 * base adapter. The first load that has both an ad unit and a network takes the ad object and
 * subscribes to it; later loads reuse that object. Opening, reward and close count as this
 * adapter's own only while `IsShowing` holds.
 */
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// Connects the waterfall to one full-screen advertisement of the network behind `AdDoors`. The configuration's "key" is the ad unit.
/// </summary>
abstract class AdMobAdapter(ObjectDictionary configuration) : InterstitialAdAdapter(configuration)
{
    /// <summary>
    /// "keyAndroid" wins over "key".
    /// </summary>
    readonly string? adUnitID = GetConfigValue(configuration, "key", null);
    IFullScreenAd? ad;

    public override string AdNetwork => ad?.NetworkName ?? "admob";
    protected override bool AlwaysReportsClose => true;

    protected abstract IFullScreenAd TakeFrom(IAdNetwork network);

    protected virtual AdRequestBuilder CreateRequest() => ConsentManager.Instance.CreateAdRequestBuilder();

    protected override void LoadAd()
    {
        // Both failures pass `dontRetry` as true, unlike a failure the network reports.
        if (string.IsNullOrEmpty(adUnitID))
            FailedToLoadAd("No Ad Unit ID provided", true, AdLoadFailureType.MiscFail);
        else if (AdDoors.Network is not { } network)
            FailedToLoadAd("There is no ad network.", true, AdLoadFailureType.AdditionalFail);
        else
            (ad ??= Connect(TakeFrom(network))).Load(CreateRequest(), adUnitID);
    }

    /// <summary>
    /// Runs once per adapter, through `??=`; subscribing again would report every event twice.
    /// </summary>
    IFullScreenAd Connect(IFullScreenAd source)
    {
        source.Loaded += LoadedAd;
        source.FailedToLoad += message => FailedToLoadAd(message, false, ClassifyFailure(message));
        source.Opening += Opened;
        source.Rewarded += Rewarded;
        source.Closed += Closed;
        return source;
    }

    protected override void ShowInterstitial()
    {
        WillShowModalView();
        // An advertisement no longer loaded will send no close event, so `Closed` is called
        // directly to end the show.
        if (ad is { IsLoaded: true })
            ad.Show();
        else
            Closed();
    }

    // The rewarded video is shared with the game's own loader, whose shows are heard here too.

    void Opened()
    {
        // An opening outside this adapter's show has used up the advertisement it held.
        if (IsShowing)
            DidShowModalView();
        else if (AdReady)
            AdExpired();
    }

    void Rewarded(AdReward? reward)
    {
        if (IsShowing)
            IncentivizedActionCompleted(ParseReward(reward));
    }

    void Closed()
    {
        if (!IsShowing)
            return;
        WillHideModalView();
        DidHideModalView();
    }

    /// <summary>
    /// A null or negative reward gives null, yet the action still counts as completed. An amount of
    /// 0 is parsed.
    /// </summary>
    static AwardData? ParseReward(AdReward? reward) =>
        reward is { Amount: >= 0 } ? AwardDataParser.Instance.ConstructFromDictionary(new() { [reward.Type] = reward.Amount }, null) : null;
}

sealed class AdMobInterstitialAdapter(ObjectDictionary configuration) : AdMobAdapter(configuration)
{
    public override string Type => "AdMobInterstitial";

    protected override IFullScreenAd TakeFrom(IAdNetwork network) => network.CreateInterstitial();

    protected override AdRequestBuilder CreateRequest() =>
        AdDoors.TestDeviceIDs.Aggregate(base.CreateRequest(), static (request, id) => request.AddTestDevice(id));
}

sealed class AdMobVideoAdapter(ObjectDictionary configuration) : AdMobAdapter(configuration)
{
    public override string Type => AdMobVideoLoader.AdType;

    protected override IFullScreenAd TakeFrom(IAdNetwork network) => network.RewardedVideo;
}
