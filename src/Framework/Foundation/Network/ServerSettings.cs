using System.Text.Json;
using System.Text.Json.Nodes;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>Where the server is, and the values of content/server/settings.json, which the game and the server share. Any thread.</summary>
public static class ServerSettings
{
    /// <summary>No name server knows this address: its requests go to the server inside the game.</summary>
    public const string InsideAddress = "https://inside.invalid";

    static ObjectDictionary? values;

    static ServerSettings() => FreshStart.Add(static () => (values, Address) = (null, InsideAddress));

    /// <summary>What stands before every path: backend, team play, catalogue file, probe and support.</summary>
    public static string Address
    {
        get;
        set => field = value.TrimEnd('/');
    } = InsideAddress;

    /// <summary>The same as `Address` unless the settings name a server for tests.</summary>
    public static string TestAddress => Values.Get("testAddress", "") is { Length: > 0 } address ? address.TrimEnd('/') : Address;

    /// <summary>Nobody but the player reads what such a server keeps.</summary>
    public static bool IsInsideTheGame => Address == InsideAddress;

    public static bool IsOnThisMachine => IsInsideTheGame || new Uri(Address).IsLoopback;

    /// <summary>The app configuration is encrypted with it.</summary>
    public static string ConfigurationKey => Text("configurationKey");

    /// <summary>Support requests are signed with it.</summary>
    public static string SupportKey => Text("supportKey");

    /// <summary>Where the game is rated and updated; empty when there is no such page.</summary>
    public static string StorePage => Values.Get("storePage", "")!;

    public static string AppID => Text("appID");
    public static string BuildType => Text("buildType");
    public static int AppVariationID => Values.Get("appVariationID", 0);

    static ObjectDictionary Values => values ??= ReadFile(ContentFolder.File("server", "settings.json"));

    /// <summary>Keys and salts never go into the log.</summary>
    public static string Text(string name) =>
        Values.Get<string>(name) ?? throw new KeyNotFoundException($"The server settings lack \"{name}\".");

    /// <summary>A JSON object written by people, with comments and trailing commas. A mistake is an InvalidDataException.</summary>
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
