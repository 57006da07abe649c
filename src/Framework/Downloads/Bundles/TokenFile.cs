using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// The tokens by bucket and content name, kept so that what was fetched is found again without the server. Main thread only.
/// </summary>
sealed class TokenFile
{
    readonly string path = DataFolder.File("downloadedBundles.json");
    Job? writing;

    public TokenFile()
    {
        try
        {
            if (!File.Exists(path))
                return;
            foreach (var (key, value) in Json.Parse(File.ReadAllText(path)) as ObjectDictionary ?? [])
                if (RemoteContentToken.GenerateToken(value as ObjectDictionary, out _) is { } token)
                    Tokens[key] = token;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or FormatException or InvalidDataException)
        {
            Log.E("Error reading remote bundle token file: " + e.Message);
        }
    }

    public OrderedDictionary<string, RemoteContentToken> Tokens { get; } = [];

    /// <summary>Writes the file on another thread, so that no frame waits for the disk.</summary>
    public void Write()
    {
        var text = TextOf(Tokens);
        writing = App.StartJob(() => Store(text), after: writing);
    }

    public static string TextOf(OrderedDictionary<string, RemoteContentToken> tokens)
    {
        var json = new ObjectDictionary();
        foreach (var (key, token) in tokens)
            json[key] = token.ToJSON();
        return json.ToJson();
    }

    void Store(string text)
    {
        try
        {
            SafeFile.Write(path, text);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Log.E("Error writing remote bundle token file: " + e.Message);
        }
    }
}
