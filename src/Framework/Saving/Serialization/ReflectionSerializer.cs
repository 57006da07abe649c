/*
 * Writes a whole object graph into one JsonWriter, depth first. WriteValue picks the JSON form
 * from the runtime type of a value; for a record it opens an object and lets the record call back
 * into AddObject for its members, which leads to WriteValue again. The constructor does all the
 * writing, so the static methods only fetch the finished text. Forms chosen here must stay
 * readable by ReflectionDeserializer.
 */
using System.Collections;
using System.Globalization;
using System.Runtime.Serialization;
using System.Text;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>
/// Turns a record into JSON. The same record always gives the same text: a save that changes nothing is recognised by its bytes.
/// </summary>
public sealed class ReflectionSerializer : ISerializer
{
    /// <summary>
    /// The Z is fixed text and converts nothing, so a time has to be in UTC before it is formatted.
    /// F drops trailing zeros: half a second is written as .5.
    /// </summary>
    const string DateFormat = @"yyyy-MM-dd\THH:mm:ss.FFFFFFF\Z";

    readonly JsonWriter writer = new(indented: false, exactNumbers: false);

    ReflectionSerializer(object root)
    {
        WriteValue(root);
        // Checked on the finished text, as a converter may also decide the form of the root. A
        // list, for example, starts with [ and is refused.
        if (writer.Text is not ['{', ..])
            throw new SerializationException($"Can't serialize {root}; not an object.");
    }

    public static string SerializeToJSON(object root) => new ReflectionSerializer(root).writer.ToString();

    /// <summary>Turns a record into a tree, with the values that a reader of the JSON would get.</summary>
    public static ObjectDictionary SerializeToDictionary(object root) => Json.ParseObject(SerializeToJSON(root))!;

    /// <summary>Turns a record into JSON in UTF-8.</summary>
    public static byte[] SerializeToBytes(object root)
    {
        var text = new ReflectionSerializer(root).writer.Text;
        var bytes = new byte[Encoding.UTF8.GetByteCount(text)];
        Encoding.UTF8.GetBytes(text, bytes);
        return bytes;
    }

    public void AddObject(string key, object? value)
    {
        // The name has to be written before its value.
        writer.Name(key);
        WriteValue(value);
    }

    void WriteValue(object? value)
    {
        // Looked up by runtime type and before the switch, so a converter overrides the built-in
        // forms. Its result goes straight to the writer, not back through this method, so it must
        // be a value that JsonWriter can write itself.
        if (value != null && ReflectionSerialization.GetSerializer(value.GetType()) is { } converter)
        {
            writer.WriteValue(converter(value));
            return;
        }
        // The order matters: string, byte[] and dictionaries are enumerable too and would be
        // written as lists if IEnumerable came first.
        switch (value)
        {
            case null or string or byte[]:
                writer.WriteValue(value);
                break;
            case DateTime date:
                // Only local times are shifted. One of unspecified kind is written unchanged and
                // is therefore read back as UTC.
                writer.WriteFormatted(date.Kind == DateTimeKind.Local ? date.ToUniversalTime() : date, DateFormat);
                break;
            case DateTimeOffset date:
                writer.WriteFormatted(date.UtcDateTime, DateFormat);
                break;
            case ReflectionSerializable record:
                writer.Open('{');
                record.Serialize(this);
                writer.Close('}');
                break;
            case IDictionary dictionary:
                WriteDictionary(dictionary);
                break;
            case IEnumerable sequence:
                writer.Open('[');
                foreach (var element in sequence)
                {
                    writer.Next();
                    WriteValue(element);
                }
                writer.Close(']');
                break;
            case Guid or Uri:
                writer.WriteValue(value.ToString());
                break;
            case Enum:
                // Written as a number, which the reader turns back with Enum.ToObject; a value
                // beyond the range of int throws.
                writer.WriteValue(Convert.ToInt32(value, CultureInfo.InvariantCulture));
                break;
            default:
                if (value.GetType().IsPrimitive)
                {
                    writer.WriteValue(value);
                    break;
                }
                // A class that does not derive from ReflectionSerializable is still written member
                // by member, by the same inclusion rules.
                writer.Open('{');
                ReflectionSerialization.Serialize(value, this);
                writer.Close('}');
                break;
        }
    }

    /// <summary>Writes a dictionary: as an object when the keys are texts, else as a list of {"Key", "Value"}.</summary>
    void WriteDictionary(IDictionary dictionary)
    {
        // A dictionary type with fewer than two type arguments of its own also counts as having
        // text keys, which are then made with ToString. With int keys, 3 mapped to "a" becomes
        // [{"Key":3,"Value":"a"}].
        var hasTextKeys = dictionary.GetType().GetGenericArguments() is not [var key, _, ..] || key == typeof(string);
        writer.Open(hasTextKeys ? '{' : '[');
        foreach (DictionaryEntry entry in dictionary)
            if (hasTextKeys)
            {
                AddObject(entry.Key.ToString()!, entry.Value);
            }
            else
            {
                writer.Next();
                writer.Open('{');
                AddObject("Key", entry.Key);
                AddObject("Value", entry.Value);
                writer.Close('}');
            }
        writer.Close(hasTextKeys ? '}' : ']');
    }
}
