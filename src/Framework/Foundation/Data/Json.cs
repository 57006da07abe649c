using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// The one reader and writer of JSON. It reads text into object dictionaries, lists, texts, flags, null and numbers: unsigned
/// 64-bit integers, signed ones when there is a minus, and doubles for everything with a fraction, an exponent or too many
/// digits. What follows the root value is ignored: signed files keep their signature there.
/// </summary>
public static class Json
{
    /// <summary>Reads the root object, or null when the text holds none. Mistakes in the text are logged.</summary>
    public static ObjectDictionary? ParseObject(string? text) => Parse<ObjectDictionary>(text, "an object");

    public static List<object?>? ParseArray(string? text) => Parse<List<object?>>(text, "an array");

    /// <summary>Reads a value. Throws a `FormatException` that tells the line and what is wrong there.</summary>
    public static object? Parse(ReadOnlySpan<char> text, bool nothingMayFollow = false) => new JsonReader(text).ReadRoot(nothingMayFollow);

    /// <summary>
    /// Writes a value. With `exactNumbers` reals keep all their digits and come back as reals; the usual form has at most 15
    /// digits.
    /// </summary>
    public static string Write(object? value, bool prettyPrint = false, bool exactNumbers = false)
    {
        var writer = new JsonWriter(prettyPrint, exactNumbers);
        writer.WriteRoot(value);
        return writer.ToString();
    }

    static T? Parse<T>(string? text, string wanted)
        where T : class
    {
        if (string.IsNullOrWhiteSpace(text))
            return null;
        try
        {
            if (Parse(text) is T root)
                return root;
            EngineLog.Write(LogLevel.Error, $"The JSON text is not {wanted}.");
        }
        catch (FormatException e)
        {
            EngineLog.Write(LogLevel.Error, e.Message);
        }
        return null;
    }

    /// <summary>
    /// Merges two objects into a new one, level by level; values of `over` replace those of `under`. Null, and a logged error,
    /// when a collection meets a value of another kind.
    /// </summary>
    public static ObjectDictionary? Merge(ObjectDictionary under, ObjectDictionary over)
    {
        var merged = under.Clone();
        foreach (var (key, value) in over)
        {
            if (!merged.TryGetValue(key, out var present))
                merged.Add(key, DictionaryExtensions.CloneValue(value));
            else if (TryMerge(present, value, out var both))
                merged[key] = both;
            else
                return null;
        }
        return merged;
    }

    static bool TryMerge(object? under, object? over, out object? merged)
    {
        merged = null;
        switch (under, over)
        {
            case (ObjectDictionary a, ObjectDictionary b):
                merged = Merge(a, b);
                return true;
            case (List<object?> a, List<object?> b):
                merged = Merge(a, b);
                return true;
            case (not null, not null) when under is ObjectDictionary or List<object?> || over is ObjectDictionary or List<object?>:
                EngineLog.Write(
                    LogLevel.Error,
                    $"Cannot merge JSON values of incompatible collection types {KindOf(under)} and {KindOf(over)}"
                );
                return false;
            default:
                merged = DictionaryExtensions.CloneValue(over);
                return true;
        }
    }

    static List<object?>? Merge(List<object?> under, List<object?> over)
    {
        var merged = under.Clone();
        for (var i = 0; i < over.Count; i++)
        {
            if (i >= merged.Count)
                merged.Add(DictionaryExtensions.CloneValue(over[i]));
            else if (TryMerge(merged[i], over[i], out var both))
                merged[i] = both;
            else
                return null;
        }
        return merged;
    }

    static string KindOf(object? value) =>
        value switch
        {
            null => "Null",
            bool => "Boolean",
            string => "String",
            ObjectDictionary => "Object",
            List<object?> => "Array",
            _ => "Number",
        };
}
