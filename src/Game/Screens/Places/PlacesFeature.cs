using Vantor.Engine;

public static class PlacesFeature
{
    public static void Register()
    {
        Scenes.Register(MainMenuController.SceneName, MainMenuController.Build);
        Scenes.Register(MenuBackground.SceneName, MenuBackground.Build);
        Scenes.Register(GlobeMapController.SceneName, GlobeMapController.Build);
        foreach (var map in LakeMap.All.Values)
            Scenes.RegisterGradual(map.Id, scene => LakeMapController.Build(scene, map));
        ScreenTemplates.Add<GameTypeSelector>(
            GameTypeSelector.Template,
            GameTypeSelector.Build,
            static selector => selector.Initialize(null, VeveduZoz.Instance.Lakes.First())
        );
    }
}
