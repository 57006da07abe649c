/*
 * Registers the downloading scene's builder under the name that loads it.
 */
using Vantor.Engine;

public static class ScenesFeature
{
    public static void Register() => Scenes.Register(DownloadingSceneController.SceneName, DownloadingSceneController.Build);
}
