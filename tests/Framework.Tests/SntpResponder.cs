/*
 * Answers SNTP requests over UDP on the loopback address, so that client tests need no network.
 * The constructor starts a background thread running Serve, which builds a 48-byte answer per
 * request and passes it through spoil before sending. Dispose closes the socket, which ends the
 * waiting thread.
 */
using System.Buffers.Binary;
using System.Net;
using System.Net.Sockets;

namespace Halvik.Tests;

/// <summary>A time server on this machine whose clock is ahead by a number of seconds. `spoil` may change each answer.</summary>
sealed class SntpResponder : IDisposable
{
    /// <summary>
    /// Port 0 lets the system pick a free port; Address reads back which one.
    /// </summary>
    readonly UdpClient socket = new(new IPEndPoint(IPAddress.Loopback, 0));

    public SntpResponder(Func<DateTime> now, Func<byte[], byte[]>? spoil = null)
    {
        new Thread(() => Serve(now, spoil ?? (answer => answer))) { IsBackground = true }.Start();
    }

    public string Address => $"127.0.0.1:{((IPEndPoint)socket.Client.LocalEndPoint!).Port}";

    void Serve(Func<DateTime> now, Func<byte[], byte[]> spoil)
    {
        try
        {
            for (var i = 0; i < 100; i++)
            {
                IPEndPoint? client = null;
                var request = socket.Receive(ref client);
                // A request shorter than a full header ends the service, not just this round.
                if (request.Length < 48)
                    return;
                var answer = new byte[48];
                // Version 3 and mode 4, a server's answer, with no leap warning.
                answer[0] = 3 << 3 | 4;
                answer[1] = 1;
                // Returns the client's transmit time as the originate time, by which the client
                // recognises the answer to its own request.
                request.AsSpan(40, 8).CopyTo(answer.AsSpan(24));
                WriteTime(answer.AsSpan(32), now());
                WriteTime(answer.AsSpan(40), now());
                socket.Send(spoil(answer), client);
            }
        }
        catch (Exception e) when (e is SocketException or ObjectDisposedException)
        {
            // The server was disposed while it waited.
        }
    }

    static void WriteTime(Span<byte> place, DateTime time)
    {
        // NTP time is seconds since 1900 with 32 bits of fraction, so multiplying by 2^32 puts
        // half a second at 0x80000000 in the low half.
        var seconds = (time - new DateTime(1900, 1, 1, 0, 0, 0, DateTimeKind.Utc)).TotalSeconds;
        BinaryPrimitives.WriteUInt64BigEndian(place, (ulong)(seconds * (1L << 32)));
    }

    public void Dispose() => socket.Dispose();
}
