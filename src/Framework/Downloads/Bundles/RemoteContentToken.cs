namespace Vantor.Util;

/// <summary>The server's word on a piece of content: where it lies, and how to tell that it has arrived whole.</summary>
public sealed class RemoteContentToken
{
    public const string URLKey = "contentURL",
        VersionKey = "contentVersion",
        CRCKey = "contentCRC",
        SizeKey = "contentSize",
        ErrorKey = "error";

    RemoteContentToken(ObjectDictionary json)
    {
        URL = json.GetStringValue(URLKey, "")?.Replace("\\/", "/").Replace(' ', '+') ?? "";
        Version = (uint)(long)json.Get(VersionKey, 0.0);
        HasCRC = json.ContainsKey(CRCKey);
        CRC = (uint)(long)json.Get(CRCKey, 0.0);
        ContentSize = (int)json.Get(SizeKey, -1.0);
    }

    public string URL { get; }
    public uint Version { get; }

    /// <summary>The checksum of the content; 0 for none, which is not checked.</summary>
    public uint CRC { get; }
    public bool HasCRC { get; }

    /// <summary>The content's size in bytes; -1 when the server has not said.</summary>
    public int ContentSize { get; }

    /// <summary>Whether the server must be asked again before the token is used. This is not stored.</summary>
    public bool IsExpired { get; private set; }

    (string, uint, uint, bool, int) Members => (URL, Version, CRC, HasCRC, ContentSize);

    public void ExpireToken() => IsExpired = true;

    public static RemoteContentToken? GenerateToken(string text, out string error) =>
        GenerateToken(Json.ParseObject(text), out error, text);

    /// <summary>Reads a token; null with a reason in `error`, which is empty otherwise.</summary>
    public static RemoteContentToken? GenerateToken(ObjectDictionary? json, out string error, string? sourceText = null)
    {
        error = "";
        if (json == null)
            error = "Invalid JSON: " + sourceText;
        else if (json.ContainsKey(ErrorKey))
            error = json.GetStringValue(ErrorKey, "") ?? "";
        else if (json.ContainsKey(URLKey))
            return new(json);
        else
            error = "No URL returned";
        return null;
    }

    public static RemoteContentToken? TokenForLocalBundle(string folderPath, string bundleName, out string error)
    {
        var path = Path.Combine(folderPath, bundleName);
        if (File.Exists(path))
            return TokenForURL("file://" + path, new FileInfo(path).Length, bundleName, out error);
        error = $"File {path} does not exist";
        return null;
    }

    /// <summary>Makes the token of a listed bundle that does not come from the server.</summary>
    public static RemoteContentToken? TokenForURL(string url, long size, string bundleName, out string error)
    {
        var hash = AssetBundleLoader.GetAssetBundleHash(bundleName);
        if (hash != 0)
            return GenerateToken(
                new ObjectDictionary
                {
                    [URLKey] = url,
                    [VersionKey] = 1,
                    [SizeKey] = size,
                },
                out error
            );
        error = AssetBundleLoader.GetAssetBundleManifests().Count == 0 ? "Asset Bundle Manifest not loaded" : $"Invalid hash {hash:x32}";
        return null;
    }

    public ObjectDictionary ToJSON(ObjectDictionary? target = null)
    {
        target ??= [];
        (target[URLKey], target[VersionKey]) = (URL, (long)Version);
        if (HasCRC)
            target[CRCKey] = (long)CRC;
        if (ContentSize >= 0)
            target[SizeKey] = ContentSize;
        return target;
    }

    public override bool Equals(object? obj) => obj is RemoteContentToken other && Members == other.Members;

    public override int GetHashCode() => Members.GetHashCode();

    public override string ToString() => ToJSON().ToJson();
}
