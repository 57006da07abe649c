/*
 * Checks which scene a start opens, given the place remembered in the preferences, the licence for
 * it and whether the lake is there. The constructor registers empty scenes under the names a start
 * may lead to, so only the choice is tested and not what the scenes contain. A test writes the
 * place with Remember and lets Route start the game and name the active scene. Catalogue, time or
 * scenes are changed before that start.
 */
using Halvik.Desktop;
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik.Tests;

/// <summary>Where a start leads, with empty scenes in the places of the real ones.</summary>
public sealed class FirstSceneTests : DeviceTest
{
    /// <summary>
    /// The licence lasts 604800 seconds, which is seven days.
    /// </summary>
    const string Licensed =
        """{"expirables": [{"id": "minnetonkaLicense", "type": "duration", "duration": 604800}], "lakes": [{"id": "lakeMinnetonka", "scene": "MapLake_Minnetonka", "locations": ["lakeMinnetonkaSpot0"], "license": "minnetonkaLicense"}]}""";

    public FirstSceneTests()
    {
        Start();
        UseCatalogue(Licensed);
        foreach (var name in new[] { "MainMenu", "GlobeMap", "MapLake_Minnetonka", "FishingUI", DownloadingSceneController.SceneName })
            Scenes.Register(name, static _ => { });
    }

    string Route()
    {
        // The scene is not active as soon as this returns; the world has to step before its name
        // can be read.
        Game.Prefs.GotoFirstScene();
        World.Step(2);
        return Scenes.Active!.Name;
    }

    void Remember(PreferencesData.SceneType type, string id) =>
        (Game.PreferencesData.LastLocationType, Game.PreferencesData.LastLocation) = (type, id);

    /// <summary>
    /// A remembered place counts only while the catalogue still knows it; otherwise the main menu
    /// opens. Even after a successful start the saved data holds None as the place, so if showing
    /// the place ended the game, the next start would not run into it again.
    /// </summary>
    [Theory]
    [InlineData(PreferencesData.SceneType.None, "", "MainMenu")]
    [InlineData(PreferencesData.SceneType.Location, "lakeMinnetonkaSpot0", "FishingUI")]
    [InlineData(PreferencesData.SceneType.LakeMap, "lakeMinnetonka", "MapLake_Minnetonka")]
    [InlineData(PreferencesData.SceneType.Location, "lakeThatWasSpot0", "MainMenu")]
    [InlineData(PreferencesData.SceneType.LakeMap, "lakeThatWas", "MainMenu")]
    public void Others_come_back_to_where_they_were(PreferencesData.SceneType type, string id, string scene)
    {
        Game.Tutorials.SkipTutorials();
        Remember(type, id);
        Assert.Equal(scene, Route());
        // Stored before the place was tried.
        Assert.Equal(
            PreferencesData.SceneType.None,
            new SaveGame(Game.LastSaveData ?? new MainData(Game, SaveRecords.NewMetadata())).PreferencesData.LastLocationType
        );
    }

    [Fact]
    public void A_lost_licence_leads_to_the_main_menu()
    {
        Game.Tutorials.SkipTutorials();
        Remember(PreferencesData.SceneType.Location, "lakeMinnetonkaSpot0");
        // A day past the seven that the licence lasts.
        Now = Noon.AddDays(8);
        Assert.Equal("MainMenu", Route());
    }

    [Fact]
    public void A_place_that_cannot_be_shown_is_told_and_leaves_a_way_on()
    {
        GameContent.Register();
        Dialogs.Open();
        Game.Tutorials.SkipTutorials();
        Remember(PreferencesData.SceneType.LakeMap, "lakeMinnetonka");
        // Takes the place of the empty scene registered by the constructor. The failure must end
        // in a message and not in an exception here, and answering it must lead to the main menu.
        Scenes.Register("MapLake_Minnetonka", static _ => throw new InvalidDataException("on purpose"));
        Game.Prefs.GotoFirstScene();
        World.Step(2);
        World.Step(2);
        Assert.NotNull(MessageQueueManager.Instance.CurrentMessage);
        ((DialogMessage)MessageQueueManager.Instance.CurrentMessage!.Message).Dialog!.Yes();
        World.Step(2);
        World.Step(2);
        Assert.Equal("MainMenu", Scenes.Active!.Name);
    }

    [Fact]
    public void A_missing_lake_is_not_fetched_at_the_start_and_Escape_gives_its_download_up()
    {
        UseCatalogue(
            """
            {"expirables": [{"id": "powellLicense", "type": "duration", "duration": 604800}],
             "lakes": [{"id": "lakeMinnetonka"}, {"id": "lakePowell", "locations": ["lakePowellSpot0"], "license": "powellLicense"}],
             "locations": [{"id": "lakePowellSpot0", "scene": "PowellLocation1"}]}
            """
        );
        // The licence is given so that its lack cannot be the reason for the main menu. What keeps
        // the player away is that the lake has not been downloaded.
        new AwardData().AddExpirable("powellLicense").ApplyWhatFits(Game, "test");
        Game.Tutorials.SkipTutorials();
        Remember(PreferencesData.SceneType.Location, "lakePowellSpot0");
        Assert.Equal("MainMenu", Route());

        // A slow connection keeps the download running until Escape is pressed. The real
        // downloading scene now replaces the empty one.
        ServerConnection.Connect(new Options().With(ServerConnection.Condition, NetworkCondition.Slow));
        Scenes.Register(DownloadingSceneController.SceneName, DownloadingSceneController.Build);
        var lake = VeveduZoz.Instance.Lakes.Get("lakePowell")!;
        Assert.True(
            DownloadingSceneController.StartGameAfterDownload(
                new SoloGame(Game, lake, lake.GetLocations()[0], Noon),
                LevelDownloadAllowance.Always
            )
        );
        World.Step(2);
        var downloading = Scenes.FindAll<DownloadingSceneController>().Single();
        // Kept before Escape, which leaves the scene, so that the job can still be asked whether
        // it was cancelled.
        var job = downloading.Downloader!;
        downloading.EscapePressed();
        World.Step(2);
        Assert.True(job.Canceled);
        Assert.Equal(lake.MapScene, Scenes.Active!.Name);
    }
}
