/*
 * Turns one species record into catalogue entries: the fish, a lure if it has bait, a kind rule
 * and a leaderboard action. Add changes the record in place, and its order matters: model texts
 * and inherited values go in first, then lists become formulas, then words in braces are replaced,
 * and only then does the record go to the source. A value already present wins, so the species
 * overrides its kind, and the kind overrides "any".
 */
using System.Globalization;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;

namespace Halvik.Content;

/// A species as people write it. What it leaves out comes from its kind, and then from what all fish share.
sealed partial class FishRecord(SourceReader source, ModelTexts models, JsonObject fish)
{
    const string Everyone = "any";

    readonly string id = source.Id(fish);
    readonly JsonObject? kinds = source.Shared("kinds") as JsonObject;

    public void Add()
    {
        models.Complete(fish, id);
        fish["gameResources"] ??= SourceReader.Template("Fish", fish);
        if (SourceReader.Take(fish, "kind") is { } kind)
        {
            fish["fishType"] ??= kind.DeepClone();
            Inherit((string)kind!);
        }
        if (kinds?.ContainsKey(Everyone) == true)
            Inherit(Everyone);
        // Any list at the top level of the record is taken for size borders, inherited ones too.
        // ToArray takes a snapshot, because the loop assigns to the record that it walks.
        foreach (var (key, value) in fish.ToArray())
            if (value is JsonArray borders)
                fish[key] = BySize(key, borders);
        // Runs after inheritance, so that a rule from the kind can use a number that only the
        // species gives.
        FillInWords();
        if (SourceReader.Take(fish, "dartTime") is { } dartTime)
            source.SetValue("FishFight.QTEDurationMultiplier", id, dartTime);
        if (SourceReader.Take(fish, "bait") is JsonObject hunters)
            AddBait(hunters);
        source.Add("fish", fish);
        // "Kind.trout" is true for every trout.
        source.ExtendValue("Kind", (string?)fish["fishType"] ?? id, " || ", $"Fish.{id}");
        source.AddAction("catch", Leaderboard.Largest(id, (string?)fish["name"], null));
    }

    void Inherit(string kind)
    {
        // TryAdd keeps what the fish already has, even a key written as null. The clone is needed
        // because a JsonNode can have only one parent, and the kinds are read again for other
        // species.
        foreach (var (key, value) in kinds?[kind] as JsonObject ?? throw source.Mistake(id, $"There is no kind \"{kind}\"."))
            fish.TryAdd(key, value?.DeepClone());
    }

    /// Five borders name the ranges of the four sizes; within a size the value follows the fish's scale.
    string BySize(string key, JsonArray borders)
    {
        if (borders.Count != 5)
            throw source.Mistake(
                id,
                $"\"{key}\" needs five numbers: where medium, large, monster and legendary fish begin, and the largest of all."
            );
        // [1, 2, 5, 10, 20] gives the lower ends 1, 2, 5, 10 and the upper ends 2, 5, 10, 20, so
        // each size runs from its own border to the next. The invariant culture keeps a decimal
        // comma from splitting an argument.
        var texts = borders.Select(border => ((double)border!).ToString(CultureInfo.InvariantCulture)).ToArray();
        return $"@lerp(@switch(FishSize, {string.Join(", ", texts[..4])}), @switch(FishSize, {string.Join(", ", texts[1..])}), FishScale)";
    }

    /// "{pace}" becomes the species' own number, which the game itself does not read.
    void FillInWords()
    {
        var words = new HashSet<string>();
        foreach (var (key, value) in fish.ToArray())
            if (value is JsonValue text && text.TryGetValue(out string? rule) && rule.Contains('{'))
                fish[key] = Word()
                    .Replace(
                        rule,
                        match =>
                        {
                            var word = match.Groups[1].Value;
                            words.Add(word);
                            return fish[word]?.ToString()
                                ?? throw source.Mistake(id, $"\"{key}\" asks for \"{word}\", which the species does not name.");
                        }
                    );
        // Words go only after all rules are filled in, since several may use the same one. "{pace}
        // * 2" with "pace": 3 becomes "3 * 2", and "pace" leaves the record.
        foreach (var word in words)
            fish.Remove(word);
    }

    /// The lure that it becomes when hooked.
    void AddBait(JsonObject hunters) =>
        source.Add(
            "inventory",
            new JsonObject
            {
                ["id"] = "lure_" + id,
                ["type"] = "lure",
                ["name"] = fish["name"]?.DeepClone(),
                ["icon"] = fish["icon"]?.DeepClone(),
                ["gameResources"] = fish["gameResources"]?.DeepClone(),
                ["fishAttraction"] = hunters,
                ["pattern"] = "udud",
            }
        );

    [GeneratedRegex(@"\{(\w+)\}")]
    private static partial Regex Word();
}
