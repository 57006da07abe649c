using Vantor.Config;
using Vantor.Config.File;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class FileAppConfigurationTests : CleanTest
{
    static PlainConfiguration Make(string json) => new(Json.ParseObject(json));

    [Fact]
    public void ValuesAreVariablesWhileTheConfigurationIsCurrent()
    {
        var config = Make(
            """
            {"values": {"A": {"B": 4, "C": true, "bad.key": {"x": 1}}, "Text": "3", "Half": 2.5, "Less": -3.5, "Small": 0.5,
              "Rule": "A.B * x", "Words": "\"to\" + \"day\"", "Plain": "Legendary- {0}", "2wrong": 1, "List": [1]}}
            """
        );
        Assert.Equal(7, config.GetIntValue("A.B", null, 7));
        config.Load();

        Assert.Equal(4, config.GetIntValue("A.B", null, 7));
        Assert.True(config.GetBoolValue("A.C", null, false));
        Assert.False(config.DefinesValue("A"));
        Assert.False(config.DefinesValue("A.bad.key.x"));
        Assert.Equal((3, "3"), (config.GetIntValue("Text", null, 0), config.GetStringValue("Text", null, null)));
        Assert.Equal(
            (2, -4, false),
            (config.GetIntValue("Half", null, 0), config.GetIntValue("Less", null, 0), config.GetBoolValue("Small", null, true))
        );
        Assert.Equal(20, config.GetValue("Rule", new EvaluatorVariables { ["x"] = 5 }, 0));
        Assert.Equal(("today", "Legendary- {0}"), (config.GetStringValue("Words", null, null), config.GetStringValue("Plain", null, null)));
        Assert.Equal(0, config.GetIntValue("List", null, 9));
        Assert.Equal(Math.PI, config.GetValue("Math.PI", null, 0));
        Assert.Equal("none", config.GetStringValue("Nowhere", null, "none"));

        config.Unload();
        Assert.Equal(7, config.GetIntValue("A.B", null, 7));
    }

    [Fact]
    public void ABrokenListEntryNeverStopsTheRest()
    {
        var config = Make(
            """
            {"inventory": [{"id": "x", "type": "generic", "name": "old"}, 5, {"type": "generic"}, {"id": "x", "type": "generic", "name": "new"},
              {"id": "n", "name": "No type"}, {"id": "y", "type": "generic", "numericID": "9001", "surprise": 1}],
             "codes": [{"id": "ISTANBUL"}]}
            """
        );
        Assert.Equal(
            [("x", "new", 1, 1), ("y", null, 2, 9001)],
            config.Inventory.OfType<InventoryItem>().Select(item => (item.ID, item.Name, item.SortOrder, item.NumericID))
        );
        Assert.Equal(3, ((ICheckedDatabase)config.Inventory).Mistakes.Count());
        Assert.Equal(["surprise"], ((ICheckedDatabase)config.Inventory).Sources.SelectMany(entry => entry.Source.UnknownKeys));
        Assert.Null(config.Inventory.Get(null));
        Assert.Null(config.Expirables.Get("x"));
        Assert.NotNull(config.UniversalCodes.Get("istanbul"));
        Assert.Null(config.UniversalCodes.Get("ISTANBUL"));
    }

    [Theory]
    [InlineData("""{"values": {"A": 1}}""", """{"values": {"A": 2, "B": 3}}""", """{"values":{"A":2,"B":3}}""")]
    [InlineData("""{}""", """{"new": {"0": "a", "1": "b"}, "other": {"x": 1}}""", """{"new":["a","b"],"other":{"x":1}}""")]
    [InlineData(
        """{"fish": [{"id": "a"}, {"id": "b", "w": 1}]}""",
        """{"fish": {"1": {"w": 2}, "x": {"w": 3}, "7": {"id": "c"}}}""",
        """{"fish":[{"id":"a"},{"id":"b","w":2},{"id":"c"}]}"""
    )]
    [InlineData("""{"list": [1, 2, 3], "dict": {"a": 1}}""", """{"list": [9], "dict": 5}""", """{"list":[1,2,3],"dict":{"a":1}}""")]
    [InlineData("""{"list": [1, 2, 3]}""", """{"list": {"7": "x", "9": "y", "99999999999": "z"}}""", """{"list":[1,2,3,"x","y","z"]}""")]
    [InlineData("""{"a": 1}""", """{"a": {"b": 2}}""", """{"a":{"b":2}}""")]
    public void RemoteValuesAreLaidOver(string data, string config, string merged)
    {
        var root = Json.ParseObject(data)!;
        root.MergeWithConfig(Json.ParseObject(config)!);
        Assert.Equal(merged, root.ToJson());
    }

    [Fact]
    public void TheCacheTextHasThreeLinesAnEntry() =>
        Assert.Equal("0\nname\nvalue\n1\nlist\n[1,2]\n", Json.ParseObject("""{"name": "value", "list": [1, 2]}""")!.ToConfigString());

    [Fact]
    public void LateSubscribersHearTheLastFetch()
    {
        var (manager, heard) = (ConfigManager.Instance, new List<string>());
        var (early, late) = (new Listener("early", heard), new Listener("late", heard));
        manager.SubscribeToRemoteConfigUpdates(early, applyLastFetch: true);
        manager.SubscribeToRemoteConfigUpdates(early, applyLastFetch: true);
        manager.PublishSuccessfulFetch(new ObjectDictionary { ["a"] = new ObjectDictionary { ["b"] = 1 } });
        manager.SubscribeToRemoteConfigUpdates(late, applyLastFetch: true);
        manager.PublishFailedFetch();
        manager.SubscribeToRemoteConfigUpdates(new Listener("last", heard), applyLastFetch: true);
        Assert.Equal(["early 1", "late 1", "early failed", "late failed", "last failed"], heard);
    }

    sealed class Listener(string name, List<string> heard) : IConfigOverrideHandler
    {
        public void HandleSuccessfulConfigOverride(ObjectDictionary otherConfig)
        {
            var child = otherConfig.GetChildDictionary("a");
            heard.Add($"{name} {child["b"]}");
            child["b"] = "changed";
        }

        public void HandleFailedConfigOverride() => heard.Add($"{name} failed");
    }
}
