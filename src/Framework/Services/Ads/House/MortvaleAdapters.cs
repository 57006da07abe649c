/*
 * Lets house ads be loaded and shown through the common adapter classes, as banners or as
 * full-screen ads. Each adapter owns one `MortvaleAd` made by `MakeLoader`; a load goes out
 * through `RequestAd` and comes back as a call to `LoadedAd` or `FailedToLoadAd`. The interstitial
 * also passes on the show, close and click events of its ad, so closing the ad is what ends the
 * show.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Vantor.Orvane;

static class MortvaleAdapters
{
    /// <summary>Makes the loader for the list that the configuration names, else for that of the ad point.</summary>
    public static MortvaleAd MakeLoader(string? listName, AdPoint? adPoint, Action loaded, Action<object?, bool, AdLoadFailureType> failed)
    {
        // An empty list name counts like a missing one. Automatic refresh makes the constructor
        // start fetching the list, and each later request fetches it again before choosing.
        var ad = new MortvaleAd(listName is { Length: > 0 } ? listName : adPoint?.AdPointName ?? "", refreshAutomatically: true);
        ad.AdLoadSucceeded += _ => loaded();
        // An empty inventory arrives here with `LoadSuccessful` true, yet an adapter without an ad
        // has failed, so the error text is compared to tell it from real failures.
        ad.AdLoadFailed += result =>
            failed(result.Error, false, result.Error == MortvaleAd.NoInventory ? AdLoadFailureType.NotFilled : AdLoadFailureType.MiscFail);
        return ad;
    }
}

/// <summary>Shows house ads as banners.</summary>
public sealed class MortvaleBannerAdapter : BannerAdAdapter
{
    public const string TypeName = "MortvaleAd";

    public MortvaleBannerAdapter(ObjectDictionary config, AdPoint? adPoint)
        : base(config) =>
        Ad = MortvaleAdapters.MakeLoader(GetConfigValue(config, MortvaleAd.AdPointKey, null), adPoint, LoadedAd, FailedToLoadAd);

    public static string? ObjectLayer { get; set; }

    public MortvaleAd Ad { get; }
    public override string Type => TypeName;
    public override string? AdContentName => Ad.CurrentAd;
    public override int AdContentID => Ad.CurrentAdID;

    protected override void LoadAd(int maxBannerWidth, int maxBannerHeight) => Ad.RequestAd();

    protected override void LoadFreshBannerAd(int maxBannerWidth, int maxBannerHeight) => Ad.RequestAd();

    protected override void UnloadAd() => Ad.UnloadAd();

    public override void InstallAdToScreen(int adAlignment, int maxBannerWidth, int maxBannerHeight) => UpdateViewOnScreen(true);

    public override void UpdateViewOnScreen(bool viewOnScreen)
    {
        // `Show` throws when no ad is loaded, so that case goes to `Hide`, which does nothing if
        // no ad was shown.
        if (viewOnScreen && Ad.CurrentAd != null)
            Ad.Show(Vector2.Zero, 0, ObjectLayer, null);
        else
            Ad.Hide();
    }
}

/// <summary>Shows house ads in front of everything, while the game stands still.</summary>
public sealed class MortvaleInterstitialAdapter : InterstitialAdAdapter
{
    public const string TypeName = "MortvaleAdInterstitial";

    static string? objectLayer;
    static SceneObject? adParent;

    SceneObject? cover;

    static MortvaleInterstitialAdapter() => FreshStart.Add(static () => SetupAdPoint(null, null));

    public MortvaleInterstitialAdapter(ObjectDictionary config, AdPoint? adPoint)
        : base(config)
    {
        Ad = MortvaleAdapters.MakeLoader(GetConfigValue(config, MortvaleAd.AdPointKey, null), adPoint, LoadedAd, FailedToLoadAd);
        Ad.WillShow += WillShowModalView;
        Ad.DidShow += DidShowModalView;
        Ad.WillClose += WillHideModalView;
        // `CloseAd` raises this after unloading, so the ad's object and bundle are already
        // released when the base class runs the caller's action.
        Ad.DidClose += DidHideModalView;
        Ad.AdClicked += _ => AdClicked();
    }

    public MortvaleAd Ad { get; }
    public override string Type => TypeName;
    public override AnalyticsAdCategory CurrentAdCategory => AnalyticsAdCategory.Promotional;
    public override string? AdContentName => Ad.CurrentAd;
    public override int AdContentID => Ad.CurrentAdID;
    /// <summary>
    /// Without this, a resume during a showing ad would count as its close: the cover would go and
    /// the caller's action would run too early.
    /// </summary>
    protected override bool AlwaysReportsClose => true;

    /// <summary>Sets the layer and the parent of all ads that are shown from now on.</summary>
    public static void SetupAdPoint(string? layer, SceneObject? parent) => (objectLayer, adParent) = (layer, parent);

    protected override void LoadAd() => Ad.RequestAd();

    /// <summary>
    /// The cover is built only when no parent is set; under a set parent, nothing here holds the
    /// game time or closes on escape.
    /// </summary>
    protected override void ShowInterstitial() =>
        Ad.Show(Vector2.Zero, 0, objectLayer, adParent.OrNull() ?? (cover = Scenes.Persistent.Add(BuildCover())));

    Canvas BuildCover() =>
        new(TypeName, MortvaleAd.Order)
        {
            IsAlwaysEnabled = true,
            Components = { new GameTimeHold(), new CloseOnEscape(Ad) },
            Children = { new Dimmer(.8f) },
        };

    protected override void DidHideModalView()
    {
        // The cover stays null if every show used a set parent. It goes before the base call,
        // which hands on the action that waits for the close.
        cover.OrNull()?.Destroy();
        base.DidHideModalView();
    }

    sealed class CloseOnEscape(MortvaleAd ad) : Component, ITakesEscape
    {
        public bool TakeEscape()
        {
            // This leads through `DidClose` to `DidHideModalView`, which destroys the cover that
            // carries this component.
            ad.CloseAd();
            return true;
        }
    }
}
