using System.Text;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// Reads the file that the build writes to tell under which name the server keeps each bundle. Any thread.
/// <code>{ "lakes/lakebeni": { "prefix": "v1/", "engineHash": "0123…" } }</code>
/// </summary>
public static class RemoteBundleConfigurationFile
{
    public const string FileName = "remotebundleconfiguration";
    public const string PrefixKey = "prefix",
        HashKey = "engineHash";

    /// <summary>The folder of the bundles that are served, beside the program that serves them.</summary>
    public const string ServedFolder = "ServedBundles";

    static ObjectDictionary? configuration;

    static RemoteBundleConfigurationFile() => FreshStart.Add(static () => configuration = null);

    /// <summary>The content of the file; null while it is missing or cannot be read.</summary>
    public static ObjectDictionary? RemoteBundleConfiguration =>
        configuration ??= BuiltInFiles.Read(FileName + ".json") is { } file ? Json.ParseObject(Encoding.UTF8.GetString(file)) : null;

    /// <summary>The name of a bundle at the server, which changes with the bundle's content.</summary>
    public static string ContentName(string bundleName)
    {
        var all = RemoteBundleConfiguration ?? throw new InvalidOperationException("No Remote Bundle Configuration available!");
        if (all.GetValueOrDefault(bundleName) is ObjectDictionary entry && entry.ContainsKey(PrefixKey) && entry.ContainsKey(HashKey))
            return $"{entry[PrefixKey]}{bundleName}/{entry[HashKey]}/{bundleName}";
        Log.E($"{(all.ContainsKey(bundleName) ? "Invalid" : "No")} remote configuration for '{bundleName}' found in {FileName}.json");
        return "v1/" + bundleName;
    }
}
