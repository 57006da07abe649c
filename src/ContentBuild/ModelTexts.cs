/*
 * Finds display names and descriptions by item id. The constructor reads the fish and gear records
 * once into a dictionary, where a later record replaces an earlier one with the same id; Complete
 * and NameOf then only look things up.
 */
using System.Text.Json.Nodes;

namespace Halvik.Content;

/// <summary>Names and texts that the records of models hold, so that the catalogue need not repeat them.</summary>
public sealed class ModelTexts
{
    readonly Dictionary<string, (string Name, string? Text)> byId = [];

    public ModelTexts(string content)
    {
        // A null text makes Complete leave the description alone. Gear without a text has an empty
        // one instead, which is filled in.
        foreach (var (id, fish) in Records(content, "fish"))
            byId[id] = (Text(fish, "name"), null);
        foreach (var (id, lure) in Records(content, "gear/lures"))
            byId[id] = (Text(lure, "name"), Text(lure, "text"));
        // Steps count from 1, so the third step of "rodA" is "rodA3" and its name ends in "- III".
        // A family without steps adds nothing.
        foreach (var (id, family) in Records(content, "gear/rods").Concat(Records(content, "gear/reels")))
            for (var step = 0; step < (family["steps"] as JsonArray)?.Count; step++)
                byId[$"{id}{step + 1}"] = ($"{Text(family, "name")} - {Roman(step + 1)}", Text(family["steps"]![step]!.AsObject(), "text"));
        // Strengths "10 20" for "lineA" give "lineA10" and "lineA20", which share one text.
        foreach (var (id, family) in Records(content, "gear/lines"))
        foreach (var pounds in Text(family, "strengths").Split(' ', StringSplitOptions.RemoveEmptyEntries))
            byId[id + pounds] = ($"{Text(family, "name")} {pounds} Pound", Text(family, "text"));
    }

    /// <summary>Fills in what the catalogue's entry leaves out.</summary>
    public void Complete(JsonObject item, string id)
    {
        // Set before the lookup, so that an item without a model record still gets its id as icon.
        item["icon"] ??= id;
        if (!byId.TryGetValue(id, out var texts))
            return;
        item["name"] ??= texts.Name;
        if (texts.Text != null)
            item["description"] ??= texts.Text;
    }

    public string? NameOf(string id) => byId.TryGetValue(id, out var texts) ? texts.Name : null;

    static string Text(JsonObject record, string key) => (string?)record[key] ?? "";

    /// <summary>
    /// Covers 1 to 10; a family with an eleventh step would fail here.
    /// </summary>
    static string Roman(int number) => ((string[])["", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X"])[number];

    /// <summary>A file holds one record by its name, or several by their ids when its name begins with "_".</summary>
    static IEnumerable<(string Id, JsonObject Record)> Records(string content, string folder)
    {
        var path = Path.Combine(content, folder);
        if (!Directory.Exists(path))
            yield break;
        foreach (var file in Directory.GetFiles(path, "*.json"))
        {
            var root = new SourceFile(file).Root;
            if (Path.GetFileName(file).StartsWith('_'))
                foreach (var (id, record) in root)
                    yield return (id, record!.AsObject());
            else
                yield return (Path.GetFileNameWithoutExtension(file), root);
        }
    }
}
