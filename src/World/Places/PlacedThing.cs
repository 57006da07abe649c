/*
 * Reads a placed thing from a JSON string: the converter named on the struct hands the text to
 * Parse, which splits it at spaces and takes the first word as the kind and the rest as numbers.
 * Writing throws.
 */
using System.Globalization;
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Halvik;

/// <summary>Something that stands at a certain spot, written "kind x z bearing size"; the last two may be left out.</summary>
[JsonConverter(typeof(Text))]
public readonly record struct PlacedThing(string Kind, float X, float Z, float Bearing = 0, float Size = 1)
{
    static PlacedThing Parse(string text)
    {
        var words = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var numbers = Array.ConvertAll(words[1..], word => float.Parse(word, CultureInfo.InvariantCulture));
        // Two numbers are required and those after the fourth are ignored. A missing bearing falls
        // to 0, but a missing size must become 1.
        return numbers is [var x, var z, ..]
            ? new PlacedThing(words[0], x, z, numbers.ElementAtOrDefault(2), numbers.Length > 3 ? numbers[3] : 1)
            : throw new JsonException($"\"{text}\" tells no place.");
    }

    sealed class Text : JsonConverter<PlacedThing>
    {
        public override PlacedThing Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => Parse(reader.GetString()!);

        public override void Write(Utf8JsonWriter writer, PlacedThing value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }
}
