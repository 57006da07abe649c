/*
 * Checks that reflection-based serialization gives an exact JSON text and that reading it back
 * loses nothing. Everything holds a member of many kinds with set defaults, and EverythingAsText
 * is the text they must produce. The test serializes a new object, compares the text, reads it
 * back, then compares both the object and its second text.
 */
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests.Saving;

public class SerializationTests : CleanTest
{
    public enum Bait
    {
        None,
        Worm,
        Fly,
    }

    public sealed class Catch : ReflectionSerializable
    {
        public string Species = "";
        public SecureValue Weight = 0;

        /// <summary>
        /// Left null in the sample, so no "Name" appears in the expected text.
        /// </summary>
        [Optional]
        public string? Name;
    }

    public class Base : ReflectionSerializable
    {
        public int InBase = 1;
    }

    public sealed class Everything : Base
    {
        /// <summary>
        /// Written with double precision, hence 0.699999988079071.
        /// </summary>
        public float Volume = .7f;
        public DateTime Day = new(2019, 3, 5, 14, 7, 9, 250, DateTimeKind.Utc);
        /// <summary>
        /// Enum keys make this a list of Key/Value pairs with numeric keys, Fly as 2, in insertion
        /// order. The string-keyed dictionary below becomes a plain object.
        /// </summary>
        public Dictionary<Bait, SecureValue> Baits = new() { [Bait.Fly] = 7, [Bait.Worm] = 3 };
        public Dictionary<string, Catch> Catches = new()
        {
            ["first"] = new() { Species = "Bass", Weight = 12 },
        };
        public List<int> Numbers = [3, -3];
        /// <summary>
        /// The quote, tab and U+263A are escaped in the output, while the slash and é stay as they
        /// are.
        /// </summary>
        public string Text = "\"\t\u263A/é";
        public Bait Bait = Bait.Fly;
        public Guid Id = Guid.Parse("0F8FAD5B-D9CB-469F-A165-70867728950E");

        [IgnoreDifferences]
        public HashSet<string> Seen = ["a", "b"];
        public ulong[] Bits = [ulong.MaxValue];
        public byte[]? Bytes = [1, 255];
        public DateTime? NoDay = new DateTime(2020, 1, 1, 0, 0, 0, DateTimeKind.Utc);

        [Optional]
        public string? Missing;

        [DoNotSerialize]
        public int Forgotten = 5;

        /// <summary>
        /// Absent from the expected text, like the getter-only Computed and the static Shared.
        /// </summary>
        [Serialize]
        public readonly int Fixed = 6;
        public int First { get; set; } = 1;
        public int Computed => 8;
        public static int Shared = 9;
    }

    /// <summary>
    /// Order matters: the property First leads, then the fields as declared, then the inherited
    /// InBase. Moving or adding a serialized member changes this text. The line breaks are only for
    /// reading and are removed.
    /// </summary>
    static readonly string EverythingAsText = """
        {"First":1,"Volume":0.699999988079071,"Day":"2019-03-05T14:07:09.25Z","Baits":[{"Key":2,"Value":7},{"Key":1,"Value":3}],
        "Catches":{"first":{"Species":"Bass","Weight":12}},"Numbers":[3,-3],"Text":"\"\t\u263a/é","Bait":2,
        "Id":"0f8fad5b-d9cb-469f-a165-70867728950e","Seen":["a","b"],"Bits":[18446744073709551615],"Bytes":[1,255],
        "NoDay":"2020-01-01T00:00:00Z","InBase":1}
        """.Replace("\n", "");

    [Fact]
    public void EveryKindOfValueKeepsItsTextOverARoundTrip()
    {
        var text = ReflectionSerializer.SerializeToJSON(new Everything());
        Assert.Equal(EverythingAsText, text);
        var read = ReflectionDeserializer.DeserializeFromJSON<Everything>(text)!;
        Assert.False(read.DiffersFrom(new Everything()));
        Assert.Equal(text, ReflectionSerializer.SerializeToJSON(read));
        // Checked separately, to be sure that the date comes back as UTC and not as local time.
        Assert.Equal(DateTimeKind.Utc, read.Day.Kind);
    }
}
