using System.Text.Json.Nodes;

namespace Halvik.Content;

/// Writes out the short forms in which people keep the catalogue (content/catalogue/README.md describes them)
/// as the plain lists that the game reads.
public sealed class SourceReader(SourceFile file, ModelTexts models)
{
    static readonly Dictionary<string, string> GearLists = new()
    {
        ["lures"] = "lure",
        ["rods"] = "rod",
        ["reels"] = "reel",
        ["lines"] = "line",
        ["sponsorships"] = "sponsorship",
    };

    /// What other entries of the file refer to.
    const string FishKinds = "fishKinds", LineBands = "lineBands";

    readonly JsonObject result = [];

    public JsonObject Read()
    {
        foreach (var (key, value) in file.Root)
        {
            if (GearLists.TryGetValue(key, out var type))
                foreach (var gear in Items(key).SelectMany(ladder => new GearLadder(this, ladder, file.Root[LineBands] as JsonArray).Steps()))
                    AddGear(type, gear);
            else if (key == "inventory")
                foreach (var item in Items(key))
                    AddGear((string?)item["type"] ?? "", item);
            else if (key == "expirables")
                foreach (var item in Items(key))
                    AddWithSale("expirables", item, new JsonObject { ["exp"] = new JsonArray(Id(item)) }, []);
            else if (key == "fish")
                foreach (var fish in Items(key))
                    new FishRecord(this, models, file.Root[FishKinds] as JsonObject, fish).Add();
            else if (key is FishKinds or LineBands)
                continue;
            else if (key == "lakes")
                foreach (var lake in Items(key))
                    new LakeRecord(this, lake).Add();
            else if (value is JsonArray list)
                foreach (var item in list)
                    Add(key, item?.DeepClone());
            else if (value is JsonObject tree && result[key] is JsonObject begun)
                foreach (var (name, branch) in tree)
                    begun[name] = branch?.DeepClone();
            else
                result[key] = value?.DeepClone();
        }
        return result;
    }

    internal void Add(string list, JsonNode? item)
    {
        if (result[list] is not JsonArray items)
            result[list] = items = [];
        items.Add(item);
    }

    internal Exception Mistake(string? id, string message) => file.Mistake(id, message);

    internal string Id(JsonObject item) =>
        item["id"] is JsonValue id ? id.ToString() : throw file.Mistake((string?)item["name"], "There is no \"id\".");

    IEnumerable<JsonObject> Items(string key) =>
        (file.Root[key] as JsonArray ?? throw file.Mistake(key, "This must be a list."))
            .Select(item => item?.DeepClone() as JsonObject ?? throw file.Mistake(key, "Every entry must be an object."));

    void AddGear(string type, JsonObject gear)
    {
        var id = Id(gear);
        gear["type"] = type;
        if (type != "generic")
            models.Complete(gear, id);
        if (type is "lure" or "rod")
            gear["gameResources"] ??= Template(type == "lure" ? "Lure" : "Rod", gear);
        if (type == "rod" && (string?)gear["name"] is { } name && name.IndexOf(" - ", StringComparison.Ordinal) is >= 0 and var at)
            gear["Level"] ??= name[(at + 3)..];
        var amount = Take(gear["sale"] as JsonObject, "amount");
        JsonNode goods = amount == null ? id : new JsonObject { ["id"] = id, ["amt"] = amount };
        // A spool is topped up, everything else is added.
        AddWithSale("inventory", gear, new JsonObject { [type == "line" ? "dur" : "inv"] = new JsonArray(goods) }, type == "generic" ? [] : [type]);
    }

    /// What the game calls the model of a thing.
    internal static string Template(string kind, JsonObject item) => kind + string.Concat(((string?)item["name"] ?? "").Where(char.IsLetterOrDigit));

    void AddWithSale(string list, JsonObject item, JsonObject contents, string[] tags)
    {
        if (Take(item, "sale") is JsonObject sale)
            AddBundle(Id(item), item, sale, contents, tags);
        Add(list, item);
    }

    /// A store item that sells `contents`; what the sale leaves out it takes from the item sold.
    internal void AddBundle(string id, JsonObject item, JsonObject sale, JsonObject contents, string[] tags)
    {
        var bundle = new JsonObject { ["id"] = id, ["type"] = "bundle" };
        foreach (var key in (string[])["name", "icon", "description"])
            if ((sale[key] ?? item[key]) is { } value)
                bundle[key] = value.DeepClone();
        var allTags = new JsonArray([.. tags.Select(tag => JsonValue.Create(tag))]);
        if (Take(sale, "family") is { } family)
            allTags.Add(family);
        if (Take(sale, "tags") is JsonArray more)
            foreach (var tag in more)
                allTags.Add(tag?.DeepClone());
        bundle["tags"] = allTags;
        bundle["contents"] = contents;
        if (Take(sale, "level") is { } level)
            StoreRule(id)["Unlocked"] = level;
        if (Take(sale, "hidden") is { } hidden)
            StoreRule(id)["Hidden"] = hidden;
        foreach (var (key, value) in sale)
            bundle[key] ??= value?.DeepClone();
        Add("store", bundle);
    }

    JsonObject StoreRule(string id) => Child(Child(Child(result, "values"), "StoreItem"), id);

    static JsonObject Child(JsonObject parent, string key) =>
        (JsonObject)(parent[key] ??= new JsonObject());

    internal static JsonNode? Take(JsonObject? from, string key)
    {
        if (from == null || !from.Remove(key, out var value))
            return null;
        return value;
    }
}
