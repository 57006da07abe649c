using System.Numerics;
using Vantor.Engine;
using Vantor.Ui;
using static Halvik.LessonPieces;

namespace Halvik;

/// <summary>Short hints for players of the first two levels: how to cast, to work the lure, to hook, to reel, and to reel harder.</summary>
public sealed class EarlyTutorials : TutorialsController.AbstractTutorialsDisplayer
{
    const float FirstHintTime = 2;
    const float Reminder = 6;

    /// <summary>How many seconds a hand rests at the lure or in a fight before it is told what to do.</summary>
    const float LongestRest = 5;

    readonly SceneObject swipeUpToCast = Hint(Icons.ArrowUp, "Swipe up to cast");
    readonly SceneObject swipeToJig = Hint(Icons.Swipe, "Swipe left, right or down to work the lure");
    readonly SceneObject swipeUpToSetHook = Hint(Icons.ArrowUp, "Swipe up to set the hook!");
    readonly SceneObject missedBite = MissedBite();
    readonly SceneObject holdToReel = Hint(Icons.Hand, "Hold to reel the fish in", UnderRing);
    readonly SceneObject pullDownToReelFaster = Hint(Icons.ArrowDown, "Pull down to reel faster", UnderRing);
    bool showedCastMessage,
        toldToPullDown,
        pulledDownInFight;
    float lastInputTime;

    public static void AddTo(SceneObject host)
    {
        var hints = new EarlyTutorials();
        host.Add(
            hints,
            hints.swipeUpToCast,
            hints.swipeToJig,
            hints.swipeUpToSetHook,
            hints.missedBite,
            hints.holdToReel,
            hints.pullDownToReelFaster
        );
    }

    /// <summary>Whether the player can aim: from the level at which it is taught, and whenever that lesson is played again.</summary>
    public override bool CanAim => Lake.Game is TutorialGame || Lake.SaveGame.GameData.Player.Level >= AimingTutorial.Level;

    public override void SwitchedToPhase(GenericPhase phase)
    {
        CancelInvoke(ShowSwipeToCast);
        lastInputTime = Clock.Time;
        switch (phase)
        {
            case CastLinePhase when !Controller.AnyShowing:
                // The hint comes after all messages that wait.
                MessageQueueManager.Instance.GameMessages.QueueMessage(new InvisibleActionMessage(), _ => TellHowToCast());
                break;
            case JiggingPhase when Lake.Input.PreviousPhase is HookPhase:
                Controller.Display(missedBite, duration: MissedBiteTime);
                break;
            case HookPhase:
                Controller.Display(swipeUpToSetHook);
                break;
            case FightingPhase:
                // An outing has that hint in one fight only.
                pulledDownInFight |= toldToPullDown;
                // The reel takes its place.
                Controller.Hide(swipeUpToSetHook, immediate: true);
                Controller.Display(holdToReel);
                break;
        }
    }

    void TellHowToCast()
    {
        if (!this.Exists() || CurrentPhase is not CastLinePhase { Enabled: true })
            return;
        if (!showedCastMessage)
            Controller.Display(swipeUpToCast, duration: FirstHintTime);
        showedCastMessage = true;
        Invoke(ShowSwipeToCast, Reminder);
    }

    void ShowSwipeToCast()
    {
        if (!Controller.AnyShowing)
            Controller.Display(swipeUpToCast);
    }

    public override void Jigged()
    {
        lastInputTime = Clock.Time;
        Controller.Hide(swipeToJig);
    }

    public override Vector2 SetFightingPosition(Vector2 deltaPos)
    {
        lastInputTime = Clock.Time;
        Controller.Hide(holdToReel);
        if (MathF.Abs(deltaPos.Y) > LineFight.RadialDeadZone)
        {
            pulledDownInFight = true;
            Controller.Hide(pullDownToReelFaster);
        }
        return deltaPos;
    }

    protected override void OnUpdate()
    {
        if (CurrentPhase is JiggingPhase { Enabled: true })
            WatchLure();
        else if (CurrentPhase is FightingPhase { Enabled: true } fighting)
            WatchFight(fighting);
    }

    /// <summary>No fish comes for a lure that only hangs.</summary>
    void WatchLure()
    {
        if (IsFishComing)
            Controller.Hide(swipeToJig);
        else if (Clock.Time > lastInputTime + LongestRest && !Controller.AnyShowing)
            Controller.Display(swipeToJig);
    }

    void WatchFight(FightingPhase fighting)
    {
        // The ring's order comes first, and the hint comes back when it is obeyed.
        var (warns, darts) = (Lake.Ring.Warns, Lake.Ring.DartCue != 0);
        if (warns)
            Controller.Hide(holdToReel, immediate: true);
        if (warns || darts)
            Controller.Hide(pullDownToReelFaster, immediate: true);
        if (warns || Controller.AnyShowing)
            return;
        if (Clock.Time > lastInputTime + LongestRest)
        {
            Controller.Display(holdToReel);
        }
        else if (!darts && !pulledDownInFight && fighting.HookedFish is { Fight.Resting: true })
        {
            toldToPullDown = true;
            Controller.Display(pullDownToReelFaster);
        }
    }
}
