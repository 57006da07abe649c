using Vantor.Analytics;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// A named place for advertisements. It runs a waterfall: a pass tries each of its configurations once, until an adapter has loaded.
/// After a pass without success it waits longer and longer before the next, or, when it does not retry, tells the manager.
/// </summary>
public abstract class AdPoint
{
    const int DefaultFrequency = 100;

    /// <summary>The shortest and the longest wait before another pass, in seconds.</summary>
    const float ShortestRetryDelay = 10,
        LongestRetryDelay = 900;

    readonly AdManager manager;
    readonly AdTimer rolloverAdsTimer = new();
    readonly Random random = new(GlobalRandom.NewSeed());

    /// <summary>
    /// The configurations, those with the highest frequency first. Null until the point has found its entry in the app
    /// configuration.
    /// </summary>
    List<ObjectDictionary>? configurations;

    /// <summary>The configurations that were not yet tried in this pass.</summary>
    List<ObjectDictionary>? validConfigurations;
    ObjectDictionary? loadingConfiguration;
    float lastRolloverDelay;
    bool weightsAreOrder,
        finishedLoading,
        isPassQueued,
        waitingForRollover;

    private protected AdPoint(AdManager manager, string adPointName, bool defaultWeightsAreOrder) =>
        (this.manager, AdPointName, weightsAreOrder) = (manager, adPointName, defaultWeightsAreOrder);

    public string AdPointName { get; }
    public bool RetryAdsAutomatically { get; set; } = true;
    public string? AdType => CurrentAdapter?.Type;
    public string? AdNetwork => CurrentAdapter?.AdNetwork;
    public string? AdContentName => CurrentAdapter?.AdContentName;
    public int AdContentID => CurrentAdapter?.AdContentID ?? 0;

    /// <summary>The last adapter that loaded; it may have shown its advertisement since.</summary>
    private protected AdAdapter? CurrentAdapter { get; private set; }
    private protected AdAdapter? LoadingAdapter { get; private set; }
    private protected List<string>? ConfigurationTypes => configurations?.ConvertAll(TypeForStatus);
    private protected List<string>? ValidConfigurationTypes => validConfigurations?.ConvertAll(TypeForStatus);

    static NotificationCenter Notifications => NotificationCenter.DefaultCenter;

    /// <summary>
    /// Whether the point can show the advertisements of an adapter. False for one of the other kind: a banner at an
    /// interstitial point, or the reverse.
    /// </summary>
    private protected abstract bool CanShowAdsOf(AdAdapter adapter);
    private protected abstract void TellAdapterToLoad(AdAdapter adapter);

    /// <summary>Called when the waterfall comes to an adapter that holds an advertisement already.</summary>
    private protected virtual void TakeHeldAd(AdAdapter adapter) => AdReady(adapter);

    /// <summary>Reads the app configuration as soon as there is one, and only once.</summary>
    internal void FinishLoading()
    {
        if (finishedLoading || manager.AppConfiguration is not { } app)
            return;
        finishedLoading = true;
        if (app.GetChildDictionary("adPoints").Get<ObjectDictionary>(AdPointName) is { } adPointInfo)
            FinishInitWithData(adPointInfo);
        else
            Orvane.LogVerbose($"No configuration found for {AdPointName}");
    }

    public void AppConfigRefreshed() => FinishLoading();

    /// <summary>This point's entry in the app configuration as it is now. Null without an app configuration.</summary>
    public ObjectDictionary? GetConfigDict() => manager.AppConfiguration?.GetChildDictionary("adPoints", AdPointName);

    private protected virtual void FinishInitWithData(ObjectDictionary adPointInfo)
    {
        configurations =
        [
            .. adPointInfo
                .GetChildDictionary("configs")
                .Where(static entry => entry.Value is ObjectDictionary)
                .Select(static entry =>
                    ((ObjectDictionary)entry.Value!).MergeDictionary(new ObjectDictionary { ["MVDatabaseID"] = entry.Key })
                )
                .OrderByDescending(FrequencyOf),
        ];
        weightsAreOrder = adPointInfo.GetChildDictionary("settings").Get("weightsAreOrder", weightsAreOrder);
        if (!RetryAdsAutomatically)
            return;
        Orvane.LogVerbose("Rolling over ads because a new configuration was loaded.");
        StartPass();
    }

    /// <summary>Starts a pass in the next frame, unless one is under way.</summary>
    private protected void RequestFreshAd()
    {
        if (LoadingAdapter != null || isPassQueued)
        {
            Orvane.LogVerbose($"Already refreshing ad! Currently loading adapter = {LoadingAdapter}");
            return;
        }
        Orvane.LogVerbose("Scheduling rollover because fresh ad was requested");
        isPassQueued = true;
        ThreadingUtil.Instance.RunOnEngineMainThread(() =>
        {
            isPassQueued = false;
            StartPass();
        });
    }

    void StartPass()
    {
        if (LoadingAdapter != null)
            return;
        validConfigurations = configurations?.FindAll(static configuration => FrequencyOf(configuration) > 0);
        RolloverAds();
    }

    /// <summary>Goes on to the next configuration that has an adapter.</summary>
    void RolloverAds()
    {
        StopFollowingLoad();
        while (NextConfig() is { } configuration)
        {
            var type = TypeOf(configuration);
            Orvane.LogVerbose($"Rollover ads for ad point {AdPointName}. Trying adapter of type: {type}");
            if (manager.Adapters.GetAdapter(this, type, configuration) is { } adapter && CanShowAdsOf(adapter))
            {
                Load(adapter, configuration);
                return;
            }
            Orvane.LogVerbose($"Failed to get adapter for type {type}. Skipping.");
            Drop(configuration);
        }
        var hasAny = configurations is [_, ..];
        Orvane.LogVerbose(
            hasAny ? "Exhausted all available ad networks" : $"Not refreshing ad because no configuration is loaded for {AdPointName}"
        );
        if (!RetryAdsAutomatically)
            manager.AdFailedToLoadAd(this);
        else if (hasAny)
            RetryRolloverAdsAfterDelay();
    }

    ObjectDictionary? NextConfig()
    {
        if (validConfigurations is not [_, ..])
            return null;
        var index = 0;
        if (!weightsAreOrder)
        {
            var drawn = random.NextInt64(validConfigurations.Sum(static configuration => (long)FrequencyOf(configuration)));
            while ((drawn -= FrequencyOf(validConfigurations[index])) > 0)
                index++;
        }
        var next = validConfigurations[index];
        validConfigurations.RemoveAt(index);
        return next;
    }

    void Drop(ObjectDictionary? configuration) => configurations?.RemoveAll(other => ReferenceEquals(other, configuration));

    void Load(AdAdapter adapter, ObjectDictionary configuration)
    {
        (LoadingAdapter, loadingConfiguration) = (adapter, configuration);
        Notifications.AddObserver(AdapterLoadedAd, AdAdapter.AdapterLoadedNotification, adapter);
        Notifications.AddObserver(AdapterFailedToLoadAd, AdAdapter.AdapterFailedToLoadNotification, adapter);
        if (adapter.AdReady)
            TakeHeldAd(adapter);
        else if (ApplicationUtils.InternetReachability == Reachability.None)
            TellAdapterToLoad(adapter);
        else // The time limit of the load depends on whether the network works.
            ReachabilityChecker.Instance.CheckNow(_ => LoadIfStillWanted(adapter));
    }

    void LoadIfStillWanted(AdAdapter adapter)
    {
        if (LoadingAdapter == adapter)
            TellAdapterToLoad(adapter);
    }

    void StopFollowingLoad()
    {
        if (LoadingAdapter == null)
            return;
        Notifications.RemoveObserver(this, AdAdapter.AdapterLoadedNotification, LoadingAdapter);
        Notifications.RemoveObserver(this, AdAdapter.AdapterFailedToLoadNotification, LoadingAdapter);
        (LoadingAdapter, loadingConfiguration) = (null, null);
    }

    void AdapterLoadedAd(Notification note)
    {
        if (note.Sender == LoadingAdapter)
            AdReady(LoadingAdapter!);
    }

    void AdapterFailedToLoadAd(Notification note)
    {
        if (note.Sender != LoadingAdapter)
            return;
        var reason = note.UserInfo?.GetValueOrDefault(AdAdapter.FailureReasonKey) ?? "Not specified";
        Orvane.LogVerbose($"Scheduling rollover because {note.Sender} failed to load an ad. (Reason: {reason})");
        if (note.UserInfo.Get(AdAdapter.DontRetryKey, false))
            Drop(loadingConfiguration);
        RolloverAds();
    }

    /// <summary>Called when an adapter has loaded, which becomes the current one.</summary>
    private protected virtual void AdReady(AdAdapter adapter)
    {
        rolloverAdsTimer.Stop();
        (lastRolloverDelay, waitingForRollover) = (0, false);
        StopFollowingLoad();
        if (CurrentAdapter != null)
            Notifications.RemoveObserver(this, sender: CurrentAdapter);
        CurrentAdapter = adapter;
        Notifications.AddObserver(AdapterAdClicked, AdAdapter.AdapterClickedNotification, adapter);
        Notifications.AddObserver(AdapterAdIncentivizedActionCompleted, AdAdapter.IncentivizedActionCompletedNotification, adapter);
        Notifications.AddObserver(AdapterDidHideModal, AdAdapter.AdapterDidHideModalNotification, adapter);
        Orvane.LogVerbose($"Ad ready for ad point {AdPointName}. Current adapter type: {adapter.Type}");
        manager.AdDidReceiveAd(this);
    }

    void RetryRolloverAdsAfterDelay()
    {
        lastRolloverDelay = Math.Clamp(2 * lastRolloverDelay, ShortestRetryDelay, LongestRetryDelay);
        waitingForRollover = true;
        Orvane.LogVerbose($"Waiting {lastRolloverDelay} seconds before retrying ads.");
        rolloverAdsTimer.Start(
            lastRolloverDelay,
            () =>
            {
                Orvane.LogVerbose("Rollover delay timer fired");
                waitingForRollover = false;
                StartPass();
            }
        );
    }

    /// <summary>Interrupts the wait for the next pass at a pause, and begins again with the shortest one afterwards.</summary>
    internal virtual void HandleOnApplicationPauseEvent(bool paused)
    {
        if (!waitingForRollover)
            return;
        if (paused)
        {
            Orvane.LogVerbose("Cancelling roll over waiting timer");
            rolloverAdsTimer.Stop();
            return;
        }
        lastRolloverDelay = 0;
        RetryRolloverAdsAfterDelay();
    }

    private protected virtual AnalyticsAdCategory CurrentAdCategory => CurrentAdapter!.CurrentAdCategory;

    private protected virtual void AdapterAdClicked(Notification note) => VantorAnalyticsEvents.AdClicked(this, CurrentAdCategory);

    private protected virtual void AdapterDidHideModal(Notification note) => manager.AdDidHideModal(this);

    void AdapterAdIncentivizedActionCompleted(Notification note) =>
        manager.AdDidCompleteIncentivizedAction(
            this,
            note.UserInfo?.GetValueOrDefault(AdAdapter.IncentivizedActionExtraRewardKey) as AwardData
        );

    static int FrequencyOf(ObjectDictionary configuration) => configuration.Get("frequency", DefaultFrequency);

    static string? TypeOf(ObjectDictionary configuration) => configuration.GetStringValue("type", null);

    static string TypeForStatus(ObjectDictionary configuration) => TypeOf(configuration) ?? "<unknown>";
}
