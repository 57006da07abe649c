using Vantor.Util;

namespace Vantor.Config;

/// <summary>
/// Remote values come as a flat list of names and texts: "shop__sale" stands for the value "sale" in the dictionary "shop".
/// </summary>
public static class FirebaseRemoteConfigUtil
{
    /// <summary>A text that is a JSON object or array is read first.</summary>
    public static void AddToDictionary(ObjectDictionary dictionary, string key, object? value) =>
        Put(
            dictionary,
            key,
            value switch
            {
                string text when text.StartsWith('{') => (object?)Json.ParseObject(text) ?? text,
                string text when text.StartsWith('[') => (object?)Json.ParseArray(text) ?? text,
                _ => value,
            }
        );

    /// <summary>Puts a value into a tree; a plain value that stands where a dictionary must be is replaced.</summary>
    public static void Put(ObjectDictionary dictionary, string key, object? value)
    {
        var path = key.Replace("__", ".").Split('.');
        dictionary.CreateChildDictionary(path.AsSpan()[..^1])[path[^1]] = value;
    }
}
