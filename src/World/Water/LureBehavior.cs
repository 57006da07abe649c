using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>What hangs on a lure model when it goes into the water.</summary>
public sealed class LureDecorations : Component
{
    public SceneObject? WakeParticle { get; init; }

    /// <summary>The glow that shows how far the player has come in a jig pattern.</summary>
    public SceneObject? LureGlow { get; init; }
}

/// <summary>The body of a lure in the water: it grows with a jig, glows, and leaves a wake. What it is to fish is in its `LureInWater`.</summary>
public sealed class LureBehavior : Component
{
    /// <summary>How fast a jig inflates the lure, in sizes a second.</summary>
    const float GrowthSpeed = 24;

    Vector3 previousPosition;
    Vector3 originalScale;
    float scaleMultiplier = 1;
    SceneObject? activeWake;

    /// <summary>The rules by which it attracts fish. They are made when first needed, as the copies of a template would share them.</summary>
    public LureInWater InWater => field ??= new();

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

    public float JigScaleMultiplier { get; set; } = 1.66f;

    /// <summary>The fish that is rushing at the lure or has it in its mouth.</summary>
    public FishSwimBehavior? StrikingFish
    {
        get => field is { CurrentAttraction: AttractionType.Strike } ? field : null;
        set;
    }

    /// <summary>The day whose weekly bonus counts.</summary>
    public DateTime ReferenceLakeStatusTime
    {
        get => InWater.ReferenceLakeStatusTime;
        set => InWater.ReferenceLakeStatusTime = value;
    }
    public Game CurrentGame
    {
        get => InWater.CurrentGame;
        set => InWater.CurrentGame = value;
    }
    public Lure OriginalLure
    {
        get => InWater.OriginalLure;
        set => InWater.OriginalLure = value;
    }
    public CastResult? CastResult
    {
        get => InWater.CastResult;
        set => InWater.CastResult = value;
    }

    /// <summary>An attraction radius that a lesson sets in place of what the player's jigs make.</summary>
    public float? FixedAttractionRadius
    {
        get => InWater.FixedAttractionRadius;
        set => InWater.FixedAttractionRadius = value;
    }
    public float AttractionRadius => InWater.AttractionRadius;
    public float JigPower => InWater.JigPower;
    public Lure ReferenceLure => InWater.ReferenceLure;

    public LureGlow? Glow { get; private set; }

    /// <summary>The hooked fish, which may itself be bait for a larger one.</summary>
    public FishFightBehavior? HookedFish
    {
        get;
        set
        {
            field = value;
            InWater.HookedFish = value?.Fight;
            StrikingFish = null;
        }
    }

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

    public void Jigged(float power) => InWater.Jigged(power);

    public void UpdateAttractionRadius() => InWater.UpdateAttractionRadius(Clock.DeltaTime);

    public void FishBitLure()
    {
        InWater.FishBitLure();
        scaleMultiplier = 1;
        Transform.LocalScale = originalScale;
    }

    /// <summary>Goes where the player's hand takes it, and takes the water along whose fish may come for it.</summary>
    public void Follow(Retrieve hand, LakeCastArea water, bool reels)
    {
        var from = Transform.Position;
        Transform.Position = water.KeepInWater(hand.Step(from, reels, Clock.DeltaTime));
        water.PopulationArea!.Center += (Transform.Position - from) with { Y = 0 };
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
        var grows = JigPower > 0;
        InWater.Step(Clock.DeltaTime);
        (InWater.Position, InWater.Center, InWater.Line) = (Transform.Position, CenterOfLure, AttachedLine?.ReferenceLine);
        if (grows)
        {
            scaleMultiplier = Maths.MoveTowards(scaleMultiplier, 1 + JigPower * JigScaleMultiplier, GrowthSpeed * Clock.DeltaTime);
            Transform.LocalScale = originalScale * scaleMultiplier;
        }
        if (Glow is { IsRunning: true })
        {
            // The glow keeps its size while the lure grows.
            Glow.Transform.LocalScale = Vector3.One / Transform.LocalScale.X;
            Glow.GlowPercent = JigPower;
        }
        FaceDirectionOfTravel();
    }

    void FaceDirectionOfTravel()
    {
        var way = (Transform.Position - previousPosition) with { Y = 0 };
        previousPosition = Transform.Position;
        if (way != Vector3.Zero)
            Transform.Rotation = Maths.RotateTowards(Transform.Rotation, Maths.LookRotation(way), 360 * Clock.DeltaTime);
    }
}

/// <summary>The glow around a lure, with the values that its look follows.</summary>
public sealed class LureGlow : Component
{
    public float Rings { get; set; }
    public float GlowPercent { get; set; }
}
