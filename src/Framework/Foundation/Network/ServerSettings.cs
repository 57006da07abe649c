using System.Text.Json;
using System.Text.Json.Nodes;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>Where the server is, and the values of content/server/settings.json, which the game and the server share. Any thread.</summary>
public static class ServerSettings
{
    /// <summary>The address of the server inside the game. No name server knows it.</summary>
    public const string InsideAddress = "https://inside.invalid";

    static ObjectDictionary? values;

    static ServerSettings() => FreshStart.Add(static () => (values, Address) = (null, InsideAddress));

    /// <summary>
    /// The server's address, which stands before every path: of backend, team play, catalogue, network check and support.
    /// </summary>
    public static string Address
    {
        get;
        set => field = value.TrimEnd('/');
    } = InsideAddress;

    /// <summary>The same as `Address` unless the settings name a server for tests.</summary>
    public static string TestAddress => Values.Get("testAddress", "") is { Length: > 0 } address ? address.TrimEnd('/') : Address;

    /// <summary>Whether the server is the one inside the game, so that nobody but the player reads what it keeps.</summary>
    public static bool IsInsideTheGame => Address == InsideAddress;

    public static bool IsOnThisMachine => IsInsideTheGame || new Uri(Address).IsLoopback;

    /// <summary>The key with which the app configuration is encrypted.</summary>
    public static string ConfigurationKey => Text("configurationKey");

    /// <summary>The key with which support requests are signed.</summary>
    public static string SupportKey => Text("supportKey");

    /// <summary>The web page on which the game is rated and updated; empty when there is none.</summary>
    public static string StorePage => Values.Get("storePage", "")!;

    public static string AppID => Text("appID");
    public static string BuildType => Text("buildType");
    public static int AppVariationID => Values.Get("appVariationID", 0);

    static ObjectDictionary Values => values ??= ReadFile(ContentFolder.File("server", "settings.json"));

    /// <summary>Reads a key or a salt, which must never be logged.</summary>
    public static string Text(string name) =>
        Values.Get<string>(name) ?? throw new KeyNotFoundException($"The server settings lack \"{name}\".");

    /// <summary>
    /// Reads a JSON object written by people, with comments and trailing commas. Throws an `InvalidDataException` for a
    /// mistake.
    /// </summary>
    public static ObjectDictionary ReadFile(string path)
    {
        try
        {
            return JsonNode.Parse(File.ReadAllText(path), documentOptions: ContentJson.Lenient) is JsonObject root
                ? (ObjectDictionary)Json.Parse(root.ToJsonString())!
                : throw new InvalidDataException($"{path} must hold one object in braces.");
        }
        catch (JsonException e)
        {
            throw new InvalidDataException($"{path}: {e.Message}");
        }
    }
}
