using System.Collections;
using System.Security.Cryptography;
using System.Text;

namespace Vantor.Util;

/// <summary>Small things from the web, such as pictures, kept in files until the next start. Main thread only.</summary>
public static class WWWCache
{
    const string Prefix = "mvwww";

    public static string UrlToCachePath(string url) => Path.Combine(ApplicationUtils.TemporaryCachePath, Prefix + MD5Hash(url));

    public static string MD5Hash(string text) => Convert.ToBase64String(MD5.HashData(Encoding.UTF8.GetBytes(text))).Replace('/', '_');

    /// <summary>Loads something from the cache or the web. The request is sent before this returns.</summary>
    public static NetworkRequest LoadFromCacheOrDownload(string url) =>
        url != "" && UrlToCachePath(url) is var path && File.Exists(path) ? NetworkRequest.OfFile(path) : new NetworkRequest(url).Send();

    /// <summary>Loads something from the cache or the web. Calls back after a failure too, but not without an address.</summary>
    public static IEnumerator LoadFromCacheOrDownload(string? url, Action<NetworkRequest> callback)
    {
        if (string.IsNullOrEmpty(url))
            yield break;
        using var request = LoadFromCacheOrDownload(url);
        yield return request;
        if (request.Error == "")
            AddToCache(request);
        callback(request);
    }

    public static void AddToCache(NetworkRequest request)
    {
        try
        {
            if (!request.IsDone)
                Log.W("Can't cache a download before it's finished");
            else if (request.Error != "")
                Log.W("Can't cache a download that failed: " + request.Error);
            else if (!request.URL.StartsWith("file://", StringComparison.Ordinal))
                File.WriteAllBytes(UrlToCachePath(request.URL), request.Bytes);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.E("Unable to write file to cache. " + e.Message);
        }
    }

    public static void ClearCache()
    {
        try
        {
            foreach (var file in Directory.GetFiles(ApplicationUtils.TemporaryCachePath, Prefix + "*"))
                File.Delete(file);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Files that cannot be deleted now go at the next start.
        }
    }
}
