/*
 * Shows hints that follow the phases of fishing. Build puts the hidden pills and this component
 * into one group, and the Controller shows and hides them. SwitchedToPhase picks the hint for a
 * new phase, Jigged and SetFightingPosition take hints away once the player acts, and OnUpdate
 * brings help during a fight. What the player has already seen or done is remembered in fields, so
 * it lasts as long as this component.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

/// Short hints for players of the first two levels: how to cast, to work the lure, to hook, to reel, and to reel harder.
public sealed class EarlyTutorials : TutorialsController.AbstractTutorialsDisplayer
{
    const float FirstHintTime = 2;
    const float Reminder = 6;
    const float FightReminder = 5;

    readonly SceneObject swipeUpToCast = Hint(Icons.ArrowUp, "Swipe up to cast");
    readonly SceneObject swipeToJig = Hint(Icons.Swipe, "Swipe to make the lure dance");
    readonly SceneObject swipeUpToSetHook = Hint(Icons.ArrowUp, "Swipe up to set the hook!");
    readonly SceneObject holdToReel = Hint(Icons.Hand, "Hold to reel the fish in", up: 40);
    readonly SceneObject pullDownToReelFaster = Hint(Icons.ArrowDown, "Pull down to reel faster", up: 40);
    bool showedCastMessage,
        hasJigged,
        pulledDownInFight;
    float lastFightInputTime;
    GenericPhase? phase;

    public static SceneObject Build()
    {
        var hints = new EarlyTutorials();
        return new Group
        {
            At = Place.Fill(),
            Components = { hints },
            Children = { hints.swipeUpToCast, hints.swipeToJig, hints.swipeUpToSetHook, hints.holdToReel, hints.pullDownToReelFaster },
        };
    }

    static SceneObject Hint(Sprite icon, string text, float up = 196) =>
        new Pill(text, icon, Palette.Cream, Palette.Ink, 84) { At = Place.Bottom(up), Shown = false };

    public override void SwitchedToPhase(GenericPhase next)
    {
        phase = next;
        // A cast reminder still pending from the last phase would otherwise appear in the middle
        // of the next.
        CancelInvoke(ShowSwipeToCast);
        switch (next)
        {
            case CastLinePhase:
                // After whatever else there is to say.
                MessageQueueManager.Instance.GameMessages.QueueMessage(new InvisibleActionMessage(), _ => TellHowToCast());
                break;
            case JiggingPhase:
                if (!hasJigged)
                    Controller.Display(swipeToJig);
                break;
            case HookPhase:
                Controller.Display(swipeUpToSetHook);
                break;
            case FightingPhase:
                // The wait for a reminder counts from the start of the fight, not from the last
                // input of an earlier one.
                lastFightInputTime = Clock.Time;
                Controller.Display(holdToReel);
                break;
        }
    }

    void TellHowToCast()
    {
        // The message queue may get here late, when the component is gone or the cast is over.
        if (!this.Exists() || phase is not CastLinePhase { Enabled: true })
            return;
        // Only the first cast gets the hint at once; later ones just get the reminder, if the
        // phase lasts that long.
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
        hasJigged = true;
        Controller.Hide(swipeToJig);
    }

    /// <summary>
    /// Only watches the input: the movement is handed back unchanged.
    /// </summary>
    public override Vector2 SetFightingPosition(Vector2 deltaPos)
    {
        lastFightInputTime = Clock.Time;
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
        if (phase is not FightingPhase { Enabled: true } fighting || Controller.AnyShowing)
            return;
        // With the last input at 10, the hint is due once the clock is past 15. Showing it does
        // not move that time, so it returns whenever no hint is showing, until the player acts.
        if (Clock.Time > lastFightInputTime + FightReminder)
        {
            Controller.Display(holdToReel);
        }
        else if (!pulledDownInFight && fighting.HookedFish is { Resting: true })
        {
            // Set on showing, not just on doing, so this hint appears once at most.
            pulledDownInFight = true;
            Controller.Display(pullDownToReelFaster);
        }
    }
}
