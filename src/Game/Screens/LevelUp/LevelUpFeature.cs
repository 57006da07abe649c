/*
 * Registers the level-up scene's builder, so Register must run before that scene opens.
 */
using Vantor.Engine;

namespace Halvik;

public static class LevelUpFeature
{
    public static void Register() => Scenes.Register(LevelUpController.SceneName, LevelUpController.Build);
}
