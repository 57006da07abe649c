using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// Has the JIT compile the download's code on a worker. Else the first download, which may run behind a fight, costs several frames.
/// </summary>
public static class DownloadWarmUp
{
    /// <summary>Begins compiling. `callers` are the game's own types that take part.</summary>
    public static void Begin(params Type[] callers) =>
        App.StartJob(() =>
        {
            Type[] own =
            [
                typeof(AssetBundleLoader),
                typeof(AssetBundleManifest),
                typeof(BundleCache),
                typeof(BundleKey),
                typeof(BundleRequest),
                typeof(LevelDownloadDelegate),
                typeof(NetworkRequest),
                typeof(PrefabLoader),
                typeof(RemoteBundleConfigurationFile),
                typeof(RemoteBundleManager),
                typeof(RemoteContentIdentifier),
                typeof(RemoteContentToken),
                typeof(TokenFile),
                typeof(TokenRequest),
            ];
            foreach (var type in own.Concat(callers))
                ObjectUtil.PreWarmMethods(type);
            Rehearse();
        });

    /// <summary>Runs the library's generic code, which is compiled only by running it. This changes nothing.</summary>
    static void Rehearse()
    {
        const string Name = "a bundle that is not there";
        var token = RemoteContentToken.GenerateToken(
            """{"contentURL": "https://example.test/a/warm-up", "contentCRC": 4000000000, "contentSize": 1}""",
            out _
        )!;
        _ = (TokenFile.TextOf(new() { [Name] = token }), token.GetHashCode(), token.Equals(token));
        _ = (RemoteBundleConfigurationFile.RemoteBundleConfiguration, AssetBundleBuildInfo.ExtraBundles.Contains(Name));
        _ = (
            AssetBundleLoader.GetAllDependencies(Name),
            AssetBundleLoader.GetAssetBundleHash(Name) != 0,
            new AssetBundleManifest([]).GetHash(Name)
        );
        _ = BundleCache.Contains(new(token.URL, 1, 1));
        _ = TokenRequest.Make(token.URL, Name, Name, Name, screen: default);
        List<RemoteContentIdentifier> identifiers = [new(null, Name), new(null, Name)];
        _ = new LevelDownloadDelegate(Name, [], [.. identifiers.Distinct()]).IsUnderWay;
    }
}
