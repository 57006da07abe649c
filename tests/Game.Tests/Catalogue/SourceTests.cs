/*
 * Checks how the short forms in the content sources are expanded into full catalogue entries, and
 * how mistakes in them are reported. Each test passes one source text to Build, which writes it to
 * disk and merges it, and then reads the resulting JSON tree. Nothing is loaded into the game, so
 * a failure here points to the merging alone.
 */
using System.Text.Json.Nodes;
using Halvik.Content;
using Vantor.Engine;

namespace Halvik.Tests;

/// <summary>The short forms of content/catalogue.</summary>
public sealed class SourceTests : CleanTest
{
    /// <summary>
    /// Writes a list of sources that names only all.json, beside that source, into the test's data
    /// folder and returns the merged tree. The file name matters, as error messages repeat it.
    /// </summary>
    static JsonObject Build(string source)
    {
        var folder = Path.Combine(DataFolder.Path, "content", "catalogue");
        Directory.CreateDirectory(folder);
        File.WriteAllText(Path.Combine(folder, "catalogue.json"), """{ "revision": 7, "sources": ["all.json"] }""");
        File.WriteAllText(Path.Combine(folder, "all.json"), source);
        return CatalogueSources.Merge(Path.Combine(DataFolder.Path, "content"));
    }

    [Fact]
    public void ALadderIsOneEntryForEachStep()
    {
        // A list gives one value for each step, in the same order, while a single value such as
        // the amount holds for all steps.
        var root = Build(
            """
            { "shared": { "bands": { "plain": [{ "HpDecreaseMultiplier": 80 }, {}] } },
              "lines": [{ "id": "line_a", "steps": [4, 10], "bands": "plain", "holds": [0.6, 2], "hp": [100, 110], "sale": { "price": ["¢5", "¢9"], "level": [0, 3], "amount": 10, "description": "{step} lbs" } }] }
            """
        );

        var lines = root["inventory"]!.AsArray();
        Assert.Equal(["line_a4", "line_a10"], lines.Select(line => (string)line!["id"]!));
        Assert.Equal(110, (int)lines[1]!["hp"]!);
        // holds are factors of the step: 0.6 * 10 = 6 and 2 * 10 = 20 for the second line.
        Assert.Equal([6, 20], lines[1]!["multipliers"]!.AsArray().Select(band => (int)band!["MaxWeight"]!));
        var seller = root["store"]![1]!;
        Assert.Equal(
            ("¢9", "10 lbs", 10),
            ((string)seller["price"]!, (string)seller["description"]!, (int)seller["contents"]!["dur"]![0]!["amt"]!)
        );
        // The level of the sale does not stay with the store item but becomes a value under the id
        // of the line.
        Assert.Equal(3, (int)root["values"]!["StoreItem"]!["line_a10"]!["Unlocked"]!);
    }

    [Fact]
    public void ASpeciesTakesWhatItLeavesOutFromItsKind()
    {
        // Values are looked up from the nearest: the fish itself, then its kind, then "any". So
        // "a" pulls 4 from bass and "b" its own 5, while the formula from "any" serves both.
        var root = Build(
            """
            { "shared": { "kinds": { "any": { "pull": 3, "fightForce": "{pull} * FishScaleFactor", "bait": { "pike": 1 } }, "bass": { "pull": 4, "depth": 1 } } },
              "fish": [{ "id": "a", "name": "A", "kind": "bass", "bait": null }, { "id": "b", "name": "B", "kind": "bass", "pull": 5 }] }
            """
        );

        var (a, b) = (root["fish"]![0]!.AsObject(), root["fish"]![1]!.AsObject());
        Assert.Equal(
            ("4 * FishScaleFactor", "5 * FishScaleFactor", "bass"),
            ((string)a["fightForce"]!, (string)b["fightForce"]!, (string)a["fishType"]!)
        );
        // pull only fills in the formula and must not reach the finished entry.
        Assert.False(b.ContainsKey("pull"));
        // A bait makes a lure for the fish. The null of "a" cancels the inherited bait, so only
        // "b" has one.
        Assert.Equal(["lure_b"], root["inventory"]!.AsArray().Select(lure => (string)lure!["id"]!));
        Assert.Equal("Fish.a || Fish.b", (string)root["values"]!["Kind"]!["bass"]!);
    }

    [Fact]
    public void TheStepsOfAnAchievementShareACounterAndTakeBitsInARow()
    {
        var root = Build("""{ "actions": { "catch": [{ "id": "bass", "steps": [10, 75], "uniqueIndex": 6, "counts": "Kind.bass" }] } }""");

        // The second step takes the next bit, 6 + 1 = 7, and its own goal of 75. Both steps count
        // under "bass", so progress towards 10 also counts towards 75.
        var second = root["actions"]!["catch"]![1]!;
        Assert.Equal(
            ("bass75", "bass", 1, 7, 75),
            (
                (string)second["achievementID"]!,
                (string)second["tierID"]!,
                (int)second["tierIndex"]!,
                (int)second["uniqueIndex"]!,
                (int)second["maxSteps"]!
            )
        );
        Assert.Equal("(Kind.bass) && @TrackValue(\"bass\") >= 75", (string)second["expression"]!);
    }

    [Fact]
    public void AYearHasEveryTipOfEveryLake()
    {
        var root = Build(
            """{ "tips": { "lakeA": [{ "fishID": "a" }, { "fishID": "b" }, { "fishID": "c" }], "lakeB": [{ "fishID": "d" }, { "fishID": "e" }, { "fishID": "f" }] } }"""
        );

        // Each week becomes the joined ids of its tips, such as one letter for each of the two
        // lakes, so equal weeks give equal texts.
        var weeks = root["halvikReport"]!
            .AsArray()
            .Select(week => string.Concat(week!.AsArray().Select(tip => (string)tip!["fishID"]!)))
            .ToArray();
        Assert.Equal(52, weeks.Length);
        // Three tips at each of two lakes make 3 * 3 = 9 pairs. If both lakes moved on in step
        // there would be only 3.
        Assert.Equal(9, weeks.Distinct().Count());
    }

    [Theory]
    [InlineData("""{ "rods": [{ "id": "rod_a", "steps": [1, 2], "force": [1, 2, 3] }] }""", "\"force\" has 3 values for 2 steps")]
    [InlineData("""{ "fish": [{ "id": "a", "kind": "bass" }] }""", "There is no kind \"bass\"")]
    [InlineData("""{ "fish": [{ "id": "a", "weight": "{heft} * 2" }] }""", "asks for \"heft\"")]
    [InlineData("""{ "fish": [{ "id": "a", "weight": [1, 2] }] }""", "\"weight\" needs five numbers")]
    [InlineData("""{ "lures": [{ "name": "Nameless" }] }""", "There is no \"id\"")]
    public void AMistakeIsToldWithItsLine(string source, string message)
    {
        var mistake = Assert.Throws<ContentException>(() => Build("\n" + source));

        Assert.Contains("all.json(2): error", mistake.Message);
        Assert.Contains(message, mistake.Message);
    }
}
