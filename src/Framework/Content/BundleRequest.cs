using System.IO.Hashing;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// A bundle on its way: from a file, from the cache, or over the network. A download is checked and opened before the cache
/// gets it. A routine can wait for it. Main thread only; a worker reads, checks and writes.
/// </summary>
public sealed class BundleRequest : IWaitable, IDisposable
{
    public const int LargestBundle = 64 << 20;
    const float LongestDownload = 600;

    readonly string name;
    readonly BundleKey key;
    readonly NetworkRequest? download;
    Job<(AssetBundle? Bundle, string Error)>? opening;

    static BundleRequest() => FreshStart.Add(static () => Interpret = null);

    public BundleRequest(string name, BundleKey key)
    {
        (this.name, this.key) = (name, key);
        if (Uri.TryCreate(key.URL, UriKind.Absolute, out var address) && address.IsFile)
            Begin(() => Interpreted(new(name, address.LocalPath)));
        else if (BundleCache.Contains(key))
            Begin(OpenCached);
        else
            download = new NetworkRequest(key.URL) { LargestAnswer = LargestBundle, Timeout = LongestDownload }.Send();
    }

    /// <summary>Lets the game make more of a bundle than files, or refuse it with an exception. Runs on a worker.</summary>
    public static Func<FileBundle, AssetBundle>? Interpret { get; set; }

    public bool IsDone
    {
        get
        {
            if (opening == null && download is { IsDone: true, Bytes: var bytes, Error: var error })
                Begin(() => error == "" ? OpenAndKeep(bytes) : throw new IOException(error));
            return opening is { IsDone: true };
        }
    }

    /// <summary>How far the request has come, 0..1.</summary>
    public float Progress => Bundle != null ? 1 : Math.Min(.99f, download?.DownloadProgress ?? 0);

    /// <summary>The size in bytes that the server has announced; 0 until then.</summary>
    public int ContentLength => download?.ContentLength ?? 0;

    /// <summary>What went wrong; empty while all is well.</summary>
    public string Error => opening is { IsDone: true } ? opening.Result.Error : "";
    public AssetBundle? Bundle => opening is { IsDone: true } ? opening.Result.Bundle : null;

    public void Dispose() => download?.Abort();

    /// <summary>A download may well be damaged: what cannot be opened is an answer, not a fault of the program.</summary>
    void Begin(Func<AssetBundle> open) =>
        opening = App.StartJob<(AssetBundle?, string)>(() =>
        {
            try
            {
                return (open(), "");
            }
            catch (Exception e)
            {
                return (null, e.Message);
            }
        });

    static AssetBundle Interpreted(FileBundle files) => Interpret?.Invoke(files) ?? files;

    AssetBundle OpenAndKeep(byte[] content)
    {
        if (key.CRC != 0 && Crc32.HashToUInt32(content) != key.CRC)
            throw new InvalidDataException("The bundle's checksum is wrong.");
        var files = new FileBundle(name, content);
        files.CheckAll();
        var bundle = Interpreted(files);
        BundleCache.Keep(key, content);
        return bundle;
    }

    /// <summary>Opens the cached copy. One that cannot be opened is deleted, so that the next try fetches it anew.</summary>
    AssetBundle OpenCached()
    {
        try
        {
            return Interpreted(new(name, BundleCache.Read(key)));
        }
        catch
        {
            BundleCache.Evict(key.URL);
            throw;
        }
    }
}
