using System.Numerics;
using Vantor.Engine;
using Vantor.Ui;

namespace Halvik;

/// <summary>The phase of aiming and casting: the player drags the reticle over the water, then flicks upwards.</summary>
public sealed class CastLinePhase : InputPhase
{
    /// <summary>The angle in degrees in which flicks count, half of it to each side of straight up.</summary>
    const float FlickAreaAngleSpread = 90;

    // Shares of the picture's height and width.
    const float FlickMinDistance = .1f;
    public const float FlickMaxDistance = .75f;

    /// <summary>The seconds for which a throw holds, since a hand stops a mouse before it lets go of its button.</summary>
    const float ThrowHolds = .3f;

    /// <summary>The same for a hand that always lets go late. One that rests longer is thinking.</summary>
    const float LateThrowHolds = 1.5f;

    /// <summary>How far a hand that stops may stray. One that goes farther back has changed its mind.</summary>
    const float Tremor = .05f;

    /// <summary>How many strokes that were too slow for their aim tell of a slow hand.</summary>
    const int SlowStrokesThatTell = 3;

    /// <summary>How many strokes in a row tell of a hand that lets go late, and of one that does not after all.</summary>
    const int LateStrokesThatTell = 3,
        TimelyStrokesThatTell = 10;

    /// <summary>How much of a stroke its flick makes at least when it is quick, and at most when it is slow.</summary>
    const float QuickShare = .925f,
        SlowShare = .85f;

    /// <summary>The least reach of a slow hand, and what is left of the known one when two strokes in a row fall short.</summary>
    const float LeastReach = .15f,
        ReachLeft = .9f;

    const float EdgePanStart = .3f;
    const float EdgePanBuffer = .08f;

    /// <summary>How far the reticle stays above the finger, where the player sees it.</summary>
    public const float ReticleOffsetFromTouch = .05f;

    /// <summary>The area around the reticle in which a touch takes hold of it.</summary>
    static readonly Vector2 ReticleTouchArea = new(.06f, .09f);

    /// <summary>The factor by which lures are drawn larger than they are, so that the player sees them work.</summary>
    const float LureSize = 2.1f;

    const float HotspotArc = 16;
    const float LongArc = 11.5f;
    const float ShortArc = 8.5f;
    const float SinkTime = .25f;

    /// <summary>How many strokes were long enough but too slow, as on many a touchpad.</summary>
    static int slowStrokes;

    /// <summary>How far slow strokes go that are to go far, in shares of the picture. A touchpad has little room for them.</summary>
    static float reach = LeastReach;

    /// <summary>Whether the latest slow stroke fell short. One alone may be chance, and the player makes the next one longer.</summary>
    static bool fellShort;

    /// <summary>Whether the player lets go long after the hand has stopped, as touchpads do that wait for a second tap.</summary>
    static bool isHandLate;

    /// <summary>How many of the latest strokes, in a row, told otherwise.</summary>
    static int strokesAgainst;

    Lure chosenLure = Halvik.Lure.DefaultLure;
    Rod chosenRod = Rod.DefaultRod;
    SceneObject? lurePrefab;
    FishPopulator? populator;
    TargetingReticle? reticle;
    float pan,
        startPanAngle;
    Vector2 reticleDragOffset;
    bool canCast;

    /// <summary>The strongest throw of the stroke.</summary>
    Vector2 thrown;

    /// <summary>The highest point of the stroke, and when the hand got there.</summary>
    (Vector2 At, double Time) top;

    static CastLinePhase() =>
        FreshStart.Add(static () => (slowStrokes, reach, fellShort, isHandLate, strokesAgainst) = (0, LeastReach, false, false, 0));

    StaticCameraController AimingCamera => (StaticCameraController)CameraController!;
    LakeCastArea CastArea => Lake.LakeCastArea;

    public override bool ShouldShowRewards => true;
    protected override bool UseViewportCoordinates => true;

    /// <summary>Whether the player drags the reticle. A lesson can end the drag.</summary>
    public bool DraggingReticle { get; set; }

    /// <summary>The point where the player takes hold of the reticle, in 0..1 of the window.</summary>
    public Vector2 HandleInWindow => -FromReticle(Vector2.Zero);

    /// <summary>Whether the reticle is in the active hotspot, whose radius is multiplied by `tolerance`.</summary>
    public bool ReticleInHotspot(float tolerance) =>
        LakeCastArea.InHotspot(
            CastArea.CastTarget,
            CastArea.GetAreaCenter(CastArea.ActiveHotspot),
            CastArea.GetHotSpotRadius(CastArea.ActiveHotspot) * tolerance,
            chosenRod.HotspotRadiusMultiplier
        );

    public void SnapToHotspot() => AimAt(CastArea.GetAreaCenter(CastArea.ActiveHotspot));

    public void ResetPan() => AimingCamera.Pan = pan = startPanAngle = 0;

    void AimAt(Vector3 target)
    {
        CastArea.SetCastTarget(target, chosenRod.MaxDistance);
        Findicator.SetReticlePosition(Lake.DistanceFromBoat(CastArea.CastTarget));
    }

    /// <summary>Takes the selected gear in hand; called when it has changed.</summary>
    public void SelectedEquipment()
    {
        var player = Lake.Game.Player;
        chosenLure = player.SelectedLure ?? Halvik.Lure.DefaultLure;
        chosenRod = player.SelectedRod ?? Rod.DefaultRod;
        Lake.FishingLine.ReferenceLine = player.SelectedLine;
        Findicator.AccuracyDisplayer.SetRod(chosenRod);
        lurePrefab = null;
        var (lure, rod) = (chosenLure, chosenRod);
        lure.LoadPrefab(template =>
        {
            if (lure == chosenLure)
                lurePrefab = template;
        });
        rod.LoadPrefab(template =>
        {
            if (rod != chosenRod || template?.Clone().Get<RodBehavior>() is not { } behavior)
                return;
            behavior.Equip(player.SelectedReel?.ID, player.SelectedLine?.ID);
            Lake.Fisherman.Rod = behavior;
            Lake.FishingLine.Rod = behavior.Nub;
        });
        CastArea.SetCastTarget(CastArea.CastTarget, chosenRod.MaxDistance);
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        Lake.DisableHUD();
        reticle = TargetingReticle.Build(Lake, ReticleOffsetFromTouch);
        reticle.Radius = chosenRod.TargetRadius;
        reticle.Object.Active = Lake.Tutorials.CanAim;
        Findicator.ShowAiming(CastArea, Lake.DistanceFromBoat(CastArea.CastTarget));
        Lake.Status.SetResetButtonToGear();
        Lake.Status.CurrentFish = null;
        Lake.WaterTransition.Enabled = true;
        if (Lure.Exists())
            Remove(Lure.Object);
        Lake.FishingLine.AttatchedTo = null;
        DepopulateLake();
        populator = new FishPopulator(Lake.Game);
        AimingCamera.Orbit = Lake.Fisherman.CameraPivot;
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        CancelInvoke();
        // A stroke that is interrupted by a pause casts nothing.
        if (canCast)
            Lake.Fisherman.ChangeMind();
        canCast = DraggingReticle = false;
        reticle?.Object.Destroy();
        reticle = null;
    }

    /// <summary>Removes the fish of the last cast.</summary>
    public void DepopulateLake()
    {
        foreach (var thing in CastArea.PopulationArea!.Object.Children)
            if (thing.Get<FishFightBehavior>() != null)
                Remove(thing);
    }

    /// <summary>A destroyed object is drawn until the frame ends, and after the cut to the boat it would hang in the air.</summary>
    static void Remove(SceneObject thing)
    {
        thing.Active = false;
        thing.Destroy();
    }

    public override void Reset() => SwitchToPhase<ChooseEquipmentPhase>();

    Vector2 WholeStroke => top.At - StartPosition;

    /// <summary>How slow the stroke is, from 0 for a flick to 1.</summary>
    float Slowness =>
        WholeStroke == default ? 0 : Maths.Clamp01((QuickShare - thrown.Length() / WholeStroke.Length()) / (QuickShare - SlowShare));

    /// <summary>
    /// What the stroke throws with: its flick. With a slow hand the whole stroke counts, and one as long as its reach is a full throw.
    /// </summary>
    Vector2 Throw =>
        slowStrokes < SlowStrokesThatTell
            ? thrown
            : Vector2.Lerp(thrown, WholeStroke * MathF.Max(1, FlickMaxDistance / MathF.Max(reach, WholeStroke.Length())), Slowness);

    /// <summary>Whether the hand has stopped for so long that the player means to take the throw back.</summary>
    bool HasStopped(double time) => time > top.Time + (isHandLate ? LateThrowHolds : ThrowHolds);

    protected override void Follow(Vector2 position, double time)
    {
        if (position.Y < MathF.Max(top.At.Y - Tremor, StartPosition.Y))
        {
            ResetStartPosition();
            (thrown, top) = (default, (position, time));
        }
        base.Follow(position, time);
        var hasStopped = HasStopped(time);
        if (position.Y > top.At.Y + (hasStopped ? Tremor : 0))
        {
            // Whoever goes on after a stop begins a new stroke there.
            if (hasStopped)
                (StartPosition, thrown) = (top.At, default);
            top = (position, time);
        }
        if (Way(FlickDuration) is var way && way.Y > thrown.Y)
            thrown = way;
    }

    protected override void OnBeginInput()
    {
        (thrown, top) = (default, (CurrentPosition, Now));
        if (MessageQueueManager.Instance.ActiveQueue != null)
            return;
        canCast = DraggingReticle = false;
        if (StaticDialog.ActiveStaticDialog.Exists())
            return;
        reticleDragOffset = FromReticle(CurrentPosition);
        DraggingReticle = CanGrabReticle(reticleDragOffset);
        canCast = !DraggingReticle && Lake.Fisherman.Rod != null && lurePrefab != null && Lake.Tutorials.CanCast;
        if (!canCast)
            return;
        Lake.Fisherman.SwingBackToCast();
        Lake.SwipeTrail.Begin(CurrentPosition);
    }

    /// <summary>The way from the reticle's handle to a touch.</summary>
    Vector2 FromReticle(Vector2 touch)
    {
        var seen = Camera3D.WorldToViewport(CastArea.CastTarget);
        return touch + new Vector2(0, ReticleOffsetFromTouch) - new Vector2(seen.X, seen.Y);
    }

    bool CanGrabReticle(Vector2 offset) =>
        reticle!.Object.Active
        && MathF.Abs(offset.X) < ReticleTouchArea.X
        && MathF.Abs(offset.Y - ReticleOffsetFromTouch / 2) < ReticleTouchArea.Y;

    protected override void OnEndInput()
    {
        if (!DraggingReticle)
            Lake.Fisherman.ChangeMind();
        DraggingReticle = false;
    }

    protected override void OnUpdate()
    {
        var flick = InputEnded && canCast ? JudgeStroke() : null;
        base.OnUpdate();
        if (flick != null)
        {
            Cast(flick);
            return;
        }
        reticle!.ViewportPointer.IsHeld = DraggingReticle || !Pointer.IsHeld && CanGrabReticle(FromReticle(Pointer.Position));
        if (!InputActive)
            Lake.SwipeTrail.Fade();
        else if (DraggingReticle)
            UpdateReticle();
        else if (canCast)
            Lake.SwipeTrail.Follow(CurrentPosition, GetCastResult());
    }

    /// <summary>Works out where the stroke lands the lure, and what it tells of the hand that makes the next one.</summary>
    CastResult? JudgeStroke()
    {
        var cast = GetCastResult();
        var rest = Now - top.Time;
        // A tap tells nothing, nor does a stroke to the side or one that is taken back.
        if (WholeStroke.Y < MathF.Max(FlickMinDistance, MathF.Abs(WholeStroke.X)) || rest > LateThrowHolds)
            return cast;
        if (Slowness > 0)
        {
            // A short cast into a hotspot before the aim is meant. The smart zone is not seen, so that only chance hits it.
            var isShort =
                GetCastResult(Throw) is null or { Hotspot: HotspotType.None or HotspotType.SmartZone, SpeedAccuracy: CastDistance.Short };
            if (isShort)
            {
                slowStrokes++;
                if (fellShort)
                    reach = MathF.Max(LeastReach, ReachLeft * reach);
            }
            fellShort = isShort;
            reach = MathF.Max(reach, WholeStroke.Length());
        }
        if (rest > ThrowHolds == isHandLate)
            strokesAgainst = 0;
        else if (++strokesAgainst == (isHandLate ? TimelyStrokesThatTell : LateStrokesThatTell))
            (isHandLate, strokesAgainst) = (!isHandLate, 0);
        return cast;
    }

    CastResult? GetCastResult() => HasStopped(Now) ? null : GetCastResult(Throw);

    /// <summary>Works out where a throw would land the lure; null for one that is too short, or not upwards.</summary>
    CastResult? GetCastResult(Vector2 way)
    {
        var angle = AngleOf(way) / (FlickAreaAngleSpread / 2);
        return MathF.Min(way.Y, WholeStroke.Y) < FlickMinDistance || MathF.Abs(angle) > 1
            ? null
            : CastArea.GetCastResult(angle, Maths.Clamp01(way.Length() / FlickMaxDistance) * chosenRod.MaxDistance, chosenRod);
    }

    void Cast(CastResult castResult)
    {
        canCast = false;
        Lake.SwipeTrail.Fade(castResult);
        Enabled = false;
        Lake.WaterTransition.Enabled = false;
        Lake.Fisherman.Cast(
            CastArea.GetAnglePercent(castResult.Location),
            () =>
            {
                CastLure(castResult);
                Controller.SwitchToPhase<BeforeJiggingPhase>();
            }
        );
    }

    void UpdateReticle()
    {
        var at = CurrentPosition - reticleDragOffset + new Vector2(0, ReticleOffsetFromTouch);
        if (Camera3D.ViewportToRay(at).MeetsLevel(0) is not { } target)
            return;
        if (PanAtEdges(CurrentPosition.X))
        {
            AimingCamera.Pan = pan;
            if (Camera3D.ViewportToRay(at).MeetsLevel(0) is not { } seenAfterPan)
                return;
            target = seenAfterPan;
        }
        AimAt(target);
    }

    /// <summary>Turns the view while the finger is near an edge of the window. True while it does.</summary>
    bool PanAtEdges(float x)
    {
        var atLeft = x < EdgePanStart;
        if (!atLeft && x <= 1 - EdgePanStart)
        {
            startPanAngle = 0;
            return false;
        }
        if (startPanAngle == 0)
            startPanAngle = pan;
        var share = Maths.InverseLerp(EdgePanStart, EdgePanBuffer, atLeft ? x : 1 - x);
        pan = atLeft
            ? MathF.Min(pan, Maths.Lerp(startPanAngle, -CastArea.PanAngleSpread, share))
            : MathF.Max(pan, Maths.Lerp(startPanAngle, CastArea.PanAngleSpread, share));
        return true;
    }

    /// <summary>Throws the lure at the top of the angler's swing, and populates the water where it will land.</summary>
    void CastLure(CastResult cast)
    {
        var (start, landing) = (Lake.Fisherman.Rod!.Nub.Transform.Position, cast.Location);
        var thrown = lurePrefab!.Clone();
        var lure = thrown.Require<LureBehavior>();
        (lure.OriginalLure, lure.CurrentGame, lure.ReferenceLakeStatusTime) = (chosenLure, Lake.Game, Lake.Game.ReferenceTime);
        (lure.CastResult, lure.AttachedLine) = (cast, Lake.FishingLine);
        Lake.Game.Player.FinalLure = chosenLure;
        thrown.Transform.Position = start;
        thrown.Transform.LocalScale = new(LureSize);
        thrown.Transform.LookAt(landing with { Y = start.Y });
        Lake.GameplayContent.Add(thrown);
        Lake.FishingLine.AttatchedTo = lure.Eyelet ?? thrown;
        Lake.WaterTransition.DepthOfField?.FocusTarget = thrown;
        Lake.FishingLine.Cast(cast);
        Findicator.SetFishPosition(0, 0);
        Controller.LureCreated(lure);
        populator!.PopulateLake(CastArea, Lake.Boat.Transform.Position, lure);

        var arc =
            cast.Hotspot is HotspotType.Normal or HotspotType.SmartZone ? HotspotArc
            : cast.SpeedAccuracy == CastDistance.Long ? LongArc
            : ShortArc;
        thrown.Add(
            new LureFlight
            {
                Start = start,
                Top = ((start + landing) / 2) with { Y = arc },
                Landing = landing,
                Rest = landing with { Y = -chosenLure.BuoyantDepth },
                FlightTime = Maths.Lerp(.75f, 1.75f, cast.Distance / CastArea.MaxDistance),
                SinkTime = SinkTime,
            }
        );
        Lake.Game.StartFishing(cast);
    }
}

/// <summary>
/// Moves a lure through the air and down to its depth. In the air it is shown larger and leaves a trail, so that the player
/// sees where it goes.
/// </summary>
public sealed class LureFlight : Component
{
    /// <summary>The factor by which a flying lure is drawn larger: at least, and for each metre from the eye.</summary>
    const float SizeInAir = 1.8f,
        SizePerMetre = .55f;

    Vector3 size;
    SceneObject? trail;
    float time;

    public required Vector3 Start { get; init; }
    public required Vector3 Top { get; init; }
    public required Vector3 Landing { get; init; }
    public required Vector3 Rest { get; init; }
    public required float FlightTime { get; init; }
    public required float SinkTime { get; init; }

    protected override void OnStart()
    {
        (size, trail) = (Transform.LocalScale, FishingEffects.Flight.Clone(Object));
        Get<LureAnimation>()?.ShowsSide = true;
    }

    protected override void OnUpdate()
    {
        time += Clock.DeltaTime;
        var inAir = Maths.Clamp01(MathF.Min(time * 4, (FlightTime - time) * 8));
        var fromEye = Vector3.Distance(Transform.Position, Camera.Main?.Transform.Position ?? Start);
        Transform.LocalScale = size * float.Lerp(1, MathF.Max(SizeInAir, SizePerMetre * fromEye), inAir);
        if (time >= FlightTime)
            trail?.Active = false;
        Transform.Position =
            time < FlightTime
                ? Maths.Bezier(Start, Top, Landing, time / FlightTime)
                : Maths.Lerp(Landing, Rest, (time - FlightTime) / SinkTime);
        if (time < FlightTime + SinkTime)
            return;
        trail?.Destroy();
        Destroy();
    }
}
