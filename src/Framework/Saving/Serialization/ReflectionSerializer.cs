using System.Collections;
using System.Globalization;
using System.Runtime.Serialization;
using Vantor.Util;

namespace Vantor.Saving;

/// Turns a record into JSON. The same record always gives the same text: a save that changes nothing is recognised by its bytes.
public sealed class ReflectionSerializer : ISerializer
{
    const string DateFormat = @"yyyy-MM-dd\THH:mm:ss.FFFFFFF\Z";

    readonly ObjectDictionary values = [];

    public static string SerializeToJSON(object root) => SerializeToDictionary(root).ToJson();

    public static ObjectDictionary SerializeToDictionary(object root) =>
        ConvertObject(root) as ObjectDictionary ?? throw new SerializationException($"Can't serialize {root}; not an object.");

    public void AddObject(string key, object? value) => values.Add(key, ConvertObject(value));

    public static object? ConvertObject(object? value)
    {
        if (value == null)
            return null;
        var type = value.GetType();
        if (ReflectionSerialization.GetSerializer(type) is { } converter)
            return converter(value);
        if (type.IsPrimitive)
            return value;
        switch (value)
        {
            case string or byte[]:
                return value;
            case DateTime date:
                return (date.Kind == DateTimeKind.Local ? date.ToUniversalTime() : date).ToString(DateFormat, CultureInfo.InvariantCulture);
            case DateTimeOffset date:
                return date.UtcDateTime.ToString(DateFormat, CultureInfo.InvariantCulture);
            case ReflectionSerializable record:
                var members = new ReflectionSerializer();
                record.Serialize(members);
                return members.values;
            case IDictionary dictionary:
                return ConvertDictionary(dictionary, type);
            case IEnumerable sequence:
                return sequence.Cast<object?>().Select(ConvertObject).ToList();
            case Guid or Uri:
                return value.ToString();
            case Enum:
                return Convert.ToInt32(value, CultureInfo.InvariantCulture);
        }
        var plain = new ReflectionSerializer();
        ReflectionSerialization.Serialize(value, plain);
        return plain.values;
    }

    /// An object when the keys are texts, else a list of {"Key", "Value"}.
    static object ConvertDictionary(IDictionary dictionary, Type type)
    {
        if (type.GetGenericArguments() is [var key, _, ..] && key != typeof(string))
        {
            var pairs = new List<object?>(dictionary.Count);
            foreach (DictionaryEntry entry in dictionary)
                pairs.Add(new ObjectDictionary(2) { ["Key"] = ConvertObject(entry.Key), ["Value"] = ConvertObject(entry.Value) });
            return pairs;
        }
        var table = new ObjectDictionary(dictionary.Count);
        foreach (DictionaryEntry entry in dictionary)
            table[entry.Key.ToString()!] = ConvertObject(entry.Value);
        return table;
    }
}
