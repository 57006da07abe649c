/*
 * Runs the time between cast and bite, when strokes jerk the lure and a held finger reels it in.
 * Each update first lets the pattern time out, then tries the stroke as a jig, and reels only if
 * there was none; the lure is moved last. The outcome of a jig goes to display, sounds, saved game
 * and notifications. A bite leads on to HookPhase, while a reset or a lure reeled in leads back to
 * the first phase. LureCreated must come before any use of Pattern, as it ties the retrieve to the
 * lure and the boat's place.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Works the lure: strokes jerk it, a held finger reels it in. The right pattern of strokes drives fish wild.
/// Updated late in the frame, after the lure's line.
/// </summary>
[LateOrder(LateStep.ThingsOnLines)]
public sealed class JiggingPhase : InputPhase
{
    /// <summary>
    /// With None, Jig marks the retrieve as plain. RingsOnly keeps the sounds, notifications and
    /// discoveries of the pattern but leaves JigDisplayer out.
    /// </summary>
    public enum AttractionPatternDisplayType
    {
        None,
        RingsOnly,
        Full,
    }

    public const string JigPatternStepCompletedNotification = "JigPatternStepCompletedNotification";
    public const string JigPatternFinishedNotification = "JigPatternFinishedNotification";
    public const string JigPatternFailedNotification = "JigPatternFailedNotification";

    const float FlickDistance = .5f;
    const float StartReelDelay = .1f;
    const float RingSpeed = 8;

    /// <summary>A swipe is over when the hand has gone on by less than this in so many seconds, or has gone elsewhere.</summary>
    const float Rest = .05f,
        RestTime = .1f;

    /// <summary>
    /// Not null from the start, so that CorrectSwipeCount and OnDisable work before LureCreated has
    /// replaced it.
    /// </summary>
    Retrieve retrieve = new(new LureInWater(), default);
    /// <summary>
    /// Mirrors the steps saved for the current lure. Whoever raises it must also write it to
    /// Equipment, or the discovery is lost with the next lure.
    /// </summary>
    int knownJiggingSteps;
    float startInputTime;

    /// <summary>The direction of the swipe that has jerked the lure and is not over yet. A calm one lasts longer than the jerk.</summary>
    Vector2? swipe;

    /// <summary>How much of the pattern the player is shown.</summary>
    public AttractionPatternDisplayType AttractionPattern
    {
        get;
        set
        {
            field = value;
            // Full does not fill the display by itself; that takes a call of SetKnown, as in
            // OnEnable.
            if (value != AttractionPatternDisplayType.Full)
                Lake.JigDisplayer.Hide();
        }
    }

    /// <summary>The steps of the pattern that were right so far, as the lure's rings show them.</summary>
    public int CorrectSwipeCount => retrieve.Sequence.CorrectSwipeCount;

    EquipmentData Equipment => Lake.SaveGame.GameData.Equipment;
    LureSwipeDirection[] Pattern => Lure!.ReferenceLure.Pattern;

    public override void LureCreated(LureBehavior lure)
    {
        base.LureCreated(lure);
        knownJiggingSteps = Equipment.GetLureStepsDiscovered(lure.ReferenceLure.ID);
        retrieve = new(lure.InWater, Lake.Boat.Transform.Position);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        if (Lure.Exists())
        {
            Lure.Hidden = false;
            // A lure without an eyelet has the line tied to the object itself.
            Lake.FishingLine.AttatchedTo = Lure.Eyelet ?? Lure.Object;
        }
        Lake.Status.SetResetButtonToRecast();
        Findicator.ShowLure();
        // Until the tutorial has been seen, AttractionPattern keeps the value it has, which is
        // None unless a caller has set another.
        if (Lake.SaveGame.Tutorials.HasSeenTutorial(Tutorial.Jigging))
        {
            AttractionPattern = Lake.SaveGame.PreferencesData.JigPatternDisplayDisabled
                ? AttractionPatternDisplayType.RingsOnly
                : AttractionPatternDisplayType.Full;
            if (AttractionPattern == AttractionPatternDisplayType.Full)
                Lake.JigDisplayer.SetKnown(knownJiggingSteps, Pattern);
        }
        NotificationCenter.DefaultCenter.AddObserver(FishBitLure, FishSwimBehavior.FishBitLureNotification);
        NotificationCenter.DefaultCenter.AddObserver(FishAttractionChanged, FishSwimBehavior.FishChangedAttractionStateNotification);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        ReelingSounds?.CurrentSpeed = -1;
        Lake.JigDisplayer.Hide();
        // Takes back both observers of OnEnable, so that a bite cannot switch phases while this
        // one is off.
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        retrieve.Stop();
    }

    void FishBitLure(Notification notification)
    {
        Lure?.FishBitLure();
        SwitchToPhase<HookPhase>(hook => hook.AttackingFish = (FishSwimBehavior)notification.Sender!);
    }

    /// <summary>Names the most interested fish in the status bar.</summary>
    void FishAttractionChanged(Notification notification)
    {
        var fish = (FishSwimBehavior)notification.Sender!;
        var state = notification.UserInfo.Get(FishSwimBehavior.FishChangedAttractionStateKey, AttractionType.None);
        var shown = Lake.Status.CurrentFish.OrNull();
        // The fish on show leaves the bar here when its interest ends. Another takes its place if
        // it is at least as interested, so on a tie the latest wins.
        if (fish == shown)
        {
            if (state == AttractionType.None)
                Lake.Status.CurrentFish = null;
        }
        else if (state != AttractionType.None && state >= (shown?.CurrentAttraction ?? AttractionType.None))
        {
            Lake.Status.CurrentFish = fish;
        }
    }

    public override void Reset() => DoReset(GameFishingEndReason.ResetDuringJig);

    void DoReset(GameFishingEndReason reason)
    {
        // A lure that has come in by itself needs no recast; the other reasons do.
        if (reason != GameFishingEndReason.ReeledIn)
            Lake.Game.Recast();
        Findicator.Hide();
        Lake.ResetToFirstPhase(reason);
    }

    /// <summary>Shows the whole pattern of the lure from now on, because the guide has told the player.</summary>
    public void UnlockCurrentLurePattern()
    {
        knownJiggingSteps = Pattern.Length;
        Equipment.SetLureStepsDiscovered(Lure!.ReferenceLure.ID, knownJiggingSteps);
        Lake.JigDisplayer.SetKnown(knownJiggingSteps, Pattern);
    }

    /// <summary>
    /// Ends the swipe once the recent way no longer leads along it. The direction has length 1, so
    /// a way of .04 straight on is below Rest and ends it, and so does one of .4 that has turned by
    /// 60 degrees, since .2 is not more than half its length.
    /// </summary>
    protected override void Follow(Vector2 position, double time)
    {
        base.Follow(position, time);
        if (swipe is not { } direction || Way(RestTime) is var way && Vector2.Dot(way, direction) > MathF.Max(Rest, way.Length() / 2))
            return;
        swipe = null;
        // The position is followed again after the reset, so that the next stroke is measured from
        // here and not from the start of the old one.
        ResetStartPosition();
        base.Follow(position, time);
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        // Checked after the base update. With the clock stopped, nothing below may time out, jig
        // or move the lure.
        if (!Enabled || !Lure.Exists() || Clock.DeltaTime <= 0)
            return;
        // Must come before TimesOut, so that the sequence knows of a swipe still under way when it
        // is asked about the time.
        if (swipe != null && InputActive)
            retrieve.Sequence.SwipeOn(Clock.Time);
        // Read before TimesOut, which may change the count. A timeout after 5 right steps of 5 is
        // no failure, one after 3 of 5 is.
        var wasFinished = CorrectSwipeCount == Pattern.Length;
        if (retrieve.Sequence.TimesOut(Clock.Time))
        {
            Lake.JigDisplayer.TimeoutJig();
            if (!wasFinished)
                Post(JigPatternFailedNotification);
        }
        // The rings glide after the count at 8 a second, so one step takes an eighth of a second.
        Lure.Rings = Maths.MoveTowards(Lure.Rings, CorrectSwipeCount, RingSpeed * Clock.DeltaTime);
        if (InputBegan)
            startInputTime = Clock.Time;
        // One stroke jerks the lure once: the next must wait until Follow has cleared the swipe.
        var jigged = retrieve.CanJig(Clock.Time) && swipe == null && CheckFlicked(FlickDistance);
        if (jigged)
            Jig(GetCurrentAngle());
        // The finger must be down for more than a tenth of a second, so that the start of a stroke
        // does not reel.
        var reels = !jigged && !retrieve.MidJig && InputActive && Clock.Time > startInputTime + StartReelDelay;
        Lake.FishingLine.Reeling = reels;
        ReelingSounds?.CurrentSpeed = reels ? 0 : -1;
        MoveLure(reels);
    }

    void MoveLure(bool reels)
    {
        Lure!.Follow(retrieve, Lake.LakeCastArea, reels);
        var place = Lure.Transform.Position;
        var distance = Lake.DistanceFromBoat(place);
        Findicator.SetFishPosition(distance, -place.Y);
        // Stays 0 from a distance of 4 outwards, is .75 at 1 and reaches 1 at the boat.
        Lake.FishingLine.ReelInPercent = 1 - Maths.Clamp01(distance / 4);
        if (!retrieve.IsReeledIn(place))
            return;
        Lake.SaveGame.Tutorials.Step(TutorialStep.ReeledIn);
        DoReset(GameFishingEndReason.ReeledIn);
    }

    void Jig(float angle)
    {
        // Set even if the retrieve then gives no jerk, so that the same stroke is not tried again
        // in the next frame.
        swipe = Vector2.Normalize(RecentStroke);
        // Must be set before the retrieve judges the stroke in the next call.
        retrieve.IsPlain = AttractionPattern == AttractionPatternDisplayType.None;
        var (step, jerk) = retrieve.Jig(Lure!.Transform.Position, angle, Clock.Time);
        Show(step);
        if (jerk is not { } direction)
            return;
        Lake.Tutorials.Jigged();
        Lake.FishingLine.Jigged(direction);
    }

    /// <summary>Tells the player what the swipe was for the pattern.</summary>
    void Show(JigSwipe swipe)
    {
        // Null unless the full pattern is shown; sounds, discoveries and notifications go on
        // without it.
        var display = AttractionPattern == AttractionPatternDisplayType.Full ? Lake.JigDisplayer : null;
        if (swipe.Step == JigStep.Plain)
            return;
        display?.Show(swipe.Direction);
        if (swipe.Step == JigStep.Wrong)
        {
            display?.CancelJig();
            SoundManager.PlaySound(SoundEffect.IncorrectJig);
            Post(JigPatternFailedNotification);
            return;
        }
        // The retrieve has already judged this swipe, so the count is read after it.
        Discover(CorrectSwipeCount, display);
        // The last step always sounds the same, each one before it a tone lower.
        SoundManager.PlaySound(
            (SoundEffect)Math.Max((int)SoundEffect.CorrectJig1, (int)SoundEffect.CorrectJig6 - Pattern.Length + CorrectSwipeCount)
        );
        if (swipe.Step == JigStep.Finished)
            display?.SuccessJig();
        Post(swipe.Step == JigStep.Finished ? JigPatternFinishedNotification : JigPatternStepCompletedNotification);
    }

    void Discover(int steps, JigDisplayer? display)
    {
        // Knowledge only grows here: with 3 steps known, getting 2 right changes nothing, and
        // getting 4 right saves 4.
        if (steps <= knownJiggingSteps)
            return;
        knownJiggingSteps = steps;
        Equipment.SetLureStepsDiscovered(Lure!.ReferenceLure.ID, steps);
        display?.SetKnown(steps, Pattern);
        if (steps == Pattern.Length)
            SoundManager.PlaySound(SoundEffect.LurePatternDiscovered);
    }

    void Post(string name) => NotificationCenter.DefaultCenter.PostNotification(name, this);
}
