using System.Reflection;
using System.Runtime.CompilerServices;

namespace Vantor.Util;

/// Has the JIT compile the download's code on a worker. Else the first download, which may run behind a fight, costs several frames.
public static class DownloadWarmUp
{
    const BindingFlags Own =
        BindingFlags.DeclaredOnly | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.Static;

    /// `callers` are the game's own types that take part.
    public static void Begin(params Type[] callers) =>
        ThreadingUtil.Instance.RunOnBackgroundThread(() =>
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
                Compile(type);
            Rehearse();
        });

    /// Routines and lambdas are nested types.
    static void Compile(Type type)
    {
        var arguments = Array.ConvertAll(type.GenericTypeArguments, static argument => argument.TypeHandle);
        foreach (var method in type.GetMembers(Own).OfType<MethodBase>())
            if (method is { IsAbstract: false, ContainsGenericParameters: false })
            {
                // A virtual method is passed over until it has an entry point.
                method.MethodHandle.GetFunctionPointer();
                RuntimeHelpers.PrepareMethod(method.MethodHandle, arguments);
            }
        if (type.IsNested)
            RuntimeHelpers.RunClassConstructor(type.TypeHandle);
        foreach (var nested in type.GetNestedTypes(Own).Where(nested => nested.GetGenericArguments().Length == arguments.Length))
            Compile(nested.IsGenericType ? nested.MakeGenericType(type.GenericTypeArguments) : nested);
    }

    /// The library's generic code is compiled only by running it. Nothing here changes anything.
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
