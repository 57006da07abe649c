/*
 * Builds the actions that feed leaderboards, as JSON objects. The public methods each choose a
 * board's name, rule and score, and Make turns them into an entry for one lake, or for the whole
 * world when the lake is null.
 */
using System.Text.Json.Nodes;

namespace Halvik.Content;

/// <summary>The boards that every lake has, and the whole world.</summary>
static class Leaderboard
{
    public static JsonObject Largest(string fish, string? name, string? lake) =>
        Make("largest_" + fish, $"Largest {name}", "largestFish", lake, rule: $"Fish.{fish}", score: "Fish.Weight * 10000", fish);

    public static JsonObject MostFish(string? lake) => Make("most", "Most fish", "fishCaught", lake, "Bucket.Count > 0", "Bucket.Count");

    public static JsonObject TopAngler(string? lake) =>
        Make("top", "Top angler", "topAngler", lake, "true", $"@Player.TournamentPoints(\"{lake}\")");

    static JsonObject Make(string board, string name, string type, string? lake, string rule, string score, string? fish = null)
    {
        // For "pike" in "lakeA" the id is "largest_pike_lakeA" and the expression "Fish.pike &&
        // Lake.lakeA"; without a lake they are "largest_pike" and "Fish.pike".
        var id = lake == null ? board : $"{board}_{lake}";
        return new JsonObject
        {
            ["id"] = id,
            ["type"] = "leaderboard",
            ["leaderboardID"] = id,
            ["leaderboardType"] = type,
            ["name"] = name,
            ["location"] = lake ?? "global",
            ["fish"] = fish,
            ["expression"] = lake == null ? rule : $"{rule} && Lake.{lake}",
            ["score"] = score,
        };
    }
}
