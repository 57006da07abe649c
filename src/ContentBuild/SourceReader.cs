/*
 * Expands one hand-written content file into the JSON object that the game reads. Read walks the
 * top-level keys, clones the entries of each section and sends them to the code for that section,
 * which fills in defaults, removes the short-form keys with Take and appends to lists in one
 * shared result. The record helpers receive this reader and can write into the same result through
 * its internal methods. An item with a sale yields two entries, a bundle in the store and the item
 * itself.
 */
using System.Globalization;
using System.Text.Json.Nodes;

namespace Halvik.Content;

/// <summary>
/// Writes out the short forms in which people keep the catalogue (content/catalogue/README.md describes them)
/// as the plain lists that the game reads.
/// </summary>
public sealed class SourceReader(SourceFile file, ModelTexts models)
{
    /// <summary>
    /// Maps a section to the type its gear gets. The case label in Read repeats these keys; one
    /// added there but not here ends in a KeyNotFoundException.
    /// </summary>
    static readonly Dictionary<string, string> GearLists = new()
    {
        ["lures"] = "lure",
        ["rods"] = "rod",
        ["reels"] = "reel",
        ["lines"] = "line",
        ["sponsorships"] = "sponsorship",
    };

    /// <summary>The key under which a file holds what its entries have in common.</summary>
    const string SharedKey = "shared";

    /// <summary>
    /// Read hands out this very object, and a second call would append to the same lists, so a
    /// reader serves for one Read.
    /// </summary>
    readonly JsonObject result = [];

    public JsonObject Read()
    {
        foreach (var (key, value) in file.Root)
        {
            switch (key)
            {
                case SharedKey:
                    break;
                case "lures" or "rods" or "reels" or "lines" or "sponsorships":
                    foreach (var (step, gear) in Items(key).SelectMany(ladder => new Ladder(this, ladder).Steps()))
                        AddGear(GearLists[key], gear, step);
                    break;
                case "inventory":
                    foreach (var item in Items(key))
                        AddGear((string?)item["type"] ?? "", item, "");
                    break;
                case "expirables":
                    foreach (var item in Items(key))
                        AddWithSale("expirables", item, new JsonObject { ["exp"] = new JsonArray(Id(item)) }, []);
                    break;
                case "fish":
                    foreach (var fish in Items(key))
                        new FishRecord(this, models, fish).Add();
                    break;
                case "lakes":
                    foreach (var lake in Items(key))
                        new LakeRecord(this, models, lake).Add();
                    break;
                case "store":
                    foreach (var item in Items(key))
                    {
                        TakeRules(Id(item), item);
                        Add(key, item);
                    }
                    break;
                case "challenges":
                    foreach (var ladder in Items(key))
                        AddChallenges(ladder);
                    break;
                case "actions":
                    foreach (var (occasion, actions) in (JsonObject)value!)
                    foreach (var action in Items(occasion, actions).SelectMany(action => new ActionRecord(this, action).Steps()))
                        AddAction(occasion, action);
                    break;
                case "tips":
                    result["halvikReport"] = WeeklyReport.Make(this, (JsonObject)value!);
                    break;
                default:
                    // Sections without a short form are copied. A list is appended, so an empty
                    // one leaves no key. An object is merged into one already begun, as can happen
                    // with "values"; a branch of the same name then replaces the earlier one
                    // whole.
                    if (value is JsonArray list)
                        foreach (var item in list)
                            Add(key, item?.DeepClone());
                    else if (value is JsonObject tree && result[key] is JsonObject begun)
                        foreach (var (name, branch) in tree)
                            begun[name] = branch?.DeepClone();
                    else
                        result[key] = value?.DeepClone();
                    break;
            }
        }
        return result;
    }

    /// <summary>
    /// Returns the node still attached to the file, or null if it is absent. Clone it before
    /// putting it into the result, since a JSON node can have only one parent.
    /// </summary>
    internal JsonNode? Shared(string key) => file.Root[SharedKey]?[key];

    internal void Add(string list, JsonNode? item)
    {
        // The item itself becomes part of the result, so it must have no parent when it arrives
        // here.
        if (result[list] is not JsonArray items)
            result[list] = items = [];
        items.Add(item);
    }

    /// <summary>Adds a rule to those that run after a catch, an outing or a tournament.</summary>
    internal void AddAction(string occasion, JsonObject action) =>
        ((JsonArray)(Child(result, "actions")[occasion] ??= new JsonArray())).Add((JsonNode)action);

    /// <summary>Extends an expression that others can name.</summary>
    internal void ExtendValue(string group, string name, string join, string rule)
    {
        var values = Child(Child(result, "values"), group);
        // With " && " as the join, adding "a" and then "b" gives "a && b"; the first rule goes in
        // without a join.
        values[name] = values[name] is { } begun ? begun + join + rule : rule;
    }

    /// <summary>Sets a value. `group` may lie in another one: "Outer.Inner".</summary>
    internal void SetValue(string group, string name, JsonNode value) =>
        group.Split('.').Aggregate(Child(result, "values"), Child)[name] = value.DeepClone();

    internal Exception Mistake(string? id, string message) => file.Mistake(id, message);

    internal string Id(JsonObject item) =>
        item["id"] is JsonValue id ? id.ToString() : throw file.Mistake((string?)item["name"], "There is no \"id\".");

    IEnumerable<JsonObject> Items(string key) => Items(key, file.Root[key]);

    /// <summary>
    /// Entries are cloned because callers strip keys from them and attach them to the result, while
    /// Read is still walking the file. The list is checked at the call, its entries as the loop
    /// reaches them.
    /// </summary>
    IEnumerable<JsonObject> Items(string key, JsonNode? list) =>
        (list as JsonArray ?? throw file.Mistake(key, "This must be a list.")).Select(item =>
            item?.DeepClone() as JsonObject ?? throw file.Mistake(key, "Every entry must be an object.")
        );

    void AddChallenges(JsonObject ladder)
    {
        var at = 0;
        foreach (var (step, challenge) in new Ladder(this, ladder).Steps())
        {
            challenge["type"] ??= "count";
            if (step.Length > 0)
            {
                challenge["value"] ??= int.Parse(step, CultureInfo.InvariantCulture);
                // A numbered step takes the shared "steps" entry at its position, and TryAdd keeps
                // what the challenge already says. If that list exists it must be as long as the
                // ladder, or the index runs out of range.
                foreach (var (key, value) in Shared("steps")?[at++] as JsonObject ?? [])
                    challenge.TryAdd(key, value?.DeepClone());
            }
            Add("challenges", challenge);
        }
    }

    void AddGear(string type, JsonObject gear, string step)
    {
        var id = Id(gear);
        gear["type"] = type;
        if (type != "generic")
            models.Complete(gear, id);
        if (type is "lure" or "rod")
            gear["gameResources"] ??= Template(type == "lure" ? "Lure" : "Rod", gear);
        // The level is what follows the first " - ". In "Willow - Level 3" that starts at 6, so
        // the text from 9 on gives "Level 3". A "Level" already present wins.
        if (type == "rod" && (string?)gear["name"] is { } name && name.IndexOf(" - ", StringComparison.Ordinal) is >= 0 and var at)
            gear["Level"] ??= name[(at + 3)..];
        // The step is the line's strength in pounds and must parse as a number. Entries from
        // "inventory" come with an empty step, so "holds" cannot be used there.
        if (Take(gear, "holds") is JsonArray holds)
            gear["multipliers"] = LineBands(id, (string?)Take(gear, "bands"), holds, double.Parse(step, CultureInfo.InvariantCulture));
        // Taking "amount" and "with" out of the sale keeps AddBundle from copying them into the
        // bundle. Goods with an amount become an object of "id" and "amt"; without one they are
        // the bare id.
        var amount = Take(gear["sale"] as JsonObject, "amount");
        JsonNode goods = amount == null ? id : new JsonObject { ["id"] = id, ["amt"] = amount };
        var contents = new JsonArray(goods);
        if (Take(gear["sale"] as JsonObject, "with") is { } companion)
            contents.Add(companion);
        // A line adds to what is on the spool; everything else is counted.
        AddWithSale("inventory", gear, new JsonObject { [type == "line" ? "dur" : "inv"] = contents }, type == "generic" ? [] : [type]);
    }

    /// <summary>The name that the game has for the model of a thing.</summary>
    internal static string Template(string kind, JsonObject item) =>
        kind + string.Concat(((string?)item["name"] ?? "").Where(char.IsLetterOrDigit));

    /// <summary>How a line of so many pounds fares against fish up to a multiple of its strength.</summary>
    JsonArray LineBands(string id, string? kind, JsonArray holds, double pounds)
    {
        if (Shared("bands")?[kind ?? ""] is not JsonArray bands || bands.Count != holds.Count)
            throw Mistake(id, "\"bands\" names one of the shared lists, and \"holds\" needs a number for each of its bands.");
        return
        [
            .. bands.Select(
                (band, at) =>
                {
                    var copy = band!.DeepClone();
                    // At 8 pounds a hold of 1.5 gives 12. Math.Round sends halves to the even
                    // number, so 2.5 becomes 2, and the lower limit of 1 catches products such as
                    // 0.3.
                    copy["MaxWeight"] = Math.Max(1, (int)Math.Round((double)holds[at]! * pounds));
                    return copy;
                }
            ),
        ];
    }

    void AddWithSale(string list, JsonObject item, JsonObject contents, string[] tags)
    {
        if (Take(item, "sale") is JsonObject sale)
            AddBundle(Id(item), item, sale, contents, tags);
        Add(list, item);
    }

    /// <summary>Adds a store item that sells `contents`. What the sale leaves out is taken from the item sold.</summary>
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
        // This must precede the copy below, or "level" and "hidden" would land in the bundle as
        // well. In the copy, keys that the bundle already has win, so a sale cannot replace its
        // id, type or contents.
        TakeRules(id, sale);
        foreach (var (key, value) in sale)
            bundle[key] ??= value?.DeepClone();
        Add("store", bundle);
    }

    /// <summary>Reads from which player level on a store item is sold, and when it is not shown.</summary>
    void TakeRules(string id, JsonObject sale)
    {
        foreach (var (key, rule) in ((string, string)[])[("level", "Unlocked"), ("hidden", "Hidden")])
            if (Take(sale, key) is { } value)
                Child(Child(Child(result, "values"), "StoreItem"), id)[rule] = value;
    }

    /// <summary>
    /// Creates the object on first use; a value of another kind under the key fails in the cast.
    /// </summary>
    static JsonObject Child(JsonObject parent, string key) => (JsonObject)(parent[key] ??= new JsonObject());

    /// <summary>
    /// Removes the key and returns its value without a parent, ready to be attached elsewhere. A
    /// missing key, a JSON null and a null object all give null.
    /// </summary>
    internal static JsonNode? Take(JsonObject? from, string key)
    {
        if (from == null || !from.Remove(key, out var value))
            return null;
        return value;
    }
}
