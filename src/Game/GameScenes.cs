using Vantor.Engine;

/// Every scene of the game by the name that code loads it with.
public static class GameScenes
{
    public const string First = "LoadingScene";

    public static void Register()
    {
        GameContent.Register();
        TextSigns.Register();
        UIButtonAudioTrigger.Register();
        Scenes.Register(First, _ => { });
        Scenes.Register("Shapes", ShapesScene.Build);
        LakePlaces.RegisterScenes();
        Scenes.Register("FishingUI", LakeController.Build);
        Scenes.Register("Pictures", ModelPictures.Build);
        Scenes.Register("Aquarium", Aquarium.Build);
        Scenes.Register("Effects", EffectsRoom.Build);
        Scenes.Register("Gear", GearRoom.Build);
        Scenes.Register("Anglers", AnglersRoom.Build);
        Scenes.RegisterGradual("Leap", LeapRoom.Build);
        Scenes.Register("Gallery", Gallery.Build);
        Scenes.Register("Dialogs", DialogsRoom.Build);
        Scenes.Register("Sounds", SoundRoom.Build);
        Scenes.Register("Engine", EngineRoom.Build);
        Scenes.Register("Motion", MotionRoom.Build);
        Scenes.Register("Widgets", WidgetsRoom.Build);
    }
}
