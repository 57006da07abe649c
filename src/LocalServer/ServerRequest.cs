using System.Text;
using Vantor.Util;

namespace Halvik.LocalServer;

/// <summary>
/// One request, however it came. `Target` is the path and the query as they were sent; header names know no case.
/// `BaseAddress` is where the sender found the server: addresses in answers begin with it.
/// </summary>
public sealed record ServerRequest(
    string Method,
    string Target,
    IReadOnlyDictionary<string, string> Headers,
    byte[] Body,
    string BaseAddress
)
{
    /// <summary>The path without the query, with its percent signs decoded.</summary>
    public string Path { get; } = PathOf(Target);

    public string Text => Encoding.UTF8.GetString(Body);

    public string Header(string name) => Headers.GetValueOrDefault(name, "");

    public ObjectDictionary ReadJson() =>
        Json.Parse(Text, nothingMayFollow: true) as ObjectDictionary ?? throw new FormatException("The body is no JSON object.");

    internal static string PathOf(string target) => Uri.UnescapeDataString(target.Split('?')[0]);
}

public sealed record ServerAnswer(byte[] Body, string ContentType = "application/octet-stream", int Status = 200)
{
    public Dictionary<string, string> Headers { get; } = [];

    public static ServerAnswer Text(string text, int status = 200) =>
        new(Encoding.UTF8.GetBytes(text), "text/plain; charset=utf-8", status);

    public static ServerAnswer Json(ObjectDictionary fields) => new(Encoding.UTF8.GetBytes(fields.ToJson()), "application/json");
}

/// <summary>Ends a call with an HTTP error. What the call has written to the database is rolled back.</summary>
public sealed class RefusedException(int status, string message) : Exception(message)
{
    public int Status => status;
}
