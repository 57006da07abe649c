using Vantor.Analytics;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Orvane;

public enum AdLoadFailureType
{
    /// <summary>The network had no advertisement.</summary>
    NotFilled,

    /// <summary>The request failed.</summary>
    MiscFail,

    /// <summary>The time limit passed, an exception was thrown, or the network is missing.</summary>
    AdditionalFail,
}

/// <summary>
/// One source of advertisements as ad points see it. This class owns the load state, the time limit and the notifications;
/// a subclass loads and shows, and calls the protected operations when its source reports.
/// </summary>
public abstract class AdAdapter
{
    public const string AdapterLoadedNotification = "AdapterLoadedNotification";
    public const string AdapterFailedToLoadNotification = "AdapterFailedToLoadNotification";
    public const string AdapterClickedNotification = "AdapterClickedNotification";
    public const string AdapterExpiredNotification = "AdapterExpiredNotification";
    public const string IncentivizedActionCompletedNotification = "IncentivizedActionCompletedNotification";
    public const string AdapterWillShowModalNotification = "AdapterWillShowModalNotification";
    public const string AdapterDidShowModalNotification = "AdapterDidShowModalNotification";
    public const string AdapterWillHideModalNotification = "AdapterWillHideModalNotification";
    public const string AdapterDidHideModalNotification = "AdapterDidHideModalNotification";

    public const string DontRetryKey = "DontRetry";
    public const string FailureReasonKey = "FailureReason";
    public const string IncentivizedActionExtraRewardKey = "reward";

    /// <summary>How long a load may take, in seconds, with and without the internet.</summary>
    readonly float timeout,
        disconnectedTimeout;
    readonly AdTimer timeLimit = new();

    protected AdAdapter(ObjectDictionary configuration)
    {
        timeout = configuration.Get("timeout", DefaultTimeout) is >= 1 and var seconds ? seconds : DefaultTimeout;
        disconnectedTimeout = configuration.Get("disconnectedTimeout", DefaultDisconnectedTimeout);
    }

    public abstract string Type { get; }
    public virtual string AdNetwork => Type;
    public abstract AnalyticsAdCategory CurrentAdCategory { get; }

    /// <summary>What the advertisement is about, where the source knows.</summary>
    public virtual string? AdContentName => null;
    public virtual int AdContentID => 0;

    public bool AdLoading { get; private set; }

    /// <summary>Whether the adapter holds an advertisement that has not been shown.</summary>
    public bool AdReady { get; protected set; }

    protected virtual float DefaultTimeout => 40;
    protected virtual float DefaultDisconnectedTimeout => 3;

    public virtual bool RequiresNetworkConnection() => true;

    /// <summary>Called when a load took too long, for a source that has to abandon it itself.</summary>
    protected virtual void TimeoutLoad() { }

    protected virtual bool ShouldLogAdNotFilled() => true;

    private protected abstract void StartLoading(int maxBannerWidth, int maxBannerHeight);

    /// <summary>Begins to load, unless that is under way. Sizes are in pixels, -1 for no limit.</summary>
    public void EnsureAdLoading(int maxBannerWidth, int maxBannerHeight)
    {
        if (AdLoading || AdReady)
            return;
        AdLoading = true;
        VantorAnalyticsEvents.AdRequested(Type);
        var isOnline = ApplicationUtils.InternetReachability != Reachability.None && ReachabilityChecker.Instance.IsReachable == true;
        timeLimit.Start(isOnline ? timeout : disconnectedTimeout, TimeoutAdapterLoad);
        try
        {
            StartLoading(maxBannerWidth, maxBannerHeight);
        }
        catch (Exception e)
        {
            Orvane.LogVerbose($"Exception thrown while trying to load ad {Type}. {e}");
            FailedToLoadAd(e, false, AdLoadFailureType.AdditionalFail);
        }
    }

    void TimeoutAdapterLoad()
    {
        Orvane.LogVerbose($"MVAdAdapter: timeoutTimer fired for {Type}");
        if (AdReady)
            return;
        Orvane.LogVerbose($"MVAdAdapter: {Type} couldn't load an ad within {timeout} seconds. Giving the next adapter a turn.");
        FailedToLoadAd("Failed to load an ad in a timely manner.", false, AdLoadFailureType.AdditionalFail);
    }

    /// <summary>
    /// Called by the subclass when an advertisement is loaded. After the time limit it is kept for the next ad point that asks
    /// this adapter.
    /// </summary>
    protected virtual void LoadedAd()
    {
        timeLimit.Stop();
        (AdLoading, AdReady) = (false, true);
        Post(AdapterLoadedNotification);
        VantorAnalyticsEvents.AdFilled(Type);
    }

    /// <summary>Called by the subclass when a load failed. With `dontRetry` the ad point drops the configuration for good.</summary>
    protected void FailedToLoadAd(object? error, bool dontRetry, AdLoadFailureType type)
    {
        timeLimit.Stop();
        (AdLoading, AdReady) = (false, false);
        var info = new ObjectDictionary { [DontRetryKey] = dontRetry };
        if (error != null)
            info[FailureReasonKey] = error;
        Post(AdapterFailedToLoadNotification, info);
        if (ShouldLogAdNotFilled())
            ReportFailure(Type, type, error?.ToString() ?? "null");
    }

    /// <summary>The kind of a failure. Networks tell only in words that they have nothing to show.</summary>
    public static AdLoadFailureType ClassifyFailure(string message) =>
        message.Contains("fill", StringComparison.OrdinalIgnoreCase) ? AdLoadFailureType.NotFilled : AdLoadFailureType.MiscFail;

    internal static void ReportFailure(string adType, AdLoadFailureType failure, string text)
    {
        if (failure == AdLoadFailureType.NotFilled)
            VantorAnalyticsEvents.AdNotFilled(adType, text);
        else if (failure == AdLoadFailureType.MiscFail)
            VantorAnalyticsEvents.AdRequestFailed(adType, text);
        else
            VantorAnalyticsEvents.AdRequestError(adType, text);
    }

    protected void AdExpired()
    {
        AdReady = false;
        Post(AdapterExpiredNotification);
    }

    protected void AdClicked() => Post(AdapterClickedNotification);

    protected void IncentivizedActionCompleted(AwardData? extraReward) =>
        Post(IncentivizedActionCompletedNotification, new() { [IncentivizedActionExtraRewardKey] = extraReward });

    protected virtual void WillShowModalView() => Post(AdapterWillShowModalNotification);

    protected virtual void DidShowModalView() => Post(AdapterDidShowModalNotification);

    protected virtual void WillHideModalView() => Post(AdapterWillHideModalNotification);

    protected virtual void DidHideModalView() => Post(AdapterDidHideModalNotification);

    /// <summary>Reads a value of the configuration. The one for this platform wins over the general one.</summary>
    protected static string? GetConfigValue(ObjectDictionary config, string key, string? defaultValue) =>
        config.GetStringValue(key + "Android", null) ?? config.GetStringValue(key, defaultValue);

    void Post(string name, ObjectDictionary? info = null) =>
        NotificationCenter.DefaultCenter.PostNotificationOnMainThread(name, this, info);
}
