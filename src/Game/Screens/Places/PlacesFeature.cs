using Vantor.Engine;
using Vantor.Util;

public static class PlacesFeature
{
    public static void Register()
    {
        Scenes.Register(MainMenuController.SceneName, MainMenuController.Build);
        Scenes.Register(MenuBackground.SceneName, MenuBackground.Build);
        Scenes.Register(GlobeMapController.SceneName, GlobeMapController.Build);
        foreach (var id in RecordFiles.Ids(LakeMap.Folder))
            Scenes.RegisterGradual(id, scene => LakeMapController.Build(scene, LakeBundle.FindMap(id)!));
        ScreenTemplates.Add<GameTypeSelector>(
            GameTypeSelector.Template,
            GameTypeSelector.Build,
            static selector => selector.Initialize(null, VeveduZoz.Instance.Lakes.First())
        );
    }
}
