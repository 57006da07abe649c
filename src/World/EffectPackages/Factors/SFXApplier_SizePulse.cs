using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>Scales its object by the sum of all pulses on it.</summary>
public sealed class SFXApplier_SizePulse : SFXApplier
{
    RestingValue<Vector3> baseScale;

    /// <summary>Adds a pulse. For a known id its wave begins again at the new value; its age, and so its ease-in, goes on.</summary>
    public void SetPulseFactor(int sfxID, float newValue, float newDecayRate, Curve newEaseInCurve, float newWaveFrequency)
    {
        if (FactorWithID(sfxID) is not SFXFactorSizePulse pulse)
            ActiveFactors.Add(
                pulse = new()
                {
                    SfxID = sfxID,
                    DecayRate = newDecayRate,
                    EaseInCurve = newEaseInCurve,
                    WaveFrequency = newWaveFrequency,
                }
            );
        pulse.ResetWaveTimer();
        pulse.Value = newValue;
    }

    protected override void Advance(float seconds)
    {
        ApplyPulse();
        AgeFactors(seconds);
    }

    void ApplyPulse()
    {
        var scale = baseScale.Take(Transform.LocalScale) * MathF.Max(0, 1 + FactorSum());
        Transform.LocalScale = baseScale.Write(scale);
    }

    protected override void Restore()
    {
        if (baseScale.Release(Transform.LocalScale) is { } scale)
            Transform.LocalScale = scale;
    }
}
