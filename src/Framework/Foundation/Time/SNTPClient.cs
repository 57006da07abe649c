using System.Globalization;
using System.Net.Sockets;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>The address of a time server.</summary>
public sealed record RemoteSNTPServer(string HostNameOrAddress, ushort Port = RemoteSNTPServer.DefaultPort)
{
    public const ushort DefaultPort = 123;

    public string HostNameOrAddress { get; init; } = HostNameOrAddress.Trim();

    /// <summary>Reads an address written as HOST or HOST:PORT.</summary>
    public static RemoteSNTPServer Parse(string text)
    {
        if (text.Split(':') is not [var host, var port])
            return new(text);
        return ushort.TryParse(port, NumberStyles.None, CultureInfo.InvariantCulture, out var number)
            ? new(host, number)
            : throw new FormatException($"\"{text}\" is not HOST or HOST:PORT.");
    }

    public override string ToString() => $"{HostNameOrAddress}:{Port}";
}

public sealed record ErrorData(bool Error = false, string ErrorText = "", Exception? Exception = null)
{
    public ErrorData(string text)
        : this(true, text) { }

    public ErrorData(Exception exception)
        : this(true, exception.Message, exception) { }
}

/// <summary>The result of one query to a time server.</summary>
public sealed class QueryServerCompletedEventArgs : EventArgs
{
    /// <summary>The answer; also set when a server answered with something that is no time.</summary>
    public SNTPData? Data { get; set; }
    public ErrorData ErrorData { get; set; } = new();
    public bool Succeeded { get; set; }

    /// <summary>Failures in a row, this one included.</summary>
    public int FailureCount { get; set; }

    /// <summary>Whether another server is to be asked from now on, which the handler decides.</summary>
    public bool SkipServer { get; set; }
}

/// <summary>Asks time servers over UDP, one at a time.</summary>
public sealed class SNTPClient(IEnumerable<string> servers)
{
    const int DefaultTimeout = 5000;
    readonly List<RemoteSNTPServer> servers = [.. servers.Select(RemoteSNTPServer.Parse)];
    int busy;

    public IReadOnlyList<RemoteSNTPServer> Servers => servers;
    public bool IsValid => servers.Count > 0;
    public bool IsBusy => busy != 0;

    /// <summary>How long an answer is waited for, in milliseconds.</summary>
    public int Timeout
    {
        get;
        set => field = value < -1 ? DefaultTimeout : value;
    } = DefaultTimeout;
    public int VersionNumber { get; set; } = 3;
    public int FailureCount { get; private set; }

    /// <summary>Called after each query: on the main thread when it was started there, otherwise on another one.</summary>
    public event EventHandler<QueryServerCompletedEventArgs>? QueryServerCompleted;

    /// <summary>Begins a query and does not wait. False when one is running or there is no server.</summary>
    public bool QueryServerAsync()
    {
        if (!IsValid || Interlocked.Exchange(ref busy, 1) != 0)
            return false;
        var threads = ThreadingUtil.Instance;
        var answerOnMainThread = threads.IsMainThread;
#pragma warning disable RS0030 // A job can only be begun on the main thread, and the clock is asked from others too.
        threads.RunOnBackgroundThread(() =>
        {
            var result = QueryServer();
            if (answerOnMainThread)
                threads.RunOnEngineMainThread(() => Complete(result));
            else
                Complete(result);
        });
#pragma warning restore RS0030
        return true;
    }

    /// <summary>Asks the first server and waits for the answer. Failures are part of the result.</summary>
    public QueryServerCompletedEventArgs QueryServer()
    {
        var result = new QueryServerCompletedEventArgs();
        if (!IsValid)
        {
            result.ErrorData = new ErrorData("Client has no valid servers");
            return result;
        }
        try
        {
            if (Network.Condition == NetworkCondition.Down)
                throw new SocketException((int)SocketError.NetworkDown);
            using var connection = new UdpClient();
            connection.Connect(servers[0].HostNameOrAddress, servers[0].Port);
            connection.Client.SendTimeout = connection.Client.ReceiveTimeout = Timeout;
            var request = SNTPData.GetClientRequestPacket(VersionNumber);
            connection.Send(request.ToArray());
            System.Net.IPEndPoint? from = null;
            result.Data = new SNTPData(connection.Receive(ref from)) { DestinationDateTime = Clock.DeviceNow };
            result.Succeeded = result.Data.Answers(request);
            if (!result.Succeeded)
                result.ErrorData = new ErrorData("The response from the server was invalid.");
        }
        catch (Exception e)
        {
            result.ErrorData = new ErrorData(e);
        }
        result.FailureCount = FailureCount = result.Succeeded ? 0 : FailureCount + 1;
        return result;
    }

    /// <summary>The next query goes to the next server.</summary>
    public void SkipServer()
    {
        servers.Add(servers[0]);
        servers.RemoveAt(0);
        FailureCount = 0;
    }

    void Complete(QueryServerCompletedEventArgs result)
    {
        busy = 0;
        QueryServerCompleted?.Invoke(this, result);
        if (result.SkipServer)
            SkipServer();
    }
}
