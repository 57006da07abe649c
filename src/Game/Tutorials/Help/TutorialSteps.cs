using Vantor.Engine;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik;

/// <summary>Called when a step has ended. `advance` is the number of steps to skip.</summary>
public delegate void TutorialStepCompletion(object? result, int advance);

/// <summary>One step of a sequence.</summary>
public interface IDialogTutorialStep
{
    /// <summary>Shows the step and returns its object. One that shows nothing and has not completed ends its sequence.</summary>
    SceneObject? Show(object? previousResult, TutorialStepCompletion onComplete);
}

/// <summary>A step that can be taken off the screen, which completes it.</summary>
public interface IDismissableDialogTutorialStep : IDialogTutorialStep
{
    void Dismiss();
}

/// <summary>A step that shows a line of the guide.</summary>
public sealed record ZAZDialogTutorialStep(ZAZMessage? Message, ZAZFlags Flags = ZAZFlags.None, Action<ZAZDialog>? OnShow = null)
    : IDismissableDialogTutorialStep
{
    public SceneObject? Show(object? previousResult, TutorialStepCompletion onComplete)
    {
        if (Message == null || ZAZDialog.MakeZAZSay(Message, 0, Flags, () => onComplete(null, 0)) is not { } guide)
            return null;
        OnShow?.Invoke(guide);
        return guide.Object;
    }

    public void Dismiss() => ZAZDialog.MakeZAZSay(null);
}

/// <summary>A step that shows an alert with "OK".</summary>
public sealed class SimpleDialogTutorialStep(string message, string title) : IDismissableDialogTutorialStep
{
    AbstractDialog? activeDialog;

    public SceneObject? Show(object? previousResult, TutorialStepCompletion onComplete)
    {
        if (MessageQueueManager.Instance.DialogRoot is { } root)
            activeDialog = Dialog.ShowAlert(root, message, title, "OK", null, null, (_, _) => onComplete(null, 0), 0);
        return activeDialog?.Object;
    }

    public void Dismiss()
    {
        activeDialog.OrNull()?.Dismiss();
        activeDialog = null;
    }
}

/// <summary>Closes another step after some seconds, unless the player has done so.</summary>
public sealed record AutoDismissTutorialStep(IDismissableDialogTutorialStep WrappedStep, float DismissDelay) : IDialogTutorialStep
{
    public SceneObject? Show(object? previousResult, TutorialStepCompletion onComplete)
    {
        var dismissal = ThreadingUtil.Instance.RunLater(WrappedStep.Dismiss, DismissDelay);
        return WrappedStep.Show(previousResult, Complete);

        void Complete(object? result, int advance)
        {
            ThreadingUtil.Instance.CancelRunLater(dismissal);
            onComplete(result, advance);
        }
    }
}

/// <summary>
/// A step that asks a question. Each answer moves on by its number of steps; anything but the first answer counts as the
/// second.
/// </summary>
public sealed class ConditionalDialogTutorialStep(
    string message,
    string title,
    string optionA,
    string optionB,
    int stepsForA,
    int stepsForB
) : IDialogTutorialStep
{
    public SceneObject? Show(object? previousResult, TutorialStepCompletion onComplete) =>
        MessageQueueManager.Instance.DialogRoot is not { } root
            ? null
            : Dialog
                .ShowAlert(
                    root,
                    message,
                    title,
                    optionA,
                    optionB,
                    null,
                    (_, answer) => onComplete(null, (answer == DialogResult.Yes ? stepsForA : stepsForB) - 1),
                    0
                )
                ?.Object;
}

/// <summary>Gives another step's dialog the box "Don't show this again".</summary>
public sealed record HideForeverDialogTutorialStep(IDialogTutorialStep WrappedStep, Tutorial ToMarkAsViewed, TutorialManager Owner)
    : IDialogTutorialStep
{
    public SceneObject? Show(object? previousResult, TutorialStepCompletion onComplete)
    {
        Dialog? dialog = null;
        var shown = WrappedStep.Show(previousResult, Complete);
        dialog = shown?.Get<Dialog>();
        if (dialog == null)
            EngineLog.Write(LogLevel.Warning, $"Invalid wrapped tutorial step for hiding {ToMarkAsViewed} forever");
        dialog?.HideForeverAvailable = true;
        return shown;

        void Complete(object? result, int advance)
        {
            var isTicked = dialog.OrNull()?.HideForever == true;
            Owner.SetHasSeenTutorial(ToMarkAsViewed, isTicked);
            onComplete(result, isTicked ? TutorialRunner.SkipAll : advance);
        }
    }
}

/// <summary>A step that shows a message at once, outside of the queues.</summary>
public sealed class MessageTutorialStep(IQueueableMessage message) : IDismissableDialogTutorialStep, IQueueableMessageDisplayer
{
    TutorialStepCompletion? completion;

    public SceneObject? Show(object? previousResult, TutorialStepCompletion onComplete)
    {
        if (MessageQueueManager.Instance.DialogRoot is not { } root)
            return null;
        var before = root.Children.Count;
        (completion, message.Queue) = (onComplete, this);
        message.Show();
        return root.Children.Count > before ? root.Children[^1] : null;
    }

    public void Dismiss()
    {
        var complete = completion;
        completion = null;
        message.Hide();
        complete?.Invoke(null, 0);
    }

    public void MessageDismissed(IQueueableMessage closedMessage, DialogResult result, ObjectDictionary? userInfo = null) =>
        completion?.Invoke(userInfo, 0);
}

/// <summary>A step that runs an action, at once or after a pause in which an empty object stands in for the tutorial.</summary>
public sealed record InvisibleActionTutorialStep(Action? Action, int Advance = 0, float DismissDelay = 0) : IDialogTutorialStep
{
    public SceneObject? Show(object? previousResult, TutorialStepCompletion onComplete)
    {
        var placeholder = DismissDelay > 0 ? Scenes.Persistent.Add(new SceneObject("Pause")) : null;
        if (placeholder == null)
            Finish();
        else
            ThreadingUtil.Instance.RunLater(Finish, DismissDelay);
        return placeholder;

        void Finish()
        {
            Action?.Invoke();
            onComplete(null, Advance);
            placeholder.OrNull()?.Destroy();
        }
    }
}

/// <summary>Short names for the steps that most sequences are made of.</summary>
public static class TutorialSteps
{
    const float TimeToReadInPassing = 6;

    public static ZAZDialogTutorialStep Say(ZAZMessageKey key, params object?[] values) =>
        new(TutorialScript.Instance[key]?.Format(values));

    /// <summary>A line without a button, which is shown while the player does what it says.</summary>
    public static AutoDismissTutorialStep SayInPassing(ZAZMessageKey key, ZAZFlags flags = ZAZFlags.None) =>
        new(Say(key) with { Flags = flags }, TimeToReadInPassing);

    public static InvisibleActionTutorialStep Do(Action action) => new(action);
}
