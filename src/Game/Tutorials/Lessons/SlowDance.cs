using Vantor.Engine;
using Vantor.Util;

/// <summary>Tells a slow hand once in an outing why no fish comes: the lure's dance runs out of time, again and again.</summary>
public sealed class SlowDance : TutorialsController.AbstractTutorialsDisplayer
{
    const int InterruptionsBeforeMessage = 3;

    /// <summary>When the last right swipe of an unfinished dance was.</summary>
    float? lastStep;
    int interruptions;
    bool isTold,
        isSpeaking;

    public static void AddTo(SceneObject host) => host.Add(new SlowDance());

    static NotificationCenter Notifications => NotificationCenter.DefaultCenter;

    protected override void OnDestroy() => Notifications.RemoveObserver(this);

    public override void SwitchedToPhase(GenericPhase phase)
    {
        Notifications.RemoveObserver(this);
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
    }

    void StepCompleted(Notification notification) => lastStep = Clock.Time;

    void Completed(Notification notification) => (lastStep, interruptions) = (null, 0);

    void Failed(Notification notification)
    {
        // A wrong swipe, with which players find out a pattern, comes sooner.
        var ranOutOfTime = Clock.Time - lastStep > JigSequence.LongestPause;
        lastStep = null;
        // Whoever sees a fish come does well to keep the lure still.
        var isFishComing = Lake.Status.CurrentFish.Exists();
        if (isTold || !ranOutOfTime || isFishComing || ++interruptions < InterruptionsBeforeMessage)
            return;
        isTold = true;
        var advice = TutorialSteps.SayInPassing(ZAZMessageKey.ADJUST_SWIPE_SPEED, ZAZFlags.BottomRight);
        isSpeaking = advice.Show(null, (_, _) => isSpeaking = false) != null;
    }
}
