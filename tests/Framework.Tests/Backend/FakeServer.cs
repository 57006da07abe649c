using System.Net;
using Vantor.Util;

namespace Halvik.Tests;

/// <summary>Connects itself to the network's door, notes the requests and answers them as it is told.</summary>
sealed class FakeServer : HttpMessageHandler
{
    public sealed record Request(string Path, Dictionary<string, string> Headers, byte[] Body);

    public FakeServer(Func<Request, HttpResponseMessage> answer)
    {
        Answer = answer;
        Network.Connect(() => this);
    }

    public Func<Request, HttpResponseMessage> Answer { get; set; }
    public List<Request> Requests { get; } = [];

    /// <summary>A server that answers with one body after the other, and then always with the last one.</summary>
    public static FakeServer Answering(params byte[][] bodies)
    {
        var next = 0;
        return new(_ => Reply(bodies[Math.Min(next++, bodies.Length - 1)]));
    }

    public static HttpResponseMessage Reply(
        byte[] body,
        HttpStatusCode status = HttpStatusCode.OK,
        params (string Name, string Value)[] headers
    )
    {
        var reply = new HttpResponseMessage(status) { Content = new ByteArrayContent(body) };
        foreach (var (name, value) in headers)
            reply.Headers.TryAddWithoutValidation(name, value);
        return reply;
    }

    protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
    {
        var body = request.Content == null ? [] : await request.Content.ReadAsByteArrayAsync(cancellationToken);
        Requests.Add(
            new(
                request.RequestUri!.PathAndQuery,
                request.Headers.NonValidated.ToDictionary(header => header.Key, header => header.Value.ToString()),
                body
            )
        );
        return Answer(Requests[^1]);
    }
}
