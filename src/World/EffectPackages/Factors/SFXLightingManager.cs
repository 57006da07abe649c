using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The applier of the whole screen: colors one image over the interface and one under it by all flashes.</summary>
public sealed class SFXLightingManager : SFXApplier
{
    static SFXLightingManager() => FreshStart.Add(static () => Instance = null);

    /// <summary>The manager of the running game; null when there is none.</summary>
    public static SFXLightingManager? Instance
    {
        get => field.OrNull();
        private set;
    }

    public Graphic? OverImage { get; init; }
    public Graphic? UnderImage { get; init; }

    /// <summary>The colors' alphas are the strengths. A known id only takes those anew.</summary>
    public void SetLightingFactor(int sfxID, Colour newColor, Colour newUnderColor, float newDecayRate, Curve newEaseInCurve)
    {
        if (FactorWithID(sfxID) is not SFXFactorLighting flash)
            ActiveFactors.Add(
                flash = new()
                {
                    SfxID = sfxID,
                    OverColor = newColor,
                    UnderColor = newUnderColor,
                    DecayRate = newDecayRate,
                    EaseInCurve = newEaseInCurve,
                }
            );
        (flash.Value, flash.UnderValue) = (newColor.A, newUnderColor.A);
    }

    public Colour FinalColor(bool under) => MergedColor(under).WithAlpha(TotalValue(under));

    /// <summary>The mean of all flashes, weighted by their strengths.</summary>
    public Colour MergedColor(bool under)
    {
        var (sum, weights) = (Vector4.Zero, 0f);
        foreach (SFXFactorLighting flash in ActiveFactors)
        {
            var weight = Weight(flash, under);
            sum += (under ? flash.UnderColor : flash.OverColor).ToVector() * weight;
            weights += weight;
        }
        return weights == 0 ? Colour.Black : new Colour(sum.X / weights, sum.Y / weights, sum.Z / weights);
    }

    /// <summary>Flashes add up like translucent layers, never to more than 1.</summary>
    public float TotalValue(bool under)
    {
        var total = 0f;
        foreach (SFXFactorLighting flash in ActiveFactors)
            total += (1 - total) * Weight(flash, under);
        return total;
    }

    static float Weight(SFXFactorLighting flash, bool under) => under ? flash.ProcessedUnderValue() : flash.ProcessedValue();

    protected override void OnCreate()
    {
        Instance ??= this;
        base.OnCreate();
    }

    protected override void Advance(float seconds)
    {
        ApplyLighting();
        AgeFactors(seconds);
    }

    protected override void Restore() => ApplyLighting();

    void ApplyLighting()
    {
        OverImage?.Colour = FinalColor(under: false);
        UnderImage?.Colour = FinalColor(under: true);
    }
}
