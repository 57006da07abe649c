/*
 * Drives the aiming lesson from phase changes and two updates per frame, which share
 * successfulCasts as the index into CastFan.PracticeHotspots. SwitchedToPhase prepares the water
 * and calls ShowCasting; OnUpdate then notices when the aim enters or leaves the hotspot and calls
 * ReachedHotspot for the next hints. OnLateUpdate counts and takes back a cast before the last,
 * which leads to ShowCasting again with the next hotspot. The last cast goes on to jigging, and
 * Finish records the lesson as seen.
 */
using System.Numerics;
using Vantor.Engine;
using static Halvik.ZAZMessageKey;
using Lesson = Halvik.AnalyticsEvents.Tutorial;

namespace Halvik;

/// <summary>
/// Teaches to drag the aim onto a hotspot, at two that are moved within easy reach. A cast waits until the aim is there. The first is for
/// practice and comes straight back, the second is fished.
/// </summary>
[LateOrder(LateStep.Hands)]
public sealed class AimingTutorial : TutorialsController.AbstractTutorialsDisplayer
{
    public const int Level = 2;
    /// <summary>
    /// Applies only while dragging, so the aim must come further inside before it snaps. After
    /// release the full hotspot counts, at 1, the same measure that CanCast uses.
    /// </summary>
    const float SnapTolerance = .75f;
    const ZAZFlags Aside = ZAZFlags.BottomRight | ZAZFlags.NoBackground;

    /// <summary>
    /// Static because the choice is made before the lesson that it concerns exists.
    /// </summary>
    static bool showOnNextGame;

    readonly HotspotPointer hotspotPointer = new();
    readonly TutorialFinger finger = new();
    int successfulCasts;
    bool draggedOnce,
        draggedToHotspot,
        isOver;
    bool canPause = true;

    static AimingTutorial() => FreshStart.Add(static () => showOnNextGame = false);

    public static void AddTo(SceneObject holder)
    {
        // Pointer and finger sit on the same holder as the lesson, so destroying that object in
        // Finish removes them too.
        var lesson = new AimingTutorial();
        holder.Add(lesson, lesson.hotspotPointer, lesson.finger);
    }

    public static void ShowOnNextGame() => showOnNextGame = true;

    /// <summary>Whether the lesson is shown. Asking uses up a replay that the player has chosen.</summary>
    public static bool ShouldShow(SaveGame save)
    {
        // Reads the flag and clears it before deciding, so one request gives one replay. A replay
        // ignores both the level and whether the lesson was seen; otherwise the player must be at
        // least at level 2 and not have seen it.
        var isReplay = showOnNextGame;
        showOnNextGame = false;
        return isReplay || !save.Tutorials.HasSeenTutorial(Tutorial.AimCast) && save.GameData.Player.Level >= Level;
    }

    public override bool CanCast => CurrentPhase is CastLinePhase cast && cast.ReticleInHotspot(1);
    public override bool CanOpenGear => isOver && base.CanOpenGear;
    public override bool CanPause => canPause;
    public override bool HoldsClock => !isOver && CurrentPhase is CastLinePhase;

    /// <summary>
    /// With two hotspots this is false at 0 casts and true from 1 on, so only the first cast is
    /// taken back.
    /// </summary>
    bool IsLastPractice => successfulCasts >= CastFan.PracticeHotspots.Length - 1;
    LakeCastArea Water => Lake.LakeCastArea;

    static void Report(string step) => AnalyticsEvents.TutorialEventCompleted(Lesson.Aiming, step);

    public override void SwitchedToPhase(GenericPhase phase)
    {
        switch (phase)
        {
            // The distances are scaled before the reset leaves this phase, so they already hold
            // when ShowCasting selects a hotspot.
            case WelcomePhase:
                Water.AimStraightAhead(Water.MinSecretHotspotDistance);
                foreach (var (slice, share) in CastFan.PracticeHotspots)
                    Water.CastAreas[slice].Distance *= share;
                Lake.ResetToFirstPhase(GameFishingEndReason.None);
                break;
            case CastLinePhase cast:
                ShowCasting(cast);
                break;
            case BeforeJiggingPhase { Lure: { CastResult: { } landed } lure }:
                // Pausing stays off from here until the cast is either taken back in OnLateUpdate
                // or reaches jigging; both set canPause again.
                canPause = false;
                finger.Hide();
                if (!IsLastPractice)
                    DismissGuide();
                // A practice cast keeps its place and distance but is rated on target without a
                // hotspot. The last cast is turned into a perfect one.
                lure.CastResult = IsLastPractice
                    ? Water.AsPerfect(landed)
                    : new(landed.Location, 0, CastDistance.OnTarget, CastDirection.OnLine, HotspotType.None, landed.Distance);
                Controller.Hide(hotspotPointer, immediate: true);
                break;
            case JiggingPhase when Lake.Input.PreviousPhase is BeforeJiggingPhase:
                Lake.Status.PauseButtonVisible = canPause = true;
                successfulCasts++;
                // A player who cast without pressing "Next" has read enough.
                DismissGuide();
                break;
        }
    }

    /// <summary>Brings a practice cast back.</summary>
    protected override void OnLateUpdate()
    {
        if (IsLastPractice || !CastHasLanded)
            return;
        // Counts before the reset, because ShowCasting uses the number to choose the hotspot:
        // after the first cast it goes from 0 to 1 and selects the second entry.
        successfulCasts++;
        Lake.Status.PauseButtonVisible = canPause = true;
        Lake.ResetToFirstPhase(GameFishingEndReason.ResetAfterCast);
        Report("Cast Taken");
    }

    void ShowCasting(CastLinePhase cast)
    {
        // After the last cast the count equals the length, so a return to casting must not index
        // the array.
        if (successfulCasts < CastFan.PracticeHotspots.Length)
            Lake.Hotspots.SwitchToHotspot(CastFan.PracticeHotspots[successfulCasts].Slice);
        Controller.Display(hotspotPointer);
        // The guide stands before it.
        Lake.Status.SetResetButtonToNothing();
        draggedToHotspot = false;
        if (successfulCasts == 0)
        {
            AnalyticsEvents.TutorialStarted(Lesson.Aiming);
            Say(DRAG_TO_HOTSPOT_1, 0, Aside);
        }
        else
        {
            Report("Cast Speed Message Displayed");
            Say(DRAG_TO_HOTSPOT_3, .25f, Aside, static () => Report("Cast Speed Confirmed"));
        }
        ShowDragToHotspot(cast);
    }

    /// <summary>
    /// The aim stands apart from the touch by ReticleOffsetFromTouch, so the finger's target is
    /// shifted by as much to bring the aim, not the fingertip, onto the hotspot. Both ends are
    /// functions because handle and pointer can move.
    /// </summary>
    void ShowDragToHotspot(CastLinePhase cast) =>
        finger.ShowDragToTarget(
            () => cast.HandleInWindow,
            () => hotspotPointer.Viewport - new Vector2(0, CastLinePhase.ReticleOffsetFromTouch)
        );

    protected override void OnUpdate()
    {
        // Only the last cast may go on through the water transition; the first is brought back
        // instead.
        if (CurrentPhase is BeforeJiggingPhase)
            Lake.WaterTransition.Enabled = IsLastPractice;
        if (CurrentPhase is not CastLinePhase { Enabled: true } cast)
            return;
        if (cast.DraggingReticle && !draggedOnce)
        {
            draggedOnce = true;
            Report("Target Dragged");
        }
        // Wherever in the hotspot the player lets go, the aim is there, as a cast is possible from then on.
        if (cast.ReticleInHotspot(cast.DraggingReticle ? SnapTolerance : 1) != draggedToHotspot)
        {
            // Flips only when the state changes, so sound, report and hints come once per arrival
            // and not in every frame.
            draggedToHotspot = !draggedToHotspot;
            if (draggedToHotspot)
            {
                ReachedHotspot(cast);
            }
            else
            {
                DismissGuide();
                if (!isOver)
                    ShowDragToHotspot(cast);
            }
        }
        // Holds the aim in place during practice. At the last hotspot the player may drag it out
        // again, which closes the guide and brings the finger back unless the lesson is over.
        if (draggedToHotspot && !IsLastPractice)
            cast.DraggingReticle = false;
    }

    void ReachedHotspot(CastLinePhase cast)
    {
        cast.SnapToHotspot();
        cast.DraggingReticle = false;
        SoundManager.PlaySound(SoundEffect.QTESuccess);
        finger.Hide();
        hotspotPointer.Celebrate();
        Report(IsLastPractice ? "Second Target Positioned" : "First Target Positioned");
        // Guide and finger disappear for a player who casts at once.
        if (IsLastPractice)
            Say(CASTING_SPEED, flags: ZAZFlags.ExplicitNonModal, then: Finish);
        else
            Say(SWIPE_RESPONSE, .25f, ZAZFlags.ExplicitNonModal, ShowSwipeToCast);
    }

    void ShowSwipeToCast()
    {
        // The player can cast before the previous line closes, and a swipe hint would then come
        // too late.
        if (CurrentPhase is not CastLinePhase { Enabled: true })
            return;
        Say(SWIPE_TO_CAST_2, .25f, ZAZFlags.NoBackground);
        finger.SwipeUpSlowRepeat();
    }

    void Finish()
    {
        AnalyticsEvents.TutorialCompleted(Lesson.Aiming);
        Seen.SetHasSeenTutorial(Tutorial.AimCast, true);
        isOver = true;
        // The last line can end before or after the cast, so the button is chosen by the current
        // phase.
        if (CurrentPhase is CastLinePhase)
            Lake.Status.SetResetButtonToGear();
        else
            Lake.Status.SetResetButtonToRecast();
        Object.Destroy();
        // Only a TutorialGame ends with the lesson; in another game the player stays at the lake.
        if (Lake.Game is TutorialGame)
            Lake.Exit.Leave();
    }
}
