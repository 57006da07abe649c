/*
 * Converts a tree of parsed JSON into values of requested types. DeserializeObject decides by the
 * requested type and the kind of JSON value, and hands objects to ReadTable and lists to ReadList,
 * which call it again for what is inside. For a nested record, ReadTable makes another
 * deserializer over that record's own table, from which the record pulls its members by name
 * through Deserialize. A failure goes up to the nearest enclosing collection, which logs it and
 * carries on, or else to the caller.
 */
using System.Collections;
using System.Globalization;
using System.Reflection;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>Builds typed values from parsed JSON. Names that no member has are ignored, so older games read newer records.</summary>
public sealed class ReflectionDeserializer(ObjectDictionary values, bool allowsInconsistentData = false) : IDeserializer
{
    /// <summary>
    /// A time without an offset counts as UTC and one with an offset is moved to UTC:
    /// 12:00:00+02:00 becomes 10:00.
    /// </summary>
    const DateTimeStyles Utc = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;
    /// <summary>
    /// The first format is the one that ReflectionSerializer writes; K in the last also takes an
    /// offset.
    /// </summary>
    static readonly string[] DateFormats = [@"yyyy-MM-dd\THH:mm:ss.FFFFFFF\Z", @"yyyy-MM-dd\THH:mm:ss\Z", @"yyyy-MM-dd\THH:mm:ssK"];

    public bool AllowsInconsistentData { get; } = allowsInconsistentData;

    /// <summary>Reads a record. Throws when the text is not a JSON object or does not fit the type.</summary>
    public static T? DeserializeFromJSON<T>(string json, bool allowInconsistentData = false) =>
        Json.Parse(json) is ObjectDictionary root
            ? (T?)new ReflectionDeserializer(root, allowInconsistentData).DeserializeObject(root, typeof(T))
            : throw new FormatException("The JSON text is not an object.");

    public object? Deserialize(string key, Type type)
    {
        ArgumentNullException.ThrowIfNull(key);
        ArgumentNullException.ThrowIfNull(type);
        // A missing key arrives as null like a saved null, so a converter or the Guid rule can
        // still supply a value for it.
        return DeserializeObject(values.GetValueOrDefault(key), type);
    }

    public object? DeserializeObject(object? value, Type type)
    {
        // Must come before the converter lookup: making the shape runs the static constructor of
        // the type, which may register the converter.
        var shape = ReadingShape.Of(type);
        if (ReflectionSerialization.GetDeserializer(type) is { } converter)
            return converter(value);
        // Only for a plain Guid; a nullable one becomes null further down when the text is empty.
        if (type == typeof(Guid) && value is not string { Length: > 0 })
            return Guid.Empty;
        // Collections go on even when the type already matches, so that their entries are
        // converted too.
        if (value == null || value.GetType() == type && !shape.IsCollection)
            return value;
        if (type == typeof(string))
            return Convert.ToString(value, CultureInfo.InvariantCulture);
        // The empty text comes first because the date and Guid parsers would throw on it. Target
        // is the type inside a nullable one, which Convert.ChangeType could not convert to.
        return value switch
        {
            string { Length: 0 } => shape.Target == typeof(Guid) ? null : value,
            string text when shape.Target == typeof(DateTime) => DateTime.ParseExact(text, DateFormats, CultureInfo.InvariantCulture, Utc),
            string text when shape.Target == typeof(DateTimeOffset) => DateTimeOffset.ParseExact(
                text,
                DateFormats,
                CultureInfo.InvariantCulture,
                Utc
            ),
            string text when shape.Target == typeof(Guid) => Guid.Parse(text),
            string => ChangeType(value, shape.Target),
            bool => value,
            ObjectDictionary table => ReadTable(table, type, shape),
            List<object?> list => ReadList(list, shape),
            _ when shape.Target.IsEnum => Enum.ToObject(shape.Target, Convert.ToInt32(value, CultureInfo.InvariantCulture)),
            _ when shape.Target.IsPrimitive => ChangeType(value, shape.Target),
            _ => value,
        };
    }

    /// <summary>Converts a value by the runtime's own rules; throws when it is out of range.</summary>
    internal static object? ChangeType(object? value, Type type) =>
        value == null ? null : Convert.ChangeType(value, type, CultureInfo.InvariantCulture);

    object ReadTable(ObjectDictionary table, Type type, ReadingShape shape)
    {
        if (type == typeof(object))
            return table;
        if (shape is { KeyType: not null })
        {
            var dictionary = (IDictionary)shape.Create();
            // JSON names are texts, so the key is converted as well: "3" becomes 3 for an int key.
            // If "03" follows, Add throws on the duplicate and the first entry stays.
            foreach (var (key, value) in table)
                Guard(type, () => dictionary.Add(DeserializeObject(key, shape.KeyType)!, DeserializeObject(value, shape.ElementType!)));
            return dictionary;
        }
        // Held as an object, so a struct stays in one box and the members set below are not lost.
        var record = shape.Create();
        var members = new ReflectionDeserializer(table, AllowsInconsistentData);
        // Goes through the virtual method, so a record that overrides Deserialize is read in its
        // own way.
        if (record is ReflectionSerializable saved)
            saved.Deserialize(members);
        else
            ReflectionSerialization.Deserialize(record, members);
        return record;
    }

    object? ReadList(List<object?> list, ReadingShape shape)
    {
        if (shape.ElementType is not { } elementType)
            return list;
        // The form that ReflectionSerializer gives to dictionaries whose keys are not texts. Items
        // that are not objects are skipped, and a pair whose key reads as null is refused by Add
        // and left out.
        if (shape.KeyType != null)
        {
            var dictionary = (IDictionary)shape.Create();
            foreach (var pair in list.OfType<ObjectDictionary>())
                Guard(
                    shape.Target,
                    () =>
                        dictionary.Add(
                            DeserializeObject(pair.GetValueOrDefault("Key"), shape.KeyType)!,
                            DeserializeObject(pair.GetValueOrDefault("Value"), elementType)
                        )
                );
            return dictionary;
        }
        if (shape.Target.IsArray)
        {
            // An entry that fails leaves the default in its slot, so the others keep their index:
            // [1, "x", 3] read as int[] gives 1, 0, 3.
            var array = Array.CreateInstance(elementType, list.Count);
            for (var i = 0; i < list.Count; i++)
                Guard(shape.Target, () => array.SetValue(DeserializeObject(list[i], elementType), i));
            return array;
        }
        var collection = shape.Create();
        // Unlike in an array, later entries move up when one fails: [1, "x", 3] read as List<int>
        // gives 1, 3.
        foreach (var item in list)
            Guard(
                shape.Target,
                () =>
                {
                    var element = DeserializeObject(item, elementType);
                    if (collection is IList plain)
                        plain.Add(element);
                    else
                        shape.Add?.Invoke(collection, BindingFlags.DoNotWrapExceptions, null, [element], null);
                }
            );
        return collection;
    }

    /// <summary>Reads one entry of a collection. One that cannot be read is left out, or the whole save would be lost.</summary>
    static void Guard(Type collection, Action readEntry)
    {
        try
        {
            readEntry();
        }
        catch (Exception e)
        {
            EngineLog.Write(LogLevel.Error, $"An entry of {collection} is left out: {e.Message}");
        }
    }
}
