using Vantor.Util;
using static Vantor.Util.Timestamp.TimestampType;

namespace Halvik.Tests;

public class TimestampTests : CleanTest
{
    [Fact]
    public void Conversion()
    {
        Assert.Equal(
            new Timestamp(1_005_000, 7_000, ServerTime),
            new Timestamp(7_000, ElapsedRealtime).Convert(2_000, 1_000_000, ServerTime)
        );
        Assert.Equal(new Timestamp(7_000, 3_000, TimeSinceNow), new Timestamp(3_000, ElapsedRealtime).Convert(10_000, 0, TimeSinceNow));
        var server = new Timestamp(5, ServerTime);
        Assert.Equal(server, server.Convert(1, 2, TimeSinceNow));
        Assert.Equal("Timestamp: 5 - ServerTime", server.ToString());
        Assert.NotEqual(new Timestamp(5, 1, ServerTime), server);
    }
}
