using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Moves its object by the sum of all moves and shakes on it. It writes the offset from where the layout puts the
/// object, which therefore still follows the window.
/// </summary>
public sealed class SFXApplier_Translate : SFXApplier
{
    /// <summary>An own generator instead of the global one, because a shake must not change which fish bites.</summary>
    readonly Random jitter = new(1);
    RestingValue<Vector2> basePosition;

    public void SetTranslateFactor(int sfxID, Vector2 directionVector, Curve valueCurve, float newDecayRate, bool loops)
    {
        var direction = directionVector == Vector2.Zero ? Vector2.Zero : Vector2.Normalize(directionVector);
        if (FactorWithID(sfxID) is SFXTranslateFactor move)
            (move.ValueCurve, move.DirectionVector) = (valueCurve, direction);
        else
            ActiveFactors.Add(new SFXTranslateFactor(sfxID, valueCurve, direction, newDecayRate, loops));
    }

    public void SetShakeFactor(int sfxID, float newValue, float newDecayRate)
    {
        if (FactorWithID(sfxID) is { } shake)
            shake.Value = newValue;
        else
            ActiveFactors.Add(
                new SFXFactor
                {
                    SfxID = sfxID,
                    Value = newValue,
                    DecayRate = newDecayRate,
                }
            );
    }

    /// <summary>Lets a looping move die away.</summary>
    public void EndFactor(int sfxID) => (FactorWithID(sfxID) as SFXTranslateFactor)?.Deactivate();

    public Vector2 TranslationSum()
    {
        var sum = Vector2.Zero;
        foreach (var factor in ActiveFactors)
            if (factor is SFXTranslateFactor move)
                sum += move.LastDisplacement;
        return sum;
    }

    /// <summary>The radius of the shake, in interface units. Moves have no value of their own.</summary>
    public float ShakeSum() => FactorSum();

    protected override void Advance(float seconds)
    {
        // A paused game holds still instead of trembling.
        if (seconds <= 0)
            return;
        AgeFactors(seconds);
        ApplyTranslation();
    }

    void ApplyTranslation()
    {
        var (sin, cos) = MathF.SinCos(jitter.NextSingle() * MathF.Tau);
        var inUnitCircle = new Vector2(cos, sin) * MathF.Sqrt(jitter.NextSingle());
        var position = basePosition.Take(Object.Box.Position) + TranslationSum() + inUnitCircle * ShakeSum();
        Object.Box.Position = basePosition.Write(position);
    }

    protected override void Restore()
    {
        if (basePosition.Release(Object.Box.Position) is { } position)
            Object.Box.Position = position;
    }
}
