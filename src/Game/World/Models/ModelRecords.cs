/*
 * Turns folders of JSON into typed records. `Read` first gathers the raw objects of all files by
 * id, then `Build` completes each one: `Resolve` follows "like", `Merge` lays the changes over a
 * copy, and only the whole is deserialized. Because all raw records are known by then, one may
 * build on another that comes later in the alphabet. Raw objects are cloned before they are
 * changed, so the order of building does not matter. The converters at the end read the short
 * texts for colours, curves and numbers; they cannot write.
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

/// Reads the records of models from a content folder: one JSON file a record, named after its id. A record that says
/// `"like": "other"` starts as a copy of the other one; what it names itself replaces that, and null takes a part away.
public static class ModelRecords
{
    static readonly JsonDocumentOptions Lenient = new() { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true };

    /// <summary>
    /// An unknown key is an error rather than ignored, so a misspelt setting shows at once. It also
    /// means that the keys only this class understands must be gone before deserializing, and that
    /// each record type needs a place for "id".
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

    /// All records of a folder by id, in alphabetical order. A file may also hold several records by their ids.
    public static SortedDictionary<string, T> Read<T>(string folder)
    {
        var raw = new SortedDictionary<string, JsonObject>(StringComparer.Ordinal);
        foreach (var file in ContentFolder.Files(folder, "*.json"))
        {
            var content = Parse(file);
            // A file whose name starts with an underscore gives no id itself: "_small.json" with
            // the keys "perch" and "roach" adds those two. An id that occurs twice, in whichever
            // files, makes `Add` throw.
            if (Path.GetFileName(file).StartsWith('_'))
                foreach (var (id, record) in content)
                    raw.Add(id, record!.DeepClone().AsObject());
            else
                raw.Add(Path.GetFileNameWithoutExtension(file), content);
        }
        var records = new SortedDictionary<string, T>(StringComparer.Ordinal);
        // Abstract records serve only as models for "like" and are not returned. Any value but
        // null marks one, false included. The raw record is asked, so the mark does not pass on to
        // records built on it.
        foreach (var id in raw.Keys)
            if (raw[id]["abstract"] == null)
                records.Add(id, Build<T>(raw, id));
        return records;
    }

    /// A record may hold a component. Its settings are its `init` properties; the rest belongs to its life in a scene.
    static void KeepOnlySettings(JsonTypeInfo type)
    {
        // Types that are not components keep all their properties.
        if (!type.Type.IsSubclassOf(typeof(Component)))
            return;
        // Goes through a copy, as the list shrinks meanwhile. The compiler marks an `init` setter
        // with `IsExternalInit` on its return parameter; a plain `set` lacks it. `TurnsPerSecond`
        // of `Spinning` is therefore dropped, and a record that names it fails as having an
        // unknown key.
        foreach (var property in type.Properties.ToArray())
            if (
                property.AttributeProvider is not PropertyInfo { SetMethod: { } set }
                || !set.ReturnParameter.GetRequiredCustomModifiers().Contains(typeof(IsExternalInit))
            )
                type.Properties.Remove(property);
    }

    static JsonObject Parse(string file)
    {
        // Bad syntax throws a `JsonException`, and an array at the root an
        // `InvalidOperationException` from `AsObject`. Both are rethrown with the file's name,
        // which neither carries.
        try
        {
            return JsonNode.Parse(File.ReadAllText(file), null, Lenient)!.AsObject();
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            throw new InvalidDataException($"{file}: {e.Message}", e);
        }
    }

    static T Build<T>(SortedDictionary<string, JsonObject> raw, string id)
    {
        try
        {
            // `Resolve` returns a fresh copy, so the edits below do not reach `raw`, where other
            // records may still need "like".
            var whole = Resolve(raw, id, 0);
            // Set after resolving, so that a record built on another gets its own id and not one
            // inherited.
            whole["id"] = id;
            whole.Remove("like");
            whole.Remove("abstract");
            return whole.Deserialize<T>(Options)!;
        }
        catch (Exception e) when (e is JsonException or FormatException or InvalidDataException)
        {
            // Says which record failed, since the inner message may speak only of a value or of a
            // missing model.
            throw new InvalidDataException($"The record \"{id}\" is wrong: {e.Message}", e);
        }
    }

    /// <summary>
    /// Returns the record with everything it inherits, as a copy the caller may change. It climbs
    /// to the model without a "like" first and merges on the way back, so the nearest record has
    /// the last word.
    /// </summary>
    static JsonObject Resolve(SortedDictionary<string, JsonObject> raw, string id, int depth)
    {
        // The depth also ends circles: if a is like b and b like a, the call at depth 9 throws
        // instead of recursing without end.
        if (!raw.TryGetValue(id, out var record) || depth > 8)
            throw new InvalidDataException($"\"like\" names \"{id}\", which is no other record.");
        if (record["like"]?.GetValue<string>() is not { } model)
            return record.DeepClone().AsObject();
        var whole = Resolve(raw, model, depth + 1);
        whole.Remove("abstract");
        Merge(whole, record);
        return whole;
    }

    /// <summary>
    /// Changes `into` and leaves `from` as it is. Objects on both sides merge key by key: {"swim":
    /// {"beat": 1, "waves": 2}} with {"swim": {"waves": 3}} keeps beat 1 and gets waves 3. Anything
    /// else, arrays included, is replaced whole.
    /// </summary>
    static void Merge(JsonObject into, JsonObject from)
    {
        // Values are cloned on the way over because a `JsonNode` can have only one parent;
        // assigning one that still belongs to `from` would throw.
        foreach (var (key, value) in from)
            if (value == null)
                into.Remove(key);
            else if (value is JsonObject part && into[key] is JsonObject known)
                Merge(known, part);
            else
                into[key] = value.DeepClone();
    }

    /// <summary>
    /// Spaces and commas separate alike, and several in a row count as one, so "0 0, .1 1" gives 0,
    /// 0, .1 and 1. Empty text gives an empty array. The invariant culture keeps the point as
    /// decimal sign on any system.
    /// </summary>
    static float[] Numbers(string text)
    {
        var words = text.Split([' ', ','], StringSplitOptions.RemoveEmptyEntries);
        return Array.ConvertAll(words, word => float.Parse(word, CultureInfo.InvariantCulture));
    }

    /// "#RRGGBB"
    sealed class ColourText : JsonConverter<Vector3>
    {
        public override Vector3 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => Rgba.Hex(reader.GetString()!);

        public override void Write(Utf8JsonWriter writer, Vector3 value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }

    /// "#RRGGBB" or "#RRGGBBAA"
    sealed class TranslucentColourText : JsonConverter<Colour>
    {
        /// <summary>
        /// The string becomes a `Colour` through that type's implicit conversion.
        /// </summary>
        public override Colour Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => reader.GetString()!;

        public override void Write(Utf8JsonWriter writer, Colour value, JsonSerializerOptions options) => throw new NotSupportedException();
    }

    /// "0 0, .1 1": pairs of time and value, level at each
    sealed class CurveText : JsonConverter<Curve>
    {
        /// <summary>
        /// The comma between pairs is only for the reader's eye; pairs are formed by counting. An
        /// odd count leaves a last chunk of one number, as in "0 0, 1", and that throws.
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

    /// "from to", or a place "along height"
    sealed class RangeText : JsonConverter<Vector2>
    {
        /// <summary>
        /// One number or three are refused, so a forgotten value does not pass as zero.
        /// </summary>
        public override Vector2 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            Numbers(reader.GetString()!) is [var x, var y] ? new Vector2(x, y) : throw new JsonException("Two numbers are expected.");

        public override void Write(Utf8JsonWriter writer, Vector2 value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }

    /// "4.5 7.8 8"
    sealed class NumbersText : JsonConverter<float[]>
    {
        public override float[] Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) => Numbers(reader.GetString()!);

        public override void Write(Utf8JsonWriter writer, float[] value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }

    sealed class OutlineText : JsonConverter<Outline>
    {
        /// <summary>
        /// The count of numbers is not checked here; the flat list goes to `Outline` as it is.
        /// </summary>
        public override Outline Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            new(Numbers(reader.GetString()!));

        public override void Write(Utf8JsonWriter writer, Outline value, JsonSerializerOptions options) =>
            throw new NotSupportedException();
    }
}
