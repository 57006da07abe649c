/*
 * Checks requests, the reachability probe, the signing HTTP client, cookies and the parsing of
 * reply objects without touching a real network. The constructor connects a FakeServer, and a test
 * replaces its Answer to shape the reply. A request makes progress as the test steps the World, so
 * the usual course is to send, step until it is done and then compare its text, its error and the
 * requests that the server noted. The cookie test talks to a TestServer of its own, and the
 * parsing test needs no server.
 */
using System.Net;
using System.Text;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Orvane.Util;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class NetworkTests : CleanTest
{
    const string URL = "https://example.test/path";

    readonly FakeServer server;

    /// <summary>
    /// Creating the server also connects it to Network. With a single body the index stays at 0, so
    /// repeated requests get the same 200 reply until a test sets Answer.
    /// </summary>
    public NetworkTests() => server = FakeServer.Answering("Success!"u8.ToArray());

    /// <summary>
    /// Steps the world by tenths of a second until the request is done and returns the unscaled
    /// time that took, which is 0 for a request that was already done.
    /// </summary>
    static float Finish(IWaitable request)
    {
        var begun = Clock.UnscaledTime;
        for (var frames = 0; !request.IsDone; frames++)
        {
            // Turns a request that hangs into a failed test after 1000 frames, or 100 stepped
            // seconds, where the loop would otherwise run on.
            Assert.True(frames < 1000);
            World.Step(.1f);
        }
        return Clock.UnscaledTime - begun;
    }

    static void Run(System.Collections.IEnumerator routine) => Finish((Routine)ThreadingUtil.Instance.RunLater(routine));

    [Fact]
    public void A_stepped_request_arrives_in_the_next_frame_however_long_the_server_takes()
    {
        server.Answer = _ =>
        {
            // This sleep takes real time while the test steps a single frame, so the assertions
            // hold only if that step waits for the reply.
            Thread.Sleep(100);
            return FakeServer.Reply("Sorry"u8.ToArray(), HttpStatusCode.InternalServerError);
        };
        var request = new NetworkRequest(URL).Send();
        Assert.False(request.IsDone);
        World.Step();
        // A failed status becomes the error text, and the body of the reply can still be read.
        Assert.Equal((true, "500 Internal Server Error", "Sorry"), (request.IsDone, request.Error, request.Text));
    }

    /// <summary>
    /// Plain http passes for the loopback address and for localhost. Another host, a file address
    /// and a text that is no address end with an error before the server sees anything.
    /// </summary>
    [Theory]
    [InlineData("http://127.0.0.1:1/", true)]
    [InlineData("http://localhost/", true)]
    [InlineData("http://example.test/", false)]
    [InlineData("file:///etc/passwd", false)]
    [InlineData("{no address", false)]
    public void Plain_http_stays_on_this_machine(string url, bool isSent)
    {
        var request = new NetworkRequest(url).Send();
        Finish(request);
        Assert.Equal((isSent, isSent), (request.Error == "", server.Requests.Count == 1));
    }

    /// <summary>
    /// The body is one byte over the limit. With true its length stands in the header, with false
    /// the header is missing and the excess shows only in the bytes themselves. Both ways the
    /// answer comes back empty, not cut to 1000 bytes.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_oversized_answer_is_dropped(bool namesLength)
    {
        server.Answer = _ =>
        {
            var reply = FakeServer.Reply(new byte[1001]);
            reply.Content.Headers.ContentLength = namesLength ? 1001 : null;
            return reply;
        };
        var request = new NetworkRequest(URL) { LargestAnswer = 1000 }.Send();
        Finish(request);
        Assert.Equal(("The answer is longer than 1000 bytes", 0), (request.Error, request.Bytes.Length));
    }

    [Fact]
    public void A_slow_network_trickles_times_out_and_can_go_down_on_the_way()
    {
        // The body takes two seconds at SlowSpeed once the latency is over. The hasty request
        // gives up one second into it, so the patient one is then half done and needs about one
        // second more.
        server.Answer = _ => FakeServer.Reply(new byte[2 * Network.SlowSpeed]);
        Network.Condition = NetworkCondition.Slow;
        var (patient, hasty) = (new NetworkRequest(URL).Send(), new NetworkRequest(URL) { Timeout = Network.SlowLatency + 1 }.Send());
        Finish(hasty);
        Assert.Equal(NetworkRequest.TimeoutError, hasty.Error);
        Assert.Equal(.5, patient.DownloadProgress, .1);
        Assert.Equal(1, Finish(patient), .2);
        Assert.Equal("", patient.Error);

        var cut = new NetworkRequest(URL).Send();
        World.Step();
        Network.Condition = NetworkCondition.Down;
        // Going down ends a request that is under way at once, without another step.
        Assert.Equal((true, NetworkRequest.NoConnectionError), (cut.IsDone, cut.Error));
        Assert.Equal(Reachability.None, ApplicationUtils.InternetReachability);
    }

    /// <summary>
    /// The body must match to the byte, so a trailing newline makes the network count as
    /// unreachable. A wrong header leaves it reachable and only marks the headers as mangled.
    /// </summary>
    [Theory]
    [InlineData("Success!", "correct", true, false)]
    [InlineData("Success!", "other", true, true)]
    [InlineData("Success!\n", "correct", false, false)]
    public void The_probe_wants_exactly_its_file(string body, string header, bool reachable, bool mangled)
    {
        server.Answer = _ => FakeServer.Reply(Encoding.UTF8.GetBytes(body), headers: ("X-Amz-Meta-Test-Header", header));
        ReachabilityChecker.Instance.CheckNow();
        World.Step();
        Assert.Equal((reachable, mangled), (ReachabilityChecker.Instance.IsReachable, ReachabilityChecker.Instance.HeadersMangled));
    }

    [Fact]
    public void Callers_share_a_probe_whose_result_lasts_two_minutes_whatever_the_wall_clock_does()
    {
        var (checker, answers) = (ReachabilityChecker.Instance, new List<bool>());
        checker.CheckNow(answers.Add);
        // The second caller joins the probe under way, and the reset does not discard it. The
        // third call, after the step, is answered at once from the stored result, which gives
        // three answers for one request.
        checker.CheckNow(answers.Add);
        checker.ResetReachability();
        World.Step();
        checker.CheckNow(answers.Add);
        Assert.Equal([true, true, true], answers);
        Assert.Single(server.Requests);

        // The clock goes back by a day, yet a step of 121 * 60 = 7260 seconds still outlasts the
        // result. IsReachable is then null until the new probe has its reply.
        Clock.StartAt(Clock.DeviceNow.AddDays(-1));
        World.Step(121 * 60);
        checker.CheckNow();
        Assert.Null(checker.IsReachable);
        World.Step();
        // Two probes have gone out by now, so the third request comes from pausing and resuming.
        App.SetPaused(true);
        App.SetPaused(false);
        Assert.Equal(3, server.Requests.Count);
    }

    /// <summary>
    /// The order ignores case: a, b, Z, where an ordinal sort would put Z first. The signed text is
    /// the sorted query followed by the timestamp, with no leading ampersand when there are no
    /// parameters.
    /// </summary>
    [Theory]
    [InlineData("", "/path", "timestamp=")]
    [InlineData("b=2 Z=x&y a=1", "/path?a=1&b=2&Z=x&y", "a=1&b=2&Z=x&y&timestamp=")]
    public void A_GET_signs_its_sorted_parameters(string parameters, string address, string signed)
    {
        var get = new MortvaleHttpClient.GetRequest { BaseUrl = URL, SecretKey = "key" };
        foreach (var pair in parameters.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(text => text.Split('=')))
            get.AddParameter(pair[0], pair[1]);
        string? text = null;
        Run(MortvaleHttpClient.Instance.SendGetRequest(get, response => text = response.GetText(), _ => text = "failed"));
        var (path, headers, _) = server.Requests.Single();
        Assert.Equal(("Success!", address), (text, path));
        // The timestamp is chosen during sending, so the expected hash is rebuilt from the header
        // that went out.
        Assert.Equal(HashUtil.MakeHMAC(signed + headers["mva-verification-timestamp"], "key"), headers["mva-verification-hash"]);
    }

    /// <summary>
    /// The message joins the error and the reply body with a semicolon. A latency of 31 seconds is
    /// longer than the client waits when the request names no timeout, so that case ends with an
    /// empty body.
    /// </summary>
    [Theory]
    [InlineData(NetworkCondition.Ok, "404 Not Found;Gone")]
    [InlineData(NetworkCondition.Slow, "Request timeout;")]
    public void A_signed_POST_tells_why_it_failed_and_does_not_wait_for_ever(NetworkCondition condition, string cause)
    {
        server.Answer = _ => FakeServer.Reply("Gone"u8.ToArray(), HttpStatusCode.NotFound);
        (Network.Condition, Network.SlowLatency) = (condition, 31);
        Exception? failure = null;
        Run(
            MortvaleHttpClient.Instance.SendPostRequest(
                new()
                {
                    Url = URL,
                    SecretKey = "key",
                    Body = [],
                },
                _ => { },
                e => failure = e
            )
        );
        Assert.Equal(cause, failure?.GetBaseException().Message);
    }

    [Fact]
    public void Cookies_keep_their_order_and_their_equals_signs_from_start_to_start()
    {
        // The later a=3 replaces the value of a=1 but keeps its first place. Around b the spaces
        // and the path are cut off while the equals signs of its value stay, and the entries
        // without a name or without an equals sign are dropped.
        string[] setCookies = ["a=1", " b = YQ== ; path=/", "=x", "nothing", "a=3"];
        var hosts = new TestServer([.. setCookies.Select(cookie => new TestResponse(responseHeaders: new() { ["Set-Cookie"] = cookie }))]);
        foreach (var _ in setCookies)
            Post(URL);
        // The cookies must be stored before StartAfresh, as LoadCookies has to bring them back for
        // the next request.
        World.Step();
        Preferences.Save();
        StartAfresh();
        OrvaneRequest.LoadCookies();
        // The five responses are used up, so this request fails, but the server still notes the
        // headers it was sent with. The other host must get no cookie.
        Assert.Equal("Out of responses", Post(URL).Error);
        Assert.Equal("a=3; b=YQ==", hosts.Requests[^1].Headers["Cookie"]);
        Post("https://other.test/");
        Assert.Empty(hosts.Requests[^1].Headers);

        OrvaneRequest Post(string url)
        {
            var request = new OrvaneRequest(hosts, url, []);
            TestServer.SimulateCoroutine(request.MakeRequest(true, 15));
            return request;
        }
    }

    [Fact]
    public void A_worker_can_wait_for_a_request()
    {
        // Touches the instance on the test's thread first, so that the worker does not have to
        // create it.
        _ = ThreadingUtil.Instance;
        var request = new OrvaneRequest(null, URL, [1]);
        // Blocking is refused on this thread, since it is the one that steps the world and so lets
        // the request finish.
        Assert.Throws<InvalidOperationException>(() => request.BlockUntilRequestFinishes(0));
        var worker = new Thread(() => request.BlockUntilRequestFinishes(0));
        worker.Start();
        // The worker gets up to a millisecond per turn to end, and the bound keeps a stuck one
        // from hanging the loop.
        for (var i = 0; i < 5000 && !worker.Join(1); i++)
            World.Step();
        Assert.Equal("Success!", request.Text);
    }

    /// <summary>
    /// An object is a type byte, a four-byte length with the high byte first, and the payload. Type
    /// 00 ends the list, so the FF after it is ignored, and so does the end of the data. A payload
    /// shorter than its length, a negative length and a cut length throw.
    /// </summary>
    [Theory]
    [InlineData("00", "")]
    [InlineData("0700000003AABBCC00FF", "7:AABBCC")]
    [InlineData("070000000002000000010F", "7: 2:0F")]
    [InlineData("0700000003AABB", null)]
    [InlineData("07FFFFFFFF00", null)]
    [InlineData("070000", null)]
    public void Reply_objects_never_reach_past_the_reply(string reply, string? objects)
    {
        // The query runs only when it is enumerated, so the exception appears inside Assert.Throws
        // and not here.
        var read = ResponseObject
            .ReadResponseObjects(Convert.FromHexString(reply))
            .Select(found => $"{found.Type}:{Convert.ToHexString(found.Payload)}");
        if (objects == null)
            Assert.Throws<InvalidDataException>(() => read.ToList());
        else
            Assert.Equal(objects, string.Join(' ', read));
    }
}
