using System.Collections;

namespace Vantor.Util;

/// <summary>When a missing level may be fetched.</summary>
public enum LevelDownloadAllowance
{
    Never,
    WifiOnly,
    Always,
}

public enum LevelDownloadStatus
{
    NotStarted,
    Downloading,
    Canceled,
    Success,
    Failed,
    NotDownloading,
}

/// <summary>A bundle that comes with the game and is loaded on demand: the level's own, or one that it needs.</summary>
public sealed record BundleIsLevel(string Bundle, bool IsLevel);

/// <summary>Levels on their way to this device: the local bundles first, then all tokens, then one download after the other.</summary>
public sealed class LevelDownloadDelegate(string key, List<BundleIsLevel> localBundles, List<RemoteContentIdentifier> downloads)
    : IGetContentDelegate
{
    readonly int downloadCount = downloads.Count;
    List<RemoteContentToken>? tokens;
    AssetBundle? bundle;
    bool knowsAllSizes;
    int currentDownloadSize,
        downloadedSoFar;

    /// <summary>Called after each download, and when the job ends without one.</summary>
    public event EventHandler? DownloadEnded;

    public string Key => key;

    /// <summary>How far the job has come, 0..1.</summary>
    public float PercentComplete { get; private set; }
    public int TotalSizeInBytes { get; private set; }

    /// <summary>The error that ended the job; null for none.</summary>
    public string? Error { get; private set; }

    /// <summary>Cancels the job, which then ends as failed a moment later.</summary>
    public bool Canceled { get; set; }

    /// <summary>Whether the player's connection forbids the download at the moment.</summary>
    public bool Disallowed { get; init; }

    /// <summary>Whether everything is on this device already, and only has to be opened.</summary>
    public bool IsCached { get; init; }

    public LevelDownloadStatus Status =>
        Disallowed ? LevelDownloadStatus.NotDownloading
        : bundle != null ? LevelDownloadStatus.Success
        : !string.IsNullOrEmpty(Error) ? LevelDownloadStatus.Failed
        : Canceled ? LevelDownloadStatus.Canceled
        : PercentComplete > 0 ? LevelDownloadStatus.Downloading
        : LevelDownloadStatus.NotStarted;

    public bool IsUnderWay => Status is LevelDownloadStatus.NotStarted or LevelDownloadStatus.Downloading;

    public RemoteContentIdentifier? GetCurrentRCI() => downloads.FirstOrDefault();

    public RemoteContentToken? GetCurrentToken() => tokens?.FirstOrDefault();

    /// <summary>Calls back when the downloads can begin, or their tokens were refused. That may be inside this call.</summary>
    public void InitializeLoad(Action<LevelDownloadDelegate> callback) => ThreadingUtil.Instance.RunLater(Prepare(callback));

    public void Progress(float percent, int totalSizeInBytes)
    {
        currentDownloadSize = Math.Max(currentDownloadSize, totalSizeInBytes);
        TotalSizeInBytes = Math.Max(TotalSizeInBytes, downloadedSoFar + currentDownloadSize);
        PercentComplete = knowsAllSizes
            ? (downloadedSoFar + currentDownloadSize * percent) / TotalSizeInBytes
            : (downloadCount - downloads.Count + percent) / downloadCount;
    }

    public bool ShouldContinue(float timeSinceLastUpdate) => !Canceled;

    public void ContentRetrieved(AssetBundle bundle, RemoteContentToken cacheToken)
    {
        tokens?.Remove(cacheToken);
        downloads.RemoveAt(0);
        if (downloads.Count == 0)
            this.bundle = bundle;
        (downloadedSoFar, currentDownloadSize) = (downloadedSoFar + currentDownloadSize, 0);
        EndStep();
    }

    public void ContentNotRetrieved(string error)
    {
        Error = error;
        EndStep();
    }

    void EndStep() => DownloadEnded?.Invoke(this, EventArgs.Empty);

    IEnumerator Prepare(Action<LevelDownloadDelegate> callback)
    {
        AssetBundle? level = null;
        foreach (var (name, isLevel) in localBundles)
        {
            AssetBundle? loaded = null;
            yield return AssetBundleLoader.LoadAssetBundle(name, callback: found => loaded = found, addToPrefabLoader: isLevel);
            if (loaded == null)
                Error = "Unable to load local bundle " + name;
            else if (isLevel)
                level = loaded;
            if (IsUnderWay)
                continue;
            EndStep();
            yield break;
        }
        if (downloads.Count == 0)
        {
            bundle = level;
            EndStep();
            yield break;
        }
        RemoteBundleManager.Instance.GetTokens(
            downloads,
            (error, found) =>
            {
                (Error, tokens) = (error, found);
                knowsAllSizes = found?.TrueForAll(static token => token.ContentSize > 0) == true;
                TotalSizeInBytes = found?.Sum(static token => Math.Clamp(token.ContentSize, 0, BundleRequest.LargestBundle)) ?? 0;
                callback(this);
            }
        );
    }
}
