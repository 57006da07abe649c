using System.Collections;
using System.Globalization;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>How a bundle is packed: as small as can be, quick to read, as it is, or not at all.</summary>
public enum AssetBundleCompression
{
    LZMA = 0,
    LZ4 = 1,
    Resources = 2,
    DontInclude = 3,
}

/// <summary>What the build of the bundles and their loader agree on.</summary>
public static class AssetBundleBuildInfo
{
    /// <summary>Pictures may be packed for screens of these sizes, in parts of the design's.</summary>
    public static readonly float[] BundleScales = [1, .5f, .25f];

    /// <summary>Bundles that come with the game and are loaded only on demand.</summary>
    public static readonly string[] ExtraBundles = [];
    public const int BundleManifestCount = 1;

    /// <summary>How each bundle is packed; those that are not listed count as `LZMA`.</summary>
    public static readonly IReadOnlyDictionary<string, AssetBundleCompression> AssetBundleCompressionSettings = new Dictionary<
        string,
        AssetBundleCompression
    >
    {
        ["local/resources"] = AssetBundleCompression.Resources,
        ["local/onlaunch"] = AssetBundleCompression.Resources,
    };
}

/// <summary>
/// The bundles that come with the game: folders and zip files in "Bundles" beside the program, listed by a manifest there.
/// A build without that folder has none.
/// </summary>
public static class AssetBundleLoader
{
    public const string FolderName = "Bundles";
    public const string AssetBundleLocalFolder = "local/";
    public const string AssetBundleManualFolder = "manual/";
    public const string AssetBundleLocalScenes = "local/scenes";
    const string ManifestBundle = "Bundles",
        ManifestObject = "AssetBundleManifest";

    static readonly Dictionary<string, AssetBundle> LoadedBundles = [];
    static readonly Dictionary<string, BundleRequest> LoadingBundles = [];
    static BundleRequest? manifestLoader;
    static AssetBundleManifest?[]? manifests;
    static bool manifestLoaded;

    static AssetBundleLoader() =>
        FreshStart.Add(static () =>
        {
            Reset();
            LoadingBundles.Clear();
            (manifestLoader, DefaultAssetBundleScale) = (null, 1);
        });

    static string Folder => Path.Combine(BuiltInFiles.Folder, FolderName);
    static string AssetBundleRootURL => new Uri(Folder).AbsoluteUri;

    public static float DefaultAssetBundleScale { get; private set; } = 1;

    /// <summary>
    /// Sets the height that pictures were drawn for, in pixels, by which the smallest ones are chosen that are sharp on this
    /// screen.
    /// </summary>
    public static void SetDesignResolution(float designResolution)
    {
        var ratio = Window.Height / designResolution;
        DefaultAssetBundleScale = AssetBundleBuildInfo
            .BundleScales.Where(scale => scale >= ratio)
            .DefaultIfEmpty(AssetBundleBuildInfo.BundleScales.Max())
            .Min();
    }

    /// <summary>The ending of bundles with pictures for this screen: "100" for full size, "12_5" for an eighth.</summary>
    public static string GetScaleVariant() =>
        (DefaultAssetBundleScale * 100).ToString("0.##", CultureInfo.InvariantCulture).Replace('.', '_');

    public static string GetAssetBundleURL(string name, string variant = "") => $"{AssetBundleRootURL}/{FullName(name, variant)}";

    static string FullName(string name, string variant) => string.IsNullOrEmpty(variant) ? name : $"{name}.{variant}";

    /// <summary>Loads the manifest once. Those who ask meanwhile wait for it.</summary>
    public static IEnumerator LoadAssetBundleManifest()
    {
        while (!manifestLoaded && manifestLoader != null)
            yield return null;
        if (manifestLoaded)
            yield break;
        var found = new AssetBundleManifest?[AssetBundleBuildInfo.BundleManifestCount];
        try
        {
            for (var i = 0; i < found.Length; i++)
            {
                if (!Directory.Exists(Folder))
                {
                    found[i] = new AssetBundleManifest([]);
                    continue;
                }
                yield return manifestLoader = new BundleRequest(ManifestBundle + i, new(GetAssetBundleURL(ManifestBundle + i), default));
                found[i] = ReadManifest(i, manifestLoader.Bundle);
            }
            (manifests, manifestLoaded) = (found, true);
        }
        finally
        {
            manifestLoader = null;
        }
    }

    static AssetBundleManifest? ReadManifest(int number, AssetBundle? bundle)
    {
        EngineLog.Assert(bundle != null, $"Unable to load manifest asset bundle from {ManifestBundle}{number}");
        if (bundle == null)
            return null;
        var listed = bundle.Load(ManifestObject, typeof(string)) is string text ? Json.ParseObject(text) : null;
        EngineLog.Assert(listed != null, $"Unable to load manifest from {ManifestBundle}{number}");
        bundle.Unload(false);
        return listed == null ? null : new AssetBundleManifest(listed);
    }

    /// <summary>
    /// Loads a bundle, whose name may be an address. The callback gets null when it or something that it needs cannot be
    /// loaded.
    /// </summary>
    public static IEnumerator LoadAssetBundle(
        string name,
        string variant = "",
        Action<AssetBundle?>? callback = null,
        bool addToPrefabLoader = true,
        bool loadDependencies = true
    )
    {
        var fullName = FullName(name, variant);
        if (!LoadedBundles.ContainsKey(fullName))
        {
            if (!manifestLoaded)
                yield return LoadAssetBundleManifest();
            if (manifests?[0] is not { } manifest)
            {
                EngineLog.Assert(false, $"Trying to load asset bundle \"{name}\" but no manifest was found.");
                callback?.Invoke(null);
                yield break;
            }
            foreach (var needed in loadDependencies ? manifest.GetAllDependencies(name) : [])
            {
                AssetBundle? dependency = null;
                yield return LoadAssetBundle(needed, "", loaded => dependency = loaded, addToPrefabLoader: false, loadDependencies: false);
                if (dependency != null)
                    continue;
                callback?.Invoke(null);
                yield break;
            }
            if (LoadingBundles.ContainsKey(fullName))
                while (LoadingBundles.ContainsKey(fullName))
                    yield return null;
            else
                yield return Load(name, fullName);
        }
        var bundle = LoadedBundles.GetValueOrDefault(fullName);
        if (bundle != null && addToPrefabLoader)
            PrefabLoader.AddAssetBundle(bundle);
        callback?.Invoke(bundle);
    }

    static IEnumerator Load(string name, string fullName)
    {
        var hash = GetAssetBundleHash(fullName);
        using var request = new BundleRequest(
            fullName,
            new(fullName.Contains("://") ? fullName : $"{AssetBundleRootURL}/{fullName}", hash)
        );
        LoadingBundles[fullName] = request;
        try
        {
            yield return request;
            if (request.Bundle is not { } bundle)
            {
                EngineLog.Assert(false, $"Failed to load asset bundle \"{fullName}\" with error {request.Error}");
                yield break;
            }
            LoadedBundles[fullName] = bundle;
            if (fullName.Contains("://") && hash != 0)
                ClearOtherCachedBundles(name, hash);
        }
        finally
        {
            LoadingBundles.Remove(fullName);
        }
    }

    /// <summary>Loads a bundle in the size for this screen.</summary>
    public static IEnumerator LoadScaledAssetBundle(string name, Action<AssetBundle?>? callback = null) =>
        LoadAssetBundle(name, GetScaleVariant(), callback);

    /// <summary>
    /// Loads everything in a folder such as "local/". `setLoadingBundle` gets the name of each bundle before it is loaded.
    /// </summary>
    public static IEnumerator LoadAssetBundleFolder(
        string folderName,
        Action<string> setLoadingBundle,
        Action? callback = null,
        bool loadDependencies = false
    )
    {
        if (string.IsNullOrWhiteSpace(folderName))
            throw new ArgumentException("folderName can't be null, empty, nor white space!");
        var folder = folderName.Trim().TrimEnd('/') + "/";
        return LoadFolder();

        IEnumerator LoadFolder()
        {
            yield return LoadAssetBundleManifest();
            var listed = (manifests ?? []).OfType<AssetBundleManifest>().ToArray();
            var variants = listed.SelectMany(static manifest => manifest.BundlesWithVariant).ToHashSet();
            IssueManager.LogIssue(IssueManager.IssueType.SlowStartup, "Asset bundle variants collected");
            foreach (var name in variants.Select(static variant => variant[..variant.LastIndexOf('.')]).Distinct().Where(IsInFolder))
            {
                setLoadingBundle(name);
                yield return LoadScaledAssetBundle(name);
            }
            IssueManager.LogIssue(IssueManager.IssueType.SlowStartup, "Asset bundle scaled variants loaded");
            foreach (
                var name in listed
                    .SelectMany(static manifest => manifest.AllBundles)
                    .Where(name => !variants.Contains(name) && IsInFolder(name))
            )
            {
                setLoadingBundle(name);
                yield return LoadAssetBundle(name, loadDependencies: loadDependencies);
            }
            IssueManager.LogIssue(IssueManager.IssueType.SlowStartup, "Non-variant asset bundles loaded");
            callback?.Invoke();
        }

        bool IsInFolder(string name) => name.StartsWith(folder, StringComparison.Ordinal);
    }

    public static bool IsAssetBundleLoaded(string fullName) => LoadedBundles.ContainsKey(fullName);

    public static AssetBundle? GetAssetBundle(string name, string variant = "") => LoadedBundles.GetValueOrDefault(FullName(name, variant));

    public static AssetBundle? GetScaledAssetBundle(string name) => GetAssetBundle(name, GetScaleVariant());

    public static BundleRequest? GetLoadingAssetBundle(string name) =>
        LoadingBundles.GetValueOrDefault(name) ?? LoadingBundles.GetValueOrDefault(FullName(name, GetScaleVariant()));

    /// <summary>Unloads a bundle with all that was made of it.</summary>
    public static void UnloadAssetBundle(string name, string variant = "")
    {
        if (!LoadedBundles.Remove(FullName(name, variant), out var bundle))
            return;
        PrefabLoader.RemoveAssetBundle(bundle);
        bundle.Unload(true);
    }

    public static IReadOnlyList<AssetBundleManifest?> GetAssetBundleManifests() => manifests ?? [];

    public static IReadOnlyList<string> GetAllDependencies(string bundleName) =>
        FindManifest(bundleName)?.GetAllDependencies(bundleName) ?? [];

    /// <summary>The hash of a bundle; 0 when no manifest lists it.</summary>
    public static UInt128 GetAssetBundleHash(string bundleName) => FindManifest(bundleName)?.GetHash(bundleName) ?? default;

    static AssetBundleManifest? FindManifest(string bundleName) =>
        Array.Find(manifests ?? [], manifest => manifest?.Contains(bundleName) == true);

    /// <summary>Deletes all other versions of a bundle from the cache. It may be named by its address.</summary>
    public static bool ClearOtherCachedBundles(string bundleName, UInt128 hash)
    {
        EngineLog.Assert(hash != 0, "invalid bundleHash");
        if (hash == 0)
            return false;
        var name = BundleCache.NameOf(bundleName);
        EngineLog.Assert(!string.IsNullOrWhiteSpace(name), "invalid bundleName");
        return !string.IsNullOrWhiteSpace(name) && BundleCache.ClearOthers(name, hash);
    }

    /// <summary>Forgets the manifests and unloads everything; the next load begins anew.</summary>
    public static void Reset()
    {
        if (!manifestLoaded)
            return;
        (manifestLoaded, manifests) = (false, null);
        foreach (var bundle in LoadedBundles.Values)
        {
            PrefabLoader.RemoveAssetBundle(bundle);
            bundle.Unload(true);
        }
        LoadedBundles.Clear();
    }
}
