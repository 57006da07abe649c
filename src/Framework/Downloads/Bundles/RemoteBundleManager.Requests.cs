using System.Collections;
using Vantor.Engine;

namespace Vantor.Util;

public sealed partial class RemoteBundleManager
{
    const float TokenTimeout = 15,
        SecondsBetweenReports = .1f;

    /// <summary>The listeners who wait for each piece of content. The routine of the first one does the work.</summary>
    readonly Dictionary<string, List<IGetContentDelegate>> downloadListeners = [];

    /// <summary>
    /// Gets content from the server. `timeout` is in seconds: for the token, and then for the download to stand still. Any
    /// thread.
    /// </summary>
    public void GetContentAsync(RemoteContentIdentifier identifier, IGetContentDelegate? callback, float timeout, string? apiSource) =>
        ThreadingUtil.Instance.RunOnEngineMainThread(
            () => ThreadingUtil.Instance.RunLater(GetContentCoroutine(identifier, callback, timeout, apiSource)),
            waitForCompletion: false
        );

    /// <summary>Asks for a token unless a fresh one is known, and downloads.</summary>
    public IEnumerator GetContentCoroutine(
        RemoteContentIdentifier identifier,
        IGetContentDelegate? listener,
        float timeout,
        string? apiSource
    )
    {
        if (listener == null)
            Log.E("A listener must be provided for fetching a remote asset bundle.");
        else if (BucketOf(identifier) == "" || !identifier.HasContent)
            listener.ContentNotRetrieved("Empty bucket or content name");
        else
            yield return OncePerKey(identifier, listener, GetTokenAndDownload(identifier, timeout, apiSource));
    }

    public IEnumerator DownloadBundle(
        RemoteContentIdentifier identifier,
        RemoteContentToken token,
        IGetContentDelegate callback,
        float timeout
    ) => OncePerKey(identifier, callback, Download(identifier, token, timeout));

    /// <summary>
    /// Gets the tokens in the identifiers' order, or the first error. When all are known, the callback is called before this
    /// returns.
    /// </summary>
    public void GetTokens(IEnumerable<RemoteContentIdentifier> identifiers, Action<string?, List<RemoteContentToken>?>? onComplete) =>
        ThreadingUtil.Instance.RunLater(GetTokensCoroutine([.. identifiers], onComplete));

    /// <summary>Forgets the stored token when the server has another one by now.</summary>
    public void RecheckTokenForContent(RemoteContentIdentifier identifier, string? apiSource)
    {
        if (GetTokenForContent(identifier) is { } token && BucketOf(identifier) != "")
            ThreadingUtil.Instance.RunLater(RedownloadToken(token, identifier, apiSource));
    }

    IEnumerator OncePerKey(RemoteContentIdentifier identifier, IGetContentDelegate listener, IEnumerator work)
    {
        var key = KeyOf(identifier);
        if (downloadListeners.TryGetValue(key, out var listeners))
        {
            if (!listeners.Contains(listener))
                listeners.Add(listener);
            yield break;
        }
        downloadListeners[key] = listeners = [listener];
        try
        {
            yield return work;
        }
        finally
        {
            // The routine may end with its owner, and then the other listeners must not wait for ever.
            if (downloadListeners.GetValueOrDefault(key) == listeners)
                Fail(key, NetworkRequest.AbortedError);
        }
    }

    IEnumerator GetTokenAndDownload(RemoteContentIdentifier identifier, float timeout, string? apiSource)
    {
        var token = GetTokenForContent(identifier);
        if (token is not { IsExpired: false })
        {
            using var request = BeginTokenDownload(
                identifier,
                "GetContentCoroutine:" + apiSource,
                timeout < int.MaxValue ? (int)timeout : 0
            );
            yield return request;
            if ((token = TokenRequest.ReadAnswer(request, out var error)) == null)
            {
                Fail(KeyOf(identifier), error);
                yield break;
            }
        }
        yield return Download(identifier, token, timeout);
    }

    IEnumerator Download(RemoteContentIdentifier identifier, RemoteContentToken token, float timeout)
    {
        var (key, hash) = (KeyOf(identifier), GetHashForIdentifier(identifier));
        var cached = KeyInCache(token, hash);
        var bundle = GetLoadedAssetBundle(token);
        if (bundle != null)
        {
            Use(identifier);
        }
        else
        {
            using var request = new BundleRequest(identifier.BundleName ?? "", cached);
            yield return Supervise(request, key, token.ContentSize, timeout);
            if (!request.IsDone)
            {
                Fail(key, "Timeout downloading bundle for " + token);
                yield break;
            }
            if ((bundle = request.Bundle) == null)
            {
                // The token itself may be wrong, as when the server has moved, and must not make every later try fail too.
                token.ExpireToken();
                Fail(key, request.Error != "" ? request.Error : "Response did not contain a valid asset bundle");
                yield break;
            }
        }
        SetTokenForContent(token, bundle, key, cached);
        if (hash != 0)
            AssetBundleLoader.ClearOtherCachedBundles(token.URL, hash);
        CallAllListeners(key, listener => listener.Progress(1, token.ContentSize));
        CallAllListeners(key, listener => listener.ContentRetrieved(bundle, token), isResult: true);
    }

    /// <summary>
    /// Waits until the request ends or must be given up. It counts real seconds, as the game's own stand still in a pause.
    /// </summary>
    IEnumerator Supervise(BundleRequest request, string key, int size, float timeout)
    {
        var lastUpdateTime = Clock.UnscaledTimePrecise;
        for (var goOn = true; goOn; )
        {
            if (size < 1 && request.ContentLength > 0)
                size = request.ContentLength;
            var (progress, nextReport) = (request.Progress, Clock.UnscaledTimePrecise + SecondsBetweenReports);
            CallAllListeners(key, listener => listener.Progress(progress, size));
            while (!request.IsDone && Clock.UnscaledTimePrecise < nextReport)
                yield return null;
            if (request.Progress > progress)
                lastUpdateTime = Clock.UnscaledTimePrecise;
            var timeSinceLastUpdate = (float)(Clock.UnscaledTimePrecise - lastUpdateTime);
            goOn = !request.IsDone && timeSinceLastUpdate < timeout;
            if (goOn)
                CallAllListeners(key, listener => goOn &= listener.ShouldContinue(timeSinceLastUpdate));
        }
    }

    IEnumerator GetTokensCoroutine(RemoteContentIdentifier[] identifiers, Action<string?, List<RemoteContentToken>?>? onComplete)
    {
        var result = new List<RemoteContentToken>();
        foreach (var identifier in identifiers)
        {
            var token = GetTokenForContent(identifier);
            if (token is not { IsExpired: false })
            {
                using var request = BeginTokenDownload(identifier, "GetTokensCoroutine", TokenTimeout);
                yield return request;
                if ((token = TokenRequest.ReadAnswer(request, out var error)) == null)
                {
                    onComplete?.Invoke(error, null);
                    yield break;
                }
                Stored.Tokens[KeyOf(identifier)] = token;
            }
            result.Add(token);
        }
        Stored.Write();
        onComplete?.Invoke(null, result);
    }

    IEnumerator RedownloadToken(RemoteContentToken token, RemoteContentIdentifier identifier, string? apiSource)
    {
        using var request = BeginTokenDownload(identifier, "RedownloadToken:" + apiSource, timeout: 0);
        yield return request;
        if (TokenRequest.ReadAnswer(request, out _) is { } latest && !latest.Equals(token))
            Refresh(token);
    }

    NetworkRequest BeginTokenDownload(RemoteContentIdentifier identifier, string apiSource, float timeout)
    {
        var request = TokenRequest.Make(
            ContentRequestURL,
            BucketOf(identifier),
            identifier.ContentName ?? "",
            apiSource,
            Window.ScreenSize
        );
        request.Timeout = timeout;
        return request.Send();
    }

    void Fail(string key, string error) => CallAllListeners(key, listener => listener.ContentNotRetrieved(error), isResult: true);

    /// <summary>
    /// Tells all listeners the result. Their list is removed first, so that a listener can ask again; one that throws does not
    /// stop the others.
    /// </summary>
    void CallAllListeners(string key, Action<IGetContentDelegate> action, bool isResult = false)
    {
        var listeners = downloadListeners.GetValueOrDefault(key, []).ToArray();
        if (isResult)
            downloadListeners.Remove(key);
        foreach (var listener in listeners)
            try
            {
                action(listener);
            }
            catch (Exception e)
            {
                World.Report(e, $"A listener for \"{key}\" failed");
            }
    }
}
