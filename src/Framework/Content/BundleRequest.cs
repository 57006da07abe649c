using Vantor.Engine;

namespace Vantor.Util;

/// A bundle on its way: from a file, from the cache, or over the network and into the cache. A routine can wait for it.
public sealed class BundleRequest : IWaitable, IDisposable
{
    const int Piece = 64 * 1024;
    static readonly HttpClient Client = new() { Timeout = Timeout.InfiniteTimeSpan };

    readonly CancellationTokenSource aborted = new();
    readonly Task<AssetBundle> loading;

    /// `state` tells versions of the same bundle apart: its hash, or any other number that changes with it.
    public BundleRequest(string name, string url, UInt128 state) => loading = Task.Run(() => Load(name, url, state));

    public bool IsDone => loading.IsCompleted;

    /// 0..1.
    public float Progress { get; private set; }

    /// Empty while all is well.
    public string Error =>
        loading.IsFaulted ? loading.Exception.InnerException!.Message
        : loading.IsCanceled ? "The download was stopped."
        : "";
    public AssetBundle? Bundle => loading.IsCompletedSuccessfully ? loading.Result : null;

    public void Dispose() => aborted.Cancel();

    async Task<AssetBundle> Load(string name, string url, UInt128 state)
    {
        var path = new Uri(url) is { IsFile: true } file
            ? file.LocalPath
            : BundleCache.Find(BundleCache.NameOf(url), state) ?? await Download(url, state);
        var bundle = new FileBundle(name, path);
        Progress = 1;
        return bundle;
    }

    async Task<string> Download(string url, UInt128 state)
    {
        using var answer = await Client.GetAsync(url, HttpCompletionOption.ResponseHeadersRead, aborted.Token);
        answer.EnsureSuccessStatusCode();
        var length = answer.Content.Headers.ContentLength ?? 0;
        using var source = await answer.Content.ReadAsStreamAsync(aborted.Token);
        using var content = new MemoryStream();
        var piece = new byte[Piece];
        for (int read; (read = await source.ReadAsync(piece, aborted.Token)) > 0; )
        {
            content.Write(piece, 0, read);
            Progress = length > 0 ? Math.Min(.99f, content.Length / (float)length) : 0;
        }
        return BundleCache.Keep(BundleCache.NameOf(url), state, content.GetBuffer().AsSpan(0, (int)content.Length));
    }
}
