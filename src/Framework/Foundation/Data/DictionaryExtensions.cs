using System.Collections;
using System.Globalization;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// Typed reading of data from outside. A getter never fails: what is missing or does not convert gives the caller's default.
/// A key that is there with a null value gives null for texts and objects, the default for numbers, flags and dates.
/// </summary>
public static class DictionaryExtensions
{
    public static T? Get<T>(this IReadOnlyDictionary<string, object?>? dict, string key, T? defaultValue = default) =>
        dict != null && dict.TryGetValue(key, out var value) && ValueConversion.TryRead<T>(value, out var result) ? result : defaultValue;

    /// <summary>Reads a value of a dictionary with other keys or with values of one kind.</summary>
    public static T? Get<TKey, TValue, T>(this IReadOnlyDictionary<TKey, TValue>? dict, TKey key, T? defaultValue) =>
        dict != null && dict.TryGetValue(key, out var value) && ValueConversion.TryRead<T>(value, out var result) ? result : defaultValue;

    /// <summary>Reads a value of a type that is chosen at run time. Enumeration members convert only from themselves here.</summary>
    public static object? Get(this IReadOnlyDictionary<string, object?>? dict, Type type, string key, object? defaultValue) =>
        dict != null && dict.TryGetValue(key, out var value) && ValueConversion.TryConvert(value, type, out var result)
            ? result
            : defaultValue;

    public static T GetValueType<T>(this IReadOnlyDictionary<string, object?>? dict, string key, T defaultValue)
        where T : struct => dict.Get(key, defaultValue);

    /// <summary>
    /// Whether the key is there and its value is, or converts to, the wanted kind. Enumeration members convert only from themselves.
    /// </summary>
    public static bool TryGetValue<T>(this IReadOnlyDictionary<string, object?>? dict, string key, out T? value)
    {
        if (dict != null && dict.TryGetValue(key, out var stored) && ValueConversion.TryConvert(stored, typeof(T), out var converted))
        {
            value = (T?)converted;
            return true;
        }
        value = default;
        return false;
    }

    /// <summary>
    /// Reads a date, which keeps its kind: a trailing Z gives UTC, an offset gives local time, no zone stays unspecified.
    /// </summary>
    public static DateTime GetDateTime(
        this IReadOnlyDictionary<string, object?>? dict,
        string key,
        DateTime valueIfNone,
        DateTime valueIfInvalid
    )
    {
        if (dict == null || !dict.TryGetValue(key, out var value) || value == null)
            return valueIfNone;
        if (value is DateTime date)
            return date;
        var text = TextOf(value);
        if (DateTime.TryParse(text, CultureInfo.CurrentCulture, DateTimeStyles.RoundtripKind, out var parsed))
            return parsed;
        EngineLog.Write(LogLevel.Info, text + " is not a valid date");
        return valueIfInvalid;
    }

    public static string? GetStringValue(this IReadOnlyDictionary<string, object?>? dict, string key, string? defaultValue) =>
        dict != null && dict.TryGetValue(key, out var value) ? TextOf(value) : defaultValue;

    /// <summary>
    /// Reads a value as a list: null when the key is absent, a list of one for a single value,
    /// the pieces of a text when there is a separator.
    /// </summary>
    public static List<object?>? GetList(this IReadOnlyDictionary<string, object?>? dict, string key, char separator = '\0')
    {
        if (dict == null || !dict.TryGetValue(key, out var value))
            return null;
        return value switch
        {
            List<object?> list => list,
            string { Length: > 0 } text when separator != '\0' => [.. text.Split(separator)],
            string or IDictionary => [value],
            IEnumerable sequence => [.. sequence],
            _ => [value],
        };
    }

    public static bool VerifyExistsNotNull(this IReadOnlyDictionary<string, object?>? dict, params ReadOnlySpan<string> keys)
    {
        if (dict == null)
            return false;
        foreach (var key in keys)
            if (!dict.TryGetValue(key, out var value) || value == null)
                return false;
        return true;
    }

    /// <summary>The dictionary at the end of the path; a new one, attached to nothing, when a level is missing.</summary>
    public static ObjectDictionary GetChildDictionary(this ObjectDictionary? dict, params ReadOnlySpan<string> keys)
    {
        foreach (var key in keys)
            dict = dict != null && dict.TryGetValue(key, out var value) ? value as ObjectDictionary : null;
        return dict ?? [];
    }

    /// <summary>The dictionary at the end of the path. Missing levels are made; values in the way are replaced.</summary>
    public static ObjectDictionary CreateChildDictionary(this ObjectDictionary dict, params ReadOnlySpan<string> keys)
    {
        foreach (var key in keys)
        {
            if (!dict.TryGetValue(key, out var value) || value is not ObjectDictionary child)
                dict[key] = child = [];
            dict = child;
        }
        return dict;
    }

    /// <summary>Sets an entry and moves it to the end. When there are too many, the first one goes.</summary>
    public static void SetNewest<T>(this OrderedDictionary<string, T> dict, string key, T value, int most)
    {
        dict.Remove(key);
        dict[key] = value;
        if (dict.Count > most)
            dict.RemoveAt(0);
    }

    /// <summary>A new dictionary with the entries of all, the later ones winning. One level deep.</summary>
    public static ObjectDictionary MergeDictionary(this ObjectDictionary me, params ReadOnlySpan<ObjectDictionary?> others)
    {
        var merged = new ObjectDictionary(me);
        foreach (var other in others)
        foreach (var (key, value) in other ?? [])
            merged[key] = value;
        return merged;
    }

    public static Dictionary<TKey, TValue> MergeDictionary<TKey, TValue>(
        this Dictionary<TKey, TValue> me,
        params ReadOnlySpan<Dictionary<TKey, TValue>?> others
    )
        where TKey : notnull
    {
        var merged = new Dictionary<TKey, TValue>(me, me.Comparer);
        foreach (var other in others)
        foreach (var (key, value) in other ?? [])
            merged[key] = value;
        return merged;
    }

    /// <summary>A copy in which dictionaries and lists are new at every level; lists of any kind become general lists.</summary>
    public static ObjectDictionary Clone(this ObjectDictionary dict)
    {
        var copy = new ObjectDictionary(dict.Count);
        foreach (var (key, value) in dict)
            copy.Add(key, CloneValue(value));
        return copy;
    }

    internal static object? CloneValue(object? value) =>
        value switch
        {
            ObjectDictionary dict => dict.Clone(),
            IDictionary => value,
            IList list => list.Clone(),
            _ => value,
        };

    public static bool DictionaryEquals<TKey, TValue>(
        this IReadOnlyDictionary<TKey, TValue> dict,
        IReadOnlyDictionary<TKey, TValue>? otherDict,
        IEqualityComparer<TValue>? comparer = null
    )
    {
        if (otherDict == null || dict.Count != otherDict.Count)
            return false;
        comparer ??= EqualityComparer<TValue>.Default;
        foreach (var (key, value) in dict)
            if (!otherDict.TryGetValue(key, out var other) || !comparer.Equals(value, other))
                return false;
        return true;
    }

    /// <summary>A hash code that does not depend on the order of the entries, and does not look into nested values.</summary>
    public static long DeepHashCode<TKey, TValue>(this IReadOnlyDictionary<TKey, TValue> dict)
        where TKey : notnull
    {
        long hash = 0;
        foreach (var (key, value) in dict)
            hash ^= key.GetHashCode() ^ (value?.GetHashCode() ?? 13);
        return hash;
    }

    static string? TextOf(object? value) => value == null ? null : ValueConversion.ToText(value) ?? value.ToString();
}
