using Vantor.Engine;

public static class SessionFeature
{
    public static void Register()
    {
        Scenes.Register(LakeController.SceneName, LakeController.Build);
        LocationContent.MakeController = static place => new LocationContentController { Content = place };
    }
}
