using Vantor.Engine;

public static class PlacesFeature
{
    public static void Register()
    {
        Scenes.Register(MainMenuController.SceneName, MainMenuController.Build);
        Scenes.Register(GlobeMapController.SceneName, GlobeMapController.Build);
        LakeMapController.RegisterScenes();
    }
}
