using Vantor.Util;

namespace Halvik.Tests;

public class WireStreamTests : CleanTest
{
    static string Written(Action<ExtendedDataOutputStream> write, int maxSegmentLength = 0)
    {
        var target = new MemoryStream();
        using (var output = new ExtendedDataOutputStream(target, maxSegmentLength))
            write(output);
        return Convert.ToHexString(target.ToArray());
    }

    static ExtendedDataInputStream Reader(string hex) => new(Convert.FromHexString(hex));

    [Fact]
    public void NumbersAndTexts()
    {
        var hex = Written(output =>
        {
            output.WriteByte(-1);
            output.WriteShort(-2);
            output.WriteInt(-3);
            output.WriteUnsignedInt(uint.MaxValue);
            output.WriteLong(-4);
            output.WriteUnsignedLong(5);
            output.WriteUTF("");
            output.WriteUTF("\u00e9\0\U0001F41F");
        });
        Assert.Equal(
            "FF" + "FFFE" + "FFFFFFFD" + "FFFFFFFF" + "FFFFFFFFFFFFFFFC" + "0000000000000005" + "0000" + "0007C3A900F09F909F",
            hex
        );
        var input = Reader(hex);
        Assert.Equal(
            (255, (short)-2, -3, 4294967295L),
            (input.ReadUnsignedByte(), input.ReadShort(), input.ReadInt(), input.ReadUnsignedInt())
        );
        Assert.Equal((-4L, 5UL, "", "\u00e9\0\U0001F41F"), (input.ReadLong(), input.ReadUnsignedLong(), input.ReadUTF(), input.ReadUTF()));
        Assert.Throws<ArgumentException>(() => Written(output => output.WriteUTF(new string('\u00e9', 40000))));
    }

    [Fact]
    public void Timestamps()
    {
        Assert.Equal("0000000102", Written(output => output.WriteTimestamp(new Timestamp(1500, Timestamp.TimestampType.WallClockTime))));
        Assert.Equal(new Timestamp(1000, Timestamp.TimestampType.WallClockTime), Reader("0000000102").ReadTimestamp());
        Assert.Equal(4294967295000, Reader("FFFFFFFF01").ReadTimestamp().TimestampMillis);
        Assert.Equal(default, Reader("0000000107").ReadTimestamp());
    }

    [Fact]
    public void DataThatEndsTooEarlyIsAnError()
    {
        Assert.Throws<EndOfStreamException>(() => Reader("010203").ReadInt());
        Assert.Throws<EndOfStreamException>(() => Reader("000541").ReadUTF());
        Assert.Throws<EndOfStreamException>(() => Reader("01").ReadFully(new byte[2]));
        Assert.Equal([1, 2], Reader("0102").ReadBytes(int.MaxValue));
    }

    [Fact]
    public void ASegmentErrorLeavesTheStreamBehindTheSegment()
    {
        static string Error(Action act) => Assert.Throws<SegmentException>(act).Message;

        var input = Reader("0102030405" + "AA");
        input.BeginSegment(3);
        Assert.Equal("A segment has already been set.", Error(() => input.BeginSegment(1)));
        Assert.Equal("The end of the segment has been overflowed.", Error(() => input.ReadInt()));
        Assert.Equal("No segment has been set.", Error(input.EndSegment));
        input.BeginSegment(2);
        Assert.Equal(4, input.ReadByte());
        Assert.Equal(1, input.GetSegmentLengthRemaining());
        Assert.Equal("End of segment had not been reached. Skipped to end.", Error(input.EndSegment));
        Assert.Equal(-1, input.GetSegmentLengthRemaining());
        Assert.Equal(0xAA, input.ReadByte());
        Assert.Equal("No segment has been set.", Error(input.SkipToEndOfSegment));

        input = Reader("01020304");
        input.BeginSegment(3);
        input.SkipToEndOfSegment();
        input.EndSegment();
        Assert.Equal(4, input.ReadByte());
    }

    [Fact]
    public void SegmentLengthsFromOutsideMayLie()
    {
        var input = Reader("01");
        input.BeginSegment(int.MaxValue);
        Assert.Throws<SegmentException>(input.EndSegment);
        input.BeginSegment(-5);
        Assert.Throws<SegmentException>(() => input.ReadByte());
    }

    [Fact]
    public void AWrittenSegmentFollowsItsLength()
    {
        Assert.Equal(
            "00000003" + "010002",
            Written(output =>
            {
                output.BeginSegment();
                output.WriteByte(1);
                output.WriteShort(2);
                output.EndSegment();
                output.WriteInt(output.GetSegmentLength());
                output.WriteSegment();
            })
        );
        Assert.Equal(
            "The max length of the segment has been exceeded.",
            Assert
                .Throws<SegmentException>(() =>
                    Written(
                        output =>
                        {
                            output.BeginSegment();
                            output.WriteLong(1);
                            output.WriteInt(1);
                        },
                        maxSegmentLength: 10
                    )
                )
                .Message
        );
    }
}
