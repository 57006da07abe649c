using Vantor.Engine;

namespace Vantor.Util;

public enum NetworkCondition
{
    Ok,

    /// Every answer takes `Network.SlowLatency` and then trickles in.
    Slow,
    Down,
}

/// The one way out for HTTP: every `NetworkRequest` travels over the handler that the program has connected.
public static class Network
{
    const float UsualSlowLatency = 3;
    const int UsualSlowSpeed = 20_000;

    static Lazy<HttpClient>? client;

    static Network() => FreshStart.Add(Reset);

    /// Changes also reach the requests that are under way.
    public static NetworkCondition Condition { get; set; }

    /// Seconds until the first byte, on a slow network.
    public static float SlowLatency { get; set; } = UsualSlowLatency;

    /// Bytes a second, on a slow network.
    public static int SlowSpeed { get; set; } = UsualSlowSpeed;

    /// No request can succeed, and the game knows it: a failure is no news then.
    public static bool IsCutOff => client == null || Condition == NetworkCondition.Down;

    /// A server on this machine is reached without a network.
    public static Reachability Reachability =>
        Condition == NetworkCondition.Down ? Reachability.None
        : client != null && ServerSettings.IsOnThisMachine ? Reachability.LocalNetwork
        : App.Reachability;

    internal static Lazy<HttpClient>? Client => client;

    /// The handler is made by the first request, off the main thread. It must leave cookies and compression alone.
    public static void Connect(Func<HttpMessageHandler> makeHandler)
    {
        Disconnect();
        client = new(() => new HttpClient(makeHandler()) { Timeout = Timeout.InfiniteTimeSpan });
    }

    /// Disposes the handler. From now on every request fails.
    public static void Disconnect()
    {
        if (client is { IsValueCreated: true })
            client.Value.Dispose();
        client = null;
    }

    /// Plain http never leaves this machine.
    public static bool MaySpeakTo(Uri address) =>
        address.Scheme == Uri.UriSchemeHttps || (address.Scheme == Uri.UriSchemeHttp && address.IsLoopback);

    /// How many bytes of a transfer the network has carried after so many seconds; negative before the first.
    internal static double BytesCarriedAfter(double seconds) =>
        Condition == NetworkCondition.Slow ? (seconds - SlowLatency) * SlowSpeed : double.MaxValue;

    static void Reset()
    {
        Disconnect();
        (Condition, SlowLatency, SlowSpeed) = (NetworkCondition.Ok, UsualSlowLatency, UsualSlowSpeed);
    }
}
