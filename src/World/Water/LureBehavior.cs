using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// <summary>What hangs on a lure model when it goes into the water.</summary>
public sealed class LureDecorations : Component
{
    public SceneObject? WakeParticle { get; init; }

    /// <summary>The glow that shows how far the player has come in a jig pattern.</summary>
    public SceneObject? LureGlow { get; init; }
}

/// <summary>A lure in the water: what draws fish to it, and how strongly. Every jig widens its attraction, which then shrinks.</summary>
public sealed class LureBehavior : Component
{
    public enum AttractionType
    {
        None,
        Interest,
        Strike,
    }

    /// <summary>Seconds in which no fish reacts to a lure that has just appeared or changed.</summary>
    const float SwitchLureDelay = 1.5f;
    const float PowerDecay = .5f;

    /// <summary>
    /// Seconds without a bite after which a pattern that is finished brings in a fish from anywhere, and the least that the lure must mean
    /// to it.
    /// </summary>
    const float LongWait = 25,
        LeastAppeal = .4f;

    /// <summary>The power of a jig from which it must just have ended a pattern.</summary>
    const float FinishedPattern = .95f;

    /// <summary>How fast a jig inflates the lure, in sizes a second.</summary>
    const float GrowthSpeed = 24;

    Vector3 previousPosition;
    Vector3 originalScale;
    float switchLureTimeLeft = SwitchLureDelay;
    float scaleMultiplier = 1;
    float waited;
    SceneObject? activeWake;

    public FishingLineBehavior? AttachedLine { get; set; }

    /// <summary>Where the line is tied on.</summary>
    public SceneObject? Eyelet { get; init; }
    public SceneObject? WakeParticleOrigin { get; init; }
    public LureDecorations? Decorations { get; init; }
    public Renderer? MainLureBody
    {
        get => field ??= Object.GetBelow<Renderer>();
        init;
    }

    /// <summary>The day whose weekly bonus counts.</summary>
    public DateTime ReferenceLakeStatusTime { get; set; }
    public float JigScaleMultiplier { get; set; } = 1.66f;

    /// <summary>The fish that is rushing at the lure; no other may strike meanwhile.</summary>
    public FishSwimBehavior? StrikingFish { get; set; }
    public Game CurrentGame { get; set; } = null!;
    public Lure OriginalLure { get; set; } = Lure.DefaultLure;
    public CastResult? CastResult { get; set; }
    public Lure? HookedFishBait { get; private set; }

    /// <summary>How far the lure attracts fish, in metres, before each fish's own taste counts.</summary>
    public float AttractionRadius
    {
        get => FixedAttractionRadius ?? field;
        private set;
    }

    /// <summary>An attraction radius that a lesson sets in place of what the player's jigs make.</summary>
    public float? FixedAttractionRadius { get; set; }
    public float JigPower { get; private set; }
    public LureGlow? Glow { get; private set; }

    /// <summary>The hooked fish, which may itself be bait for a larger one.</summary>
    public FishFightBehavior? HookedFish
    {
        get;
        set
        {
            field = value;
            switchLureTimeLeft = SwitchLureDelay;
            StrikingFish = null;
            HookedFishBait = value?.ReferenceFish?.GetLure();
        }
    }

    public Lure ReferenceLure => HookedFishBait ?? OriginalLure;

    public bool Hidden
    {
        set
        {
            foreach (var part in Object.Children)
                part.Active = !value;
        }
    }

    /// <summary>How many steps of the pattern the player has got right so far.</summary>
    public float Rings
    {
        get => Glow is { IsRunning: true } ? Glow.Rings : 0;
        set
        {
            if (Glow is { IsRunning: true } && !GameplayConfigurationConstants.Instance.HideFishing3DUI)
                Glow.Rings = value;
        }
    }

    public Vector3 CenterOfLure => MainLureBody is { } body ? body.Bounds.Center : Transform.Position;

    protected override void OnStart()
    {
        previousPosition = Transform.Position;
        originalScale = Transform.LocalScale;
    }

    /// <summary>Widens the attraction by a jig, unless a stronger one is still at work.</summary>
    public void Jigged(float power)
    {
        if (power <= JigPower)
            return;
        JigPower = power;
        AttractionRadius = GameplayConfigurationConstants.Instance.LureBaseAttractionRadius * power * ((CastResult?.Accuracy ?? 0) + 1);
    }

    public void UpdateAttractionRadius() =>
        AttractionRadius = Maths.MoveTowards(AttractionRadius, 0, (3 - (CastResult?.Accuracy ?? 0)) * Clock.DeltaTime);

    public void FishBitLure()
    {
        JigPower = waited = 0;
        scaleMultiplier = 1;
        Transform.LocalScale = originalScale;
    }

    /// <summary>Starts the lure's wake, once it is under water.</summary>
    public void ActivateWake()
    {
        if (activeWake != null || Decorations == null)
            return;
        activeWake = Decorations.WakeParticle?.Clone(WakeParticleOrigin ?? Object);
        Glow = Decorations.LureGlow?.Clone(Object).Get<LureGlow>();
    }

    /// <summary>Moves the lure without it turning that way.</summary>
    public void TranslateWithoutLooking(Vector3 delta)
    {
        Transform.Position += delta;
        previousPosition += delta;
    }

    protected override void OnUpdate()
    {
        UpdateAttractionRadius();
        waited += Clock.DeltaTime;
        if (JigPower > 0)
        {
            JigPower = Maths.MoveTowards(JigPower, 0, PowerDecay * Clock.DeltaTime);
            scaleMultiplier = Maths.MoveTowards(scaleMultiplier, 1 + JigPower * JigScaleMultiplier, GrowthSpeed * Clock.DeltaTime);
            Transform.LocalScale = originalScale * scaleMultiplier;
        }
        if (Glow is { IsRunning: true })
        {
            // The glow keeps its size while the lure grows.
            Glow.Transform.LocalScale = Vector3.One / Transform.LocalScale.X;
            Glow.GlowPercent = JigPower;
        }
        switchLureTimeLeft -= Clock.DeltaTime;
        FaceDirectionOfTravel();
    }

    void FaceDirectionOfTravel()
    {
        var way = (Transform.Position - previousPosition) with { Y = 0 };
        previousPosition = Transform.Position;
        if (way != Vector3.Zero)
            Transform.Rotation = Maths.RotateTowards(Transform.Rotation, Maths.LookRotation(way), 360 * Clock.DeltaTime);
    }

    /// <summary>How strongly this lure, on this line, attracts a fish.</summary>
    public float TotalFishAttaction(FishSwimBehavior fish)
    {
        if (fish.ReferenceFish is not { } species)
            return 0;
        var taste =
            HookedFishBait?.AttractionForFish(species)
            ?? OriginalLure.AttractionForFishAtLake(species, CurrentGame.Lake, ReferenceLakeStatusTime);
        return CurrentGame.TextureSizeAdjust(taste) * (1 - (AttachedLine?.ReferenceLine?.Visibility ?? 0));
    }

    /// <summary>Whether a fish should come for the lure from wherever it is, since the player has worked it well for long.</summary>
    public bool IsWorthTheWay(FishSwimBehavior fish) =>
        waited > LongWait
        && JigPower > FinishedPattern
        && HookedFish == null
        && FixedAttractionRadius == null
        && !StrikingFish.Exists()
        && TotalFishAttaction(fish) >= LeastAppeal;

    /// <summary>What the lure means to a fish at that distance. A jig must have drawn the fish in before it can strike.</summary>
    public AttractionType GetAttraction(FishSwimBehavior fish, float perceptionRadius)
    {
        if (
            switchLureTimeLeft > 0
            || HookedFish is { } hooked && (hooked.Fight.Jumping || HookedFishBait == null)
            || StrikingFish is { } striking && striking != fish && striking.Exists()
        )
            return AttractionType.None;
        var attraction = TotalFishAttaction(fish);
        if (attraction <= 0 || StrikingFish != fish && !fish.CanSeeLure)
            return AttractionType.None;

        var distance = Vector3.Distance(Transform.Position, fish.Transform.Position);
        if (
            fish.CurrentAttraction != AttractionType.None
            && distance <= attraction * GameplayConfigurationConstants.Instance.LureStrikeRadius + perceptionRadius
        )
            return AttractionType.Strike;
        return
            distance <= attraction * AttractionRadius + perceptionRadius
            && (AttractionRadius > 0 || fish.CurrentAttraction == AttractionType.Interest)
            ? AttractionType.Interest
            : AttractionType.None;
    }

    /// <summary>A point to which an interested fish swims next.</summary>
    public Vector3 GetRandomPointBetweenStrikeAndAttraction(FishSwimBehavior fish)
    {
        var attraction = TotalFishAttaction(fish);
        var near = attraction * GameplayConfigurationConstants.Instance.LureStrikeRadius;
        for (var attempt = 0; attempt < 10; attempt++)
        {
            var point = Transform.Position + InsideUnitSphere() * GlobalRandom.Range(near, attraction * AttractionRadius);
            var away = (point - fish.Transform.Position) with { Y = 0 };
            if (
                away.LengthSquared() >= AttractionRadius * AttractionRadius / 4
                && fish.BoundingArea!.IsPointInArea(point, FishDepth.Undefined)
                    != FishPopulationArea.OutsideFishPopulationAreaImportance.TurnBackNow
            )
                return point;
        }
        return fish.BoundingArea!.RandomPositionInside;
    }

    static Vector3 InsideUnitSphere()
    {
        while (true)
        {
            var point = new Vector3(GlobalRandom.Range(-1f, 1f), GlobalRandom.Range(-1f, 1f), GlobalRandom.Range(-1f, 1f));
            if (point.LengthSquared() <= 1)
                return point;
        }
    }
}

/// <summary>The glow around a lure, with the values that its look follows.</summary>
public sealed class LureGlow : Component
{
    public float Rings { get; set; }
    public float GlowPercent { get; set; }
}
