namespace Vantor.Util;

/// <summary>Names one piece of content at the server. Without a bucket it lies in `RemoteBundleManager.DefaultBucket`.</summary>
public record RemoteContentIdentifier(string? BucketName, string? ContentName, string? BundleName = null)
{
    public RemoteContentIdentifier(ObjectDictionary json)
        : this(json.Get<string>("bucketName"), json.Get<string>("contentName"), json.Get<string>("bundleName")) { }

    /// <summary>The bundle's name in the game's own manifest, which knows its hash.</summary>
    public string? BundleName { get; } = BundleName ?? ContentName;

    public bool HasContent => !string.IsNullOrEmpty(ContentName);

    public virtual ObjectDictionary ToJSON(ObjectDictionary? target = null)
    {
        target ??= [];
        if (BucketName != null)
            target["bucketName"] = BucketName;
        if (ContentName != null)
            target["contentName"] = ContentName;
        if (BundleName != ContentName)
            target["bundleName"] = BundleName;
        return target;
    }

    public sealed override string ToString() => ToJSON().ToJson();
}
