/*
 * Connects the scenes and dialogs of this feature to the engine by name, each with the method that
 * builds it. Register has to run before any of these scenes is requested.
 */
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

public static class PlacesFeature
{
    public static void Register()
    {
        SceneLoadHelper.RequestMainMenu = MainMenuController.Request;
        Scenes.Register(MainMenuController.SceneName, MainMenuController.Build);
        Scenes.RegisterGradual(MenuBackground.SceneName, MenuBackground.Build);
        Scenes.Register(GlobeMapController.SceneName, GlobeMapController.Build);
        Scenes.Register(DownloadingSceneController.SceneName, DownloadingSceneController.Build);
        // Each map record becomes a scene named after its id. The map is looked up only when its
        // scene is built, and the id comes from the same folder.
        foreach (var id in RecordFiles.Ids(LakeMap.Folder))
            Scenes.RegisterGradual(id, scene => LakeMapController.Build(scene, LakeBundle.FindMap(id)!));
        ScreenTemplates.Add<GameTypeSelector>(
            GameTypeSelector.Template,
            GameTypeSelector.Build,
            static selector => selector.Initialize(null, VeveduZoz.Instance.Lakes.First())
        );
        ScreenTemplates.Add<CompletedChallengeDialog>(CompletedChallengeDialog.Template, CompletedChallengeDialog.Build, Sample);
    }

    /// <summary>
    /// Fills the dialog with made-up values for its template.
    /// </summary>
    static void Sample(CompletedChallengeDialog dialog) =>
        dialog.Initialize("Challenge Complete!", "A bucket of bass", new AwardData().AddBasicCurrency(45).AddPrestor(20));
}
