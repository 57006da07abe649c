using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Owns the factors of all effects on one property of its object, and writes their sum. It runs after all updates,
/// so that it adds to what animations did in the same frame.
/// </summary>
public abstract class SFXApplier : Component
{
    /// <summary>The factors in the order in which they came.</summary>
    protected List<SFXFactor> ActiveFactors { get; } = [];

    public int FactorCount => ActiveFactors.Count;

    public SFXFactor? FactorWithID(int id)
    {
        foreach (var factor in ActiveFactors)
            if (factor.SfxID == id)
                return factor;
        return null;
    }

    public float FactorSum()
    {
        var sum = 0f;
        foreach (var factor in ActiveFactors)
            sum += factor.ProcessedValue();
        return sum;
    }

    public float FactorProduct()
    {
        var product = 1f;
        foreach (var factor in ActiveFactors)
            product *= 1 + factor.ProcessedValue();
        return product;
    }

    public void AgeFactors(float seconds)
    {
        foreach (var factor in ActiveFactors)
            factor.UpdateFactor(seconds);
        ActiveFactors.RemoveAll(static factor => factor.ShouldBeDeleted);
    }

    /// <summary>Advances the factors by a frame. Without any, the property is not written.</summary>
    public void Step(float seconds)
    {
        if (ActiveFactors.Count == 0)
            return;
        Advance(seconds);
        if (ActiveFactors.Count == 0)
            Restore();
    }

    /// <summary>Ages the factors and writes the property.</summary>
    protected abstract void Advance(float seconds);

    /// <summary>Puts the property back as it is without effects.</summary>
    protected abstract void Restore();

    protected override void OnLateUpdate() => Step(Clock.DeltaTime);

    /// <summary>The copy of an object begins at rest, whatever its original was doing.</summary>
    protected override void OnCreate() => DropFactors();

    protected override void OnDisable() => DropFactors();

    void DropFactors()
    {
        ActiveFactors.Clear();
        Restore();
    }
}

/// <summary>Remembers the value of a property without effects, while layouts and animations may write that property too.</summary>
struct RestingValue<T>
    where T : struct, IEquatable<T>
{
    T rest;
    T? written;

    /// <summary>Any value other than the one written last was set by somebody else, and is the new resting value.</summary>
    public T Take(T current) => rest = written is { } ours && ours.Equals(current) ? rest : current;

    public T Write(T value) => (written = value).Value;

    /// <summary>The value to go back to; null when there is nothing to undo.</summary>
    public T? Release(T current)
    {
        T? back = written == null ? null : Take(current);
        written = null;
        return back;
    }
}
