/*
 * Ties a list entry to its content's identifier and the last token known for it, so that a
 * download can start from that token. The token comes from `RemoteBundleManager` on construction,
 * from the replaced entry in `MergeWith`, or from a finished download through the proxy.
 */
using System.Collections;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>One entry of a list from the server, which may name a bundle of its own.</summary>
public class ContentListItem
{
    public ContentListItem(ObjectDictionary json)
    {
        RCI = new(json);
        if (HasContent)
            BundleToken = Bundles.GetTokenForContent(RCI);
    }

    /// <summary>
    /// Stays 0 unless a derived class sets it.
    /// </summary>
    public int ID { get; protected set; }
    public RemoteContentIdentifier RCI { get; }
    public RemoteContentToken? BundleToken { get; private set; }

    public bool HasContent => RCI.HasContent;
    public bool IsContentDownloaded => Bundles.HasCopyOf(RCI);

    static RemoteBundleManager Bundles => RemoteBundleManager.Instance;

    /// <summary>Takes over what is known here from the copy that this one replaces.</summary>
    public virtual void MergeWith(ContentListItem other)
    {
        // Identifiers are records and compare by value; once the entry names other content, the
        // old token would belong to the wrong bundle.
        if (RCI == other.RCI)
            BundleToken = other.BundleToken;
    }

    public virtual ObjectDictionary ToJSON(ObjectDictionary? obj = null) => RCI.ToJSON(obj);

    public override string ToString() => ToJSON().ToJson();

    public IEnumerator DownloadContent(IGetContentDelegate listener, float timeout)
    {
        var proxy = new GetContentDelegateProxy(this, listener);
        // A missing or expired token takes the second path, which starts from the identifier
        // alone.
        return BundleToken is { IsExpired: false } token
            ? Bundles.DownloadBundle(RCI, token, proxy, timeout)
            : Bundles.GetContentCoroutine(RCI, proxy, timeout, GetType().Name);
    }

    sealed class GetContentDelegateProxy(ContentListItem item, IGetContentDelegate listener) : IGetContentDelegate
    {
        public void ContentRetrieved(AssetBundle bundle, RemoteContentToken cacheToken)
        {
            // Stored before the listener is told, which thus finds the new token on the item.
            item.BundleToken = cacheToken;
            listener.ContentRetrieved(bundle, cacheToken);
        }

        public void ContentNotRetrieved(string error) => listener.ContentNotRetrieved(error);

        public void Progress(float percent, int totalSizeInBytes) => listener.Progress(percent, totalSizeInBytes);

        public bool ShouldContinue(float timeSinceLastUpdate) => true;
    }
}
