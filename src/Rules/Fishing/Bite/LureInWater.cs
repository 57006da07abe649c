using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// What a lure in the water is to fish: whom it attracts, how strongly, and from how far. Every jig widens its attraction, which then
/// shrinks. What a fish makes of that is decided in `FreeFish`.
/// </summary>
public sealed class LureInWater
{
    /// <summary>Seconds in which no fish reacts to a lure that has just appeared or changed.</summary>
    const float SwitchLureDelay = 1.5f;
    const float PowerDecay = .5f;

    float switchLureTimeLeft = SwitchLureDelay;

    public Game CurrentGame { get; set; } = null!;
    public Lure OriginalLure { get; set; } = Lure.DefaultLure;
    public CastResult? CastResult { get; set; }

    /// <summary>The line that it hangs on, which fish may see.</summary>
    public FishingLine? Line { get; set; }

    /// <summary>The day whose weekly bonus counts.</summary>
    public DateTime ReferenceLakeStatusTime { get; set; }

    /// <summary>Where the lure is, and the middle of what a fish bites. The scene moves both.</summary>
    public Vector3 Position { get; set; }
    public Vector3 Center { get; set; }

    /// <summary>The fish that is rushing at the lure or has it in its mouth; no other may strike meanwhile.</summary>
    public FreeFish? StrikingFish { get; set; }

    /// <summary>The hooked fish, which may itself be bait for a larger one.</summary>
    public FishFight? HookedFish
    {
        get;
        set
        {
            field = value;
            switchLureTimeLeft = SwitchLureDelay;
            StrikingFish = null;
            HookedFishBait = value?.ReferenceFish.GetLure();
        }
    }
    public Lure? HookedFishBait { get; private set; }
    public Lure ReferenceLure => HookedFishBait ?? OriginalLure;

    /// <summary>How far the lure attracts fish, in metres, before each fish's own taste counts.</summary>
    public float AttractionRadius
    {
        get => FixedAttractionRadius ?? field;
        private set;
    }

    /// <summary>An attraction radius that a lesson sets in place of what the player's jigs make.</summary>
    public float? FixedAttractionRadius { get; set; }

    /// <summary>The strength of the latest jig, 0 to 1, which fades.</summary>
    public float JigPower { get; private set; }

    float Accuracy => CastResult?.Accuracy ?? 0;

    /// <summary>Widens the attraction by a jig, unless a stronger one is still at work.</summary>
    public void Jigged(float power)
    {
        if (power <= JigPower)
            return;
        JigPower = power;
        AttractionRadius = GameplayConfigurationConstants.Instance.LureBaseAttractionRadius * power * (Accuracy + 1);
    }

    public void Step(float dt)
    {
        UpdateAttractionRadius(dt);
        switchLureTimeLeft -= dt;
        JigPower = Maths.MoveTowards(JigPower, 0, PowerDecay * dt);
    }

    public void UpdateAttractionRadius(float dt) => AttractionRadius = Maths.MoveTowards(AttractionRadius, 0, (3 - Accuracy) * dt);

    public void FishBitLure() => JigPower = 0;

    /// <summary>How strongly this lure, on this line, attracts a species.</summary>
    public float TotalFishAttaction(Fish species)
    {
        var taste =
            HookedFishBait?.AttractionForFish(species)
            ?? OriginalLure.AttractionForFishAtLake(species, CurrentGame.Lake, ReferenceLakeStatusTime);
        return CurrentGame.TextureSizeAdjust(taste) * (1 - (Line?.Visibility ?? 0));
    }

    /// <summary>
    /// Whether a fish can take the lure now: it has not just changed, no other fish strikes, and what may hang on the hook already is in
    /// reach and can be eaten.
    /// </summary>
    public bool IsFreeFor(FreeFish fish) =>
        switchLureTimeLeft <= 0
        && (StrikingFish == null || StrikingFish == fish)
        && (HookedFish == null || !HookedFish.Jumping && HookedFishBait != null);
}
