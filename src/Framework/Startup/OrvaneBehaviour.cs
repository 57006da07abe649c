using Vantor.Analytics;
using Vantor.Config;
using Vantor.Engine;
using Vantor.Orvane.Util;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>Sits on the start-up object, builds the backend client and starts the analytics.</summary>
public sealed class OrvaneBehaviour : Component
{
    public required string EncryptionKey { get; init; }
    public required string AppID { get; init; }
    public required string BuildType { get; init; }
    public required int AppVariationIDAndroid { get; init; }

    /// <summary>The built-in app configuration; without it there is no backend client.</summary>
    public required byte[]? DefaultAndroidAppConfigFile { get; init; }
    public string? AppleID { get; init; }
    public bool EnableAndroidAnalytics { get; init; } = true;

    /// <summary>The layer of house ads that are shown as banners; without one they keep their own.</summary>
    public string? MortvaleAdLayer { get; init; }

    /// <summary>Makes the component from the shared settings and the configuration that the build has put beside the program.</summary>
    public static OrvaneBehaviour FromSettings() =>
        new()
        {
            EncryptionKey = ServerSettings.ConfigurationKey,
            AppID = ServerSettings.AppID,
            BuildType = ServerSettings.BuildType,
            AppVariationIDAndroid = ServerSettings.AppVariationID,
            DefaultAndroidAppConfigFile = BuiltInFiles.Read(AppConfig.DefaultFileName),
        };

    public void DoInitialization()
    {
        DeviceUID.CacheDeviceUIDNow();
        OrvaneRequest.LoadCookies();
        OrvaneTimer.Sending += SubmitReferrerIfRecentlyReceived;
        MortvaleBannerAdapter.ObjectLayer = MortvaleAdLayer;
        var store = BuildInfo.BuildName.Equals("amazon", StringComparison.OrdinalIgnoreCase) ? AppStore.Amazon : AppStore.Google;
        if (DefaultAndroidAppConfigFile != null)
            Orvane.Initialize(
                EncryptionKey,
                DefaultAndroidAppConfigFile,
                AppleID,
                AppID,
                BuildType,
                store,
                (short)AppVariationIDAndroid,
                StartServices
            );
        else
            Log.D("No config provided. Not initializing Orvane.");
        if (AppID == "" || BuildType == "")
            return;
        if (EnableAndroidAnalytics)
            AnalyticsManager.AnalyticsInstance = new CompoundAnalytics();
        SubmitAnalyticsData();
    }

    static void StartServices()
    {
        AdManager.Initialize();
        InboxManager.Instance.CheckForMailNow();
    }

    /// <summary>Reports where the player came from, if the store has told it recently. Any thread.</summary>
    public static void SubmitReferrerIfRecentlyReceived() =>
        ThreadingUtil.Instance.RunOnEngineMainThread(SubmitAnalyticsData, waitForCompletion: false);

    /// <summary>The source and the medium of the link that led to the installation.</summary>
    public static string FormatReferrer(string referrer)
    {
        if (referrer == "")
            return "(direct) / (none)";
        var parts = referrer.Split('&').Select(part => part.Split('=')).ToArray();
        return $"{Find("utm_source") ?? "(no source)"} / {Find("utm_medium") ?? "(no medium)"}";

        string? Find(string name) => Array.FindLast(parts, part => part[0] == name) is { } found ? found.ElementAtOrDefault(1) ?? "" : null;
    }

    static void SubmitAnalyticsData()
    {
        VantorAnalyticsEvents.SetTestUser(TestDevice.IsTestDevice());
        if (NativeBridge.Instance?.ConsumeAndReturnReferrer() is { } referrer)
            VantorAnalyticsEvents.SetReferrer(FormatReferrer(referrer), referrer);
    }
}
