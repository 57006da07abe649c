/*
 * Holds the app configuration in two layers: the live one from a reply, and a cached one read from
 * disk when first needed. `AppConfigRefreshed` decodes a reply, swaps it in, tells listeners and
 * then caches the undecoded bytes for the next run. `ApplyDefaultConfig` puts the built-in file
 * into the same cache when no configuration is available. `GetConfig` prefers the live layer.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Orvane;

public sealed partial class Orvane
{
    /// <summary>Sent on the main thread by the client when a reply has brought a configuration.</summary>
    public const string ConfigurationLoadedNotification = "ConfigurationLoadedNotification";
    public const string CachedConfigVersionKey = "CachedConfigVersion";
    const int CacheFormat = 2262;

    /// <summary>
    /// Guards the live configuration together with its id; the cached one is read and set outside
    /// it.
    /// </summary>
    readonly Lock configLock = new();
    readonly StateFile cacheFile = new("OrvaneConfig.bytes");
    ObjectDictionary? orvaneConfig,
        cachedConfig;

    /// <summary>The id of the live configuration.</summary>
    public long AppConfigID { get; private set; }

    string? EncryptionKey { get; init; }

    /// <summary>
    /// The configuration of the latest reply. Before the first reply it is that of the last run, or the built-in one; with
    /// `mustUseNonCached` it is null.
    /// </summary>
    public ObjectDictionary? GetConfig(bool mustUseNonCached = false)
    {
        lock (configLock)
            if (orvaneConfig != null || mustUseNonCached)
                return orvaneConfig;
        // The stored number must equal `CacheFormat`, or the file is ignored; the test setup
        // stores -1 to get that. After a failed decode the field stays null, so the next call
        // tries again.
        if (cachedConfig != null || Preferences.GetInt(CachedConfigVersionKey) != CacheFormat || !cacheFile.Exists)
            return cachedConfig;
        try
        {
            cachedConfig = AppConfig.Decode(cacheFile.Read(), EncryptionKey);
        }
        catch (Exception e) when (e is InvalidDataException || StateFile.IsFailure(e))
        {
            LogVerbose($"File: {cacheFile.Path} Exception while trying to load cached config: {e}");
        }
        return cachedConfig;
    }

    public ObjectDictionary? GetAppDictionary() => GetConfig().Get<ObjectDictionary>("app");

    void ApplyDefaultConfig(byte[] file)
    {
        // The built-in file goes to the cache and not to the live field, so `GetConfig(true)`
        // still gives null afterwards.
        if (GetConfig() != null)
            return;
        try
        {
            CacheConfigData(AppConfig.ReadDefaultFile(file));
        }
        catch (Exception e) when (StateFile.IsFailure(e))
        {
            LogError("Unable to copy default files: " + e);
        }
    }

    void AppConfigRefreshed(Notification note)
    {
        // A reply that cannot be decoded leaves the present configuration and cache as they are.
        if (note.UserInfo.Get<AppConfig>(AppConfigKey) is not { } received || Decode(received) is not { } config)
            return;
        lock (configLock)
            (orvaneConfig, AppConfigID) = (config, received.AppConfigID);
        // Listeners are told before the disk is touched, so a failed write does not keep the new
        // configuration from them.
        NotificationCenter.DefaultCenter.PostNotification(ConfigurationLoadedNotification, this);
        try
        {
            CacheConfigData(received.AppConfigData!);
        }
        catch (Exception e) when (StateFile.IsFailure(e))
        {
            LogError("Error caching new config: " + e.Message);
        }
    }

    ObjectDictionary? Decode(AppConfig received)
    {
        try
        {
            // Missing or empty data and an id of -1 count as no configuration and give null.
            if (received.AppConfigData is not { Length: > 0 } data)
                LogWarning("No config data supplied for app config " + received.AppConfigID);
            else if (received.AppConfigID == -1)
                LogWarning("No app config ID supplied for app config");
            else
                return AppConfig.Decode(data, EncryptionKey);
        }
        catch (InvalidDataException e)
        {
            LogError("Error loading new config: " + e);
        }
        return null;
    }

    void CacheConfigData(byte[] data)
    {
        Preferences.SetInt(CachedConfigVersionKey, CacheFormat);
        cacheFile.Write(data);
    }
}
