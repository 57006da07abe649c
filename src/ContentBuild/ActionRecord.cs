/*
 * Turns one written achievement into the objects that the game reads, one for each step of its
 * ladder. Steps reads the settings that the tier shares, then numbers the steps and writes a
 * condition for each.
 */
using System.Text.Json.Nodes;

namespace Halvik.Content;

/// <summary>An achievement as people write it. Its steps are a tier: they share a counter and take bits of the save in a row.</summary>
sealed class ActionRecord(SourceReader source, JsonObject action)
{
    readonly string tier = source.Id(action);

    public IEnumerable<JsonObject> Steps()
    {
        // Any other type is a single action and is returned as it stands; a missing type means
        // achievement.
        if (((string?)action["type"] ?? "achievement") != "achievement")
            return [action];
        var firstBit = (int?)SourceReader.Take(action, "uniqueIndex") ?? throw source.Mistake(tier, "\"uniqueIndex\" is missing.");
        var counts = (string?)SourceReader.Take(action, "counts");
        var reaches = counts == null ? (string?)SourceReader.Take(action, "reaches") : $"@GetValue(\"{tier}\")";
        return new Ladder(source, action)
            .Steps()
            .Select(
                (entry, at) =>
                {
                    var (step, achievement) = entry;
                    achievement["type"] = "achievement";
                    achievement["achievementID"] ??= (string)achievement["id"]!;
                    achievement["tierID"] = tier;
                    achievement["tierIndex"] = at;
                    // With a uniqueIndex of 40 the third step gets 42, so the next tier must begin
                    // after the last step of this one.
                    achievement["uniqueIndex"] = firstBit + at;
                    achievement["award"] ??= source.Shared("awards")?[at]?.DeepClone();
                    if (reaches != null)
                    {
                        achievement["expression"] =
                            counts == null ? $"({reaches}) >= {step}" : $"({counts}) && @TrackValue(\"{tier}\") >= {step}";
                        achievement["increment"] = "1";
                        achievement["total"] = reaches;
                        achievement["maxSteps"] = int.Parse(step);
                    }
                    return achievement;
                }
            );
    }
}
