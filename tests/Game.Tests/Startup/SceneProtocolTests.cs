/*
 * Checks what holds while scenes and templates load: who is told, which save game arrives, and who
 * receives presses, Escape and messages meanwhile. Open prepares the game and loads the scene
 * "Test" once; Load loads it again and returns its new controller. Tests therefore put their
 * requests between the two and look at the controller of the second visit. TestScene only records
 * the save it was given and the Escapes it got.
 */
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class SceneProtocolTests : DeviceTest
{
    const string Loaded = "TestSceneLoaded";

    sealed class TestScene : SceneController
    {
        public int Escapes { get; private set; }
        public SaveGame? Given { get; private set; }
        public override string NotificationName => Loaded;
        public override MusicSituation MusicSituation => MusicSituation.None;
        /// <summary>
        /// The name that a message's "Scene" is compared with, so "Lake" is shown here and
        /// "MainMenu" is not.
        /// </summary>
        public override string SceneOfGuideMessages => "Lake";

        public override void EscapePressed() => Escapes++;

        public override void LoadScene(SaveGame? saveGame, ObjectDictionary? userInfo)
        {
            base.LoadScene(saveGame, userInfo);
            Given = saveGame;
        }
    }

    TestScene Open(string catalogue = "{}")
    {
        Start();
        UseCatalogue(catalogue);
        GameContent.Register();
        Dialogs.Open();
        Scenes.Register("Test", static scene => scene.Add(new SceneObject("Controller", new TestScene())));
        return Load();
    }

    /// <summary>
    /// Single also demands that the controller of the former visit is gone.
    /// </summary>
    static TestScene Load()
    {
        Scenes.Load("Test");
        World.Step();
        World.Step();
        return Scenes.FindAll<TestScene>().Single();
    }

    [Fact]
    public void All_who_wait_for_a_scene_hear_of_it_once()
    {
        Open();
        var heard = 0;
        SceneLoadHelper.RunOnLoad(Loaded, _ => heard++);
        SceneLoadHelper.RunOnLoad(Loaded, _ => heard++);
        // Both listeners and this save wait for the same name. The first Load uses all of them up,
        // so the second gets no save and the listeners stay at one call each, two in all.
        SceneLoadHelper.RunOnLoad(Loaded, Save, null);
        Assert.Same(Save, Load().Given);
        Assert.Null(Load().Given);
        Assert.Equal(2, heard);
    }

    [Fact]
    public void What_was_meant_for_a_scene_that_failed_does_not_reach_the_next_visit()
    {
        Open();
        Scenes.Register("Broken", static _ => throw new InvalidOperationException("No such lake"));
        // The broken scene waits under the same name as the test scene. A save left behind by the
        // failure would thus be handed to the next visit. The error is kept in the load and not
        // thrown.
        var load = SceneLoadHelper.LoadAdditive(new SceneRequest("Broken", Loaded), Save);
        World.Step();
        Assert.NotNull(load.Error);
        Assert.Null(Load().Given);
    }

    [Fact]
    public void A_game_whose_place_another_one_has_taken_opens_no_scene()
    {
        Open();
        Scenes.Register("Splash", static _ => { });
        // From here on the save is no longer the current game. A load asked for with it must
        // change nothing and must not leave the helper busy.
        Save.ResignCurrentGame();
        Scenes.Load("Splash");
        SceneLoadHelper.LoadWithBusyIndicator(new SceneRequest("Test", Loaded), Save);
        World.Step();
        Assert.Equal(("Splash", false), (Scenes.Active!.Name, SceneLoadHelper.IsBusy));
    }

    /// <summary>
    /// The callback comes exactly once, with null if there is no such template. Presses are still
    /// shut out while it runs; afterwards they are let through again and the spinner is gone, in
    /// both cases.
    /// </summary>
    [Theory]
    [InlineData(WaitDialog.Template, true)]
    [InlineData("Nothing", false)]
    public void While_a_template_loads_nothing_can_be_pressed(string template, bool exists)
    {
        Open();
        SceneObject? loaded = null;
        var answers = 0;
        PrefabLoadHelper.LoadWithBusyIndicator(
            template,
            found =>
            {
                (loaded, answers) = (found, answers + 1);
                Assert.False(PointerRouter.IsEnabled);
            }
        );
        World.Step();
        World.Step();
        Assert.Equal((1, exists, true), (answers, loaded != null, PointerRouter.IsEnabled));
        Assert.Null(Scenes.FindObject("SceneLoadSpinner"));
    }

    [Fact]
    public void Escape_belongs_to_a_message_as_long_as_there_is_one()
    {
        var scene = Open();
        Hand.PressEscape();
        Assert.Equal(1, scene.Escapes);
        MessageQueueManager.Instance.GameMessages.QueueAlert("Storm ahead", "");
        // Gives the message time to come up. The next Escape closes it without reaching the scene,
        // and the one after that is the scene's again.
        World.Step(50);
        Hand.PressEscape();
        Assert.Equal(1, scene.Escapes);
        Hand.PressEscape();
        Assert.Equal(2, scene.Escapes);
    }

    [Fact]
    public void A_free_tip_sheet_waits_until_the_player_can_be_told()
    {
        var scene = Open("""{"FreeTipSheet": "1", "expirables": [{"id": "tipSheet", "type": "duration"}]}""");
        // A refusal must leave no entry behind, or the sheet would count as given. Level 2 is
        // enough to receive it, and after that it is not given again.
        Assert.False(scene.CheckRemoteConfigMessages());
        Assert.Empty(Game.GameData.RemoteConfigEntries);
        Game.Prestor.SetLevel(2);
        Assert.True(scene.CheckRemoteConfigMessages());
        Assert.True(Game.Expirables.HasTipSheet(GameTime.Now));
        Assert.False(scene.CheckRemoteConfigMessages());
    }

    [Theory]
    [InlineData("Lake", 1)]
    [InlineData("MainMenu", 0)]
    public void A_message_waits_for_its_scene(string where, int shown)
    {
        // In this kind of string only doubled braces insert a value; single ones are plain JSON.
        var scene = Open(
            $$"""{"TutorialGuyMessage": {"Name": "Storm", "Scene": "{{where}}", "Pose": "Serious", "MessageText": "Wind from the west.", "ButtonText": "Aye"} }"""
        );
        Game.Prestor.SetLevel(2);
        GuideFeature.Register();
        Assert.True(scene.CheckRemoteConfigMessages());
        Assert.Equal(shown == 0 ? null : new("Wind from the west.", Dismiss: true, ZAZFlags.CharacterSerious), ZAZDialog.ActiveMessage);
        // True from the first check does not mean that the message was shown. One meant for
        // another scene stays pending, so the check says true again; one that was shown is done
        // with.
        Assert.Equal(shown == 0, scene.CheckRemoteConfigMessages());
    }
}
