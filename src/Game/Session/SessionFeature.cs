/*
 * Makes the lake scene loadable by its name and gives scripts their fishing steps; "put-out" is
 * registered as an instant step, the others as ordinary ones.
 */
using Vantor.Engine;

public static class SessionFeature
{
    public static void Register()
    {
        Scenes.Register(LakeController.SceneName, LakeController.Build);
        Script.AddStep("angler", ScriptedAngler.Step);
        Script.AddInstantStep("put-out", StagedBite.PutOut);
        Script.AddStep("bite", StagedBite.Bite);
        Script.AddStep("leap", StagedBite.Leap);
        Script.AddStep("land", StagedBite.Land);
        Script.AddStep("catch", StagedBite.Catch);
    }
}
