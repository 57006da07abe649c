/*
 * Registers two scenes: the first runs a loader that is given the splash scene's name, under which
 * the second is registered.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

public static class StartupFeature
{
    public static void Register()
    {
        Scenes.Register(
            LoadMainScreen.FirstScene,
            static scene => scene.Add(new SceneObject("Loader", new LoadMainScreen { SceneName = GameSplashSceneController.SceneName }))
        );
        Scenes.Register(GameSplashSceneController.SceneName, GameSplashSceneController.Build);
    }
}
