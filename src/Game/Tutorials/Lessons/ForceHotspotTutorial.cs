/*
 * Leads the aim by a chain of hints, each started as the follow-up of the one before. The two
 * opening messages end in DisplayDragToHotspot, which shows either the drag or the cast hint, and
 * CanCast accepts a cast only while the latter or the miss message is up. OnLateUpdate notices a
 * miss and sets missedHotspot before it resets the lake; SwitchedToPhase reads the flag when the
 * next cast begins. A hit, or 45 seconds spent in the cast phase, ends the lesson.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using static Halvik.LessonPieces;

namespace Halvik;

/// <summary>
/// Help for a player who keeps missing hotspots: casts start only from inside one, and come back until one lands there. Who never gets
/// that far is let go after a while.
/// </summary>
[LateOrder(LateStep.Hands)]
public sealed class ForceHotspotTutorial : TutorialsController.AbstractTutorialsDisplayer
{
    const float ReadingTime = 2,
        MissedTime = 10;

    readonly SceneObject catchBiggerFish = Hint(Icons.Fish, "Let's find you bigger fish"),
        thisIsAHotspot = Hint(Icons.Flame, "They gather at this hotspot"),
        dragToHotspot = Hint(Icons.Move, "Drag your aim onto the hotspot"),
        swipeUpToCast = Hint(Icons.ArrowUp, "Swipe up to cast"),
        missed = Hint(Icons.Target, "Missed! A green trail hits the hotspot"),
        greatJob = Banner("Great cast!", Face.Green),
        hotspotPointer = new HotspotPointer();
    bool displayedInitialMessages,
        missedHotspot;
    float practised;
    /// <summary>
    /// Handle of the last miss message, needed to take its follow-up back; null once PutMissAway
    /// has done so.
    /// </summary>
    IAction? missedDismissable;

    public static void AddTo(SceneObject holder)
    {
        var help = new ForceHotspotTutorial();
        holder.Add(
            help,
            help.hotspotPointer,
            help.catchBiggerFish,
            help.thisIsAHotspot,
            help.dragToHotspot,
            help.swipeUpToCast,
            help.missed,
            help.greatJob
        );
    }

    public override bool CanCast => IsAimed && (swipeUpToCast.Active || missed.Active);

    bool IsAimed => CurrentPhase is CastLinePhase cast && cast.ReticleInHotspot(1);
    bool LandedInHotspot => Lake.Game.LastCastResult?.Hotspot is HotspotType.Normal or HotspotType.Secret;

    public override void SwitchedToPhase(GenericPhase phase)
    {
        PutMissAway();
        switch (phase)
        {
            // Must stand before the next case, which would match too after a miss and hide
            // everything instead of showing the message.
            case CastLinePhase when missedHotspot:
                missedHotspot = false;
                missedDismissable = Controller.Display(missed, duration: MissedTime, after: DisplayDragToHotspot);
                Controller.Display(hotspotPointer);
                break;
            case CastLinePhase when displayedInitialMessages:
                Controller.HideAll(immediate: true);
                DisplayDragToHotspot();
                break;
            case CastLinePhase:
                displayedInitialMessages = true;
                Controller.Display(catchBiggerFish, duration: ReadingTime, after: DisplayHotspotPointer);
                break;
            case BeforeJiggingPhase:
                Controller.Hide(hotspotPointer, immediate: true);
                if (LandedInHotspot)
                    Controller.Display(greatJob, duration: ReadingTime, after: Object.Destroy);
                break;
        }
    }

    /// <summary>Brings a cast beside the hotspot back.</summary>
    protected override void OnLateUpdate()
    {
        if (LandedInHotspot || !CastHasLanded)
            return;
        // Set before the reset, because the cast phase that follows chooses its hint by this flag.
        missedHotspot = true;
        Lake.ResetToFirstPhase(GameFishingEndReason.None);
    }

    void DisplayHotspotPointer()
    {
        // This runs after a delay, and the phase may have changed meanwhile.
        if (CurrentPhase is not CastLinePhase)
            return;
        Controller.Display(thisIsAHotspot, duration: ReadingTime, after: DisplayDragToHotspot);
        Controller.Display(hotspotPointer);
    }

    /// <summary>Shows how to drag the aim to the hotspot, or to cast when it is there.</summary>
    void DisplayDragToHotspot()
    {
        if (CurrentPhase is not CastLinePhase)
            return;
        Controller.Hide(IsAimed ? dragToHotspot : swipeUpToCast);
        Controller.Display(IsAimed ? swipeUpToCast : dragToHotspot);
        Controller.Display(hotspotPointer);
    }

    /// <summary>Hides the word about the last cast, and forgets what was to follow it.</summary>
    void PutMissAway()
    {
        if (missedDismissable == null)
            return;
        Controller.GetActionRunner().RemoveAction(missedDismissable);
        Controller.Hide(missed);
        missedDismissable = null;
    }

    protected override void OnUpdate()
    {
        if (CurrentPhase is not CastLinePhase { Enabled: true } cast)
            return;
        // Adds up over all casts, and only while the cast phase is enabled: three tries with 15 s
        // of aiming each reach the 45 s of LongestPractice.
        if ((practised += Clock.DeltaTime) >= LongestPractice)
        {
            PutMissAway();
            Object.Destroy();
            return;
        }
        if (!cast.IsInputEnded())
            return;
        PutMissAway();
        // The opening messages lead to this hint by themselves, and greatJob ends the lesson, so a
        // touch that ends during them must not bring it up early.
        if (!catchBiggerFish.Active && !thisIsAHotspot.Active && !greatJob.Active)
            DisplayDragToHotspot();
    }
}
