using Vantor.Engine;
using Vantor.GameData;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>The service of remote values: one JSON file of keys and texts, read anew at each fetch.</summary>
public sealed class RemoteFile(string path) : IRemoteConfigService
{
    static readonly Option<string?> FileOption = Option.Text("--remote", "FILE", "fetch remote values from this JSON file");

    public static readonly StandIn StandIn = new(
        static options => RemoteConfigFetcher.Service = options.Get(FileOption) is { } file ? new RemoteFile(Path.GetFullPath(file)) : null,
        FileOption
    );

    Dictionary<string, string> defaults = [],
        active = [];
    Dictionary<string, string>? fetched;

    public LastFetchStatus LastFetchStatus { get; private set; } = LastFetchStatus.Pending;
    public FetchFailureReason LastFetchFailureReason { get; private set; }
    public DateTime FetchTime { get; private set; }
    public DateTime ThrottledEndTime => default;
    public bool DeveloperMode { get; set; }
    public IReadOnlyDictionary<string, string> Values => defaults.MergeDictionary(active);

    public void SetDefaults(IReadOnlyDictionary<string, string> defaults) => this.defaults = new(defaults);

    /// <summary>
    /// Ignores the cache time and reads the file at each call, after a delay when the network is
    /// set to slow.
    /// </summary>
    public void Fetch(TimeSpan cacheExpiration, Action<Exception?> completed)
    {
        LastFetchStatus = LastFetchStatus.Pending;
        ThreadingUtil.Instance.RunLater(Answer, Network.Condition == NetworkCondition.Slow ? Network.SlowLatency : 0);

        void Answer()
        {
            (fetched, FetchTime) = (Network.Condition == NetworkCondition.Down ? null : Read(), Clock.DeviceNow);
            (LastFetchStatus, LastFetchFailureReason) =
                fetched == null
                    ? (LastFetchStatus.Failure, FetchFailureReason.Error)
                    : (LastFetchStatus.Success, FetchFailureReason.Invalid);
            // Null even after a failure, so the caller must look at `LastFetchStatus` for the
            // outcome.
            completed(null);
        }
    }

    public bool ActivateFetched()
    {
        // Nothing is waiting before the first fetch, after a failed one or after an earlier
        // activation; the active values then stay as they are.
        if (fetched == null)
            return false;
        (active, fetched) = (fetched, null);
        return true;
    }

    /// <summary>Reads the values. One that is no text counts as its JSON; a key without a value is left out.</summary>
    Dictionary<string, string>? Read()
    {
        try
        {
            // A value that is not text is put into a list, written as JSON and stripped of the
            // list's brackets: the number 5 becomes `[5]` and then `5`.
            return ServerSettings
                .ReadFile(path)
                .Where(static entry => entry.Value != null)
                .ToDictionary(
                    static entry => entry.Key,
                    static entry => entry.Value as string ?? ((List<object?>)[entry.Value]).ToJson()[1..^1]
                );
        }
        catch (Exception e) when (e is InvalidDataException or IOException or UnauthorizedAccessException or ArgumentException)
        {
            EngineLog.Write(LogLevel.Warning, $"The remote values cannot be read: {e.Message}");
            return null;
        }
    }
}
