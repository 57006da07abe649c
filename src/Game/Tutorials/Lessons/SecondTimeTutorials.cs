/*
 * Leads the player through the first challenge with a pointing finger, arrows and reports to the
 * analytics. SwitchedToPhase drives it: each phase hides the finger and then sets up the gesture
 * that fits. The first casting phase is locked until two queued messages are answered, and later
 * ones only get a reminder. While the lure is jigged, the finger shows swipes to a player who
 * waits, and OnUpdate holds the anchor that was dropped when the phase began.
 */
using Vantor.Engine;
using Vantor.Ui;
using Lesson = Halvik.AnalyticsEvents.Tutorial;

namespace Halvik;

/// <summary>The second lesson: the first challenge, with the gestures of the first lesson and none of its words.</summary>
public sealed class SecondTimeTutorials : TutorialsController.AbstractTutorialsDisplayer
{
    const float TimeUntilCastIsShown = 2,
        TimeUntilSwipesAreShown = 4;

    readonly TutorialFinger finger = new();
    readonly JiggingArrows arrows;
    readonly SceneObject missedBite = LessonPieces.MissedBite();
    readonly LureAnchor anchor = new();
    /// <summary>
    /// These outlast a phase: the first keeps the challenge from being told again at the next cast,
    /// the second tells a first jigging from a return to it.
    /// </summary>
    bool challengeShown,
        jiggingPhaseShown;

    /// <summary>
    /// The arrows share the lesson's finger, and a field initializer can't refer to another
    /// instance field, so they are made here.
    /// </summary>
    SecondTimeTutorials() => arrows = new(finger);

    public static void AddTo(SceneObject host)
    {
        var lesson = new SecondTimeTutorials();
        host.Add(lesson, lesson.arrows, lesson.missedBite, lesson.finger);
    }

    public override bool CanAim => false;

    static void Report(string step) => AnalyticsEvents.TutorialEventCompleted(Lesson.Challenge, step);

    public override void SwitchedToPhase(GenericPhase phase)
    {
        finger.Hide();
        switch (phase)
        {
            case CastLinePhase cast when !challengeShown:
                TellOfChallenge(cast);
                break;
            case CastLinePhase:
                RemindOfCasting();
                break;
            case BeforeJiggingPhase:
                Report("Cast Taken");
                break;
            case JiggingPhase jigging:
                // Jigging again after the first time means that no fish was hooked. The test must
                // come before the flag is set below, or the first jigging would count as a
                // failure.
                if (jiggingPhaseShown)
                    Report("Hook Failed");
                if (Lake.Input.PreviousPhase is HookPhase)
                    Controller.Display(missedBite, duration: LessonPieces.MissedBiteTime);
                jiggingPhaseShown = true;
                anchor.Drop(jigging);
                jigging.AttractionPattern = JiggingPhase.AttractionPatternDisplayType.None;
                Controller.Display(arrows);
                RemindOfSwiping();
                break;
            case HookPhase:
                finger.SwipeUpFast();
                DismissGuide();
                break;
            case FightingPhase:
                Report("Fish Hooked");
                finger.StartFighting(Lake);
                break;
            case NetPhase:
                Report("Fish Caught");
                break;
        }
    }

    void TellOfChallenge(CastLinePhase cast)
    {
        // One assignment sets both: the challenge counts as shown, and casting is locked until the
        // second message is answered.
        challengeShown = cast.InputDisabled = true;
        var messages = MessageQueueManager.Instance.GameMessages;
        messages.QueueZAZAlert(
            TutorialScript.Instance[ZAZMessageKey.COMPLETE_CHALLENGES],
            flags: ZAZFlags.ExplicitNonModal,
            callback: static _ => AnalyticsEvents.TutorialStarted(Lesson.Challenge)
        );
        messages.QueueAlert(
            $"Your first challenge: {(Lake.Game as SoloGame)?.CurrentChallenge?.GetGoalText(Lake.SaveGame)}",
            "Challenges",
            _ =>
            {
                Report("Challenge Confirmed");
                cast.InputDisabled = false;
                // The lesson may be gone by the time the player answers. Casting is unlocked
                // before this test, so that it comes back in either case.
                if (this.Exists())
                    RemindOfCasting();
            }
        );
    }

    void RemindOfCasting() => finger.After(TimeUntilCastIsShown, finger.SwipeUpSlowRepeat);

    void RemindOfSwiping() => finger.After(TimeUntilSwipesAreShown, ShowSwipes);

    /// <summary>Shows the swipes to a hand that rests, because no fish comes for a lure that only hangs.</summary>
    void ShowSwipes()
    {
        // With a fish on its way, a swipe isn't suggested; the question is put again 4 seconds
        // later.
        if (IsFishComing)
            RemindOfSwiping();
        else
            arrows.SwipeLeft();
    }

    public override void Jigged() => RemindOfSwiping();

    protected override void OnUpdate()
    {
        TakeSwipeForAnswer();
        if (CurrentPhase is JiggingPhase)
            anchor.Hold(speed: 5);
    }
}
