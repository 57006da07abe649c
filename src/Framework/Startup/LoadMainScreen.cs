using System.Collections;
using Vantor.Analytics;
using Vantor.Engine;
using Vantor.Orvane;

namespace Vantor.Util;

/// <summary>
/// Leads the first scene of the program: opens the game's content, waits until the device knows its id, and goes on to the next scene.
/// </summary>
public sealed class LoadMainScreen : Component
{
    /// <summary>The scene that holds it. Loading it starts the game anew.</summary>
    public const string FirstScene = "LoadingScene";

    readonly List<string> bundles = [];

    public required string SceneName { get; init; }

    /// <summary>The height in pixels that the pictures were made for.</summary>
    public float DesignResolution { get; init; } = Window.DesignHeight;

    /// <summary>The bundle that is being opened at the moment.</summary>
    public string LoadingBundle => bundles is [.., var last] ? last : "";

    protected override void OnStart()
    {
        if (!SlowStartupDetection.SlowStartupDetectionBegun(SlowStartupDetection.CheckPoint.AppLaunchStart))
            SlowStartupDetection.BeginSlowStartupDetection(SlowStartupDetection.CheckPoint.AppLaunchStart);
        DesignConsole.DesignConsoleLoggingScreen.InitializeReadingLogs();
        SlowStartupDetection.LogIssue(
            AssetBundleLoader.GetAssetBundleManifests().Count > 0 ? "Asset bundles already loaded" : "Asset bundles need to be loaded"
        );
        StartRoutine(StartLoad());
    }

    IEnumerator StartLoad()
    {
        StartUpLog.Run("DeviceUID", DeviceUID.CacheDeviceUIDNow);

        Log.D("Running on device");
        UserFunnelLogger.AppLaunch();
        VantorAnalyticsEvents.AppLaunchStarted();

        SlowStartupDetection.EndSlowStartupDetection(SlowStartupDetection.CheckPoint.AppLaunchStart);
        SlowStartupDetection.BeginSlowStartupDetection(SlowStartupDetection.CheckPoint.AppLaunchSuccessful);
        yield return LoadContent();
        while (DeviceUID.GetDeviceUIDNonBlocking() == null)
            yield return null;
        Object.SendMessage("WillLoadInitialScene", this);
        yield return LoadNextScene();
    }

    IEnumerator LoadContent()
    {
        SlowStartupDetection.LogIssue("Loading main assets");
        AssetBundleLoader.SetDesignResolution(DesignResolution);
        for (var goOn = false; !goOn; )
        {
            bundles.Clear();
            yield return AssetBundleLoader.LoadAssetBundleFolder(AssetBundleLoader.AssetBundleLocalFolder, bundles.Add);
            if (MissingBundles() is not [_, ..] missing)
                break;
            int? answer = null;
            NativeDialog.Show(
                "Damaged Files",
                $"Parts of the game cannot be read: {string.Join(", ", missing)}. Please install the game again.",
                ["Try again", "Play on"],
                pressed => answer = pressed
            );
            while (answer == null)
                yield return null;
            goOn = answer != 0;
            if (!goOn)
                AssetBundleLoader.Reset();
        }
        SlowStartupDetection.LogIssue("Asset bundles loaded");
        StartUpLog.Note("AssetBundleLoader", "the content is open");
    }

    /// <summary>The bundles that are missing. Without their manifest it is not known what there should be.</summary>
    string[] MissingBundles() =>
        AssetBundleLoader.GetAssetBundleManifests().Contains(null)
            ? ["Bundles"]
            :
            [
                .. bundles.Where(static name =>
                    AssetBundleLoader.GetAssetBundle(name) == null && AssetBundleLoader.GetScaledAssetBundle(name) == null
                ),
            ];

    IEnumerator LoadNextScene()
    {
        while (true)
        {
            var load = Scenes.Load(SceneName);
            yield return load;
            if (load.Error == null)
                yield break;
            // A null answer means that this scene, and this routine with it, has ended.
            int? answer = null;
            NativeDialog.Show(
                "Damaged Files",
                $"The game cannot start: {load.Error?.Message} Please install it again.",
                ["Try again", "Quit"],
                pressed => answer = pressed
            );
            while (answer == null)
                yield return null;
            if (answer != 0)
                App.Quit();
        }
    }
}
