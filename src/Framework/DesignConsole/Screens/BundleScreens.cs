/*
 * Shows which asset bundles are on the device and lets a tester load, download or unload one. The
 * first page gathers the names and asks for remote tokens once, when it is created, and its draw
 * function then works on those captured values. A link opens the page of one bundle, which looks
 * up the token and the loaded bundle again at each draw, so a button only starts work and a later
 * draw shows the outcome. CreateRCI gives the remote manager the same identifier for a name in
 * both places.
 */
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Vantor.DesignConsole;

/// <summary>Pages over the cache of downloaded content and the bundles that the manifests name.</summary>
public static class BundleScreens
{
    static RemoteBundleManager Remote => RemoteBundleManager.Instance;

    public static DesignConsoleScreen DesignConsoleRemoteCacheScreen()
    {
        var names = AssetBundleLoader.GetAssetBundleManifests().SelectMany(static manifest => manifest?.AllBundles ?? []).ToList();
        // The drive's figures become fixed text here, while the occupied space stays a variable of
        // its own because clearing the cache changes it.
        var (drive, occupied) = (new DriveInfo(ApplicationUtils.PersistentDataPath), BundleCache.SpaceOccupied);
        var space = $"    Maximum available disk space: {drive.TotalSize}\n    Space free: {drive.AvailableFreeSpace}";
        // Only bundles that are not local need a token. The page of a bundle offers its remote
        // download only once a token is found.
        Remote.GetTokens([.. names.Where(static name => !IsLocal(name)).Select(CreateRCI)], null);
        return new(
            "Remote Content Cache",
            (form, console) =>
            {
                form.Text($"<b>Caches</b>\n  - Path: {Text.AsWritten(BundleCache.Folder)}\n{space}\n    Space occupied: {occupied}");
                if (form.Button("Clear Cache"))
                {
                    BundleCache.Clear();
                    // The draw function shows the captured number, so it has to be read again or
                    // the old size would stay on the page.
                    occupied = BundleCache.SpaceOccupied;
                }
                form.Text("\n<b>Asset Bundles</b>");
                foreach (var name in names)
                    console.Link(Loaded(name) == null ? name : $"{name}*", () => DesignConsoleAssetBundleScreen(name));
            }
        );
    }

    static RemoteContentIdentifier CreateRCI(string name) =>
        new(null, IsLocal(name) ? name : RemoteBundleConfigurationFile.ContentName(name), name);

    /// <summary>Whether the bundle ships with the game, and is not on the server.</summary>
    static bool IsLocal(string name) => RemoteBundleConfigurationFile.RemoteBundleConfiguration?.ContainsKey(name) != true;

    /// <summary>
    /// The remote manager is asked only when the local loader has no bundle of this name.
    /// </summary>
    static AssetBundle? Loaded(string name) =>
        AssetBundleLoader.GetAssetBundle(name) ?? Remote.GetLoadedAssetBundle(Remote.GetTokenForContent(CreateRCI(name)));

    /// <summary>The page of one bundle. Leaving it stops its download.</summary>
    static DesignConsoleScreen DesignConsoleAssetBundleScreen(string name)
    {
        var (identifier, hash) = (CreateRCI(name), AssetBundleLoader.GetAssetBundleHash(name));
        // Shared by Draw and OnClose. It stays null until the first remote download, so closing
        // the page before that cancels nothing.
        GetContentSimpleDelegate? download = null;
        var failure = "";
        return new(name, Draw) { OnClose = () => download?.Cancel() };

        void Draw(Form form, DesignConsoleDisplayer console)
        {
            var token = Remote.GetTokenForContent(identifier);
            if (token != null)
                form.Text(Text.AsWritten($"{token}"));
            form.Text($"Expected Version: {hash:x32}");
            form.Text($"Is Local Cached: {BundleCache.Contains(new(AssetBundleLoader.GetAssetBundleURL(name), hash))}");
            form.Text($"Is Remote Cached: {Remote.IsCached(token, hash)}");
            if (Loaded(name) is { } bundle)
            {
                DrawLoaded(form, bundle, token);
                return;
            }
            // The load ends after this draw. Its callback leaves a message for later draws, and a
            // success clears an earlier one.
            if (IsLocal(name) && form.Button("Load Local"))
                ThreadingUtil.Instance.RunLater(
                    AssetBundleLoader.LoadAssetBundle(name, callback: loaded => failure = loaded == null ? "Unable to load locally" : "")
                );
            // A null download does not match the pattern, so this is false before the first press
            // as well as after an error, a finished bundle or a cancellation.
            var isDownloading = download is { Error: null, DownloadedBundle: null, Canceled: false };
            // The button is tested before isDownloading so that it is still drawn during a
            // download; a press then does nothing.
            if (token != null && form.Button("Load Remote") && !isDownloading)
                ThreadingUtil.Instance.RunLater(Remote.DownloadBundle(identifier, token, download = new(), float.PositiveInfinity));
            if (isDownloading)
                form.Text($"Downloading... {download!.PercentComplete:P1}\n{DataSizeUtil.FormatDataSize(download.TotalSizeInBytes)}");
            form.Text(Text.AsWritten(download?.Error ?? failure));
        }

        void DrawLoaded(Form form, AssetBundle bundle, RemoteContentToken? token)
        {
            form.Text("Cached Versions:");
            foreach (var version in BundleCache.VersionsOf(token?.URL ?? name))
                form.Text(version.StartsWith($"{hash:x32}") ? $" {version} (Current Version)" : $" {version}");
            if (form.Button("Unload"))
            {
                AssetBundleLoader.UnloadAssetBundle(name);
                // Loaded looks in both places, so both must let go of the bundle. The return keeps
                // the contents of an unloaded bundle from being read.
                Remote.Unload(token, unloadAllLoadedObjects: true);
                return;
            }
            form.Text("<b>Contents:</b>");
            foreach (var entry in bundle.IsSceneBundle ? bundle.ScenePaths : bundle.AssetNames)
                form.Text(entry);
        }
    }
}
