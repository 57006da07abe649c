/*
 * Builds signed GET and POST calls and runs them as routines that wait for a NetworkRequest. The
 * caller fills a request object, and the send routine turns it into a URL or a JSON body and
 * passes the same text to SendSigned, which hashes it with a timestamp and starts the transfer.
 * When the routine resumes, an empty Error leads to the success callback, and anything else is
 * wrapped, logged and handed to the failure callback. The signed text must match what is sent, so
 * a change to how either is formed has to reach both.
 */
using System.Collections;
using System.Globalization;
using System.Text;

namespace Vantor.Util;

/// <summary>A call of the signed web API failed. The message of its cause is the error, ";" and the answer's text.</summary>
public sealed class MortvaleClientException(NetworkRequest? webRequest, string message, Exception? cause) : Exception(message, cause)
{
    public MortvaleClientException(string message, Exception? cause)
        : this(null, message, cause) { }

    /// <summary>
    /// Null when the failure has no request. Its Error, Status and Text stay readable after the
    /// routine has disposed it, because Dispose only aborts a request without an outcome.
    /// </summary>
    public NetworkRequest? WebRequest => webRequest;
}

/// <summary>
/// Sends JSON requests that prove to come from the game: each carries a timestamp and an HMAC under a shared key.
/// Exactly one of the two callbacks is called, once. Main thread only.
/// </summary>
public sealed class MortvaleHttpClient
{
    public const string Tag = "MortvaleHTTPClient";
    public const string TimestampHeader = "mva-verification-timestamp",
        HashHeader = "mva-verification-hash";
    const float Timeout = 30;

    public static MortvaleHttpClient Instance { get; } = new();

    public abstract class SignedRequest
    {
        /// <summary>
        /// Goes into the HMAC only; the headers carry the resulting hash and the timestamp.
        /// </summary>
        public required string SecretKey { get; init; }
        public string ContentType { get; init; } = "application/json";
        public string Accept { get; init; } = "application/json";
        public string? AppVersion { get; init; }
        public string? AppVariationID { get; init; }
    }

    public sealed class GetRequest : SignedRequest
    {
        readonly List<string> parameters = new(10);

        public required string BaseUrl { get; init; }

        /// <summary>Adds a parameter. Neither name nor value is percent-encoded.</summary>
        public void AddParameter(string name, string value) => parameters.Add($"{name}={value}");

        public void AddParameter(string name, long value) => AddParameter(name, value.ToString(CultureInfo.InvariantCulture));

        /// <summary>
        /// The invariant culture keeps 1.5 as "1.5" on a device whose language writes "1,5", which
        /// would change both the URL and the signed text.
        /// </summary>
        public void AddParameter(string name, float value) => AddParameter(name, value.ToString(CultureInfo.InvariantCulture));

        public string GetParametersString()
        {
            // Sorts whole "name=value" strings in place, so the order of adding does not matter:
            // b=2 and then a=1 give "a=1&b=2". The URL and the signature both take their text from
            // here and therefore agree.
            parameters.Sort(StringComparer.InvariantCulture);
            return string.Join('&', parameters);
        }

        public string GetRequestURL() => parameters.Count == 0 ? BaseUrl : $"{BaseUrl}?{GetParametersString()}";
    }

    public sealed class PostRequest : SignedRequest
    {
        public required string Url { get; init; }
        public ObjectDictionary? Body { get; set; }

        /// <summary>
        /// The first parameter creates the body. A request that gets neither a parameter nor a Body
        /// is refused by SendPostRequest.
        /// </summary>
        public void AddParameter(string name, int value) => (Body ??= []).Add(name, value);

        public void AddParameter(string name, string value) => (Body ??= []).Add(name, value);

        public void AddParameter(string name, List<object?> value) => (Body ??= []).Add(name, value);
    }

    public sealed class MortvaleResponse(NetworkRequest webRequest)
    {
        /// <summary>
        /// Decoded once here, since NetworkRequest.Text decodes the bytes again at each access.
        /// </summary>
        readonly string responseText = webRequest.Text;

        public NetworkRequest WebRequest => webRequest;

        public string GetText() => responseText;

        public ObjectDictionary? GetJSONObject() => Json.ParseObject(responseText.Trim());

        public List<object?>? GetJSONArray() => Json.ParseArray(responseText.Trim());
    }

    /// <summary>The hash over a request's parameter text or body. The server checks with the same function.</summary>
    public static string Sign(string content, string timestamp, string secretKey) =>
        HashUtil.MakeHMAC($"{content}{(content == "" ? "" : "&")}timestamp={timestamp}", secretKey);

    public IEnumerator SendGetRequest(
        GetRequest getRequest,
        Action<MortvaleResponse> successCallback,
        Action<MortvaleClientException> failureCallback
    )
    {
        // Nothing here runs until the routine is first advanced, so parameters added before then
        // still count. Ending the routine early disposes the request, which aborts a transfer
        // under way.
        using var request = new NetworkRequest(getRequest.GetRequestURL());
        yield return SendSigned(request, getRequest, getRequest.GetParametersString());
        if (request.Error == "")
        {
            successCallback(new(request));
            yield break;
        }
        var failure = Failure("GET", request);
        Log.TagE(
            Tag,
            "Error during GET call to Mortvale API {0} with contents: {1}",
            failure,
            request.URL,
            failure.InnerException!.Message
        );
        failureCallback(failure);
    }

    public IEnumerator SendPostRequest(
        PostRequest postRequest,
        Action<MortvaleResponse> successCallback,
        Action<MortvaleClientException> failureCallback
    )
    {
        // A missing body throws when the routine is first advanced, not when this method is
        // called, and neither callback runs.
        var json = (postRequest.Body ?? throw new ArgumentException("A POST needs a body.", nameof(postRequest))).ToJson();
        // The string that is encoded here is also the one that gets signed, so the body must not
        // be serialized a second time.
        using var request = new NetworkRequest(postRequest.Url, Encoding.UTF8.GetBytes(json));
        yield return SendSigned(request, postRequest, json);
        if (request.Error == "")
        {
            successCallback(new(request));
            yield break;
        }
        var failure = Failure("POST", request);
        Log.TagE(
            Tag,
            "Error during POST call to Mortvale API {0} with message: {1} with contents: {2}",
            failure,
            request.URL,
            json,
            request.Text
        );
        failureCallback(failure);
    }

    static NetworkRequest SendSigned(NetworkRequest request, SignedRequest settings, string content)
    {
        // One string serves both the header and the hash; reading the clock twice could give two
        // different values.
        var timestamp = TimeUtil.CurrentTime.ToString(CultureInfo.InvariantCulture);
        // Set for a GET as well, where NetworkRequest attaches an empty content to hold it.
        request.Headers["Content-Type"] = settings.ContentType;
        request.Headers["Accept"] = settings.Accept;
        request.Headers["mva-app-variation-id"] = settings.AppVariationID ?? "";
        request.Headers["mva-app-version-number"] = settings.AppVersion ?? "";
        request.Headers[TimestampHeader] = timestamp;
        request.Headers[HashHeader] = Sign(content, timestamp, settings.SecretKey);
        request.Timeout = Timeout;
        // Headers and time limit have to be set before this call, which may start building the
        // message on another thread and, in a stepped run, waits for the transfer.
        return request.Send();
    }

    /// <summary>
    /// The inner message joins error and answer, as in "404 Not Found;no such item". Without an
    /// answer the text is empty, which leaves "Request timeout;". The routines rely on the inner
    /// exception being set when they log.
    /// </summary>
    static MortvaleClientException Failure(string method, NetworkRequest request) =>
        new(request, $"Error during {method} call to Mortvale API {request.URL}", new IOException($"{request.Error};{request.Text}"));
}
