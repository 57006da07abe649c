/*
 * Drives a loop of explaining, showing and counting around the jigging phase. On entry
 * SwitchedToPhase subscribes to the phase's notifications, shuts out fish and fixes the lure.
 * Explain then stops time, and its callback resumes it and starts ShowPattern, which later casts
 * reach directly. JigPatternCompleted and JigPatternFailed keep the counts, and Finish ends the
 * lesson when enough patterns are done or practice has lasted 45 seconds. Each change of phase
 * first undoes the finger, the delayed call and the subscriptions, so coming back does not
 * register twice.
 */
using Vantor.Engine;
using Vantor.Ui;
using Vantor.Util;
using Lesson = Halvik.AnalyticsEvents.Tutorial;

namespace Halvik;

/// <summary>
/// Teaches the lure's jig pattern in the water. Time stands still while the guide explains, and no fish comes until the player has
/// completed the pattern twice, or has tried for so long that a bite is due.
/// </summary>
public sealed class JiggingTutorial : TutorialsController.AbstractTutorialsDisplayer
{
    public const int Level = 3;
    const int PatternsBeforeFight = 2,
        FailedAttemptsBeforeMessage = 5;
    const float TimeBetweenCountedFails = .75f,
        TimeUntilPatternIsShown = 1,
        TimeUntilLureIsSeen = 1.2f;

    /// <summary>The guide stands at the right, because the pattern's tiles are at the bottom left.</summary>
    const ZAZFlags Aside = ZAZFlags.BottomRight;

    readonly TutorialFinger finger = new();
    readonly JiggingArrows jigPattern;
    readonly LureAnchor anchor = new();
    bool patternShown;
    /// <summary>
    /// patternsCompleted counts across casts; patternsFailed starts again with each new one at the
    /// latest.
    /// </summary>
    int patternsCompleted,
        patternsFailed;
    /// <summary>
    /// Minus infinity makes the first failure count, however early it comes.
    /// </summary>
    float lastFailTime = float.NegativeInfinity,
        practised;

    JiggingTutorial() => jigPattern = new(finger) { OnlyLit = true };

    public static void AddTo(SceneObject holder)
    {
        var lesson = new JiggingTutorial();
        holder.Add(lesson, lesson.jigPattern, lesson.finger);
    }

    public static bool ShouldShow(SaveGame save) =>
        !save.Tutorials.HasSeenTutorial(Tutorial.Jigging) && save.GameData.Player.Level >= Level;

    public override bool HoldsClock => patternsCompleted < PatternsBeforeFight && CurrentPhase is JiggingPhase;

    static NotificationCenter Notifications => NotificationCenter.DefaultCenter;
    LureBehavior Lure => CurrentPhase!.Lure!;

    protected override void OnDestroy() => Notifications.RemoveObserver(this);

    public override void SwitchedToPhase(GenericPhase phase)
    {
        finger.Hide();
        CancelInvoke(Explain);
        Notifications.RemoveObserver(this);
        if (phase is not JiggingPhase jigging)
        {
            // The guide's line is about a lure that is no longer in the water.
            if (Lake.Input.PreviousPhase is JiggingPhase)
                DismissGuide();
            return;
        }
        // The guide stands before it.
        Lake.Status.SetResetButtonToNothing();
        jigging.AttractionPattern = JiggingPhase.AttractionPatternDisplayType.Full;
        Notifications.AddObserver(JigPatternCompleted, JiggingPhase.JigPatternFinishedNotification);
        Notifications.AddObserver(JigPatternFailed, JiggingPhase.JigPatternFailedNotification);
        patternsFailed = 0;
        if (patternsCompleted < PatternsBeforeFight)
            Lure.FixedAttractionRadius = 0;
        anchor.Drop(jigging);
        if (patternShown)
            ShowPattern(jigging);
        else
            Invoke(Explain, TimeUntilLureIsSeen);
    }

    void Explain()
    {
        if (CurrentPhase is not JiggingPhase { Enabled: true } jigging)
            return;
        jigging.StopTime();
        AnalyticsEvents.TutorialStarted(Lesson.JigJig);
        MessageQueueManager.Instance.GameMessages.QueueZAZAlert(
            TutorialScript.Instance[ZAZMessageKey.JIG_PATTERN_ADVICE],
            callback: _ =>
            {
                // The message waits in a queue, and the lesson or the lake may be gone by the time
                // it is confirmed.
                if (!this.Exists() || !Lake.Exists())
                    return;
                AnalyticsEvents.TutorialEventCompleted(Lesson.JigJig, "Explanation Confirmed");
                jigging.ResumeTime();
                patternShown = true;
                var directions = string.Join("...", Lure.ReferenceLure.Pattern);
                ZAZDialog.MakeZAZSay(TutorialScript.Instance[ZAZMessageKey.JIG_PATTERN_DISPLAY]?.Format(directions), flags: Aside);
                ShowPattern(jigging);
            }
        );
    }

    void ShowPattern(JiggingPhase jigging)
    {
        jigging.UnlockCurrentLurePattern();
        finger.After(TimeUntilPatternIsShown, ShowJigPattern);
    }

    void ShowJigPattern()
    {
        Controller.Display(jigPattern);
        // Passes itself as the next step, so the swipe repeats. SelectMany joins the strokes of
        // all directions in the pattern into one run of the finger.
        finger.ShowSwipe(4, 4, .25f, .2f, 1, ShowJigPattern, [.. Lure.ReferenceLure.Pattern.SelectMany(TutorialFinger.JigSwipe)]);
    }

    void JigPatternFailed(Notification notification)
    {
        // A skipped failure does not move lastFailTime: of failures at 0, .5 and .8 s the second
        // is skipped, and the third counts, being .8 s after the first.
        if (Clock.Time - lastFailTime < TimeBetweenCountedFails)
            return;
        lastFailTime = Clock.Time;
        // Inequality lets the advice through once, at the fifth failure; the sixth and later ones
        // pass in silence until the count is reset.
        if (++patternsFailed != FailedAttemptsBeforeMessage)
            return;
        Say(ZAZMessageKey.ADJUST_SWIPE_SPEED, flags: Aside);
        // `SlowDance` has the same advice.
        Lake.SaveGame.GameData.Schedule.SlowDanceExplained = true;
    }

    void JigPatternCompleted(Notification notification)
    {
        patternsCompleted++;
        // A success after five failures first clears the advice and the count, even if it is the
        // second pattern. Fish may come from then on, but the lesson ends only with a later
        // pattern or by time.
        if (patternsFailed >= FailedAttemptsBeforeMessage)
        {
            DismissGuide();
            patternsFailed = 0;
        }
        else if (patternsCompleted >= PatternsBeforeFight)
        {
            AnalyticsEvents.TutorialCompleted(Lesson.JigJig);
            Finish();
        }
        if (patternsCompleted >= PatternsBeforeFight)
            Lure.FixedAttractionRadius = null;
    }

    void Finish()
    {
        Seen.SetHasSeenTutorial(Tutorial.Jigging, true);
        DismissGuide();
        Lake.Status.SetResetButtonToRecast();
        Lure.FixedAttractionRadius = null;
        Object.Destroy();
    }

    protected override void OnUpdate()
    {
        if (CurrentPhase is not JiggingPhase)
            return;
        if (patternsCompleted < PatternsBeforeFight)
            anchor.Hold(speed: 1);
        // Practice counts from the confirmed explanation, and only in the jigging phase. Who runs
        // out of time is marked as having seen the lesson, without the analytics event for
        // completion.
        if (patternShown && (practised += Clock.DeltaTime) >= LessonPieces.LongestPractice)
            Finish();
    }
}
