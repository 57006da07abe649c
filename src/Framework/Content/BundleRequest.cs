using Vantor.Engine;

namespace Vantor.Util;

/// A bundle on its way: from a file, from the cache, or over the network and into the cache. A routine can wait for it.
/// Main thread only; files are read and written by a worker.
public sealed class BundleRequest : IWaitable, IDisposable
{
    const int LargestBundle = 256 << 20;
    const float LongestDownload = 600;

    readonly string name,
        cacheName;
    readonly UInt128 state;
    readonly NetworkRequest? download;
    Task<AssetBundle>? opening;

    /// `state` tells versions of the same bundle apart: its hash, or any other number that changes with it.
    public BundleRequest(string name, string url, UInt128 state)
    {
        (this.name, cacheName, this.state) = (name, BundleCache.NameOf(url), state);
        var path =
            Uri.TryCreate(url, UriKind.Absolute, out var address) && address.IsFile
                ? address.LocalPath
                : BundleCache.Find(cacheName, state);
        if (path != null)
            opening = Open(() => path);
        else
            download = new NetworkRequest(url) { LargestAnswer = LargestBundle, Timeout = LongestDownload }.Send();
    }

    public bool IsDone
    {
        get
        {
            if (opening == null && download is { IsDone: true, Bytes: var bytes, Error: var error })
                opening =
                    error == ""
                        ? Open(() => BundleCache.Keep(cacheName, state, bytes))
                        : Task.FromException<AssetBundle>(new IOException(error));
            return opening is { IsCompleted: true };
        }
    }

    /// 0..1.
    public float Progress => Bundle != null ? 1 : Math.Min(.99f, download?.DownloadProgress ?? 0);

    /// Empty while all is well.
    public string Error => opening?.Exception?.InnerException?.Message ?? "";
    public AssetBundle? Bundle => opening is { IsCompletedSuccessfully: true } ? opening.Result : null;

    public void Dispose() => download?.Abort();

    Task<AssetBundle> Open(Func<string> findFile) => Task.Run<AssetBundle>(() => new FileBundle(name, findFile()));
}
