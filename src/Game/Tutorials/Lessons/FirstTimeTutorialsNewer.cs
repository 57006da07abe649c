/*
 * Runs a scripted catch on top of the game's phases. SwitchedToPhase starts what each phase shows,
 * Jigged counts swipes until TellOfHooking lets a fish come, and OnUpdate does the timed work. In
 * the fight a second, inner state machine takes over: Enter starts a FightStage, and OnUpdate asks
 * its Next when to go on. Flags tie the two together: readyToHook tells a missed bite from a first
 * cast, triggerHook opens the lure to fish, and qteSucceeded ends the freezing of time. Delayed
 * calls belong to one phase and are cancelled at the next.
 */
using System.Numerics;
using Vantor.Engine;
using static Halvik.AnalyticsEvents;
using static Halvik.ZAZMessageKey;
using Lesson = Halvik.AnalyticsEvents.Tutorial;

namespace Halvik;

/// <summary>
/// The first lesson: one whole catch, on a lake that plays along. Fish come only after enough swipes, and the one on the hook
/// stays away from the boat until a dart has been answered.
/// </summary>
public sealed class FirstTimeTutorialsNewer : TutorialsController.AbstractTutorialsDisplayer
{
    const int JigCountBeforeAttractive = 9,
        JigsToUnderstand = 4;
    const float AttractionRadius = 10;

    /// <summary>The squared distance from the boat, in metres, within which the fish swims out again.</summary>
    const float SqrNearestBeforeBoost = 232;

    // Seconds.
    const float TimeToReadHooking = 5,
        TimeUntilFirstBite = 2,
        TimeToLetHang = 10,
        TimeUntilNextBite = 3,
        TimeUntilCastIsExplained = 5,
        TimeUntilStrokeIsJudged = .2f,
        ReelingBeforePullDown = 2,
        LongestPullDown = 15,
        PullBeforeBoost = 1;

    /// <summary>
    /// The order must match the array `stages`, which Enter indexes with the number of the member:
    /// PullDown is 2 and so picks the third entry.
    /// </summary>
    enum FightStage
    {
        Hooked,
        Reeling,
        PullDown,
        Boost,
        Haul,
    }

    /// <summary>A stage of the fight. It changes to the one that `Next` returns, once it has returned that for `Seconds` in all.</summary>
    sealed record Stage(Action Enter, Func<FightStage?> Next, float Seconds = 0);

    readonly TutorialFinger finger = new();
    readonly JiggingArrows arrows;
    readonly SceneObject missedBite = LessonPieces.MissedBite();
    readonly LureAnchor anchor = new();
    readonly Stage[] stages;
    Stage? stage;
    /// <summary>
    /// stageTime and pullDownEnd use unscaled time, because a waiting dart sets the time scale to
    /// 0. readyToHookTime is what is left of a countdown, and 0 or less means that none runs.
    /// </summary>
    float stageTime,
        pullDownEnd,
        readyToHookTime;
    int jigCount,
        failedHookAttempts;
    bool welcomed,
        triggerHook,
        readyToHook,
        canPullDown,
        pullingDown,
        qteActive,
        qteSucceeded;

    FirstTimeTutorialsNewer()
    {
        arrows = new(finger);
        // Next returns null to stay. The seconds need not be in one piece: 1.5 s of reeling, a
        // pause and .5 s more fulfil the 2 s of Reeling. A dart that ends without success leads
        // from Boost back to PullDown, so the pair repeats until one is hit. Haul has no
        // successor.
        stages =
        [
            new(HookedShown, () => IsReeling ? FightStage.Reeling : null),
            new(StartedReeling, () => IsReeling ? FightStage.PullDown : null, ReelingBeforePullDown),
            new(
                PullDownShown,
                () => IsReeling && (pullingDown || Clock.UnscaledTime > pullDownEnd) ? FightStage.Boost : null,
                PullBeforeBoost
            ),
            new(
                DoTriggerQTE,
                () =>
                    qteSucceeded ? FightStage.Haul
                    : Fighting.Fight!.DartActive ? null
                    : FightStage.PullDown
            ),
            new(ShowFindicatorNote, static () => null),
        ];
    }

    public static void AddTo(SceneObject host)
    {
        var lesson = new FirstTimeTutorialsNewer();
        host.Add(lesson, lesson.arrows, lesson.missedBite, lesson.finger);
    }

    public override bool CanAim => false;
    public override bool CanDart => qteSucceeded;

    bool IsReeling => Lake.Ring.Input.Touching;
    FightingPhase Fighting => (FightingPhase)CurrentPhase!;

    static void Report(string step) => TutorialEventCompleted(Lesson.Retrieval, step);

    public override void SwitchedToPhase(GenericPhase phase)
    {
        // Drops what the last phase still had waiting, such as ExplainCasting or ShowJigging, so
        // that no hint turns up in a phase it does not fit.
        CancelInvoke();
        switch (phase)
        {
            case WelcomePhase:
                Lake.LakeCastArea.AimStraightAhead(Lake.LakeCastArea.FightStartDistance);
                Lake.ResetToFirstPhase(GameFishingEndReason.None);
                break;
            case CastLinePhase cast when !welcomed:
                Welcome(cast);
                break;
            case CastLinePhase:
                DismissGuide();
                ShowCasting();
                break;
            case BeforeJiggingPhase:
                DismissGuide();
                finger.Hide();
                phase.Lure!.CastResult = Lake.LakeCastArea.AsPerfect(phase.Lure.CastResult!);
                break;
            case JiggingPhase jigging:
                BeginJigging(jigging);
                break;
            case HookPhase:
                Report("Lure Bitten");
                DismissGuide();
                // After a missed bite the radius would otherwise be 10 again at once, without the
                // 3 s of TimeUntilNextBite.
                triggerHook = false;
                phase.Lure!.FixedAttractionRadius = 0;
                finger.SwipeUpFast();
                break;
            case FightingPhase:
                Report("Fish Hooked");
                Enter(FightStage.Hooked);
                break;
            case NetPhase:
                Report("Fish Caught");
                Seen.SetHasSeenTutorial(Halvik.Tutorial.Fishing, true);
                finger.Hide();
                DismissGuide();
                break;
        }
    }

    void Welcome(CastLinePhase cast)
    {
        // Set before the message, so that a later CastLinePhase goes straight to ShowCasting.
        // Input stays off until the message's callback turns it on.
        welcomed = cast.InputDisabled = true;
        TutorialEventCompleted(Lesson.Intro, "Message Shown");
        Say(
            WELCOME,
            1,
            ZAZFlags.ExplicitNonModal,
            () =>
            {
                TutorialCompleted(Lesson.Intro);
                cast.InputDisabled = false;
                TutorialStarted(Lesson.Casting);
                ShowCasting();
            }
        );
    }

    /// <summary>
    /// Shows how to cast. The finger is enough for most; players who hesitate, or make a stroke that casts nothing, get an explanation too.
    /// </summary>
    void ShowCasting()
    {
        finger.SwipeUpSlowRepeat();
        Invoke(ExplainCasting, TimeUntilCastIsExplained);
    }

    void ExplainCasting()
    {
        if (CurrentPhase!.Enabled && TutorialScript.Instance[SWIPE_TO_CAST_1] is { } line)
            ZAZDialog.MakeZAZSay(line with { Dismiss = false });
    }

    void BeginJigging(JiggingPhase jigging)
    {
        jigging.AttractionPattern = JiggingPhase.AttractionPatternDisplayType.None;
        // Drop is true once per lure. Coming back with the same lure after a missed bite must not
        // double the multiplier again, or it would grow to 4, then 8 times.
        if (anchor.Drop(jigging))
        {
            jigging.Lure!.JigScaleMultiplier *= 2;
            jigging.Lure.FixedAttractionRadius = 0;
        }
        ShowJigging();
        // Set by LetFishCome, so the player has been told of hooking and is back without a fish.
        // jigCount is left alone: it is at 9 or more, where Jigged does nothing further.
        if (readyToHook)
        {
            Report("Hook failed");
            readyToHookTime = TimeUntilNextBite;
            // Attempts 3, 7, 11 and so on leave the remainder 3 and get the guide's reminder; the
            // others get the short sign.
            if (++failedHookAttempts % 4 == 3)
                Say(HOOK_REMINDER, .25f);
            else
                Controller.Display(missedBite, duration: LessonPieces.MissedBiteTime);
            return;
        }
        TutorialEventCompleted(Lesson.Casting, "Cast Taken");
        TutorialCompleted(Lesson.Casting);
        Say(SWIPE_TO_ATTRACT, .5f);
        TutorialStarted(Lesson.Retrieval);
        jigCount = 0;
    }

    void ShowJigging()
    {
        Controller.Display(arrows);
        arrows.SwipeLeft();
    }

    public override void Jigged()
    {
        switch (++jigCount)
        {
            case 1:
                Report("First Jig Completed");
                break;
            case JigsToUnderstand:
                DismissGuide();
                break;
            case JigCountBeforeAttractive:
                TellOfHooking((InputPhase)CurrentPhase!);
                break;
        }
    }

    void TellOfHooking(InputPhase jigging)
    {
        Controller.Hide(arrows);
        jigging.InputDisabled = true;
        finger.Hide();
        SayWhileFishGather(
            FISH_GET_ATTRACTED,
            () =>
            {
                Report("Fish Interest Confirmed");
                SayWhileFishGather(SWIPE_TO_HOOK, LetFishCome);
            }
        );

        // A player who goes on swiping, or does as the guide says and waits, gets a bite without a press.
        void SayWhileFishGather(ZAZMessageKey key, Action then)
        {
            Invoke(DismissGuide, TimeToReadHooking);
            Say(
                key,
                .25f,
                ZAZFlags.ExplicitNonModal,
                () =>
                {
                    // Must come before `then`, which starts the timer of the next message. Without
                    // it, a press after 4 s would leave 1 s on the old timer, which would then
                    // close the next message early.
                    CancelInvoke(DismissGuide);
                    then();
                }
            );
        }

        void LetFishCome()
        {
            Report("Swipe to Hook Confirmed");
            // The last swipe may have brought the lure back to the boat.
            if (CurrentPhase == jigging)
                Invoke(ShowJigging, TimeToLetHang);
            (readyToHookTime, readyToHook, jigging.InputDisabled) = (TimeUntilFirstBite, true, false);
        }
    }

    void Enter(FightStage next)
    {
        (stage, stageTime) = (stages[(int)next], 0);
        stage.Enter();
    }

    void HookedShown()
    {
        Say(TOUCH_AND_HOLD);
        finger.StartFighting(Lake);
    }

    void StartedReeling()
    {
        Report("Reeling Begun");
        DismissGuide();
    }

    /// <summary>A hand that only holds, or pulls too little, goes on after a while.</summary>
    void PullDownShown() => (canPullDown, pullDownEnd) = (true, Clock.UnscaledTime + LongestPullDown);

    /// <summary>
    /// Runs at each entry to Boost, so each round after a miss starts a dart of its own.
    /// </summary>
    void DoTriggerQTE()
    {
        Fighting.QTEStart();
        Say(BOOST_CIRCLE);
    }

    void ShowFindicatorNote() => Say(FINDICATOR_NOTE);

    /// <summary>
    /// Gives back the part of the hand's movement that counts. It is zero until PullDown is first
    /// entered, then vertical only, so (30, -80) becomes (0, -80); sideways movement counts while a
    /// dart waits and after one is hit. The pull is judged by the size of Y, in either direction.
    /// </summary>
    public override Vector2 SetFightingPosition(Vector2 deltaPos)
    {
        if (!canPullDown)
            return default;
        pullingDown = MathF.Abs(deltaPos.Y) >= LineFight.RadialDeadZone;
        return qteActive || qteSucceeded ? deltaPos : deltaPos with { X = 0 };
    }

    protected override void OnUpdate()
    {
        TakeSwipeForAnswer();
        if (CurrentPhase is CastLinePhase cast && cast.IsInputEnded())
        {
            // A stroke that casts will have ended the phase by then.
            Invoke(ExplainCasting, TimeUntilStrokeIsJudged);
        }
        else if (CurrentPhase is JiggingPhase { Lure: { } lure })
        {
            anchor.Hold(speed: 1);
            // The first test lets the countdown fire once: from 2 s it falls frame by frame, sets
            // triggerHook on reaching 0 or less, and is skipped from then on.
            if (readyToHookTime > 0 && (readyToHookTime -= Clock.DeltaTime) <= 0)
                triggerHook = true;
            lure.FixedAttractionRadius = triggerHook ? AttractionRadius : 0;
        }
        else if (CurrentPhase is FightingPhase { HookedFish: { } fish })
        {
            fish.Fight.SqrJumpStartDistance = 0;
            if (!qteSucceeded)
                LeadToBoost(fish);
            // The finger alone does not tell that a small pull is not enough.
            if (stage == stages[(int)FightStage.PullDown] && IsReeling && !pullingDown)
                Lake.Ring.Tell("Pull down!");
            // Time is added only in frames in which Next names a stage, and unscaled, so it also
            // runs while a dart has stopped the clock. A stage with 0 Seconds changes in the first
            // such frame.
            if (stage!.Next() is { } next && (stageTime += Clock.UnscaledDeltaTime) >= stage.Seconds)
                Enter(next);
        }
    }

    /// <summary>Stops the time while the target of a dart waits for the player.</summary>
    void LeadToBoost(FishFightBehavior fish)
    {
        // The limit is a squared distance: at 15 m, 225 is below 232 and the fight is reset; at 16
        // m, 256 is not. No reset is made while ForceFishWinning is set.
        if (!fish.Fight.ForceFishWinning && Vector3.DistanceSquared(fish.Nose, Lake.Boat.Transform.Position) < SqrNearestBeforeBoost)
            fish.Fight.ResetFishFight();
        // Goes on only when the ring's state differs from qteActive, so the clock is stopped once
        // and started once for each dart.
        if (qteActive == Lake.Ring.QTEShadowRingInPlace)
            return;
        qteActive = !qteActive;
        Clock.TimeScale = qteActive ? 0 : 1;
        if (qteActive || !Lake.Ring.LastQTESucceeded)
            return;
        // From now on OnUpdate no longer calls this method, so later darts do not stop time. A
        // miss leaves the flag unset, and the stage goes back to PullDown.
        qteSucceeded = true;
        Report("Boost Hit");
        DismissGuide();
    }
}
