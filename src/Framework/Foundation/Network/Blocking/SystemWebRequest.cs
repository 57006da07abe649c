/*
 * Carries out a blocking request by running the asynchronous send on a pool thread while the
 * caller waits. The first successful GetResponse keeps its response, and later calls return the
 * same one. The request owns that response, so the answer has to be read before the request is
 * disposed. An HTTP error status comes back as an ordinary response and does not throw.
 */
using System.Collections.Specialized;
using System.Net;

namespace Vantor.Util.Net;

/// <summary>A request over the program's own HTTP client. Throws an `HttpRequestException` for a failure on the way.</summary>
public sealed class SystemWebRequest(string requestUri) : VantorWebRequest(requestUri)
{
    static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(100);

    SystemWebResponse? response;

    public override VantorWebResponse GetResponse()
    {
        ThrowIfDisposed();
#pragma warning disable RS0030 // The caller's thread, which stands still meanwhile, may be one that answers have to come back to.
        // The field is set only once Send has succeeded, so a call after an exception sends again.
        return response ??= new(Task.Run(Send).GetAwaiter().GetResult());
#pragma warning restore RS0030
    }

    async Task<HttpResponseMessage> Send()
    {
        if (Network.IsCutOff || !Network.MaySpeakTo(RequestUri))
            throw new HttpRequestException($"{RequestUri.Host} cannot be reached.");
        using var message = new HttpRequestMessage(new(Method ?? "GET"), RequestUri);
        if (RequestData is { } body)
            message.Content = new ByteArrayContent(body) { Headers = { ContentLength = ContentLength >= 0 ? ContentLength : body.Length } };
        Add("Content-Type", ContentType);
        Add("User-Agent", UserAgent);
        Add("Accept", Accept);
        foreach (var (name, value) in Headers.Entries())
            Add(name, value);
        using var limit = new CancellationTokenSource(LongestWait);
        // Without a completion option SendAsync buffers the whole body, so the time limit covers
        // the download too.
        return await Network.Client!.Value.SendAsync(message, limit.Token);

        void Add(string name, string? value)
        {
            // The request's headers refuse content names such as Content-Type, which then go to
            // the body's headers; without a body they are dropped.
            if (value != null && !message.Headers.TryAddWithoutValidation(name, value))
                message.Content?.Headers.TryAddWithoutValidation(name, value);
        }
    }

    protected override void Dispose(bool disposing)
    {
        response?.Dispose();
        base.Dispose(disposing);
    }
}

public sealed class SystemWebResponse(HttpResponseMessage message) : VantorWebResponse
{
    public override HttpStatusCode StatusCode => Message.StatusCode;
    public override string Error => "";

    public override NameValueCollection Headers
    {
        get
        {
            var headers = new NameValueCollection();
            // A name with several values is added once for each, and the collection joins them
            // with commas when read by name.
            foreach (var (name, values) in Message.Headers.Concat(Message.Content.Headers))
            foreach (var value in values)
                headers.Add(name, value);
            return headers;
        }
    }

    HttpResponseMessage Message
    {
        get
        {
            ThrowIfDisposed();
            return message;
        }
    }

    public override Stream GetResponseStream() => Message.Content.ReadAsStream();

    protected override void Dispose(bool disposing)
    {
        // Uses the parameter and not the property, which would throw on a second Dispose.
        message.Dispose();
        base.Dispose(disposing);
    }
}
