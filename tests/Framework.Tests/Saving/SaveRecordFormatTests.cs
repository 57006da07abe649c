/*
 * Checks that SaveRecordFormat turns named byte arrays into text and back in three encodings, and
 * which records it refuses. The tests write a record, sometimes alter its header or the expected
 * name, and read it again.
 */
using Vantor.Saving;

namespace Halvik.Tests.Saving;

public sealed class SaveRecordFormatTests : CleanTest
{
    /// <summary>
    /// Covers ordinary, empty and long, highly repetitive content.
    /// </summary>
    static readonly KeyValuePair<string, byte[]>[] Members = [new("First", [1, 2, 3]), new("Nothing", []), new("Zeros", new byte[5000])];

    [Theory, InlineData(SaveEncoding.Ascii85, "Mk01a"), InlineData(SaveEncoding.Base116, "Mk01b"), InlineData(SaveEncoding.Base64, "Mk016")]
    public void EveryEncodingGivesTheMembersBack(SaveEncoding encoding, string header)
    {
        var record = SaveRecordFormat.Write("Things", Members, encoding);
        Assert.StartsWith(header, record);
        Assert.Equal(ErrorCode.NoError, SaveRecordFormat.Read(record, "Things", out var read).Code);
        Assert.Equal(Members, read!);
        // An intact record is still refused under another name.
        Assert.Equal(ErrorCode.DeserializationError, SaveRecordFormat.Read(record, "OtherThings", out _).Code);
    }

    [Fact]
    public void RecordsFromBeforeTheFormatLetterAreRead()
    {
        var record = SaveRecordFormat.Write("Things", Members, SaveEncoding.Base116);
        // Swaps the five-character header for the older four-character one. Without a format
        // letter the body is taken as Base116, so the record must be written that way.
        Assert.Equal(ErrorCode.NoError, SaveRecordFormat.Read("Mk00" + record[5..], "Things", out var read).Code);
        Assert.Equal(Members, read!);
    }

    [Fact]
    public void ARecordThatUnpacksWithoutEndIsRefused()
    {
        // 65 << 20 is 68157440 zero bytes. Writing them succeeds; reading must stop at the
        // unpacked size.
        var record = SaveRecordFormat.Write("Things", [new("Trap", new byte[65 << 20])]);
        Assert.Equal(ErrorCode.DeserializationError, SaveRecordFormat.Read(record, "Things", out _).Code);
    }
}
