/*
 * Covers reading, writing and merging JSON. Json.Parse throws a FormatException on bad text, while
 * Json.ParseObject logs an error and returns null, so tests of the latter subscribe to the log
 * first. Numbers read as ulong, long or double depending on sign, size and notation, and the
 * default writer shortens them, which is why an exact mode is tested separately. Merging builds a
 * new tree and leaves the lower one as it was.
 */
using System.Text;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public class JsonTests : CleanTest
{
    enum Lake
    {
        Halvik,
    }

    /// <summary>
    /// Whole numbers become ulong, or long when negative, and fall over to double one step past the
    /// range: 18446744073709551615 still fits, 18446744073709551616 does not. A point or an
    /// exponent makes a double even when the value is whole.
    /// </summary>
    [Theory]
    [InlineData("3", 3UL)]
    [InlineData("300", 300UL)]
    [InlineData("18446744073709551615", ulong.MaxValue)]
    [InlineData("18446744073709551616", 18446744073709551616.0)]
    [InlineData("-3", -3L)]
    [InlineData("-9223372036854775808", long.MinValue)]
    [InlineData("-9223372036854775809", -9223372036854775809.0)]
    [InlineData("2.0", 2.0)]
    [InlineData("-1e3", -1000.0)]
    [InlineData("NaN", double.NaN)]
    [InlineData("-Infinity", double.NegativeInfinity)]
    [InlineData("null", null)]
    [InlineData("true", true)]
    [InlineData("\"\\u263a\\/\\n\\\"ä\"", "☺/\n\"ä")]
    public void ReadsValues(string text, object? expected) => Assert.Equal(expected, Json.Parse(text));

    [Fact]
    public void KeepsTheOrderAndIgnoresWhatFollowsTheRoot()
    {
        // The repeated key "b" takes its last value but keeps its first position. Whatever follows
        // the closing brace is ignored.
        var root = Json.ParseObject(" { \"b\" : [ 1 , { } , [ ] ] , \"a\" : {\"x\":1} , \"b\" : 2 } \uFFFD\0}]")!;
        Assert.Equal("""{"b":2,"a":{"x":1}}""", root.ToJson());
    }

    /// <summary>
    /// "[1]" is valid JSON but fails here because the root must be an object. Each text must cause
    /// exactly one log line.
    /// </summary>
    [Theory]
    [InlineData("{\"a\":1,}")]
    [InlineData("{\"a\" 1}")]
    [InlineData("{\"a\":1")]
    [InlineData("{\"a\":\"text}")]
    [InlineData("{\"a\":\"text\\")]
    [InlineData("{\"a\":\"\\x\"}")]
    [InlineData("{\"a\":\"\\u12\"}")]
    [InlineData("{\"a\":1.2.3}")]
    [InlineData("{\"a\":-}")]
    [InlineData("{a:1}")]
    [InlineData("[1]")]
    [InlineData("nonsense")]
    public void MistakesAreLoggedAndGiveNothing(string text)
    {
        List<LogLine> logged = [];
        EngineLog.LineLoggedOnAnyThread += logged.Add;
        Assert.Null(Json.ParseObject(text));
        Assert.Equal(LogLevel.Error, Assert.Single(logged).Level);
    }

    [Fact]
    public void EndlessNestingFailsInBothDirections()
    {
        // Nesting this deep must end in an exception that can be caught, since a stack overflow
        // would end the process. The list that holds itself tests the same for writing.
        Assert.Throws<FormatException>(() => Json.Parse(new string('[', 1_000_000)));
        List<object?> loop = [];
        loop.Add(loop);
        Assert.Throws<InvalidOperationException>(() => loop.ToJson());
        Assert.Contains("line 3, column 3", Assert.Throws<FormatException>(() => Json.Parse("\n\n  ?")).Message);
    }

    [Fact]
    public void WritesTheExactForm()
    {
        var record = new ObjectDictionary
        {
            ["text"] = "say \"hi\"\t\\/\u0001\u007f\u00e9\u263a",
            ["numbers"] = new object[] { ulong.MaxValue, long.MinValue, (byte)7, 2.0, 0.1 + 0.2, 0.7f, 1.5m, 1e20, double.NaN },
            ["bytes"] = new byte[] { 1, 255 },
            ["others"] = new object?[] { Lake.Halvik, 'c', true, null, new SecureValue(5) },
            ["typed"] = new Dictionary<string, int> { ["x"] = 1 },
            ["empty"] = new ObjectDictionary(),
        };
        // The expected text is split over lines to be readable, so the breaks are removed, and "#"
        // stands for the two characters written raw. Doubles keep 15 digits: the sum becomes 0.3,
        // and 0.7f shows its widened value 0.699999988079071.
        Assert.Equal(
            """
            {"text":"say \"hi\"\t\\/\u0001#\u263a",
            "numbers":[18446744073709551615,-9223372036854775808,7,2,0.3,0.699999988079071,1.5,1E+20,NaN],
            "bytes":[1,255],"others":["Halvik","c",true,null,"5"],"typed":{"x":1},"empty":{}}
            """.Replace("\n", "").Replace("#", "\u007f\u00e9"),
            record.ToJson()
        );
        Assert.Equal(
            "{\n  \"a\": [\n    1\n  ],\n  \"b\": []\n}",
            new ObjectDictionary { ["a"] = new[] { 1 }, ["b"] = new int[0] }.ToJson(prettyPrint: true)
        );
        Assert.Equal("[2,4]", new[] { 1, 2 }.Select(n => n * 2).ToJson());
        // Keys that are not strings are refused, not converted.
        Assert.Throws<ArgumentException>(() => new Dictionary<int, int> { [1] = 1 }.ToJson());
    }

    [Fact]
    public void ExactNumbersKeepEveryDigitAndTheirKind()
    {
        // Exact mode writes 2.0 with its point, so it comes back as a double while 2UL comes back
        // as ulong.
        object[] numbers = [0.1 + 0.2, 2.0, 1e300, 2UL];
        Assert.Equal("[0.30000000000000004,2.0,1E+300,2]", Json.Write(numbers, exactNumbers: true));
        Assert.Equal(numbers, Json.Parse("[0.30000000000000004,2.0,1E+300,2]"));
        Assert.Throws<FormatException>(() => Json.Parse("[1] 2", nothingMayFollow: true));
    }

    /// <summary>
    /// Objects merge key by key, while lists are replaced whole. A clash of kinds voids the
    /// container that holds it and goes no higher: a clash at a.deep makes "a" null, and one at "a"
    /// makes the whole result null.
    /// </summary>
    [Theory]
    [InlineData("""{"a":{"x":1},"b":[1,2]}""", """{"a":{"y":2},"b":[3,4,5],"c":{}}""", """{"a":{"x":1,"y":2},"b":[3,4,5],"c":{}}""")]
    [InlineData("""{"a":{},"b":1,"c":[1]}""", """{"a":null,"b":"text","c":[null,{}]}""", """{"a":null,"b":"text","c":[null,{}]}""")]
    [InlineData("""{"a":{"deep":{}},"b":[1]}""", """{"a":{"deep":[1]},"b":[{}]}""", """{"a":null,"b":null}""")]
    [InlineData("""{"a":{}}""", """{"a":[1]}""", null)]
    [InlineData("""{"a":1}""", """{"a":[1]}""", null)]
    public void Merges(string under, string over, string? expected)
    {
        var below = Json.ParseObject(under)!;
        Assert.Equal(expected, Json.Merge(below, Json.ParseObject(over)!)?.ToJson());
        Assert.Equal(under, below.ToJson());
    }

    [Fact]
    public void MergeTellsWhichKindsDoNotFit()
    {
        List<string> logged = [];
        EngineLog.LineLoggedOnAnyThread += line => logged.Add(line.Text);
        Json.Merge(new() { ["a"] = "text" }, new() { ["a"] = new List<object?>() });
        Assert.Equal(["Cannot merge JSON values of incompatible collection types String and Array"], logged);
    }

    [Fact]
    public void LargeTextsSurviveTheRoundTrip()
    {
        var text = new StringBuilder("[");
        // The names repeat after 600 entries, giving many distinct keys that also recur. The ".5"
        // keeps the weights doubles whose written form equals the input.
        for (var i = 0; i < 3000; i++)
            text.Append($$"""{"id":{{i}},"name{{i % 600}}":"fish {{i}}","weight":{{i}}.5},""");
        // Overwrites the comma after the last entry with the closing bracket.
        text[^1] = ']';
        Assert.Equal(text.ToString(), Json.ParseArray(text.ToString())!.ToJson());
    }
}
