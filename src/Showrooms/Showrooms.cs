/*
 * Fills the table of scenes with the showrooms, each under the name it is opened by. Builders are
 * handed over as methods and not called here, so registering builds no room. Some rooms and checks
 * have a Register of their own and are called in the same run. Register is to be called after the
 * game's own scenes are in the table, because the tour is given the names found there at its
 * start.
 */
using Vantor.Engine;

namespace Halvik;

/// <summary>Models, widgets and effects alone, for `./play --open NAME`; sorted by name.</summary>
public static class Showrooms
{
    public static void Register()
    {
        // The spread copies the names as they stand now, so no showroom registered further down
        // gets into the tour's list of game scenes.
        Tour.Register(gameScenes: [.. Scenes.Names]);
        Monkey.Register();
        MemoryCheck.Register();
        EveningChecks.Register();
        SceneryCheck.Register();
        InterfaceCheck.Register();
        CutCheck.Register();
        OpenWaterCheck.Register();

        Scenes.Register("Ads", AdsRoom.Build);
        Scenes.Register("Anglers", AnglersRoom.Build);
        Scenes.Register("Aquarium", Aquarium.Build);
        Scenes.Register("Dialogs", DialogsRoom.Build);
        Scenes.Register("EffectPackages", EffectPackagesRoom.Build);
        Scenes.Register("Effects", EffectsRoom.Build);
        Scenes.Register("Engine", EngineRoom.Build);
        Scenes.Register("Fight", FightRoom.Build);
        Scenes.Register("Gallery", Gallery.Build);
        Scenes.Register("Gear", GearRoom.Build);
        Scenes.Register("HouseAds", HouseAdsRoom.Build);
        LakesideScene.Register();
        Scenes.RegisterGradual("Leap", LeapRoom.Build);
        LessonRooms.Register();
        Scenes.Register("Motion", MotionRoom.Build);
        Scenes.Register("Outline", OutlineRoom.Build);
        Scenes.Register("Pictures", ModelPictures.Build);
        Scenes.Register("PlacePictures", PlacePhotographer.Build);
        PromptRooms.Register();
        Scenes.Register("Restyle", RestyleRoom.Build);
        Scenes.Register("Shapes", ShapesScene.Build);
        Scenes.Register("Sounds", SoundRoom.Build);
        Scenes.Register("Widgets", WidgetsRoom.Build);
    }
}
