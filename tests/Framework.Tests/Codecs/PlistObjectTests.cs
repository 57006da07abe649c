/*
 * Checks how objects become property lists and return from them. Bytes serializes a value to
 * memory, and the tests read it back either as a plain tree, to see what was stored, or as the
 * object itself. Trip covers the kinds of values, Marked the choice of members, and the last test
 * the loading on demand.
 */
using Vantor.Util;

namespace Halvik.Tests;

public class PlistObjectTests : CleanTest
{
    /// <summary>
    /// Mixes number keys, a secured number, an enum, a nullable date, an array and a nested object
    /// of its own type, so that one round trip covers them.
    /// </summary>
    sealed class Trip
    {
        public Dictionary<int, string> Spots = [];
        public SecureValue Silver = 0;
        public DayOfWeek Day;
        public DateTimeOffset? Start;
        public float[] Weights = [];
        public Trip? Before { get; set; }
    }

    /// <summary>
    /// Public properties are taken by default, fields only when they are marked.
    /// </summary>
    [PlistInclusionStrategy(InclusionStrategyLevel.Public, InclusionStrategyLevel.None)]
    sealed class Marked
    {
        [PlistInclude]
        public readonly int Fixed = 1;

        [PlistInclude]
        public int Included = 2;
        public int Plain = 3;

        [PlistIgnore]
        public int Ignored { get; set; }
        public int WrittenOnly { get; private set; }
    }

    static byte[] Bytes(object value, IPlistSerializerStrategy? strategy = null)
    {
        using var stream = new MemoryStream();
        PlistObjectSerialization.SerializeObject(value, strategy)!.WriteToStream(stream);
        return stream.ToArray();
    }

    [Fact]
    public void An_object_comes_back_from_its_property_list()
    {
        var strategy = new SaveDataPlistSerializerStrategy();
        var trip = new Trip
        {
            Spots = { [1] = "x" },
            Silver = 42,
            Day = DayOfWeek.Friday,
            Start = new(2026, 1, 1, 12, 0, 0, TimeSpan.FromHours(2)),
            Weights = [1.5f],
            Before = new(),
        };
        var plist = new PropertyList(Bytes(trip, strategy), null);
        var tree = (ObjectDictionary)plist.RootObject!;
        // In the tree the secured number is a plain long, and the date is a text in UTC: 12:00 at
        // +2 hours becomes 10:00.
        Assert.Equal((42L, "2026-01-01T10:00:00Z"), (tree["Silver"], tree["Start"]));
        var back = PlistObjectSerialization.DeserializeObject<Trip>(plist, strategy)!;
        Assert.Equal(("x", 42, trip.Day, trip.Start, 1.5f), (back.Spots[1], (int)back.Silver, back.Day, back.Start, back.Weights[0]));
        Assert.NotNull(back.Before);
    }

    [Fact]
    public void Marks_and_levels_choose_the_members()
    {
        // Fixed is left out in spite of its mark, as it is read-only. Plain has no mark, and
        // Ignored is excluded by one.
        Assert.Equal(["Included", "WrittenOnly"], ((ObjectDictionary)new PropertyList(Bytes(new Marked()), null).RootObject!).Keys.Order());
        // A property with a private setter is written but not read back, so the 5 is passed over.
        Assert.Equal(0, PlistObjectSerialization.DeserializeObject<Marked>(new ObjectDictionary { ["WrittenOnly"] = 5L })!.WrittenOnly);
    }

    [Fact]
    public void A_deferred_value_is_read_when_it_is_looked_up()
    {
        var plist = new PropertyList(new MemoryStream(Bytes(new ObjectDictionary { ["a"] = "late" })), DeferLoading: true);
        var root = Assert.IsType<PropertyList.DeferredLoadDictionary>(plist.RootObject);
        // Going through the values shows the placeholder. Looking up the key loads the text and
        // puts it in the placeholder's place, so the same walk then finds the text.
        Assert.IsType<PropertyList.DeferredLoadObject>(root.Values.Single());
        Assert.Equal("late", root["a"]);
        Assert.Equal("late", root.Values.Single());
    }
}
