/*
 * Converts between the object tree of a property list and JSON text, for reading and editing lists
 * by hand. Dates and bytes have no JSON type of their own, so ToJson wraps each in a dictionary
 * with a single marker key, and FromJson unwraps them again. Both directions walk the tree
 * recursively and build a new one.
 */
using System.Collections;
using System.Globalization;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>Property lists as JSON: dates are {"$date": "2026-12-26T10:00:00.000Z"}, byte data {"$data": "base64"}.</summary>
static class PlistJson
{
    const string Date = "$date",
        Data = "$data",
        DateFormat = "yyyy-MM-dd'T'HH:mm:ss.fff'Z'";

    public static string ToJson(object? root)
    {
        // The number of values is limited, since a file may refer to one list from many places, even from within itself, and
        // would have no end when written out.
        var left = 3_000_000;
        return Json.Write(Convert(root, 0), prettyPrint: true, exactNumbers: true);

        object? Convert(object? value, int level)
        {
            // Every value counts, containers and leaves alike: the 3,000,000th still passes and
            // the next one throws. The root has level 0, so level 495 is the deepest allowed,
            // which also ends a list that contains itself.
            if (--left < 0 || level > 495)
                throw new InvalidDataException("The property list refers to itself or is nested too deeply to be written as JSON.");
            return value switch
            {
                DateTime date => new ObjectDictionary { [Date] = date.ToString(DateFormat, CultureInfo.InvariantCulture) },
                byte[] data => new ObjectDictionary { [Data] = System.Convert.ToBase64String(data) },
                ObjectDictionary dictionary => new ObjectDictionary(
                    dictionary.Select(entry => KeyValuePair.Create(entry.Key, Convert(entry.Value, level + 1)))
                ),
                IList list => list.Cast<object?>().Select(item => Convert(item, level + 1)).ToList(),
                _ => value,
            };
        }
    }

    public static object Parse(string json) =>
        FromJson(Json.Parse(json, nothingMayFollow: true)) ?? throw new FormatException("A property list cannot consist of null alone.");

    static object? FromJson(object? value)
    {
        switch (value)
        {
            // Whole numbers go into the list as long, so 9223372036854775807 is the largest
            // accepted.
            case ulong number:
                return number <= long.MaxValue ? (long)number : throw new FormatException($"{number} is too large for a property list.");
            case List<object?> list:
                return list.ConvertAll(FromJson);
            // The marker counts only as the sole key: with a second key beside it, the dictionary
            // stays an ordinary one. A time without an offset is read as UTC, and 12:00+02:00
            // becomes 10:00 UTC.
            case ObjectDictionary { Count: 1 } single when single.Get<string>(Date) is { } text:
                return DateTime.TryParse(
                    text,
                    CultureInfo.InvariantCulture,
                    DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal,
                    out var date
                )
                    ? date
                    : throw new FormatException($"\"{text}\" is not a date.");
            case ObjectDictionary { Count: 1 } single when single.Get<string>(Data) is { } text:
                return System.Convert.FromBase64String(text);
            case ObjectDictionary dictionary:
                return new ObjectDictionary(dictionary.Select(entry => KeyValuePair.Create(entry.Key, FromJson(entry.Value))));
            default:
                return value;
        }
    }
}
