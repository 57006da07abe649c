using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// Tells the player to let go when the line is about to break. The first time, the game stands still until they do, but not in a
/// tournament.
/// </summary>
public sealed class LineTensionTutorial : TutorialsController.AbstractTutorialsDisplayer
{
    public const string Advice = "Let go to ease the line!";
    const float DangerousTension = .9f;

    static readonly ZAZMessageKey[] Explanations = [ZAZMessageKey.LINE_TENSION_TUTORIAL_1, ZAZMessageKey.LINE_TENSION_TUTORIAL_2];

    readonly SceneObject liftFingerToLetOff = new Pill(Advice, Icons.Warning, Palette.Red, Palette.Cream, 84)
    {
        At = Place.On(.5f, .74f),
        Shown = false,
    };
    bool shouldStopTime,
        timeStopped,
        guideTalking;
    int guideTalkedCount;

    public static void AddTo(SceneObject host)
    {
        var hint = new LineTensionTutorial();
        host.Add(hint, hint.liftFingerToLetOff);
    }

    public override void SwitchedToPhase(GenericPhase phase)
    {
        if (phase is CastLinePhase)
            shouldStopTime = !Lake.Game.TimedGame && !(Lake.Game.CanFail && Seen.HasSeenTutorial(Tutorial.LineTension));
    }

    // After the ring has decided what it says in this frame.
    protected override void OnLateUpdate()
    {
        if (CurrentPhase is not FightingPhase fighting || guideTalking && Lake.Ring.Input.Touching)
            return;
        if (!Lake.Ring.Input.Touching)
        {
            if (guideTalking)
                DismissGuide();
            Controller.Hide(liftFingerToLetOff);
            if (timeStopped)
                fighting.ResumeTime();
            timeStopped = false;
        }
        else if (Controller.IsShowing(liftFingerToLetOff))
        {
            // The ring gives another order, such as to reel in a fish that has tired.
            if (!timeStopped && !Lake.Ring.Warns)
                Controller.Hide(liftFingerToLetOff, immediate: true);
        }
        else if (
            Lake.FishingLine.TensionPercent > DangerousTension
            && Lake.Ring.Warns
            // The ring names a dart only in the frame after its start.
            && !fighting.Fight.DartActive
            && (shouldStopTime || !Controller.AnyShowing)
        )
        {
            Controller.Display(liftFingerToLetOff);
            if (shouldStopTime)
                StopTime(fighting);
        }
    }

    void StopTime(FightingPhase fighting)
    {
        timeStopped = true;
        if (guideTalkedCount < Explanations.Length)
        {
            guideTalking = true;
            Say(Explanations[guideTalkedCount++], then: () => guideTalking = false);
        }
        fighting.StopTime();
        if (Lake.Game.CanFail)
            Seen.SetHasSeenTutorial(Tutorial.LineTension, true);
    }
}
