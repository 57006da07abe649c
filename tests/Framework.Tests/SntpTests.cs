/*
 * Checks SNTP from packet to polling plan: SNTPData decodes times and source, SNTPClient queries
 * servers, and NtpSchedule chooses the next delay. Packet and Answer build data by hand for the
 * calculations, while the client tests talk to a local SntpResponder. WrongAnswers supplies the
 * ways to spoil its replies.
 */
using System.Buffers.Binary;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public class SntpTests : CleanTest
{
    /// <summary>
    /// Seconds count from 4e9 after 1900, which still fits the 32-bit field for small arguments.
    /// The times go to bytes 24, 32 and 40.
    /// </summary>
    static byte[] Packet(double originate, double receive, double transmit)
    {
        var packet = new byte[48];
        (packet[0], packet[1]) = (3 << 3 | 4, 1);
        foreach (var (at, seconds) in new[] { (24, originate), (32, receive), (40, transmit) })
            BinaryPrimitives.WriteUInt64BigEndian(packet.AsSpan(at), (ulong)((4e9 + seconds) * (1L << 32)));
        return packet;
    }

    /// <summary>
    /// Leaves at 0, is received and sent at offset, and arrives at 0 again, so the clock offset is
    /// exactly the argument and the delay is zero.
    /// </summary>
    static QueryServerCompletedEventArgs Answer(double offset, byte stratum = 1)
    {
        var packet = Packet(0, offset, offset);
        packet[1] = stratum;
        var data = new SNTPData(packet);
        data.DestinationDateTime = data.OriginateDateTime;
        return new() { Succeeded = true, Data = data };
    }

    [Fact]
    public void Offset_and_delay_follow_from_the_four_times()
    {
        // The four times are 10, 10.6, 10.601 and 10.201. The offset is (0.6 + 0.4) / 2 = 0.5; the
        // delay is 0.201 less the server's 0.001, so 0.2.
        var data = new SNTPData(Packet(10, 10.6, 10.601));
        data.DestinationDateTime = data.OriginateDateTime.AddSeconds(.201);
        Assert.Equal(.5, data.LocalClockOffset, 6);
        Assert.Equal(.2, data.RoundTripDelay, 6);
    }

    [Fact]
    public void Times_survive_the_packet_and_the_run_over_of_2036()
    {
        // The 32-bit seconds run over in February 2036, so 2040 is stored as a small number and
        // must not come back as a date near 1900. A microsecond is allowed for rounding the
        // fraction.
        foreach (
            var time in new[]
            {
                new DateTime(2026, 12, 26, 10, 0, 0, 250, DateTimeKind.Utc),
                new DateTime(2040, 1, 2, 3, 4, 5, DateTimeKind.Utc),
            }
        )
            Assert.Equal(time, new SNTPData(new byte[48]) { TransmitDateTime = time }.TransmitDateTime, TimeSpan.FromMicroseconds(1));
    }

    [Fact]
    public void The_source_of_the_time_is_told()
    {
        var packet = new byte[48];
        (packet[0], packet[1]) = (3 << 3 | 4, 1);
        "GPS"u8.CopyTo(packet.AsSpan(12));
        // At stratum 1 the four bytes are a text code: a known one is spelled out, an unknown one
        // is given as it is.
        Assert.Equal("Global Positioning Service", new SNTPData(packet).ReferenceIdentifier);
        "ABCD"u8.CopyTo(packet.AsSpan(12));
        Assert.Equal("ABCD", new SNTPData(packet).ReferenceIdentifier);
        // From a secondary server of version 3 the same bytes are an IPv4 address, "A" being 65.
        packet[1] = 2;
        Assert.Equal("65.66.67.68", new SNTPData(packet).ReferenceIdentifier);
        Assert.Equal("2, Secondary reference (via NTP or SNTP)", new SNTPData(packet).StratumText);
        // With version 4 the same field yields no identifier at stratum 2.
        packet[0] = 4 << 3 | 4;
        Assert.Null(new SNTPData(packet).ReferenceIdentifier);
    }

    public static TheoryData<string, Func<byte[], byte[]>> WrongAnswers =>
        new()
        {
            {
                "The response from the server was invalid.",
                answer =>
                {
                    // Mode 5 is a broadcast, not a server's reply to a request.
                    answer[0] = 3 << 3 | 5;
                    return answer;
                }
            },
            {
                "The response from the server was invalid.",
                answer =>
                {
                    // Stratum 0 marks an unspecified or invalid source.
                    answer[1] = 0;
                    return answer;
                }
            },
            {
                "The response from the server was invalid.",
                answer =>
                {
                    // Both leap bits set mean that the server's clock is not synchronised.
                    answer[0] |= 3 << 6;
                    return answer;
                }
            },
            {
                "The response from the server was invalid.",
                answer =>
                {
                    // Erases the transmit time, without which there is no time to use.
                    answer.AsSpan(40).Clear();
                    return answer;
                }
            },
            {
                "The response from the server was invalid.",
                answer =>
                {
                    // Byte 30 belongs to the echoed originate time, so the answer no longer
                    // matches the request.
                    answer[30]++;
                    return answer;
                }
            },
            { "Byte array must have a length between 48 and 68.", answer => answer[..20] },
            { "Byte array must have a length between 48 and 68.", _ => new byte[2000] },
        };

    /// <summary>
    /// The rows hold delegates, which cannot be serialized for test discovery, so they are
    /// enumerated only when the test runs.
    /// </summary>
    [Theory]
    [MemberData(nameof(WrongAnswers), DisableDiscoveryEnumeration = true)]
    public void Answers_that_are_no_time_are_failures(string error, Func<byte[], byte[]> spoil)
    {
        using var server = new SntpResponder(() => Clock.DeviceNow, spoil);
        var client = new SNTPClient([server.Address]);
        // Failures add up over queries of one client: 1 here, 2 after the next.
        Assert.Equal(1, client.QueryServer().FailureCount);
        var result = client.QueryServer();
        Assert.False(result.Succeeded);
        Assert.Equal(2, result.FailureCount);
        Assert.StartsWith(error, result.ErrorData.ErrorText);
    }

    [Fact]
    public void A_client_without_servers_or_with_a_query_running_refuses()
    {
        Assert.False(new SNTPClient([]).QueryServerAsync());
        using var server = new SntpResponder(
            () => Clock.DeviceNow,
            answer =>
            {
                // Holds back the answer so that the second query below still finds the first one
                // running.
                Thread.Sleep(50);
                return answer;
            }
        );
        var client = new SNTPClient([server.Address, "other:99"]);
        QueryServerCompletedEventArgs? told = null;
        client.QueryServerCompleted += (_, result) =>
        {
            told = result;
            // Tells the client to leave this server, so "other:99" is first in the list
            // afterwards.
            result.SkipServer = true;
        };
        Assert.True(client.QueryServerAsync());
        Assert.False(client.QueryServerAsync());
        // Keeps stepping the world while it waits, and gives up after 500 rounds of at least 5 ms.
        for (var i = 0; i < 500 && told == null; i++)
        {
            Thread.Sleep(5);
            World.Step();
        }
        Assert.True(told!.Succeeded);
        Assert.False(client.IsBusy);
        Assert.Equal("other:99", client.Servers[0].ToString());
    }

    [Fact]
    public void Failures_wait_longer_and_longer_until_another_server_is_asked()
    {
        var schedule = new NtpSchedule();
        // Evaluated lazily, in order, while the assertion compares. From the second failure on,
        // the delay doubles: 180, 360, and so on to 2880.
        var delays = Enumerable.Range(1, 6).Select(count => schedule.NextDelay(new() { FailureCount = count }));
        Assert.Equal([120, 180, 360, 720, 1440, 2880], delays);
        // The seventh failure sets SkipServer and drops the wait to 60 seconds, so the next server
        // is asked soon.
        var last = new QueryServerCompletedEventArgs { FailureCount = 7 };
        Assert.Equal(60, schedule.NextDelay(last));
        Assert.True(last.SkipServer);
    }

    [Theory]
    [InlineData(1, .14, 720)]
    [InlineData(1, .9, 360)]
    [InlineData(2, .14, 360)]
    [InlineData(2, .9, 180)]
    [InlineData(5, .14, 180)]
    [InlineData(5, .9, 60)]
    public void Good_answers_that_agree_are_asked_for_less_often(byte stratum, double lastOffset, float delay)
    {
        var schedule = new NtpSchedule();
        // The first four answers get the basic delay of their stratum, even though they agree. The
        // fifth decides: .14 fits the others and lengthens the delay, at stratum 1 from 360 to
        // 720, while .9 leaves it at the basic value.
        foreach (var offset in new[] { .1, .15, .12, .11 })
            Assert.Equal(
                stratum switch
                {
                    1 => 360,
                    2 => 180,
                    _ => 60,
                },
                schedule.NextDelay(Answer(offset, stratum))
            );
        Assert.Equal(delay, schedule.NextDelay(Answer(lastOffset, stratum)));
    }
}
