/*
 * Pins down how ObjectDictionary, and the same lookups on other dictionaries, turn a stored value
 * into the type a caller asks for. The conversion theories go through Read, which stores one value
 * and reads it back with a fallback, so an expected value equal to the fallback means that the
 * conversion was refused. The later facts cover dates, lists, nested dictionaries, trimming to the
 * newest keys, and comparison. The culture and date tests also touch static state: they set the
 * current culture and listen to the engine log.
 */
using System.Globalization;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public class DictionaryTests : CleanTest
{
    enum Award
    {
        Basic = 1,
        Premium = 2,
    }

    [Flags]
    enum Weather
    {
        Sun = 1,
        Wind = 2,
    }

    /// <summary>
    /// The fallback's type picks the conversion: -1 asks for int, -1.0 for double and 0f for float.
    /// </summary>
    static T? Read<T>(object? stored, T? fallback) => new ObjectDictionary { ["x"] = stored }.Get("x", fallback);

    /// <summary>
    /// Halves go to the even neighbour, so 7.5 gives 8 but 6.5 gives 6. Values outside the int
    /// range give the fallback instead of wrapping: 4294967296 is 2^32 and would otherwise become
    /// 0. Text may have spaces around it but must be a plain integer, which rules out "12.0" and
    /// "1,000".
    /// </summary>
    [Theory]
    [InlineData(7L, 7)]
    [InlineData(7.5, 8)]
    [InlineData(6.5, 6)]
    [InlineData(-2.5f, -2)]
    [InlineData(double.NaN, -1)]
    [InlineData(4294967296L, -1)]
    [InlineData(ulong.MaxValue, -1)]
    [InlineData("12", 12)]
    [InlineData(" -4 ", -4)]
    [InlineData("12.0", -1)]
    [InlineData("1,000", -1)]
    [InlineData(true, 1)]
    [InlineData('A', 65)]
    [InlineData(Award.Premium, 2)]
    [InlineData(null, -1)]
    public void WholeNumbers(object? stored, int expected) => Assert.Equal(expected, Read(stored, -1));

    /// <summary>
    /// Text for a double may hold group separators and an exponent: "1,000.5e1" is 1000.5 times 10,
    /// so 10005. Text too large for a double gives the fallback, not infinity, though the infinity
    /// sign itself is accepted. A character is refused here, while WholeNumbers accepts one as its
    /// code.
    /// </summary>
    [Theory]
    [InlineData(5UL, 5)]
    [InlineData("1.5", 1.5)]
    [InlineData("1,000.5e1", 10005)]
    [InlineData("1e400", -1)]
    [InlineData("∞", double.PositiveInfinity)]
    [InlineData('5', -1)]
    [InlineData(true, 1)]
    public void Reals(object? stored, double expected) => Assert.Equal(expected, Read(stored, -1.0));

    [Fact]
    public void NumbersInTextFollowTheCulture()
    {
        var before = CultureInfo.CurrentCulture;
        CultureInfo.CurrentCulture = CultureInfo.GetCultureInfo("de-DE");
        var german = Read("1.5", 0f);
        // The culture is put back before the asserts, so a failed assert does not leave German
        // rules to later code.
        CultureInfo.CurrentCulture = before;
        // In German the point separates groups of digits, so "1.5" reads as 15.
        Assert.Equal(15, german);
        // A stored double too large for float becomes infinity, but the same number as text is
        // refused and gives the fallback 0.
        Assert.Equal(float.PositiveInfinity, Read(1e300, 0f));
        Assert.Equal(0, Read("1e300", 0f));
    }

    [Theory]
    [InlineData("true", true)]
    [InlineData(" False ", false)]
    [InlineData(0, false)]
    [InlineData(2.5, true)]
    [InlineData("yes", null)]
    [InlineData('1', null)]
    public void Flags(object stored, bool? expected)
    {
        // Reading with both fallbacks tells a real conversion from a refusal. A null expectation
        // means refused, so the result must follow the fallback both times; with one fallback,
        // "yes" could pass by chance.
        Assert.Equal(expected ?? true, Read(stored, true));
        Assert.Equal(expected ?? false, Read(stored, false));
    }

    /// <summary>
    /// default(Award) is 0, which no member has, so it marks a refusal. Names are case-sensitive,
    /// and whole numbers are taken even without a matching member, as with 9. 4294967297 is 2^32 +
    /// 1 and would turn into Basic if it were cut to 32 bits.
    /// </summary>
    [Theory]
    [InlineData("Basic", Award.Basic)]
    [InlineData(" Premium ", Award.Premium)]
    [InlineData("basic", default(Award))]
    [InlineData("1", Award.Basic)]
    [InlineData(1UL, Award.Basic)]
    [InlineData(9L, (Award)9)]
    [InlineData(1.0, default(Award))]
    [InlineData(4294967297L, default(Award))]
    [InlineData(DayOfWeek.Monday, Award.Basic)]
    public void Members(object stored, object expected) => Assert.Equal(expected, Read(stored, default(Award)));

    [Fact]
    public void TextsAndObjects()
    {
        Assert.Equal("none", new ObjectDictionary().Get("x", "none"));
        // A stored null is returned as null for a string; the fallback is for the missing key
        // above.
        Assert.Null(Read(null, "none"));
        Assert.Equal("5", Read(5L, "none"));
        // The sum is 0.30000000000000004 as a double, so the text form drops the last digits.
        Assert.Equal("0.3", Read(0.1 + 0.2, "none"));
        Assert.Equal("Basic", Read(Award.Basic, "none"));
        Assert.Equal("none", Read(new ObjectDictionary(), "none"));

        var child = new ObjectDictionary();
        Assert.Same(child, Read(child, new ObjectDictionary()));
        Assert.Null(Read<ObjectDictionary>("text", null));
        Assert.Equal(Weather.Sun | Weather.Wind, Read("Sun, Wind", default(Weather)));
        Assert.Equal(3, Read<int?>(3UL, null));
    }

    [Fact]
    public void OtherDictionariesAndRunTimeKinds()
    {
        var byDay = new Dictionary<DayOfWeek, string> { [DayOfWeek.Monday] = "12" };
        Assert.Equal(12, byDay.Get(DayOfWeek.Monday, 0));
        Assert.Equal(3, byDay.Get(DayOfWeek.Friday, 3));

        var dict = new ObjectDictionary
        {
            ["n"] = 5UL,
            ["day"] = "Monday",
            ["null"] = null,
        };
        Assert.Equal(5L, dict.Get(typeof(long), "n", 0L));
        // With a type given at run time, "Monday" is not parsed into an enum, and TryGetValue
        // refuses it below as well. The generic Get does accept member names, as Members shows.
        Assert.Null(dict.Get(typeof(DayOfWeek), "day", null));
        Assert.True(dict.TryGetValue("n", out int n) && n == 5);
        Assert.False(dict.TryGetValue("day", out DayOfWeek _));
        // A stored null fails for int, which cannot hold it, but succeeds for string.
        Assert.False(dict.TryGetValue("null", out int _));
        Assert.True(dict.TryGetValue("null", out string? nothing) && nothing == null);
        Assert.True(dict.VerifyExistsNotNull("n", "day"));
        Assert.False(dict.VerifyExistsNotNull("n", "null"));
        // The call works on a null dictionary and gives false, even with no keys to check.
        Assert.False(((ObjectDictionary?)null).VerifyExistsNotNull());
    }

    [Fact]
    public void Dates()
    {
        List<string> logged = [];
        EngineLog.LineLoggedOnAnyThread += line => logged.Add(line.Text);
        var dict = new ObjectDictionary
        {
            ["utc"] = "2026-05-01T10:00:00Z",
            ["plain"] = "2026-05-01",
            ["bad"] = "abc",
            ["null"] = null,
        };
        // The two limits serve as distinct markers: the first comes back for a null or missing
        // value, the second for text that is no date.
        DateTime Get(string key) => dict.GetDateTime(key, DateTime.MinValue, DateTime.MaxValue);

        // DateTime equality ignores the kind, so the kind is compared separately.
        Assert.Equal((new DateTime(2026, 5, 1, 10, 0, 0), DateTimeKind.Utc), (Get("utc"), Get("utc").Kind));
        Assert.Equal(DateTimeKind.Unspecified, Get("plain").Kind);
        Assert.Equal(DateTime.MaxValue, Get("bad"));
        Assert.Equal(DateTime.MinValue, Get("null"));
        Assert.Equal(DateTime.MinValue, Get("absent"));
        // The unreadable text is logged, while the null and the missing key stay silent.
        Assert.Equal(["abc is not a valid date"], logged);
    }

    [Fact]
    public void Lists()
    {
        List<object?> stored = [1, 2];
        var dict = new ObjectDictionary
        {
            ["list"] = stored,
            ["text"] = "a,b,,c",
            ["empty"] = "",
            ["null"] = null,
            ["array"] = new[] { 1, 2 },
            ["dict"] = new ObjectDictionary(),
        };
        Assert.Same(stored, dict.GetList("list"));
        // Empty pieces between separators are kept. Without a separator the whole text becomes a
        // single item.
        Assert.Equal(["a", "b", "", "c"], dict.GetList("text", ','));
        Assert.Equal(["a,b,,c"], dict.GetList("text"));
        Assert.Equal([""], dict.GetList("empty", ','));
        // A stored null gives a list holding one null, whereas a missing key gives no list at all.
        Assert.Equal([null], dict.GetList("null"));
        Assert.Equal([1, 2], dict.GetList("array"));
        Assert.Same(dict["dict"], Assert.Single(dict.GetList("dict")!));
        Assert.Null(dict.GetList("absent"));
    }

    [Fact]
    public void Trees()
    {
        var dict = new ObjectDictionary { ["n"] = 5 };
        // Asking for a missing path returns a dictionary that is not attached to the tree, so what
        // is written to it is lost and the keys stay as they were.
        dict.GetChildDictionary("a", "b")["lost"] = 1;
        Assert.Equal(["n"], dict.Keys);
        Assert.Same(dict, dict.GetChildDictionary());

        // Creating the path does attach it, and replaces the number 5 that stood in the way under
        // "n".
        dict.CreateChildDictionary("n", "b")["kept"] = 1;
        Assert.Equal(1, dict.GetChildDictionary("n", "b")["kept"]);

        dict["list"] = new[] { new ObjectDictionary { ["deep"] = 1 } };
        // The copy is deep, even through an array: changing "deep" in the copy leaves 1 in the
        // source.
        var copy = dict.Clone();
        ((ObjectDictionary)copy.GetList("list")![0]!)["deep"] = 2;
        Assert.Equal("""{"n":{"b":{"kept":1}},"list":[{"deep":1}]}""", dict.ToJson());

        // Later dictionaries win, so "x" ends as 2; the null one is skipped and the receiver stays
        // unchanged.
        var merged = dict.MergeDictionary(new() { ["n"] = 1, ["x"] = 1 }, null, new() { ["x"] = 2 });
        Assert.Equal((1, 2), (merged["n"], merged["x"]));
        Assert.False(dict.ContainsKey("x"));
    }

    [Fact]
    public void TheNewestEntriesStay()
    {
        var dict = new ObjectDictionary();
        // Setting a key again moves it to the end: a, b, c becomes b, c, a. Adding d makes four,
        // so b, now the oldest, drops out.
        foreach (var key in "abcad")
            dict.SetNewest($"{key}", null, most: 3);
        Assert.Equal(["c", "a", "d"], dict.Keys);
    }

    [Fact]
    public void EqualityAndHashIgnoreTheOrder()
    {
        var one = new ObjectDictionary { ["a"] = 1, ["b"] = null };
        var two = new ObjectDictionary { ["b"] = null, ["a"] = 1 };
        Assert.True(one.DictionaryEquals(two));
        Assert.Equal(one.DeepHashCode(), two.DeepHashCode());
        // Values are compared with their type, so int 1 and long 1 differ.
        two["a"] = 1L;
        Assert.False(one.DictionaryEquals(two));
        Assert.False(one.DictionaryEquals(null));
    }
}
