using Vantor.Engine;

/// Owns the factors of all effects on one property of its object, and writes their sum. It runs after all updates,
/// so that it adds to what animations did in the same frame.
public abstract class SFXApplier : Component
{
    /// In the order in which they came.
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

    /// One frame. Without a factor nothing is written.
    public void Step(float seconds)
    {
        if (ActiveFactors.Count == 0)
            return;
        Advance(seconds);
        if (ActiveFactors.Count == 0)
            Restore();
    }

    /// Ages the factors and writes the property.
    protected abstract void Advance(float seconds);

    /// Puts the property back as it is without effects.
    protected abstract void Restore();

    protected override void OnLateUpdate() => Step(Clock.DeltaTime);

    /// The copy of an object begins at rest, whatever its original was doing.
    protected override void OnCreate() => DropFactors();

    protected override void OnDisable() => DropFactors();

    void DropFactors()
    {
        ActiveFactors.Clear();
        Restore();
    }
}

/// Remembers the value of a property without effects, while layouts and animations may write that property too.
struct RestingValue<T>
    where T : struct, IEquatable<T>
{
    T rest;
    T? written;

    /// Any value other than the one written last was set by somebody else, and is the new resting value.
    public T Take(T current) => rest = written is { } ours && ours.Equals(current) ? rest : current;

    public T Write(T value) => (written = value).Value;

    /// The value to go back to; null when there is nothing to undo.
    public T? Release(T current)
    {
        T? back = written == null ? null : Take(current);
        written = null;
        return back;
    }
}
