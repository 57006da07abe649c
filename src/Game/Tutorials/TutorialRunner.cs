using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik;

/// <summary>Runs the tutorials, one at a time: overlays that point at buttons, and sequences of messages.</summary>
public sealed class TutorialRunner(TutorialManager tutorials)
{
    /// <summary>A number of steps that ends the sequence.</summary>
    public const int SkipAll = int.MaxValue;

    /// <summary>The tutorial that has begun and not ended.</summary>
    Tutorial? running;

    /// <summary>Counts the tutorials that have ended, so that a step which answers too late moves nothing.</summary>
    int endings;

    /// <summary>The overlay, or the object that the sequence shows now.</summary>
    public SceneObject? ActiveTutorial
    {
        get => field.OrNull();
        private set;
    }

    /// <summary>The drag threshold before an overlay blocked scrolling; -1 when none does.</summary>
    public int OldDragThreshold { get; private set; } = -1;

    /// <summary>Called when a sequence of messages has come to its end.</summary>
    public Action? SequenceEnded { get; set; }

    static NotificationCenter Notifications => NotificationCenter.DefaultCenter;

    public void BeginTutorial(Tutorial tutorial, string name)
    {
        if (!tutorials.CanStartTutorial(tutorial))
            return;
        if (OldDragThreshold == -1)
            (OldDragThreshold, PointerRouter.DragThreshold) = (PointerRouter.DragThreshold, PointerRouter.NoScrolling);
        NotifyTutorialBegan(tutorial);
        if (PrefabLoader.LoadObject<SceneObject>(name)?.Clone() is not { } made)
        {
            Abandon();
            return;
        }
        var (overlay, started) = (made.Require<TutorialOverlay>(), endings);
        overlay.Report = step => tutorials.Step(step);
        overlay.Lost = hasPointed =>
        {
            if (started != endings)
                return;
            if (hasPointed)
                FinishTutorial(tutorial, name);
            else
                Abandon();
        };
        (made.Name, ActiveTutorial) = (name, made);
        Scenes.Persistent.Add(made);
    }

    public void AdvanceTutorial(string name, string trigger)
    {
        if (tutorials.IsActiveTutorial(name))
            ActiveTutorial!.Get<TutorialOverlay>()?.SetTrigger(trigger);
    }

    public void FinishTutorial(Tutorial tutorial, string name)
    {
        if (!tutorials.IsActiveTutorial(name))
            return;
        tutorials.Mark(tutorial);
        ClearScreen();
        if (tutorial == Tutorial.ClaimDialog)
            LevelUpController.DisplayIfNecessary(tutorials.SaveGame);
        NotifyTutorialEnded(tutorial);
    }

    /// <summary>Ends the running tutorial without marking it as seen.</summary>
    public void Abandon()
    {
        ClearScreen();
        if (running is { } tutorial)
            NotifyTutorialEnded(tutorial);
    }

    void ClearScreen()
    {
        var shown = ActiveTutorial;
        (ActiveTutorial, endings) = (null, endings + 1);
        if (OldDragThreshold >= 0)
            (PointerRouter.DragThreshold, OldDragThreshold) = (OldDragThreshold, -1);
        if (shown?.Get<Dialog>() is { } dialog)
            dialog.Dismiss();
        else
            shown?.Destroy();
    }

    void NotifyTutorialBegan(Tutorial tutorial)
    {
        running = tutorial;
        Notifications.PostNotification(TutorialManager.TutorialBeganNotification, this, new() { [TutorialManager.TutorialKey] = tutorial });
    }

    void NotifyTutorialEnded(Tutorial tutorial)
    {
        if (running == tutorial)
            running = null;
        Notifications.PostNotification(TutorialManager.TutorialEndedNotification, this, new() { [TutorialManager.TutorialKey] = tutorial });
    }

    public void ShowZAZTutorialMessage(
        Tutorial tutorial,
        string name,
        ZAZMessageKey messageID,
        bool repeatable = false,
        ZAZFlags flags = ZAZFlags.None
    ) => ShowTutorialMessageSequence(tutorial, name, repeatable, () => [TutorialSteps.Say(messageID) with { Flags = flags }]);

    /// <summary>Shows a plain alert. One that may come again has a box with which the player can stop that.</summary>
    public void ShowTutorialMessage(Tutorial tutorial, string name, string message, string title, bool repeatable)
    {
        IDialogTutorialStep alert = new SimpleDialogTutorialStep(message, title);
        ShowTutorialMessageSequence(
            tutorial,
            name,
            repeatable,
            () => [repeatable ? new HideForeverDialogTutorialStep(alert, tutorial, tutorials) : alert]
        );
    }

    /// <summary>Shows a sequence. Its steps are made only if it may start.</summary>
    public void ShowTutorialMessageSequence(Tutorial tutorial, string name, bool repeatable, Func<IDialogTutorialStep[]> messageGenerator)
    {
        if (tutorials.CanStartTutorial(tutorial))
            RunSequence(tutorial, name, repeatable, messageGenerator());
    }

    /// <summary>Shows a sequence without asking the rules whether it may start.</summary>
    public void RunSequence(Tutorial tutorial, string name, bool repeatable, IDialogTutorialStep[] messages) =>
        ShowStep(tutorial, name, messages, 0, null, repeatable);

    void ShowStep(Tutorial tutorial, string name, IDialogTutorialStep[] messages, long index, object? previousResult, bool repeatable)
    {
        if (index >= messages.Length)
        {
            if (!repeatable)
                tutorials.Mark(tutorial);
            NotifyTutorialEnded(tutorial);
            SequenceEnded?.Invoke();
            return;
        }
        if (index == 0)
            NotifyTutorialBegan(tutorial);
        var (started, isDone) = (endings, false);
        var shown = messages[index].Show(previousResult, Complete);
        if (isDone)
            return;
        if (shown == null)
            Complete(null, SkipAll);
        else
            (shown.Name, ActiveTutorial) = (name, shown);

        void Complete(object? result, int advance)
        {
            if (isDone || started != endings)
                return;
            isDone = true;
            if (tutorials.IsActiveTutorial(name))
                ActiveTutorial = null;
            ShowStep(tutorial, name, messages, index + 1 + advance, result, repeatable);
        }
    }
}
