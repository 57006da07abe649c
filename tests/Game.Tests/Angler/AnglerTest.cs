/*
 * Gives the angler tests a running game with the real catalogue, an empty scene named Quay with an
 * Overlay, and helpers that press and find things on the screen. Open must be called before the
 * helpers, since it sets up the dialogs and the scene they look into.
 */
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Orvane.TeamPlay;

namespace Halvik.Tests.Angler;

/// <summary>Tests with the real catalogue and an empty scene under the HUD.</summary>
public abstract class AnglerTest : DeviceTest
{
    sealed class Quay : SceneController
    {
        /// <summary>
        /// Must be the same name as in the SceneRequest in Open.
        /// </summary>
        public override string NotificationName => "QuayLoaded";
        public override MusicSituation MusicSituation => MusicSituation.MainMenu;
    }

    protected PlayerData Me => Game.GameData.Player;

    /// <summary>Begins a game. `rename` replaces the catalogue's prices for a new name.</summary>
    protected void Open(string name, string rename = "{}")
    {
        Start();
        Clock.IsStepped = true;
        PrepareScreens();
        // Has to happen before Play, so that the game starts with these prices.
        UseRealCatalogue(catalogue => catalogue["values"]!["Rename"] = System.Text.Json.Nodes.JsonNode.Parse(rename));
        Vantor.Ui.AbstractDialog.InitializeWithDialogPrefab(Dialog.MakeTemplate());
        Play(name);
        Scenes.Register(
            "Quay",
            scene =>
            {
                var quay = new Quay();
                scene.Add(new SceneObject("Controller", quay));
                scene.Add(new SceneObject("Overlay", new Overlay { Owner = quay }));
            }
        );
        SceneLoadHelper.Load(new SceneRequest("Quay", "QuayLoaded"), Game);
        World.Step(10);
    }

    protected LocalPlayer Stranger(string profile) => new(Game.TeamPlay.Session, 7) { Name = "Runa", ProfileData = profile };

    /// <summary>
    /// Dismissed dialogs do not count. Gives null when none is left and throws when two match, so
    /// asking for the base type Dialog also proves that only one is open.
    /// </summary>
    protected static T? OnScreen<T>()
        where T : Dialog =>
        Vantor.Ui.MessageQueueManager.Instance.DialogRoot!.GetAllBelow<T>().SingleOrDefault(static dialog => !dialog.Dismissed);

    /// <summary>Presses each in turn, and lets every dialog come to rest.</summary>
    protected static void Press(params string[] names) =>
        Hand.Play([.. names.SelectMany(static name => new[] { "wait .4", $"press \"{name}\"" }), "wait .4"]);

    protected static void Expect(string text) => Hand.Play($"wait-for \"{text}\" 5");
}
