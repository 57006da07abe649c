using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>What one effect adds to a property of its anchor: a strength that decays. Times are game seconds.</summary>
public class SFXFactor
{
    /// <summary>A strength up to this is negligible.</summary>
    protected const float DeletionThreshold = .01f;

    /// <summary>How long a factor stays negligible before it is removed.</summary>
    const float TimeBeforeDeletion = 3;

    float lastAgeAboveDeletionThreshold = -1;

    public int SfxID { get; init; }
    public float Value { get; set; }
    public float Age { get; protected set; }

    /// <summary>How fast the strength decays: the exponent for each second.</summary>
    public float DecayRate { get; init; } = 3;
    public bool ShouldBeDeleted { get; protected set; }

    protected virtual bool IsAboveThreshold => MathF.Abs(Value) > DeletionThreshold;

    /// <summary>The strength that the applier combines.</summary>
    public virtual float ProcessedValue() => Value;

    public virtual void UpdateFactor(float seconds)
    {
        Age += seconds;
        DecayValue(seconds);
        if (IsAboveThreshold)
            lastAgeAboveDeletionThreshold = Age;
        if (lastAgeAboveDeletionThreshold < Age - TimeBeforeDeletion)
            ShouldBeDeleted = true;
    }

    protected virtual void DecayValue(float seconds) => Value *= ShareLeftAfter(seconds);

    protected float ShareLeftAfter(float seconds) => MathF.Exp(-DecayRate * seconds);
}

/// <summary>A flash: `Value` is its strength over the interface, `UnderValue` under it.</summary>
public sealed class SFXFactorLighting : SFXFactor
{
    public Colour OverColor { get; init; }
    public Colour UnderColor { get; init; }
    public float UnderValue { get; set; }
    public required Curve EaseInCurve { get; init; }

    protected override bool IsAboveThreshold => Value > DeletionThreshold || UnderValue > DeletionThreshold;

    public override float ProcessedValue() => Maths.Clamp01(Value) * EaseInCurve.Evaluate(Age);

    public float ProcessedUnderValue() => Maths.Clamp01(UnderValue) * EaseInCurve.Evaluate(Age);

    protected override void DecayValue(float seconds)
    {
        base.DecayValue(seconds);
        UnderValue *= ShareLeftAfter(seconds);
    }
}

/// <summary>A wave of size that begins at its crest.</summary>
public sealed class SFXFactorSizePulse : SFXFactor
{
    float waveTimer;

    public required Curve EaseInCurve { get; init; }

    /// <summary>Waves a second.</summary>
    public float WaveFrequency { get; init; } = 1;

    public void ResetWaveTimer() => waveTimer = 0;

    public override float ProcessedValue() => Value * EaseInCurve.Evaluate(Age) * MathF.Cos(MathF.Tau * WaveFrequency * waveTimer);

    public override void UpdateFactor(float seconds)
    {
        base.UpdateFactor(seconds);
        waveTimer += seconds;
    }
}

/// <summary>A move along a curve. Once the curve has ended, or the factor is deactivated, the displacement decays.</summary>
public sealed class SFXTranslateFactor : SFXFactor
{
    readonly bool loops;
    bool isOn = true;

    public SFXTranslateFactor(int sfxID, Curve valueCurve, Vector2 directionVector, float decayRate, bool loops)
    {
        SfxID = sfxID;
        ValueCurve = valueCurve;
        DirectionVector = directionVector;
        DecayRate = decayRate;
        this.loops = loops;
    }

    /// <summary>The displacement in interface units, over the seconds since the move began.</summary>
    public Curve ValueCurve { get; set; }
    public Vector2 DirectionVector { get; set; }
    public Vector2 LastDisplacement { get; private set; }

    public Vector2 DisplacementFromCurve() => DirectionVector * ValueCurve.Evaluate(Age);

    public void Deactivate() => isOn = false;

    public override void UpdateFactor(float seconds)
    {
        Age += seconds;
        LastDisplacement = isOn ? DisplacementFromCurve() : LastDisplacement * ShareLeftAfter(seconds);
        if (!isOn && LastDisplacement.Length() < DeletionThreshold)
            ShouldBeDeleted = true;
        if (Age <= ValueCurve.Duration)
            return;
        if (loops)
            Age = 0;
        else
            isOn = false;
    }
}
