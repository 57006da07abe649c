using Vantor.Engine;

namespace Vantor.Util;

public enum NetworkCondition
{
    Ok,

    /// <summary>Every answer takes `Network.SlowLatency` and then trickles in.</summary>
    Slow,
    Down,
}

/// <summary>The one way out for HTTP: every `NetworkRequest` travels over the handler that the program has connected.</summary>
public static class Network
{
    const float UsualSlowLatency = 3;
    const int UsualSlowSpeed = 20_000;

    static Lazy<HttpClient>? client;

    static Network() => FreshStart.Add(Reset);

    /// <summary>Changes also reach the requests that are under way.</summary>
    public static NetworkCondition Condition { get; set; }

    /// <summary>Seconds until the first byte, on a slow network.</summary>
    public static float SlowLatency { get; set; } = UsualSlowLatency;

    /// <summary>Bytes a second, on a slow network.</summary>
    public static int SlowSpeed { get; set; } = UsualSlowSpeed;

    /// <summary>Whether no request can succeed, so that a failure need not be reported.</summary>
    public static bool IsCutOff => client == null || Condition == NetworkCondition.Down;

    /// <summary>How the game reaches its server; one on this machine needs no network.</summary>
    public static Reachability Reachability =>
        Condition == NetworkCondition.Down ? Reachability.None
        : client != null && ServerSettings.IsOnThisMachine ? Reachability.LocalNetwork
        : App.Reachability;

    internal static Lazy<HttpClient>? Client => client;

    /// <summary>
    /// Connects the handler that all requests travel over. It is made by the first request, on another thread, and must leave
    /// cookies and compression alone.
    /// </summary>
    public static void Connect(Func<HttpMessageHandler> makeHandler)
    {
        Disconnect();
#pragma warning disable RS0030 // The one client, which `NetworkRequest` sends with.
        client = new(() => new HttpClient(makeHandler()) { Timeout = Timeout.InfiniteTimeSpan });
#pragma warning restore RS0030
    }

    /// <summary>
    /// Disposes the handler. From now on every request fails. A handler that nobody has used yet is made for that, because
    /// a request that is about to begin would otherwise make it afterwards, and nobody would dispose it.
    /// </summary>
    public static void Disconnect()
    {
        client?.Value.Dispose();
        client = null;
    }

    /// <summary>Whether a request may go to an address. Unencrypted ones never leave this machine.</summary>
    public static bool MaySpeakTo(Uri address) =>
        address.Scheme == Uri.UriSchemeHttps || (address.Scheme == Uri.UriSchemeHttp && address.IsLoopback);

    /// <summary>How many bytes of a transfer the network has carried after so many seconds; negative before the first.</summary>
    internal static double BytesCarriedAfter(double seconds) =>
        Condition == NetworkCondition.Slow ? (seconds - SlowLatency) * SlowSpeed : double.MaxValue;

    static void Reset()
    {
        Disconnect();
        (Condition, SlowLatency, SlowSpeed) = (NetworkCondition.Ok, UsualSlowLatency, UsualSlowSpeed);
    }
}
