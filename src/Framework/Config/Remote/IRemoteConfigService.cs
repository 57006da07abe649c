namespace Vantor.GameData;

public enum LastFetchStatus
{
    Success,
    Failure,
    Pending,
}

public enum FetchFailureReason
{
    Invalid,
    Throttled,
    Error,
}

/// Keys and texts that can be changed while players play.
public interface IRemoteConfigService
{
    LastFetchStatus LastFetchStatus { get; }
    FetchFailureReason LastFetchFailureReason { get; }
    DateTime FetchTime { get; }
    DateTime ThrottledEndTime { get; }
    bool DeveloperMode { get; set; }

    /// The activated values, over the defaults.
    IReadOnlyDictionary<string, string> Values { get; }

    void SetDefaults(IReadOnlyDictionary<string, string> defaults);

    /// Calls back on any thread, with what went wrong if the fetch broke off.
    void Fetch(TimeSpan cacheExpiration, Action<Exception?> completed);

    /// False when nothing new has been fetched.
    bool ActivateFetched();
}
