/*
 * Splits one nested lake record into flat catalogue entries that refer to each other by id: the
 * lake, its spots, timed licences and passes, unlock bundles, leaderboard actions and terms in
 * shared rules. Add first fills in defaults made from the lake's id and takes the nested parts
 * out, then adds the lake, and last its spots, which copy the lake's icon when they have none.
 */
using System.Text.Json.Nodes;

namespace Halvik.Content;

/// <summary>A lake as people write it: its spots, licence and unlocks stand inside the lake.</summary>
sealed class LakeRecord(SourceReader source, ModelTexts models, JsonObject lake)
{
    const int Day = 86400;

    readonly string id = source.Id(lake);
    readonly string name = (string?)lake["name"] ?? "";

    /// <summary>"gulfofmexico" for the lake "lakeGulfOfMexico": what the ids of its licence and unlocks begin with.</summary>
    string ShortName => PlaceName.ToLowerInvariant();

    /// <summary>"GulfOfMexico": what the names of its scenes hold.</summary>
    string PlaceName => id.StartsWith("lake") ? id[4..] : id;

    public void Add()
    {
        lake["icon"] ??= "lakes/" + ShortName;
        // Cloned, because a JsonNode cannot stand under two keys.
        lake["lakeMapIcon"] ??= lake["icon"]!.DeepClone();
        lake["scene"] ??= "MapLake_" + PlaceName;
        var spots = SourceReader.Take(lake, "spots") as JsonArray;
        // The ids count from 0 in the order of the list. AddSpot builds the same ids from the same
        // positions, so the two must change together.
        if (spots != null)
            lake["locations"] = new JsonArray([.. spots.Select((_, at) => JsonValue.Create($"{id}Spot{at}"))]);

        if (lake["license"] is JsonObject license)
        {
            // The lake keeps only the key; the object that stood there becomes the sale.
            // "lakeGulfOfMexico" gets "gulfofmexicoLicense" for 7 days by default, and
            // "gulfofmexicoLicenseShort" for one day. The short one has an empty sale, so AddTimed
            // makes no bundle for it.
            var key = ShortName + "License";
            lake["license"] = key;
            AddTimed(key, license, $"{name} License", 7);
            AddTimed(key + "Short", new JsonObject(), $"{name} Day License", 1);
        }
        if (SourceReader.Take(lake, "unlock") is JsonObject unlock)
            AddTimed(ShortName + "Unlock", unlock, $"{name} Day Pass", 1);
        if (SourceReader.Take(lake, "permanentUnlock") is JsonObject forever)
            AddUnlock(ShortName + "UnlockPermanent", lake, forever, $"{id}Spot0");

        source.Add("lakes", lake);
        // An inaccessible lake still gets its entry and spots, but no boards, and the rules about
        // all lakes leave it out.
        if ((bool?)lake["inaccessible"] != true)
        {
            AddLeaderboards(spots ?? []);
            NameInRules();
        }
        // Each spot is cloned because it still belongs to the list, and a node with a parent
        // cannot be added elsewhere.
        for (var at = 0; at < (spots?.Count ?? 0); at++)
            AddSpot(spots![at]!.DeepClone().AsObject(), at);
    }

    void AddLeaderboards(JsonArray spots)
    {
        // A fish that lives in several spots of the lake gets one board, not one for each spot.
        foreach (var fish in spots.SelectMany(spot => (spot!["populations"] as JsonObject ?? []).Select(entry => entry.Key)).Distinct())
            source.AddAction("catch", Leaderboard.Largest(fish, models.NameOf(fish), id));
        source.AddAction("outing", Leaderboard.MostFish(id));
        source.AddAction("tournament", Leaderboard.TopAngler(id));
    }

    /// <summary>Adds the lake to the rules that ask about all lakes together.</summary>
    void NameInRules()
    {
        // "Fished" gets a comparison for each lake and "Caught" the count itself, so the first
        // sums lakes with a catch and the second sums fish.
        Extend("Fished", " + ", $"(@Fish.CaughtAtLake(\"{id}\") > 0)");
        Extend("Caught", " + ", $"@Fish.CaughtAtLake(\"{id}\")");
        Extend("FirstLegend", " || ", $"(Lake.{id} && @TrackValue(\"legends_{id}\") == 1)");
        if ((bool?)lake["saltwater"] == true)
            Extend("Salt", " || ", $"Lake.{id}");

        void Extend(string value, string join, string rule) => source.ExtendValue("Lakes", value, join, rule);
    }

    void AddSpot(JsonObject spot, int at)
    {
        var spotId = $"{id}Spot{at}";
        // Insert puts the id first, and throws if the spot already has one.
        spot.Insert(0, "id", spotId);
        spot["icon"] ??= lake["icon"]?.DeepClone();
        // Scenes count from 1 while ids count from 0: "lakeGulfOfMexicoSpot0" has the scene
        // "GulfOfMexicoLocation1".
        spot["scene"] ??= $"{PlaceName}Location{at + 1}";
        if (spot["populations"] is JsonObject fish)
            spot["populations"] = new JsonArray([.. fish.Select(Population)]);
        // Drops the first four letters and lowers only the next one: "lakeGulfOfMexicoSpot2"
        // becomes "gulfOfMexicoSpot2", unlike the all-lowercase ShortName.
        if (SourceReader.Take(spot, "permanentUnlock") is JsonObject unlock)
            AddUnlock(char.ToLowerInvariant(id[4]) + spotId[5..], spot, unlock, spotId);
        source.Add("locations", spot);

        // "pike": 2 is a weight; "pike": [2, 1.3] adds how much larger than usual they run here.
        static JsonNode Population(KeyValuePair<string, JsonNode?> entry) =>
            entry.Value is JsonArray pair
                ? new JsonObject
                {
                    ["fishType"] = entry.Key,
                    ["weight"] = pair[0]!.DeepClone(),
                    ["sizeMultiplier"] = pair[1]!.DeepClone(),
                }
                : new JsonObject { ["fishType"] = entry.Key, ["weight"] = entry.Value?.DeepClone() };
    }

    void AddTimed(string key, JsonObject sale, string defaultName, int defaultDays)
    {
        // Days may be a fraction: 0.5 is stored as 43200 seconds and described as "0.5 days".
        var days = (double?)SourceReader.Take(sale, "days") ?? defaultDays;
        var time = days == 1 ? "a day" : FormattableString.Invariant($"{days} days");
        var item = new JsonObject
        {
            ["id"] = key,
            ["type"] = "duration",
            ["name"] = SourceReader.Take(sale, "name") ?? defaultName,
            ["description"] = SourceReader.Take(sale, "description") ?? $"{name} for {time}.",
            ["icon"] = lake["icon"]?.DeepClone(),
            ["duration"] = (int)(days * Day),
        };
        // The days, name and description have been taken out by now, so what is left are the terms
        // of sale. With none left, the item is added without a bundle.
        if (sale.Count > 0)
            source.AddBundle(key, item, sale, new JsonObject { ["exp"] = new JsonArray(key) }, ["license"]);
        source.Add("expirables", item);
    }

    void AddUnlock(string key, JsonObject place, JsonObject sale, string spot) =>
        source.AddBundle(key, place, sale, new JsonObject { ["loc"] = new JsonArray(spot) }, ["unlock"]);
}
