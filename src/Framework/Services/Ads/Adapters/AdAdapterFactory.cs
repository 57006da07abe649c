/*
 * Turns the type string of a configuration into an adapter, made on first demand. `Register` fills
 * a table of makers with their creation rules; `GetAdapter` looks the type up, derives a cache key
 * from the rule and calls the maker only if nothing is kept under that key. Later calls with the
 * same key get the same object, and their configuration is ignored.
 */
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// Makes adapters by the "type" of a configuration and keeps them. One that is shared has the configuration of the first point
/// that needed it.
/// </summary>
public sealed class AdAdapterFactory
{
    public enum CreationRule
    {
        OnlyOne,
        OnePerAdPoint,
    }

    public delegate AdAdapter? Maker(ObjectDictionary configuration, AdPoint? adPoint);

    readonly Dictionary<string, (Maker Make, CreationRule Rule)> types = [];
    readonly Dictionary<(string Type, string AdPoint), AdAdapter> loadedAdapters = [];

    internal AdAdapterFactory()
    {
        Register("AdMob", static (config, _) => new UnavailableAdapter(config, "AdMob", "AdMob class was not found."));
        Register("AdMobInterstitial", static (config, _) => new AdMobInterstitialAdapter(config));
        Register("AdMobVideo", static (config, _) => new AdMobVideoAdapter(config));
        Register("AmazonInterstitial", static (config, _) => new UnavailableAdapter(config, "Amazon", "Amazon Ads is not included"));
        Register(MortvaleBannerAdapter.TypeName, static (config, adPoint) => new MortvaleBannerAdapter(config, adPoint));
        Register(MortvaleInterstitialAdapter.TypeName, static (config, adPoint) => new MortvaleInterstitialAdapter(config, adPoint));
    }

    /// <summary>
    /// Registering a type again replaces its maker, but an adapter already kept stays in use.
    /// </summary>
    public void Register(string type, Maker make, CreationRule? rule = null) => types[type] = (make, rule ?? GetCreationRule(type));

    static CreationRule GetCreationRule(string type) =>
        type is "AdMobInterstitial" or "TapjoyInterstitial" or "TestInterstitialOnePerAdPoint"
            ? CreationRule.OnePerAdPoint
            : CreationRule.OnlyOne;

    /// <summary>The adapter for a type; null for one that nobody registered.</summary>
    internal AdAdapter? GetAdapter(AdPoint? adPoint, string? type, ObjectDictionary config, string adPointName = "")
    {
        if (type == null || !types.TryGetValue(type, out var known))
            return null;
        // Points asking for "AdMobVideo" meet on one key, while "AdMobInterstitial" has one per
        // point name. `adPointName` counts only when no point is passed.
        var key = (type, known.Rule == CreationRule.OnlyOne ? "" : adPoint?.AdPointName ?? adPointName);
        // A null from the maker is not kept, so the next call tries again.
        if (!loadedAdapters.TryGetValue(key, out var adapter) && (adapter = known.Make(config, adPoint)) != null)
            loadedAdapters[key] = adapter;
        return adapter;
    }
}
