/*
 * Builds a list entry from JSON, lets its condition decide whether it may be shown, and writes
 * both back to JSON.
 */
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>One house ad of a list: its bundle, and when it may be shown.</summary>
public sealed class MortvaleAdContent : ContentListItem
{
    public const string IDKey = "adID";

    readonly Conditional conditional;

    MortvaleAdContent(ObjectDictionary json)
        : base(json) => (ID, conditional) = (json.Get(IDKey, 0), new(json));

    public bool CanShow => conditional.Evaluate();

    public static MortvaleAdContent? GenerateMortvaleAd(ObjectDictionary? json, out string? error)
    {
        // A null `json` gives null with no error, since the comparison with false fails; only a
        // dictionary without the key gives "No ad ID".
        error = json?.ContainsKey(IDKey) == false ? "No ad ID" : null;
        return json == null || error != null ? null : new(json);
    }

    public override ObjectDictionary ToJSON(ObjectDictionary? obj = null)
    {
        obj = conditional.ToJSON(base.ToJSON(obj));
        obj[IDKey] = ID;
        return obj;
    }
}
