/*
 * Drives one shared video through a cycle of load, show, close and load again. `ShowAd` plays a
 * loaded video at once; otherwise it leaves `showOnLoad` set for `HandleAdLoaded` to act on. A
 * failed load starts a timer that leads back to `LoadAd`, and closing a video leads there too.
 * `Loading` and `Ready` together keep a second load from starting.
 */
using Vantor.Analytics;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// Keeps one rewarded video loaded in advance, for all places of the game: shows it when asked, loads the next after every
/// show, and retries failed loads more and more slowly.
/// </summary>
public sealed class AdMobVideoLoader
{
    public const string AdType = "AdMobVideo";

    /// <summary>How much longer each further wait before another try is, and the limits, in seconds.</summary>
    const int RetryStep = 5,
        LongestRetryDelay = 60;

    public sealed record AdMobIdentifiers(string AdUnitId, string TestAdUnitId);

    readonly AdMobIdentifiers adMobIds;
    readonly AdTimer failureRetry = new();
    string? invokedAdPoint;
    /// <summary>
    /// Failures in a row; only a successful load sets it back to 0.
    /// </summary>
    int loadFailureCount;
    bool showOnLoad;

    static AdMobVideoLoader() => FreshStart.Add(static () => (Instance, DidStartLoadAd) = (null, null));

    AdMobVideoLoader(IFullScreenAd video, AdMobIdentifiers ids)
    {
        (Video, adMobIds) = (video, ids);
        DebugLog("Initializing");
        video.Loaded += HandleAdLoaded;
        video.FailedToLoad += HandleAdFailedToLoad;
        video.Opening += HandleAdOpened;
        video.Closed += HandleAdClosed;
        Zereze.Instance.OnResume += RetryFailedLoadOnResume;
    }

    /// <summary>The loader; null before `Initialize`, and without an ad network.</summary>
    public static AdMobVideoLoader? Instance { get; private set; }

    /// <summary>
    /// Raised by every `LoadAd`, even when an ad is already loaded or loading.
    /// </summary>
    public static event Action? DidStartLoadAd;

    public bool Loading { get; private set; }
    public bool Ready => Video.IsLoaded;
    /// <summary>
    /// Without a configuration instance the comparison with true fails, so the regular unit is
    /// used.
    /// </summary>
    public string AdUnitInUse =>
        GameplayConfigurationConstantsManager.Instance?.UseTestIncentivizedVideoAdUnit == true ? adMobIds.TestAdUnitId : adMobIds.AdUnitId;

    internal IFullScreenAd Video { get; }

    /// <summary>Makes the loader; a second call does nothing.</summary>
    public static void Initialize(AdMobIdentifiers adMobIds, bool preloadAd)
    {
        if (Instance != null || AdDoors.Network is not { } network)
            return;
        // `Instance` is set before the load, so listeners to `DidStartLoadAd` can find it.
        Instance = new(network.RewardedVideo, adMobIds);
        if (preloadAd)
            Instance.LoadAd();
    }

    public void LoadAd()
    {
        // This call takes the place of a waiting retry, which would otherwise fire later on top of
        // it.
        failureRetry.Stop();
        if (Ready || Loading)
        {
            DebugLog($"LoadAd called while ad is already {(Ready ? "loaded" : "loading")}");
        }
        else
        {
            DebugLog("LoadAd starting to load");
            // Set before `Load`, so that a handler called from within it can clear the flag
            // without being overwritten.
            Loading = true;
            Video.Load(ConsentManager.Instance.CreateAdRequestBuilder(), AdUnitInUse);
            VantorAnalyticsEvents.AdRequested(AdType);
        }
        DidStartLoadAd?.Invoke();
    }

    /// <summary>Shows a video now, or as soon as it is loaded. The name only labels logs and analytics.</summary>
    public void ShowAd(string adPointName)
    {
        invokedAdPoint = adPointName;
        DebugLog(Ready ? "ShowAd called when ad is loaded" : $"ShowAd called while ad is {(Loading ? "" : "not ")}loading");
        // Set before `LoadAd`, so the wish is known whenever the video arrives. If a load is under
        // way, setting it is all that is needed.
        showOnLoad = !Ready;
        if (Ready)
            Video.Show();
        else if (!Loading)
            LoadAd();
    }

    public void CancelShowAd()
    {
        DebugLog("CancelLoadAd");
        // Only the wish to show is dropped; the load goes on and its video is kept for a later
        // `ShowAd`.
        showOnLoad = false;
    }

    public void DebugLog(string message) =>
        Log.TagD(nameof(AdMobVideoLoader), "{0}; Last Invoked Ad Point: {1}; Adapter: {2}", message, invokedAdPoint, Video.NetworkName);

    void HandleAdLoaded()
    {
        DebugLog("HandleAdLoaded");
        failureRetry.Stop();
        (Loading, loadFailureCount) = (false, 0);
        VantorAnalyticsEvents.AdFilled(AdType);
        if (!showOnLoad)
            return;
        // Cleared before showing, or the video loaded after the close would open unasked.
        showOnLoad = false;
        Video.Show();
    }

    void HandleAdFailedToLoad(string message)
    {
        // A failure also drops the pending show, so a video that a retry brings is kept and not
        // opened.
        AdAdapter.ReportFailure(AdType, AdAdapter.ClassifyFailure(message), message);
        (showOnLoad, Loading) = (false, false);
        // The first failure waits 5 seconds, the second 10, the twelfth 60; the thirteenth would
        // give 65 and is held at 60.
        var delay = Math.Min(RetryStep * ++loadFailureCount, LongestRetryDelay);
        DebugLog($"HandleAdFailedToLoad: {message}. Retrying in {delay}");
        failureRetry.Start(delay, LoadAd);
    }

    void RetryFailedLoadOnResume()
    {
        // Coming back to the game cuts a retry's wait short. The failure count stays, so another
        // failure waits longer still.
        if (failureRetry.IsRunning)
            LoadAd();
    }

    void HandleAdOpened()
    {
        DebugLog("HandleAdOpened");
        // Banner points hide on this notification and return on the one posted by
        // `HandleAdClosed`.
        NotificationCenter.DefaultCenter.PostNotification(AdAdapter.AdapterWillShowModalNotification, this);
        VantorAnalyticsEvents.AdDisplayed(invokedAdPoint, AdType, Video.NetworkName, AnalyticsAdCategory.Incentivized);
    }

    void HandleAdClosed()
    {
        DebugLog("HandleAdClosed");
        NotificationCenter.DefaultCenter.PostNotification(AdAdapter.AdapterDidHideModalNotification, this);
        // Cleared before the next load, so its log lines don't carry the name of the finished
        // show.
        invokedAdPoint = null;
        LoadAd();
    }
}
