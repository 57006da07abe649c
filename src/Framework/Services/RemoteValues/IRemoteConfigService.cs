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

/// <summary>Keys and texts that can be changed while players play.</summary>
public interface IRemoteConfigService
{
    LastFetchStatus LastFetchStatus { get; }
    FetchFailureReason LastFetchFailureReason { get; }
    DateTime FetchTime { get; }
    DateTime ThrottledEndTime { get; }
    bool DeveloperMode { get; set; }

    /// <summary>The activated values, over the defaults.</summary>
    IReadOnlyDictionary<string, string> Values { get; }

    void SetDefaults(IReadOnlyDictionary<string, string> defaults);

    /// <summary>Fetches the values. Calls back on any thread, with the exception if the fetch failed.</summary>
    void Fetch(TimeSpan cacheExpiration, Action<Exception?> completed);

    /// <summary>Makes the fetched values count. False when nothing new has been fetched.</summary>
    bool ActivateFetched();
}
