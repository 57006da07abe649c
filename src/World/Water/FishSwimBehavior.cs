using System.Numerics;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>The body of a free fish: it goes where the rules of its `FreeFish` lead it, and tells what it is about to do.</summary>
public class FishSwimBehavior : Component
{
    public const string FishChangedAttractionStateNotification = "FishChangedAttractionStateNotification";
    public const string FishChangedAttractionStateKey = "FishChangedAttractionStateKey";
    public const string FishBitLureNotification = "FishBitLureNotification";

    /// <summary>Sea fish are shown larger than life.</summary>
    const float SaltwaterScale = 1.8f;

    static readonly Dictionary<AttractionType, ObjectDictionary> ChangedTo = Enum.GetValues<AttractionType>()
        .ToDictionary(type => type, type => new ObjectDictionary { [FishChangedAttractionStateKey] = type });

    FishAnimator? animator;
    LakeCastArea? water;
    LureBehavior? lure;

    /// <summary>The rules by which the fish swims, from its first frame on.</summary>
    FreeFish? free;

    public FishRenderer? Body { get; set; }

    /// <summary>The object in the mouth, to which a lure is attached.</summary>
    public SceneObject? LureAttach { get; set; }
    public FishDecorations? Decorations { get; set; }

    public FishEntry FishEntry { get; private set; } = null!;
    public Fish? ReferenceFish => FishEntry.ReferenceFish;

    /// <summary>Decides what the fish does.</summary>
    public int? Seed { get; set; }

    /// <summary>The lure that the player wins by landing the fish; null for none.</summary>
    public Lure? AwardedLure { get; private set; }
    public float WaitAtLureTimeModifier { get; set; } = 1;
    public FishPopulationArea? BoundingArea { get; set; }

    public AttractionType CurrentAttraction { get; private set; }

    /// <summary>The place of the lure that it rushes at or holds.</summary>
    public Vector3? Prey => CurrentAttraction == AttractionType.Strike && lure.Exists() ? lure.CenterOfLure : null;

    /// <summary>Whether the fish strikes at the first lure that it knows of, from anywhere.</summary>
    public bool IsRavenous { get; set; }
    public bool IsBiting { get; private set; }

    /// <summary>Seconds in which the player can set the hook.</summary>
    public float BiteWindow => free?.BiteWindow ?? 0;

    public float TurnAmount
    {
        get => animator?.TurnAmount ?? 0;
        set => animator?.TurnAmount = value;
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
    public bool CanSeeLure => free?.CanSeeLure ?? false;

    public virtual Quaternion FacingDirection
    {
        get => Transform.Rotation;
        set => Transform.Rotation = value;
    }

    /// <summary>Keeps the fish out of the ground.</summary>
    protected virtual Vector3 KeepInWater(Vector3 place) => water?.KeepInWater(place) ?? place;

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
        animator = Get<FishAnimator>();
        var seed = Seed ?? GlobalRandom.NewSeed();
        if (FishEntry?.ReferenceFish == null)
            FishEntry = new(Fish.DefaultFish, new FishSize(FishSize.Level.Medium, new Random(seed).NextSingle()));
        BoundingArea ??= Object.Add(new FishPopulationArea { Size = new(5, 2, 5) });
        free = new(FishEntry, seed)
        {
            Water = BoundingArea,
            IsInView = static place => Camera.Main?.Sees(place) ?? false,
            IsRavenous = IsRavenous,
            GreatestPitchRate = GreatestPitchRate,
        };
        FacingDirection = free.Rotation;
    }

    protected virtual float GreatestPitchRate => 15;

    protected override void OnDestroy() => free?.Lure = null;

    protected override void OnUpdate()
    {
        var fish = free!;
        (fish.Water, fish.Lure, fish.WaitAtLureTimeModifier) = (BoundingArea!, lure.OrNull()?.InWater, WaitAtLureTimeModifier);
        (fish.Position, fish.Rotation) = (Transform.Position, FacingDirection);
        if (LureAttach != null)
            fish.MouthOffset = Vector3.Transform(LureAttach.Transform.Position - fish.Position, Quaternion.Inverse(fish.Rotation));
        fish.Step(Clock.DeltaTime);
        (Transform.Position, FacingDirection) = (KeepInWater(fish.Position), fish.Rotation);
        TurnAmount = fish.TurnAmount;
        if (fish.MouthBitePercent is { } open)
            MouthBitePercent = open;
        else if (fish.CurrentAttraction != AttractionType.Strike)
            MouthBitePercent = Maths.PingPong(Clock.Time, .75f) + (fish.CurrentAttraction == AttractionType.None ? .25f : 0);
        ChangeAttractionState(fish.CurrentAttraction);
        var bites = fish.IsBiting && !IsBiting;
        IsBiting = fish.IsBiting;
        // Last, as who hears of it may hook the fish.
        if (bites)
            NotificationCenter.DefaultCenter.PostNotification(FishBitLureNotification, this);
    }

    void ChangeAttractionState(AttractionType type)
    {
        if (type == CurrentAttraction)
            return;
        if (type == AttractionType.Strike)
        {
            lure!.StrikingFish = this;
            Decorations?.DoDartEffect(this);
        }
        else if (type == AttractionType.Interest && CurrentAttraction == AttractionType.None)
            Decorations?.DoEchoTheDolphinSonar(this);
        CurrentAttraction = type;
        NotificationCenter.DefaultCenter.PostNotification(FishChangedAttractionStateNotification, this, ChangedTo[type]);
    }
}
