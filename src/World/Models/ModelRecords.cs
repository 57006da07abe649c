/*
 * Turns the JSON records of a content folder into typed objects. `Read` gets the raw entries from
 * `RecordFiles` and hands each to `Build`, which writes the id into the object and deserializes it
 * with the shared `Options`. These refuse unknown names, and `KeepOnlySettings` narrows what a
 * component accepts. The nested converters parse compact strings, mostly through `Numbers`; they
 * serve reading only, and writing throws.
 */
using System.Globalization;
using System.Numerics;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Text.Json;
using System.Text.Json.Nodes;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Util;

namespace Halvik;

/// <summary>Makes typed records of models and places from what `RecordFiles` reads.</summary>
public static class ModelRecords
{
    /// <summary>
    /// Converters are chosen by the type of a member, not by its name: each `Vector3` in a record
    /// is read as a colour and each `Vector2` as two numbers. A new member of such a type gets the
    /// same notation.
    /// </summary>
    static readonly JsonSerializerOptions Options = new()
    {
        PropertyNamingPolicy = JsonNamingPolicy.CamelCase,
        UnmappedMemberHandling = JsonUnmappedMemberHandling.Disallow,
        IncludeFields = false,
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { KeepOnlySettings } },
        Converters =
        {
            new ColourText(),
            new TranslucentColourText(),
            new CurveText(),
            new RangeText(),
            new NumbersText(),
            new OutlineText(),
            new JsonStringEnumConverter(JsonNamingPolicy.CamelCase),
        },
    };

    /// <summary>The name of a template: "Fish" and "Yellow Perch" make "FishYellowPerch".</summary>
    public static string TemplateName(string kind, string name) => kind + string.Concat(name.Where(char.IsLetterOrDigit));

    /// <summary>All records of a content folder by id, in alphabetical order.</summary>
    public static SortedDictionary<string, T> Read<T>(string folder) =>
        new(
            RecordFiles.Read(folder).ToDictionary(static entry => entry.Key, static entry => Build<T>(entry.Key, () => entry.Value)),
            StringComparer.Ordinal
        );

    /// <summary>Makes a record from JSON. Any mistake, also one in reading the file, throws an `InvalidDataException`.</summary>
    public static T Build<T>(string id, Func<JsonNode?> read)
    {
        // `read` is called inside the `try` so that its errors also name the record. Only the
        // three kinds listed below are wrapped; others, such as an `IOException`, pass through
        // unchanged.
        try
        {
            // The cast also turns a missing node, an array or a bare value into null, so they all
            // end in this message.
            var whole = read() as JsonObject ?? throw new FormatException("It must be one object in braces.");
            // Replaces any `id` written in the record itself. As unknown names are refused, `T`
            // must have a member that takes `id`.
            whole["id"] = id;
            return whole.Deserialize<T>(Options)!;
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidDataException)
        {
            throw new InvalidDataException($"The record \"{id}\" is wrong: {e.Message}", e);
        }
    }

    /// <summary>A record may hold a component. Its settings are its `init` properties; the rest belongs to its life in a scene.</summary>
    static void KeepOnlySettings(JsonTypeInfo type)
    {
        // True only for types derived from `Component`; plain records keep all their properties.
        if (!type.Type.IsSubclassOf(typeof(Component)))
            return;
        // Copied first, because the loop removes from the same list. An `init` accessor is a
        // setter whose return parameter carries the `IsExternalInit` modifier, which an ordinary
        // `set` lacks. So `Swing { get; set; }` in `AnglerAnimator` would be removed, and a record
        // that names a removed property fails as with an unknown name.
        foreach (var property in type.Properties.ToArray())
            if (
                property.AttributeProvider is not PropertyInfo { SetMethod: { } set }
                || !set.ReturnParameter.GetRequiredCustomModifiers().Contains(typeof(IsExternalInit))
            )
                type.Properties.Remove(property);
    }

    static float[] Numbers(string text)
    {
        // Spaces and commas count alike and runs of them as one, so "0 0, .1 1" gives four numbers
        // and blank text gives an empty array.
        var words = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        // The invariant culture keeps ".1" the same on machines that write decimals with a comma.
        // A word that is no number throws a `FormatException`, which `Build` wraps.
        return Array.ConvertAll(words, word => float.Parse(word, CultureInfo.InvariantCulture));
    }

    /// <summary>A colour, written "#RRGGBB".</summary>
    sealed class ColourText : JsonConverter<Vector3>
    {
        public override Vector3 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => Rgba.Hex(reader.GetString()!);

        public override void Write(Utf8JsonWriter writer, Vector3 value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }

    /// <summary>"#RRGGBB" or "#RRGGBBAA"</summary>
    sealed class TranslucentColourText : JsonConverter<Colour>
    {
        /// <summary>
        /// The string becomes a `Colour` through that type's implicit conversion.
        /// </summary>
        public override Colour Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => reader.GetString()!;

        public override void Write(Utf8JsonWriter writer, Colour value, JsonSerializerOptions options) => throw new NotSupportedException();
    }

    /// <summary>"0 0, .1 1": pairs of time and value, level at each</summary>
    sealed class CurveText : JsonConverter<Curve>
    {
        /// <summary>
        /// The commas are not checked, only the count: "0 0, .1 1" makes two keys, while a fifth
        /// number is left alone in its chunk and throws.
        /// </summary>
        public override Curve Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            new(
                Numbers(reader.GetString()!)
                    .Chunk(2)
                    .Select(pair =>
                        pair is [var time, var value] ? new CurveKey(time, value) : throw new JsonException("A curve is pairs of numbers.")
                    )
            );

        public override void Write(Utf8JsonWriter writer, Curve value, JsonSerializerOptions options) => throw new NotSupportedException();
    }

    /// <summary>"from to", or a place "along height"</summary>
    sealed class RangeText : JsonConverter<Vector2>
    {
        /// <summary>
        /// Exactly two numbers match; one or three throw.
        /// </summary>
        public override Vector2 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            Numbers(reader.GetString()!) is [var x, var y] ? new Vector2(x, y) : throw new JsonException("Two numbers are expected.");

        public override void Write(Utf8JsonWriter writer, Vector2 value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }

    /// <summary>"4.5 7.8 8"</summary>
    sealed class NumbersText : JsonConverter<float[]>
    {
        /// <summary>
        /// Any count is accepted, also none. A JSON null does not come here, since the serializer
        /// sets a reference type to null by itself.
        /// </summary>
        public override float[] Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => Numbers(reader.GetString()!);

        public override void Write(Utf8JsonWriter writer, float[] value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }

    sealed class OutlineText : JsonConverter<Outline>
    {
        /// <summary>
        /// No count is checked here; the numbers go to `Outline` as they stand.
        /// </summary>
        public override Outline Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            new(Numbers(reader.GetString()!));

        public override void Write(Utf8JsonWriter writer, Outline value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }
}
