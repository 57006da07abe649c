using Vantor.Util;

namespace Vantor.Config.File;

/// <summary>
/// One item's entry in the catalogue file. It notes what was asked of it, so that a check can find misspelt keys
/// and look at every expression and award.
/// </summary>
public sealed class ItemSource(ObjectDictionary entry, string path = "")
{
    readonly HashSet<string> asked = ["type", "compatibility"];
    readonly List<ItemSource> parts = [];
    readonly List<(string Key, string Text)> expressions = [];
    readonly List<(string Key, ObjectDictionary Award)> awards = [];

    public ObjectDictionary Entry => entry;

    public static implicit operator ItemSource(ObjectDictionary entry) => new(entry);

    public IEnumerable<string> UnknownKeys =>
        entry.Keys.Where(key => !asked.Contains(key)).Select(key => path + key).Concat(parts.SelectMany(part => part.UnknownKeys));

    public IEnumerable<(string Key, string Text)> Expressions => expressions.Concat(parts.SelectMany(part => part.Expressions));
    public IEnumerable<(string Key, ObjectDictionary Award)> Awards => awards.Concat(parts.SelectMany(part => part.Awards));

    public bool Has(string key) => entry.ContainsKey(Ask(key));

    public T? Get<T>(string key, T? defaultValue = default) => entry.Get(Ask(key), defaultValue);

    public string? GetText(string key, string? defaultValue = null) => entry.Get(Ask(key), defaultValue);

    public List<object?>? GetList(string key, char separator = '\0') => entry.GetList(Ask(key), separator);

    /// <summary>A list of texts; null when the key is absent. Every element must be a text.</summary>
    public string[]? GetTexts(string key) => GetList(key, ',')?.Select(value => (string)value!).ToArray();

    public DateTime GetDateTime(string key, DateTime valueIfNone, DateTime valueIfInvalid) =>
        entry.GetDateTime(Ask(key), valueIfNone, valueIfInvalid);

    /// <summary>The text of an expression that the caller compiles.</summary>
    public string? GetExpression(string key, string? defaultValue = null)
    {
        var text = entry.Get(Ask(key), defaultValue);
        if (!string.IsNullOrEmpty(text))
            expressions.Add((path + key, text));
        return text;
    }

    /// <summary>Notes an expression that is only a part of a value, such as what follows a currency symbol.</summary>
    public void NoteExpression(string key, string text) => expressions.Add((path + key, text));

    public ObjectDictionary? GetAward(string key)
    {
        var award = entry.Get(Ask(key), (ObjectDictionary?)null);
        if (award != null)
            awards.Add((path + key, award));
        return award;
    }

    /// <summary>A nested record; an empty one when there is none.</summary>
    public ItemSource GetPart(string key) => Part(entry.Get(Ask(key), (ObjectDictionary?)null) ?? [], key);

    public IEnumerable<ItemSource> GetParts(string key) =>
        [.. (GetList(key) ?? []).OfType<ObjectDictionary>().Select(part => Part(part, key))];

    ItemSource Part(ObjectDictionary dictionary, string key)
    {
        var part = new ItemSource(dictionary, $"{path}{key}.");
        parts.Add(part);
        return part;
    }

    string Ask(string key)
    {
        asked.Add(key);
        return key;
    }
}
