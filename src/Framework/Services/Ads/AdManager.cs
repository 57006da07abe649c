using Vantor.Analytics;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// Shows advertisements by the name of their place, the ad point, and keeps plain interstitials apart in time.
/// The game's rewarded videos do not come through here: see `IncentivizedVideoLoader`. Main thread only.
/// </summary>
public sealed class AdManager
{
    const string HasReceivedAdBeforeKey = "hasReceivedAdBefore";

    /// <summary>The usual time between two interstitials, and other times, in seconds.</summary>
    const int DefaultInterval = 60,
        PreloadLead = 60,
        ShortestPreloadDelay = 10;

    static AdManager? instance;

    readonly Func<ObjectDictionary?> readConfiguration;
    readonly Dictionary<string, InterstitialAdPoint> interstitialPoints = [];
    readonly Dictionary<string, BannerAdPoint> bannerPoints = [];
    readonly Dictionary<string, IncentivizedAdInfo> incentivizedAdCallbacks = [];

    /// <summary>When the last interstitial was shown. Until the first one this is when the manager was created.</summary>
    double lastInterstitialDisplayedTime = Clock.UnscaledTimePrecise;
    bool hasDisplayedInterstitial;

    /// <summary>The pending request of a rewarded ad point.</summary>
    sealed class IncentivizedAdInfo(Action<IncentivizedAdResult, AwardData?> callback)
    {
        public Action<IncentivizedAdResult, AwardData?> Callback => callback;
        public bool Displayed { get; set; }
        public bool Completed { get; set; }
        public AwardData? ExtraReward { get; set; }
    }

    static AdManager() => FreshStart.Add(static () => instance = null);

    AdManager(Func<ObjectDictionary?> readConfiguration)
    {
        this.readConfiguration = readConfiguration;
        Zereze.Instance.OnPause += () => AllPoints.ForEach(static point => point.HandleOnApplicationPauseEvent(true));
        Zereze.Instance.OnResume += () => AllPoints.ForEach(static point => point.HandleOnApplicationPauseEvent(false));
        NotificationCenter.DefaultCenter.AddObserver(ConfigurationLoaded, Orvane.ConfigurationLoadedNotification);
    }

    /// <summary>
    /// The manager. Without a backend client it has no configuration, and answers every request without an advertisement.
    /// </summary>
    public static AdManager Instance => instance ??= new(ReadBackendConfiguration);

    public AdAdapterFactory Adapters { get; } = new();

    /// <summary>The backend's app configuration; null until it is there.</summary>
    internal ObjectDictionary? AppConfiguration => readConfiguration();

    List<AdPoint> AllPoints => [.. bannerPoints.Values, .. interstitialPoints.Values];

    /// <summary>Makes the manager. The configuration is the backend's unless another source is given.</summary>
    public static void Initialize(Func<ObjectDictionary?>? configuration = null) =>
        instance = new(configuration ?? ReadBackendConfiguration);

    static ObjectDictionary? ReadBackendConfiguration() => Orvane.Instance?.GetConfig();

    /// <summary>The game's own values of an ad point. Null without an app configuration.</summary>
    public static ObjectDictionary? GetConfigForAdPoint(string adPointName) =>
        Instance.AppConfiguration?.GetChildDictionary("adPoints", adPointName, "app");

    void ConfigurationLoaded(Notification note) =>
        ThreadingUtil.Instance.RunOnEngineMainThread(
            () => AllPoints.ForEach(static point => point.FinishLoading()),
            waitForCompletion: false
        );

    public void EnsureInterstitialLoading(string adPointName) => GetOrCreateInterstitialAdPoint(adPointName, incentivized: false);

    public void EnsureIncentivizedInterstitialLoading(string adPointName) =>
        GetOrCreateInterstitialAdPoint(adPointName, incentivized: true);

    public bool IsInterstitialReady(string adPointName) =>
        interstitialPoints.GetValueOrDefault(adPointName)?.IsInterstitialAdReady() ?? false;

    public InterstitialAdPointStatus? GetAdPointStatus(string adPointName) =>
        interstitialPoints.GetValueOrDefault(adPointName)?.GetStatus();

    /// <summary>The ad point of a banner. The sizes, in pixels or -1 for no limit, count only the first time.</summary>
    public BannerAdPoint GetBannerAdPoint(string adPointName, int maxBannerWidth, int maxBannerHeight)
    {
        if (bannerPoints.TryGetValue(adPointName, out var point))
            return point;
        point = bannerPoints[adPointName] = new BannerAdPoint(this, adPointName, maxBannerWidth, maxBannerHeight);
        point.FinishLoading();
        return point;
    }

    internal static int GetLastBuildNumber() => 2262;

    /// <summary>
    /// Makes the adapter of the first configuration of this type ahead of its need. A per-point adapter is made for that
    /// configuration's point.
    /// </summary>
    internal void ForceLoadAdapter(string type)
    {
        var adPoints = AppConfiguration.GetChildDictionary("adPoints");
        foreach (var name in adPoints.Keys)
        foreach (var configuration in adPoints.GetChildDictionary(name, "configs").Values.OfType<ObjectDictionary>())
            if (configuration.GetStringValue("type", null) == type)
            {
                Adapters.GetAdapter(null, type, configuration, name);
                return;
            }
    }

    public bool ShouldLoadSampleAds() => false;

    public bool IsAnyNetworkHandlingTouches() => false;

    /// <summary>
    /// Shows an interstitial. `runWhenDone` runs once: after the close, in the next frame when nothing is loaded, or inside
    /// this call when it is too soon. A show with `skipTimer` neither waits for the spacing nor moves it. `forceDisplay` has no
    /// effect.
    /// </summary>
    public void ShowInterstitial(string adPointName, Action? runWhenDone = null, bool forceDisplay = false, bool skipTimer = false)
    {
        var point = GetOrCreateInterstitialAdPoint(adPointName, incentivized: false);
        var now = Clock.UnscaledTimePrecise;
        if (!skipTimer && now - lastInterstitialDisplayedTime <= GetInterstitialAdTimeout(adPointName))
        {
            runWhenDone?.Invoke();
            return;
        }
        if (!point.ShowInterstitialAd(runWhenDone))
            return;
        if (!skipTimer)
            (lastInterstitialDisplayedTime, hasDisplayedInterstitial) = (now, true);
        Preferences.SetInt(HasReceivedAdBeforeKey, 1);
        new AdTimer().Start(
            Math.Max(GetInterstitialAdTimeout(adPointName) - PreloadLead, ShortestPreloadDelay),
            point.RequestInterstitialAd
        );
    }

    /// <summary>Seconds that must lie between the last counted interstitial and one at this point.</summary>
    int GetInterstitialAdTimeout(string adPointName)
    {
        const int absent = -1;
        var values = AppConfiguration.GetChildDictionary("app", "adInfo").MergeDictionary(GetConfigForAdPoint(adPointName));
        var seconds = absent;
        if (!hasDisplayedInterstitial && Preferences.GetInt(HasReceivedAdBeforeKey) == 0)
            seconds = values.Get("firstTimeInterval", absent);
        if (!hasDisplayedInterstitial && seconds == absent)
            seconds = values.Get("startAppTimeInterval", absent);
        if (seconds == absent)
            seconds = values.Get("timeInterval", absent);
        return seconds < 1 ? DefaultInterval : seconds;
    }

    /// <summary>
    /// Loads a rewarded advertisement and shows it. The callback gets one result. `Canceled` comes at once, when the request is
    /// withdrawn or replaced; all others in a later frame.
    /// </summary>
    public void LoadAndShowIncentivizedInterstitial(
        CurrencyType currency,
        string adPoint,
        Action<IncentivizedAdResult, AwardData?>? callback
    )
    {
        if (callback == null)
            return;
        RequireKind(adPoint, incentivized: true);
        VantorAnalyticsEvents.StartIncentivizedAd(currency, adPoint);
        incentivizedAdCallbacks.Remove(adPoint, out var replaced);
        incentivizedAdCallbacks[adPoint] = new IncentivizedAdInfo(callback);
        replaced?.Callback(IncentivizedAdResult.Canceled, null);
        var point = GetOrCreateInterstitialAdPoint(adPoint, incentivized: true);
        if (point.IsInterstitialAdReady())
            AdDidReceiveAd(point);
    }

    /// <summary>Cancels a request, unless the advertisement is on the screen already.</summary>
    public void CancelLoadAndShowIncentivizedInterstitial(string adPoint)
    {
        if (incentivizedAdCallbacks.GetValueOrDefault(adPoint) is not { Displayed: false } request)
            return;
        incentivizedAdCallbacks.Remove(adPoint);
        request.Callback(IncentivizedAdResult.Canceled, null);
    }

    internal void AdDidReceiveAd(AdPoint point)
    {
        if (RequestOf(point) is not { Displayed: false } request)
            return;
        request.Displayed = true;
        // Another point that shares the adapter may have been quicker.
        if (!((InterstitialAdPoint)point).ShowInterstitialAd(null))
            Finish(point, request, IncentivizedAdResult.ContentUnavailable);
    }

    internal void AdFailedToLoadAd(AdPoint point)
    {
        if (RequestOf(point) is not { Displayed: false } request)
            return;
        Finish(point, request, IncentivizedAdResult.ContentUnavailable);
        VantorAnalyticsEvents.AdNotDisplayed(point, AnalyticsAdCategory.Incentivized);
    }

    // A shared adapter tells every point of every show, so only a request that is on the screen listens.

    internal void AdDidCompleteIncentivizedAction(AdPoint point, AwardData? extraReward)
    {
        if (RequestOf(point) is { Displayed: true } request)
            (request.Completed, request.ExtraReward) = (true, extraReward);
    }

    internal void AdDidHideModal(AdPoint point)
    {
        if (RequestOf(point) is { Displayed: true } request)
            Finish(point, request, request.Completed ? IncentivizedAdResult.Completed : IncentivizedAdResult.NotCompleted);
    }

    IncentivizedAdInfo? RequestOf(AdPoint point) =>
        point is InterstitialAdPoint ? incentivizedAdCallbacks.GetValueOrDefault(point.AdPointName) : null;

    void Finish(AdPoint point, IncentivizedAdInfo request, IncentivizedAdResult result)
    {
        incentivizedAdCallbacks.Remove(point.AdPointName);
        ThreadingUtil.Instance.RunLater(() => request.Callback(result, request.ExtraReward));
    }

    /// <summary>The ad point of that name, which also begins to load unless it holds an advertisement.</summary>
    InterstitialAdPoint GetOrCreateInterstitialAdPoint(string adPointName, bool incentivized)
    {
        RequireKind(adPointName, incentivized);
        if (!interstitialPoints.TryGetValue(adPointName, out var point))
        {
            point = interstitialPoints[adPointName] = new InterstitialAdPoint(this, adPointName, incentivized);
            point.FinishLoading();
            // A plain point starts by itself, as soon as it has a configuration.
            if (!incentivized)
                return point;
        }
        point.RequestInterstitialAd();
        return point;
    }

    void RequireKind(string adPointName, bool incentivized)
    {
        if (interstitialPoints.TryGetValue(adPointName, out var point) && point.Incentivized != incentivized)
            throw new InvalidOperationException(
                $"Ad point {adPointName} earlier initialized as {Kind(point.Incentivized)}incentivized ad point is being used as "
                    + $"{Kind(incentivized)}incentivized ad point. This is not supported or allowed."
            );

        static string Kind(bool incentivized) => incentivized ? "an " : "a non-";
    }
}
