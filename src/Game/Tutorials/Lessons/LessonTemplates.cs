using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Chooses the lessons and hints of an outing.</summary>
public static class LessonTemplates
{
    public const string Initial = "InitialTutorials",
        SecondTime = "SecondTimeTutorials",
        Aiming = "AimingTutorial",
        Jigging = "JiggingTutorial",
        Reminder = "ReminderTutorials",
        Message = "MessageTutorials",
        RescueHotspot = "RescueHotspotTutorial";

    const int LastLevelWithHints = 2;

    /// <summary>What is said up to `LastLevelWithHints`, and what later. Both wait until a lesson on a child object is over.</summary>
    static readonly Action<SceneObject>[] EarlyHints = [EarlyTutorials.AddTo, LineTensionTutorial.AddTo, MessagingTutorials.AddTo],
        LaterHints = [LineTensionTutorial.AddTo, MessagingTutorials.AddTo, SlowDance.AddTo];

    /// <summary>The functions that add lessons to an object. Lessons that destroy their object at their end are added to a child.</summary>
    static readonly Dictionary<string, Action<SceneObject>[]> Templates = new()
    {
        [Initial] = [FirstTimeTutorialsNewer.AddTo],
        [SecondTime] = [SecondTimeTutorials.AddTo, LineTensionTutorial.AddTo],
        [Aiming] = [OnChild(Aiming, AimingTutorial.AddTo), .. EarlyHints],
        [Jigging] = [OnChild(Jigging, JiggingTutorial.AddTo), .. LaterHints],
        [Reminder] = EarlyHints,
        [Message] = LaterHints,
        [RescueHotspot] = [OnChild(RescueHotspot, ForceHotspotTutorial.AddTo)],
    };

    static Action<SceneObject> OnChild(string name, Action<SceneObject> add) =>
        host =>
        {
            var child = new Group { Name = name, At = Place.Fill() };
            add(child);
            host.Add(child.Object);
        };

    public static void AddTo(SceneObject host, string name)
    {
        foreach (var add in Templates[name])
            add(host);
    }

    public static TutorialsController Build(LakeController lake)
    {
        var (name, controller) = (Choose(lake), new TutorialsController { Lake = lake });
        AddTo(
            new Group
            {
                Name = name,
                At = Place.Fill(),
                Components = { controller },
            },
            name
        );
        return controller;
    }

    /// <summary>Begins the help with casting, which ends when a cast lands in a hotspot.</summary>
    public static void StartHotspotTutorial(this LakeController lake)
    {
        var lessons = lake.Tutorials;
        if (lessons.Object.GetBelow<ForceHotspotTutorial>() != null)
            return;
        AddTo(lessons.Object, RescueHotspot);
        // No cast is possible before the lesson has begun.
        if (lessons.CurrentPhase is CastLinePhase aiming)
            lessons.SwitchedToPhase(aiming);
    }

    static string Choose(LakeController lake)
    {
        var (game, save) = (lake.Game, lake.SaveGame);
        var isBeginner = save.GameData.Player.Level <= LastLevelWithHints;
        if (game is TutorialGame { IsFirstLesson: true })
            return Initial;
        // Its clock runs, and its entry fee is paid.
        if (game.TimedGame)
            return isBeginner ? Reminder : Message;
        if (save.Tutorials.HasSeenTutorial(Tutorial.FishingPartTwo))
        {
            // The aiming lesson skips the choice of gear, so it waits for an outing that needs none.
            var canCast = game.IsGearLent || lake.ValidateEquipment(showMessage: false);
            return canCast && AimingTutorial.ShouldShow(save) ? Aiming
                : JiggingTutorial.ShouldShow(save) ? Jigging
                : isBeginner ? Reminder
                : Message;
        }
        EngineLog.Assert(game is TutorialGame, "Non-tutorial game before fishing tutorial 2 finished");
        if (isBeginner && save.GameData.Fish.FishCount.Values.Sum() <= 1)
            return SecondTime;
        save.Tutorials.MarkAllFTUEViewed();
        save.Tutorials.MarkEarlyTutorialsViewed();
        return Message;
    }
}
