using Vantor.Config.Engine;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Config;

/// <summary>Holds the current configuration and passes remote values on to whoever subscribed, also to those who subscribe later.</summary>
public sealed class ConfigManager
{
    readonly List<IConfigOverrideHandler> subscribers = [];
    ObjectDictionary? lastFetch;
    bool lastFetchFailed;

    static ConfigManager() => FreshStart.Add(() => Instance = new());

    public static ConfigManager Instance { get; private set; } = new();

    public IAppConfiguration? App { get; set; }

    /// <summary>The framework's own settings. They can be set once; later ones are ignored.</summary>
    public VantorConfiguration? Vantor
    {
        get;
        set
        {
            if (field != null)
                EngineLog.Write(LogLevel.Warning, "Vantor configuration set twice!");
            else if ((field = value) != null)
                SubscribeToRemoteConfigUpdates(field, applyLastFetch: true);
        }
    }

    /// <summary>With `applyLastFetch` the handler hears the last outcome at once, if there was one.</summary>
    public void SubscribeToRemoteConfigUpdates(IConfigOverrideHandler config, bool applyLastFetch)
    {
        if (!subscribers.Contains(config))
            subscribers.Add(config);
        if (!applyLastFetch)
            return;
        if (lastFetchFailed)
            config.HandleFailedConfigOverride();
        else if (lastFetch != null)
            config.HandleSuccessfulConfigOverride(lastFetch.Clone());
    }

    public void UnsubscribeFromRemoteConfigUpdates(IConfigOverrideHandler config) => subscribers.Remove(config);

    /// <summary>Tells the subscribers of remote values that were fetched. Each gets a copy of its own.</summary>
    public void PublishSuccessfulFetch(ObjectDictionary otherConfig)
    {
        (lastFetch, lastFetchFailed) = (otherConfig, false);
        foreach (var subscriber in subscribers.ToArray())
            subscriber.HandleSuccessfulConfigOverride(otherConfig.Clone());
    }

    public void PublishFailedFetch()
    {
        lastFetchFailed = true;
        foreach (var subscriber in subscribers.ToArray())
            subscriber.HandleFailedConfigOverride();
    }
}
