using System.Globalization;

namespace Vantor.Util;

/// <summary>
/// Lists the bundles of a build: what each is worth (its hash), what it needs, and which come in several sizes.
/// <code>{ "local/icons.100": { "hash": "0123…", "variant": true }, "local/shop": { "hash": "4567…", "dependencies": ["local/signs"] } }</code>
/// </summary>
public sealed class AssetBundleManifest
{
    readonly record struct Entry(UInt128 Hash, string[] Dependencies, bool IsVariant);

    readonly OrderedDictionary<string, Entry> bundles = [];

    public AssetBundleManifest(ObjectDictionary listed)
    {
        foreach (var (name, value) in listed)
        {
            var entry = value as ObjectDictionary ?? [];
            UInt128.TryParse(entry.GetStringValue("hash", ""), NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var hash);
            bundles[name] = new Entry(hash, [.. (entry.GetList("dependencies") ?? []).OfType<string>()], entry.Get("variant", false));
        }
    }

    /// <summary>A bundle that comes in several sizes is listed with each of them: "icons.100".</summary>
    public IEnumerable<string> AllBundles => bundles.Keys;
    public IEnumerable<string> BundlesWithVariant =>
        bundles.Where(static bundle => bundle.Value.IsVariant).Select(static bundle => bundle.Key);

    public bool Contains(string bundle) => bundles.ContainsKey(bundle);

    /// <summary>The hash of a bundle; 0 when it is not listed.</summary>
    public UInt128 GetHash(string bundle) => bundles.TryGetValue(bundle, out var entry) ? entry.Hash : default;

    /// <summary>All bundles that a bundle needs, directly or not, in the order in which they must be loaded.</summary>
    public IReadOnlyList<string> GetAllDependencies(string bundle)
    {
        var found = new List<string>();
        var met = new HashSet<string> { bundle };
        Collect(bundle);
        return found;

        void Collect(string name)
        {
            foreach (var needed in bundles.TryGetValue(name, out var entry) ? entry.Dependencies : [])
                if (met.Add(needed))
                {
                    Collect(needed);
                    found.Add(needed);
                }
        }
    }
}
