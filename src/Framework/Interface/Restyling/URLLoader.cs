using System.Collections;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Vantor.Util;

/// <summary>
/// Finds the sprite or template of an address: "res://NAME", a PNG or JPEG as Base64, or a download. All who ask meanwhile
/// share the result, which lives as long as one of them shows it.
/// </summary>
sealed class URLLoader : MultiCallbackTaskPerformer<string, object>
{
    const string AssetPrefix = "res://";

    /// <summary>The longest side of a picture in pixels.</summary>
    const int LongestSide = 4096;

    static readonly string[] DataPrefixes = ["data:image/jpeg;base64,", "data:image/png;base64,"];

    protected override IEnumerator DoPerformTask(string url, Action<object?> loadedCallback)
    {
        if (url.StartsWith(AssetPrefix, StringComparison.Ordinal))
        {
            var name = url[AssetPrefix.Length..];
            yield return PrefabLoader.GetPrefabs().Contains(name + ".prefab", StringComparer.OrdinalIgnoreCase)
                ? PrefabLoader.LoadCoroutine<Engine.SceneObject>(name, loadedCallback, asynchronous: true)
                : PrefabLoader.LoadCoroutine<Sprite>(name, loadedCallback, asynchronous: true);
        }
        else if (Array.Find(DataPrefixes, prefix => url.StartsWith(prefix, StringComparison.Ordinal)) is { } prefix)
        {
            loadedCallback(Read(() => ReadPicture("inline picture", Convert.FromBase64String(url[prefix.Length..]))));
        }
        else
        {
            using var request = WWWCache.LoadFromCacheOrDownload(url);
            yield return request;
            if (request.Error != "" || Read(() => ReadDownload(url, request.Bytes)) is not { } found)
                yield break;
            WWWCache.AddToCache(request);
            loadedCallback(found);
        }
    }

    /// <summary>
    /// Reads a download. Its first bytes tell what it is, since a cached copy has no content type, and the ending of a name can
    /// be wrong.
    /// </summary>
    static object? ReadDownload(string url, byte[] body) =>
        body switch
        {
            [0x89, (byte)'P', (byte)'N', (byte)'G', ..] or [0xFF, 0xD8, 0xFF, ..] => ReadPicture(url, body),
            [(byte)'P', (byte)'K', ..] => new FileBundle(url, body).LoadMainAsset(),
            _ => null,
        };

    static Sprite ReadPicture(string name, byte[] file) => Sprite.Of(name, Bitmap.FromPng(file, LongestSide));

    static object? Read(Func<object?> read)
    {
        try
        {
            return read();
        }
        catch (Exception e) when (e is InvalidDataException or FormatException)
        {
            Log.W("A picture from outside is not shown: {0}", e.Message);
            return null;
        }
    }
}
