using System.Security.Cryptography;
using System.Text;
using Vantor.Analytics;
using Vantor.Config;
using Vantor.Engine;
using Vantor.GameData;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Remote values reach the catalogue through a file, so that a start without the service still has them.
/// The save keeps the file's digest: another player's save does not trust it.
/// </summary>
public sealed partial class VeveduZoz
{
    public const string RemoteConfigPathEnding = "remoteConfig";
    const string PropertyPrefix = "properties_";

    static ObjectDictionary remoteConfigDictionary = [];
    static SaveGame? firstSaveGame;

    public static string RemoteConfigFilepath => DataFolder.File(RemoteConfigPathEnding);

    /// <summary>The record of the player's game, which a sync may have replaced since the start.</summary>
    static GameData? Owner => firstSaveGame == null ? null : (HalvikSaveManager.Instance?.CurrentSaveGame ?? firstSaveGame).GameData;

    /// <summary>Makes remote values count, also those that have come already.</summary>
    public static void Initialize(SaveGame currentSaveGame)
    {
        firstSaveGame = currentSaveGame;
        ConfigManager.Instance.SubscribeToRemoteConfigUpdates(Instance, applyLastFetch: true);
    }

    public override void HandleSuccessfulConfigOverride(ObjectDictionary otherConfig)
    {
        if (Owner is not { } owner)
            return;
        var text = otherConfig.ToConfigString();
        WriteToCache(text, owner);
        UseRemoteValues(text);
    }

    public override void HandleFailedConfigOverride()
    {
        if (Owner?.RemoteConfigHash is { } trusted && ReadCache() is { } text && HashOfString(text).SequenceEqual(trusted))
            UseRemoteValues(text);
    }

    public static byte[] HashOfString(string text) => MD5.HashData(Encoding.ASCII.GetBytes(text));

    static void WriteToCache(string text, GameData owner)
    {
        try
        {
            Directory.CreateDirectory(DataFolder.Path);
            if (ReadCache() != text)
                SafeFile.Write(RemoteConfigFilepath, text);
            owner.RemoteConfigHash = HashOfString(text);
            EngineLog.Write(LogLevel.Info, "Success! Wrote to " + RemoteConfigFilepath);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"The remote values cannot be kept: {e.Message}");
        }
    }

    static string? ReadCache()
    {
        try
        {
            return File.ReadAllText(RemoteConfigFilepath);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    static void UseRemoteValues(string cacheText)
    {
        var former = remoteConfigDictionary;
        remoteConfigDictionary = DictionaryFromCache(cacheText);
        try
        {
            Reinitialize(applyLastFetch: false);
            Loader.DownloadCurrentRevisionAgain();
        }
        catch (Exception e)
        {
            remoteConfigDictionary = former;
            EngineLog.Write(LogLevel.Error, $"The remote values make no catalogue and are left out: {e}");
        }
    }

    /// <summary>
    /// Reads the file, which has three lines for each entry: position, key, value. An incomplete one at the end is ignored.
    /// </summary>
    public static ObjectDictionary DictionaryFromCache(string text)
    {
        var values = new ObjectDictionary();
        using var lines = new StringReader(text);
        while (lines.ReadLine() != null && lines.ReadLine() is { } key && lines.ReadLine() is { } value)
        {
            if (key.StartsWith(PropertyPrefix, StringComparison.Ordinal))
                FirebaseAnalytics.SetUserProperty(key.Replace(PropertyPrefix, ""), value);
            if (!RemoteConfigFetcher.IsTest(key))
                FirebaseRemoteConfigUtil.AddToDictionary(values, key, value);
            else if (RemoteConfigFetcher.UseFirebaseTestParams)
                FirebaseRemoteConfigUtil.AddToDictionary(values, key.Replace(RemoteConfigFetcher.TestPrefix, ""), value);
        }
        return values;
    }
}
