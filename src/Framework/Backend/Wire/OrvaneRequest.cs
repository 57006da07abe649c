using System.Collections;
using System.Text;
using Vantor.Util;

namespace Vantor.Orvane.Util;

/// <summary>
/// One POST to the backend or the team-play server, with the host's cookies. Any thread may make it; it runs on the main thread.
/// </summary>
public sealed class OrvaneRequest : IDisposable
{
    const int LargestAnswer = 8 << 20;

    readonly string domain;
    readonly NetworkRequest? request;
    readonly TestResponse? testResponse;

    /// <summary>Makes a request. With a test server nothing touches the network.</summary>
    public OrvaneRequest(TestServer? testServer, string url, byte[] postData, IReadOnlyDictionary<string, string>? headers = null)
    {
        var sent = new Dictionary<string, string>(headers ?? new Dictionary<string, string>(), StringComparer.OrdinalIgnoreCase);
        domain = Uri.TryCreate(url, UriKind.Absolute, out var address) ? address.Host : "";
        if (CookieJar.HeaderFor(domain) is { Length: > 0 } cookies)
            sent["Cookie"] = cookies;
        if (testServer != null)
        {
            testResponse = testServer.PrepareResponse(url, postData, sent);
            return;
        }
        request = new(url, postData) { LargestAnswer = LargestAnswer };
        foreach (var (name, value) in sent)
            request.Headers[name] = value;
    }

    public bool Done { get; private set; }

    /// <summary>What went wrong; null or empty means success.</summary>
    public string? Error { get; private set; }
    public byte[] Bytes { get; private set; } = [];
    public string? Text => Done ? field ??= Encoding.UTF8.GetString(Bytes) : null;
    public IReadOnlyDictionary<string, string> ResponseHeaders { get; private set; } = new Dictionary<string, string>();

    /// <summary>Reads the stored cookies; called once at the start.</summary>
    public static void LoadCookies() => CookieJar.Load();

    /// <summary>Sends the request and waits for the reply. The time limit counts in whole seconds.</summary>
    public IEnumerator MakeRequest(bool useTimeout, float timeout)
    {
        if (request == null)
        {
            (ResponseHeaders, Bytes, Error) = (testResponse!.ResponseHeaders, testResponse.Bytes, testResponse.Error);
        }
        else
        {
            request.Timeout = useTimeout ? (int)timeout : 0;
            yield return request.Send();
            (ResponseHeaders, Bytes, Error) = (request.ResponseHeaders, request.Bytes, request.Error);
        }
        Done = true;
        if (string.IsNullOrEmpty(Error))
            CookieJar.Capture(
                domain,
                ResponseHeaders.GetValueOrDefault("Set-Cookie") ?? ResponseHeaders.GetValueOrDefault("SET-COOKIE", "")
            );
    }

    /// <summary>
    /// Waits for the reply on another thread than the main one. The limit, none below 1, is for the main thread to begin; a
    /// transfer that has begun is waited for.
    /// </summary>
    public void BlockUntilRequestFinishes(int millisecondsTimeout)
    {
        if (ThreadingUtil.Instance.IsMainThread)
            throw new InvalidOperationException("BlockUntilRequestFinishes must not be called from the main thread.");
        if (request == null || Done)
            return;
        TaskCompletionSource begun = new(),
            ended = new();
        ThreadingUtil.Instance.RunOnEngineMainThread(Run());
        if (begun.Task.Wait(millisecondsTimeout < 1 ? Timeout.Infinite : millisecondsTimeout))
            ended.Task.Wait();

        IEnumerator Run()
        {
            begun.SetResult();
            try
            {
                yield return MakeRequest(useTimeout: false, 0);
            }
            finally
            {
                ended.SetResult();
            }
        }
    }

    public void Dispose() => request?.Dispose();
}
