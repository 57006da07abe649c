using Vantor.Engine;

public static class SessionFeature
{
    public static void Register()
    {
        Scenes.Register(LakeController.SceneName, LakeController.Build);
        Script.AddStep("angler", ScriptedAngler.Step);
    }
}
