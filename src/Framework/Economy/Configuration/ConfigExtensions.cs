/*
 * Merges remote values into configuration trees and holds helpers for reading, sorting and writing
 * values. Both MergeWithConfig methods walk the changes and call Merge for each key; Merge goes
 * down into containers through them again, or stores a plain value through a callback into the
 * parent. Containers that exist are changed in place, so references to them stay valid.
 */
using System.Globalization;
using System.Text;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Config;

/// <summary>Lays a tree of remote values over a configuration, in place. Where a list is changed, the keys are positions.</summary>
public static class ConfigExtensions
{
    public static void MergeWithConfig(this ObjectDictionary data, ObjectDictionary config)
    {
        // A missing key and a stored null look the same to Merge: both count as nothing present.
        foreach (var (key, change) in config.ToArray())
            Merge(key, data.GetValueOrDefault(key), change, value => data[key] = value);
    }

    /// <summary>Changes a list by positions; one behind the end appends.</summary>
    public static void MergeWithConfig(this List<object?> data, ObjectDictionary config)
    {
        foreach (var (key, change) in config.ToArray())
        {
            if (!IsPosition(key))
            {
                EngineLog.Write(LogLevel.Info, $"Non-numeric key detected when merging into a list. Skipping key {key}");
                continue;
            }
            // A key of digits can still be too large for an int, such as 99999999999; it then
            // counts as behind the end.
            var at = int.TryParse(key, NumberStyles.None, CultureInfo.InvariantCulture, out var position) ? position : int.MaxValue;
            // Positions leave no gaps: with two items, key 7 appends at position 2. Several
            // appended values keep the order in which the changes are listed.
            if (at < data.Count)
                Merge(key, data[at], change, value => data[at] = value);
            else
                Merge(key, null, change, data.Add);
        }
    }

    static void Merge(string key, object? present, object? change, Action<object?> store)
    {
        // The order of the cases matters. The pairs that can be merged come first, then the
        // refusals: a list or dictionary is not replaced by a plain value, nor by null.
        switch (present, change)
        {
            case (List<object?> list, ObjectDictionary tree):
                list.MergeWithConfig(tree);
                break;
            case (ObjectDictionary dict, ObjectDictionary tree):
                dict.MergeWithConfig(tree);
                break;
            case (List<object?>, _):
                EngineLog.Write(LogLevel.Info, $"Trying to merge value for key {key} into list when the value isn't a list or dict");
                break;
            case (ObjectDictionary, _):
                EngineLog.Write(LogLevel.Info, $"Trying to merge value for key {key} into dict when the value isn't a dict");
                break;
            // With nothing present the keys decide the kind: "0" and "1" make a list, "0" and "a"
            // a dictionary. An empty tree makes an empty list, since All holds for no keys.
            case (null, ObjectDictionary tree) when tree.Keys.All(IsPosition):
                var newList = new List<object?>();
                store(newList);
                newList.MergeWithConfig(tree);
                break;
            // Filled by merging instead of storing the tree itself, so that nested trees with only
            // positions become lists as well.
            case (null, ObjectDictionary tree):
                var newDict = new ObjectDictionary();
                store(newDict);
                newDict.MergeWithConfig(tree);
                break;
            // Nothing or a plain value is present, and the change replaces it as it is, even when
            // it is a tree over a plain value.
            default:
                store(change);
                break;
        }
    }

    /// <summary>
    /// The length is tested because All accepts an empty key. "-1" is no position, while "007" is
    /// position 7.
    /// </summary>
    static bool IsPosition(string key) => key.Length > 0 && key.All(char.IsAsciiDigit);

    internal static double ReadValue(string variableName, EvaluatorVariables? context, double defaultValue)
    {
        // A value set by hand wins over the variable, and the default serves only when neither
        // exists. Without a manager the comparison with true fails and the variable is tried.
        if (GameplayConfigurationConstantsManager.Instance?.DesignConsoleValueOverrides.TryGetValue(variableName, out var byHand) == true)
            return byHand;
        return EvaluatorVariables.Instance.HasVariable(variableName)
            ? EvaluatorVariables.Instance.GetValue(variableName, context)
            : defaultValue;
    }

    /// <summary>Puts the items into an array of exactly that type.</summary>
    internal static Array ItemsOfKind(this IEnumerable<object?> items, Type type)
    {
        // Null is an instance of no type, so empty slots drop out here.
        var fitting = items.Where(type.IsInstanceOfType).ToArray();
        // An object[] could not be cast to T[], as ItemDatabase.GetItems does with the result.
        var array = Array.CreateInstance(type, fitting.Length);
        fitting.CopyTo(array, 0);
        return array;
    }

    /// <summary>
    /// Writes each entry in three lines: its position, its key, its value. One with a line break would shift all later ones and
    /// is left out.
    /// </summary>
    public static string ToConfigString(this ObjectDictionary dict)
    {
        var text = new StringBuilder();
        // Counts only the entries that are written, so one left out makes no gap in the numbers.
        var position = 0;
        foreach (var (key, value) in dict)
        {
            // Containers become JSON. Null gives an empty line, which keeps the entry at three
            // lines.
            var line = value is ObjectDictionary or List<object?> ? ((System.Collections.IEnumerable)value).ToJson() : value?.ToString();
            if ((key + line).AsSpan().ContainsAny('\r', '\n'))
                EngineLog.Write(LogLevel.Warning, $"The remote value {key.ReplaceLineEndings(" ")} holds a line break and is left out.");
            else
                text.Append(position++).Append('\n').Append(key).Append('\n').Append(line).Append('\n');
        }
        return text.ToString();
    }
}
