using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;

/// <summary>Shows one tutorial at a time: an overlay that points at buttons, or a sequence of messages.</summary>
public sealed class TutorialPresenter(TutorialManager tutorials)
{
    /// <summary>A number of steps that ends the sequence.</summary>
    public const int SkipAll = int.MaxValue;

    const int NoDragging = 10000;

    /// <summary>The tutorial that is running, or null.</summary>
    Tutorial? running;

    /// <summary>How many tutorials have ended, so that a step which answers too late is ignored.</summary>
    int endings;

    /// <summary>The overlay, or the object that the sequence shows now.</summary>
    public SceneObject? ActiveTutorial
    {
        get => field.OrNull();
        private set;
    }

    /// <summary>Tells that the running tutorial is being taken off the screen.</summary>
    public event Action? Cleared;

    /// <summary>Tells that the last message of a sequence has been answered.</summary>
    public event Action? SequenceEnded;

    /// <summary>The drag threshold before an overlay blocked scrolling; -1 when none does.</summary>
    public int OldDragThreshold { get; private set; } = -1;

    static NotificationCenter Notifications => NotificationCenter.DefaultCenter;

    public void BeginTutorial(Tutorial tutorial, string name)
    {
        if (!tutorials.CanStartTutorial(tutorial))
            return;
        if (OldDragThreshold == -1)
            (OldDragThreshold, PointerRouter.DragThreshold) = (PointerRouter.DragThreshold, NoDragging);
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
        Cleared?.Invoke();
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
    ) =>
        ShowTutorialMessageSequence(
            tutorial,
            name,
            repeatable,
            () => [new ZAZDialogTutorialStep(TutorialScript.Instance[messageID], flags)]
        );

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
            ShowTutorialMessageSequence(tutorial, name, messageGenerator(), repeatable);
    }

    /// <summary>Shows messages one after the other, whether or not the tutorial's rule would let it start.</summary>
    public void ShowTutorialMessageSequence(
        Tutorial tutorial,
        string name,
        IDialogTutorialStep[] messages,
        bool repeatable,
        long index = 0,
        object? previousResult = null
    )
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
            ShowTutorialMessageSequence(tutorial, name, messages, repeatable, index + 1 + advance, result);
        }
    }
}
