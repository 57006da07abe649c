/*
 * Drives the game's networking code against a GameServer, reached either through a handler in the
 * same process or through a KestrelHost on a loopback port. SwitchOn prepares a device with its
 * own folder and a stepped clock, StartBackend then initialises the Orvane client, and Exchange
 * sends once more and steps the world so that answers are handled. The order matters because these
 * helpers work through static state such as DataFolder, Network and Orvane.Instance. The tests
 * compare the traffic of both routes, crowd the host with half-sent requests, take it away and
 * bring it back, and publish a newer catalogue.
 */
using System.Net;
using System.Net.Sockets;
using Halvik.Content;
using Halvik.Desktop;
using Halvik.LocalServer;
using Halvik.Tools;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Tests.Server;

/// <summary>The game's own clients with the real server, inside and behind a socket.</summary>
public sealed class ConnectedGameTests : CleanTest
{
    /// <summary>
    /// Kept from the start because SwitchOn moves DataFolder.Path into a device's folder. Building
    /// on the moved path would nest a second device inside the first.
    /// </summary>
    readonly string root;

    public ConnectedGameTests() => root = DataFolder.Path;

    /// <summary>Notes what passes beneath the game's HttpClient.</summary>
    sealed class Recorder(List<string> record) : DelegatingHandler
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            var response = await base.SendAsync(request, cancellationToken);
            var sent = request.Content == null ? [] : await request.Content.ReadAsByteArrayAsync(cancellationToken);
            var received = await response.Content.ReadAsByteArrayAsync(cancellationToken);
            // A session answer is a series of typed parts. Parts of type 5 are left out, so a
            // difference in them does not fail the comparison; the others are noted as the type
            // byte followed by the payload.
            if (request.RequestUri!.AbsolutePath == SessionControl.Path)
                received =
                [
                    .. ResponseObject
                        .ReadResponseObjects(received)
                        .Where(part => part.Type != 5)
                        .SelectMany(part => (byte[])[part.Type, .. part.Payload]),
                ];
            // Date is skipped because it depends on the moment of answering. Single() makes a
            // header with two values throw here.
            var headers = response.Headers.Where(header => header.Key != "Date").Select(header => $"{header.Key}={header.Value.Single()}");
            record.Add($"{request.Method} {request.RequestUri} {request.Headers} {Convert.ToHexString(sent)}");
            record.Add(
                $"{response.StatusCode} {response.Content.Headers.ContentType} {string.Join(' ', headers)} {Convert.ToHexString(received)}"
            );
            // Reading the content above buffered it, so the game can still read the same answer in
            // full.
            return response;
        }
    }

    /// <summary>
    /// Makes the game start anew as the given device. Time stands at noon, and the data folder must
    /// be moved before Prepare and the writing of device-id, or both would touch the previous
    /// device's folder.
    /// </summary>
    void SwitchOn(string device, string server = "inside")
    {
        StartAfresh();
        (Clock.IsStepped, EngineLog.PrintFrom) = (true, LogLevel.Exception);
        Clock.StartAt(Noon);
        DataFolder.Path = Path.Combine(root, device);
        DataFolder.Prepare();
        // Two devices compared byte for byte must not differ by an identifier of their own, so the
        // id is fixed before anything connects.
        File.WriteAllText(DataFolder.File("device-id"), "the same");
        OutsideWorld.Connect(new Options().WithText(ServerConnection.Server, server));
        TimeUtil.Begin();
    }

    static void StartBackend()
    {
        OrvaneBehaviour.FromSettings().DoInitialization();
        World.Step();
    }

    /// <summary>
    /// Send only begins the exchange; the three steps give the answer, and requests that follow
    /// from it, time to be worked through.
    /// </summary>
    static void Exchange()
    {
        Orvane.Instance!.Send();
        World.Step(3);
    }

    [Fact]
    public void Inside_and_outside_the_same_bytes_travel_but_for_the_time()
    {
        // The server takes its time from the game's clock, which is stepped, so times in its
        // answers do not drift between the two runs.
        using var server = new GameServer(Path.Combine(root, "host")) { TimeSource = () => TimeUtil.CurrentDate };
        using var host = new KestrelHost(server, new(IPAddress.Loopback, 0));
        var outside = Record("outside", ServerConnection.MakeSocketHandler);
        Assert.True(TimeUtil.HasServerTime);
        // The inside server is given the outside host's address, so the URLs it puts into answers
        // match those of the first run.
        var inside = Record("inside", () => new InsideHandler(ServerConnection.MakeInsideServer(DataFolder.Path), host.Address));
        Assert.False(TimeUtil.HasServerTime);
        Assert.Equal(outside, inside);
        // The record alternates request and answer, so odd indexes are answers, and their first
        // word is the status. "NotFound" belongs to the unknown path and "RequestEntityTooLarge"
        // to the body of 300,000 bytes; the last "OK" shows that the session goes on after both.
        Assert.Equal(
            ["OK", "OK", "OK", "OK", "OK", "NotFound", "RequestEntityTooLarge", "OK"],
            inside.Where((_, i) => i % 2 == 1).Select(answer => answer.Split(' ')[0])
        );

        List<string> Record(string device, Func<HttpMessageHandler> makeHandler)
        {
            var record = new List<string>();
            SwitchOn(device, host.Address);
            // The recorder sits directly above the handler under test, so both runs are noted at
            // the same layer.
            Network.Connect(() => new Recorder(record) { InnerHandler = makeHandler() });
            var attachments = new ObjectDictionary { ["attachments"] = new[] { "log.txt" } };
            ThreadingUtil.Instance.RunLater(
                MortvaleHttpClient.Instance.SendPostRequest(
                    new()
                    {
                        Url = host.Address + SupportCalls.AttachmentURLPath,
                        SecretKey = ServerSettings.SupportKey,
                        Body = attachments,
                    },
                    _ => { },
                    _ => { }
                )
            );
            ReachabilityChecker.Instance.CheckNow();
            new NetworkRequest($"{host.Address}/configuration/veveduzoz+{VeveduZoz.Instance.Revision}.json.gz").Send();
            StartBackend();
            new NetworkRequest(host.Address + "/nothing%20here?a=b").Send();
            new NetworkRequest(host.Address + SupportCalls.SubmitPath, new byte[300_000]).Send();
            Exchange();
            return record;
        }
    }

    [Fact]
    public async Task Whoever_holds_hundreds_of_unfinished_requests_keeps_nobody_out()
    {
        using var server = new GameServer(Path.Combine(root, "host"));
        using var host = new KestrelHost(server, new(IPAddress.Loopback, 0));
        var unfinished = new List<TcpClient>();
        for (var i = 0; i < 300; i++)
        {
            var client = new TcpClient();
            unfinished.Add(client);
            await client.ConnectAsync(IPAddress.Loopback, new Uri(host.Address).Port);
            // The blank line that ends the headers is never sent, so the server has to go on
            // waiting for each of these 300 requests.
            await client.GetStream().WriteAsync("POST /inbox HTTP/1.1\r\nHost: a\r\n"u8.ToArray());
        }
        using var player = new HttpClient { Timeout = TimeSpan.FromSeconds(3) };
        Assert.Equal("Success!", await player.GetStringAsync(host.Address + "/ConnectionTest.txt"));
        // The list keeps the connections open until the player has been answered; closing them
        // earlier would test nothing.
        unfinished.ForEach(static client => client.Dispose());
    }

    [Fact]
    public void A_server_that_goes_away_and_comes_back_costs_one_logged_error()
    {
        using var server = new GameServer(Path.Combine(root, "host"));
        // Disposed by hand in mid-test, while the GameServer lives on and keeps what it knows of
        // the player.
        var host = new KestrelHost(server, new(IPAddress.Loopback, 0));
        var address = new Uri(host.Address);
        SwitchOn("phone", host.Address);
        var lines = new List<LogLine>();
        EngineLog.LineLogged += lines.Add;
        StartBackend();
        var user = RequestParameters.Instance.UserID;
        host.Dispose();
        Exchange();
        // The game still holds the first address, so the new host must listen on the very same
        // port.
        using var again = new KestrelHost(server, new(IPAddress.Loopback, address.Port));
        Exchange();
        // Single fails on a second line of level Error or above, so the outage may be reported
        // once and the return must add no error.
        Assert.StartsWith("Request Error downloading App Config: ", Assert.Single(lines, line => line.Level >= LogLevel.Error).Text);
        Assert.Equal(2, lines.Count(line => line.Text == $"Client disconnected, appConfigID = 1 current userID = {user} error = "));
    }

    [Fact]
    public void A_newer_catalogue_reaches_the_running_game_unless_a_byte_is_flipped()
    {
        SwitchOn("phone");
        var old = VeveduZoz.Instance.Revision;
        StartBackend();

        var source = CatalogueSources.Merge(ContentFolder.Path);
        source["revision"] = old + 1;
        using var key = SigningKey.Find();
        var sound = CataloguePacker.Pack(source, key);
        var flipped = GZipUtil.Decompress(sound)!;
        // The bit is flipped in the decompressed bytes, which are then compressed again. Gzip's
        // own checksum therefore matches, and the refusal has to come from a check of the content
        // itself.
        flipped[1000] ^= 1;
        var published = Path.Combine(
            Directory.CreateDirectory(DataFolder.File("server", "configuration")).FullName,
            $"veveduzoz+{old + 1}.json.gz"
        );
        // The configuration announces the new revision and so leads the game to the published
        // file. The spaces between the last braces keep them apart from the pair that closes the
        // inserted value.
        File.WriteAllText(
            DataFolder.File("server", AppConfig.SourceFileName),
            $$"""{"app": {"veveduzoz": {"revision": {{old + 1}} } } }"""
        );

        File.WriteAllBytes(published, GZipUtil.Compress(flipped));
        Exchange();
        Assert.Equal(old, VeveduZoz.Instance.Revision);
        // The sound file replaces the flipped one under the same name, which also shows that one
        // refusal does not stop a later attempt.
        File.WriteAllBytes(published, sound);
        Exchange();
        Assert.Equal(old + 1, VeveduZoz.Instance.Revision);
    }
}
