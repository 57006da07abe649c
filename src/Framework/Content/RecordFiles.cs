using System.Text.Json;
using System.Text.Json.Nodes;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// The records of a content folder: one JSON file a record, named after its id; a file whose name begins with "_" holds several
/// by their ids. A record that says `"like": "other"` starts as a copy of the other one; what it names itself replaces that, and
/// null takes a part away. "abstract" records are only there to be like. A mistake is an InvalidDataException.
/// </summary>
public static class RecordFiles
{
    const int LongestChain = 8;

    /// <summary>Reads the records by their ids, in alphabetical order. Each is complete, with what it takes from others.</summary>
    public static SortedDictionary<string, JsonObject> Read(string folder)
    {
        var raw = ReadAsWritten(folder);
        var records = new SortedDictionary<string, JsonObject>(StringComparer.Ordinal);
        foreach (var id in IdsOf(raw))
            records.Add(id, Resolve(raw, id, raw[id], 0));
        return records;
    }

    /// <summary>The ids of the records. This is much less work than `Read`, for the start of the program.</summary>
    public static IEnumerable<string> Ids(string folder) => IdsOf(ReadAsWritten(folder));

    static IEnumerable<string> IdsOf(Dictionary<string, JsonObject> raw) =>
        raw.Keys.Where(id => raw[id]["abstract"] == null).Order(StringComparer.Ordinal);

    static Dictionary<string, JsonObject> ReadAsWritten(string folder)
    {
        var raw = new Dictionary<string, JsonObject>();
        foreach (var file in ContentFolder.Files(folder, "*.json"))
        {
            var content = Parse(file);
            if (Path.GetFileName(file).StartsWith('_'))
                foreach (var (id, record) in content)
                    raw.Add(id, record!.AsObject());
            else
                raw.Add(Path.GetFileNameWithoutExtension(file), content);
        }
        return raw;
    }

    static JsonObject Parse(string file)
    {
        try
        {
            return JsonNode.Parse(File.ReadAllText(file), null, ContentJson.Lenient)!.AsObject();
        }
        catch (Exception e) when (e is JsonException or InvalidOperationException)
        {
            throw new InvalidDataException($"{file}: {e.Message}", e);
        }
    }

    static JsonObject Resolve(Dictionary<string, JsonObject> raw, string id, JsonObject record, int depth)
    {
        JsonObject whole;
        if (record["like"]?.GetValue<string>() is not { } model)
            whole = record.DeepClone().AsObject();
        else if (raw.TryGetValue(model, out var other) && depth < LongestChain)
            Merge(whole = Resolve(raw, id, other, depth + 1), record);
        else
            throw new InvalidDataException($"The record \"{id}\" is wrong: \"like\" names \"{model}\", which is no other record.");
        whole.Remove("like");
        whole.Remove("abstract");
        return whole;
    }

    static void Merge(JsonObject into, JsonObject from)
    {
        foreach (var (key, value) in from)
            if (value == null)
                into.Remove(key);
            else if (value is JsonObject part && into[key] is JsonObject known)
                Merge(known, part);
            else
                into[key] = value.DeepClone();
    }
}
