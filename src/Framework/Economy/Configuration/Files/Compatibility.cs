using System.Globalization;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Config.File;

/// <summary>The rule "excluded platforms:lowest-highest version" under the key "compatibility". Every piece may be empty.</summary>
public static class Compatibility
{
    const string Key = "compatibility";
    const char MyPlatform = 'a';

    public static int MyVersionNumber { get; } = VersionUtil.ConvertToInt(App.Version);

    public static bool CheckCompatibility(string rule)
    {
        var colon = rule.IndexOf(':');
        if (rule.AsSpan(0, Math.Max(colon, 0)).Contains(MyPlatform))
            return false;
        var versions = rule[(colon + 1)..].Split('-');
        return (versions.Length < 2 || Allows(versions[0], lowest => MyVersionNumber >= lowest))
            && Allows(versions[^1], highest => MyVersionNumber <= highest);
    }

    static bool Allows(string border, Func<int, bool> holds) =>
        border.Length == 0 || (int.TryParse(border, NumberStyles.Integer, CultureInfo.InvariantCulture, out var version) && holds(version));

    /// <summary>The rule of a dictionary that this program does not meet, or null.</summary>
    public static string? FailedRule(ObjectDictionary dictionary) =>
        dictionary.TryGetValue(Key, out var value) && value?.ToString() is { } rule && !CheckCompatibility(rule) ? rule : null;

    /// <summary>Removes what does not apply to this program, at every level. True when the dictionary itself does not.</summary>
    public static bool RemoveIncompatibleDictionaries(ObjectDictionary dictionary)
    {
        if (FailedRule(dictionary) != null)
            return true;
        foreach (var (key, value) in dictionary.ToArray())
            if (IsIncompatible(value))
                dictionary.Remove(key);
        return false;
    }

    static bool IsIncompatible(object? value)
    {
        if (value is ObjectDictionary dictionary)
            return RemoveIncompatibleDictionaries(dictionary);
        if (value is List<object?> list)
            list.RemoveAll(IsIncompatible);
        return false;
    }
}
