/*
 * Registers the conflict scene's builder under the name it is loaded by.
 */
using Vantor.Engine;

namespace Halvik;

public static class ConflictFeature
{
    public static void Register() => Scenes.Register(ConflictSceneController.SceneName, ConflictSceneController.Build);
}
