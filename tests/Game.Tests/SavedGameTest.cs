/*
 * Gives tests a running save game at a fixed time over a catalogue small enough to know by heart.
 * The constructor sets the clock, loads the catalogue, and only then creates the game and makes it
 * current. Derived tests can add to the catalogue, switch to the real one, move the clock, or send
 * the game through its stored form with Restart.
 */
using System.Text.Json.Nodes;
using Halvik.Content;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests;

/// <summary>A save game over a small catalogue: 100 Silver of at most 1000, 5 Pearls without a limit.</summary>
public abstract class SavedGameTest : CleanTest
{
    /// <summary>Connects the ways between scenes, as the game's start does.</summary>
    static SavedGameTest()
    {
        // A static constructor runs once, before the first instance is created, so these links are
        // in place for all derived tests.
        SceneLoadHelper.RequestMainMenu = MainMenuController.Request;
        DownloadingSceneController.RequestOuting = LakeController.Request;
    }

    /// <summary>
    /// Merging the content folder is done once, on first use. The result is kept as text because a
    /// shared JsonNode would carry one test's changes into the next.
    /// </summary>
    static readonly Lazy<string> RealCatalogue = new(static () => CatalogueSources.Merge(ContentFolder.Path).ToJsonString());

    protected SavedGameTest()
    {
        // The clock and the catalogue come before the game, so that it is created at noon and with
        // the limits of the small catalogue.
        Now = Noon;
        UseCatalogue("{}");
        Save = SaveGame.CreateNew();
        Save.BecomeCurrentGame();
    }

    protected SaveGame Save { get; set; }

    protected static DateTime Now
    {
        get => GameTime.Now;
        // Moves the game's time by way of the server time, so tests can skip hours without
        // waiting.
        set => TimeManager.Instance.SetServerTime(value, "test");
    }

    /// <summary>Adds to the small catalogue; each root replaces the one of the same name.</summary>
    protected static VeveduZoz UseCatalogue(string json)
    {
        // As whole roots are replaced, a test that passes its own "values" also loses the Silver
        // limit of 1000 unless it repeats it. One that passes only "lakes" keeps the limit and the
        // locations.
        VeveduZoz.Loader.LoadCustomData(
            Json.ParseObject(
                        """
                        {"values": {"Currency": {"Basic": {"Max": 1000}}},
                         "challenges": [{"id": "Basic_Any", "type": "count"}],
                         "inventory": [{"id": "lure_a", "type": "generic", "name": "Lure A"}, {"id": "lure_b", "type": "generic", "name": "Lure B"}],
                         "expirables": [{"id": "license", "type": "duration", "name": "License"}],
                         "lakes": [{"id": "lakeMinnetonka", "locations": ["lakeMinnetonkaSpot0", "lakeMinnetonkaSpot1"]}, {"id": "lakePowell", "locations": ["lakePowellSpot0"]}],
                         "locations": [{"id": "lakeMinnetonkaSpot0", "unlockLevel": 1}, {"id": "lakeMinnetonkaSpot1", "unlockLevel": 4}, {"id": "lakePowellSpot0", "unlockLevel": 6}]}
                        """
                    )!
                .MergeDictionary(Json.ParseObject(json))
        );
        return VeveduZoz.Instance;
    }

    /// <summary>Uses the game's own catalogue in place of the small one.</summary>
    protected static void UseRealCatalogue(Action<JsonNode>? change = null)
    {
        var catalogue = JsonNode.Parse(RealCatalogue.Value)!;
        // The change works on a freshly parsed copy, so the next caller gets the unchanged
        // catalogue again.
        change?.Invoke(catalogue);
        VeveduZoz.Loader.LoadCustomData(Json.ParseObject(catalogue.ToJsonString()));
    }

    /// <summary>Starts the program again.</summary>
    protected void Restart()
    {
        // The entries are taken while the old game is still current. The new game is built from
        // them alone, so whatever is not written to them is lost, as in a real restart.
        var stored = new MainData(Save, new Metadata(10700, 10700)).Entries.ToDictionary();
        Save.ResignCurrentGame();
        Save = new SaveGame(new MainData(stored));
        Assert.True(Save.Validate(), ReflectionSerializable.ValidationLog);
        // Save now refers to another object. References to parts of the old game that a test took
        // earlier no longer belong to the current one.
        Save.BecomeCurrentGame();
    }

    protected static AwardData Award(string json) => AwardDataParser.Instance.ConstructFromDictionary(Json.ParseObject(json), null)!;
}
