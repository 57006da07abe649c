/*
 * Builds the catalogue from the files that the index lists, in the order of that list. Merge first
 * refuses JSON files that the index leaves out, then reads each source and has Join add it to the
 * root. Objects are merged key by key and arrays are appended, but a single value may come from
 * one file only.
 */
using System.Text.Json.Nodes;

namespace Halvik.Content;

/// <summary>Joins the files of content/catalogue into the one object that the game reads.</summary>
public static class CatalogueSources
{
    /// <summary>Names the revision and, in their order, the files that belong to the catalogue.</summary>
    public const string IndexFile = "catalogue.json";

    public static JsonObject Merge(string content)
    {
        var (folder, models) = (Path.Combine(content, "catalogue"), new ModelTexts(content));
        var index = new SourceFile(Path.Combine(folder, IndexFile));
        var names = (index.Root["sources"] as JsonArray ?? throw index.Mistake(null, "\"sources\" must list the files of the catalogue."))
            .Select(name => (string)name!)
            .ToArray();
        // Names are compared with forward slashes, as the index writes them, on every system.
        foreach (var path in Directory.GetFiles(folder, "*.json", SearchOption.AllDirectories))
            if (Path.GetRelativePath(folder, path).Replace('\\', '/') is var name && name != IndexFile && !names.Contains(name))
                throw index.Mistake(null, $"\"sources\" leaves out {name}.");

        var root = new JsonObject { ["revision"] = index.Root["revision"]?.DeepClone() ?? 0 };
        foreach (var name in names)
        {
            var file = new SourceFile(Path.Combine(folder, name));
            Join(root, new SourceReader(file, models).Read(), file, "");
        }
        return root;
    }

    static void Join(JsonObject into, JsonObject from, SourceFile file, string path)
    {
        foreach (var (key, value) in from)
        {
            switch (into[key], value)
            {
                // A missing key and a stored null both read as null; only the missing one may be
                // filled. The value is cloned because a JSON node can have only one parent.
                case (null, _) when !into.ContainsKey(key):
                    into[key] = value?.DeepClone();
                    break;
                case (JsonObject known, JsonObject more):
                    Join(known, more, file, $"{path}{key}.");
                    break;
                case (JsonArray known, JsonArray more):
                    foreach (var item in more)
                        known.Add(item?.DeepClone());
                    break;
                // Reached even when both values are equal, and when an object meets an array.
                default:
                    throw file.Mistake(null, $"\"{path}{key}\" already has a value in another file.");
            }
        }
    }
}
