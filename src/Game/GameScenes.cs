/*
 * Ties scene names to the methods that build them. Register sets up content and text signs first,
 * then hands over the builders as delegates without running them itself. A name is either a
 * constant of its controller or a literal here, which must equal what the loading code asks for.
 */
using Vantor.Engine;
using Vantor.Util;

/// Every scene of the game by the name that code loads it with.
public static class GameScenes
{
    public const string First = "LoadingScene";

    public static void Register()
    {
        GameContent.Register();
        TextSigns.Register();
        UIButtonAudioTrigger.Register();
        // The object is made inside the lambda, so each run of the builder gets a new loader,
        // pointed at the splash scene.
        Scenes.Register(First, static scene => scene.Add(new SceneObject("Loader", new LoadMainScreen { SceneName = GameSplashSceneController.SceneName })));
        Scenes.Register(GameSplashSceneController.SceneName, GameSplashSceneController.Build);
        Scenes.Register(MainMenuController.SceneName, MainMenuController.Build);
        Scenes.Register(GlobeMapController.SceneName, GlobeMapController.Build);
        // Passes no name: this class, like LakePlaces below, registers its scenes itself.
        LakeMapController.RegisterScenes();
        Scenes.Register(DownloadingSceneController.SceneName, DownloadingSceneController.Build);
        Scenes.Register(ConflictSceneController.SceneName, ConflictSceneController.Build);
        Scenes.Register("Shapes", ShapesScene.Build);
        LakePlaces.RegisterScenes();
        Scenes.Register("FishingUI", LakeController.Build);
        Scenes.Register(ShopController.SceneName, ShopController.Build);
        Scenes.Register(LevelUpController.SceneName, LevelUpController.Build);
        Scenes.Register("Pictures", ModelPictures.Build);
        Scenes.Register("Aquarium", Aquarium.Build);
        Scenes.Register("Effects", EffectsRoom.Build);
        Scenes.Register("Gear", GearRoom.Build);
        Scenes.Register("Anglers", AnglersRoom.Build);
        Scenes.Register("Fight", FightRoom.Build);
        // Goes through RegisterGradual, so LeapRoom.Build must fit the delegate which that method
        // takes.
        Scenes.RegisterGradual("Leap", LeapRoom.Build);
        Scenes.Register("Gallery", Gallery.Build);
        Scenes.Register("Dialogs", DialogsRoom.Build);
        Scenes.Register("Sounds", SoundRoom.Build);
        Scenes.Register("Engine", EngineRoom.Build);
        Scenes.Register("Motion", MotionRoom.Build);
        Scenes.Register("Widgets", WidgetsRoom.Build);
    }
}
