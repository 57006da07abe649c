using System.Text.Json;
using System.Text.Json.Nodes;
using Vantor.Engine;

namespace Halvik.Content;

/// <summary>A JSON file written by people: comments and trailing commas are welcome, a key twice is a mistake.</summary>
public sealed class SourceFile
{
    static readonly JsonDocumentOptions Reading = ContentJson.Lenient with { AllowDuplicateProperties = false };

    readonly string text;

    public string Path { get; }
    public JsonObject Root { get; }

    public SourceFile(string path)
    {
        Path = path;
        try
        {
            text = File.ReadAllText(path);
            Root =
                JsonNode.Parse(text, documentOptions: Reading) as JsonObject
                ?? throw new ContentException(path, 1, "The file must hold one object in braces.");
        }
        catch (JsonException e)
        {
            throw new ContentException(path, (e.LineNumber ?? 0) + 1, e.Message.Split(" LineNumber")[0]);
        }
        catch (IOException e)
        {
            throw new ContentException(path, 1, e.Message);
        }
    }

    /// <summary>The error to throw for a mistake, at the line that names the item.</summary>
    public ContentException Mistake(string? id, string message)
    {
        var at = id == null ? -1 : text.IndexOf($"\"{id}\"", StringComparison.Ordinal);
        var line = at < 0 ? 1 : text.AsSpan(0, at).Count('\n') + 1;
        return new ContentException(Path, line, id == null ? message : $"{id}: {message}");
    }
}
