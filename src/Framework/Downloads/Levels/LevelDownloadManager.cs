using Vantor.Engine;

namespace Vantor.Util;

/// <summary>Knows which levels can be played on this device, and fetches the others with all that they need. Main thread only.</summary>
public abstract class LevelDownloadManager<TLevel>
{
    readonly HashSet<string> loadedLevels = new(StringComparer.OrdinalIgnoreCase);
    readonly Dictionary<string, LevelDownloadDelegate> downloaders = [];

    /// <summary>Seconds that a download may stand still.</summary>
    public virtual float GetContentTimeout { get; set; } = float.PositiveInfinity;

    /// <summary>Whether the level comes with the game and is always there.</summary>
    public abstract bool IsLocal(TLevel level);

    /// <summary>Whether the level comes with the game and is loaded on demand.</summary>
    public virtual bool IsLocalDeferred(TLevel level) => IsLocalDeferred(BundleName(level));

    public bool IsLocalDeferred(string bundleName) => AssetBundleBuildInfo.ExtraBundles.Contains(bundleName);

    /// <summary>The scene or template whose presence shows that the level is loaded.</summary>
    public abstract string LevelIdentifyingAsset(TLevel level);
    public abstract string BundleName(TLevel level);
    public abstract string ContentName(TLevel level);
    public abstract string ContentName(string bundleName);
    public abstract bool LevelsAreScenes();

    public bool IsLevelReady(TLevel level)
    {
        if (IsLocal(level))
            return true;
        var name = LevelIdentifyingAsset(level);
        if (!loadedLevels.Contains(name))
            foreach (var path in LevelsAreScenes() ? PrefabLoader.GetScenes() : PrefabLoader.GetPrefabs())
                loadedLevels.Add(Path.GetFileNameWithoutExtension(path));
        return loadedLevels.Contains(name);
    }

    /// <summary>Whether the level is on this device, or can be downloaded now.</summary>
    public bool IsWithinReach(TLevel level) =>
        IsLevelReady(level)
        || ApplicationUtils.InternetReachability != Reachability.None
        || ListBundles([level]).Downloads.TrueForAll(RemoteBundleManager.Instance.IsCached);

    /// <summary>Forgets which levels are loaded; to be called after bundles have been unloaded.</summary>
    public void RecheckAllLevels() => loadedLevels.Clear();

    /// <summary>Begins to load a level, unless it is ready: then it returns null.</summary>
    public LevelDownloadDelegate? EnsureLevelReady(TLevel level, LevelDownloadAllowance allowance) =>
        IsLevelReady(level) ? null : EnsureLevelsReady(ContentName(level), new[] { level }, allowance);

    /// <summary>
    /// Begins to load levels, unless all are ready: then it returns null. There is one job for each key; asking again gives the
    /// one that is running.
    /// </summary>
    public LevelDownloadDelegate? EnsureLevelsReady(string? key, IReadOnlyList<TLevel> levels, LevelDownloadAllowance allowance)
    {
        if (string.IsNullOrEmpty(key))
            key = string.Join('-', levels.Select(BundleName));
        var missing = levels.Where(level => !IsLevelReady(level)).ToArray();
        if (missing.Length == 0)
            return null;
        if (downloaders.TryGetValue(key, out var running))
        {
            // The cancelled job has not stopped yet, and is wanted again.
            if (MayDownload(allowance))
                running.Canceled = false;
            return running;
        }

        var (localBundles, downloads) = ListBundles(missing);
        var allCached = downloads.TrueForAll(RemoteBundleManager.Instance.IsCached);
        if (!allCached && !MayDownload(allowance))
            return new(key, [], []) { Disallowed = true };
        var job = downloaders[key] = new(key, localBundles, downloads) { IsCached = allCached };
        job.DownloadEnded += (_, _) => DownloadEnded(job);
        job.InitializeLoad(StartLoadNext);
        return job;
    }

    static bool MayDownload(LevelDownloadAllowance allowance) =>
        allowance == LevelDownloadAllowance.Always
        || (allowance == LevelDownloadAllowance.WifiOnly && ApplicationUtils.InternetReachability == Reachability.LocalNetwork);

    /// <summary>The bundles that must be loaded, each once, and what a level needs before the level itself.</summary>
    (List<BundleIsLevel> LocalBundles, List<RemoteContentIdentifier> Downloads) ListBundles(TLevel[] levels)
    {
        var (localBundles, downloads) = (new List<BundleIsLevel>(), new List<RemoteContentIdentifier>());
        foreach (var level in levels)
        {
            var bundleName = BundleName(level);
            if (IsLocalDeferred(level))
            {
                localBundles.Add(new(bundleName, IsLevel: true));
                continue;
            }
            foreach (
                var needed in AssetBundleLoader
                    .GetAllDependencies(bundleName)
                    .Where(static name => !AssetBundleLoader.IsAssetBundleLoaded(name))
            )
                if (!IsLocalDeferred(needed))
                    downloads.Add(new(null, ContentName(needed), needed));
                else if (!localBundles.Exists(listed => listed.Bundle == needed))
                    localBundles.Add(new(needed, IsLevel: false));
            downloads.Add(new(null, ContentName(level), bundleName));
        }
        return (localBundles, [.. downloads.Distinct()]);
    }

    void DownloadEnded(LevelDownloadDelegate job)
    {
        if (job.IsUnderWay)
            StartLoadNext(job);
        else
            Drop(job);
    }

    void StartLoadNext(LevelDownloadDelegate job)
    {
        var manager = RemoteBundleManager.Instance;
        if (job.Status == LevelDownloadStatus.Failed || job.GetCurrentRCI() is not { } identifier)
            Drop(job);
        else if (job.GetCurrentToken() is { } token)
            ThreadingUtil.Instance.RunLater(manager.DownloadBundle(identifier, token, job, GetContentTimeout));
        else
            manager.GetContentAsync(identifier, job, GetContentTimeout, "LevelDownloadManager");
    }

    /// <summary>Ends a job, and logs why it failed, since nobody else tells that of one in the background.</summary>
    void Drop(LevelDownloadDelegate job)
    {
        downloaders.Remove(job.Key);
        if (job is { Status: LevelDownloadStatus.Failed, Canceled: false })
            EngineLog.Write(LogLevel.Warning, $"{job.Key} was not downloaded: {job.Error}");
    }
}
