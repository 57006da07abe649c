using System.Security.Cryptography;
using Vantor.Util;

namespace Halvik.Tests;

public class PropertyListTests : CleanTest
{
    const string Header = "62706C6973743030";

    static string Written(object root)
    {
        var stream = new MemoryStream();
        PropertyListWriter.WriteObjectToStream(root, stream);
        return Convert.ToHexString(stream.ToArray());
    }

    static object? Read(string hex)
    {
        var data = Convert.FromHexString(hex);
        return new PropertyList(data, 0, data.Length).RootObject;
    }

    /// <summary>Builds a file of the given objects, with offsets and references of `size` bytes.</summary>
    static string FileOf(int size, params string[] objects)
    {
        var (body, table) = (Header, "");
        foreach (var one in objects)
        {
            table += (body.Length / 2).ToString("X" + 2 * size);
            body += one;
        }
        return body + table + $"000000000000{size:X2}{size:X2}{objects.Length:X16}{0:X16}{body.Length / 2:X16}";
    }

    [Fact]
    public void TheSmallestDictionary()
    {
        const string file =
            Header
            + "D10102"
            + "5161"
            + "09"
            + "080B0D"
            + "0000000000000101"
            + "0000000000000003"
            + "0000000000000000"
            + "000000000000000E";
        Assert.Equal(file, Written(new ObjectDictionary { ["a"] = true }));
        Assert.Equal("""{"a":true}""", Json.Write(Read(file)));
    }

    [Theory]
    [InlineData(5, "1005")]
    [InlineData((byte)255, "10FF")]
    [InlineData(256L, "110100")]
    [InlineData(65536, "1200010000")]
    [InlineData(4294967296, "130000000100000000")]
    [InlineData((sbyte)-1, "13FFFFFFFFFFFFFFFF")]
    [InlineData(0.5, "223F000000")]
    [InlineData(0.1, "233FB999999999999A")]
    [InlineData(0.1f, "223DCCCCCD")]
    [InlineData("abcdefghijklmno", "5F100F6162636465666768696A6B6C6D6E6F")]
    [InlineData("\u00e9", "6100E9")]
    public void PlainValues(object value, string hex) => Assert.Equal(FileOf(1, hex), Written(value));

    [Theory]
    [InlineData("10FF", 255L)]
    [InlineData("13FFFFFFFFFFFFFFFF", -1L)]
    [InlineData("1400000000000000000000000000000001", 0)]
    [InlineData("210001", 0)]
    [InlineData("8001", 0)]
    [InlineData("223F000000", 0.5f)]
    [InlineData("0F", null)]
    [InlineData("52C3A9", "\u00e9")]
    [InlineData("5F2001", "")]
    public void OddValues(string hex, object? expected) => Assert.Equal(expected, Read(FileOf(1, hex)));

    [Theory]
    [InlineData("330000000000000000", 0)]
    [InlineData("333F3A36E2EB1C432D", 0)]
    [InlineData("333F40624DD2F1A9FC", 1)]
    public void DatesHaveWholeMilliseconds(string hex, int milliseconds) =>
        Assert.Equal(PropertyList.Epoch.AddMilliseconds(milliseconds), Read(FileOf(1, hex)));

    [Fact]
    public void NearestDates()
    {
        var local = new DateTime(2020, 5, 1, 10, 0, 0, DateTimeKind.Local).AddTicks(1234567);
        var nearest = PropertyList.NearestPListDateTime(local);
        Assert.Equal((new DateTime(2020, 5, 1, 10, 0, 0, 123), DateTimeKind.Utc), (nearest, nearest.Kind));
        Assert.Equal(DateTime.MaxValue, PropertyList.NearestPListDateTime(DateTime.MaxValue));
        Assert.Equal(DateTime.MinValue, PropertyList.NearestPListDateTime(DateTime.MinValue));
        Assert.Equal(default(DateTime), Read(FileOf(1, "30")));
    }

    [Fact]
    public void EqualValuesAreWrittenOnce()
    {
        Assert.Equal(FileOf(1, "A3010101", "1001"), Written(new[] { 1L, 1L, 1L }));
        Assert.Equal(FileOf(1, "A20102", "1001", "1001"), Written(new object[] { 1, 1L }));
        var (list, dictionary) = (new List<object?> { null }, new ObjectDictionary());
        Assert.Equal(FileOf(1, "A20101", "A102", "00"), Written(new[] { list, list }));
        Assert.Equal(FileOf(1, "A20102", "D0", "D0"), Written(new[] { dictionary, dictionary }));
    }

    [Fact]
    public void LargeTreesSurviveTheRoundTrip()
    {
        var tree = new ObjectDictionary();
        for (var i = 0; i < 40; i++)
            tree.CreateChildDictionary("lake" + i).Add("fish", Enumerable.Range(i * 10, 20).Select(n => (object?)(long)n).ToList());
        Assert.Equal(tree.ToJson(), Json.Write(Read(Written(tree))));
    }

    [Fact]
    public void CollectionsOfOtherWriters()
    {
        Assert.Equal("[1]", Json.Write(Read(FileOf(3, "C1000001", "1001"))));
        Assert.Equal("""{"a":3}""", Json.Write(Read(FileOf(1, "D3010202030405", "1009", "5161", "1001", "1002", "1003"))));
        var loop = (List<object?>)Read(FileOf(1, "A100"))!;
        Assert.Same(loop, loop[0]);
    }

    [Theory]
    [InlineData("")]
    [InlineData("62706C6973743031")]
    public void OtherFormatsAreRefused(string hex) =>
        Assert.Equal("Unsupported File Format", Assert.Throws<InvalidDataException>(() => Read(hex)).Message);

    [Fact]
    public void WrongDataFailsWithoutTakingMemory()
    {
        string[] wrong =
        [
            Header,
            FileOf(1, "A101"),
            FileOf(1, "5F1028"),
            FileOf(1, "4F127FFFFFFF"),
            FileOf(1, "AF127FFFFFFF"),
            FileOf(1, "DF13FFFFFFFFFFFFFFFF"),
            FileOf(1, "337FF8000000000000"),
            FileOf(1, "3342FFFFFFFFFFFFFF"),
            FileOf(1, "00")[..^52] + "0101" + "000000007FFFFFFF" + "0000000000000000" + "0000000000000009",
            FileOf(1, "00")[..^52] + "0001" + "000000007FFFFFFF" + "0000000000000000" + "0000000000000009",
            FileOf(1, "00")[..^52] + "0101" + "0000000080000000" + "0000000000000000" + "0000000000000009",
            FileOf(1, "00")[..^52] + "0101" + "0000000000000001" + "0000000000000000" + "FFFFFFFFFFFFFFF0",
            FileOf(2, [.. Enumerable.Range(1, 2000).Select(i => $"A1{i:X4}"), "00"]),
        ];
        foreach (var file in wrong)
            Assert.Throws<InvalidDataException>(() => Read(file));

        // Many objects that all lie in the same bytes would grow with the square of the file.
        var list = "AF120000C350" + string.Concat(Enumerable.Range(0, 50_000).Select(i => $"{i:X4}"));
        var same = Header + list + string.Concat(Enumerable.Repeat("00000008", 50_000));
        Assert.Throws<InvalidDataException>(() => Read(same + $"0000000000000402{50_000:X16}{0:X16}{(Header + list).Length / 2:X16}"));
    }

    [Fact]
    public void DamagedFilesNeverBreakTheReader()
    {
        var sound = Convert.FromHexString(
            Written(
                new ObjectDictionary
                {
                    ["text"] = "halvik",
                    ["list"] = new object[]
                    {
                        1,
                        2.5,
                        new byte[20],
                        PropertyList.Epoch,
                        "\u263a",
                        new ObjectDictionary { ["deep"] = true },
                    },
                }
            )
        );
        var random = new Random(4);
        for (var i = 0; i < 5000; i++)
        {
            byte[] damaged = [.. sound];
            for (var changes = random.Next(1, 4); changes > 0; changes--)
                damaged[random.Next(8, damaged.Length)] = (byte)random.Next(256);
            try
            {
                _ = new PropertyList(damaged, 0, random.Next(10) == 0 ? random.Next(damaged.Length) : damaged.Length);
            }
            catch (InvalidDataException) { }
        }
    }

    [Fact]
    public void WhatCannotBeWritten()
    {
        Assert.Equal(
            "Cannot encode object \"x\" of unknown type: System.Char",
            Assert.Throws<InvalidDataException>(() => Written('x')).Message
        );
        Assert.Throws<InvalidDataException>(() => Written(new Dictionary<string, int> { ["a"] = 1 }));
        var loop = new ObjectDictionary();
        loop["list"] = new[] { loop, loop };
        Assert.Throws<InvalidOperationException>(() => Written(loop));
    }

    [Fact]
    public void KeyedFiles()
    {
        var plain = Convert.FromHexString(Written(new ObjectDictionary { ["a"] = 1 }));
        var locked = EncryptionUtil.EncryptData(GZipUtil.Compress(plain), "key", PaddingMode.Zeros)!;
        var path = Path.GetTempFileName();
        File.WriteAllBytes(path, locked);
        var fromFile = new PropertyList(path, "key");
        File.Delete(path);
        Assert.Equal("""{"a":1}""", Json.Write(fromFile.RootObject));
        Assert.Equal("""{"a":1}""", Json.Write(new PropertyList(plain, "key").RootObject));
        Assert.Equal("""{"a":1}""", Json.Write(new PropertyList(plain, null).RootObject));
        Assert.Equal("""{"a":1}""", Json.Write(new PropertyList(new MemoryStream(plain)).RootObject));
        Assert.Throws<InvalidDataException>(() => new PropertyList(locked, "other"));
    }
}
