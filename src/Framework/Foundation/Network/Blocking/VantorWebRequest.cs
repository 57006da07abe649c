using System.Collections.Specialized;
using System.Net;

namespace Vantor.Util.Net;

/// <summary>An HTTP request that blocks its thread until the answer is there. It is used once. Game code uses `NetworkRequest`.</summary>
public abstract class VantorWebRequest(string requestUri) : IDisposable
{
    MemoryStream? body;

    public Uri RequestUri { get; } = new(requestUri);
    public string? Method { get; set; }
    public string? ContentType { get; set; }
    public string? UserAgent { get; set; }
    public string? Host { get; set; }
    public string? Accept { get; set; }

    /// <summary>The length of the body; -1 when it is not set.</summary>
    public long ContentLength { get; set; } = -1;
    public NameValueCollection Headers { get; } = [];
    public bool Disposed { get; private set; }

    /// <summary>The bytes of the body; null when nothing was written.</summary>
    public byte[]? RequestData => body?.ToArray();

    public static VantorWebRequest Create(string requestUri) => new AndroidWebRequest(requestUri);

    public string GetHost() => Host ?? RequestUri.Host;

    public Stream GetRequestStream() => body ??= new();

    public abstract VantorWebResponse GetResponse();

    public void Dispose()
    {
        Dispose(true);
        GC.SuppressFinalize(this);
    }

    protected virtual void Dispose(bool disposing) => Disposed = true;

    protected void ThrowIfDisposed() => ObjectDisposedException.ThrowIf(Disposed, typeof(VantorWebRequest));
}

public abstract class VantorWebResponse : IDisposable
{
    public bool Disposed { get; private set; }
    public abstract HttpStatusCode StatusCode { get; }
    public abstract NameValueCollection Headers { get; }

    /// <summary>What went wrong on the way; empty for nothing.</summary>
    public abstract string Error { get; }

    public abstract Stream GetResponseStream();

    public void Dispose()
    {
        Dispose(true);
        GC.SuppressFinalize(this);
    }

    protected virtual void Dispose(bool disposing) => Disposed = true;

    protected void ThrowIfDisposed() => ObjectDisposedException.ThrowIf(Disposed, typeof(VantorWebResponse));
}
