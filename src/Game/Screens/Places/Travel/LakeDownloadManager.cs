using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>Knows which lakes can be fished on this device, and fetches the others. One that is unlocked comes in the background.</summary>
public sealed class LakeDownloadManager : LevelDownloadManager<Lake>
{
    static LakeDownloadManager? instance;

    static LakeDownloadManager() => FreshStart.Add(static () => instance = null);

    LakeDownloadManager()
    {
        NotificationCenter.DefaultCenter.AddObserver(LakeUnlocked, LakeStatusManager.LakeUnlockedNotification);
        if (!Clock.IsStepped)
            DownloadWarmUp.Begin(typeof(LakeDownloadManager), typeof(LevelDownloadManager<Lake>), typeof(LakeBundle));
    }

    public static LakeDownloadManager Instance => instance ??= new();

    /// <summary>Creates the manager, so that it is notified of unlocked lakes.</summary>
    public static void Initialize() => _ = Instance;

    /// <summary>Unloads all bundles and deletes what was fetched. The game must then begin again from its loading scene.</summary>
    public void DeleteDownloadedContent()
    {
        AssetBundleLoader.Reset();
        RemoteBundleManager.Instance.UnloadAll(true);
        BundleCache.Clear();
        RecheckAllLevels();
    }

    public override bool IsLocal(Lake level) => level.SortOrder == 0 || level.ID == LakeDatabase.TutorialLakeID;

    public override bool LevelsAreScenes() => true;

    public override string LevelIdentifyingAsset(Lake level) =>
        (level.GetLocations().FirstOrDefault() ?? LakeLocation.DefaultLocation).LocationScene;

    public override string BundleName(Lake level) => LakeBundle.NameOf(level);

    public override string ContentName(Lake level) => ContentName(BundleName(level));

    public override string ContentName(string bundleName) => RemoteBundleConfigurationFile.ContentName(bundleName);

    void LakeUnlocked(Notification note)
    {
        if (note.UserInfo.Get<Lake>(LakeStatusManager.LakeKey) is { } lake)
            ThreadingUtil.Instance.RunOnEngineMainThread(
                () => EnsureLevelReady(lake, LevelDownloadAllowance.WifiOnly),
                waitForCompletion: false
            );
    }
}
