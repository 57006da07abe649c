using System.Globalization;
using System.Text.Json.Nodes;

namespace Halvik.Content;

/// Gear that comes in steps, written as one record: its id begins the ids, and every list has a value for each step.
sealed class GearLadder(SourceReader source, JsonObject ladder, JsonArray? lineBands)
{
    const string StepMark = "{step}";

    readonly string id = source.Id(ladder);

    public IEnumerable<JsonObject> Steps()
    {
        if (SourceReader.Take(ladder, "steps") is not JsonArray steps)
            return [ladder];
        var holds = SourceReader.Take(ladder, "holds") as JsonArray;
        return steps.Select((step, at) =>
        {
            var name = step!.ToString();
            var gear = (JsonObject)Deal(ladder, "", name, at, steps.Count)!;
            gear["id"] = id + name;
            if (holds != null)
                gear["multipliers"] = Bands(holds, double.Parse(name, CultureInfo.InvariantCulture));
            return gear;
        });
    }

    JsonNode? Deal(JsonNode? value, string key, string step, int at, int count) => value switch
    {
        JsonObject part => new JsonObject(part.Select(pair => KeyValuePair.Create(pair.Key, Deal(pair.Value, pair.Key, step, at, count)))),
        JsonArray list when key == "tags" => list.DeepClone(),
        JsonArray list when list.Count == count => list[at]?.DeepClone(),
        JsonArray list => throw source.Mistake(id, $"\"{key}\" has {list.Count} values for {count} steps."),
        JsonValue text when text.TryGetValue(out string? words) => words.Replace(StepMark, step),
        _ => value?.DeepClone(),
    };

    /// How a line of so many pounds fares against fish up to a multiple of its weight.
    JsonArray Bands(JsonArray holds, double pounds)
    {
        if (holds.Count != lineBands?.Count)
            throw source.Mistake(id, "\"holds\" needs a number for each of the \"lineBands\".");
        return [.. lineBands.Select((band, at) =>
        {
            var copy = band!.DeepClone();
            copy["MaxWeight"] = Math.Max(1, (int)Math.Round((double)holds[at]! * pounds));
            return copy;
        })];
    }
}
