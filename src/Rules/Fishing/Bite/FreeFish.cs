using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// The rules by which a fish that is not hooked wanders, notices the lure, circles it, rushes it and bites. It only ever swims along its
/// own nose. Places are in world metres, speeds in metres or degrees a second.
/// </summary>
public sealed partial class FreeFish
{
    /// <summary>Seconds for which a fish cares for nothing, after it appeared and after a bite.</summary>
    const float BoredDuration = 3;

    /// <summary>Seconds for which a fish stays interested, whatever the lure does.</summary>
    const float InterestDuration = 5;

    readonly Random chance;

    // What the species says of a fish of this size.
    readonly float attackSpeed,
        interestSpeed,
        idleSpeed,
        perceptionRadius,
        turnDamping,
        biteDuration,
        waitAtLureTime;

    /// <summary>What a fish does that minds no lure. It changes between the two so often that they are made once.</summary>
    readonly State wandering,
        returning;
    State state;

    // Seconds since the fish appeared, and when its boredom and its interest end.
    float time,
        boredUntil = BoredDuration,
        interestedUntil;

    /// <summary>Where a fish that circles or returns swims to, and for how many more seconds of circling.</summary>
    Vector3 goal;
    float nextGoalIn;

    public FishEntry FishEntry { get; }
    public Fish ReferenceFish => FishEntry.ReferenceFish!;

    public required IFishWater Water { get; set; }

    /// <summary>Whether the player sees a place. A fish on its way back prefers one that they do.</summary>
    public Func<Vector3, bool> IsInView { get; init; } = static _ => true;

    /// <summary>The lure that the fish may notice; null for none.</summary>
    public LureInWater? Lure
    {
        get;
        set
        {
            if (field != value && field?.StrikingFish == this)
                field.StrikingFish = null;
            field = value;
        }
    }

    /// <summary>Where the fish is. The scene may have moved it since the last step.</summary>
    public Vector3 Position { get; set; }
    public Quaternion Rotation { get; set; }

    /// <summary>The place of the mouth as the fish sees it, ahead of its middle.</summary>
    public Vector3 MouthOffset { get; set; }
    Vector3 Mouth => Position + Vector3.Transform(MouthOffset, Rotation);

    public AttractionType CurrentAttraction => state.Attraction;

    /// <summary>Whether the fish strikes at any lure, from anywhere, until it has it in its mouth.</summary>
    public bool IsRavenous { get; set; }

    /// <summary>How sharply the fish is turning, 0 to 1.</summary>
    public float TurnAmount { get; private set; }

    /// <summary>The greatest speed up or down at which a wandering fish turns.</summary>
    public float GreatestPitchRate { get; init; } = 15;

    /// <summary>What the time is multiplied by that the fish holds on to the lure.</summary>
    public float WaitAtLureTimeModifier { get; set; } = 1;

    /// <summary>Seconds in which the player can set the hook.</summary>
    public float BiteWindow => biteDuration + waitAtLureTime * WaitAtLureTimeModifier;

    /// <summary>Whether the fish has the lure in its mouth. It leaves in the step after it has let go.</summary>
    public bool IsBiting => state.HoldsLure;

    /// <summary>How far the mouth is open for the lure, 0 to 1; null while the fish only breathes.</summary>
    public float? MouthBitePercent => state.MouthBitePercent;

    /// <summary>Whether the lure is ahead of the fish, no farther to any side than 45 degrees.</summary>
    public bool CanSeeLure
    {
        get
        {
            if (Lure == null)
                return false;
            var seen = Vector3.Transform(Lure.Position - Position, Quaternion.Inverse(Rotation));
            return seen.Z > MathF.Max(MathF.Abs(seen.X), MathF.Abs(seen.Y));
        }
    }

    /// <summary>Makes a fish that looks anywhere. The same seed gives the same one.</summary>
    public FreeFish(FishEntry fish, int seed)
    {
        (FishEntry, chance) = (fish, new Random(seed));
        attackSpeed = ReferenceFish.AttackSpeed[fish];
        interestSpeed = ReferenceFish.InterestedSpeed[fish];
        idleSpeed = ReferenceFish.IdleSpeed[fish];
        perceptionRadius = ReferenceFish.BasePerceptionRadius[fish];
        turnDamping = ReferenceFish.TurnDamping[fish];
        biteDuration = ReferenceFish.BiteDuration[fish];
        waitAtLureTime = ReferenceFish.WaitAtLureTime[fish];
        Rotation = Maths.Yaw(chance.Between(0, 360));
        state = wandering = new Wandering(this);
        returning = new Returning(this);
    }

    static GameplayConfigurationConstants Tuning => GameplayConfigurationConstants.Instance;

    /// <summary>Lets the fish decide what to do, and then do it for the time since the last step.</summary>
    public void Step(float dt)
    {
        time += dt;
        Enter(Decide());
        state.Swim(dt);
    }

    State Decide()
    {
        if (state.HoldsLure && Lure != null)
            return state;
        var isBored = time < boredUntil;
        var isOutside = !Water.Contains(Position);
        if (Lure != null && (IsRavenous || !isBored && (!isOutside || state.LeavesWater)))
            return state.ReactTo(Lure);
        return isOutside ? returning : wandering;
    }

    void Enter(State next)
    {
        if (next == state)
            return;
        // After a strike the fish has only what is left of its interest.
        if (next.Attraction == AttractionType.Interest && CurrentAttraction == AttractionType.None)
            interestedUntil = time + InterestDuration;
        state = next;
        if (next.Attraction == AttractionType.Strike)
            Lure!.StrikingFish = this;
        else if (Lure?.StrikingFish == this)
            Lure.StrikingFish = null;
        next.Begin();
    }

    /// <summary>Whether the fish wants the lure from where it is, when fish of a usual taste want it from as far as the radius.</summary>
    bool IsAttracted(LureInWater lure, float radius) =>
        lure.IsFreeFor(this)
        && (lure.StrikingFish == this || CanSeeLure)
        && lure.TotalFishAttaction(ReferenceFish) is > 0 and var attraction
        && Vector3.Distance(lure.Position, Position) <= attraction * radius + perceptionRadius;

    void Face(Vector3 target) => (TurnAmount, Rotation) = (0, Maths.LookRotation(target - Position));

    /// <summary>Turns to the goal as fast as the species can, and swims ahead. `from` is the part of the fish that is to get there.</summary>
    void SwimToGoal(Vector3 from, float dt)
    {
        var way = goal - from;
        if (way.LengthSquared() > 1e-6f)
        {
            var look = Maths.LookRotation(way);
            TurnAmount = Maths.MoveTowards(TurnAmount, Maths.Clamp01(Maths.Angle(look, Rotation) / 90), 3 * dt);
            Rotation = Maths.RotateTowards(Rotation, look, turnDamping * dt);
        }
        else
            TurnAmount = 0;
        SwimAhead(MathF.Min(interestSpeed * dt, way.Length()));
    }

    void SwimAhead(float distance) => Position += Vector3.Transform(Vector3.UnitZ * distance, Rotation);
}
