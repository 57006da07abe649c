using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Util;
using static FishPopulationArea.OutsideFishPopulationAreaImportance;
using AttractionType = LureBehavior.AttractionType;

/// <summary>A free fish: it wanders, notices the lure, circles it, rushes it and bites. It only ever swims along its own nose.</summary>
public class FishSwimBehavior : Component
{
    public const string FishChangedAttractionStateNotification = "FishChangedAttractionStateNotification";
    public const string FishChangedAttractionStateKey = "FishChangedAttractionStateKey";
    public const string FishBitLureNotification = "FishBitLureNotification";

    /// <summary>The squared distance in metres between mouth and lure at which the fish bites.</summary>
    public const float SquareDistanceToEat = .005f;

    /// <summary>Sea fish are shown larger than life.</summary>
    const float SaltwaterScale = 1.8f;

    /// <summary>Seconds for which a fish cares for nothing, after it appeared and after a bite.</summary>
    const float BoredDuration = 3;
    const float InterestDuration = 5;

    /// <summary>Seconds until an interested fish turns elsewhere.</summary>
    const float AttractionIdleTime = 4;

    static readonly Dictionary<AttractionType, ObjectDictionary> ChangedTo = Enum.GetValues<AttractionType>()
        .ToDictionary(type => type, type => new ObjectDictionary { [FishChangedAttractionStateKey] = type });

    FishAnimator? animator;
    LakeCastArea? water;
    LureBehavior? lure;
    float attackSpeed,
        interestSpeed,
        idleSpeed,
        perceptionRadius,
        turnDamping,
        biteDuration,
        waitAtLureTime;

    // Wandering: a straight run, then a turn with these rates in degrees a second.
    float timer,
        moveDuration,
        waitTime,
        pauseDuration,
        yawRate,
        pitchRate;

    float boredTimeElapsed,
        interestTimeRemaining,
        nextOrbitPointIn;
    Vector3 orbitPoint;
    bool strikeNextFrame;

    public FishRenderer? Body { get; set; }

    /// <summary>The object in the mouth, to which a lure is attached.</summary>
    public SceneObject? LureAttach { get; set; }
    public FishDecorations? Decorations { get; set; }

    public FishEntry FishEntry { get; private set; } = null!;
    public Fish? ReferenceFish => FishEntry.ReferenceFish;

    /// <summary>The lure that the player wins by landing the fish; null for none.</summary>
    public Lure? AwardedLure { get; private set; }
    public float WaitAtLureTimeModifier { get; set; } = 1;
    public FishPopulationArea? BoundingArea { get; set; }

    public AttractionType CurrentAttraction { get; private set; }

    /// <summary>The place of the lure that it rushes at or holds.</summary>
    public Vector3? Prey => CurrentAttraction == AttractionType.Strike && lure.Exists() ? lure.CenterOfLure : null;

    /// <summary>Whether the fish strikes at any lure, from anywhere, until it has it in its mouth.</summary>
    public bool IsRavenous { get; set; }
    public bool IsBiting { get; private set; }
    public float BiteTimeElapsed { get; private set; }

    /// <summary>Seconds in which the player can set the hook.</summary>
    public float BiteWindow => biteDuration + waitAtLureTime * WaitAtLureTimeModifier;

    public float TurnAmount
    {
        get => animator?.TurnAmount ?? 0;
        set
        {
            if (animator != null)
                animator.TurnAmount = value;
        }
    }

    /// <summary>How far the mouth is open for a bite, 0 to 1.</summary>
    public float MouthBitePercent
    {
        get => (Body?.MouthWeight ?? 0) / 100;
        set
        {
            if (Body != null)
                Body.MouthWeight = value * 100;
        }
    }

    public bool IsOnScreen => Camera.Main?.Sees(Transform.Position) ?? false;
    public bool CanSeeLure => lure.Exists() && lure!.Transform.IsInFrustum(Transform, 90, 1, .001f, 100);

    public virtual Quaternion FacingDirection
    {
        get => Transform.Rotation;
        set => Transform.Rotation = value;
    }

    protected virtual void RotateFacingDirection(float pitch, float yaw) => Transform.LocalRotation *= Maths.Euler(pitch, yaw, 0);

    /// <summary>Swims ahead, but never through the ground.</summary>
    protected virtual void TravelForward(float distance)
    {
        var to = Transform.Position + Transform.Forward * distance;
        Transform.Position = water?.KeepInWater(to) ?? to;
    }

    public void SetFishEntry(FishEntry entry)
    {
        FishEntry = entry;
        Transform.LocalScale = Vector3.One * (entry.ReferenceFish?.ScaleFactor[entry] ?? 1);
    }

    public void SetAwardedLure(Lure awardedLure)
    {
        AwardedLure = awardedLure;
        Decorations?.DoGlow(this);
    }

    public virtual void SetActiveLure(LureBehavior activeLure) => lure = activeLure;

    public virtual void SetLake(LakeCastArea castArea, Game game)
    {
        water = castArea;
        BoundingArea = castArea.PopulationArea;
        WaitAtLureTimeModifier = game.WaitAtLureTimeModifier;
        if (game.Lake.IsSaltwater)
            Transform.LocalScale *= SaltwaterScale;
    }

    protected override void OnStart()
    {
        if (FishEntry?.ReferenceFish == null)
            FishEntry = new(Fish.DefaultFish, new FishSize(FishSize.Level.Medium, GlobalRandom.Value));
        ReadReferenceValues();
        RotateFacingDirection(0, GlobalRandom.Range(0f, 360));
        animator = Get<FishAnimator>();
        ResetTurnValues();
    }

    protected void ReadReferenceValues()
    {
        var (fish, entry) = (ReferenceFish!, FishEntry);
        attackSpeed = fish.AttackSpeed[entry];
        interestSpeed = fish.InterestedSpeed[entry];
        idleSpeed = fish.IdleSpeed[entry];
        perceptionRadius = fish.BasePerceptionRadius[entry];
        turnDamping = fish.TurnDamping[entry];
        biteDuration = fish.BiteDuration[entry];
        waitAtLureTime = fish.WaitAtLureTime[entry];
    }

    void ResetTurnValues()
    {
        moveDuration = GlobalRandom.Range(1.25f, 4);
        pauseDuration = GlobalRandom.Range(.05f, .25f);
        yawRate = GlobalRandom.Range(-turnDamping, turnDamping);
        pitchRate = GlobalRandom.Range(-GreatestPitchRate, GreatestPitchRate);
    }

    protected virtual float GreatestPitchRate => 15;

    void ChangeAttractionState(AttractionType type)
    {
        if (type == CurrentAttraction)
            return;
        if (lure.Exists() && lure.StrikingFish == this)
            lure.StrikingFish = null;
        if (type == AttractionType.Strike)
        {
            lure!.StrikingFish = this;
            Decorations?.DoDartEffect(this);
        }
        else if (type == AttractionType.Interest && CurrentAttraction == AttractionType.None)
        {
            Decorations?.DoEchoTheDolphinSonar(this);
            interestTimeRemaining = InterestDuration;
        }
        CurrentAttraction = type;
        NotificationCenter.DefaultCenter.PostNotification(FishChangedAttractionStateNotification, this, ChangedTo[type]);
    }

    protected override void OnUpdate()
    {
        var dt = Clock.DeltaTime;
        BoundingArea ??= Object.Add(new FishPopulationArea { Size = new(5, 2, 5) });
        timer += dt;
        boredTimeElapsed += dt;
        interestTimeRemaining -= dt;

        var place = BoundingArea.IsPointInArea(Transform.Position, FishDepth.Undefined);
        NoticeLure(place);
        var returning = place != Inside && CurrentAttraction != AttractionType.Strike;

        if (Body != null && CurrentAttraction != AttractionType.Strike)
            MouthBitePercent = Maths.PingPong(Clock.Time, .75f) + .25f;

        if (CurrentAttraction == AttractionType.Strike)
            Strike(dt);
        else if (returning)
            SwimTo(PointToReturnTo(), Transform.Position, dt);
        else if (CurrentAttraction == AttractionType.Interest)
            Circle(dt);
        else
            Wander(dt);
    }

    void NoticeLure(FishPopulationArea.OutsideFishPopulationAreaImportance place)
    {
        // A fish with the lure in its mouth minds nothing else.
        if (IsBiting && lure.Exists())
            return;
        IsRavenous |= boredTimeElapsed >= BoredDuration && lure.Exists() && lure.IsWorthTheWay(this);
        if (IsRavenous && lure.Exists())
        {
            ChangeAttractionState(AttractionType.Strike);
            return;
        }
        if (boredTimeElapsed < BoredDuration || !lure.Exists() || place != Inside && CurrentAttraction != AttractionType.Strike)
        {
            ChangeAttractionState(AttractionType.None);
            return;
        }
        var attraction = lure.GetAttraction(this, perceptionRadius);
        if (attraction != AttractionType.None || interestTimeRemaining <= 0)
            ChangeAttractionState(attraction);
    }

    Vector3 Mouth => LureAttach?.Transform.Position ?? Transform.Position;

    void Strike(float dt)
    {
        var target = lure!.CenterOfLure;
        var (mouth, toTarget) = (Mouth, target - Mouth);
        var overshot = Vector3.DistanceSquared(target, Transform.Position) < toTarget.LengthSquared();
        TurnAmount = 0;
        if (IsBiting || strikeNextFrame || toTarget.LengthSquared() <= SquareDistanceToEat || overshot)
        {
            strikeNextFrame = false;
            Bite(dt);
            // An observer of the bite may have hooked the fish, and so switched this component off.
            if (!Enabled)
                return;
            MouthBitePercent = Maths.InverseLerp(.25f * biteDuration, biteDuration, BiteTimeElapsed);
            Face(target);
            return;
        }
        nextOrbitPointIn = 0;
        Face(target);
        var step = attackSpeed * dt;
        if (step * step >= toTarget.LengthSquared() && BiteTimeElapsed == 0)
        {
            Transform.Position += target - mouth;
            strikeNextFrame = true;
            return;
        }
        TravelForward(MathF.Min(step, toTarget.Length()));
    }

    void Face(Vector3 target) => FacingDirection = Maths.LookRotation(target - Transform.Position);

    void Bite(float dt)
    {
        if (!IsBiting)
        {
            BiteTimeElapsed = 0;
            (IsBiting, IsRavenous) = (true, false);
            NotificationCenter.DefaultCenter.PostNotification(FishBitLureNotification, this);
        }
        BiteTimeElapsed += dt;
        if (BiteTimeElapsed < BiteWindow)
            return;
        IsBiting = false;
        boredTimeElapsed = 0;
    }

    Vector3 PointToReturnTo()
    {
        BiteTimeElapsed = 0;
        if (BoundingArea!.IsPointInArea(orbitPoint, FishDepth.Undefined) == Inside)
            return orbitPoint;
        // Looks for a goal that lies in the player's view.
        for (var attempt = 0; attempt < 10; attempt++)
        {
            orbitPoint = BoundingArea.RandomPositionInside;
            if (Camera.Main is not { } camera || VectorUtilities.IsInCameraFrustum(orbitPoint, camera))
                break;
        }
        return orbitPoint;
    }

    void Circle(float dt)
    {
        BiteTimeElapsed = 0;
        nextOrbitPointIn -= dt;
        if (nextOrbitPointIn <= 0 || Vector3.DistanceSquared(orbitPoint, Mouth) <= 1e-6f)
        {
            nextOrbitPointIn = AttractionIdleTime;
            orbitPoint = lure!.GetRandomPointBetweenStrikeAndAttraction(this);
        }
        MouthBitePercent = Maths.MoveTowards(MouthBitePercent, 0, 15 * dt);
        SwimTo(orbitPoint, Mouth, dt);
    }

    void SwimTo(Vector3 target, Vector3 from, float dt)
    {
        var way = target - from;
        if (way.LengthSquared() > 1e-6f)
        {
            var look = Maths.LookRotation(way);
            TurnAmount = Maths.MoveTowards(TurnAmount, Maths.Clamp01(Maths.Angle(look, Transform.Rotation) / 90), 3 * dt);
            FacingDirection = Maths.RotateTowards(FacingDirection, look, turnDamping * dt);
        }
        else
            TurnAmount = 0;
        TravelForward(MathF.Min(interestSpeed * dt, way.Length()));
    }

    void Wander(float dt)
    {
        if (timer < moveDuration)
        {
            TurnAmount = Maths.MoveTowards(TurnAmount, 0, 3 * dt);
            pauseDuration = GlobalRandom.Range(.125f, .75f);
            waitTime = 0;
        }
        else
        {
            waitTime += dt;
            TurnAmount = Maths.MoveTowards(TurnAmount, 1, 3 * dt);
            RotateFacingDirection(pitchRate * dt, yawRate * dt);
            if (waitTime > pauseDuration)
            {
                timer = 0;
                ResetTurnValues();
            }
        }
        TravelForward(idleSpeed * dt);
    }
}
