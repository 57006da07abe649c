/*
 * Turns a JSON description of a web request into a real one, sends it, waits for the response and
 * returns status, headers and body as JSON again. A request that fails on the way yields JSON with
 * nothing but an `error` key, so the caller tells the two outcomes apart by their keys.
 */
using Vantor.Util;
using Vantor.Util.Net;

namespace Halvik.Desktop;

/// <summary>The device's end of a web request that comes as JSON.</summary>
static class BridgeWebClient
{
    public static string Send(string json)
    {
        var wanted = Json.ParseObject(json);
        using var request = new SystemWebRequest(wanted.Get("uri", "")!)
        {
            Method = wanted.Get<string>("method"),
            ContentType = wanted.Get<string>("contentType"),
            UserAgent = wanted.Get<string>("userAgent"),
            Accept = wanted.Get<string>("accept"),
            ContentLength = wanted.Get("contentLength", -1L),
        };
        PluginJson.ReadHeaders(wanted, request.Headers);
        if (wanted.Get<string>("host") is { } host)
            request.Headers.Add("Host", host);
        // The request stream is opened only when there is a body to send.
        if (PluginJson.ReadBody(wanted) is { } sent)
            request.GetRequestStream().Write(sent);
        try
        {
            var response = request.GetResponse();
            using var body = new MemoryStream();
            response.GetResponseStream().CopyTo(body);
            return new ObjectDictionary
            {
                ["statusCode"] = (int)response.StatusCode,
                [PluginJson.HeadersKey] = response.Headers.ToJsonList(),
                [PluginJson.BodyKey] = body.ToArray().ToJsonList(),
            }.ToJson();
        }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException)
        {
            // Only failed or cancelled requests become an answer; other exceptions reach the
            // caller.
            return new ObjectDictionary { ["error"] = e.Message }.ToJson();
        }
    }
}
