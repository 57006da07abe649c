using Vantor.Config;
using Vantor.Engine;
using Vantor.Startup;
using Vantor.Util;

namespace Vantor.GameData;

/// <summary>Fetches the remote values, sorts them into flags, test values and plain ones, and publishes the plain ones as a tree.</summary>
public sealed class RemoteConfigFetcher
{
    public enum FetchState
    {
        Idle,
        Fetching,
        Applying,
        Success,
        Fail,
    }

    public const string FlagPrefix = "flag_",
        TestPrefix = "test_",
        UseFirebaseTestParamsKey = "UseFirebaseTestParameters";

    static readonly string[] TrueWords = ["1", "true", "t", "yes", "y", "on"],
        FalseWords = ["0", "false", "f", "no", "n", "off", ""];

    readonly OrderedDictionary<string, bool> flags = [];
    readonly ObjectDictionary configs = [];

    static RemoteConfigFetcher() => FreshStart.Add(static () => (Instance, Service) = (new(), null));

    public static RemoteConfigFetcher Instance { get; private set; } = new();

    /// <summary>The service that is asked; without one every fetch fails, and nothing is logged.</summary>
    public static IRemoteConfigService? Service { get; set; }

    public static bool UseFirebaseTestParams
    {
        get => Preferences.GetInt(UseFirebaseTestParamsKey) == 1;
        set => Preferences.SetInt(UseFirebaseTestParamsKey, value ? 1 : 0);
    }

    public static bool DeveloperMode
    {
        get => Service?.DeveloperMode ?? false;
        set => Service?.DeveloperMode = value;
    }

    public static FetchFailureReason LastFetchFailureReason => Service?.LastFetchFailureReason ?? FetchFailureReason.Invalid;
    public static bool LastFetchComplete => Service?.LastFetchStatus != LastFetchStatus.Pending;

    public FetchState ConfigFetchState { get; private set; }

    /// <summary>Whether the last fetch succeeded. Only then a missing key means that it was removed.</summary>
    public bool HasSucceeded => ConfigFetchState == FetchState.Success;

    /// <summary>Seconds that a finished fetch is held back, to try out a slow one.</summary>
    public Func<int> ArtificialDelay { get; set; } = static () => 0;

    /// <summary>Hears of every fetch that was applied; the console's page shows the values then.</summary>
    public Action? Applied { get; set; }

    /// <summary>Does nothing before the platform is up, or while a fetch is under way.</summary>
    public void Refresh()
    {
        if (!FirebaseInitialization.FirebaseInitialized || ConfigFetchState == FetchState.Fetching)
            return;
        if (Service == null)
        {
            Fail(ConfigManager.Instance);
            return;
        }
        ConfigFetchState = FetchState.Fetching;
        Service.Fetch(TimeSpan.Zero, FetchCompleted);
    }

    void FetchCompleted(Exception? failure)
    {
        if (LastFetchComplete)
        {
            ThreadingUtil.Instance.RunOnEngineMainThread(() => ApplyRemoteConfig(ConfigManager.Instance), Math.Max(0, ArtificialDelay()));
        }
        else if (failure != null)
        {
            EngineLog.Write(LogLevel.Error, $"{LastFetchFailureReason}: {failure}");
            ConfigFetchState = FetchState.Fail;
        }
    }

    public void ApplyRemoteConfig(ConfigManager configManager)
    {
        if (!LastFetchComplete || Service is not { } service)
            return;
        ConfigFetchState = FetchState.Applying;
        if (service.LastFetchStatus == LastFetchStatus.Failure)
        {
            // To play without a network is no fault, and only a warning.
            EngineLog.Write(Network.IsCutOff ? LogLevel.Warning : LogLevel.Error, $"Fetch failed: {LastFetchFailureReason}");
            Fail(configManager);
            return;
        }
        try
        {
            Activate(service);
            configManager.PublishSuccessfulFetch(Sort(service.Values));
            ConfigFetchState = FetchState.Success;
            Applied?.Invoke();
        }
        catch (Exception e)
        {
            EngineLog.Write(LogLevel.Error, $"Something went wrong when applying the Remote Config: {e}");
            Fail(configManager);
        }
        EngineLog.Write(LogLevel.Info, $"{service.Values.Count} remote config keys processed");
    }

    void Fail(ConfigManager configManager)
    {
        ConfigFetchState = FetchState.Fail;
        configManager.PublishFailedFetch();
    }

    static void Activate(IRemoteConfigService service)
    {
        if (service.ActivateFetched())
            return;
        EngineLog.Write(LogLevel.Warning, "Failed to activate fetched remote config...");
        EngineLog.Write(LogLevel.Info, $"Time of last fetch: {service.FetchTime:D}");
        EngineLog.Write(LogLevel.Info, $"Throttled end time: {service.ThrottledEndTime:D}");
    }

    /// <summary>Test values come last, so that they replace the plain ones.</summary>
    ObjectDictionary Sort(IReadOnlyDictionary<string, string> values)
    {
        var overrides = new ObjectDictionary();
        foreach (var (key, value) in values.OrderBy(static entry => IsTest(entry.Key)))
            if (key.StartsWith(FlagPrefix, StringComparison.Ordinal))
                AddFlag(key, value);
            else if (!IsTest(key))
                AddConfig(key, value, overrides);
            else if (UseFirebaseTestParams)
                AddConfig(key[TestPrefix.Length..], value, overrides);
        return overrides;
    }

    public static bool IsTest(string key) => key.StartsWith(TestPrefix, StringComparison.Ordinal);

    public void AddFlag(string key, string value)
    {
        flags[key] = TrueWords.Contains(value, StringComparer.OrdinalIgnoreCase);
        if (!flags[key] && !FalseWords.Contains(value, StringComparer.OrdinalIgnoreCase))
            EngineLog.Write(LogLevel.Error, $"Failed to convert flag {key} to boolean with config value: {value}");
    }

    public void AddConfig(string key, string value, ObjectDictionary dictionary)
    {
        configs[key] = value;
        FirebaseRemoteConfigUtil.AddToDictionary(dictionary, key, value);
    }

    /// <summary>Whether a flag is set; its name begins with "flag_".</summary>
    public bool CheckFlag(string flagName) => flags.GetValueOrDefault(flagName);

    /// <summary>Everything that has been fetched since the start.</summary>
    public ObjectDictionary Dump() =>
        configs.MergeDictionary(new ObjectDictionary(flags.Select(static flag => KeyValuePair.Create(flag.Key, (object?)flag.Value))));
}
