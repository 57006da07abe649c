using Vantor.Engine;

namespace Halvik;

/// <summary>
/// The lessons that come with a level, each alone on the home lake. And steps for scripts:
/// <code>
/// hotspot-help (begins the help with casting) · hotspot SLICE (moves it there) · unseen TUTORIAL… · use-up ITEM
/// </code>
/// </summary>
public static class LessonRooms
{
    public static void Register()
    {
        Scenes.Register("AimingLesson", static scene => Build(scene, Tutorial.AimCast, AimingTutorial.Level));
        Scenes.Register("JiggingLesson", static scene => Build(scene, Tutorial.Jigging, JiggingTutorial.Level));
        Script.AddInstantStep("hotspot-help", static (_, _) => Lake.StartHotspotTutorial());
        Script.AddInstantStep("hotspot", static (script, words) => Lake.Hotspots.SwitchToHotspot((int)script.Number(words[0])));
        Script.AddInstantStep(
            "unseen",
            static (_, words) => Array.ForEach(words, static word => Save.Tutorials.SetHasSeenTutorial(Enum.Parse<Tutorial>(word), false))
        );
        Script.AddInstantStep("use-up", static (_, words) => Save.Inventory.Subtract(words[0], Save.Inventory[words[0]]));
    }

    static SaveGame Save => HalvikSaveManager.Instance!.CurrentSaveGame;
    static LakeController Lake => Scenes.FindAll<LakeController>().Single();

    static void Build(Scene scene, Tutorial lesson, int level)
    {
        Save.Tutorials.SkipToLevel(level);
        Save.Tutorials.SetHasSeenTutorial(lesson, false);
        LakeController.Build(scene);
    }
}
