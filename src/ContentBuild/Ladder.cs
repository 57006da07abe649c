using System.Text.Json.Nodes;

namespace Halvik.Content;

/// <summary>
/// Entries that come in steps, written as one: its id begins the ids, "{step}" stands for the step, and every list has
/// a value for each.
/// </summary>
sealed class Ladder(SourceReader source, JsonObject record)
{
    const string StepMark = "{step}";

    /// <summary>Keys whose lists belong to every step as a whole, and do not hold one value for each.</summary>
    static readonly string[] Whole = ["tags", "fishTypes", "holds", "inv", "exp"];

    readonly string id = source.Id(record);

    public IEnumerable<(string Step, JsonObject Entry)> Steps()
    {
        if (SourceReader.Take(record, "steps") is not JsonArray steps)
            return [("", record)];
        return steps.Select(
            (step, at) =>
            {
                var name = step!.ToString();
                var entry = (JsonObject)Deal(record, "", name, at, steps.Count)!;
                entry["id"] = id + name;
                return (name, entry);
            }
        );
    }

    JsonNode? Deal(JsonNode? value, string key, string step, int at, int count) =>
        value switch
        {
            JsonObject part => new JsonObject(
                part.Select(pair => KeyValuePair.Create(pair.Key, Deal(pair.Value, pair.Key, step, at, count)))
            ),
            JsonArray list when Whole.Contains(key) => list.DeepClone(),
            JsonArray list when list.Count == count => Deal(list[at], "", step, at, count),
            JsonArray list => throw source.Mistake(id, $"\"{key}\" has {list.Count} values for {count} steps."),
            JsonValue text when text.TryGetValue(out string? words) => words.Replace(StepMark, step),
            _ => value?.DeepClone(),
        };
}
