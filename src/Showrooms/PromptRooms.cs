using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik;

/// <summary>The prompts for an update and for a rating, whatever their rules say. Each comes back when it is answered.</summary>
public static class PromptRooms
{
    public static void Register()
    {
        Scenes.Register(
            "RatingsPrompt",
            static scene => Repeat(scene, static done => RatingsPromptManager.Instance?.ShowRatingsPromptMessage(force: true, done))
        );
        Scenes.Register(
            "UpdatePrompt",
            static scene => Repeat(scene, static done => AppUpdateManagerConnector.ShowUpdateDialog(forced: false, done))
        );
    }

    static void Repeat(Scene scene, Action<Action> ask)
    {
        var stage = scene.Add(new Canvas("Stage") { new Backdrop() });
        Ask();

        void Ask()
        {
            if (stage.Exists())
                ask(() => ThreadingUtil.Instance.RunLater(Ask, 1));
        }
    }
}
