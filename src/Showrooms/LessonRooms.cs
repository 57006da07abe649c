using Vantor.Engine;

/// The lessons that come with a level, each alone on the home lake. The script step `hotspot-help` begins the help with casting.
public static class LessonRooms
{
    public static void Register()
    {
        Scenes.Register("AimingLesson", static scene => Build(scene, Tutorial.AimCast, AimingTutorial.Level));
        Scenes.Register("JiggingLesson", static scene => Build(scene, Tutorial.Jigging, JiggingTutorial.Level));
        Script.AddInstantStep("hotspot-help", static (_, _) => Scenes.FindAll<LakeController>().Single().StartHotspotTutorial());
    }

    static void Build(Scene scene, Tutorial lesson, int level)
    {
        var tutorials = HalvikSaveManager.Instance!.CurrentSaveGame.Tutorials;
        tutorials.SkipToLevel(level);
        tutorials.SetHasSeenTutorial(lesson, false);
        LakeController.Build(scene);
    }
}
