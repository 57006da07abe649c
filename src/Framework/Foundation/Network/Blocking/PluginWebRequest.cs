/*
 * Carries a web request over a text-only channel. GetResponse packs address, headers and body into
 * one JSON object, a subclass passes that text on through SendRequest, and the returned text
 * becomes a PluginWebResponse. A missing answer travels as null all the way and ends as a response
 * with an error status, not as an exception. PluginJson holds the format of headers and body for
 * both directions, so a change there affects requests and answers alike.
 */
using System.Collections.Specialized;
using System.Net;
using Vantor.Engine;

namespace Vantor.Util.Net;

/// <summary>Hands the whole request to somebody else as JSON, and gets the whole answer back the same way.</summary>
public abstract class PluginWebRequest(string requestUri) : VantorWebRequest(requestUri)
{
    /// <summary>Sends the request; null when there is no answer.</summary>
    protected abstract string? SendRequest(string jsonData);

    public override VantorWebResponse GetResponse()
    {
        // Values that are not set, and a negative content length, are null here and are dropped
        // before sending, so the receiver finds no entry for them at all.
        var request = new ObjectDictionary
        {
            ["uri"] = RequestUri.AbsoluteUri,
            ["method"] = Method,
            ["contentType"] = ContentType,
            ["userAgent"] = UserAgent,
            ["host"] = Host,
            ["contentLength"] = ContentLength >= 0 ? ContentLength : null,
            ["accept"] = Accept,
            [PluginJson.HeadersKey] = Headers.ToJsonList(),
            [PluginJson.BodyKey] = RequestData?.ToJsonList(),
        };
        var answer = SendRequest(new ObjectDictionary(request.Where(static entry => entry.Value != null)).ToJson());
        return new PluginWebResponse(answer == null ? null : Json.ParseObject(answer));
    }
}

/// <summary>A request that the device around the game sends.</summary>
public sealed class AndroidWebRequest(string requestUri) : PluginWebRequest(requestUri)
{
    protected override string? SendRequest(string jsonData)
    {
        try
        {
            // Without a bridge this is null, which the caller treats like a failed request.
            return NativeBridge.Instance?.SendWebRequest(jsonData);
        }
        catch (Exception e)
        {
            // An exception from the bridge goes no further than the log; the caller sees only a
            // missing answer.
            Log.E("Caught exception while making a web request on Android. Ignoring exception and failing the request.", e);
            return null;
        }
    }
}

/// <summary>The answer to such a request; none at all counts as status 400.</summary>
public sealed class PluginWebResponse : VantorWebResponse
{
    readonly byte[]? body;

    public PluginWebResponse(ObjectDictionary? json)
    {
        (StatusCode, Error) = ((HttpStatusCode)json.Get("statusCode", 400), json.Get("error", "") ?? "");
        PluginJson.ReadHeaders(json, Headers);
        // The body may be absent even in an answer that succeeded, so this is only noted and not
        // treated as an error.
        if ((body = PluginJson.ReadBody(json)) == null)
            EngineLog.Write(LogLevel.Info, "No body");
    }

    public override HttpStatusCode StatusCode { get; }
    public override NameValueCollection Headers { get; } = [];
    public override string Error { get; }

    /// <summary>
    /// Each call gives a new read-only stream that starts at the first byte; without a body it is
    /// empty, not null.
    /// </summary>
    public override Stream GetResponseStream() => new MemoryStream(body ?? [], writable: false);
}

/// <summary>Headers and bodies as both ends write them: {"key", "value"} objects, and a number for each byte.</summary>
public static class PluginJson
{
    public const string HeadersKey = "headers",
        BodyKey = "body";

    /// <summary>
    /// A name with several values yields one entry for each, so two values under one name become
    /// two pairs and are not joined with a comma.
    /// </summary>
    public static IEnumerable<(string Name, string Value)> Entries(this NameValueCollection headers) =>
        headers.AllKeys.SelectMany(name => headers.GetValues(name) ?? [], static (name, value) => (name ?? "", value));

    public static List<object?> ToJsonList(this NameValueCollection headers) =>
        [.. headers.Entries().Select(static header => new ObjectDictionary { ["key"] = header.Name, ["value"] = header.Value })];

    /// <summary>
    /// The bytes become a list of whole numbers, the form that ReadBody expects: the bytes 72 and
    /// 105 are written as [72,105].
    /// </summary>
    public static List<object?> ToJsonList(this byte[] body) => [.. body.Select(static part => (int)part)];

    /// <summary>
    /// Adds to the collection without clearing it, so repeated names keep all their values. An
    /// entry that is not an object is logged and skipped, and the rest are still read.
    /// </summary>
    public static void ReadHeaders(ObjectDictionary? json, NameValueCollection into)
    {
        foreach (var entry in json.GetList(HeadersKey) ?? [])
            if (entry is ObjectDictionary header)
                into.Add(header.Get("key", "key"), header.Get("value", "value"));
            else
                EngineLog.Write(LogLevel.Warning, $"Unknown header entry {entry}");
    }

    /// <summary>
    /// Null means that there was no list, while an empty list gives an empty array. An element that
    /// cannot be read as a number becomes 0 instead of being left out, so the bytes after it keep
    /// their positions.
    /// </summary>
    public static byte[]? ReadBody(ObjectDictionary? json) =>
        json.GetList(BodyKey)
            ?.Select(static part => ValueConversion.TryRead<long>(part, out var number) ? (byte)number : (byte)0)
            .ToArray();
}
