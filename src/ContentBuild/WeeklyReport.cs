using System.Text.Json.Nodes;

namespace Halvik.Content;

/// <summary>Deals the tips of every lake out over a year, so that two lakes rarely meet with the same tips again.</summary>
static class WeeklyReport
{
    const int Weeks = 52;

    public static JsonArray Make(SourceReader source, JsonObject tipsByLake)
    {
        var lakes = tipsByLake
            .Select(
                (lake, at) =>
                    (
                        ID: lake.Key,
                        At: at,
                        Tips: lake.Value as JsonArray is { Count: > 0 } tips
                            ? tips
                            : throw source.Mistake(lake.Key, "A lake needs a list of tips.")
                    )
            )
            .ToArray();
        return
        [
            .. Enumerable
                .Range(0, Weeks)
                .Select(week => new JsonArray([
                    .. lakes.Select(lake =>
                    {
                        var round = week / lake.Tips.Count;
                        return Bonus(source, lake.ID, (JsonObject)lake.Tips[(week + round * lake.At) % lake.Tips.Count]!);
                    }),
                ])),
        ];
    }

    /// <summary>The bonus of a tip. Its strength is the same in all weeks, unless the tip says otherwise.</summary>
    static JsonObject Bonus(SourceReader source, string lake, JsonObject tip)
    {
        var bonus = new JsonObject { ["lakeID"] = lake };
        foreach (var (key, value) in (source.Shared("tip") as JsonObject ?? []).Concat(tip))
            bonus[key] = value?.DeepClone();
        return bonus;
    }
}
