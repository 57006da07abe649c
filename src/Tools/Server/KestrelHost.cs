using System.Net;
using Halvik.LocalServer;
using Microsoft.AspNetCore.Builder;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Hosting;
using Microsoft.AspNetCore.Http;
using Microsoft.AspNetCore.Http.Features;
using Microsoft.Extensions.Hosting;

namespace Halvik.Tools;

/// <summary>Gives a `GameServer` a socket. It listens from its construction until it is disposed.</summary>
public sealed class KestrelHost : IDisposable
{
    const int MostConnections = 256,
        MostOfAnAddress = 64;
    static readonly TimeSpan TimeForHeaders = TimeSpan.FromSeconds(5);

    readonly WebApplication application;

    /// <summary>Starts to listen. Without a public address, answers name the server as the request did.</summary>
    public KestrelHost(GameServer server, IPEndPoint endPoint, string? publicAddress = null)
    {
        var builder = WebApplication.CreateEmptyBuilder(new());
        builder.WebHost.UseKestrelCore();
        builder.WebHost.ConfigureKestrel(kestrel =>
        {
            kestrel.Listen(endPoint, static port => port.Use(BoundEachAddress()));
            kestrel.AddServerHeader = false;
            kestrel.Limits.MaxConcurrentConnections = MostConnections;
            kestrel.Limits.KeepAliveTimeout = TimeSpan.FromSeconds(15);
            kestrel.Limits.RequestHeadersTimeout = TimeForHeaders;
        });
        application = builder.Build();
        application.Run(context => Answer(server, context, publicAddress?.TrimEnd('/') ?? $"http://{context.Request.Host}"));
        application.Start();
    }

    public string Address => application.Urls.First();

    /// <summary>Waits until Ctrl-C or a signal to end.</summary>
    public void WaitForShutdown() => application.WaitForShutdown();

    public void Dispose()
    {
        application.StopAsync().Wait();
        ((IDisposable)application).Dispose();
    }

    /// <summary>
    /// Limits the connections of each address. The oldest one is closed for the next, so that nobody who holds many open shuts
    /// out others or themselves.
    /// </summary>
    static Func<ConnectionDelegate, ConnectionDelegate> BoundEachAddress()
    {
        var open = new Dictionary<IPAddress, List<ConnectionContext>>();
        return next =>
            async connection =>
            {
                var address = (connection.RemoteEndPoint as IPEndPoint)?.Address ?? IPAddress.None;
                ConnectionContext? oldest = null;
                lock (open)
                {
                    if (!open.TryGetValue(address, out var own))
                        own = open[address] = [];
                    own.Add(connection);
                    if (own.Count > MostOfAnAddress)
                    {
                        oldest = own[0];
                        own.RemoveAt(0);
                    }
                }
                oldest?.Abort();
                try
                {
                    await next(connection);
                }
                finally
                {
                    lock (open)
                        if (open.TryGetValue(address, out var own) && own.Remove(connection) && own.Count == 0)
                            open.Remove(address);
                }
            };
    }

    static async Task Answer(GameServer server, HttpContext context, string baseAddress)
    {
        var (request, response) = (context.Request, context.Response);
        var target = context.Features.GetRequiredFeature<IHttpRequestFeature>().RawTarget;
        var headers = request.Headers.ToDictionary(
            header => header.Key,
            header => header.Value.ToString(),
            StringComparer.OrdinalIgnoreCase
        );

        // Reading stops one byte beyond the limit, which is enough for the server to refuse the body.
        var room = server.LargestBody(target) + 1;
        var body = new byte[Math.Min(request.ContentLength ?? room, room)];
        Array.Resize(ref body, await request.Body.ReadAtLeastAsync(body, body.Length, throwOnEndOfStream: false, context.RequestAborted));

        var answer = server.Answer(new(request.Method, target, headers, body, baseAddress));
        (response.StatusCode, response.ContentType, response.ContentLength) = (answer.Status, answer.ContentType, answer.Body.Length);
        foreach (var (name, value) in answer.Headers)
            response.Headers[name] = value;
        await response.Body.WriteAsync(answer.Body, context.RequestAborted);
    }
}
