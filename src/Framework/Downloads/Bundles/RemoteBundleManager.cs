using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// Gets bundles from the server: a token first, then the file, which stays in the `BundleCache`. What has come is registered
/// with `PrefabLoader`. Main thread only, but for `GetContentAsync`.
/// </summary>
public sealed partial class RemoteBundleManager
{
    static RemoteBundleManager? instance;

    readonly Dictionary<RemoteContentToken, AssetBundle> loadedBundles = [];

    static RemoteBundleManager() => FreshStart.Add(static () => instance = null);

    RemoteBundleManager() { }

    public static RemoteBundleManager Instance => instance ??= new();

    public string ContentRequestURL { get; } = Orvane.Orvane.BaseAddress + TokenRequest.Path;

    /// <summary>The bucket of content that names none.</summary>
    public string? DefaultBucket { get; set; }

    TokenFile Stored { get; } = new();

    public RemoteContentToken? GetTokenForContent(RemoteContentIdentifier? identifier) =>
        identifier is { HasContent: true } ? Stored.Tokens.GetValueOrDefault(KeyOf(identifier)) : null;

    /// <summary>Whether the cache has the content. Only bundles of the game's own manifest have a hash.</summary>
    public bool IsCached(RemoteContentToken? token, UInt128 hash) =>
        token is { IsExpired: false } && hash != 0 && BundleCache.Contains(KeyInCache(token, hash));

    public bool IsCached(RemoteContentIdentifier identifier) => IsCached(GetTokenForContent(identifier), GetHashForIdentifier(identifier));

    /// <summary>Whether a copy lies on this machine, listed in the manifest or not, and however old its token is.</summary>
    public bool HasCopyOf(RemoteContentIdentifier identifier) =>
        GetTokenForContent(identifier) is { } token && BundleCache.Contains(KeyInCache(token, GetHashForIdentifier(identifier)));

    /// <summary>Keeps the cached copy from expiring.</summary>
    public void Use(RemoteContentIdentifier? identifier)
    {
        if (GetTokenForContent(identifier) is { } token)
            BundleCache.MarkUsed(KeyInCache(token, GetHashForIdentifier(identifier!)));
    }

    public AssetBundle? GetLoadedAssetBundle(RemoteContentToken? token) => token == null ? null : loadedBundles.GetValueOrDefault(token);

    public void Unload(RemoteContentToken? token, bool unloadAllLoadedObjects)
    {
        if (token == null || !loadedBundles.Remove(token, out var bundle))
            return;
        PrefabLoader.RemoveAssetBundle(bundle);
        bundle.Unload(unloadAllLoadedObjects);
    }

    /// <summary>Unloads all bundles; their tokens stay.</summary>
    public void UnloadAll(bool unloadAllLoadedObjects)
    {
        foreach (var token in loadedBundles.Keys.ToArray())
            Unload(token, unloadAllLoadedObjects);
    }

    /// <summary>Forgets a token, so that the next request asks the server again.</summary>
    public void Refresh(RemoteContentToken token) => RemoveToken(token, true);

    /// <summary>Forgets the token and what the cache keeps of it.</summary>
    public void Delete(RemoteContentToken? token, bool unloadAllLoadedObjects)
    {
        if (token == null)
            return;
        BundleCache.Evict(token.URL);
        RemoveToken(token, unloadAllLoadedObjects);
    }

    void RemoveToken(RemoteContentToken token, bool unloadAllLoadedObjects)
    {
        if (Stored.Tokens.FirstOrDefault(entry => entry.Value.Equals(token)).Key is { } key)
            Stored.Tokens.Remove(key);
        Stored.Write();
        Unload(token, unloadAllLoadedObjects);
    }

    /// <summary>
    /// Keeps the token of content that has arrived, and deletes the content of an older token, which was needed until now.
    /// </summary>
    void SetTokenForContent(RemoteContentToken token, AssetBundle bundle, string key, BundleKey cached)
    {
        if (Stored.Tokens.TryGetValue(key, out var old) && !old.Equals(token))
        {
            BundleCache.Evict(old.URL, except: cached);
            Unload(old, false);
        }
        Stored.Tokens[key] = token;
        loadedBundles[token] = bundle;
        PrefabLoader.AddAssetBundle(bundle);
        Stored.Write();
    }

    string BucketOf(RemoteContentIdentifier identifier) => identifier.BucketName ?? DefaultBucket ?? "";

    string KeyOf(RemoteContentIdentifier identifier) => $"{BucketOf(identifier)} {identifier.ContentName}";

    static UInt128 GetHashForIdentifier(RemoteContentIdentifier identifier) =>
        AssetBundleLoader.GetAssetBundleHash(identifier.BundleName ?? "");

    static BundleKey KeyInCache(RemoteContentToken token, UInt128 hash) => new(token.URL, hash != 0 ? hash : token.Version, token.CRC);
}
