using System.Diagnostics.CodeAnalysis;
using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// The rules by which a hooked fish fights: when it tires and rests, where it tries to swim, and when it leaps. How far it gets
/// is a contest of its force with the reel's. Distances are level ones from the boat, in metres.
/// </summary>
public sealed partial class FishFight
{
    const float FallDownAfterJumpSpeed = -3;
    const float NearestJump = 12;
    const float MaxInvalidPositionTime = 2;

    /// <summary>The depth in metres below which a fish turns back to deeper water.</summary>
    const float Shallows = 3;

    /// <summary>Seconds in which the fish takes up a new speed.</summary>
    const float SmoothTime = .2f;
    const float UnbeatableForce = 1e30f;
    const float UnbeatableSpeed = 5;

    /// <summary>How fast the fish can turn, in degrees a second.</summary>
    const float TurnSpeed = 180;

    /// <summary>
    /// How long a fish rests after the player won its dart, by size: a factor on the usual rest, and seconds for each bout of
    /// fighting and each panic so far.
    /// </summary>
    static readonly (float Factor, float Wind, float Panic)[] RestsAfterDart =
    [
        (1, .25f, 1),
        (.66f, .25f, 1),
        (.5f, .5f, .75f),
        (.33f, 0, .25f),
    ];

    readonly IFightWater water;
    readonly Vector3 boat;
    readonly Random chance;
    readonly FishCourse course;
    State state;
    Leap? leap;
    Vector3 velocity,
        velocityChange;
    float heightOverBoat;

    // What the species says of a fish of this size.
    float referenceRestTime,
        referenceExhaustionTime,
        referenceFightSpeed,
        referenceFightForce;

    /// <summary>The seconds of fighting that the fish has not rested from. At `referenceExhaustionTime` it is tired.</summary>
    float exhaustion;

    // A wind is one bout of fighting between two rests.
    int currentWind,
        panickyCount;
    float windMultiplier;

    /// <summary>Whether the player has missed a dart, and the fish is not tired from it yet. It goes on through all states.</summary>
    bool darting;

    float minDistance,
        panicDistance;
    float invalidPositionTime;

    /// <summary>The distances from the boat at which the later leaps begin.</summary>
    readonly Queue<float> jumpDistances = [];

    public FishEntry FishEntry { get; }
    public Fish ReferenceFish => FishEntry.ReferenceFish!;

    /// <summary>Where the fish is. The scene may have moved it since the last step.</summary>
    public Vector3 Position { get; set; }
    public Quaternion Rotation { get; set; }

    /// <summary>Seconds until the resting fish fights again; 0 while it fights.</summary>
    public float RestTimeRemaining { get; private set; }
    public bool Fighting => RestTimeRemaining <= 0;
    public bool Resting => !Fighting;

    /// <summary>Whether the fish has panicked, and perhaps tired itself out with that.</summary>
    public bool Panicky => state.IsPanicky;
    public bool DoneFighting => state is Spent;
    public bool IsFree => state is Free;

    public bool Jumping => leap != null;
    public bool BigJump { get; set; }

    /// <summary>Whether the fish may leap, which beginners are not shown yet.</summary>
    public bool MayJump { get; }

    /// <summary>The squared distance from the boat within which the next leap begins; -1 when none is left.</summary>
    public float SqrJumpStartDistance { get; set; } = -1;

    /// <summary>Whether the fish pulls line off the reel.</summary>
    public bool TakingOff => darting || state.TakesOff;

    /// <summary>How far the fish is from the far edge of the water, as a difference of squared distances.</summary>
    public float DistanceFromLakeEdge { get; private set; }

    /// <summary>Whether the fish has been behind the boat for so long that the line breaks there.</summary>
    public bool ForceLineSnap => invalidPositionTime > MaxInvalidPositionTime;

    /// <summary>The share of the forces that the stronger side has, which moves the fish; -1 when neither side does.</summary>
    public float SpeedPercent { get; private set; }
    public float FightingForce { get; private set; }

    /// <summary>The force with which the fish strains a line that is held.</summary>
    public float PullOnLine => ForceFishWinning ? Now.UnbeatablePull : FightingForce;

    /// <summary>How much harder than a fresh fish it fights. The more tired it is, the more desperate it gets.</summary>
    public float FightMultiplier { get; private set; }

    // What the reel does: the way that it pulls, its force and its speed.
    public Vector3 ReelPull { get; set; }
    public float ReelForce { get; set; }
    public float ReelSpeed { get; set; }

    /// <summary>How hard the player tires the fish.</summary>
    public float ExhaustionForce { get; set; }

    /// <summary>Tells that a dart is over, and whether the player has won it.</summary>
    public event Action<bool>? DartAnswered;

    /// <summary>Begins a fight. The same seed gives the same one.</summary>
    public FishFight(FishEntry fish, IFightWater water, Vector3 boat, Vector3 place, int seed, bool mayJump = true)
    {
        FishEntry = fish;
        this.water = water;
        this.boat = boat;
        Position = place;
        MayJump = mayJump;
        chance = new Random(seed);
        heightOverBoat = place.Y - boat.Y;
        course = new(water, boat, chance);
        ResetFishFight();
    }

    static GameplayConfigurationConstants Tuning => GameplayConfigurationConstants.Instance;

    /// <summary>The state that counts now: a leap interrupts every other one.</summary>
    State Now => leap ?? state;

    float JumpDuration => BigJump ? Tuning.FishBigJumpDuration : Tuning.FishLittleJumpDuration;

    /// <summary>How far the leap has come. From 1 on the fish falls back.</summary>
    public float JumpElapsedPercent => (leap?.Elapsed ?? 0) / JumpDuration;

    /// <summary>Seconds until a fish that is above the water falls into it.</summary>
    public float AirTimeLeft
    {
        get
        {
            var left = MathF.Max(0, JumpDuration - (leap?.Elapsed ?? 0));
            var speed = Maths.Lerp(FishCourse.SwimUpToJumpSpeed, FallDownAfterJumpSpeed, MathF.Min(1, JumpElapsedPercent));
            var heightThen = Position.Y + (speed + FallDownAfterJumpSpeed) / 2 * left;
            return left + MathF.Max(0, heightThen) / -FallDownAfterJumpSpeed;
        }
    }

    bool IsExhausted => exhaustion >= referenceExhaustionTime;

    /// <summary>Whether no reel can hold the fish now.</summary>
    public bool ForceFishWinning => Now.IsUnbeatable;

    /// <summary>Makes the fish fresh again, but for what earlier panics have cost it.</summary>
    [MemberNotNull(nameof(state))]
    public void ResetFishFight()
    {
        LoadReferenceValues();
        StartWind(panickyCount + 1);
        Enter(new SwimmingOut(this));
        minDistance =
            water.MaxDistance * Maths.Clamp01(water.FightStartDistance) * Maths.Clamp01(ReferenceFish.FightStartDistance[FishEntry]);
        panicDistance = MathF.Sqrt(chance.Between(49, 100));
        PrepareJumps();
    }

    [MemberNotNull(nameof(state))]
    void Enter(State next)
    {
        state = next;
        next.Begin();
    }

    void LoadReferenceValues()
    {
        referenceRestTime = ReferenceFish.RestTime[FishEntry];
        referenceExhaustionTime = ReferenceFish.ExhaustionTime[FishEntry];
        referenceFightSpeed = ReferenceFish.FightSpeed[FishEntry];
        referenceFightForce = ReferenceFish.FightForce[FishEntry];
    }

    void StartWind(int wind)
    {
        currentWind = wind;
        windMultiplier = 1 / MathF.Sqrt(wind);
    }

    /// <summary>
    /// Chooses where the fish will leap: once in each of several equal bands, from `MaxJumpDistance` of the water down to
    /// `NearestJump`.
    /// </summary>
    void PrepareJumps()
    {
        jumpDistances.Clear();
        if (ReferenceFish.JumpCount > 0 && MayJump)
        {
            BigJump = DrawBigJump();
            var count = Maths.RoundToInt(chance.Between(0, ReferenceFish.JumpCount));
            var farthest = water.MaxDistance * water.MaxJumpDistance;
            var band = (farthest - NearestJump) / Math.Max(1, count);
            var last = float.MaxValue;
            for (var i = 0; i < count; i++)
            {
                var high = MathF.Min(farthest - band * i, last - 1);
                var low = MathF.Max(NearestJump, high - band);
                if (high <= low)
                    break;
                jumpDistances.Enqueue(last = chance.Between(low, high));
            }
        }
        PrepareNextJump();
    }

    bool DrawBigJump() => chance.Between(0, 1) > .9f;

    void PrepareNextJump() => SqrJumpStartDistance = jumpDistances.TryDequeue(out var distance) ? distance * distance : -1;

    /// <summary>Lets the fish choose its way, and then swim for the time since the last step.</summary>
    public void Step(float dt)
    {
        // In a lesson the line cannot break, so a fish that went behind the boat comes back in front of it.
        if (ForceLineSnap)
            ReturnToWater();
        var strength = Now.Tire(dt);
        Rotation = Maths.RotateTowards(Rotation, ChooseHeading(dt), TurnSpeed * dt);
        FightMultiplier =
            ForceFishWinning ? UnbeatableForce
            : strength > 0 ? 2 - strength
            : .1f;
        velocity = Maths.SmoothDamp(velocity, Contest(), ref velocityChange, SmoothTime, dt);
        Swim(dt);
    }

    /// <summary>The rotation that the fish turns to.</summary>
    Quaternion ChooseHeading(float dt)
    {
        if (IsExhausted)
        {
            var towards = ReelPull * new Vector3(1, .2f, 1);
            if (towards.LengthSquared() < 1e-4f)
                towards = (Position - boat) with { Y = 0 };
            return Maths.LookRotation(towards) * Maths.Yaw(course.ShakeHead(dt));
        }
        NoticeInvalidPosition(dt);
        if (course.IsHeadingOver(dt))
            Now.ChooseHeading();
        Now.ChooseRise(dt);
        return Now.Lie(Maths.LookRotation(course.Heading with { Y = course.Rise }));
    }

    void NoticeInvalidPosition(float dt)
    {
        invalidPositionTime = !Now.SwimsAnywhere && course.IsBehindBoat(Position) ? invalidPositionTime + dt : 0;
        if (invalidPositionTime < MaxInvalidPositionTime - .1f)
            return;
        EngineLog.Write(
            LogLevel.Warning,
            $"Invalid Fish Position. Fish Values: Exhaustion: {exhaustion}; RestTimeRemaining: {RestTimeRemaining}; "
                + $"SqrPanickyDistance: {panicDistance * panicDistance}; Panicky: {Panicky}; DoneFighting: {DoneFighting}; CurrentWind: {currentWind}; WindMultiplier:{windMultiplier}; "
                + $"SqrMinDistance: {minDistance * minDistance}; ReachingMinimumDistance: {state is SwimmingOut}; Darting: {darting}; ReferenceRestTime: {referenceRestTime}; "
                + $"ReferenceExhaustionTime: {referenceExhaustionTime}; ReferenceFightSpeed: {referenceFightSpeed}; ReferenceFightForce: {referenceFightForce}; ReelPull: {ReelPull}; "
                + $"ReelForce: {ReelForce}; ReelSpeed: {ReelSpeed}; FightingForce: {FightingForce}; ExhaustionForce: {ExhaustionForce}"
        );
    }

    /// <summary>Puts the fish back in front of the boat, as far out as it was.</summary>
    void ReturnToWater()
    {
        var distance = ((Position - water.Origin) with { Y = 0 }).Length();
        Position = water.Origin + water.Ahead * MathF.Max(distance, 1) + new Vector3(0, Position.Y, 0);
        invalidPositionTime = 0;
        course.ForgetHeading();
    }

    /// <summary>The level velocity of the fish, which the stronger side decides: the fish or the reel.</summary>
    Vector3 Contest()
    {
        FightingForce = FightMultiplier * windMultiplier * referenceFightForce;
        var nose = Vector3.Transform(Vector3.UnitZ, Rotation) with { Y = 0 };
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

    void Swim(float dt)
    {
        var place = Position + velocity * dt;
        var runsAground = RunsAground(place);
        if (runsAground)
        {
            place = Position;
            if (Now.StaysInWater)
                course.TurnToOpenWater(Position);
        }
        var offset = (place - water.Origin) with { Y = 0 };
        var distance = offset.Length();
        Now.ReactToDistance(distance);
        DistanceFromLakeEdge = water.MaxDistance * water.MaxDistance - distance * distance;
        if (DistanceFromLakeEdge <= 0)
        {
            place += offset * (water.MaxDistance / distance - 1);
            if (!runsAground)
                course.ForgetHeading();
        }
        place = course.GoRoundShallows(Position, place);
        heightOverBoat += course.Rise * dt;
        place.Y = boat.Y + heightOverBoat;
        Position = Now.StaysInWater ? StayAtDepth(place) : place;
    }

    /// <summary>
    /// Whether the fish would swim ashore. A fast one leaves the fan of water before it chooses its next heading, and the shore
    /// may lie there. The reel can always bring it back, and the way to the middle of the water is always free: a fish in a hole
    /// between shallows could not leave it otherwise.
    /// </summary>
    bool RunsAground(Vector3 place) =>
        FightingForce > ReelForce
        && water.RoomAt(place) is < Shallows and var room
        && room < water.RoomAt(Position)
        && Vector3.Dot(place - Position, course.ToOpenWater(Position)) <= 0;

    void StartJump()
    {
        leap = new Leap(this);
        leap.Begin();
        PrepareNextJump();
    }

    Vector3 StayAtDepth(Vector3 place)
    {
        course.ReturnToDepth(water.StraysFromDepth(place, ReferenceFish.Depth));
        var inWater = water.KeepFishInWater(place);
        // At the ground the fish levels off, or its nose would dig in.
        if (inWater.Y > place.Y)
            course.Rise = MathF.Max(0, course.Rise);
        heightOverBoat += inWater.Y - place.Y;
        return inWater;
    }

    /// <summary>Ends a dart. When the player has won it the fish rests, otherwise it takes line.</summary>
    public void RespondToQuickTimeEvent(bool success)
    {
        if (Panicky)
            return;
        if (success)
        {
            var (factor, wind, panic) = RestsAfterDart[(int)FishEntry.Size.FishLevel];
            exhaustion = referenceExhaustionTime;
            RestTimeRemaining = Maths.Lerp(1.9f, 1.5f, FishEntry.Size.FishScale) * factor + wind * currentWind + panic * panickyCount;
        }
        else
        {
            exhaustion = MathF.Max(0, referenceExhaustionTime - 2);
            darting = true;
        }
        DartAnswered?.Invoke(success);
    }

    public void LineSnapped()
    {
        Enter(new Free(this));
        invalidPositionTime = 0;
    }

    /// <summary>The way that the fish tries to swim, in degrees from 0 to 360: 0 is to the left, 90 away from the boat, 180 to the right.</summary>
    public float SwimAngle => course.Angle;
    public FishPull SwimDirection => course.Pull;
}
