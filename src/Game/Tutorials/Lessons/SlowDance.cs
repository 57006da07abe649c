using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>Tells a slow hand once why no fish comes: the lure's dance runs out of time again and again, or the lure only hangs.</summary>
public sealed class SlowDance : TutorialsController.AbstractTutorialsDisplayer
{
    const int InterruptionsBeforeMessage = 3;
    const float LongestRest = 8;

    /// <summary>When the last right swipe of an unfinished dance was.</summary>
    float? lastStep;
    int interruptions;
    bool isSpeaking;

    public static void AddTo(SceneObject host) => host.Add(new SlowDance());

    /// <summary>A lesson that teaches the dance has words of its own.</summary>
    bool IsHelpful => !IsFishComing && !Controller.AnyShowing;

    static NotificationCenter Notifications => NotificationCenter.DefaultCenter;

    protected override void OnDestroy() => Notifications.RemoveObserver(this);

    public override void SwitchedToPhase(GenericPhase phase)
    {
        Notifications.RemoveObserver(this);
        CancelInvoke();
        if (isSpeaking)
            DismissGuide();
        // Whoever gets a bite needs no help, and it was the fish that interrupted this dance.
        if (phase is HookPhase)
            (lastStep, interruptions) = (null, 0);
        if (phase is not JiggingPhase)
            return;
        Notifications.AddObserver(StepCompleted, JiggingPhase.JigPatternStepCompletedNotification);
        Notifications.AddObserver(Completed, JiggingPhase.JigPatternFinishedNotification);
        Notifications.AddObserver(Failed, JiggingPhase.JigPatternFailedNotification);
        Invoke(Explain, LongestRest);
    }

    void StepCompleted(Notification notification)
    {
        CancelInvoke();
        lastStep = Clock.Time;
    }

    /// <summary>Whoever has danced to the end does well to wait for a bite.</summary>
    void Completed(Notification notification)
    {
        CancelInvoke();
        (lastStep, interruptions) = (null, 0);
    }

    void Failed(Notification notification)
    {
        // A wrong swipe, with which players find out a pattern, comes sooner.
        var ranOutOfTime = Clock.Time - lastStep > JigSequence.LongestPause;
        lastStep = null;
        CancelInvoke();
        Invoke(Explain, LongestRest);
        if (ranOutOfTime && IsHelpful && ++interruptions >= InterruptionsBeforeMessage)
            Explain();
    }

    void Explain()
    {
        var schedule = Lake.SaveGame.GameData.Schedule;
        if (schedule.SlowDanceExplained)
            return;
        if (!IsHelpful)
        {
            Invoke(Explain, LongestRest);
            return;
        }
        schedule.SlowDanceExplained = true;
        var advice = TutorialSteps.SayInPassing(ZAZMessageKey.ADJUST_SWIPE_SPEED, ZAZFlags.BottomRight);
        isSpeaking = advice.Show(null, (_, _) => isSpeaking = false) != null;
    }
}
