using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

/// <summary>
/// A hooked fish. It swims out, fights until it is tired, rests, fights again with less strength, leaps, and panics once
/// near the boat; after that it can be hauled in. How far it gets is a contest of its force with the reel's.
/// Distances are level ones from the boat, in metres.
/// </summary>
[LateOrder(LateStep.Bodies)]
public sealed class FishFightBehavior : Component
{
    const float SwimUpToJumpSpeed = 4.5f;
    const float FallDownAfterJumpSpeed = -3;
    const float JumpFinishDepth = -3;
    const float Shallows = 3;
    const float NearestJump = 12;
    const float MaxInvalidPositionTime = 2;
    const float SmoothTime = .2f;
    const float UnbeatableForce = 1e30f;
    const float UnbeatableSpeed = 5;
    const float TurnSpeed = 180;
    const float LeapRoll = 55;

    /// <summary>
    /// How long a fish rests after the player answered its dart: by size, a factor, and seconds for each wind and each panic.
    /// </summary>
    static readonly (float Factor, float Wind, float Panic)[] RestsAfterDart =
    [
        (1, .25f, 1),
        (.66f, .25f, 1),
        (.5f, .5f, .75f),
        (.33f, 0, .25f),
    ];

    FishSwimBehavior? swimming;
    FishAnimator? animator;
    FishThrashBehavior? thrashing;
    LakeCastArea lakeArea = null!;
    LureBehavior lure = null!;
    SceneObject boat = null!;
    Vector3 leftEdge,
        rightEdge;
    Random chance = new(0);

    // Where it tries to swim: a level heading, metres a second up, and seconds until it thinks again.
    Vector3 heading;
    float rise,
        pullTime,
        riseTime;
    Vector3 velocity,
        velocityChange;
    float height,
        noseAhead;

    float referenceRestTime,
        referenceExhaustionTime,
        referenceFightSpeed,
        referenceFightForce;
    float exhaustion,
        windMultiplier = 1,
        fightMultiplier;
    int currentWind = 1,
        panickyCount;
    float minDistance,
        panicDistance;
    bool reachingMinimumDistance,
        darting,
        lineSnapped;

    float[] jumpDistances = [];
    int jumpIndex;
    float jumpElapsed;
    bool returningToWaterAfterJump;

    float restingAnglePeriod,
        restingThrashTime;
    float invalidPositionTime;

    public FishSwimBehavior Swimming => swimming ??= Object.Require<FishSwimBehavior>();
    public FishEntry FishEntry => Swimming.FishEntry;
    public Fish? ReferenceFish => Swimming.ReferenceFish;

    /// <summary>Where lure and line hang.</summary>
    public SceneObject Mouth => Swimming.LureAttach ?? Object;

    /// <summary>Where the line pulls: a fight must not hang on how the fish bends while it is drawn.</summary>
    public Vector3 Nose => Transform.TransformPoint(new(0, 0, noseAhead));

    /// <summary>Seconds until it fights again.</summary>
    public float RestTimeRemaining { get; private set; }
    public bool Fighting => RestTimeRemaining <= 0;
    public bool Resting => !Fighting;
    public bool Panicky { get; private set; }

    /// <summary>In its long rest after a panic: now it can be hauled in.</summary>
    public bool DoneFighting { get; private set; }
    public bool Jumping { get; private set; }
    public bool BigJump { get; set; }

    /// <summary>The next leap begins within this squared distance; -1 when none is left.</summary>
    public float SqrJumpStartDistance { get; set; } = -1;

    /// <summary>It pulls line off the reel.</summary>
    public bool TakingOff => darting || Panicky && !DoneFighting;

    /// <summary>Square metres between it and the far edge of the water.</summary>
    public float DistanceFromLakeEdge { get; private set; }

    /// <summary>Nobody could reach it where it is.</summary>
    public bool ForceLineSnap => invalidPositionTime > MaxInvalidPositionTime;

    /// <summary>Share of the contest of whoever moves the fish; -1 when nobody does.</summary>
    public float SpeedPercent { get; private set; }
    public float FightingForce { get; private set; }

    /// <summary>Neither moves nor thinks.</summary>
    public bool PositionLocked { get; set; }

    // The player's side of the contest.
    public Vector3 ReelPull { get; set; }
    public float ReelForce { get; set; }
    public float ReelSpeed { get; set; }

    /// <summary>How hard the player tires it.</summary>
    public float ExhaustionForce { get; set; }

    /// <summary>Whether this player knows enough to be shown leaps.</summary>
    public bool MayJump { get; set; } = true;

    static GameplayConfigurationConstants Tuning => GameplayConfigurationConstants.Instance;

    float JumpDuration => BigJump ? Tuning.FishBigJumpDuration : Tuning.FishLittleJumpDuration;
    public float JumpElapsedPercent => jumpElapsed / JumpDuration;

    /// <summary>Seconds until it falls back into the water, of one that is above it.</summary>
    public float AirTimeLeft
    {
        get
        {
            var left = MathF.Max(0, JumpDuration - jumpElapsed);
            var speed = Maths.Lerp(SwimUpToJumpSpeed, FallDownAfterJumpSpeed, MathF.Min(1, JumpElapsedPercent));
            var heightThen = Transform.Position.Y + (speed + FallDownAfterJumpSpeed) / 2 * left;
            return left + MathF.Max(0, heightThen) / -FallDownAfterJumpSpeed;
        }
    }

    bool IsExhausted => exhaustion >= referenceExhaustionTime;

    /// <summary>No reel holds it now.</summary>
    public bool ForceFishWinning => reachingMinimumDistance || Jumping || darting && !IsExhausted || lineSnapped;

    float Uniform(float from, float to) => from + (to - from) * chance.NextSingle();

    int Whole(int from, int to) => chance.Next(from, to + 1);

    /// <summary>The same number gives the same fight.</summary>
    public void Meet(LureBehavior activeLure, LakeCastArea castArea, int seed)
    {
        (lure, lakeArea, boat, chance) = (activeLure, castArea, activeLure.AttachedLine!.Boat, new Random(seed));
        noseAhead = (FishBodies.FindTemplate(ReferenceFish!.ResourceName)?.Length ?? 0) / 2;
        leftEdge = castArea.GetMaxLeftEdge() - boat.Transform.Position;
        rightEdge = castArea.GetMaxRightEdge() - boat.Transform.Position;
    }

    protected override void OnEnable()
    {
        animator = Get<FishAnimator>();
        thrashing = Get<FishThrashBehavior>();
        Transform.LookAt(lure.Transform.Position);
        Transform.Position = lure.Transform.Position - Transform.Forward * .0707107f;
        Swimming.MouthBitePercent = 1;
        height = Transform.Position.Y - boat.Transform.Position.Y;
        ResetFishFight();
    }

    protected override void OnDisable()
    {
        animator?.Speed = 1;
        thrashing?.Enabled = false;
    }

    void LoadReferenceValues()
    {
        var (fish, entry) = (ReferenceFish!, FishEntry);
        referenceRestTime = fish.RestTime[entry];
        referenceExhaustionTime = fish.ExhaustionTime[entry];
        referenceFightSpeed = fish.FightSpeed[entry];
        referenceFightForce = fish.FightForce[entry];
    }

    public void ResetFishFight()
    {
        LoadReferenceValues();
        StartWind(panickyCount + 1);
        Panicky = DoneFighting = false;
        reachingMinimumDistance = true;
        minDistance =
            lakeArea.MaxDistance * Maths.Clamp01(lakeArea.FightStartDistance) * Maths.Clamp01(ReferenceFish!.FightStartDistance[FishEntry]);
        panicDistance = MathF.Sqrt(Uniform(49, 100));
        PrepareJumps();
        thrashing?.Enabled = true;
    }

    void StartWind(int wind)
    {
        currentWind = wind;
        windMultiplier = 1 / MathF.Sqrt(wind);
    }

    /// <summary>One leap in each of equal bands between half the lake's reach and the nearest that a leap may begin.</summary>
    void PrepareJumps()
    {
        jumpDistances = [];
        (jumpIndex, SqrJumpStartDistance) = (0, -1);
        if (ReferenceFish!.JumpCount <= 0 || !MayJump)
            return;
        BigJump = Uniform(0, 1) > .9f;
        var count = Maths.RoundToInt(Uniform(0, ReferenceFish.JumpCount));
        var farthest = lakeArea.MaxDistance * lakeArea.MaxJumpDistance;
        var band = (farthest - NearestJump) / Math.Max(1, count);
        var distances = new List<float>();
        for (var i = 0; i < count; i++)
        {
            var high = MathF.Min(farthest - band * i, distances.Count > 0 ? distances[^1] - 1 : float.MaxValue);
            var low = MathF.Max(NearestJump, high - band);
            if (high <= low)
                break;
            distances.Add(Uniform(low, high));
        }
        jumpDistances = [.. distances];
        SqrJumpStartDistance = SqrNextJumpDistance;
    }

    float SqrNextJumpDistance => jumpIndex < jumpDistances.Length ? jumpDistances[jumpIndex] * jumpDistances[jumpIndex] : -1;

    void StartJump()
    {
        pullTime = riseTime = exhaustion = RestTimeRemaining = jumpElapsed = 0;
        Jumping = true;
        returningToWaterAfterJump = false;
        jumpIndex++;
        SqrJumpStartDistance = SqrNextJumpDistance;
    }

    void Think(float dt)
    {
        var strength = Tire(dt);
        Transform.Rotation = Maths.RotateTowards(Transform.Rotation, ChooseHeading(dt), TurnSpeed * dt);
        // The more tired, the more desperate.
        fightMultiplier =
            ForceFishWinning ? UnbeatableForce
            : strength > 0 ? 2 - strength
            : .1f;
        animator?.Speed = Fighting ? MathF.Min(3, fightMultiplier * 1.5f) : Maths.MoveTowards(animator.Speed, 1, 10 * dt);
    }

    /// <summary>Returns its strength, 1 when fresh.</summary>
    float Tire(float dt)
    {
        if (DoneFighting)
        {
            RestTimeRemaining -= dt;
            if (RestTimeRemaining > 0)
                return 0;
            RestTimeRemaining = 0;
            exhaustion = 0;
            ResetFishFight();
        }
        if (Jumping)
        {
            exhaustion = 0;
            return 1;
        }
        if (ForceFishWinning)
        {
            exhaustion = darting ? exhaustion + dt : 0;
            return 1;
        }
        if (!IsExhausted)
        {
            // One that nobody works tires only to half.
            exhaustion +=
                dt
                * (
                    ExhaustionForce > 0 ? ExhaustionForce + 1
                    : Panicky ? .75f
                    : exhaustion < referenceExhaustionTime / 2 ? 1
                    : 0
                );
            return 1 - exhaustion / referenceExhaustionTime;
        }
        darting = false;
        if (Panicky)
        {
            if (!DoneFighting)
            {
                StartRestingAnimation();
                DoneFighting = true;
                windMultiplier = 0;
                RestTimeRemaining = MathF.Sqrt(panickyCount) * Whole(10, 14);
            }
        }
        else if (RestTimeRemaining <= 0)
        {
            RestTimeRemaining = referenceRestTime + currentWind - 1 + Uniform(.8f, 1.2f) * .25f * panickyCount;
            (heading, rise) = (Vector3.Zero, 0);
            StartRestingAnimation();
        }
        else
        {
            RestTimeRemaining -= dt;
            if (RestTimeRemaining <= 0)
            {
                exhaustion = RestTimeRemaining = pullTime = riseTime = 0;
                StartWind(currentWind + 1);
            }
        }
        return 1 - exhaustion / referenceExhaustionTime;
    }

    void StartRestingAnimation() => (restingAnglePeriod, restingThrashTime) = (0, Uniform(2, 4));

    /// <summary>Which way it turns its nose.</summary>
    Quaternion ChooseHeading(float dt)
    {
        if (IsExhausted)
            return ShakeHead(dt);
        pullTime -= dt;
        riseTime -= dt;
        NoticeInvalidPosition(dt);
        if (pullTime <= 0)
        {
            var (sin, cos) = MathF.SinCos(ChooseAngle() * Maths.ToRadians);
            heading = new(sin, 0, cos);
        }
        ChooseRise(dt);
        var look = Maths.LookRotation(heading with { Y = rise });
        // On its side it comes round more slowly.
        return Jumping ? look * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.CopySign(LeapRoll * Maths.ToRadians, heading.X)) : look;
    }

    Quaternion ShakeHead(float dt)
    {
        if (restingThrashTime > 0)
        {
            restingThrashTime -= dt;
            restingAnglePeriod += dt;
            if (restingThrashTime <= 0)
                restingThrashTime = Uniform(-1.25f, -.5f);
        }
        else
        {
            restingThrashTime += dt;
            restingAnglePeriod += 4 * dt;
            if (restingThrashTime >= 0)
                restingThrashTime = Uniform(2, 4);
        }
        var look = ReelPull * new Vector3(1, .2f, 1);
        if (look.LengthSquared() < 1e-4f)
            look = (Transform.Position - boat.Transform.Position) with { Y = 0 };
        return Maths.LookRotation(look) * Maths.Yaw(30 * MathF.Sin(5 * restingAnglePeriod));
    }

    /// <summary>Degrees: 0 away from the boat, 90 to the right.</summary>
    int ChooseAngle()
    {
        var offset = Offset;
        if (Jumping)
        {
            pullTime = riseTime = float.PositiveInfinity;
            rise = SwimUpToJumpSpeed;
            return Vector3.DistanceSquared(offset, leftEdge) < Vector3.DistanceSquared(offset, rightEdge) ? Whole(45, 89) : Whole(-90, -46);
        }
        pullTime = Uniform(1, 2);
        if (reachingMinimumDistance)
            return Whole(-5, 4);
        var (beyondLeft, beyondRight) = BeyondEdges;
        var dangerous = lakeArea.MaxDistance * lakeArea.DangerZoneDistance;
        if (offset.LengthSquared() > dangerous * dangerous)
        {
            pullTime = .1f;
            return beyondLeft ? Whole(135, 179)
                : beyondRight ? Whole(180, 224)
                : Whole(170, 189);
        }
        return beyondLeft ? Whole(45, 89)
            : beyondRight ? Whole(-90, -46)
            : Whole(-70, 69);
    }

    /// <summary>From the middle of the fan of water that it may use.</summary>
    Vector3 Offset => (Transform.Position - lakeArea.Transform.Position) with { Y = 0 };

    /// <summary>Behind the boat it is beyond both.</summary>
    (bool Left, bool Right) BeyondEdges
    {
        get
        {
            var offset = Offset;
            return (Side(leftEdge) > 0, Side(rightEdge) < 0);

            float Side(Vector3 edge) => offset.Z * edge.X - offset.X * edge.Z;
        }
    }

    void NoticeInvalidPosition(float dt)
    {
        invalidPositionTime = !Jumping && !reachingMinimumDistance && BeyondEdges is (true, true) ? invalidPositionTime + dt : 0;
        if (invalidPositionTime < MaxInvalidPositionTime - .1f)
            return;
        EngineLog.Write(
            LogLevel.Warning,
            $"Invalid Fish Position. Fish Values: Exhaustion: {exhaustion}; RestTimeRemaining: {RestTimeRemaining}; "
                + $"SqrPanickyDistance: {panicDistance * panicDistance}; Panicky: {Panicky}; DoneFighting: {DoneFighting}; CurrentWind: {currentWind}; WindMultiplier:{windMultiplier}; "
                + $"SqrMinDistance: {minDistance * minDistance}; ReachingMinimumDistance: {reachingMinimumDistance}; Darting: {darting}; ReferenceRestTime: {referenceRestTime}; "
                + $"ReferenceExhaustionTime: {referenceExhaustionTime}; ReferenceFightSpeed: {referenceFightSpeed}; ReferenceFightForce: {referenceFightForce}; ReelPull: {ReelPull}; "
                + $"ReelForce: {ReelForce}; ReelSpeed: {ReelSpeed}; FightingForce: {FightingForce}; ExhaustionForce: {ExhaustionForce}"
        );
    }

    /// <summary>Back in front of the boat, as far out as it was.</summary>
    public void ReturnToWater()
    {
        var away = Vector3.Normalize(leftEdge) + Vector3.Normalize(rightEdge);
        Transform.Position =
            lakeArea.Transform.Position
            + Vector3.Normalize(away with { Y = 0 }) * MathF.Max(Offset.Length(), 1)
            + new Vector3(0, Transform.Position.Y, 0);
        (invalidPositionTime, pullTime) = (0, 0);
    }

    void ChooseRise(float dt)
    {
        if (Jumping && !returningToWaterAfterJump)
        {
            if (Transform.Position.Y <= 0 && jumpElapsed <= 0)
                return;
            jumpElapsed += dt;
            rise = Maths.Lerp(SwimUpToJumpSpeed, FallDownAfterJumpSpeed, JumpElapsedPercent);
            returningToWaterAfterJump = JumpElapsedPercent >= 1;
            return;
        }
        if (Jumping)
        {
            if (Transform.Position.Y >= JumpFinishDepth)
            {
                (riseTime, rise) = (1, FallDownAfterJumpSpeed);
                return;
            }
            Jumping = false;
            BigJump = Uniform(0, 1) > .9f;
            pullTime = riseTime = 0;
        }
        if (riseTime <= 0)
            ChangeRise(-1.5f, 1.5f);
    }

    void ChangeRise(float from, float to) => (riseTime, rise) = (Uniform(1, 2), Uniform(from, to));

    /// <summary>All of it when everybody else has had their turn: so it makes no difference who comes first in a frame.</summary>
    protected override void OnLateUpdate()
    {
        var dt = Clock.DeltaTime;
        if (PositionLocked || dt <= 0)
            return;
        Think(dt);
        velocity = Maths.SmoothDamp(velocity, Contest(), ref velocityChange, SmoothTime, float.PositiveInfinity, dt);
        var place = Transform.Position + velocity * dt;
        if (RunsAground(place))
        {
            place = Transform.Position;
            if (!Jumping)
                TurnToOpenWater();
        }
        var offset = (place - lakeArea.Transform.Position) with { Y = 0 };
        var distance = offset.Length();

        if (reachingMinimumDistance)
            reachingMinimumDistance = distance < minDistance;
        else if (distance * distance < SqrJumpStartDistance)
            StartJump();
        else if (distance < panicDistance)
            Panic();

        DistanceFromLakeEdge = lakeArea.MaxDistance * lakeArea.MaxDistance - distance * distance;
        if (DistanceFromLakeEdge <= 0)
        {
            place += offset * (lakeArea.MaxDistance / distance - 1);
            pullTime = 0;
        }
        height += rise * dt;
        place.Y = boat.Transform.Position.Y + height;
        if (!Jumping)
            place = StayAtDepth(place);
        Transform.Position = place;
    }

    /// <summary>A fast fish leaves the fan before it thinks again, and there may be the shore. The reel can always bring it back.</summary>
    bool RunsAground(Vector3 place) =>
        !reachingMinimumDistance
        && FightingForce > ReelForce
        && lakeArea.DepthAt(place) is < Shallows and var depth
        && depth < lakeArea.DepthAt(Transform.Position);

    void TurnToOpenWater()
    {
        var middle = lakeArea.Transform.Forward * (lakeArea.MaxDistance / 2);
        (heading, pullTime) = (Vector3.Normalize(middle - Offset), 1);
    }

    /// <summary>The level speed that the fish and the reel give it together.</summary>
    Vector3 Contest()
    {
        FightingForce = fightMultiplier * windMultiplier * referenceFightForce;
        var nose = Transform.Forward with { Y = 0 };
        if (ForceFishWinning)
        {
            SpeedPercent = 1;
            return nose * UnbeatableSpeed;
        }
        if (FightingForce > ReelForce)
        {
            SpeedPercent = windMultiplier * FightingForce / (FightingForce + ReelForce);
            return nose * (SpeedPercent * referenceFightSpeed);
        }
        if (FightingForce < ReelForce && ReelPull != Vector3.Zero)
        {
            SpeedPercent = ReelForce / (FightingForce + ReelForce);
            return Vector3.Normalize(ReelPull) with { Y = 0 } * (SpeedPercent * ReelSpeed);
        }
        SpeedPercent = -1;
        return Vector3.Zero;
    }

    void Panic()
    {
        Panicky = true;
        panickyCount++;
        (pullTime, riseTime, heading, rise) = (10000, 10000, Vector3.UnitZ, 0);
        panicDistance = -1;
        referenceExhaustionTime = ReferenceFish!.PanickyExhaustionTime[FishEntry];
        exhaustion = RestTimeRemaining = 0;
        windMultiplier = 2;
    }

    Vector3 StayAtDepth(Vector3 place)
    {
        var area = lakeArea.PopulationArea!;
        var depth = ReferenceFish!.Depth;
        if (area.IsPointInArea(place, depth) == FishPopulationArea.OutsideFishPopulationAreaImportance.TurnBackNow)
        {
            var middle = area.AbsoluteCenterAtDepth(depth).Y;
            if (place.Y < middle && rise < 0)
                ChangeRise(0, 1.5f);
            else if (place.Y > middle && rise > 0)
                ChangeRise(-1.5f, 0);
        }
        var inWater = lakeArea.KeepInWater(place);
        height += inWater.Y - place.Y;
        return inWater;
    }

    /// <summary>The player answered its dart, or failed to.</summary>
    public void RespondToQuickTimeEvent(bool success)
    {
        if (Panicky)
            return;
        if (success)
        {
            Swimming.Decorations?.DoSadFaces(Object);
            var (factor, wind, panic) = RestsAfterDart[(int)FishEntry.Size.FishLevel];
            exhaustion = referenceExhaustionTime;
            RestTimeRemaining = Maths.Lerp(1.9f, 1.5f, FishEntry.Size.FishScale) * factor + wind * currentWind + panic * panickyCount;
        }
        else
        {
            Swimming.Decorations?.DoDartEffect(Swimming);
            exhaustion = MathF.Max(0, referenceExhaustionTime - 2);
            darting = true;
        }
    }

    public void LineSnapped()
    {
        if (lineSnapped)
            return;
        lineSnapped = true;
        Swimming.Decorations?.DoSnappedLineTrail(Mouth);
    }

    public void ShowDistanceFlightEffects(float fleePercent) => Swimming.Decorations?.DoAngrySonar(Swimming, fleePercent);

    /// <summary>0 to 360: 0 left, 90 away from the boat, 180 right.</summary>
    public float SwimAngle => heading == Vector3.Zero ? 0 : Maths.Angle(heading, -Vector3.UnitX) + (heading.Z < 0 ? 180 : 0);

    public FishPull SwimDirection =>
        heading == Vector3.Zero
            ? FishPull.None
            : SwimAngle switch
            {
                > 180 => FishPull.None,
                < 70 => FishPull.Left,
                < 110 => FishPull.Away,
                _ => FishPull.Right,
            };
}

/// <summary>Where a fish pulls, seen from the boat.</summary>
public enum FishPull
{
    Away = -1,
    None,
    Left,
    Right,
}
