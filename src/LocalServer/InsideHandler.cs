using System.Net;

namespace Halvik.LocalServer;

/// <summary>
/// Lies beneath the game's HttpClient and hands the requests for one address to a server in the same process: no port is opened.
/// It owns the server. Requests for other addresses go on to `InnerHandler`.
/// </summary>
public sealed class InsideHandler(GameServer server, string baseAddress) : DelegatingHandler
{
    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        if (request.RequestUri!.GetLeftPart(UriPartial.Authority) != baseAddress)
            return await base.SendAsync(request, cancellationToken);

        var content = request.Content ?? new ByteArrayContent([]);
        var body = await content.ReadAsByteArrayAsync(cancellationToken);
        var headers = request
            .Headers.NonValidated.Concat(content.Headers.NonValidated)
            .ToDictionary(header => header.Key, header => header.Value.ToString(), StringComparer.OrdinalIgnoreCase);
        var answer = server.Answer(new(request.Method.Method, request.RequestUri.PathAndQuery, headers, body, baseAddress));

        var response = new HttpResponseMessage((HttpStatusCode)answer.Status) { Content = new ByteArrayContent(answer.Body) };
        response.Content.Headers.TryAddWithoutValidation("Content-Type", answer.ContentType);
        foreach (var (name, value) in answer.Headers)
            response.Headers.TryAddWithoutValidation(name, value);
        return response;
    }

    protected override void Dispose(bool disposing)
    {
        if (disposing)
            server.Dispose();
        base.Dispose(disposing);
    }
}
