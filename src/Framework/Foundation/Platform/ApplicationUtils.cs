using Vantor.Engine;

namespace Vantor.Util;

/// <summary>The application as the operating system sees it: its folders, its network, and the way out to other programs.</summary>
public static class ApplicationUtils
{
    /// <summary>The only links that may leave the game. Some of them come from servers, and other schemes can start programs.</summary>
    static readonly string[] SafeSchemes = [Uri.UriSchemeHttp, Uri.UriSchemeHttps, Uri.UriSchemeMailto];

    static string? temporaryCachePath;

    static ApplicationUtils() => FreshStart.Add(static () => temporaryCachePath = null);

    /// <summary>The name of the game's package in stores.</summary>
    public const string PackageIdentifier = "com.halvik.fishing";

    public static string PersistentDataPath => DataFolder.Path;

    /// <summary>A folder that can be written, for files that may vanish at any time.</summary>
    public static string TemporaryCachePath
    {
        get
        {
            if (temporaryCachePath == null || !Directory.Exists(temporaryCachePath))
                temporaryCachePath = CanWrite(DataFolder.Temporary)
                    ? DataFolder.Temporary
                    : Directory.CreateTempSubdirectory("halvik").FullName;
            return temporaryCachePath;
        }
    }

    /// <summary>Whether the game's own folder for temporary files can be written.</summary>
    public static bool HasTemporaryFolder => CanWrite(DataFolder.Temporary);

    static bool CanWrite(string folder)
    {
        try
        {
            Directory.CreateDirectory(folder);
            var (file, text) = (Path.Combine(folder, "testCache"), Guid.NewGuid().ToString());
            File.WriteAllText(file, text);
            var read = File.ReadAllText(file);
            File.Delete(file);
            return read == text;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Error, $"Exception trying the application's cache path: {e.Message}. Trying our own instead.");
            return false;
        }
    }

    /// <summary>The network as the game sees it; a tester can make it believe in another one.</summary>
    public static Reachability InternetReachability =>
        GameplayConfigurationConstantsManager.Instance?.OverrideReachability ?? Network.Reachability;

    /// <summary>Opens an address. False when it cannot or must not be opened; no address counts as opened.</summary>
    public static bool OpenURL(string? url)
    {
        if (string.IsNullOrEmpty(url))
            return true;
        if (Uri.TryCreate(url, UriKind.Absolute, out var address) && SafeSchemes.Contains(address.Scheme))
            return NativeBridge.Instance?.OpenAddress(address) ?? false;
        EngineLog.Write(LogLevel.Warning, $"This is no address that the game opens: {url}");
        return false;
    }

    /// <summary>Opens this game's own page, if the settings name one.</summary>
    public static void OpenStorePage() => OpenURL(ServerSettings.StorePage);

    /// <summary>Shows one of the game's own folders. False when no program on this computer does.</summary>
    public static bool OpenFolder(string folder) => NativeBridge.Instance?.OpenAddress(new Uri(folder)) ?? false;

    /// <summary>Opens the address for this platform. A desktop takes the first one.</summary>
    public static bool OpenPlatformSpecificURL(string? androidURL, string? iosURL, string? webGLURL) =>
        androidURL != null && OpenURL(androidURL);

    public static void Background() => ThreadingUtil.Instance.RunOnUiThread(static () => NativeBridge.Instance?.MoveToBack());

    public static void Quit() => App.Quit();
}

public static class NativeLogUtil
{
    public static string? CollectLogMessages(string pidToCollect) => NativeBridge.Required.CollectLogMessages(pidToCollect);
}

/// <summary>What servers are told about the kind of device. They were made for phones, so the game describes itself as one.</summary>
public static class PlatformUtil
{
    public static string GetPlatformString() => "Android";

    public static string GetDeviceIDName() => "androidID";

    public static string GetAdIDName() => "androidAdID";
}
