namespace Vantor.Util;

/// <summary>Hears how a download goes. Exactly one of the two results ends it. Main thread.</summary>
public interface IGetContentDelegate
{
    void ContentRetrieved(AssetBundle bundle, RemoteContentToken cacheToken);
    void ContentNotRetrieved(string error);

    /// <summary>Called as the download goes on. `percent` is 0..1; the size is below 1 when it is unknown.</summary>
    void Progress(float percent, int totalSizeInBytes);

    /// <summary>Asked while the download runs; false stops it for all who wait for it.</summary>
    bool ShouldContinue(float timeSinceLastUpdate);
}

/// <summary>Notes how one download goes, and tells of it by events and notifications.</summary>
public class GetContentSimpleDelegate : IGetContentDelegate
{
    public const string ContentRetrievedNotification = "GetContentRetrieved",
        ContentNotRetrievedNotification = "GetContentNotRetrieved";

    public sealed class RetrievalEventArgs(GetContentSimpleDelegate downloader) : EventArgs
    {
        public GetContentSimpleDelegate Downloader => downloader;
    }

    /// <summary>The end and the progress of the download. A result removes the subscribers of all three events.</summary>
    public event EventHandler<RetrievalEventArgs>? OnContentRetrieved,
        OnContentNotRetrieved,
        OnProgress;

    public AssetBundle? DownloadedBundle { get; private set; }
    public RemoteContentToken? Token { get; private set; }
    public string? Error { get; private set; }
    public float PercentComplete { get; private set; }
    public int TotalSizeInBytes { get; private set; }
    public bool Canceled { get; private set; }

    public void Cancel() => Canceled = true;

    public virtual bool ShouldContinue(float timeSinceLastUpdate) => !Canceled;

    public virtual void ContentRetrieved(AssetBundle bundle, RemoteContentToken cacheToken)
    {
        (DownloadedBundle, Token) = (bundle, cacheToken);
        End(OnContentRetrieved, ContentRetrievedNotification);
    }

    public virtual void ContentNotRetrieved(string error)
    {
        Error = error;
        End(OnContentNotRetrieved, ContentNotRetrievedNotification);
    }

    public virtual void Progress(float percent, int totalSizeInBytes)
    {
        (PercentComplete, TotalSizeInBytes) = (percent, totalSizeInBytes);
        OnProgress?.Invoke(this, new(this));
    }

    void End(EventHandler<RetrievalEventArgs>? handler, string notificationName)
    {
        handler?.Invoke(this, new(this));
        OnContentRetrieved = OnContentNotRetrieved = OnProgress = null;
        NotificationCenter.DefaultCenter.PostNotification(notificationName, this);
    }
}
